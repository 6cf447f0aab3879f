import type { Event } from './events'
import { at } from '../days/clock'
import { readTimes } from '../times'
import { trains, vehicles } from '../words'
import { eventAt } from './events'
import { numeral, readNumber } from './numbers'
import { readParts, works } from './partsOfDay'

type Time = ReturnType<typeof readTimes>[number]

/** When the traveller can be on his way, in minutes of the day. */
export interface Hours {
  /** On the first day. */
  arrives?: number
  /** On the last day. */
  leaves?: number
  /** On every day. */
  after?: number
  before?: number
  /** What takes him home, and when it sets off; he is ready for it by the hour that he leaves. */
  departs?: { by: string, at: number }
}

const sleepsIn = /不[想要用爱能]?太?早起|起不来|睡懒觉|睡到自然醒|自然醒|晚点出门/
const days = '[今明后]天|周[一二三四五六日末]|\\d{1,2}[日号]|第[一二三四五六七]天'
const day = `(?:${days})`
/** 周六下午和周日上午有空: from one part of a day to one of another. */
const span = new RegExp(`${day}(?<from>[上中下]午|傍晚|晚上?)?[^，。,]{0,10}?(?:[到至和、+-]|[，,]到)\\s*下?${day}(?<to>[上中下]午|傍晚|晚上?)?`)
const onDay = new RegExp(`${day}[^，。,]{0,3}$`)
const begins: Record<string, number> = { 中午: at(12), 下午: at(13), 傍晚: at(17), 晚: at(18), 晚上: at(18) }
const ends: Record<string, number> = { 上午: at(12), 中午: at(12), 下午: at(17, 30) }

/** Who takes a plane is done with the city long before. */
const ahead: Partial<Record<Event, number>> = { flies: -150, rides: -60 }
const leavesBy = new RegExp(`${trains}|船`)
const RIDE = 120
/** 三点前得坐回工位 */
const atHome = /^之?前[^，。]{0,5}(?:到家|工位|公司|单位|打卡|上班|教室|学校)/
const setsOut = new RegExp(`^[^，。,]{0,4}(?:出发|走|动身|的?(?:车|${vehicles}))[^，。,前]{0,2}[去到飞]`)

/** 离高铁还有四个小时 */
const waits = new RegExp(`(?:离|距离?|等)[^，。\\d]{1,9}?[，,还有剩差]*(${numeral})个?[多半]?(?:小时|钟头)`)

/** 下午一点到五点 is what one has of a day, 九点到五点上班 what one hasn't. */
function readSpan(text: string, times: readonly Time[]): Hours {
  for (const [i, { end, minutes, isVague }] of times.entries()) {
    const next = times[i + 1]
    if (!next || isVague || next.isVague || !/^\s*(?:[玩逛待]?[到至]|[-~～—]+)\s*$/.test(text.slice(end, next.start)) || /^的?(?:飞机|航班|高铁|火车|动车|车)/.test(text.slice(next.end)))
      continue
    // 每天午睡，一点到三点
    if (/[午要得]睡|午休/.test(text.slice(0, times[i]!.start).slice(-10) + text.slice(next.end, next.end + 4)))
      continue
    const until = next.minutes <= minutes ? next.minutes + at(12) : next.minutes
    return new RegExp(`^[^，。,]{0,3}${works}`).test(text.slice(next.end)) ? { after: until } : { after: minutes, before: until }
  }
  return {}
}

/** 下午, 晚7点: the half of the day is told. */
const hasPart = /^(?:凌晨|清早|早|上午|中午|午后|下午|傍晚|晚|今晚|夜里|半夜)/
/** Another day begins there, or every one. */
const newDay = new RegExp(`${days}|每天|天天|次日|隔天|最后|末日`)

const isSingle = /[一半][天日]|当[天日]/

/** The minutes as they are meant: 两点散会，八点的高铁 are both after noon, since times follow each other. */
function clock(text: string, time: Time, event: Event, last?: { end: number, minutes: number }): number {
  const { minutes, isVague, start, end } = time
  if (isVague || minutes >= at(12) || event === 'wakes' || hasPart.test(text.slice(start, end)) || /[早晨]$/.test(text.slice(0, start)))
    return minutes
  const isLater = (last && last.minutes > minutes && !newDay.test(text.slice(last.end, start))) || /^[^，。,]{0,3}(?:下班|下课|放学|收工|末班)/.test(text.slice(end))
  // 广州一天，八点必须坐上回去的车
  const isHome = minutes < at(10) && ['leaves', 'rides', 'flies'].includes(event) && isSingle.test(text)
  return minutes < at(7) || isLater || isHome || event === 'rests' ? minutes + at(12) : minutes
}

const isEachDay = /每天|天天|每晚/

/** 七点下班，想趁晚上逛逛: every day, unless he sets out then. */
const isKnockOff = /^[^，。,]{0,3}(?:下班|下课|放学)(?![^，。]{0,4}[去走坐飞赶奔出])/
/** 每天九点集合，五点收工: the day of those who travel together, unless they work. */
const gathers = /^[^，。,]{0,3}集合/
const breaksUp = /^[^，。,]{0,4}(?:收工|收队|收摊|解散|散伙|结束|打住|为止)/
/** 每天六点收工，晚上想逛逛 */
const isAtWork = new RegExp(`${works}|出差|工地|[，,](?:晚上|之后|然后|再)?(?:还?想|能)[^，。]{0,3}[逛玩去看吃]`)

/** Which of the hours the event tells. */
function hourOf(event: Event, before: string, after: string): Exclude<keyof Hours, 'departs'> {
  if (isKnockOff.test(after) && !onDay.test(before))
    return 'after'
  if (isEachDay.test(before) && gathers.test(after))
    return 'after'
  if (isEachDay.test(before) && breaksUp.test(after) && !isAtWork.test(before + after))
    return 'before'
  switch (event) {
    case 'wakes': return 'after'
    case 'rests': return 'before'
    case 'free': return isEachDay.test(before) || !onDay.test(before) ? 'after' : 'arrives'
    case 'comes': return isEachDay.test(before) ? 'after' : 'arrives'
    default: return isEachDay.test(before) ? 'before' : 'leaves'
  }
}

/** 上午有空 names a part of the day, and no time: see `readParts`. */
const isPart = (text: string, { isVague, end }: Time, event: Event) => isVague && ['free', 'wakes', 'rests'].includes(event) && !text.slice(0, end).endsWith('中午') && !/^(?:[以之]?[前后]|过后)/.test(text.slice(end))

const isDue = /^(?:之?前)?[要得必]/

export function readHours(text: string): Hours {
  const times = readTimes(text)
  const hours = readSpan(text, times)
  let last: { end: number, minutes: number } | undefined
  for (const [i, time] of times.entries()) {
    // 明早7点的车去苏州 is how he gets there.
    if (time.minutes < at(12) && setsOut.test(text.slice(time.end))) {
      hours.arrives ??= time.minutes + RIDE
      continue
    }
    const event = eventAt(text, time, last?.end, times[i + 1]?.start)
    const told = clock(text, time, event ?? 'free', last)
    // 一点半散会，六点要跟客户吃饭: what follows in the same day ends the free time.
    if (!event && last && hours.arrives === last.minutes && isDue.test(text.slice(time.end)) && !newDay.test(text.slice(last.end, time.start)))
      hours.leaves ??= told
    last = { end: time.end, minutes: told }
    // A nap at noon ends no day.
    if (!event || (event === 'rests' && told < at(16)) || isPart(text, time, event))
      continue
    const reads = hourOf(event, text.slice(0, time.start), text.slice(time.end))
    // Whoever leaves in the morning or at noon has that part of the day still.
    const minutes = time.isVague && (reads === 'leaves' || event === 'wakes') ? Math.min(told + 60, at(18)) : told
    const due = minutes + (ahead[event] ?? (atHome.test(text.slice(time.end)) ? -RIDE : 0))
    // 早上走，后天三点前回: of two times to leave, the later one ends the trip.
    hours[reads] = reads === 'leaves' ? due : hours[reads] ?? due
    if (reads === 'leaves')
      hours.departs = event in ahead ? { by: event === 'flies' ? '飞机' : text.match(leavesBy)?.[0] ?? '车', at: minutes } : undefined
  }
  const wait = readNumber(text.match(waits)?.[1] ?? '')
  // 离发车还有五个小时: nobody knows from when, but that is all there is.
  if (wait > 1 && wait < 10 && !hours.arrives && !hours.leaves)
    Object.assign(hours, { arrives: at(10), leaves: at(10 + wait) + ahead.rides! })
  const { from = '', to = '' } = text.match(span)?.groups ?? {}
  const parts = readParts(text)
  hours.arrives ??= begins[from] ?? parts.arrives ?? (/下班(?:[后就再走飞坐去赶]|直接|以后|之后|出发)/.test(text) ? at(20) : undefined)
  hours.leaves ??= ends[to] ?? parts.leaves
  hours.after ??= parts.after ?? (sleepsIn.test(text) ? at(10) : undefined)
  hours.before ??= parts.before
  return hours
}
