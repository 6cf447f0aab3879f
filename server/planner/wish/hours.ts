import type { Heard } from './things'
import { at } from '../days/clock'
import { numeral } from '../numbers'
import { inWish } from '../sense'
import { flights, nearDay, trains, vehicles, weekday } from '../words'
import { readCar } from './car'
import { hasBaby } from './nap'
import { isEntry, readParts, works } from './partsOfDay'
import { breathAround } from './stayDays'
import { meaningOf } from './things'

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

/** 早上起不来, 睡到自然醒 */
const sleepsIn = (text: string) => text.split(/[，,。；;！!？?\s]/).some(breath => breath && inWish.breath(breath)[1]! > 0.5)
/** 早点回酒店, 天黑前回, 不想在外面待太晚 */
const isBackEarly = /早[点些]?回(?:酒店|宾馆|民宿|住处|去休息|来休息|房间)|天黑[以之]?前|(?:别|不[想要能敢]?)[^，。]{0,6}太晚/
const EARLY = at(20)
const BEDTIME = at(19, 30)
/** Who gets up then has his breakfast before he sets out. */
const MORNING = 60
const days = `${nearDay}|${weekday}|周末|\\d{1,2}[日号]|第${numeral}天`
/** Another day begins there, or every one. */
const newDay = new RegExp(`${days}|每天|天天|每晚|次日|最后`)
const isSingle = /[一半][天日]|当[天日]/

/** Who takes a plane is done with the city long before; who says no more than that he goes at seven takes a train, unless he drives. */
const PLANE = 150
const TRAIN = 60
const plane = new RegExp(`${flights}|起飞|登机|飞(?![到])`)
const train = new RegExp(`${trains}|车(?!站)|船`)
const leavesBy = new RegExp(`${trains}|船`)

/** 明早7点的车去苏州 is how he gets there, and so is 周五晚上出发，周日回. */
const setsOut = new RegExp(`^[^，。,]{0,4}(?:出发|走|动身|的?(?:车|${vehicles}))[^，。,前]{0,2}[去到飞]`)
const returns = new RegExp(`^(?:出发|走)[，,\\s]+${weekday}[^，。,]{0,6}[回返]`)
const RIDE = 120
/** 九点前回到家, 八点前要到火车站: the way there takes its time. */
const atHome = /^(?:[以之]?前)?[^，。]{0,5}(?:到家|回到|上班|公司|学校)/
const atStation = /^[以之]?前[^，。]{0,5}到(?:机场|[^，。]{0,3}站)/
/** 五点前送机场, 十二点退房: until then he is free. */
const isDone = /退房|还车|[到送]机场|[到去][^，。]{0,2}站|集合/
/** 两点散会 brings nobody into town. */
const isBusy = new RegExp(`[完忙空见束]|散|下[班课]|放学|收工|开始|自由|过去|归我|酒店|${works}`)
const wakes = /起床|起得来|醒|睡到/

/** The minutes as they are meant: 两点散会，八点的高铁 are both after noon, since times follow each other. */
function clock(text: string, { minutes = 0, isVague, start, end, is }: Heard, breath: string, last?: { end: number, minutes: number }): number {
  const hasPart = !new RegExp(`^${numeral}`).test(text.slice(start, end)) || /[早晨]$/.test(text.slice(0, start))
  if (isVague || hasPart || minutes >= at(12) || wakes.test(breath))
    return minutes
  const isLater = last && last.minutes > minutes && !newDay.test(text.slice(last.end, start))
  const isKnockOff = /^[^，。,]{0,3}(?:下班|下课|放学|收工|末班)/.test(text.slice(end))
  // 广州一天，八点必须坐上回去的车
  const isHome = minutes < at(10) && meaningOf({ is }) === 'z' && isSingle.test(text)
  return minutes < at(7) || (isLater && meaningOf({ is }) !== 'f') || isKnockOff || isHome || meaningOf({ is }) === 'u' ? minutes + at(12) : minutes
}

/** When he has to be done, to leave at that time. */
function leaveBy(text: string, { isVague, end }: Heard, breath: string, minutes: number): Pick<Hours, 'leaves' | 'departs'> {
  const after = text.slice(end)
  // Whoever leaves in the morning or at noon has that part of the day still.
  const at = isVague ? Math.min(minutes + 60, BEDTIME - 90) : minutes
  if (atHome.test(after))
    return { leaves: at - RIDE }
  if (atStation.test(after) || isDone.test(breath))
    return { leaves: at - (atStation.test(after) ? TRAIN : 0) }
  const by = plane.test(breath) ? '飞机' : train.test(breath) ? text.match(leavesBy)?.[0] ?? '车' : undefined
  return { leaves: at - (by === '飞机' ? PLANE : by || !(isVague || readCar(text)) ? TRAIN : 0), departs: by ? { by, at } : undefined }
}

/** `things` are what the text tells: see `hear`. */
export function readHours(text: string, things: readonly Heard[]): Hours {
  const times = things.filter(time => time.kind === 'time' && !things.some(one => one.kind === 'sight' && isEntry(text, time, one)))
  const hours: Hours = {}
  let last: { end: number, minutes: number } | undefined
  let isRough: boolean | undefined
  for (const time of times) {
    const after = text.slice(time.end)
    if (time.minutes! < at(12) ? setsOut.test(after) : returns.test(after) && text.search(weekday) >= time.start - 4) {
      hours.arrives ??= time.minutes! + (time.isVague && time.minutes! >= at(12) ? 0 : RIDE)
      continue
    }
    const breath = breathAround(text, time.start, time.end)
    // 上午开会 takes a part of the day: see `readParts`.
    if (time.isVague && new RegExp(works).test(breath) && !text.slice(0, time.end).endsWith('中午'))
      continue
    const minutes = clock(text, time, breath, last)
    last = { end: time.end, minutes }
    switch (meaningOf(time)) {
      case 'a':
        if (!time.isVague && !isBusy.test(breath))
          hours.lands ??= { by: /[飞航降]|机场|落地/.test(breath) ? '飞机' : undefined }
        // 上午在路上，下午3点才到
        if (hours.arrives === undefined || isRough)
          [hours.arrives, isRough] = [minutes, time.isVague]
        break
      case 'z':
        Object.assign(hours, leaveBy(text, time, breath, minutes))
        break
      case 'f':
        hours.after ??= time.isVague ? undefined : minutes + (wakes.test(breath) ? MORNING : 0)
        break
      case 'u':
        // A nap at noon ends no day.
        hours.before ??= time.isVague || minutes < at(16) ? undefined : minutes
    }
  }
  const parts = readParts(text)
  hours.arrives ??= parts.arrives ?? (/下班(?:[后就再走飞坐去赶]|直接|出发)/.test(text) ? at(20) : undefined)
  hours.leaves ??= parts.leaves
  hours.after ??= parts.after ?? (sleepsIn(text) ? at(10) : undefined)
  hours.before ??= parts.before ?? (hasBaby.test(text) ? BEDTIME : isBackEarly.test(text) ? EARLY : undefined)
  return hours
}
