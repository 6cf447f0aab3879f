import type { DishKind } from './dishes'
import type { SceneKind } from './scenes'
import { stationLabels } from '../services/labels'

const mountains = ['mountains', 'cloudSea', 'mountains', 'mountainTemple'] as const
const gardens = ['garden', 'moonGate'] as const
const waters = ['lake', 'lake', 'park'] as const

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
  [/[塔楼阁]$|塔公园|塔文化|小雁塔|虎丘|红山公园|甲秀/, ['pagoda']],
  [/拙政园|狮子林|留园|网师园|沧浪亭|豫园|沈园|兰亭|书院$|古琴台|莲园|苏州博物馆|园林博览|爱晚亭|五公祠|趵突|翠湖|莲花塘|九龙壁|会馆|龙环|陈家祠/, gardens],
  [/湿地|红树林|白鹭|拉市海|阅海|十里河滩|哈素海/, ['wetland']],
  [/千岛湖|蜈支洲|西岛$|鼓浪屿|小麦岛|日光岩/, ['island']],
  [/渔人码头|栈桥|天涯海角|大小洞天|鹿回头|万绿园|沙坡尾|蟳埔|大澳|白沙门|燕窝岭|集美/, ['beach', 'lighthouse']],
  [/湖$|湖公园|湖听涛|洱海|才村|龙龛|滇池|海舌|蝴蝶泉|黑龙潭|大观|什刹海|颐和|北海公园|圆明园|橘子洲|山水画廊|长江第一湾|水上公园/, ['lake']],
  [/黄山风景|齐云山|崂山|老君山|盘山|栖霞|牛首|清源山|九日山|梧桐山|白云山|岳麓山|莲花山|火山群|滚钟口|老爷山|棋盘山|森林公园/, mountains],
  [/宏村|西递|呈坎|唐模|卢村|塔川|屯溪|徽州|黎阳|瑶里|鲁迅|周城/, ['village']],
  [/丽江古城|束河|白沙古镇|喜洲|沙溪|双廊|八廓|达坂城/, ['highTown']],
  [/大学/, ['park']],
  [/天安门|广场$/, ['square']],
  [/大厦|金融中心|剧院|艺术中心|图书馆|鸟巢|春熙路|解放碑|免税城|新天地|金鸡湖|深圳湾|中环|尖沙咀|双子塔|江滩/, ['skyline']],
  [/瀑布|飞瀑|叠泉|黄果树|小七孔|九寨沟$|黄龙风景|石梁/, ['waterfall']],
  [/竹筏|漂流|漓江|峰林|喀斯特|天坑|溶洞|地缝|石林|[^云滓]洞$/, ['karst']],
  [/夜游|游船|轮渡/, ['bridge']],
  [/胡杨|沙漠|雅丹|丹霞|魔鬼城|土林|沙坡头|响沙|火焰山|王国遗址/, ['desert']],
  [/冰川|雪[乡场]|滑雪|雾凇|珠峰|珠穆|冈仁波齐|稻城亚丁|北极村|南迦巴瓦|四姑娘|双桥沟|长坪沟/, ['snow']],
  [/土楼|[寨村]$|藏寨|苗寨|侗寨/, ['village']],
  [/天池|[措错海]$|水库|白洋淀|日月潭/, ['lake']],
  [/[岛屿]$/, ['island']],
  [/峡谷|[沟峡]$|[山岭峰顶岩崖岗]$|山(?:风景|国家|[东西南北]?景区|大峡谷)|公路$|天路|垭口|山口/, ['mountains', 'cloudSea', 'mountains']],
]

const byLabel: Record<string, readonly SceneKind[]> = {
  博物馆: ['museum'],
  景点: ['garden', 'mountains', 'pagoda', 'lake'],
  公园: waters,
  街区: ['street', 'shopfronts', 'street'],
  寺庙: ['temple', 'mountainTemple', 'templeWall', 'pagoda'],
  观景: ['overlook'],
  乐园: ['themePark'],
  车站: ['railway', 'station'],
  机场: ['airport', 'aboveClouds', 'cabinWindow'],
  海滩: ['beach', 'beachFromAbove', 'beach', 'island'],
  古镇: ['canal', 'street', 'village'],
}

/** Of these the label tells more than the name, which is often that of a city or a mountain. */
const plain = new Set(stationLabels)

interface PlaceFacts { id: number | string, name: string, label: string }

export function sceneOfPlace({ id, name, label }: PlaceFacts): SceneKind {
  const named = plain.has(label) ? undefined : byName.find(([pattern]) => pattern.test(name))
  const kinds = named?.[1] ?? byLabel[label] ?? ['mountains', 'lake', 'park']
  return kinds[Number(id) % kinds.length] ?? 'lake'
}

/** Beside the first pattern that a dish's name matches stands what it is drawn as. */
const dishes: readonly (readonly [RegExp, DishKind])[] = [
  [/东坡肉|红烧肉|把子肉|焖肉/, 'porkCubes'],
  [/小马|藏香|粉礼盒/, 'present'],
  [/礼盒|阿胶|糖$|蜜饯|麻花|老婆饼|杏仁饼/, 'box'],
  [/酱$|豆瓣|老醋|底料|胡豆|椰子粉|干贝|藕粉|黄花菜|海参|锁阳|葛根粉|陈皮/, 'jar'],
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
  [/饺|扁肉|烧麦|锅贴|早茶|丝娃娃|烫面角/, 'dumplings'],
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

export function kindOfDish({ name, kind }: { name: string, kind: string }): DishKind {
  return dishes.find(([pattern]) => pattern.test(name))?.[1] ?? (kind === '特产' ? 'box' : 'wok')
}
