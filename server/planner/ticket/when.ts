import type { TicketTime } from '@contract/calls/ai'
import type dayjs from 'dayjs'
import type { Age } from './changes'
import type { TicketDay } from './days'
import { later, readTimes } from '../times'
import { numeral, readNumber } from '../wish/numbers'
import { newest } from './changes'

type Meaning = 'leaves' | 'arrives' | 'besides'

/** What happens at a time, by the words around it: those right behind it, those before it, or those that follow later. */
const meanings: { example: string, means: Meaning, behind?: RegExp, near: RegExp }[] = [
  { example: '登机时间06:15, 07:20停止检票, 历时11:35, 9点多', means: 'besides', behind: /^(?:(?:之|以)?前|多|到(?:机场|登机口|现场))/, near: /登机(?![口牌])|检票(?!口)|停止|截止|关闭|值机|办理|安检|历时|全程|[耗用]时|时长|飞行|停留|(?:购票|出票|下单|支付|付款|打印|开票|预订|改签|订单|创建)(?:时间|日期)|有效|BOARDING|BDT|DURATION|CHECK.?IN|(?:GATE|DOORS?) (?:OPEN|CLOSE)/g },
  { example: '07:30开, 20:02发车, 起飞时间 07:40, 14:32到天津15:02', means: 'leaves', behind: /^分?(?:左右)?的?(?:开(?![始票放])|[发飞走从]|[到至][\u4E00-\u9FFF]{2,7}〔$)/, near: /起飞|出发|开车|发车|始发|离港|离开|DEP|STD|ETD/g },
  { example: '15:31到, ARR 10:20', means: 'arrives', behind: /^分?(?:左右)?到(?!\s*\d)/, near: /到达|抵达|降落|落地|到[港站]|ARR|STA|ETA/g },
]

interface Clock { at: number, end: number, minutes: number, means?: Meaning, age: Age, day?: dayjs.Dayjs, later: number, /** Somebody said 两点, and may mean the afternoon. */ isLoose: boolean }

/** A word for a time stands within so many letters before it, in English more; a day between them was taken out and left blanks. */
const NEAR = 16
const NEAR_LATIN = 32
const HALF_DAY = 720
const DAY = 1440

/** The text around a clock up to the next one, which is 〔 there, within its clause. */
const clause = /[,。;!()|]/

/** Says what each time is for. A word that was used for one time says nothing of the next. */
function explain(clocks: Clock[], text: string): void {
  let used = 0
  clocks.forEach((clock, i) => {
    const follows = text.slice(clock.end, clocks[i + 1]?.at)
    const before = text.slice(Math.max(used, clocks[i - 1]?.end ?? 0), clock.at).split(clause).at(-1)!
    const after = `${follows}${clocks[i + 1] ? '〔' : ''}`.split(clause)[0]!
    const word = after.split(/\s/)[0]!
    const close = meanings.find(({ behind, near }) => behind?.test(after) || [0, 1, 2].includes(word.search(near)))
    const near = /[\u4E00-\u9FFF]/.test(before) ? NEAR : NEAR_LATIN
    const last = (words: RegExp) => [...before.replace(/ +/g, ' ').slice(-near).matchAll(words)].at(-1)?.index ?? -1
    const nearest = (list: [Meaning, number][]) => list.filter(([, at]) => at >= 0).sort((a, b) => a[1] - b[1])
    const ahead = nearest(meanings.map(({ means, near }) => [means, last(near)])).at(-1)
    const later = nearest(meanings.filter(({ means }) => means !== 'besides').map(({ means, near }) => [means, after.search(near)]))[0]
    clock.means = close?.means ?? ahead?.[0] ?? later?.[0]
    used = close ? clock.end + 2 : ahead || !later ? used : clock.end + later[1] + 2
  })
}

/** Gives each time its day. Days stand before their times, or behind them all through the ticket. */
function date(clocks: Clock[], days: TicketDay[]): void {
  const named = days.filter(day => day.date)
  const areBehind = named[0] && clocks[0] && named[0].at > clocks[0].at
  clocks.forEach((clock, i) => {
    const start = clocks[i - 1]?.end ?? 0
    clock.day = areBehind
      ? (named.find(day => day.at > clock.at) ?? named.at(-1))?.date
      : named.findLast(day => day.at < clock.at)?.date
    const follows = ({ at }: TicketDay) => at >= clock.end && at - clock.end < 3
    const precedes = ({ at }: TicketDay) => at >= start && at < clock.at
    clock.later = days.find(day => day.later && (day.isBehind ? follows(day) : precedes(day) || (i === clocks.length - 1 && follows(day))))?.later ?? 0
  })
}

/** How much later a journey begins, where nothing but that is told: 延误约2小时. */
const delay = new RegExp(`(?:延误|晚点|推迟|延迟|延后)(?:[了约近]|大[约概]){0,2}(${numeral})(?:个?(小时)|分)(半)?`)

function delayIn(text: string): number {
  const [, amount, isHours, half] = text.match(delay) ?? []
  return amount ? readNumber(amount) * (isHours ? 60 : 1) + (half ? 30 : 0) : 0
}

function toTicketTime(day: dayjs.Dayjs, minutes: number): TicketTime {
  const time = day.add(minutes, 'minute')
  return { 年: time.year(), 月: time.month() + 1, 日: time.date(), 时: time.hour(), 分: time.minute() }
}

const spoken = /^(?:\d{1,2}|[一二两三四五六七八九十]+)点/

/** 明天晚上坐高铁，8点一刻开: the part of the day was told before. */
function clocksIn(text: string): Omit<Clock, 'age'>[] {
  let part = ''
  return readTimes(text).flatMap(({ start, end, minutes, isVague }) => {
    if (isVague)
      part = text.slice(start, end)
    if (isVague || minutes >= DAY)
      return []
    const isBare = part && minutes < HALF_DAY && spoken.test(text.slice(start))
    const isLoose = !part && /^[1-4一二两三四]点/.test(text.slice(start))
    return [{ at: start, end, minutes: minutes + (isBare ? later(part, Math.floor(minutes / 60)) * 60 : 0), later: 0, isLoose }]
  })
}

/** When a journey begins and ends, as far as its ticket tells, each by the clock of its place; that of the end is so many minutes ahead. */
export function readWhen(text: string, days: TicketDay[], ageAt: (at: number) => Age, ahead: number): { 出发时间?: TicketTime, 到达时间?: TicketTime } {
  const all: Clock[] = clocksIn(text).map(clock => ({ ...clock, age: ageAt(clock.at) }))
  explain(all, text)
  const clocks = all.filter(clock => clock.means !== 'besides')
  date(clocks, days)
  // Times without a word come in their order; one before the departure is that of the message.
  for (const age of [0, 1, 2] as const) {
    const same = clocks.filter(clock => clock.age === age)
    const start = same.find(({ means }) => means === 'leaves') ?? same.find(({ means }) => !means)
    for (const clock of same.filter(({ means }) => !means))
      clock.means = clock === start ? 'leaves' : start && clock.at > start.at ? 'arrives' : 'besides'
  }
  const [start] = newest(clocks.filter(({ means }) => means === 'leaves'))
  const [end] = newest(clocks.filter(({ means, age }) => means === 'arrives' && age >= (start?.age ?? 0)))
  if (start?.isLoose)
    start.minutes += HALF_DAY
  const leaves = start?.day?.add(start.later, 'day')
  let arrives = end?.day?.add(end.later, 'day')
  if (leaves && start && end && arrives?.isSame(leaves, 'day')) {
    const taken = end.minutes - ahead - start.minutes
    // 下午三点半走，四点半到: the second is in the afternoon too.
    const isSpoken = spoken.test(text.slice(end.at))
    if (taken < 0 && isSpoken && taken + HALF_DAY > 0)
      end.minutes += HALF_DAY
    else
      arrives = arrives.add(Math.ceil(-taken / DAY), 'day')
  }
  const late = start?.age === 2 ? 0 : delayIn(text)
  return {
    ...start && leaves && { 出发时间: toTicketTime(leaves, start.minutes + late) },
    ...end && arrives && { 到达时间: toTicketTime(arrives, end.minutes + late) },
  }
}
