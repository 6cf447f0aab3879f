import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../services/gazetteer/tables'
import { cities, cityOf, provinces, resolveCity, shortName } from '../services/gazetteer/cities'
import { dishes, sights } from '../services/gazetteer/tables'

/** What a word in a text can stand for. */
export type Named
  = | { kind: 'city', city: City }
    /** Several cities under one name: a province, or what people call a part of the country. */
    | { kind: 'region', name: string, cities: City[] }
    /** A town of its own within a city, such as 阳朔. */
    | { kind: 'town', name: string, city: City, sights: Sight[] }
    | { kind: 'sight', sight: Sight }
    | { kind: 'dish', dish: Dish }
    /** A famous place that no table has, and a city that has places near it. */
    | { kind: 'stranger', name: string, near: City }

export interface Mention {
  /** The word as the text has it. */
  word: string
  start: number
  end: number
  /** More than one where several places share the name. */
  named: Named[]
}

/** What people call places that their full names don't hold. */
const nicknames: Record<string, string> = {
  故宫: '故宫博物院',
  紫禁城: '故宫博物院',
  长城: '八达岭长城',
  天安门: '天安门广场',
  圆明园: '圆明园遗址公园',
  鸟巢: '国家体育场（鸟巢）',
  国博: '中国国家博物馆',
  环球影城: '北京环球度假区',
  东方明珠: '东方明珠广播电视塔',
  上海中心: '上海中心大厦观光厅',
  城隍庙: '上海城隍庙',
  上海迪士尼: '上海迪士尼乐园',
  香港迪士尼: '香港迪士尼乐园',
  迪士尼: '上海迪士尼乐园',
  秦淮河: '夫子庙秦淮河风光带',
  夫子庙: '夫子庙秦淮河风光带',
  总统府: '南京总统府',
  断桥: '断桥残雪',
  河坊街: '清河坊历史街区',
  西溪湿地: '西溪国家湿地公园',
  宋城: '杭州宋城',
  千岛湖: '千岛湖中心湖区',
  光明顶: '黄山风景区光明顶',
  鼓山: '鼓山涌泉寺',
  烟台山: '烟台山历史风貌区',
  平潭: '龙凤头海滨浴场',
  厦大: '厦门大学思明校区',
  厦门大学: '厦门大学思明校区',
  八市: '第八市场',
  万石植物园: '厦门园林植物园',
  中山路: '中山路步行街',
  环岛路: '黄厝沙滩',
  关岳庙: '通淮关岳庙',
  泉州西街: '西街',
  陶溪川: '陶溪川文创街区',
  崂山: '崂山太清景区',
  青岛啤酒: '青岛啤酒博物馆',
  万岁山: '万岁山武侠城',
  东湖绿道: '东湖听涛景区',
  武大: '武汉大学',
  橘子洲头: '橘子洲',
  火宫殿: '火宫殿坡子街总店',
  坡子街: '火宫殿坡子街总店',
  玻璃桥: '张家界大峡谷玻璃桥',
  武陵源: '张家界国家森林公园',
  小蛮腰: '广州塔',
  白云山: '白云山风景名胜区',
  长隆: '长隆野生动物世界',
  龙脊梯田: '龙脊梯田平安寨',
  日月双塔: '日月双塔文化公园',
  武隆: '武隆天生三桥',
  大足石刻: '大足石刻宝顶山',
  李子坝: '李子坝轻轨穿楼观景台',
  三峡博物馆: '重庆中国三峡博物馆',
  熊猫基地: '成都大熊猫繁育研究基地',
  大熊猫基地: '成都大熊猫繁育研究基地',
  看大熊猫: '成都大熊猫繁育研究基地',
  看熊猫: '成都大熊猫繁育研究基地',
  太古里: '春熙路',
  杜甫草堂: '杜甫草堂博物馆',
  武侯祠: '武侯祠博物馆',
  都江堰: '都江堰景区',
  青城山: '青城山前山',
  锦里: '锦里古街',
  磁器口: '磁器口古镇',
  滇池: '滇池海埂大坝',
  石林: '石林风景区',
  洱海: '洱海生态廊道磻溪段',
  喜洲: '喜洲古镇',
  双廊: '双廊古镇',
  苍山: '苍山洗马潭索道',
  沙溪: '沙溪古镇',
  丽江古城: '丽江古城（大研古城）',
  束河: '束河古镇',
  纳木错: '纳木错扎西半岛',
  兵马俑: '秦始皇帝陵博物院（兵马俑）',
  西安城墙: '西安城墙永宁门',
  古城墙: '西安城墙永宁门',
  陕博: '陕西历史博物馆',
  不夜城: '大唐不夜城',
  月牙泉: '鸣沙山月牙泉',
  鸣沙山: '鸣沙山月牙泉',
  大巴扎: '新疆国际大巴扎',
  维港: '维多利亚港尖沙咀海滨',
  维多利亚港: '维多利亚港尖沙咀海滨',
  尖沙咀: '维多利亚港尖沙咀海滨',
  海洋公园: '香港海洋公园',
  大三巴: '大三巴牌坊',
  威尼斯人: '澳门威尼斯人',
  冰雪大世界: '哈尔滨冰雪大世界',
  索菲亚教堂: '圣索菲亚教堂',
  老虎滩: '老虎滩海洋公园',
  金石滩: '金石滩黄金海岸',
  蜈支洲: '蜈支洲岛',
  南山寺: '南山文化旅游区',
  虎丘: '虎丘山风景名胜区',
  灵隐: '灵隐寺',
  国家博物馆: '中国国家博物馆',
  华清池: '华清宫',
  金沙遗址: '金沙遗址博物馆',
  太平街: '太平老街',
  湖南省博: '湖南博物院',
  崇圣寺: '崇圣寺三塔',
  索菲亚: '圣索菲亚教堂',
  武康路: '武康大楼',
  两江四湖: '日月双塔文化公园',
}

const parts: Record<string, string> = {
  江南: '苏州 杭州 绍兴 南京',
  江浙沪: '上海 苏州 杭州',
  长三角: '上海 苏州 杭州 南京',
  川渝: '成都 重庆',
  东北: '哈尔滨 沈阳 大连',
  大西北: '西安 敦煌 西宁 银川',
  西北: '西安 敦煌 西宁 银川',
  闽南: '厦门 泉州',
  徽州: '黄山',
  皖南: '黄山',
  大湾区: '广州 深圳 香港 澳门',
  珠三角: '广州 深圳',
  港澳: '香港 澳门',
}

/** Wished for as often as the places on record; whoever names one means no other. */
const strangers: Record<string, string> = {
  成都: '九寨沟 黄龙 稻城亚丁 稻城 亚丁 四姑娘山 峨眉山 乐山 色达 毕棚沟 康定 川西',
  丽江: '香格里拉 梅里雪山 虎跳峡 雨崩',
  昆明: '西双版纳 腾冲 元阳梯田 抚仙湖',
  西宁: '青海湖 茶卡盐湖 茶卡 祁连山 门源',
  敦煌: '张掖 七彩丹霞 嘉峪关',
  乌鲁木齐: '喀纳斯 天山天池 赛里木湖 伊犁 吐鲁番 那拉提 独库公路 禾木',
  拉萨: '林芝 珠峰 珠穆朗玛峰 羊卓雍措 羊湖 日喀则 阿里大北线',
  贵阳: '黄果树 荔波小七孔 荔波 西江千户苗寨 千户苗寨 梵净山 镇远',
  福州: '武夷山 霞浦 太姥山',
  厦门: '东山岛 福建土楼 南靖土楼 永定土楼',
  杭州: '乌镇 西塘 莫干山 普陀山 横店',
  南京: '扬州瘦西湖 瘦西湖',
  景德镇: '婺源 庐山 三清山 篁岭',
  济南: '泰山 曲阜 三孔',
  青岛: '长岛 威海',
  大同: '五台山 平遥古城 平遥',
  天津: '北戴河 秦皇岛 承德避暑山庄',
  哈尔滨: '雪乡 亚布力 漠河 长白山 五大连池',
  呼和浩特: '呼伦贝尔 阿尔山 响沙湾 额济纳',
  西安: '华山 壶口瀑布 延安',
  洛阳: '少林寺 嵩山',
  武汉: '神农架 武当山 恩施大峡谷 长江三峡',
  长沙: '凤凰古城 凤凰 韶山 衡山 岳阳楼',
  广州: '丹霞山 开平碉楼 潮汕 顺德',
  桂林: '北海涠洲岛 涠洲岛 德天瀑布',
}

/** Endings that people leave out: 盘山 for 盘山风景名胜区. */
const ending = /(?:风景名胜区|文化旅游区|国家湿地公园|国家森林公园|风景区|景区|(?:古城|国家)?遗址公园|历史文化街区|文化休闲街区|传统街区|历史街区|历史风貌区|传统风貌区|民俗博览区|文创街区|步行街|文创园|主题公园|海滨公园|公园|长城|古镇|学村|村|沙滩|炮台|乐园|广场|码头)$/

/** What is left of a name when the city is taken off it says nothing. */
const isAnywhere = /^(?:博物[馆院]|美术馆|图书馆|大剧院|大教堂|[动植]物园|湿地公园|步行街|工业博物馆|国际机场)$/

/** What is left of such names are words of every day: 人民公园, 海洋公园. */
const isCommon = /^(?:人民|劳动|中山|水上|海洋|民族|中心|和平)$/

const names = new Map<string, Named[]>()

function add(word: string, named: Named) {
  if (word.length > 1)
    names.set(word, [...names.get(word) ?? [], named])
}

for (const city of cities) {
  for (const word of new Set([city.name, shortName(city)])) {
    if (!provinces.some(province => province.short === word && province.name !== city.name && province.name !== city.province))
      add(word, { kind: 'city', city })
  }
}
for (const province of provinces) {
  const own = cities.filter(city => city.province === province.name)
  for (const word of new Set([province.name, province.short])) {
    if (!names.has(word))
      add(word, { kind: 'region', name: province.short, cities: own })
  }
}
for (const [name, list] of Object.entries(parts))
  add(name, { kind: 'region', name, cities: list.split(' ').map(city => resolveCity(city)!) })

for (const [city, list] of Object.entries(strangers))
  list.split(' ').forEach(name => names.has(name) || add(name, { kind: 'stranger', name, near: resolveCity(city)! }))

for (const sight of sights)
  add(sight.name, { kind: 'sight', sight })
for (const dish of dishes)
  add(dish.name, { kind: 'dish', dish })
for (const [nickname, name] of Object.entries(nicknames)) {
  const sight = sights.find(sight => sight.name === name)
  if (!sight)
    throw new Error(`No place is called ${name}`)
  if (!names.has(nickname))
    add(nickname, { kind: 'sight', sight })
}
const short = new Map<string, Named[]>()
for (const sight of sights) {
  const city = shortName(cityOf(sight.city_code))
  const whole = [sight.name, ...sight.name.split(/[（）]/)]
  const shorter = whole.flatMap(word => [word, word.startsWith(city) ? word.slice(city.length) : word])
  for (const word of new Set(shorter.flatMap(word => [word, word.replace(ending, '')]))) {
    if (word.length > 2 && !names.has(word) && !isAnywhere.test(word))
      short.set(word, [...short.get(word) ?? [], { kind: 'sight', sight }])
  }
}
short.forEach((all, word) => names.set(word, all))

/** Counties and towns with places enough to be a journey's aim themselves. */
export const towns = [...new Set(sights.map(({ city_code, district }) => `${city_code}${district}`))].flatMap((key) => {
  const [city, district] = [cityOf(key.slice(0, 6)), key.slice(6)]
  const own = sights.filter(sight => sight.city_code === city.code && sight.district === district)
  const name = district.length > 2 ? district.replace(/(?:[^县]{2}族)?(?:自治)?[县市]$/, '') : district
  return own.length > 2 && /[县市]$/.test(district) && name !== shortName(city) ? [{ name, city, sights: own }] : []
})
for (const town of towns) {
  if (!names.has(town.name))
    add(town.name, { kind: 'town', ...town })
}

/** By their first letter, the longest first: 南京路 is a street in 上海 before 南京 is a city. */
const byFirst = new Map<string, Entry[]>()
for (const entry of [...names].sort(([a], [b]) => b.length - a.length))
  byFirst.set(entry[0][0]!, [...byFirst.get(entry[0][0]!) ?? [], entry])

/** Cities whose names are words of other meanings more often than not. */
const doubtful = new Set('中山 普洱 来宾 白银 和田 东方 朝阳 安康 阿里 长治 海东 百色 保山 通化 本溪 三明 黄石 金华 巴中 平凉 文山 铜仁 河源 大庆'.split(' '))
const endsName = /^(?:[市\s\d，。、,.!！?？玩游旅]|[一二两三四五六七八九十几][天日晚]|周边|$)/

/** Names that say enough once the city is known: 钟楼, 植物园. */
const localKinds = ['植物园', '动物园', '博物馆', '博物院', '大教堂', '步行街', '鼓楼', '城墙', '码头']

export type Entry = [word: string, named: Named[]]

/** How places are written by somebody who needn't say which city he is in. */
export interface LocalNames {
  short: Entry[]
  /** Known with one wrong letter, too. */
  long: Entry[]
}

const isThing = ({ kind }: Named) => kind === 'sight' || kind === 'dish'

export function localNames(cities: readonly City[]): LocalNames {
  const codes = new Set(cities.map(city => city.code))
  const short = cities.flatMap((city) => {
    const own = sights.filter(sight => sight.city_code === city.code)
    return own.flatMap((sight) => {
      const name = sight.name.startsWith(shortName(city)) ? sight.name.slice(shortName(city).length) : sight.name
      const kind = localKinds.find(kind => name.includes(kind) && own.filter(other => other.name.includes(kind)).length === 1)
      const words = [name, name.replace(ending, ''), ...kind ? [kind] : []].filter(word => word.length > 1 && !names.get(word)?.some(isThing) && !isCommon.test(word))
      return [...new Set(words)].map((word): Entry => [word, [{ kind: 'sight', sight }]])
    })
  })
  const long = [...names].filter(([word, all]) => word.length > 3 && all.some(one => one.kind === 'sight' && codes.has(one.sight.city_code)))
  return { short, long }
}

/** One letter wrong, as when a text was read from a picture: for names long enough to be known all the same. */
function isNearly(text: string, start: number, word: string): boolean {
  let wrong = 0
  for (let i = 0; i < word.length && wrong < 2; i++)
    wrong += text[start + i] === word[i] ? 0 : 1
  return wrong === 1 && /^[\u4E00-\u9FA5]+$/.test(text.slice(start, start + word.length))
}

/** Everything in the text that has a name, from its beginning to its end. */
export function findNames(text: string, kinds: readonly Named['kind'][], local?: LocalNames): Mention[] {
  const found: Mention[] = []
  for (let start = 0; start < text.length; start++) {
    const exact = byFirst.get(text[start]!)?.find(([word, all]) => text.startsWith(word, start)
      && all.some(({ kind }) => kinds.includes(kind))
      && !(doubtful.has(word) && !endsName.test(text.slice(start + word.length, start + word.length + 4))))
    const [word, all] = exact
      ?? local?.short.find(([word]) => text.startsWith(word, start))
      ?? local?.long.find(([word]) => isNearly(text, start, word)) ?? []
    if (!word || !all)
      continue
    const end = start + word.length
    found.push({ word: text.slice(start, end), start, end, named: all.filter(({ kind }) => kinds.includes(kind)) })
    start = end - 1
  }
  return found
}
