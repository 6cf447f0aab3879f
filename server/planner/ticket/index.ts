import type { TicketReading } from '@contract/calls/ai'
import type { Age } from './changes'
import type { TicketDay } from './days'
import { todayAt } from '../dates'
import { aheadOf } from './airports'
import { agesIn, newest } from './changes'
import { readTicketDays } from './days'
import { readService } from './number'
import { tidy } from './tidy'
import { readWhen } from './when'
import { readWhere } from './where'

/** Another journey of the same ticket: the first is read. */
const nextLeg = /(?:(?<!中)转乘?(?![机车签])|返程|回程|回来|第[二2]程|后一?程|次程|联程二|[二2]程:)(?=[\s\S]*?(?<![A-Z\d])(?:[A-Z]{1,2}|[A-Z]\d|\d[A-Z]) ?(?:\d{2,4}(?![A-Z\d])|\d次))/

const clock = /\d(?::\d\d|点)/

/** Where the first journey of a ticket ends: at a word for the next one, or where another service with times of its own is named, with its day. */
function endOfLeg(text: string, days: readonly TicketDay[], at: number, next = text.length): number {
  const told = text.slice(at).search(nextLeg)
  const isOther = clock.test(text.slice(at, next)) && clock.test(text.slice(next))
  const line = text.lastIndexOf('\n', next)
  const day = days.findLast(day => day.at > at && day.at < next && !clock.test(text.slice(day.at, next)))
  // 5月1日 7:00 G99，5月3日 20:30 G92: where times stand before their numbers, the next one begins with its clause.
  const clause = Math.max(...[...'\n,;。'].map(sign => text.lastIndexOf(sign, next)))
  const isAhead = next < text.length && clause > at && clock.test(text.slice(0, at)) && clock.test(text.slice(clause, next))
  const other = isAhead ? clause : !isOther ? text.length : line > at ? line : day?.at ?? next
  return told < 0 ? other : Math.min(at + told, other)
}

/** A journey that won't be, unless another came in its place. */
const isOff = /(?:退票|退款)(?:申请|已?成功|完成)|(?:已|成功)(?:为您)?(?:办理)?(?:退票|退款|取消)|因[^,。]{2,14}取消|停运|候补失败|抢票中|候补中|等?待兑现|兑现失败|价格提醒|低至|未能?兑现/

/** Whoever asks about a train has no ticket for it yet: G1和G3哪个快？ */
const isQuestion = /[?吗哪]|什么|怎么|多少/

const code = '[A-Z]?\\d{1,3}[A-Z]?(?![A-Z\\d:])'

/** The gate of a name, also where it moved: 登机口由A12变更为B7. */
function gateIn(text: string, words: string, ageAt: (at: number) => Age): string | undefined {
  const ways = [`(?:${words})[^。;\\n]{0,14}[为至到] ?(${code})`, `(?:${words})(?:T\\d(?!\\d)|[^\\dA-Z\\n。,;]){0,6}(${code})`, `(?<![A-Z\\d])(${code})号?(?:${words})`]
  const found = ways.map(way => [...text.matchAll(new RegExp(way, 'g'))].map(match => ({ gate: match[1], age: ageAt(match.index) })))
  return newest(found.find(gates => gates.length) ?? [])[0]?.gate
}

const sums = '总价|总额|合计|总计|共计|共(?=[¥￥]|[\\d.]+元)|实付|TOTAL'
/** The first that is told, but for that of a ticket which was given back for this one, and what the change itself cost. */
function priceIn(text: string, isOld: (at: number) => boolean): number | undefined {
  const amount = '(\\d{1,6}(?:\\.\\d{1,2})?)'
  // 已支付，MU5101航班 and 支付时间 2027/4/14 tell no price.
  const after = (words: string) => `(?:${words})(?:金额)?[^\\d\\n差]{0,6}(?<!(?<![A-Z])[A-Z]{1,2} ?)${amount}(?![\\d:/年月-]|\\.\\d|[A-Z]\\d)`
  const ways = [after(sums), after('支付|票价|价格|票款|金额|FARE|PRICE'), `(?:[¥￥]|CNY|RMB)\\s?${amount}`, `(?<![\\d.]|(?:[改退]\\S{0,2}费|手续费|差[价额]|[补退]款?)[用为约:¥￥ ]{0,2})${amount}\\s?[元块]`]
  const found = ways.map(way => [...text.matchAll(new RegExp(way, 'g'))]).find(prices => prices.length) ?? []
  const price = found.find(({ index }) => !isOld(index)) ?? found[0]
  return price && Number(price[1])
}

/** Only what stands there: a missing fact is left out. */
export const known = <Facts extends object>(facts: Facts) => Object.fromEntries(Object.entries(facts).filter(([, fact]) => fact !== undefined)) as Facts

function readFlightSeat(text: string, ageAt: (at: number) => Age): string | undefined {
  const ways = [/(?:座位号?|SEAT)[^\dA-Z\n]{0,6}(\d{1,2}[A-L])(?![A-Z\d])/g, /(?<![A-Z\d])(\d{1,2}[A-L])座?(?![A-Z\d])/g]
  const seats = ways.flatMap(way => [...text.matchAll(way)].map(match => ({ seat: match[1], age: ageAt(match.index + match[0].length - 1) })))
  return newest(seats)[0]?.seat
}

function readTrainSeat(text: string): string | undefined {
  const ways = [
    /(?:COACH|CARRIAGE|CAR|车厢号?)[: ]{0,2}(\d{1,2})[,/\s]+(?:(?:SEAT|[座席]位号?)[: ]{0,2})?(\d{1,3}[A-F]?)/,
    /(?<![A-Z\d])(\d{1,2})号?车厢?[\s/]?(无座|\d{1,3}[A-F]?(?![\d.元块]))[号座]?\s?([上中下]铺)?/,
    // 无座 12车 98元
    /(?=无座\s?(\d{1,2})号?车)(无座)/,
  ]
  const [, car, seat, berth = ''] = ways.map(way => text.match(way)).find(Boolean) ?? []
  return car && `${Number(car)}车${seat}${seat === '无座' ? '' : '号'}${berth}`
}

interface Journey { ticket: TicketReading, /** Another one follows there. */ next?: number, /** The last that was told. */ day?: number }

/** The first journey of a tidy text; one that names no day sets off on the day told before. */
function readJourney(whole: string, today: number, before?: number): Journey | undefined {
  const ageAt = agesIn(whole)
  const found = readService(whole, ageAt)
  if (!found || (isOff.test(whole) && found.age < 2))
    return undefined
  const { days: told, rest } = readTicketDays(whole, today)
  const end = endOfLeg(rest, told, found.at, found.next)
  const text = rest.slice(0, end)
  const ownDays = told.filter(({ at }) => at < end)
  const [from, to] = readWhere(text, found, ageAt)
  const times = readWhen(text, ownDays.some(({ day }) => day !== undefined) ? ownDays : [{ at: -1, end: -1, day: before }, ...told], ageAt, aheadOf(from, to))
  const seat = found.isFlight ? readFlightSeat(text, ageAt) : readTrainSeat(text)
  const isOld = (at: number) => ageAt(at) < found.age
  const isRide = found.isTold || (from && to)
  const isPlanned = found.isTold && !isQuestion.test(whole) && (ownDays.length ? from || to : from && to)
  const isTicket = isRide && (times.出发时间 || times.到达时间 || seat || isPlanned)
  if (!isTicket)
    return undefined
  const ticket = known<TicketReading>({
    ...found.isFlight
      ? { 类型: '机票', 航班号: found.number, 航司名: found.carrier, 登机口: gateIn(text, '登机[口门]|GATE', ageAt), 出发机场: from, 到达机场: to }
      : { 类型: '动车', 动车次: found.number || undefined, 动车名: text.match(/复兴号|和谐号/)?.[0] ?? found.carrier, 检票口: gateIn(text, '检票口?|GATE', ageAt), 出发车站: from, 到达车站: to },
    座位: seat,
    花费: priceIn(text, isOld) ?? priceIn(rest, isOld),
    ...times,
  })
  return { ticket, next: found.next && end < whole.length ? end : undefined, day: told.findLast(({ at, day }) => at < end && day !== undefined)?.day ?? before }
}

/** What the text of a flight or train ticket says, be it a message, an app's page or read from a photo. Nothing for other texts. */
export const readTicket = (written: string, now = new Date()): TicketReading | undefined => readJourney(tidy(written), todayAt(now))?.ticket

/** The other journeys of the same text, there and back or one after the other, as far as it tells when they begin. */
export function readOthers(written: string, now = new Date()): TicketReading[] {
  const others: TicketReading[] = []
  let text = tidy(written)
  let last = readJourney(text, todayAt(now))
  // 合计1450元, behind them all, is the price of none.
  text = last?.next && !text.slice(0, last.next).match(sums) ? text.replace(new RegExp(`(?:${sums})[^\\d\\n]{0,8}[\\d.]+`, 'g'), ' ') : text
  while (last?.next) {
    text = text.slice(last.next)
    last = readJourney(text, todayAt(now), last.day)
    if (last?.ticket.出发时间)
      others.push(last.ticket)
  }
  return others
}
