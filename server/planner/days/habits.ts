import type { Sight } from '../../services/gazetteer/tables'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'

/** Lines of a city and its places, as people there would name them. */
function placesOf(lines: string): Set<Sight> {
  return new Set(lines.trim().split('\n').flatMap((line) => {
    const [city, ...names] = line.trim().split(' ')
    return names.map(name => findSight(city!, name))
  }))
}

function findSight(city: string, name: string): Sight {
  const sight = sights.find(sight => sight.name === name && shortName(cityOf(sight.city_code)) === city)
  if (!sight)
    throw new Error(`${city} has no place ${name}`)
  return sight
}

/** At their best once the lamps are lit. */
export const evenings = placesOf(`
  北京 什刹海 国家体育场（鸟巢）
  天津 天津之眼 意式风情区 解放桥
  大同 大同鼓楼 东南邑历史文化街区
  呼和浩特 宽巷子
  沈阳 西塔街 老北市 红梅文创园 五里河公园
  大连 星海广场 东港威尼斯水城
  上海 外滩 新天地
  南京 夫子庙秦淮河风光带
  苏州 山塘街 金鸡湖
  杭州 清河坊历史街区
  绍兴 仓桥直街
  黄山 屯溪老街 黎阳in巷
  福州 上下杭历史街区
  厦门 中山路步行街 曾厝垵
  泉州 泉州钟楼 五店市传统街区
  景德镇 陶溪川文创街区
  济南 超然楼 宽厚里
  青岛 五四广场 大鲍岛文化休闲街区
  开封 鼓楼夜市
  洛阳 洛邑古城 应天门 老城十字街 丽景门
  武汉 江汉路步行街 汉口江滩 楚河汉街
  长沙 五一广场 杜甫江阁 太平老街
  张家界 溪布街 大庸古城
  广州 广州塔 花城广场 北京路步行街
  深圳 海上世界 东门老街
  桂林 日月双塔文化公园 东西巷 阳朔西街
  海口 冯小刚电影公社 日月广场
  三亚 第一市场 鹿回头风景区
  重庆 洪崖洞 南山一棵树观景台 解放碑
  成都 锦里古街 春熙路 东郊记忆
  贵阳 甲秀楼 青云市集 文昌阁 花果园双子塔
  昆明 斗南花市 昆明老街 金马碧鸡坊
  西安 大唐不夜城 永兴坊 回民街 大唐芙蓉园
  敦煌 沙州夜市 党河风情线 反弹琵琶雕塑
  西宁 莫家街 力盟商业巷
  银川 怀远夜市 银川鼓楼
  乌鲁木齐 新疆国际大巴扎 领馆巷
  香港 维多利亚港尖沙咀海滨 旺角女人街 庙街夜市
  澳门 澳门威尼斯人 澳门巴黎铁塔 澳门渔人码头
`)

/** Worth being there as the sun goes down. */
export const dusks = placesOf(`
  北京 景山公园
  大同 大同古城墙
  哈尔滨 中央大街 松花江铁路桥 哈尔滨冰雪大世界
  南京 老门东 玄武湖公园
  杭州 雷峰塔 拱宸桥
  福州 烟台山历史风貌区
  厦门 沙坡尾 白城沙滩 集美学村
  泉州 西街
  青岛 奥帆中心 小麦岛公园
  武汉 黎黄陂路 武汉长江大桥
  长沙 梅溪湖国际文化艺术中心
  深圳 莲花山公园 深圳湾公园 平安金融中心云际观光层
  海口 假日海滩 海口钟楼 万绿园
  三亚 椰梦长廊 天涯海角 大东海
  重庆 朝天门广场 长江索道
  贵阳 太平路
  昆明 滇池海埂大坝
  丽江 束河古镇
  拉萨 药王山观景台
  西安 西安城墙永宁门
  敦煌 鸣沙山月牙泉 敦煌雅丹国家地质公园
  西宁 南山公园
  乌鲁木齐 红山公园
  香港 太平山顶 天星小轮中环码头
`)

/** The first thing to do in the morning: cooler, emptier, livelier or better lit. */
export const mornings = placesOf(`
  北京 故宫博物院 天坛公园 天安门广场 八达岭长城 慕田峪长城
  上海 豫园 上海迪士尼乐园
  哈尔滨 老道外中华巴洛克街区
  南京 中山陵
  苏州 拙政园
  杭州 灵隐寺 断桥残雪
  黄山 黄山风景区光明顶 宏村
  厦门 鼓浪屿 第八市场
  景德镇 古窑民俗博览区
  洛阳 龙门石窟
  武汉 户部巷
  张家界 张家界国家森林公园 天门山 袁家界 金鞭溪
  三亚 蜈支洲岛 西岛
  重庆 重庆动物园
  成都 成都大熊猫繁育研究基地
  丽江 黑龙潭公园 玉龙雪山 忠义市场
  大理 龙龛码头 才村码头 苍山洗马潭索道
  拉萨 布达拉宫 宗角禄康公园
  西安 秦始皇帝陵博物院（兵马俑）
  敦煌 莫高窟
  澳门 大三巴牌坊
`)

/** A meal is part of the visit. */
export const kitchens = placesOf(`
  天津 古文化街
  大同 大同鼓楼
  呼和浩特 宽巷子 塞上老街
  沈阳 西塔街 老北市 中街
  大连 渔人码头
  哈尔滨 老道外中华巴洛克街区 中央大街
  上海 上海城隍庙
  南京 夫子庙秦淮河风光带
  苏州 山塘街
  杭州 清河坊历史街区
  绍兴 仓桥直街
  黄山 屯溪老街 黎阳in巷
  福州 三坊七巷 上下杭历史街区
  厦门 第八市场 曾厝垵 中山路步行街
  泉州 西街 泉州钟楼 五店市传统街区
  景德镇 陶溪川文创街区
  济南 芙蓉街 宽厚里
  开封 鼓楼夜市
  洛阳 洛邑古城 老城十字街 丽景门
  武汉 户部巷 江汉路步行街
  长沙 太平老街 火宫殿坡子街总店 五一广场
  张家界 溪布街 大庸古城
  广州 北京路步行街 永庆坊
  深圳 海上世界 东门老街
  桂林 东西巷 阳朔西街
  海口 骑楼老街
  三亚 第一市场
  重庆 磁器口古镇 解放碑
  成都 宽窄巷子 锦里古街
  贵阳 青岩古镇 青云市集 太平路
  昆明 昆明老街 官渡古镇
  丽江 丽江古城（大研古城） 束河古镇
  大理 大理古城 喜洲古镇 双廊古镇
  拉萨 八廓街
  西安 回民街 永兴坊
  敦煌 沙州夜市
  西宁 莫家街 力盟商业巷
  银川 怀远夜市
  乌鲁木齐 新疆国际大巴扎 领馆巷
  香港 庙街夜市
  澳门 官也街 福隆新街
`)

/** Steep, long or high: not for small children and old knees. */
export const climbs = placesOf(`
  北京 八达岭长城
  天津 盘山风景名胜区 黄崖关长城
  大同 恒山
  绍兴 大禹陵
  黄山 黄山风景区光明顶 齐云山
  福州 鼓山涌泉寺
  泉州 清源山
  青岛 崂山太清景区
  洛阳 老君山
  张家界 黄石寨
  深圳 梧桐山风景区
  桂林 月亮山 靖江王府·独秀峰 龙脊梯田平安寨
  成都 青城山前山
  丽江 玉龙雪山
  大理 苍山洗马潭索道
  拉萨 纳木错扎西半岛 哲蚌寺 甘丹寺
  西宁 老爷山 北山土楼观
`)

/** Not high, but nothing but steps. */
export const stairs = placesOf(`
  大同 悬空寺
  南京 中山陵 鸡鸣寺
  苏州 虎丘山风景名胜区
  绍兴 府山公园
  福州 乌山风景区
  厦门 日光岩
  济南 千佛山
  青岛 小鱼山公园 信号山公园
  长沙 岳麓山
  张家界 天门山
  香港 天坛大佛
  澳门 东望洋灯塔 大炮台
  桂林 叠彩山 伏波山
  重庆 十八梯传统风貌区 武隆天生三桥
  昆明 西山龙门
  拉萨 布达拉宫 药王山观景台
  贵阳 弘福寺
`)

/** Glass floors, cable cars and looks from the edge. */
export const heights = placesOf(`
  天津 天津之眼
  大同 悬空寺
  上海 东方明珠广播电视塔 上海中心大厦观光厅
  张家界 张家界大峡谷玻璃桥 天门山 百龙天梯
  广州 广州塔
  深圳 平安金融中心云际观光层
  重庆 长江索道
  丽江 玉龙雪山
  大理 苍山洗马潭索道
  澳门 澳门旅游塔
`)

/** Tickets of a day's price for a day's fun: for whoever asks for it, and for families. */
export const funfairs = placesOf(`
  北京 北京环球度假区
  大连 老虎滩海洋公园 圣亚海洋世界 发现王国主题公园
  哈尔滨 哈尔滨极地公园
  上海 上海迪士尼乐园 上海野生动物园
  杭州 杭州宋城
  武汉 武汉欢乐谷
  长沙 长沙世界之窗
  广州 长隆野生动物世界 长隆欢乐世界
  深圳 世界之窗 深圳欢乐谷 锦绣中华民俗村
  香港 香港迪士尼乐园 香港海洋公园
`)

/** Where people stay, for cities whose middle isn't it. */
export const lodgings = placesOf(`
  三亚 大东海
  厦门 中山路步行街
  武汉 江汉路步行街
  西安 西安钟楼
  青岛 五四广场
  黄山 屯溪老街
`)

/** Out of season there is little to see, but nobody shuts the gate. */
const alwaysOpen = placesOf('呼和浩特 敕勒川草原')

const seasons: [from: number, to: number, places: Set<Sight>][] = [
  [12, 2, placesOf('哈尔滨 哈尔滨冰雪大世界')],
  [4, 10, placesOf(`
    大连 金石滩黄金海岸 发现王国主题公园 棒棰岛 傅家庄公园
    青岛 第一海水浴场 石老人海水浴场 金沙滩
    福州 龙凤头海滨浴场
    拉萨 纳木错扎西半岛
    银川 黄沙古渡 怀远夜市
  `)],
  [6, 9, placesOf('呼和浩特 敕勒川草原 哈素海')],
  [11, 11, placesOf('黄山 塔川')],
]

/** Winter goes from 12 to 2. */
export const isWithin = ([from, to]: readonly [number, number], month: number) => from <= to ? month >= from && month <= to : month >= from || month <= to

/** Some places are closed, or nothing to see, for a part of the year; whoever longs for these goes all the same. */
export function isInSeason(sight: Sight, month: number, isLonged = false): boolean {
  if (isLonged && alwaysOpen.has(sight))
    return true
  const [from, to] = seasons.find(([, , places]) => places.has(sight)) ?? [1, 12]
  return isWithin([from, to], month)
}

/** What lies inside of a place is seen with it. */
const insides: [city: string, whole: string, ...inside: string[]][] = [
  ['杭州', '西湖', '断桥残雪', '浙江省博物馆孤山馆区'],
  ['厦门', '鼓浪屿', '日光岩'],
  ['长沙', '岳麓山', '岳麓书院', '爱晚亭'],
  ['贵阳', '黔灵山公园', '弘福寺'],
  ['丽江', '丽江古城（大研古城）', '大水车', '狮子山万古楼', '木府'],
  ['黄山', '宏村', '卢村'],
  ['张家界', '袁家界', '百龙天梯'],
]

export const partsOf = new Map(insides.map(([city, whole, ...inside]) => [findSight(city, whole), inside.map(name => findSight(city, name))]))

const wholeOf = new Map([...partsOf].flatMap(([whole, inside]) => inside.map(part => [part, whole] as const)))

/** Where the sight is seen: the island for the rock on it. */
export const seenWith = (sight: Sight) => wholeOf.get(sight) ?? sight

/** A ticket that opens several places, each a visit of its own; there is nothing else at its gate. */
export const parks = new Map([
  [findSight('张家界', '张家界国家森林公园'), [...placesOf('张家界 袁家界 天子山 黄石寨 金鞭溪 十里画廊')]],
])

/** So far out that one sleeps there. */
export const outposts = placesOf(`
  丽江 泸沽湖
  大理 沙溪古镇
  杭州 千岛湖中心湖区
  呼和浩特 老牛湾
`)

/** No road leads there. */
export const islands = placesOf(`
  厦门 鼓浪屿
  三亚 蜈支洲岛 西岛
`)
