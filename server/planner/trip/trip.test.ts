import type { PlanProposal, ProposalItem, ProposedPlace } from '@contract/records/proposal'
import { distance } from '@contract/records/point'
import { startStandIn } from '@tests/standIn'
import { describe, expect, it } from 'vitest'
import { services, servicesFor } from '../../services'
import { openCities, shortName } from '../../services/gazetteer/cities'
import { shops, sights } from '../../services/gazetteer/tables'
import { settings } from '../../settings'
import { at, readHours } from '../days/clock'
import { Refusal } from '../refusal'
import { readWish } from '../wish'
import { planTrip } from './index'
import { chooseRoute } from './route'

const summer = new Date('2026-07-10T04:00:00Z')
const plan = (wish: string) => planTrip(wish, summer)
const placesOf = (items: PlanProposal['journey'][number]) => items.filter((item): item is ProposedPlace => item.type === 'location')
const names = ({ journey }: PlanProposal) => journey.map(day => placesOf(day).map(place => place.name))
const minutes = (time: string) => at(Number(time.slice(0, 2)), Number(time.slice(3)))

describe.each(openCities.map(shortName))('three days in %s', (city) => {
  it('can be travelled as they stand', async () => {
    const { journey } = await plan(`${city}三天`)
    const places = journey.flatMap(placesOf)
    expect(journey).toHaveLength(3)
    expect(new Set(places.map(place => place.name)).size).toBe(places.length)
    // What the city is known for best is there.
    const own = sights.filter(sight => shortName(openCities.find(({ code }) => code === sight.city_code)!) === city)
    const best = own.filter(sight => sight.hot >= 98 && !['上海迪士尼乐园', '哈尔滨冰雪大世界', '张家界国家森林公园'].includes(sight.name))
    expect(places.map(place => place.name)).toEqual(expect.arrayContaining(best.map(sight => sight.name)))

    // Each dish comes once, at its hour and at a place, and no meal follows right upon another.
    const meals = journey.flat().filter(item => item.type === 'food' && item.title !== '伴手礼') as Extract<ProposalItem, { type: 'food' }>[]
    const dishes = meals.flatMap(({ list }) => list.map(({ name }) => name))
    expect(new Set(dishes).size).toBe(dishes.length)
    meals.forEach(({ title }) => expect(title).toMatch(/^[早午晚]餐 \d\d:\d\d · ./))
    expect(journey.flatMap(day => day.filter((item, i) => item.type === 'food' && day[i + 1]?.type === 'food'))).toEqual([])

    for (const day of journey) {
      // From one town of a large prefecture to the next, or home, a day goes by.
      expect(placesOf(day).length || /主要在路上|返程/.test(JSON.stringify(day)), 'places of a day').toBeTruthy()
      let last = 0
      for (const { name, note, latitude, longitude } of placesOf(day)) {
        const [begins, ends] = note.slice(0, 11).split('-').map(time => minutes(time)) as [number, number]
        const sight = sights.find(sight => sight.name === name && distance(sight, { latitude, longitude }) < 1)!
        const hours = readHours(sight.open)
        expect(begins, name).toBeGreaterThanOrEqual(last)
        last = ends
        if (hours) {
          expect(begins, name).toBeGreaterThanOrEqual(hours.opens)
          // A meal on the way may last longer than the place is open.
          expect(Math.min(ends, begins + sight.minutes), name).toBeLessThanOrEqual(hours.closes + 20)
        }
      }
      expect(last).toBeLessThanOrEqual(at(22, 30))
    }
  })
})

it('repeats itself for the same wish, and not for another one', async () => {
  const wishes = ['成都三天', '成都三天', '成都三天，和朋友一起'].map(plan)
  const [first, again, other] = await Promise.all(wishes)
  expect(again).toEqual(first)
  expect(names(other!)).not.toEqual(names(first!))
})

it.each([
  ['重庆3天，早上10点到江北机场', '11:30'],
  ['福州2天，中午12点半到福州站', '13:15'],
])('begins in town after the way from the gate: %s', async (wish, earliest) => {
  const [first] = placesOf((await plan(wish)).journey[0]!)
  expect(first!.note.slice(0, 5) >= earliest, first!.note.slice(0, 5)).toBe(true)
})

it('lays no table before one can be there', async () => {
  const trips = await Promise.all(['成都3天', '凤凰三天', '丽江5天', '青岛三天', '昆明四天', '西安4天'].map(wish => planTrip(wish, new Date('2027-04-14T04:00:00Z'))))
  const meals = trips.flatMap(({ journey }) => journey).flatMap(day => day.flatMap((item, i) => {
    const before = day[i - 1]
    const [, time = '', name] = item.type === 'food' ? item.title?.match(/(\d\d:\d\d) · (.+)/) ?? [] : []
    const shop = shops.find(shop => shop.name === name)
    return shop && before?.type === 'location' ? [{ name, waits: minutes(time) - minutes(before.note.slice(6, 11)), kilometres: distance(shop, before) / 1000 }] : []
  })).filter(({ kilometres }) => kilometres > 5)
  expect(meals).not.toEqual([])
  // Nobody drives faster than this in town.
  expect(meals.filter(({ waits, kilometres }) => waits < kilometres)).toEqual([])
})

it('leaves from the station next to the last place', async () => {
  const { journey } = await plan('凤凰古城两天')
  expect(JSON.stringify(journey.at(-1))).toContain('去吉首东站')
})

it.each([
  ['第一天故宫，第二天长城，第三天颐和园', ['故宫博物院', '八达岭长城', '颐和园']],
  ['西安四天，第三天去兵马俑，其他你安排', ['', '', '秦始皇帝陵博物院（兵马俑）', '']],
  ['苏州三天，拙政园放在第二天', ['', '拙政园', '']],
  ['周五到厦门，周六鼓浪屿，周日植物园', ['', '鼓浪屿', '厦门园林植物园']],
  ['莫高窟的票是8月6号的，5号到7号在敦煌', ['', '莫高窟', '']],
  ['把黄鹤楼排在周六行不行？周五到周日武汉', ['', '黄鹤楼', '']],
  ['青岛3天，崂山放最后一天', ['', '', '崂山太清景区']],
  ['头天西湖，次日灵隐寺，杭州', ['西湖', '灵隐寺']],
  ['第一天鼓浪屿，第二天植物园', ['鼓浪屿', '厦门园林植物园']],
  ['第一天杭州西湖，第三天上海外滩', ['西湖', '', '外滩']],
  ['先在昆明玩一天，第二天去大理，大理三天，最后两天去丽江', ['', '', '', '', '', '']],
])('gives each place the day that was named for it: %s', async (wish, on) => {
  const days = names(await plan(wish))
  expect(days).toHaveLength(on.length)
  on.forEach((name, i) => name && expect(days[i]).toContain(name))
})

it.each([
  ['长沙2天桂林3天，想去阳朔', '长沙2 桂林2 阳朔1'],
  ['西安2天洛阳3天，想去少林寺', '西安2 洛阳3'],
  ['厦门4天，想去鼓浪屿，住一晚岛上', '鼓浪屿1 厦门3'],
  ['西安洛阳6天', '西安3 洛阳3'],
  ['重庆四天，武隆一天', '重庆4 武隆1'],
  ['云南6天，大理和丽江', '大理3 丽江3'],
  ['成都重庆6天，成都4天', '成都4 重庆2'],
  ['云南8天，大理住4天', '昆明1 大理4 丽江3'],
  ['山东7天，青岛3天，济南1天', '济南1 泰安2 曲阜1 青岛3'],
  ['洛阳西安开封5天，从郑州东站回上海', '西安2 洛阳1 开封2'],
  ['青岛4天，顺便去趟威海', '青岛3 威海1'],
  ['兰州六天，顺带敦煌', '兰州4 敦煌2'],
  ['杭州3天，第二天去千岛湖', '杭州1 千岛湖1 杭州1'],
  ['重庆武隆3天，第二天去天坑', '重庆1 武隆1 重庆1'],
  ['福州三天，顺便去平潭看海', '福州2 平潭1'],
  ['呼和浩特5天，想看沙漠', '呼和浩特5'],
  ['长白山延吉4天', '二道白河2 延吉2'],
  ['宁波舟山普陀山3天', '宁波1 普陀山2'],
])('gives each city the days that were told for it, with what lies beside it: %s', async (wish, stays) => {
  const { legs } = await chooseRoute(readWish(wish, summer))
  expect(legs.map(({ area, days }) => area.name + days).join(' ')).toBe(stays)
})

it('keeps to what was asked', async () => {
  const seaside = await plan('厦门三天，两个人，喜欢海边和小吃，厦大去过了')
  expect(names(seaside).flat()).toEqual(expect.arrayContaining(['鼓浪屿']))
  expect(names(seaside).flat()).not.toContain('厦门大学思明校区')
  const fair = await plan('带女儿去迪士尼，三天两晚')
  expect(names(fair).flat()).toContain('上海迪士尼乐园')
  expect(names(await plan('上海三天，不早起，要有迪士尼')).flat()).toContain('上海迪士尼乐园')
  const winter = await plan('哈尔滨三天，冬天去看冰雪')
  expect(names(winter).flat()).toContain('哈尔滨冰雪大世界')
  expect(names(await plan('哈尔滨三天')).flat()).not.toContain('哈尔滨冰雪大世界')
  expect(names(await plan('北京三天，想去天坛和北海')).flat()).toEqual(expect.arrayContaining(['天坛公园', '北海公园']))
  const lake = await plan('泸沽湖三天')
  expect(names(lake).slice(0, 2).flat()).toContain('泸沽湖')
})

it.each([
  ['北疆11天', '到乌鲁木齐', ['天山天池', '禾木村', '喀纳斯湖', '赛里木湖', '喀拉峻草原', '那拉提草原']],
  ['甘肃青海八天', '到西宁', ['塔尔寺', '青海湖二郎剑景区', '茶卡盐湖', '莫高窟', '嘉峪关关城', '张掖七彩丹霞']],
  ['自驾川西6天', '从成都去四姑娘山，开车约3小时', ['双桥沟', '甲居藏寨', '新都桥']],
])('follows the round that everybody makes, with what lies on the way: %s', async (wish, start, places) => {
  const { journey } = await plan(wish)
  expect(JSON.stringify(journey[0])).toContain(start)
  const seen = names({ journey } as PlanProposal).flat()
  expect(seen.filter(name => places.includes(name))).toEqual(places)
})

it.each([
  ['贵州6天，一定要去梵净山', /安顺.*梵净山/],
  ['广西6天想去德天瀑布', /桂林.*阳朔.*德天/],
  ['新疆15天，走独库公路', /禾木.*独山子.*那拉提.*库车/],
  ['川藏线10天', /新都桥.*理塘.*然乌.*拉萨/],
  ['西藏8天，怕高反', /^(?!.*珠峰).*林芝.*拉萨/],
  ['西安延安壶口5天', /西安.*壶口.*延安/],
  ['甘南7天，扎尕那、郎木寺、花湖', /夏河.*扎尕那.*郎木寺.*若尔盖/],
  ['江苏5天，从南京出发', /^(?!.*住夫子庙).*从南京去/],
  ['山西河南8天', /大同.*平遥.*洛阳/],
  ['青海5天，西宁租车', /青海湖.*茶卡/],
  ['成都进出，川西5天', /^(?!.*武侯祠).*先到成都/],
  ['1月新疆12天自驾，乌鲁木齐进出', /^(?!.*去伊宁).*从赛里木湖去乌鲁木齐/],
  ['从上海去川西6天', /从上海到成都.*从成都去四姑娘山/],
  ['海口到三亚环岛自驾5天', /文昌.*万宁.*三亚/],
])('goes round the province as this traveller can: %s', async (wish, told) => {
  const { journey } = await plan(wish)
  expect(journey.map(day => day.flatMap(item => item.type === 'text' ? [item.note] : []).join()).join()).toMatch(told)
})

it.each(['国庆去新疆6天', '千岛湖五天', '青海七天'])('stays nowhere on the way without something to see: %s', async (wish) => {
  expect((await plan(wish)).note).not.toContain('没有安排')
})

it.each([
  ['成都重庆五天', '成都重庆5日', ''],
  ['云南七天', /^云南7日/, ''],
  ['云南五天', '昆明大理丽江5日', ''],
  ['山东5天，济南泰山曲阜青岛', '济南泰山曲阜青岛5日', ''],
  ['泰山曲阜3天，想看日出', '泰山曲阜3日', ''],
  ['海口文昌琼海四天，不用到三亚', '海口文昌琼海4日', ''],
  ['公司在成都，飞拉萨，周四晚上走周一早上直接打卡上班', /^拉萨4日/, ''],
  ['云南7天不想去丽江', '云南7日', ''],
  ['成都下雨怎么办', /^成都/, '下雨那天就换成'],
  ['桂林四天', /^桂林4日/, ''],
  ['大理待一周', /^大理7日/, ''],
  ['大理丽江年保玉则6天', '大理丽江6日', '年保玉则还没有收录'],
  ['杭州100天', /^杭州15日/, ''],
  ['敦煌八天', /^敦煌8日/, ''],
  ['想去海边玩三天', /^(?:三亚|厦门|青岛|大连|海口)3日/, '合你说的“海边”'],
  ['冬天泡温泉2天', /^(?:福州|重庆|南京)2日/, '合你说的“温泉”'],
  ['坐标广州，想找个近点的海边玩三天', /^深圳3日/, '离广州不算远'],
  ['去杭州玩两天，傍晚回上海', /^杭州2日/, ''],
  ['4月北疆7天', /^北疆7日/, '北疆最好的时候是6月到9月'],
  ['恩施3天，想去屏山峡谷', /^恩施3日 · 屏山峡谷/, ''],
  ['上海迪士尼两天，想看雪山', /^上海/, ''],
  ['想吃辣的，四天', /^(?:重庆|成都|长沙|贵阳)4日/, ''],
  ['冬天想看雪', /^哈尔滨3日/, ''],
  ['我在南京，周边找个安静的地方住两晚', /3日/, '离南京不算远'],
  ['从上海出发，周末去周边的水乡', /^(?:苏州|绍兴|杭州)2日/, ''],
  ['毕业旅行，四个女生，5天', /5日/, '四个人'],
  ['浙大畢業十年，回去看看，兩天', /^杭州2日/, '浙大还没有收录'],
  ['把故宫排在周一行不行？周六到周一北京', /^北京3日 · 故宫/, '故宫博物院周一闭馆，换了一天'],
  ['兰州1天，白塔山下飞机直接去太赶', /^兰州1日 · /, ''],
  ['北京一日游，预算300', '北京1日 · 故宫博物院', ''],
])('%s', async (wish, name, note) => {
  const trip = await plan(wish)
  expect(trip.name).toMatch(name)
  expect(trip.note).toContain(note)
})

it('sleeps on the way where somebody won\'t drive so long, and changes from the boat to the evening where it ends', async () => {
  const drive = await plan('从北京自驾去西安6天，每天开车别超过6小时')
  expect(drive.journey).toHaveLength(6)
  expect(drive.note).not.toContain('比你说的久')
  const boat = await plan('桂林阳朔4天')
  expect(names(boat)[2]!.slice(0, 1).concat(names(boat)[2]!.slice(-1))).toEqual(['漓江游船', '阳朔西街'])
})

it('keeps to the limits that he sets', async () => {
  expect(Math.max(...names(await plan('北京四天，每天最多两个景点')).map(day => day.length))).toBe(2)
  const lake = await plan('泸沽湖四天，别的地方都不想去')
  expect([names(lake).flat(), lake.journey.length, lake.note]).toEqual([['泸沽湖'], 4, expect.stringMatching(/第.*天没有安排/)])
})

it('brings who longs for the sea to the sea, or says why not', async () => {
  const coast = await plan('想去看海，2天，从杭州走')
  expect(coast.note).toContain('合你说的“看海”')
  expect(coast.journey.flatMap(placesOf).map(({ group }) => group)).toContain('海滩')
  expect((await plan('想看天安门和大海，八天')).name).toMatch(/^北京8日/)
  expect((await plan('北京两天，想看海')).note).toContain('“看海”没有排进去')
})

it.each([
  ['大连三天，想看海', /海滩|傅家庄|金石滩|棒棰岛/, '“看海”'],
  ['六月伊犁4天看薰衣草', /解忧公主薰衣草园/, ''],
  ['百色看天坑2天', /大石围天坑/, ''],
  ['景德镇2天，想做陶瓷', /皇窑/, ''],
  ['1月长春看雪三天', /净月潭/, ''],
  ['1月吉林市滑雪三天，还想看雾凇', /滑雪场.*雾凇岛|雾凇岛.*滑雪场/, ''],
  ['盘锦三天，想拍黑嘴鸥', /红海滩/, '“黑嘴鸥”在'],
  ['4月昆明三天看海鸥', /石林/, '是11月到3月，这次可能赶不上'],
  ['北京滑雪三天', /故宫/, '“滑雪”没有排进去'],
  ['成都三天，只看博物馆，别的不看', /四川博物院.*博物/, ''],
])('answers with what is known for it, or told of it in that very city: %s', async (wish, places, note) => {
  const trip = await plan(wish)
  expect(names(trip).flat().join()).toMatch(places)
  expect(trip.note).toContain(note)
})

it.each(['从厦门去台北三天', '厦门和台北五天', '从厦门自驾去台北三天'])('%s: flies where no road leads', async (wish) => {
  expect(JSON.stringify((await plan(wish)).journey)).toMatch(/台北，飞机|厦门，飞机/)
})

it.each(['计划去敦煌玩4天，从北京出发', '三亚5日游,从哈尔滨出发', '漠河三天看极光'])('%s: is no journey on foot, nor made for luck alone', async (wish) => {
  expect((await plan(wish)).journey.length).toBeGreaterThan(2)
})

it.each(['屯昌三天', '日本七天', '年保玉则', '想去大溪地'])('%s: says why there is no trip', async (wish) => {
  await expect(plan(wish)).rejects.toThrow(Refusal)
  await expect(plan(wish)).rejects.toThrow('还没有收录')
})

it.each([
  ['稻城亚丁四天', '稻城亚丁4日', /冲古寺.*牛奶海/],
  ['凤凰古城三天', '凤凰古城3日', /凤凰古城/],
  ['甘孜六天', '甘孜6日', /牛奶海/],
  ['青海湖两天', '青海湖2日', /青海湖/],
])('stays in the part of a large prefecture that was meant: %s', async (wish, name, places) => {
  const trip = await plan(wish)
  expect(trip.name).toContain(name)
  expect(names(trip).flat().join()).toMatch(places)
})

it.each([
  ['明天去天津一日游，早上8点到晚上7点走', at(18)],
  ['天津一日游，早8点到晚7点', at(19)],
])('is done with the only day in time: %s', async (wish, latest) => {
  const { journey: [day] } = await plan(wish)
  expect(minutes(placesOf(day!).at(-1)!.note.slice(6, 11))).toBeLessThanOrEqual(latest)
})

it('is there towards evening for the lamps of a place', async () => {
  const { journey } = await plan('南昌两天，想去滕王阁看夜景')
  expect(minutes(journey.flatMap(placesOf).find(({ name }) => name === '滕王阁')!.note.slice(0, 5))).toBeGreaterThan(at(16))
})

it.each([
  ['四岁女儿要当公主，上海迪士尼，一天', '上海迪士尼乐园'],
  ['云台山瀑布，从新乡坐大巴，一天', '云台山'],
  ['从上海去乌镇玩一天，晚上回', '乌镇西栅'],
])('leaves the only day to what fills it: %s', async (wish, name) => expect(names(await plan(wish))).toEqual([[name]]))

it('tells the highest point of the way, and leads nobody with a weak heart up there', async () => {
  expect((await plan('青海湖茶卡盐湖四天')).note).toContain('橡皮山观景台')
  const lijiang = await plan('丽江四天，妈妈高血压')
  expect([names(lijiang).flat().includes('玉龙雪山'), lijiang.note]).toEqual([false, expect.stringContaining('玉龙雪山没有排')])
  expect(names(await plan('西藏六天，怕高反')).flat()).not.toContain('羊卓雍措')
})

it.each([
  ['北京两天，炸酱面一定要吃', '炸酱面'],
  ['沈阳两天，想吃鸡架', '鸡架'],
  ['长沙两天，想吃糖油粑粑', '糖油粑粑'],
  ['天津一日游，吃煎饼果子', '煎饼馃子'],
])('serves the dish that he names: %s', async (wish, dish) => {
  expect((await plan(wish)).journey.flat().flatMap(item => item.type === 'food' ? item.list.map(({ name }) => name) : []).join()).toContain(dish)
})

it('takes who comes for the shops to several of them, and no poor student to a dear park', async () => {
  const [shopping, students] = await Promise.all(['和闺蜜去广州三天，主要逛街买衣服', '两个大学生去开封两天，一共400块'].map(plan))
  expect(names(shopping!).flat()).toEqual(expect.arrayContaining(['天河路商圈', '北京路步行街']))
  expect([names(students!).flat().includes('清明上河园'), students!.note]).toEqual([false, expect.stringContaining('预算不够')])
})

it('feeds who comes only to eat from morning until late, and says what it can\'t do', async () => {
  const feast = await plan('去成都三天只为了吃，不逛景点')
  expect(names(feast).flat().join()).toMatch(/建设巷/)
  expect(names(feast).flat().join()).not.toMatch(/武侯祠博物馆|熊猫/)
  expect(JSON.stringify(feast.journey)).toMatch(/夜宵 2\d:/)
  expect((await plan('下周带孩子去南京三天，听说40度')).note).toContain('天热：')
})

it('sleeps on no island with somebody who gets sick on boats, and fills the only evening that somebody has', async () => {
  expect(JSON.stringify((await plan('晕船，想去舟山三天')).journey)).not.toContain('坐船')
  expect(names(await plan('在杭州出差，周三晚上有空，想吃点好的'))[0]!.length).toBeGreaterThan(0)
})

it.each([
  ['国庆去重庆四天，怕人多', [], ['洪崖洞', '解放碑', '磁器口古镇'], '没有排：人最挤'],
  ['去杭州三天，天气预报说天天下雨', ['西湖'], ['最忆是杭州', '西溪国家湿地公园'], '下雨天玩不成'],
  ['恐高，想去张家界四天', ['金鞭溪'], ['袁家界', '天子山', '天门山'], '没有排：要上高处'],
  ['恐高去华山一天', ['华山'], [], '华山要上高处'],
  ['陪妈妈去泰安爬泰山两天，她膝盖不好', ['泰山风景区'], [], '泰山坐景区车或者索道上下'],
  ['六月梅雨天去苏州三天，下雨也能玩的', ['山塘街'], ['甪直古镇', '同里古镇'], '下雨天玩不成'],
  ['北京3天，去过故宫长城，想看胡同和小众的地方', ['什刹海'], ['天安门广场', '天坛公园', '颐和园'], '没有排：人最挤'],
  ['穷游长沙三天，两个人总共预算800块', ['橘子洲'], ['湘江夜游'], '两个人'],
])('leaves out what the condition spoils, and says so: %s', async (wish, there, left, said) => {
  const trip = await plan(wish)
  expect(names(trip).flat()).toEqual(expect.arrayContaining(there))
  expect(names(trip).flat().filter(name => left.includes(name))).toEqual([])
  expect(trip.note).toContain(said)
})

it('leaves time for a long breakfast, and serves what one temple cooks in that temple alone', async () => {
  expect(JSON.stringify((await plan('第一次去扬州3天')).journey)).toMatch(/早餐 07:[0-4]\d · 富春茶社/)
  expect(JSON.stringify((await plan('我们俩吃素，去扬州玩三天')).journey)).toMatch(/午餐 1\d:\d\d · 大明寺斋堂/)
  expect(JSON.stringify((await plan('吃素，去成都锦里和杜甫草堂一天')).journey)).not.toContain('文殊院素斋')
})

it('offers crabs in autumn alone, warns of no holiday that is over, and has no dish on two evenings', async () => {
  const list = ({ journey }: PlanProposal) => journey.flat().flatMap(item => item.type === 'food' ? item.list.map(({ name }) => name) : [])
  const [spring, autumn, lake] = await Promise.all(['上海三天，4月去', '上海三天，10月15号去', '西宁青海湖茶卡五天'].map(plan))
  expect([spring!, autumn!].map(trip => list(trip).join().includes('大闸蟹'))).toEqual([false, true])
  expect(new Set(list(lake!)).size).toBe(list(lake!).length)
  expect((await plan('哈尔滨四天，元旦后去')).note).not.toContain('假期人多')
  expect((await plan('七月门源看油菜花2天')).note).not.toContain('赶不上')
})

it('ends at the station in time, and says when to set out', async () => {
  const { journey } = await plan('苏州三天，最后一天晚上8点的高铁回家')
  const said = JSON.stringify(journey.at(-1))
  const [, setOut] = said.match(/(\d\d:\d\d) 出发去苏州站，20:00 的高铁/) ?? []
  const last = placesOf(journey.at(-1)!).at(-1)!
  expect(minutes(setOut!)).toBeGreaterThanOrEqual(minutes(last.note.slice(6, 11)))
})

it('tells what a day is about, which meal comes, and what can\'t be had', async () => {
  const { titles, journey } = await plan('拉萨五天')
  expect(titles).toHaveLength(5)
  expect(JSON.stringify(journey[1])).toMatch(/早餐 \d.*(?:午餐 \d|吃午饭).*晚餐 \d/)
  // 4,700 metres high.
  expect(names({ name: '', note: '', journey }).slice(0, 2).flat()).not.toContain('纳木错扎西半岛')
  expect((await plan('郑州三天，想去海边')).note).toMatch(/“海边”没有排进去：郑州没有收录合适的地方，最近的是/)
  expect((await plan('10月2号到10月4号去杭州')).note).toContain('国庆假期人多')
  expect((await plan('8月去广州避暑三天')).note).toContain('算不上凉快')
  expect((await plan('8月去贵阳避暑三天')).note).not.toContain('算不上')
})

it.each([
  ['from where one sets out that morning', '自驾川西6天', /从丹巴开车约/, /从住处开车约3小时/],
  ['a meal on a long road, and none in a town that isn\'t reached yet', '北疆10天自驾', /在路上吃午饭/, /午餐 [^"]*禾木/],
  ['the day of who flies in from far away, from when he is there', '从北京去喀什6天', /机场到喀什古城/, /喀什站到|1[0-4]:\d\d-1\d:\d\d(?=[^}]*艾提尕尔)/],
  ['the way back to where a round began', '川西6天', /返程：[^"]*去成都/, /去康定机场/],
  ['a night far from the station, without a way there before the day', '漠河4天', /从漠河站带着行李/, /放下行李/],
])('tells %s: %s', async (_, wish, said, unsaid) => {
  const { journey } = await plan(wish)
  expect(JSON.stringify(journey)).toMatch(said)
  expect(JSON.stringify(journey)).not.toMatch(unsaid)
})

it('spends within the budget where simpler rooms do it, and says when they don\'t', async () => {
  const sum = ({ journey }: PlanProposal) => journey.flat().reduce((sum, item) => item.type === 'money' ? item.list.reduce((sum, { price }) => sum + price, sum) : sum, 0)
  const usual = sum(await plan('杭州三天两个人'))
  expect(sum(await plan(`杭州三天两个人，预算${usual - 200}元`))).toBeLessThanOrEqual(usual - 200)
  expect((await plan('杭州三天两个人，预算500元')).note).toMatch(/比预算多\d+元/)
})

it('plans a city without places on record from those of the map', async () => {
  const standIn = await startStandIn()
  const { places } = services
  services.places = servicesFor({ ...settings, placesUrl: standIn.address }).places
  const trip = await plan('屯昌两天')
  services.places = places
  standIn.stop()
  expect(trip).toMatchObject({ name: expect.stringMatching(/^屯昌2日 · /), note: expect.stringContaining('屯昌的地点来自地图') })
  expect(names(trip).flat()).toEqual(expect.arrayContaining(['羊角岭', '梦幻香山']))
})

it('sees the greatest sights on a first visit, names the ticket of a park once, and says what is too far', async () => {
  expect(names(await plan('西安2天，第二天下午2点的高铁回家'))[0]).toContain('秦始皇帝陵博物院（兵马俑）')
  const park = await plan('庐山三天')
  expect(JSON.stringify(park.journey).match(/庐山风景名胜区门票（160元）/g)).toHaveLength(1)
  expect((await plan('丽江三天')).note).toContain('泸沽湖离得远')
})

it.each([
  ['骑自行车环洱海三天', /从上一站骑车约/, /打车.{0,12}到双廊/],
  ['妈妈坐轮椅，苏州三天', /打车约/, /公交地铁|步行约[23]\d分钟/],
  ['从上海自驾新疆10天', /飞机连进出站.*落地先取车/, /开车约\d天/],
  ['海南环岛自驾7天', /取好租的车/, /开车回家/],
  ['从兰州租车自驾甘南5天', /回兰州，开车/, /包车|大巴/],
  ['从成都飞稻城亚丁玩4天', /从成都到[^，]+，飞机/, /回成都，包车/],
  ['从武汉自驾张家界凤凰6天', /晚上住[^，。]+一带.*返程：从[^，。]+回武汉，开车约[3-6]小时/, /一天开不完/],
  ['北京黄山7天', /从北京去黄山，飞机/, /从北京去黄山，包车/],
  ['北京长白山6天', /去北京，飞机/, /去北京，包车/],
  ['室韦3天', /返程：从[^，。]+去呼伦贝尔海拉尔国际机场/, /回家。/],
  ['奉节白帝城2天', /奉节站到/, /恩施站到/],
  ['成都3天，最后一天去都江堰', /从[^，]+去成都东站/, /都江堰站/],
  ['西安秦岭野生动物园1天', /去西安北站/, /西安南站/],
  ['新疆伊犁8天，从乌鲁木齐租车自驾', /从那拉提草原回乌鲁木齐，.车约[89]小时/, /巴音布鲁克/],
  ['川西5天，成都出发，10月看红叶', /双桥沟/, /毕棚沟/],
  ['带外婆去乌镇住一晚，周六早上从上海出发，周日晚上回来', /乌镇东栅.*午餐 1[12]:/, /晚餐 17:30 · 乌镇东栅/],
  ['夜爬泰山看日出，曲阜，3天', /十点半左右从山门出发.*日观峰.*曲阜孔庙/, /住山上/],
  ['武功山两天', /从萍乡北站.*从武功山金顶去萍乡北站/, /明月山|宜春站/],
  ['涠洲岛两天', /住石螺口海滩一带，[^"]*放下行李再出门/, /带着行李/],
  ['三清山两天', /去玉山南站/, /婺源站/],
  ['张家界两天', /从上一站景区车约/, /黄石寨/],
  ['大同3天，下午2点到大同南站，第三天下午5点的火车', /出发去大同南站/, /大同站/],
])('people travel as they say: %s', async (wish, own, other) => {
  const text = JSON.stringify((await plan(wish)).journey)
  expect(text).toMatch(own)
  expect(text).not.toMatch(other)
})

it.each([
  ['南京两天，不想吃鸭子', /鸭(?!肉)/],
  ['无锡两天，不吃猪肉', /排骨|小笼/],
])('serves nothing that he doesn\'t eat: %s', async (wish, dishes) => {
  expect(JSON.stringify((await plan(wish)).journey.flat().filter(({ type }) => type === 'food'))).not.toMatch(dishes)
})

it('who drives no more than three hours isn\'t led farther', async () => {
  expect((await plan('从杭州出发三天，自驾不超过3小时，玩水')).journey[0]!.map(item => 'note' in item ? item.note : '').join()).toMatch(/从杭州到[^，]+，开车约[12]小时/)
})

it('who asks for thousands of days keeps nobody else waiting', async () => {
  expect((await plan('北京2000天，上海2000天，成都3天')).journey.length).toBeLessThan(50)
}, 15_000)
