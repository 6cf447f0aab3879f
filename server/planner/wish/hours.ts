import type { Event } from './events'
import { at } from '../days/clock'
import { any } from '../roles/words'
import { readTimes } from '../times'
import { eventAt } from './events'

/** When the traveller can be on his way, in minutes of the day. */
export interface Hours {
  /** On the first day. */
  arrives?: number
  /** On the last day. */
  leaves?: number
  /** On every day. */
  after?: number
  before?: number
}

const sleepsIn = /不[想要用爱能]?太?早起|起不来|睡懒觉|睡到自然醒|自然醒|晚点出门/
const works = any('开会 上班 培训 上课 有事 见客户 陪客户 办事 干活 工作 写作业 开电脑 考试 面试 体检 补课')
/** What fills a part of the day. */
const busy: { example: string, words: RegExp, until: number }[] = [
  { example: '转机就一晚', words: /(?:转机|中转|经停|过境|换乘|[转换]车|转飞机)[^，。]{0,5}(?:一[晚夜]|晚上)/, until: at(18) },
  { example: '白天要见客户', words: new RegExp(`(?:白天|每天)[^，。,]{0,6}${works}|(?<!第一天[^，。,]{0,2})只有[^，。,]{0,4}晚上|就一个?晚上|[，,]晚上$|(?<!\\S{2}[坐住睡])一个?晚上(?:时间|就?[看逛玩]|够|能)`), until: at(18) },
  { example: '睡到中午', words: /午睡(?:后|[起睡]?[来醒])|睡到(?:中午|12点|十二点)|中午才?(?:能?[起醒]|出门)|只有[^。]{0,10}(?<!\d号?|周.)下午(?!\S{0,4}[走回])|下午(?:半天)?才?有?空|下午才|下午半天/, until: at(13) },
  { example: '上午别排东西', words: /[上早][午上](?:统统|[都全]部?|一律|也)?(?:别|不要?|不用)(?:[给帮]我们?)?(?:安排|排|叫我?|喊我|出门|动弹?)(?=$|[，。,\s了事]|东西|活动|行程|任何|景点)/, until: at(12) },
  { example: '上午要上课', words: new RegExp(`(?:每天)?上午[都要得有]{0,2}${works}(?![^。]{0,8}(?:过去|出发))`), until: at(13, 30) },
]
/** 下夜班睡醒下午去: work or sleep comes first. */
const goesLater = new RegExp(`(?:${works}|[夜早]班|通宵|[补睡]|起来|上午)[^。]{0,9}?(?<from>中午|下午|傍晚|晚上)(?:再|才|就)?(?:[去飞到坐走]|出发|动身|过去)`)
/** Such as 只有上午有空. */
const mornings = /(?:每天|天天)[^，。,]{0,6}(?:上午|半天)有?空|只有[^，。,]{0,4}上午|只[玩逛出]{1,2}[^，。,]{0,2}(?:上午|半天)|下午[都要得有]{0,2}(?:开会|上班|培训|上课|有事|睡觉|休息)/

const day = '(?:[今明后]天|周[一二三四五六日末]|\\d{1,2}[日号]|第[一二三四五六七]天)'
/** 周六下午和周日上午有空: from one part of a day to one of another. */
const span = new RegExp(`${day}(?<from>[上中下]午|傍晚|晚上?)?[^，。,]{0,10}?(?:[到至和、+-]|[，,]到)\\s*下?${day}(?<to>[上中下]午|傍晚|晚上?)?`)
/** 第一天只剩晚上 */
const firstPart = /第一天[^，。,]{0,2}[只就][剩有]了?(?<from>下午|傍晚|晚上?)/
const onDay = new RegExp(`${day}[^，。,]{0,3}$`)
const begins: Record<string, number> = { 中午: at(12), 下午: at(13), 傍晚: at(17), 晚: at(18), 晚上: at(18) }
const ends: Record<string, number> = { 上午: at(12), 中午: at(12), 下午: at(17, 30) }

/** 一个下午。两点开始，七点的高铁: no time of it is in the morning. */
const hasAfternoon = /(?:一个|就|半个)下午(?=$|[，。,\s])/

const isDaily = /每天|天天|每晚/
/** 周四白天见客户 goes for that day alone. */
const isOnce = /周[一二三四五六日](?:白天|上午)/

/** Who takes a plane is done with the city long before. */
const ahead: Partial<Record<Event, number>> = { flies: -150, rides: -60 }
const RIDE = 120
/** 三点前得坐回工位 */
const atHome = /^之?前[^，。]{0,5}(?:到家|工位|公司|单位|打卡|上班|教室|学校)/
const setsOut = /^[^，。,]{0,4}(?:出发|走|动身|的?(?:车|高铁|动车|火车|飞机))[^，。,]{0,2}[去到飞]/

/** 下午一点到五点 is what one has of a day, 九点到五点上班 what one hasn't. */
function readSpan(text: string, times: ReturnType<typeof readTimes>): Hours {
  for (const [i, { end, minutes, isVague }] of times.entries()) {
    const next = times[i + 1]
    if (!next || isVague || next.isVague || !/^\s*(?:[玩逛待]?[到至]|[-~～—]+)\s*$/.test(text.slice(end, next.start)) || /^的?(?:飞机|航班|高铁|火车|动车|车)/.test(text.slice(next.end)))
      continue
    const until = next.minutes <= minutes ? next.minutes + at(12) : next.minutes
    return new RegExp(`^[^，。,]{0,3}${works}`).test(text.slice(next.end)) ? { after: until } : { after: minutes, before: until }
  }
  return {}
}

export function readHours(text: string): Hours {
  const times = readTimes(text)
  const hours = readSpan(text, times)
  const isAfternoon = hasAfternoon.test(text)
  for (const [i, time] of times.entries()) {
    if (!time.isVague && text.slice(0, time.start).endsWith('睡到'))
      hours.after ??= time.minutes
    // 明早7点的车去苏州 is how he gets there.
    if (time.minutes < at(12) && setsOut.test(text.slice(time.end))) {
      hours.arrives ??= time.minutes + RIDE
      continue
    }
    const event = eventAt(text, time, times[i + 1]?.start)
    // 上午有空 names the part of the day that is free.
    if (!event || (time.isVague && event === 'free' && !/^(?:[以之]?[前后]|过后)/.test(text.slice(time.end))))
      continue
    const before = text.slice(0, time.start)
    const isEachDay = isDaily.test(before)
    const reads = event === 'comes' || event === 'free' ? isEachDay || (event === 'free' && !onDay.test(before)) ? 'after' : 'arrives' : isEachDay ? 'before' : 'leaves'
    // Whoever leaves in the morning or at noon has that part of the day still.
    // 只有周三晚上有空，七点以后: the second time is in the evening, too.
    const isLater = !time.isVague && time.minutes < at(12) && (isAfternoon || /(?:晚上|下午)[^。\d点天早周上]{0,8}$/.test(before))
    const isEarly = time.isVague || (time.minutes >= at(7) && !isLater) || /[早晨午][^，。,\s]*$/.test(text.slice(time.start - 2, time.end))
    // 五点前送机场 is in the afternoon.
    const told = isEarly ? time.minutes : time.minutes + at(12)
    const minutes = time.isVague && reads === 'leaves' ? Math.min(told + 60, at(18)) : told
    const due = minutes + (ahead[event] ?? (atHome.test(text.slice(time.end)) ? -RIDE : 0))
    // 早上走，后天三点前回: of two times to leave, the later one ends the trip.
    hours[reads] = reads === 'leaves' ? due : hours[reads] ?? due
  }
  const parts = [firstPart, span, goesLater].map(words => text.match(words)?.groups ?? {})
  const [from = '', to = ''] = [parts.find(({ from }) => from)?.from, parts.find(({ to }) => to)?.to]
  hours.arrives ??= begins[from]
  hours.leaves ??= ends[to]
  if (mornings.test(text))
    hours.before = at(13)
  const until = busy.find(({ words }) => words.test(text))?.until
  hours.arrives ??= /下班(?:[后就再走飞坐去]|直接|以后|之后|出发)/.test(text) ? at(20) : isOnce.test(text) ? until : undefined
  hours.after ??= isOnce.test(text) ? undefined : until ?? (sleepsIn.test(text) ? at(10) : undefined)
  // 一个晚上，7点到: that is no morning.
  if (hours.arrives && hours.after === at(18) && hours.arrives < at(12))
    hours.arrives += at(12)
  return hours
}
