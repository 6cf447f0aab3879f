import type { TicketTime } from '@contract/calls/ai'
import dayjs from 'dayjs'

const dates = [
  /(?<year>20\d\d)[年\-/.](?<month>\d{1,2})[月\-/.](?<day>\d{1,2})(?!\d)/g,
  /(?<![\d年])(?<month>\d{1,2})月(?<day>\d{1,2})[日号]?/g,
  /(?<![\d\-/.])(?<month>0[1-9]|1[0-2])[-/](?<day>[0-3]\d)(?![\d\-/.])/g,
  /(?<![\dA-Z])(?<day>[0-3]?\d)(?<name>JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEP|OCT|NOV|DEC)(?<year>\d\d)?(?!\d)/g,
]
const months = 'JANFEBMARAPRMAYJUNJULAUGSEPOCTNOVDEC'

/** Days and hours that tell of something else than the journey. */
const besides = /(?:(?:登机(?![牌口])|检票|停止|截止|历时|全程|耗时|时长|飞行|BOARDING|BDT)(?:时间)?|(?:购票|出票|下单|支付|付款|打印|开票|预订|改签)(?:时间|日期))[^\d\n]{0,6}$/

const leaves = { before: /(?:出发|起飞|开车|发车|离港|DEP)(?:时间|日期)?\D{0,4}$/, after: /^\s*(?:开(?!始|票)|出发|起飞|发车|离港|从)/ }
const arrives = { before: /(?:到达|抵达|降落|到港|落地|ARR)(?:时间|日期)?\D{0,4}$/, after: /^\s*(?:到达|抵达|降落|到港|落地|到(?!\s*\d))/ }

interface Found { at: number, before: string, after: string }

function* found(text: string, pattern: RegExp): Generator<Found & { groups: Partial<Record<string, string>> }> {
  for (const match of text.matchAll(pattern)) {
    const before = text.slice(Math.max(0, match.index - 14), match.index)
    if (!besides.test(before))
      yield { at: match.index, before, after: text.slice(match.index + match[0].length, match.index + match[0].length + 8), groups: match.groups! }
  }
}

/** A day without its year is the one nearest to now. */
function nearest(month: number, day: number, now: Date): dayjs.Dayjs {
  const years = [-1, 0, 1].map(more => dayjs(new Date(now.getFullYear() + more, month - 1, day)))
  return years.sort((a, b) => Math.abs(a.diff(now)) - Math.abs(b.diff(now)))[0]!
}

function daysIn(text: string, now: Date): dayjs.Dayjs[] {
  for (const pattern of dates) {
    const days = [...found(text, pattern)].flatMap(({ groups: { year, month, day, name } }) => {
      const ofYear = name ? months.indexOf(name) / 3 + 1 : Number(month)
      const date = year ? dayjs(new Date(Number(year) % 100 + 2000, ofYear - 1, Number(day))) : nearest(ofYear, Number(day), now)
      return date.month() === ofYear - 1 && date.date() === Number(day) ? [date] : []
    })
    if (days.length)
      return days
  }
  return []
}

function partsOf(day: dayjs.Dayjs, minutes: number): TicketTime {
  return { 年: day.year(), 月: day.month() + 1, 日: day.date(), 时: Math.floor(minutes / 60), 分: minutes % 60 }
}

/** When a journey begins and ends, as far as its ticket tells. */
export function readTimes(text: string, now: Date): { 出发时间?: TicketTime, 到达时间?: TicketTime } {
  const clocks = [...found(text, /(?<![\d:])(?<hour>[01]?\d|2[0-3])[:点](?<minute>[0-5]\d)(?![\d:])/g)]
    .map(({ groups, ...around }) => ({ ...around, minutes: Number(groups.hour) * 60 + Number(groups.minute) }))
  const named = ({ before, after }: typeof leaves) => clocks.find(clock => before.test(clock.before) || after.test(clock.after))
  const end = named(arrives)
  const start = named(leaves) ?? clocks.find(clock => clock !== end)
  const last = end ?? clocks.find(clock => start && clock.at > start.at)
  const [day, lastDay] = daysIn(text, now)
  if (!day || !start)
    return {}
  const later = /次日|隔日|第二天|\+\s*1\s*天|\+1(?!\d)/.test(text) || (last && last.minutes < start.minutes) ? 1 : 0
  return {
    出发时间: partsOf(day, start.minutes),
    ...last && last !== start && { 到达时间: partsOf(lastDay?.isAfter(day) ? lastDay : day.add(later, 'day'), last.minutes) },
  }
}
