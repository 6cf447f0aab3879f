import type { City } from '@contract/records/city'
import type { Dish, Sight } from '../../services/gazetteer/tables'
import { cities, cityOf, findSight, provinces, resolveCity, shortName, sightsOf } from '../../services/gazetteer/cities'
import { bases, dishes, nicknames, parts, regions, sights, strangers } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { grouped } from '../maps'

/** What a word in a text can stand for. */
export type Named
  = | { kind: 'city', city: City }
    /** Several cities under one name: a province, or what people call a part of the country. */
    | { kind: 'region', name: string, cities: City[] }
    /** A town of its own within a city, such as 阳朔. */
    | { kind: 'town', name: string, city: City, sights: readonly Sight[] }
    | { kind: 'sight', sight: Sight }
    | { kind: 'dish', dish: Dish }
    /** A famous place that no table has, the city in which it lies, if it does, and one near it that has some; none is near to places abroad. */
    | { kind: 'stranger', name: string, within?: City, near?: City }

export type Entry = [word: string, named: Named[]]

/** Endings that people leave out: 盘山 for 盘山风景名胜区. */
export const ending = /(?:风景名胜区|文化旅游区|国家湿地公园|国家森林公园|风景区|景区|(?:古城|国家)?遗址公园|历史文化街区|文化休闲街区|传统街区|历史街区|历史风貌区|传统风貌区|民俗博览区|文创街区|步行街|文创园|主题公园|海滨公园|公园|长城|古镇|学村|村|沙滩|炮台|乐园|广场|码头|大峡谷|石林)$/

/** What is left of a name when the city is taken off it says nothing. */
const isAnywhere = /^(?:博物[馆院]|野生动物园|美术馆|图书馆|大剧院|大教堂|[动植]物园|湿地公园|步行街|工业博物馆|国际机场|[东西南北]站)$/

/** What is left of such names are words of every day: 人民公园, 海洋公园, 龙井村. */
export const isCommon = /^(?:人民|劳动|中山|水上|海洋|民族|中心|和平|龙井|日月|七星|五一|泉城|环球|野生动物|大学)$/

/** Words that hold a name by chance, or name something by where it comes from. */
const ordinary = '中天门 哪个园 一个园 这个园 那个园 两个园 几个园 胡同里 共同里 北海道 东北菜 东北人 四川话 上海话 广东话 重庆小面 重庆火锅 四川火锅 成都小吃 兰州拉面 兰州牛肉面 沙县小吃 云南米线 桂林米粉 西湖龙井 西湖醋鱼 青岛啤酒节 新疆大盘鸡 天津大麻花 广州早茶 海南鸡饭 海南航空 四川航空 厦门航空 东方航空 南方航空 北京时间 长沙臭豆腐 北京大学 上海路 北京东路 北京西路 长江大桥 凤凰单丛 中山装 北大街 北大门 北大荒 北大道 昆明湖 苏州街 歌乐山 东方威尼斯 东京梦华 日照金山 阳春面 阳春三月 阳春白雪 文成公主 恍然大悟 涪陵榨菜 太仓肉松 即墨老酒 怀柔政策'.split(' ')

/** Every name that is understood without knowing more. */
export const names = new Map<string, Named[]>()

function add(word: string, named: Named) {
  if (word.length > 1)
    names.set(word, [...names.get(word) ?? [], named])
}

const words = (list: string) => list.split(' ').filter(Boolean)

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
for (const { name, cities: list } of parts) {
  const own = words(list).map(city => resolveCity(city)!)
  add(name, own.length > 1 ? { kind: 'region', name, cities: own } : { kind: 'city', city: own[0]! })
}
for (const { city, names: list, own } of strangers) {
  const near = resolveCity(city) ?? undefined
  words(list).forEach(name => names.has(name) || add(name, { kind: 'stranger', name, near }))
  words(own).forEach(name => names.has(name) || add(name, { kind: 'stranger', name, within: near, near }))
}

for (const sight of sights)
  add(sight.name, { kind: 'sight', sight })
for (const dish of dishes)
  add(dish.name, { kind: 'dish', dish })

/** What stands for a place in a wish, and for any place of its kind in a story: 看熊猫. */
export const longings: Entry[] = []

/** 天池 is a lake on more than one mountain. */
const shared = new Map<string, Named[]>()

/** What else a place is called in its own city, and what stands in it. */
export const called = new Map<Sight, { there: string[], within: string[] }>()
for (const { city, place, names: everywhere, there, within, wished } of nicknames) {
  const sight = findSight(city, place)
  for (const name of words(everywhere)) {
    if (names.get(name) === shared.get(name)) {
      add(name, { kind: 'sight', sight })
      shared.set(name, names.get(name)!)
    }
  }
  called.set(sight, { there: [...words(everywhere).filter(name => names.get(name)!.some(one => one.kind === 'sight')), ...words(there)], within: words(within) })
  longings.push(...words(wished).map((word): Entry => [word, [{ kind: 'sight', sight }]]))
}

const short = new Map<string, Named[]>()
for (const sight of sights) {
  const city = shortName(cityOf(sight.city_code))
  const whole = [sight.name, ...sight.name.split(/[（）]/)]
  const shorter = whole.flatMap(word => [word, word.startsWith(city) ? word.slice(city.length) : word])
  for (const word of new Set(shorter.flatMap(word => [word, word.replace(ending, '')]))) {
    if (word.length > 2 && !names.has(word) && !isAnywhere.test(word) && !isCommon.test(word))
      short.set(word, [...short.get(word) ?? [], { kind: 'sight', sight }])
  }
}
short.forEach((all, word) => names.set(word, all))

/** Districts that people still travel to as the towns they were. */
const ownTowns = new Set('北戴河区 山海关区 蓬莱区 台儿庄区 顺德区 武隆区 临安区 富阳区 即墨区 增城区 从化区 万州区 涪陵区 合川区 江津区 大足区 南川区 永川区 荣昌区 黔江区 崇礼区 崇明区 松江区 嘉定区 高淳区 黄陂区 怀柔区 延庆区 房山区 南海区'.split(' '))
const peoples = '蒙古族 回族 满族 朝鲜族 壮族 侗族 苗族 瑶族 土家族 土族 彝族 傣族 佤族 拉祜族 哈尼族 布朗族 白族 纳西族 普米族 独龙族 怒族 黎族 布依族 仡佬族 水族 羌族 藏族 畲族 撒拉族 达斡尔族 裕固族 塔吉克 哈萨克 各族'.replaceAll(' ', '|')
/** 阳朔 for 阳朔县, 芷江 for 芷江侗族自治县. */
const ranks = new RegExp(`(?<=.{2})(?:(?:${peoples})+自治)?[县市旗区]$`)
/** Without their rank, these are words of every day. */
const isWord = /^(?:合作|互助|通道|共和|同仁|江山|天台|小金|江口|新源|南海)$/

/** Counties and towns with places enough to be a journey's aim themselves. */
export const towns = [...new Set(sights.map(({ city_code, district }) => `${city_code}${district}`))].flatMap((key) => {
  const [city, district] = [cityOf(key.slice(0, 6)), key.slice(6)]
  const own = sightsOf(city.code).filter(sight => sight.district === district)
  const town = district.replace(ranks, '')
  const name = isWord.test(town) ? district : town
  return own.length > 2 && (/[县市旗]$/.test(district) || ownTowns.has(district)) && name !== shortName(city) ? [{ name, city, sights: own }] : []
})
/** 天台 is a roof, unless somebody goes there for days. */
export const wordTowns = new Set<string>()
for (const town of towns) {
  if (!names.has(town.name))
    add(town.name, { kind: 'town', ...town })
  const word = town.name.replace(ranks, '')
  if (isWord.test(word) && !names.has(word)) {
    add(word, { kind: 'town', ...town })
    wordTowns.add(word)
  }
}

/** Where so few places are known, the name of the county stands for the best of them: 瑞金, 丹寨. */
export const counties = new Map<string, Sight>()
const isEveryday = /^(?:温泉|太湖|东海|和平|平安|长寿|兴隆|安宁|同心|博爱|永安|灯塔|长子|大方|太白|龙门|灵山|山阴|会同|新兴|平和|文成|大关|金湖|石林|安定|天全|方山|比如)$/
for (const sight of [...sights].sort((a, b) => b.hot - a.hot)) {
  const name = sight.district.replace(ranks, '')
  if (/[县市旗]$/.test(sight.district) && name.length > 1 && !stationLabels.includes(sight.label) && !names.has(name) && !counties.has(name) && !isWord.test(name) && !isEveryday.test(name))
    counties.set(name, sight)
}
for (const { name, city, place } of bases) {
  if (!names.has(name))
    counties.set(name, findSight(city, place))
}

for (const word of ordinary) {
  if (!names.has(word))
    names.set(word, [])
}

/** As phones without Chinese letters write them; shorter ones are words of other languages. */
for (const { code, pinyin } of regions) {
  if (pinyin.length > 3 && !names.has(pinyin) && !code.endsWith('0000'))
    add(pinyin, { kind: 'city', city: cityOf(code) })
}

/** The names of each city's places. */
export const ownNames = grouped([...names].flatMap((entry) => {
  const codes = new Set(entry[1].flatMap(one => one.kind === 'sight' ? [one.sight.city_code] : []))
  return [...codes].map(code => [code, entry] as const)
}))
