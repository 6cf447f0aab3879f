/*
 * Holds the reading of wishes to examples, mostly through `readWish`, with `refusalOf` and
 * `readUnwanted` called directly. Tables of rows pair a text with what must come of it, and a
 * single fixed day stands for today, so that weekdays, feasts and months come out the same on
 * every run. The `needs`, `refusals` and `unwantedKinds` tables bring their own examples, so a new
 * entry there is tested as soon as it is added. The names expected are those of the gazetteer, so
 * a change of its records can fail a row as well.
 */
import type { Named } from '../names'
import { expect, it } from 'vitest'
import { readWish } from './index'
import { needs } from './needs'
import { refusalOf, refusals } from './refusals'
import { readUnwanted, unwantedKinds } from './unwanted'

/**
 * Noon in China on a Friday. Rows with 明天, 周五 or 这周末 count from here, and a wish without any date
 * falls in month 7; another day would change what they expect.
 */
const summer = new Date('2026-07-10T04:00:00Z')

/**
 * A city, a sight and a dish carry their record, which has the full name; the other kinds have a
 * name of their own.
 */
function nameOf(named: Named): string {
  switch (named.kind) {
    case 'city': return named.city.name
    case 'sight': return named.sight.name
    case 'dish': return named.dish.name
    default: return named.name
  }
}

/** What the planner goes by, in one line: aims with days of their own, days, people. */
function told(text: string) {
  const { aims, days, company, from, unknownAim } = readWish(text, summer)
  // A place without days of its own shows its name alone, and no place at all shows a question
  // mark, with the unknown aim behind it if there is one. The place of departure is added only
  // when it is known, so rows have three or four values after the text.
  return [aims.map(({ named, days }) => nameOf(named) + (days ?? '')).join(' ') || `?${unknownAim ?? ''}`, days, company.people, ...from ? [from.name] : []]
}

// The order of the places counts, as in 先泉州. Both 15-17号长沙 and 15-16号长沙 give two days when 桂林
// begins on the 17th, for a city's days run until the next one's first: 17 - 15 = 2, and the last
// city counts its final day, 19 + 1 - 17 = 3. In 厦门两晚泉州一晚 each comes to two days, since only the
// last night has a day behind it. A region keeps its whole length beside its cities: 江苏5, though
// 南京 has 2 of them.
it.each([
  ['西安一日三餐都吃面，2天', '西安市', 2, 1],
  ['北京玩三天，抽一天去天津', '北京市2 天津市1', 3, 1],
  ['厦门三天，两个人，喜欢海边和小吃', '厦门市3', 3, 2],
  ['目的地: 成都市\n人数: 2\n天数: 4\n要有 美食小吃\n', '成都市', 4, 2],
  ['我想去泉州3天，跟我小孩一起', '泉州市3', 3, 2],
  ['厦门2天泉州1天', '厦门市2 泉州市1', 3, 1],
  ['江苏5天，南京2天，苏州1天', '江苏5 南京市2 苏州市1', 5, 1],
  ['成都重庆6天，成都4天', '成都市4 重庆市', 6, 1],
  ['南京2天苏州1天，共5天', '南京市2 苏州市1', 5, 1],
  ['坝上草原和承德5天', '坝上草原 承德市', 5, 1],
  ['长沙2天桂林3天，想去阳朔', '长沙市2 桂林市3 阳朔', 5, 1],
  ['长沙桂林五天，第三天去桂林', '长沙市 桂林市', 5, 1],
  ['15-17号长沙，17-19号桂林', '长沙市2 桂林市3', 5, 1],
  ['15-16号长沙，17-19号桂林', '长沙市2 桂林市3', 5, 1],
  ['想去四姑娘山，三天', '双桥沟', 3, 1],
  ['湘西四天，凤凰和芙蓉镇', '湘西土家族苗族自治州4 凤凰古城 芙蓉镇', 4, 1],
  ['两大一小带狗去西安三天', '西安市3', 3, 3],
  ['蜜月去丽江六天', '丽江市6', 6, 2],
  ['带两个初中生去西安玩四天，孩子喜欢历史', '西安市4', 4, 3],
  ['想看海不想去三亚，五一四天', '?', 4, 1],
  ['珠海长隆2天1夜', '珠海市 珠海长隆海洋王国', 2, 1],
  ['万宁日月湾冲浪3天', '日月湾', 3, 1],
  ['福建看海3天', '黄厝沙滩', 3, 1],
  ['云南3月5天', '云南', 5, 1],
  ['日照看海两天', '日照市2', 2, 1],
  ['金华火腿哪里买，2天', '金华市', 2, 1],
  ['海拉尔3天', '呼伦贝尔市3', 3, 1],
  ['长白山三天看天池', '长白山3 长白山北景区', 3, 1],
  ['从南昌出发去丹寨玩两天', '丹寨万达小镇', 2, 1, '南昌市'],
  ['贵州丹寨3天', '丹寨万达小镇', 3, 1],
  ['四川成都5天', '成都市5', 5, 1],
  ['去海边安静待两天', '?', 2, 1],
  ['日照金山想看，5天', '?', 5, 1],
  ['北京上海各三天', '北京市3 上海市3', 6, 1],
  ['昆明中转6小时', '昆明市', 1, 1],
  ['我住广州，明天不上班，去哪逛', '广州市', 1, 1],
  ['去拉萨，前两天不爬坡，一共6天，两男两女', '拉萨市', 6, 4],
  ['都江堰青城山各一天', '都江堰景区1 青城山前山1', 2, 1],
  ['厦门泉州五天，先泉州', '泉州市 厦门市', 5, 1],
  ['云南7天6晚，两大一小', '云南7', 7, 3],
  ['从上海出发去南京玩两天', '南京市2', 2, 1, '上海市'],
  ['成都进出，川西5天', '川西5', 5, 1],
  ['广州进出，张家界4天', '张家界市4', 4, 1, '广州市'],
  ['去云南的大理，五天', '大理白族自治州', 5, 1],
  ['第一次来云南，昆明5天', '昆明市5', 5, 1],
  ['云南7天，昆明大理丽江', '云南7 昆明市 大理白族自治州 丽江市', 7, 1],
  ['带爸妈去逛南京路，周末', '南京路步行街', 2, 3],
  ['10月3日到北京，五天四晚，一家四口', '北京市', 5, 4],
  ['阳朔三四天', '阳朔4', 4, 1],
  ['想去海边待一周，提前两天订酒店', '?', 7, 1],
  ['深圳三天，不去主题公园', '深圳市3', 3, 1],
  ['夏门三天两晚，情侣', '厦门市3', 3, 2],
  ['周五晚上八点到长沙，周日下午三点走', '长沙市', 3, 1],
  ['酒店订在西湖边，19号下午到22号上午走', '西湖', 4, 1],
  ['先飞昆明，第五天从丽江飞回', '昆明市 丽江市', 5, 1],
  ['在无锡出差，抽两天去旁边城市转转', '?', 2, 1, '无锡市'],
  ['敦煌莫高窟没抢到票，那三天还能玩啥', '敦煌市', 3, 1],
  ['帮爸妈安排桂林五天，二老七十五了', '桂林市5', 5, 2],
  ['从南京开过去，黄山三天', '黄山市3', 3, 1, '南京市'],
  ['去年去了厦门，今年想换个海岛，五天', '?', 5, 1],
  ['人在上海不出城，两天', '上海市', 2, 1],
  ['5.2去5.6回 成都，我们仨', '成都市', 5, 3],
  ['成都玩三天，剩下两天给重庆', '成都市3 重庆市2', 5, 1],
  ['去成都，哦不，去重庆，三天', '重庆市', 3, 1],
  ['厦门四天……算了还是三天吧，2 ppl', '厦门市3', 3, 2],
  ['广东人没见过雪！元旦三天', '?', 3, 1, '广州市'],
  ['国庆去新疆，7号要回到上班', '新疆', 6, 1],
  ['国庆想去贵州，8号就得开工了', '贵州', 7, 1],
  ['国庆请了两天假去西藏，9号回来上班', '西藏', 8, 1],
  ['明天去西安，15号回', '西安市', 5, 1],
  ['30号去西安，3号回', '西安市', 5, 1],
  ['周五去西安，周一要上班', '西安市', 3, 1],
  ['下个月10号去大理，待到14号', '大理白族自治州', 5, 1],
  ['去年连兵马俑都没进去，这次西安两天', '秦始皇帝陵博物院（兵马俑） 西安市2', 2, 1],
  ['香港澳门，4月20到24', '香港特别行政区 澳门特别行政区', 5, 1],
  ['三亚太贵了，有没有平替？海边，四天', '?', 4, 1],
  ['上海→苏州 当日往返', '苏州市', 1, 1, '上海市'],
  ['想回青岛，小时候住过，三天', '青岛市', 3, 1],
  ['周六婚礼，周五到武汉，周日走', '武汉市', 3, 1],
  ['想去长白山，没有的话东北也行，四天', '长白山 东北', 4, 1],
  ['带外婆回她的老家绍兴看看，两天', '绍兴市', 2, 2],
  ['深圳世界之窗和欢乐谷，一天一个', '世界之窗1 深圳欢乐谷1', 2, 1],
  ['新疆太远，那西北还能去哪？六天', '西北', 6, 1],
  ['日本七天', '日本7', 7, 1],
  ['老婆想去厦门，我想去泉州，一人两天', '厦门市2 泉州市2', 4, 2],
  ['8月30落地昆明，9月3从昆明飞回来', '昆明市', 5, 1],
  ['说好了三天的，公司只批两天，天津照去', '天津市', 2, 1],
  ['订不到三亚的酒店了，换海口吧，还是4天', '海口市', 4, 1],
  ['给爸妈的，他俩自己去，桂林五天', '桂林市5', 5, 2],
  ['从成都火车东站出发去重庆，当天回', '重庆市', 1, 1, '成都市'],
  ['周六到苏州站，周日从苏州站走', '苏州市', 2, 1],
  ['大理去过两回，丽江一回没去过，五天全给丽江', '丽江市5', 5, 1],
  ['当年蜜月没去成桂林，今年补上，四天', '桂林市', 4, 2],
  ['本来明天去敦煌，票没抢到，改后天了，玩三天', '敦煌市', 3, 1],
  ['前任在重庆，所以重庆除外，三天', '?', 3, 1],
  ['先去沈阳啃鸡架，两天，再坐车到大连吹海风，也两天', '沈阳市2 大连市2', 4, 1],
  ['海口两天三亚三天，先飞三亚，从海口回', '三亚市3 海口市2', 5, 1],
  ['福州进厦门出，中间泉州停两晚，一共七天', '福州市 泉州市3 厦门市', 7, 1],
  ['厦门两晚泉州一晚', '厦门市2 泉州市2', 4, 1],
  ['天津人带天津人逛天津，一天', '天津市', 1, 1],
  ['two chill days in Hangzhou with my gf', '杭州市', 2, 2],
  ['长沙48小时，我妈想去，母女俩', '长沙市', 2, 2],
  ['拉萨机票太贵了，西宁能替代吗？五天', '西宁市', 5, 1],
  ['成都：宽窄巷子×，三天', '成都市', 3, 1],
  ['贵阳出发别出省，三天', '贵阳市', 3, 1],
  ['想去大溪地度蜜月', '大溪地', undefined, 2],
  ['先去沈阳啃鸡架，两天，再坐车到大连吹海风，也两天', '沈阳市2 大连市2', 4, 1],
  ['长沙和武汉都想去，每边两天', '长沙市2 武汉市2', 4, 1],
  ['在深圳培训五天，结束后去广州玩四天', '广州市4', 4, 1, '深圳市'],
  ['先在北京开三天会，会后去天津玩两天', '天津市2', 2, 1, '北京市'],
  ['周一到西安周三走，兵马俑的票是周二的', '西安市 秦始皇帝陵博物院（兵马俑）', 3, 1],
  ['下个礼拜四，不对，礼拜五，去福州，周日回', '福州市', 3, 1],
  ['重庆北站出来，离下一趟车六个小时', '重庆市', 1, 1],
  ['青岛三天——等等，机票看错了，是大连，大连三天', '大连市3', 3, 1],
  ['儿子在天津念书，一天，晚上的高铁回石家庄', '天津市', 1, 2, '石家庄市'],
  ['大连。三天两夜。动物表演不要。', '大连市', 3, 1],
  ['人在上海，高铁别超过两小时，周末', '?', 2, 1, '上海市'],
  ['去年在香港挤成沙丁鱼，今年想找个清静地方待五天', '?', 5, 1],
  ['年轻时在哈尔滨待过，念叨着中央大街，今年想回去看看，三天', '哈尔滨市 中央大街', 3, 1],
])('%s', (text, ...expected) => expect(told(text)).toEqual(expected))

it('leaves out places for what is told of them, and likes nature all the same', () => {
  const { topics, dislikes } = readWish('武汉三天，别给我排樱花', summer)
  // A sight told of with 樱花 gets a suit below zero, while the dislikes stay empty: refusing the
  // blossom must not turn into refusing a whole interest.
  expect([[...topics].some(([{ name }, suits]) => name === '武汉大学' && suits < 0), dislikes]).toEqual([true, []])
})

it('knows what is to be left out', () => {
  // Three ways to speak of a thing, and each has its own list: a place already seen goes to
  // `without`, a refused kind to `dislikes`, a liked one to `likes`.
  const { without, dislikes, likes } = readWish('厦门三天，鼓浪屿去过了，不想逛博物馆，喜欢拍照', summer)
  expect([without.map(sight => sight.name), dislikes.map(({ name }) => name), likes.map(({ name }) => name)]).toEqual([['鼓浪屿'], ['博物馆'], ['拍照打卡']])
})

// The budget is for everybody and the whole trip: 1500 a head for three people is 4500, and 300 a
// head and day is 300 × 3 × 4 = 3600. Without a limit it stays undefined, not 0.
it.each([
  ['两个人，预算3000', 3000],
  ['三个人，人均1500以内', 4500],
  ['预算一万二，两个人', 12_000],
  ['预算5k', 5000],
  ['三天，2000块左右', 2000],
  ['每人每天300，3个人，4天', 3600],
  ['预算不限，四天', undefined],
])('budget: %s', (text, yuan) => expect(readWish(text, summer).purse.budget).toBe(yuan))

// The weekday is that of the first day, 0 for Sunday, and undefined where the text doesn't settle
// it. Back on the 27th after three days means leaving on the 25th, a Friday, hence 5. Words that
// only look like dates must not count: 五一路 is a street, and 初一 said of a son is his school year,
// whereas 初二 of a trip is the new year's.
it.each([
  ['国庆去西安', 10, undefined],
  ['国庆去新疆，7号要回到上班', 10, 4],
  ['中秋去苏州三天，27号晚上回', 9, 5],
  ['去苏州三天，周日回', 7, undefined],
  ['云南十一天，住五一路', 7, undefined],
  ['哈尔滨看雪', 1, undefined],
  ['初二去泉州三天', 2, undefined],
  ['儿子初一，去泉州三天', 7, undefined],
  ['10月5日出发', 10, 1],
  ['这周末去苏州', 7, 6],
])('season: %s', (text, month, weekday) => expect(readWish(text, summer).season).toMatchObject({ month, weekday }))

// Minutes from midnight, and only the keys that a row names are compared. `leaves` is when the
// sights must end, not when the journey starts: a train or a plain 走 takes off an hour, a flight
// two and a half, so 15:00 becomes 12:30. Being back in another city by five gives 15:00, while
// leaving by car at seven takes off nothing. A train that departs at seven in the morning arrives
// at nine.
it.each([
  ['周五晚上八点到长沙，周日下午三点走', { arrives: 20 * 60, leaves: 14 * 60 }],
  ['明天去天津一日游，早上8点到晚上7点走', { leaves: 18 * 60 }],
  ['开车去天津，玩一天，晚上7点走', { leaves: 19 * 60 }],
  ['杭州两天，周日五点前要回到上海', { leaves: 15 * 60 }],
  ['在杭州出差三天，每天下午两点以后才有空', { after: 14 * 60 }],
  ['昆明七天，上午写作业，下午才能出门', { after: 13 * 60 }],
  ['明早7点的车去苏州，当晚9点车回', { arrives: 9 * 60, leaves: 20 * 60 }],
  ['上海一日，五点前送机场', { leaves: 17 * 60 }],
  ['十点以后再出门，南京三天', { after: 10 * 60 }],
  ['每天只有上午有空', { before: 13 * 60 }],
  ['周五哈尔滨落地19:40，周一起飞15:00', { arrives: 19 * 60 + 40, leaves: 12 * 60 + 30 }],
  ['带客户在杭州转半天，下午一点到五点', { after: 13 * 60, before: 17 * 60 }],
  ['杭州三天，每天9点到4点上课', { after: 16 * 60 }],
  ['长沙三天，晚上九点半的飞机走', { leaves: 19 * 60 }],
  ['苏州两天，周日五点的城际回', { leaves: 16 * 60 }],
  ['舟山两天，第二天下午四点的轮渡', { leaves: 15 * 60 }],
  ['北京。一个下午。两点开始。七点的高铁。', { arrives: 14 * 60, leaves: 18 * 60 }],
  ['成都三天，上午别排东西', { after: 13 * 60 }],
  ['周六忙到中午，之后没事', { arrives: 12 * 60 }],
  ['重庆，周五晚七点下高铁，周日走', { arrives: 19 * 60 }],
  ['早上8点落地晚上10点飞', { arrives: 8 * 60, leaves: 19 * 60 + 30 }],
  ['第一天四点到，第三天两点走', { arrives: 16 * 60, leaves: 13 * 60 }],
  ['周六上午补课到一点半，然后去天津', { arrives: 13 * 60 + 30 }],
  ['乌鲁木齐转机就一晚，六点出机场', { arrives: 18 * 60 }],
  ['上午在杭州见客户，下午三点往后归我自己', { after: 15 * 60 }],
])('hours: %s', (text, hours) => expect(readWish(text, summer).hours).toMatchObject(hours))

// Hours here, times 60 for the minutes that the wish holds. A small child or somebody very old
// gets 12:30 to 14:30 unasked; hours that are told replace that, and a child who is said not to
// nap has none.
it.each([
  ['每天都要午睡，一点到三点', 13, 15],
  ['青岛四天，宝宝中午12点到2点要睡午觉', 12, 14],
  ['广州三天，中午要回酒店睡觉', 12.5, 14.5],
  ['带两岁孩子去上海三天', 12.5, 14.5],
  ['奶奶80岁，洛阳三天', 12.5, 14.5],
  ['带八个月宝宝去南京三天', 12.5, 14.5],
  ['带12岁儿子去上海三天', undefined, undefined],
  ['带两个初中生去西安四天', undefined, undefined],
  ['带两岁孩子去上海三天，他不睡午觉', undefined, undefined],
])('nap: %s', (text, from, to) => expect(readWish(text, summer).hours.nap).toEqual(from && [from * 60, to! * 60]))

// Days count from 0, and -1 is the last. With a start on the 27th, the 28th is day 1; arriving on
// Friday makes Sunday day 2. A place that is merely wished for has no day.
it.each([
  ['厦门三天，头一天先去南普陀寺', 0],
  ['厦门三天，南普陀寺放最后一天', -1],
  ['厦门，27号到30号，南普陀寺约的28号', 1],
  ['周末去厦门，南普陀寺留给周日', 1],
  ['厦门，周五到，待三天，周日开车去南普陀寺', 2],
  ['厦门三天，想去南普陀寺', undefined],
])('day of a place: %s', (text, day) => expect(readWish(text, summer).aims.find(({ word }) => word === '南普陀寺')?.on).toBe(day))

// Of 两三个 the larger number holds. A count is a limit only if it counts places: three meals or an
// hour's drive set none. In `idle` the first two days are 0 and 1, and the last is -1. For
// `isOnly`, 只 must shut out other sights, which eating only 素 doesn't.
it.each([
  ['每天最多两三个地方', { most: 3 }],
  ['苏州三天，每天就去一个地方', { most: 1 }],
  ['一天别超过3个景点', { most: 3 }],
  ['泸沽湖四天，别的地方都不想去', { isOnly: true }],
  ['西湖去一天，别的随意', { isOnly: false, most: undefined }],
  ['去成都三天只为了吃，不逛景点', { isOnly: true }],
  ['上海三天，只看美术馆', { isOnly: true }],
  ['重庆三天，景点一个都不看', { isOnly: true }],
  ['苏州三天，只看一个园林', { isOnly: false }],
  ['西安三天，只吃素', { isOnly: false }],
  ['第一次去广州，主要想吃', { isOnly: false }],
  ['一天三顿火锅，每天一个小时车程', { most: undefined }],
  ['拉萨六天，前两天什么都别安排，最后一天留白', { idle: [0, 1, -1] }],
  ['去桂林阳朔五天，不想换酒店', { oneBed: true }],
  ['苏州杭州四天，只住一个酒店', { oneBed: true }],
  ['大理丽江五天，酒店别换来换去', { oneBed: true }],
  ['桂林五天，就住一个地方，不想搬行李', { oneBed: true }],
  ['大理五天，住同一家民宿', { oneBed: true }],
  ['桂林阳朔五天，帮我看看住哪个酒店，不想换乘', { oneBed: false }],
])('limits: %s', (text, limits) => expect(readWish(text, summer).limits).toMatchObject(limits))

// Wanted words come first, refused ones second, and their order counts. 海河 is a river, so it must
// not bring the sea along; a town that can't be reached leaves the kind of place it stands for,
// 水乡.
it.each([
  ['从没见过大海', ['大海'], []],
  ['想看海河夜景', ['夜景', '海河'], []],
  ['不想看海了，天天住海边，想看山', ['看山'], ['看海']],
  ['不去海边，想看看草原', ['草原'], ['海边']],
  ['四月去武汉，樱花就算了', [], ['樱花']],
  ['乌镇去不了，去个差不多的', ['水乡'], []],
])('longings: %s', (text, longed, refused) => {
  const wish = readWish(text, summer)
  expect([wish.longings, wish.refused].map(list => list.map(({ word }) => word))).toEqual([longed, refused])
})

// An empty object still means a trip by car, only without a limit; undefined means none. Five
// hours are 300 minutes.
it.each([
  ['成都自驾去稻城，每天开车别超过5小时', { most: 300 }],
  ['开车去青岛，三天', {}],
  ['青岛三天，不自驾', undefined],
  ['青岛三天，不会开车', undefined],
])('by car: %s', (text, car) => expect(readWish(text, summer).car).toEqual(car))

// Each remark holds a 别 or 不 close behind the things wished for, and it must not spread to them.
it.each(['别太累', '不赶时间', '不要踩坑', '不想人挤人', '酒店别太贵', '老人走不动'])('a closing remark refuses nothing that was wished for: %s', (remark) => {
  const { longings, likes } = readWish(`洛阳两天，寺庙石窟，${remark}`, summer)
  expect([longings.map(({ word }) => word), likes.map(({ name }) => name)]).toEqual([['石窟', '寺庙'], ['寺庙祈福']])
})

// `toContain` compares by identity, so the wish has to hand on the very entries of `needs`, not
// copies.
it.each(needs)('what can\'t be done: $example', need => expect(readWish(need.example, summer).needs).toContain(need))

// The first match answers, so an example must not fall to an earlier entry or to the test for
// other work. No place is said to be named here, which is why 极光 gets its `why`.
it.each(refusals)('no trip: $example', ({ example, why }) => expect(refusalOf(example)).toBe(why))

// 成都有啥好吃的 asks with 啥, but 吃 is something one does on a trip, so it passes; 是谁发现的 has no such
// word. 翻成 is other work even with 玩 behind it, while 当翻译 lacks the 成.
it.each([
  ['把这句话翻成英文：我在苏州玩得很开心', true],
  ['苏州有多少人口', true],
  ['成都有啥好吃的', false],
  ['兵马俑是谁发现的', true],
  ['厦门三天，要不要带伞', false],
  ['Layover in Shanghai，能 see 点啥', false],
  ['陪外国客户当翻译，西安两天', false],
])('no trip: %s is %s', (text, isRefused) => expect(!!refusalOf(text)).toBe(isRefused))

it('leaves out what would answer a refused longing, unless it is named', () => {
  // The wish names 留园 alone, and as an exception; 拙政园 is found only through the refused longing
  // for gardens.
  const { without } = readWish('苏州三天，园林一个都别给我，留园除外', summer)
  expect(without.map(({ name }) => name)).toContain('拙政园')
})

// The last value tells whether the places left out are a guess from 第二次 or were told by name. What
// somebody still wants to see, like 故宫, is no part of that guess's expected list.
it.each([
  ['又去西安，上次去过兵马俑了，3天', ['秦始皇帝陵博物院（兵马俑）'], false],
  ['第二次去西安，3天', ['秦始皇帝陵博物院（兵马俑）', '大唐不夜城'], true],
  ['第二次去北京，3天，故宫还要去', ['八达岭长城'], true],
  ['没去过兵马俑，西安3天', [], false],
])('knows who has been there before: %s', (text, seen, isGuess) => {
  const { without, seenBefore } = readWish(text, summer)
  expect(without.map(({ name }) => name)).toEqual(expect.arrayContaining(seen))
  // `arrayContaining` allows more than is listed, and an empty list fits anything, so the lengths
  // are checked too.
  expect([seenBefore.length > 0, without.length > 0]).toEqual([isGuess, seen.length > 0])
})

it.each(unwantedKinds)('refused as a kind: $example', ({ example, isOne }) => {
  const unwanted = readUnwanted(example)
  // One word can refuse several kinds, as 死人 does for both war and tombs, so it is enough that
  // some of the sights are of this one.
  expect([unwanted.length > 0, unwanted.some(isOne)]).toEqual([true, true])
})

// The same words as in the table, 清朝, 秦始皇 and 远的, but wished for: a word alone must refuse
// nothing.
it.each(['北京三天，喜欢清朝的历史', '西安三天，秦始皇一定要看', '想去远的地方，十天'])('refuses no kind: %s', text => expect(readUnwanted(text)).toEqual([]))

// Guards against patterns whose time explodes with the length of the text. The third row also
// repeats the place and its days 400 times, and still makes one aim of three days, not a sum.
it.each(['一'.repeat(100_000), 'a '.repeat(1000), '，厦门三天'.repeat(400)])('is not held up by a wish without end: %.6s', { timeout: 5000 }, (more) => {
  expect(told(`厦门三天${more}`)).toEqual(['厦门市3', 3, 1])
})
