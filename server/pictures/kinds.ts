/*
 * Chooses, from words and codes alone, which scene a place is drawn as and which kind of picture a
 * dish gets. Both work through ordered lists of patterns in which the first match decides, so a
 * narrow pattern has to stand above a wide one, and a new row can take names away from those below
 * it. A place is tried by its name, then by its label, then by name and note in a second list, and
 * the result is adjusted for high country and for lakes. A dish's `kind` settles which lists are
 * searched and in what order. Both end in a fixed fallback.
 */
import type { Sight } from '../services/gazetteer/tables'
import type { DishKind } from './dishes'
import type { SceneKind } from './scenes'
import { stationLabels } from '../services/labels'

/**
 * The place's id picks from such a list by remainder, so an entry that stands twice gets twice the
 * share: here remainders 0 and 2 both give 'mountains'.
 */
const mountains = ['mountains', 'cloudSea', 'mountains', 'mountainTemple'] as const
/**
 * Even ids get the garden, odd ones the moon gate.
 */
const gardens = ['garden', 'moonGate'] as const

/** What a place is drawn as: one of the scenes beside the first pattern that its name matches. */
const byName: readonly (readonly [RegExp, readonly SceneKind[]])[] = [
  [/东方明珠|^外滩$/, ['pearl']],
  [/广州塔/, ['waist']],
  [/天坛公园/, ['roundHall']],
  [/长城|老牛湾/, ['greatWall']],
  [/布达拉宫|药王山|宗角禄康|哲蚌|色拉寺|甘丹|楚布/, ['fortress']],
  [/石窟|莫高窟|千佛洞|石刻|大佛|千佛山|岩画|西山龙门/, ['grotto']],
  [/沙山|雅丹|玉门关|^阳关|黄沙|影视城|影城|西夏陵|水洞沟/, ['desert']],
  [/草原|日月山|白马塔/, ['grassland']],
  [/梯田|龙井村/, ['terraces']],
  [/天河潭|黑虎泉|百脉泉|水磨沟|都江堰|金鞭溪/, ['waterfall']],
  [/竹海|青城山|杜甫草堂/, ['bamboo']],
  [/张家界国家|天门山|袁家界|天子山|黄石寨|十里画廊|天梯|玻璃桥/, ['pillars']],
  [/雪山|索道|恒山/, ['cableCar']],
  [/纳木错|太阳岛|冰雪/, ['snow']],
  [/遇龙|象鼻|兴坪|伏波|叠彩|月亮山|独秀峰|宝峰湖|柯岩|三桥|石林|芦笛|黄龙洞|七星公园|^东湖$/, ['karst']],
  [/熊猫|重庆动物园|济南动物园/, ['panda']],
  [/野生动物|动物园|动植物|虎林/, ['giraffe']],
  [/海洋公园|海洋世界|极地/, ['aquarium']],
  [/天津之眼|环球|迪士尼|欢乐|世界之窗|发现王国|巴黎铁塔/, ['themePark']],
  [/索菲亚|俄罗斯/, ['onion']],
  [/清真|清净寺|汗腾格里|陕西大寺|大巴扎|人民大礼堂/, ['mosque']],
  [/教堂|玫瑰堂|大三巴/, ['church']],
  [/瓷房子|静园|五大道|意式|八大关|大鲍岛|信号山|中央大街|巴洛克|骑楼|中山路|沙面|前地|福隆|官也|黎黄陂|步行街|武康/, ['shopfronts']],
  [/大桥|铁路桥|解放桥|小轮|朝天门/, ['bridge']],
  [/断桥|拱宸桥|八字桥|洛阳桥|安平桥|平江路|山塘|周庄|同里|朱家角|安昌|秦淮|仓桥|清河坊|威尼斯/, ['canal']],
  [/夜市|市场|不夜城|户部巷|坡子街|洪崖洞|回民街|水井巷|莫家街|女人街|永兴坊/, ['nightMarket']],
  [/故宫|孔[庙府]$|景山|明堂|应天门|龙亭|木府|代王府|开封府|总统府|华清宫|罗布林卡|大明宫|恪靖|将军衙署|文庙|孔学堂|金殿|纪念堂|中山陵|明孝陵|福陵|北陵|芙蓉园|宋城|上河园|武侠城|杨府|县衙|包公祠|大禹陵/, ['palace', 'moat']],
  [/城墙|鼓楼|钟楼|丽景门|大梁门|中华门|盘门|古城$|所城|炮台|牌坊/, ['gate']],
  [/灯塔|奥帆/, ['lighthouse']],
  [/[塔楼阁]$|大报恩寺|塔公园|塔文化|小雁塔|虎丘|红山公园|甲秀/, ['pagoda']],
  [/拙政园|狮子林|留园|网师园|沧浪亭|豫园|沈园|兰亭|书院$|古琴台|莲园|苏州博物馆|园林博览|爱晚亭|五公祠|趵突|翠湖|莲花塘|九龙壁|会馆|龙环|陈家祠/, gardens],
  [/湿地|红树林|白鹭|拉市海|阅海|十里河滩|哈素海/, ['wetland']],
  [/千岛湖|蜈支洲|西岛$|鼓浪屿|小麦岛|日光岩/, ['island']],
  [/渔人码头|栈桥|天涯海角|大小洞天|鹿回头|万绿园|沙坡尾|蟳埔|大澳|白沙门|燕窝岭|集美/, ['beach', 'lighthouse']],
  [/三潭印月|西泠印社|西湖/, ['townLake']],
  [/花海|茶海|菠萝的海/, ['terraces']],
  [/林海|香雪海/, ['park']],
  [/热海/, ['hotSpring']],
  [/沙[海湖]$|[泥沙]林/, ['desert']],
  [/湖$|湖公园|湖听涛|洱海|才村|龙龛|滇池|海舌|蝴蝶泉|黑龙潭|大观公园|什刹海|颐和|北海公园|圆明园|橘子洲|山水画廊|水上公园/, ['lake']],
  [/森林公园/, ['mountains', 'cloudSea', 'mountains']],
  [/黄山风景|齐云山|崂山|老君山|盘山|栖霞|牛首|清源山|九日山|梧桐山|白云山|岳麓山|莲花山|火山群|滚钟口|老爷山|棋盘山/, mountains],
  [/宏村|西递|呈坎|唐模|卢村|塔川|屯溪|徽州|黎阳|瑶里|鲁迅|周城/, ['village']],
  [/丽江古城|束河|白沙古镇|喜洲|沙溪|双廊|八廓|达坂城/, ['highTown']],
  [/大学/, ['park']],
  [/天安门|广场$/, ['square']],
  [/大厦|金融中心|剧院|艺术中心|图书馆|鸟巢|春熙路|解放碑|免税城|新天地|金鸡湖|深圳湾|中环|尖沙咀|双子塔|江滩/, ['skyline']],
  [/瀑布|飞瀑|叠泉|黄果树|小七孔|九寨沟$|黄龙风景|石梁/, ['waterfall']],
  [/竹筏|漂流|漓江|峰林|喀斯特|天坑|地缝|石林/, ['karst']],
  [/夜游|游船|轮渡/, ['bridge']],
  [/胡杨|沙漠|雅丹|丹霞|魔鬼城|土林|沙坡头|响沙|火焰山|王国遗址/, ['desert']],
  [/冰川|雪[乡场]|滑雪|雾凇|珠峰|珠穆|冈仁波齐|稻城亚丁|北极村|南迦巴瓦|四姑娘|双桥沟|长坪沟/, ['snow']],
  [/土楼|[寨村]$|藏寨|苗寨|侗寨/, ['village']],
  [/天池|[措错海]$|水库|白洋淀|日月潭/, ['lake']],
  [/[岛屿]$/, ['island']],
  [/峡谷|[沟峡]$|[山岭峰岩崖岗]$|(?<!穹)顶$|山(?:风景|国家|[东西南北]?景区|大峡谷)|公路$|天路|垭口|山口/, ['mountains', 'cloudSea', 'mountains']],
]

/**
 * A label that stands here settles the matter, and `bySaying` is then not asked. Repeats weigh the
 * choice as above: of three ids in a row in a 街区, two get 'street' and one 'shopfronts'. A 古镇
 * comes this far only when it isn't taken for a canal town first.
 */
const byLabel: Record<string, readonly SceneKind[]> = {
  博物馆: ['museum'],
  公园: ['park'],
  街区: ['street', 'shopfronts', 'street'],
  寺庙: ['temple', 'mountainTemple', 'templeWall', 'pagoda'],
  乐园: ['themePark'],
  车站: ['railway', 'station'],
  机场: ['airport', 'aboveClouds', 'cabinWindow'],
  海滩: ['beach', 'beachFromAbove', 'beach', 'island'],
  古镇: ['street', 'village'],
}

/** Where the name matches nothing: by the name again, and by what is said first of the place. */
const bySaying: typeof byName = [
  [/温泉|热泉|汤池|氡泉|泡汤/, ['hotSpring']],
  [/溶洞|洞$|钟乳石|晶宫|山龙宫|地下河|暗河|硐天|仙境$|地下峡谷/, ['cave']],
  [/千古情|演艺|印象|又见|戏剧|[盛大]典$|大舞台|马戏|传奇|映象|梦华|剧场|晚会|歌舞|演出|大戏|杂技|狐仙|长恨歌|看见贺兰|[州蜀]风|魅力湘西|水舞间|知音号|之夜/, ['stage']],
  [/缆车/, ['cableCar']],
  [/摩天轮|水浒好汉城/, ['themePark']],
  [/教堂|天主堂|修院/, ['church']],
  [/陵园|烈士|地震遗址|中学遗址|战役|[陵墓坟]$|墓[园群]|陵[墓区]|纪念碑|石碑|碑林|葬着|葬在|的墓/, ['stele']],
  [/遗址|故城|土城|城墙根|仓城|烽燧|烽火台|土台|断墙|古堡$|石头城/, ['ruins']],
  [/雕塑|群雕|塑像|口岸|国门|球场|酒庄/, ['ridges']],
  [/纪念[园馆]|文化园/, ['museum']],
  [/茶[园田林山]|草莓|油菜|麦田|坡田|茶博/, ['terraces']],
  [/茶馆|书店|书场|百货|邮局|舞厅|电影院/, ['shopfronts']],
  [/[廊拱浮铁虹石木古]桥|双龙桥|风雨桥|(?<!新都|天生)桥$/, ['stoneBridge']],
  [/故居|旧居|故里|祖居|大院|庄园|宅|大屋|围屋|碉楼|旧址|王府|衙门|[府署]$|侨商|[住过长大]的院子/, ['manor']],
  [/关城|(?<!冶力)关$|[山石王拉司鱼人帝里羌黎法]城$|(?<![天之龙])门$|城门|城楼|第一关/, ['gate']],
  [/[祠庙宫观庵寺]$|学宫|大佛|卧佛|佛国|孔庙|祭祀|[的古]庙/, ['temple']],
  [/^.{1,3}(?<![公家花榴贡田族妃苏])[园圃]$|园林|山庄|山房|[亭榭]$|花园/, ['garden', 'moonGate']],
  [/塔林/, ['templeWall']],
  [/瀑|漈/, ['waterfall']],
  [/湿地|候鸟|水鸟|白鹤|丹顶鹤|黑颈鹤|芦苇|观鸟|荷塘?|红树林|麋鹿/, ['wetland']],
  [/草原|牧场|[军草]场|草[甸滩山坡]|马群|羊群/, ['grassland']],
  [/(?<!洱)海[滨岸边浪里湾角上峡]|港$|礁|沙滩|滩涂|渔[港村]|[黄渤东南]海|出海|伸进大海/, ['coast']],
  [/湖|海子|水库|泡子|大坝|天池|深潭/, ['wildLake']],
  [/沙漠|戈壁|沙丘|雅丹|怪树林/, ['desert']],
  [/雪[山峰]/, ['snow']],
  [/银杏|枫|红叶|[杏桃梨樱槐杜][花鹃]|花[海田谷]|果林|古柏|老树|槐树林|原始林|雨林|森林|林[子间]|植物/, ['park']],
  [/[峡沟谷崖峰岭]|盘山|垭口|山(?:$|[景风顶上口脊腰坡。])|座山/, ['mountains', 'cloudSea', 'mountains']],
  [/[河溪渡]|江(?![布农阴村])|水巷/, ['river']],
  [/夜景|高楼|看[整老]座?城|全城/, ['overlook']],
  [/[村寨]|小镇|木屋|古镇/, ['village']],
]

/** Streets, temples and old towns are often called after the hill or the lake beside them. */
const land = new Set<SceneKind | undefined>(['mountains', 'cloudSea', 'lake'])
/**
 * Each of these has its own entry in `byLabel`, which can answer once the match by name is passed
 * over.
 */
const built = ['街区', '寺庙', '古镇', '海滩']

/** Tibet, 青海, 新疆 and what lies as high in the provinces beside them. */
const highland = /^(?:54|6[35]|513[234]|5334|6230)/

/** Of these the label tells more than the name, which is often that of a city or a mountain. */
const plain = new Set(stationLabels)

/**
 * Only name, label and id are needed; without a note or a city code the rules that read them
 * simply don't apply.
 */
type PlaceFacts = Pick<Sight, 'name' | 'label'> & Partial<Pick<Sight, 'note' | 'city_code'>> & { id: number | string }

/**
 * Gives the scenes that suit a place, never an empty list; the choice among them is left to
 * `sceneOfPlace`. The steps go from the surest sign to the vaguest, and each is reached only when
 * those before it gave no answer.
 */
function scenesOfPlace({ name, label, note = '', city_code = '' }: PlaceFacts): readonly SceneKind[] {
  // Undefined comes out both for a label in `plain`, whose name isn't looked at, and for a name
  // that no row matches.
  const named = plain.has(label) ? undefined : byName.find(([pattern]) => pattern.test(name))?.[1]
  // Only the first scene of the row is held against `land`. A 寺庙 named 白云山 matches the mountains
  // by name, is passed over here and gets the scenes of a temple, while a 公园 of the same name
  // stays a mountain.
  if (named && !(built.includes(label) && land.has(named[0])))
    return named
  // With neither a telling name nor a label, the note isn't read: the id spreads such places over
  // three general scenes.
  if (!label)
    return ['mountains', 'lake', 'park']
  // Only what stands before the first 。 counts, so 依山而建。旁边有湖。 gives 依山而建, and the lake beside it
  // has no say. An empty note gives an empty string.
  const [said = ''] = note.split('。')
  // The first sentence alone is tested, not the name. This has to come before `byLabel`, which
  // would answer 'park' for any 公园.
  if (label === '公园' && /[湖池潭江河]|划船/.test(said))
    return ['townLake']
  // The towns of the north and west have their river outside the walls.
  if (label === '古镇' && /^[345]/.test(city_code) && /[水河江溪湖桥]|码头/.test(name + said))
    return ['canal', 'canal', 'village']
  // The name is tried on the whole list before the note is, so a late row that fits the name beats
  // an early one that fits only the note. The 。 is put back because the row for mountains looks
  // for 山。 as the end of a sentence. It also keeps patterns that end in $ for the name: 洞$ doesn't
  // match a sentence that ends in 洞。.
  return byLabel[label] ?? [name, `${said}。`].map(text => bySaying.find(([pattern]) => pattern.test(text))?.[1]).find(Boolean) ?? ['ridges']
}

/**
 * Picks one scene for a place and then trades villages and lakes for the variant that fits the
 * land and the label. Nothing here is left to chance, so the same facts give the same scene each
 * time.
 */
export function sceneOfPlace(place: PlaceFacts): SceneKind {
  const { id, name, label, city_code = '' } = place
  const kinds = scenesOfPlace(place)
  // With the four entries of `mountains`, id 7 leaves 3 and gives 'mountainTemple'. An id that is
  // no number leaves NaN, which finds no entry, and the place becomes 'ridges'.
  const kind = kinds[Number(id) % kinds.length] ?? 'ridges'
  // The pattern is tied to the start of the code: 5334 is high, 5301 is not, and neither is a
  // missing code.
  const isHigh = highland.test(city_code)
  // Only 'village' is traded; a high town that came out as 'canal' or 'street' keeps that.
  if (isHigh && kind === 'village')
    return 'highTown'
  // What follows is for lakes alone. A place without a label keeps the plain 'lake', as there is
  // nothing to tell a park from open country.
  if (!label || !['lake', 'wildLake'].includes(kind))
    return kind
  // A park in high country counts as a high lake only when its name speaks of one: 黑龙潭 has none of
  // these characters, so as a 公园 it goes on to 'townLake'.
  if (isHigh && (label !== '公园' || /[湖措错海]/.test(name)))
    return 'highLake'
  // So a labelled place never comes out as plain 'lake': it is one of the high, the town or the
  // wild ones.
  return label === '公园' ? 'townLake' : 'wildLake'
}

/** Beside the first pattern that a dish's name matches stands what it is drawn as. */
const dishes: readonly (readonly [RegExp, DishKind])[] = [
  [/早茶/, 'dumplings'],
  [/稀豆粉/, 'soup'],
  [/馕坑肉/, 'skewers'],
  [/血粑鸭/, 'wok'],
  [/粿条/, 'noodles'],
  [/酥肉|樱桃肉/, 'porkCubes'],
  [/东坡肉|红烧肉|把子肉|焖肉/, 'porkCubes'],
  [/小马|藏香$|粉礼盒/, 'present'],
  [/麻花$|麻花[^鱼]|油赞子|茶馓/, 'twists'],
  [/礼盒|阿胶|糖$|蜜饯|老婆饼|杏仁饼/, 'box'],
  [/火锅|涮|串串|鸡煲|椰子鸡|一品锅|辣糊糊/, 'hotpot'],
  [/冰棍|棒冰/, 'iceCream'],
  [/扎啤/, 'beer'],
  [/葡萄酒/, 'wine'],
  [/酒$/, 'riceWine'],
  [/杏皮水/, 'juice'],
  [/奶茶|奶油茶/, 'milkTea'],
  [/咖啡|老爸茶|甜茶|锅茶|油茶|杏仁茶/, 'hotDrink'],
  [/酸奶|双皮|清补凉|冰粉|四果|石花|布甸|甜醅|花生汤|芋泥|凉粉|糖粥|甜沫|土笋/, 'dessert'],
  [/[茶峰春]$|龙井$|铁观音|茶饼|茶杯/, 'tea'],
  [/黑枸杞|葡萄干/, 'darkBerries'],
  [/樱桃|枸杞/, 'redBerries'],
  [/荔枝$|石榴/, 'redFruit'],
  [/冻梨|雕梅/, 'plums'],
  [/杏$|杏脯|芒果|刺梨/, 'goldenFruit'],
  [/菜薹|山笋|杨花/, 'greens'],
  [/饺|扁肉|烧麦|锅贴|丝娃娃|烫面角/, 'dumplings'],
  [/包子|小笼|生煎|汤包/, 'buns'],
  [/肠粉|莜面|豆皮/, 'rolls'],
  [/鲤鱼焙面/, 'fish'],
  [/[面粉]$|米线|面线|面片|片儿川|饵丝|泡馍|面条|凉皮|酿皮/, 'noodles'],
  [/蟹|海鲜/, 'crabs'],
  [/虾仁/, 'shelledShrimps'],
  [/虾/, 'prawns'],
  [/[贝蛤蚝螺]/, 'shells'],
  [/烤串|肉串|烤肉|鱿鱼/, 'skewers'],
  [/狮子头|丸子/, 'meatballs'],
  [/鱼丸|鱼蛋|肉燕/, 'fishBalls'],
  [/鱼/, 'fish'],
  [/麻婆|八珍豆腐|老豆腐|双臭|焖子/, 'tofu'],
  [/鸭脖/, 'wok'],
  [/血肠|杀猪菜|[炖焖罐煨]|[石汽]锅|越鸡|姜母鸭|盆菜|三下锅|烙锅|猪脚$/, 'stew'],
  [/[汤羹粥翅碎杂]$|[胡糊]辣|豆汁|锅巴菜|锅边|不翻|卤煮|水席|蒲菜|佛跳墙|毛血旺|爆肚|水盆/, 'soup'],
  [/饭|粽/, 'rice'],
  [/糕|酥|麻糍|驴打滚|鸡蛋仔|蛋挞|蛋烘|乳扇|糌粑|奶皮/, 'pastry'],
  [/[饼馍馕粿粑]|焙子|油旋|大列巴|面窝|饵块|菠萝油|葱包|猪扒|海蛎煎/, 'bread'],
  [/手抓|手把|羊排|羊羔|东山羊/, 'chops'],
  [/红肠|腊肠|大肠/, 'sausages'],
  [/盐水鸭|醉鸡|桶子鸡|白切鸡|文昌鸡|加积鸭/, 'boiledBird'],
  [/烤鸭|叫花鸡|烧鹅|乳鸽|葫芦鸡|非洲鸡/, 'roastBird'],
  [/扣肉|刀板|腊肉|火腿|肉干|风干|肺片|生皮|香卷/, 'slices'],
]

/** What people take home, by the same: as it is sold. */
const gifts: typeof dishes = [
  [/核桃|板栗|花生$|松子|榛子|巴旦木|干果|桂圆/, 'nuts'],
  [/酱$|豆瓣|底料|胡豆|椰子粉|奶粉|蒸菜米粉|干贝|藕粉$|黄花菜|海参|锁阳|陈皮|鱼露|蟹汁|酱菜|泡菜|白菜|小菜|[酸芽梅捺]菜|橄榄菜|孔明菜|腐乳|豆豉|醋$|油$|蜜$|蜂蜜|椒$|藠头|白姜|黄瓜皮|包瓜|梨膏|药桔/, 'jar'],
  [/汁$/, 'juice'],
  [/蓝莓/, 'darkBerries'],
  [/枣|樱桃|圣女果|红毛丹/, 'redBerries'],
  [/苹果|草莓|杨梅|火龙果/, 'redFruit'],
  [/梨$|青梅|无花果|释迦|葡萄$|绿橙|凉果|硒砂瓜/, 'greenFruit'],
  [/[桃橙柑橘桔柚]$|杏干|文旦|柠檬|蜜瓜|密瓜|[士师]瓜$|柿饼|耿饼/, 'goldenFruit'],
  [/毛尖|瓜片|小花|玉[露叶]|银针|甘露|翠芽|仙毫|单丛|滁菊/, 'tea'],
  [/绿豆|鹰嘴豆/, 'beans'],
  [/小米$/, 'millet'],
  [/米$|[白湘]莲|肇实/, 'cereals'],
  [/[菇耳茸蘑]$/, 'mushrooms'],
  [/蛋$/, 'eggs'],
  [/腊味|[香马]肠/, 'sausages'],
  [/(?<!子)[鸡鸭鹅]$/, 'roastBird'],
  [/[牛驴熏]肉|肉脯|牛巴|猪蹄|排骨|熏菜/, 'slices'],
  [/[茶酱豆腐]干$|豆腐|冷吃兔/, 'wok'],
  [/糖果|麻糬/, 'box'],
  [/列巴|锅盔|饽饽/, 'bread'],
]

/** And what is eaten there. */
const meals: typeof dishes = [
  [/宴|席$|[八十]大?碗|八大件|[八十]碟|套碗|四大扒|全羊$|素[斋菜]|素什锦|孔府菜|[蒸酿]菜|三蒸|十八酿|西餐|早餐$|四星望月|三套车|三镶盘|安阳三熏|三头一掌/, 'feast'],
  [/豆腐脑|豆花|豆腐花|豆汤|合渣|懒豆腐|糊豆腐|菜豆腐|豆沫/, 'beanCurd'],
  [/豆浆|驼奶|牛奶$/, 'milk'],
  [/蓝莓汁/, 'berryJuice'],
  [/汁$|格瓦斯/, 'juice'],
  [/蓝莓/, 'darkBerries'],
  [/糖葫芦/, 'redBerries'],
  [/南果梨|无花果/, 'greenFruit'],
  [/水果|番茄/, 'redFruit'],
  [/糖水|龟苓膏|冰$|甘露|泡鲁达|葛根粉|藕粉$|甜[胚麦]|醪糟|灰豆|绿豆蒜|仙人粄/, 'dessert'],
  [/冰淇淋/, 'iceCream'],
  [/米豆腐|碗[托坨团脱]|搅团|呱呱|神仙豆腐|朋必/, 'tofu'],
  [/[臭毛烧熏撕]豆腐|豆腐[圆串果角箱]|豆干|香干|阿给/, 'wok'],
  [/碴粥|及第粥|便当/, 'rice'],
  [/饸饹|和乐|格拉条|[米河]干|粄条|[皮米]烂|拉皮|[面米]皮|揪片|抿[圪尖]|炒叉子|酸汤子|牛河|粉[丝干条]|粉拌|扁粉菜|苔目|撒撇|燕面|拌川|炒炮|纳仁|垫卷子/, 'noodles'],
  [/馄饨|抄手|扁食|汤圆|芋圆|藕粉圆子|鸭母捻/, 'fishBalls'],
  [/肉丸|贡丸|肉圆|面筋/, 'meatballs'],
  [/锅烙|水角|烧梅|刷把头|汕尾小米|芋子包|包坨/, 'dumplings'],
  [/[煎大丁豆藏素]包|馒头|刈包|油塔/, 'buns'],
  [/锅[盔魁块]|火[烧勺]$|火烧豆腐脑|[列面]包|列巴|呱嗒|对夹|油盒|三明治|棺材板|京江脐|驴肉火烧/, 'bread'],
  [/春卷|裹卷|米卷|卷圈|猪肠碌/, 'rolls'],
  [/红团|[米茶]果$|果子$|籺|油堆|簸箕炊|大救驾|雪衣豆沙|蛋清羊尾|麻片|阿嬷叫|琵琶糖/, 'pastry'],
  [/茶叶蛋|烤蛋|铁蛋/, 'eggs'],
  [/烧烤|小串|把把烧|架子肉|钵钵鸡|南昌水煮|黑轮/, 'skewers'],
  [/火盆|[吊暖浑冒]锅|冒菜|汤锅|锅子|朝天锅|牛肉锅|边炉|麻辣烫|钵子菜/, 'hotpot'],
  [/羊肉?泡|胡卜|杂割|头脑|炒肝|羊肠|缸子肉|糊锅|合汁|^糁$|跷脚|烩|泡炒米|三鲜$|三美|肉片$|燕菜/, 'soup'],
  [/[米面]肠|灌肠/, 'sausages'],
  [/蚵|[黄烤沙]蚬|蚬子/, 'shells'],
  [/[鳝鲤鲈鲑鳟鲩]|河豚|三白|江鲜|八鲜/, 'fish'],
  [/石鸡|跳水蛙/, 'wok'],
  [/[煲炖焖]|地锅鸡|大盘鸡|土锅|暖锅|蒸盆|三杯鸡|酸菜鸡|木瓜鸡|海参|土鸡|烩酸菜|勾鸡|红烧|揽锅菜|把肘子|东坡肘子|牦牛肉/, 'stew'],
  [/烤羊|羊肉|[山黄]羊|羊蝎子|骨头|排骨/, 'chops'],
  [/炒|[辣尖]子?鸡|椒鸡|鸡辣子|风沙鸡|血鸭|浆鸭|柠檬鸭|鸡公|过油肉|锅包肉|肉段|荔枝肉|洋芋|炸土豆|麻辣拌|鸡脚|鸡块|鸡架|鸭[头脖]|兔|肥肠|肝$|香腰|肉丝/, 'wok'],
  [/白切鸡|白斩|盐焗|盐酒|酒鸡|蒸鸡|封鸡|阉鸡|[坡玲山]鸡|嘉积鸭|白莲鹅|水鸡|老鸭(?!煲)/, 'boiledBird'],
  [/[鸡鸭鹅]$|鸽|鹅[肉王块]|[烧扒]鸡|鸡腿|四宝/, 'roastBird'],
  [/烧肉|封肉|坨坨肉|烧大块|文公菜/, 'porkCubes'],
  [/肉$|[肘蹄]|[牛驴鹿猪]肉|猪$|回锅|烧白|白切$|白肉|小黄牛|香猪/, 'slices'],
  [/豆腐|平桥/, 'beanCurd'],
  [/野菜|泡泡青|[竹鲜]笋|莲藕|锦菜|空心菜|辣菜|菜薹|白芹/, 'greens'],
  [/松茸/, 'mushrooms'],
]

/** A parcel and a covered bowl are never wrong. */
export function kindOfDish({ name, kind }: { name: string, kind: string }): DishKind {
  // 特产 is what people take home; any other kind counts as a meal. The second entry is the answer
  // when no pattern matches.
  const [more, plain] = kind === '特产' ? [gifts, 'present'] as const : [meals, 'covered'] as const
  // Gifts are tried before the shared list and meals after it, so a gift's own rows can overrule
  // `dishes`, while those for meals only catch what `dishes` leaves. The same name can thus be
  // drawn in two ways: 豆腐 is 'wok' as a 特产 and 'beanCurd' as a meal.
  return (kind === '特产' ? [...more, ...dishes] : [...dishes, ...more]).find(([pattern]) => pattern.test(name))?.[1] ?? plain
}
