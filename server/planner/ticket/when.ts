import type { TicketTime } from '@contract/calls/ai'
import type { Age } from './changes'
import type { TicketDay } from './days'
import { asDate } from '../dates'
import { numeral, readNumber } from '../numbers'
import { later, readTimes } from '../times'
import { newest } from './changes'

type Meaning = 'leaves' | 'arrives' | 'besides'

/** What happens at a time, by the words around it: those right behind it, those before it, or those that follow later. */
const meanings: { example: string, means: Meaning, behind?: RegExp, near: RegExp }[] = [
  { example: '登机时间06:15, 07:20停止检票, 历时11:35, 9点多, 5点起床', means: 'besides', behind: /^(?:(?:之|以)?前|多|出头|起床|出门|到(?:机场|登机口|现场)|[^〔]{0,14}(?:集合(?!上车|乘车|出发)|碰头))/, near: /登机(?![口牌])|检票(?!口)|停止|截止|关闭|值机|办理|安检|历时|全程|[耗用]时|时长|飞行|经停|停留|集合(?!上车|乘车|出发)|(?:购票|出票|下单|支付|付款|打印|开票|预订|改签|订单|创建)(?:时间|日期)|有效|BOARDING|BDT|DURATION|CHECK.?IN|(?:GATE|DOORS?) (?:OPEN|CLOSE)/g },
  { example: '07:30开, 7:12的G4304, 20:02发车, 起飞时间 07:40, 14:32到天津15:02', means: 'leaves', behind: /^分?(?:左右)?的?(?:开(?![始票])|[发飞走从]|(?<=的) ?[A-Z\d]{2}|[到至][\u4E00-\u9FFF]{2,7}〔$)/, near: /(?:起飞|出发|开车|发车)(?!前|日期)|始发|离港|离开|开始|DEP|LEAV|TAKES? OFF|START|(?<![A-Z])[SE]TD/g },
  { example: '15:31到, ARR 10:20', means: 'arrives', behind: /^分?(?:左右)?到(?!\s*\d)/, near: /到达|抵达|降落|落地|到[港站]|结束|ARR|GETS? IN|LANDS|DTEND|(?<![A-Z])[SE]TA(?![A-Z])/g },
]

interface Clock { at: number, end: number, minutes: number, means?: Meaning, age: Age, day?: number, later: number, /** The part of the day that was told before it, where it has none of its own. */ part?: string, isLast?: boolean, /** Its word may belong to the place between them. */ isFar?: boolean }

/** A word for a time stands within so many letters before it, in English more; a day between them was taken out and left blanks. */
const NEAR = 16
const NEAR_LATIN = 32
const HALF_DAY = 720
const DAY = 1440

/** What follows a clock without the line of the next one. */
const ownLines = (follows: string) => follows.includes('\n') ? follows.slice(0, follows.lastIndexOf('\n') + 1) : follows

/** The text around a clock up to the next one, which is 〔 there, within its clause. */
const clause = /[,。;!()|]/

const span = /^\s*[-–—~→>]+\s*$/

/** Says what each time is for. A word that was used for one time says nothing of the next. */
function explain(clocks: Clock[], text: string): void {
  let used = 0
  clocks.forEach((clock, i) => {
    clock.isLast = i === clocks.length - 1
    const follows = text.slice(clock.end, clocks[i + 1]?.at)
    const before = text.slice(Math.max(used, clocks[i - 1]?.end ?? 0), clock.at).split(clause).at(-1)!
    const after = (clocks[i + 1] ? ownLines(`${follows}〔`) : follows).split(clause)[0]!
    const word = after.split(/\s/)[0]!
    const close = meanings.find(({ behind, near }) => behind?.test(after) || [0, 1, 2].includes(word.search(near)))
    const closely = before.replace(/ +/g, ' ').slice(/[\u4E00-\u9FFF]/.test(before) ? -NEAR : -NEAR_LATIN)
    // 已值机 above a line with a time isn't said of it, 登机时间 right above the time is.
    const line = closely.lastIndexOf('\n')
    const isOwn = ({ 0: word, index }: RegExpExecArray) => index > line || /^(?:时间)?[:\s]*$/.test(closely.slice(index + word.length))
    const last = (means: Meaning, words: RegExp) => [...closely.matchAll(words)].findLast(word => means !== 'besides' || isOwn(word))?.index ?? -1
    const nearest = (list: [Meaning, number][]) => list.filter(([, at]) => at >= 0).sort((a, b) => a[1] - b[1])
    const ahead = nearest(meanings.map(({ means, near }) => [means, last(means, near)])).at(-1)
    const later = nearest(meanings.filter(({ means }) => means !== 'besides').map(({ means, near }) => [means, after.search(near)]))[0]
    clock.means = close?.means ?? ahead?.[0] ?? later?.[0]
    clock.isFar = !close && /\S{2}\s/.test(closely.slice(ahead?.[1]))
    const start = clocks[i - 1]
    // Of 14:25 — 19:40 the second is the end of what the first begins.
    if (start && !close && span.test(text.slice(start.end, clock.at))) {
      if (start.isFar && start.means !== 'besides')
        start.means = 'leaves'
      clock.means = start.means === 'besides' ? 'besides' : 'arrives'
    }
    used = close ? clock.end + 2 : ahead || !later ? used : clock.end + later[1] + 2
  })
}

/** Gives each time its day. Days stand before their times, or behind them all through the ticket. */
function date(clocks: Clock[], days: TicketDay[], ageAt: (at: number) => Age): void {
  const all = days.filter(({ day }) => day !== undefined)
  clocks.forEach((clock, i) => {
    // The day of a journey that is off says nothing of the new one, if that has its own.
    const own = all.filter(day => ageAt(day.at) === clock.age)
    const named = own.length ? own : all
    const first = clocks.find(({ age }) => !own.length || age === clock.age)!
    const areBehind = named[0] && named[0].at > first.at
    const start = clocks[i - 1]?.end ?? 0
    clock.day = areBehind
      ? (named.find(day => day.at > clock.at) ?? named.at(-1))?.day
      : named.findLast(day => day.at < clock.at)?.day
    const follows = ({ at }: TicketDay) => at >= clock.end && at - clock.end < 3
    const precedes = ({ at }: TicketDay) => at >= start && at < clock.at
    clock.later = days.find(day => day.later && (day.isBehind ? follows(day) : precedes(day) || (clock.isLast && follows(day))))?.later ?? 0
  })
}

/** How much later a journey begins, where nothing but that is told: 延误约2小时. */
const delay = new RegExp(`(?:延误|晚点|推迟|延迟|延后)(?:[了约近]|大[约概]){0,2}(${numeral})(?:个?(小时)|分)(半)?`)

function delayIn(text: string): number {
  const [, amount, isHours, half] = text.match(delay) ?? []
  return amount ? readNumber(amount) * (isHours ? 60 : 1) + (half ? 30 : 0) : 0
}

function toTicketTime(day: number, minutes: number): TicketTime {
  const time = asDate(day, minutes)
  return { 年: time.getUTCFullYear(), 月: time.getUTCMonth() + 1, 日: time.getUTCDate(), 时: time.getUTCHours(), 分: time.getUTCMinutes() }
}

/** 08:15 and 20:15 say all; 8:15, 8点一刻 and 晚上8:15 are told as people talk, in halves of the day. */
const isInFull = /^(?:0\d|1[3-9]|2\d)[:点]/
const isOpen = /^(?:[1-9]|1[0-2]|[一二两三四五六七八九十]+)[:点]/

function clocksIn(text: string): Omit<Clock, 'age'>[] {
  let part = ''
  return readTimes(text).flatMap(({ start, end, minutes, isVague }) => {
    if (isVague && text[end] !== '好')
      part = text.slice(start, end)
    return isVague || minutes >= DAY ? [] : [{ at: start, end, minutes, later: 0, part }]
  })
}

/** 明天晚上坐高铁，8点一刻开: the part of the day was told before. Who says 两点 alone means the afternoon. */
function inItsHalf({ at, minutes, part }: Clock, text: string): number {
  const clock = text.slice(at)
  if (!isOpen.test(clock))
    return minutes
  return minutes + (part ? later(part, Math.floor(minutes / 60)) * 60 : /^[1-4一二两三四]点/.test(clock) ? HALF_DAY : 0)
}

/** When a journey begins and ends, as far as its ticket tells, each by the clock of its place; that of the end is so many minutes ahead. */
export function readWhen(text: string, days: TicketDay[], ageAt: (at: number) => Age, ahead: number): { 出发时间?: TicketTime, 到达时间?: TicketTime } {
  const all: Clock[] = clocksIn(text).map(clock => ({ ...clock, age: ageAt(clock.at) }))
  explain(all, text)
  // A picture of an app's page begins with the phone's own clock.
  const unsaid = all.filter(clock => !clock.means)
  if (unsaid.length > 2 && days[0] && unsaid[0]!.at < days[0].at && unsaid[1]!.at > days[0].at)
    unsaid[0]!.means = 'besides'
  const clocks = all.filter(clock => clock.means !== 'besides')
  if (clocks.length === 1 && clocks[0]!.isFar)
    clocks[0]!.means = 'leaves'
  date(clocks, days, ageAt)
  // Times without a word come in their order; one before the departure is that of the message.
  for (const age of [0, 1, 2] as const) {
    const same = clocks.filter(clock => clock.age === age)
    const start = same.find(({ means }) => means === 'leaves') ?? same.find(({ means }) => !means)
    for (const clock of same.filter(({ means }) => !means))
      clock.means = clock === start ? 'leaves' : start && clock.at > start.at ? 'arrives' : 'besides'
  }
  const [start] = newest(clocks.filter(({ means }) => means === 'leaves'))
  const [end] = newest(clocks.filter(({ means, age }) => means === 'arrives' && age >= (start?.age ?? 0)))
  if (start)
    start.minutes = inItsHalf(start, text)
  const leaves = start?.day === undefined ? undefined : start.day + start.later
  // 第三天(5月11日) tells the same day twice.
  let arrives = end?.day === undefined ? undefined : end.day > (start?.day ?? end.day) ? end.day : end.day + end.later
  if (leaves !== undefined && start && end && arrives !== undefined && arrives <= leaves) {
    // 下午三点半走，四点半到: a journey ends at the first such hour after its beginning.
    const step = isOpen.test(text.slice(end.at)) && !isInFull.test(text.slice(start.at)) ? HALF_DAY : DAY
    const taken = end.minutes - ahead - start.minutes
    end.minutes += Math.ceil(-taken / step) * step
    arrives = leaves
  }
  const late = start?.age === 2 ? 0 : delayIn(text)
  return {
    ...start && leaves !== undefined && { 出发时间: toTicketTime(leaves, start.minutes + late) },
    ...end && arrives !== undefined && { 到达时间: toTicketTime(arrives, end.minutes + late) },
  }
}
