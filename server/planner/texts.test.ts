/*
 * Runs whole texts through the readers and the planner and checks the days, dates, hours and
 * places that come out. Relative words are counted from a fixed moment, so the results don't shift
 * with the day of the run.
 */
import { expect, it } from 'vitest'
import { digest } from './reader/digest'
import { readTicket } from './ticket'
import { planTrip } from './trip'
import { readWish } from './wish'

/**
 * Noon on a Wednesday in China, eight hours ahead of UTC.
 */
const now = new Date('2027-04-14T04:00:00Z')
/**
 * A dish gives an empty string, so it would still show up in a compared list.
 */
const named = (text: string) => readWish(text, now).aims.map(({ named }) => named.kind === 'city' ? named.city.name : named.kind === 'sight' ? named.sight.name : named.kind === 'dish' ? '' : named.name)

it.each(['大理99999999天（古城，洱海），丽江2天（丽江古城）'])('reads a note in no more days than a trip has: %s', text => expect(digest({ text, aim: 'trip' }).trip!.journey.length).toBeLessThan(60))

// Half a day and two days fill three; 365天 and 50天 are lengths of something else and mustn't
// stretch the trip.
it.each([
  ['昆明0.5天（翠湖、云南大学），大理2天（古城、洱海）', 3],
  ['北京要去的地方：故宫 长城 颐和园 天坛 鸟巢 南锣鼓巷 雍和宫 景山。年票365天有效，周六去', 3],
  ['杭州想去的：西湖 灵隐寺 雷峰塔 宋城 西溪湿地 六和塔 法喜寺 良渚。离高考还有50天', 3],
])('reads a note in its own days: %s', (text, days) => expect(digest({ text, aim: 'trip' }).trip!.journey).toHaveLength(days))

// The earlier date in each text belongs to something else. The last one gives no length: 5月1日 to
// 5月2日 makes two days.
it.each([
  ['高考6月8日结束，6月20日去云南玩7天', 7, '2027-06-20'],
  ['孩子6月1日放假，6月5日去成都玩4天', 4, '2027-06-05'],
  ['4月5日清明回老家，5月1日到厦门玩4天', 4, '2027-05-01'],
  ['我3月1日买了票，5月1日去北京玩3天', 3, '2027-05-01'],
  ['3月1日就买好票了，5月1日故宫，5月2日长城', 2, '2027-05-01'],
])('takes no other date for one of the trip: %s', (text, days, first) => {
  const wish = readWish(text, now)
  expect([wish.days, wish.season.date?.toISOString().slice(0, 10)]).toEqual([days, first])
})

it.each(['下周三去青岛待到周日365天杭州', '北京300天上海300天广州300天', '从北京自驾去西安6天，每天开车别超过0.00001小时'])('holds nobody up: %s', async text => expect((await planTrip(text, now)).journey.length).toBeLessThan(70))

// Hours are minutes since midnight: 晚上8点半 is 20 * 60 + 30 = 1230.
it.each([
  ['飞机到成都是下午3点，玩4天', 900],
  ['到西安大概晚上9点，玩3天', 1260],
  ['高铁到站晚上8点半，杭州3天', 1230],
  ['刚到成都，今晚有空，明天下午的飞机', 1080],
])('knows when he comes: %s', (text, arrives) => expect(readWish(text, now).hours).toMatchObject({ arrives }))

it('finds 凤凰 between other cities, and nobody\'s home among the aims', () => {
  expect([named('张家界凤凰长沙6天5晚'), named('北京到成都的机票买好了，玩5天')]).toEqual([['张家界市', '凤凰古城', '长沙市'], ['成都市']])
})

// The journey is searched as JSON, so an expected piece may be part of a sentence, or a note's
// beginning with its time.
it.each([
  ['上海3天，最后一天晚上7点的飞机从浦东走', '浦东国际机场'],
  ['鼓浪屿一日游，下午5点的高铁', '鼓浪屿'],
  ['从成都去稻城亚丁3天', '去稻城亚丁机场'],
  ['从成都去九寨沟3天', '从黄龙九寨站带着行李'],
  ['海南6天，想去屯昌', '海口'],
  ['我在杭州，周末想自驾去玩两天', '从杭州到'],
  ['想泡温泉，两天，从重庆出发', '从重庆到贵阳，高铁'],
  ['台州临海两天', '台州府城紫阳街'],
  ['贵州看瀑布和苗寨', '西江千户苗寨'],
  ['上海迪士尼两天，住里面，不去市区', '住上海迪士尼乐园一带'],
  ['阳朔两天，印象刘三姐第一天晚上7点40的票', '"note":"19:40-'],
  ['敦煌两天，莫高窟买了第二天上午10点的票', '"note":"10:00-'],
])('%s leads to %s', async (text, place) => expect(JSON.stringify((await planTrip(text, now)).journey)).toContain(place))

// 23:00 UTC on the 14th is already 07:00 on the 15th in China, so 明天 is the 16th.
it('reads 明天 on a ticket by the clock of China', () => {
  expect(readTicket('明天上午9点G102北京南到上海虹桥', new Date('2027-04-14T23:00:00Z'))?.出发时间).toMatchObject({ 月: 4, 日: 16 })
})
