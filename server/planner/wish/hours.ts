import type { Event } from './events'
import { at } from '../days/clock'
import { numeral } from '../numbers'
import { readTimes } from '../times'
import { nearDay, trains, vehicles, weekday } from '../words'
import { readCar } from './car'
import { eventAt } from './events'
import { hasBaby } from './nap'
import { readParts, works } from './partsOfDay'

type Time = ReturnType<typeof readTimes>[number]

/** When the traveller can be on his way, in minutes of the day. */
export interface Hours {
  /** On the first day. */
  arrives?: number
  /** What brings him then, if he tells when it comes in: town is still some way off. */
  lands?: { by?: string }
  /** On the last day: when he has to be at the station, or in his car. */
  leaves?: number
  /** On every day. */
  after?: number
  before?: number
  /** Every day he lies down at the lodging from one hour to the other: small children, and the old. */
  nap?: readonly [from: number, to: number]
  /** What takes him home, if he says so, and when it sets off. */
  departs?: { by: string, at: number }
}

const sleepsIn = /不[想要用爱能]?太?早起|起不来|睡懒觉|睡到自然醒|自然醒|晚点出门/
/** 早点回酒店, 天黑前回, 不想在外面待太晚 */
const isBackEarly = /早[点些]?回(?:酒店|宾馆|民宿|住处|去休息|来休息|房间)|天黑[以之]?前|(?:别|不[想要能敢]?)[^，。]{0,6}太晚/
const EARLY = at(20)
const BEDTIME = at(19, 30)
/** Who gets up then has his breakfast before he sets out. */
const MORNING = 60
const isEachDay = /每天|天天|每晚/
const days = `${nearDay}|${weekday}|周末|\\d{1,2}[日号]|第${numeral}天`
/** Another day begins there, or every one. */
const newDay = new RegExp(`${days}|${isEachDay.source}|次日|最后`)
const onDay = new RegExp(`(?:${days})[^，。,]{0,3}$`)
const isSingle = /[一半][天日]|当[天日]/

/** Who takes a plane is done with the city long before; who says no more than that he goes at seven takes a train, unless he drives. */
const ahead: Partial<Record<Event, number>> = { flies: -150, rides: -60, goes: -60 }
const leavesBy = new RegExp(`${trains}|船`)

/** 明早7点的车去苏州 is how he gets there. */
const setsOut = new RegExp(`^[^，。,]{0,4}(?:出发|走|动身|的?(?:车|${vehicles}))[^，。,前]{0,2}[去到飞]`)
const RIDE = 120
/** 九点前回到家, 八点前要到火车站: the way there takes its time. */
const atHome = /^(?:[以之]?前)?[^，。]{0,5}(?:到家|回到|上班|公司|学校)/
const atStation = /^[以之]?前[^，。]{0,5}到(?:机场|[^，。]{0,3}站)/

/** 下午一点到五点 is what one has of a day, 九点到五点上班 what one hasn't. */
function readSpan(text: string, times: readonly Time[]): Hours {
  const i = times.findIndex(({ end, isVague }, i) => !isVague && times[i + 1]?.isVague === false && /^\s*(?:[到至]|[-~～—]+)\s*$/.test(text.slice(end, times[i + 1]!.start)))
  const [from, to] = [times[i], times[i + 1]]
  // 每天午睡，一点到三点
  if (!from || !to || /睡|午休/.test(text.slice(0, from.start).slice(-10) + text.slice(to.end, to.end + 4)))
    return {}
  const until = to.minutes <= from.minutes ? to.minutes + at(12) : to.minutes
  return new RegExp(`^[^，。,]{0,3}${works}`).test(text.slice(to.end)) ? { after: until } : { after: from.minutes, before: until }
}

/** The minutes as they are meant: 两点散会，八点的高铁 are both after noon, since times follow each other. */
function clock(text: string, { minutes, isVague, start, end }: Time, event?: Event, last?: { end: number, minutes: number }): number {
  const hasPart = !new RegExp(`^${numeral}`).test(text.slice(start, end)) || /[早晨]$/.test(text.slice(0, start))
  if (isVague || hasPart || minutes >= at(12) || event === 'wakes')
    return minutes
  const isLater = last && last.minutes > minutes && !newDay.test(text.slice(last.end, start))
  const isKnockOff = /^[^，。,]{0,3}(?:下班|下课|放学|收工|末班)/.test(text.slice(end))
  // 广州一天，八点必须坐上回去的车
  const isHome = minutes < at(10) && ['goes', 'leaves', 'rides', 'flies'].includes(event ?? '') && isSingle.test(text)
  return minutes < at(7) || isLater || isKnockOff || isHome || event === 'rests' ? minutes + at(12) : minutes
}

/** The part of a sentence in which the time stands. */
const breathAround = (text: string, { start, end }: Time) => text.slice(0, start).split(/[，。,；;\n]/).at(-1)! + text.slice(end).split(/[，。,；;\n]/)[0]!

/** Which of the hours the event tells. */
function hourOf(event: Event, before: string): Exclude<keyof Hours, 'departs' | 'lands' | 'nap'> {
  switch (event) {
    case 'wakes': return 'after'
    case 'rests': return 'before'
    case 'free': return isEachDay.test(before) || !onDay.test(before) ? 'after' : 'arrives'
    case 'lands':
    case 'comes': return isEachDay.test(before) ? 'after' : 'arrives'
    default: return isEachDay.test(before) ? 'before' : 'leaves'
  }
}

/** 上午有空 names a part of the day, and no time: see `readParts`. */
const isPart = (text: string, { isVague, end }: Time, event: Event) => isVague && ['free', 'wakes', 'rests'].includes(event) && !text.slice(0, end).endsWith('中午')

export function readHours(text: string): Hours {
  const times = readTimes(text)
  const hours = readSpan(text, times)
  let last: { end: number, minutes: number } | undefined
  for (const [i, time] of times.entries()) {
    const [before, after] = [text.slice(0, time.start), text.slice(time.end)]
    if (time.minutes < at(12) && setsOut.test(after)) {
      hours.arrives ??= time.minutes + RIDE
      continue
    }
    const event = eventAt(text, time, last?.end, times[i + 1]?.start)
    const minutes = clock(text, time, event, last)
    last = { end: time.end, minutes }
    // A nap at noon ends no day.
    if (!event || (event === 'rests' && minutes < at(16)) || isPart(text, time, event))
      continue
    const reads = hourOf(event, before)
    if (reads !== 'leaves') {
      if (event === 'lands' && reads === 'arrives' && !time.isVague)
        hours.lands ??= { by: /[飞航降]|机场|落地/.test(breathAround(text, time)) ? '飞机' : undefined }
      hours[reads] ??= minutes + (event === 'wakes' ? MORNING : 0)
      continue
    }
    // Whoever leaves in the morning or at noon has that part of the day still; of two times to leave, the later one ends the trip.
    const leaves = time.isVague ? Math.min(minutes + 60, at(18)) : minutes
    const isFree = event === 'goes' && (time.isVague || !!readCar(text))
    hours.leaves = leaves + (atHome.test(after) ? -RIDE : atStation.test(after) ? -60 : isFree ? 0 : ahead[event] ?? 0)
    hours.departs = event === 'flies' || event === 'rides' ? { by: event === 'flies' ? '飞机' : text.match(leavesBy)?.[0] ?? '车', at: leaves } : undefined
  }
  const parts = readParts(text)
  hours.arrives ??= parts.arrives ?? (/下班(?:[后就再走飞坐去赶]|直接|出发)/.test(text) ? at(20) : undefined)
  hours.leaves ??= parts.leaves
  hours.after ??= parts.after ?? (sleepsIn.test(text) ? at(10) : undefined)
  hours.before ??= parts.before ?? (hasBaby.test(text) ? BEDTIME : isBackEarly.test(text) ? EARLY : undefined)
  return hours
}
