import { comingWeekday, dateForms, dayOf, englishWeekday, fromToday, readDate, spokenDay, weekdayFrom } from '../dates'
import { holidayIn } from '../holidays'
import { weekdays } from '../words'

/** A day that a ticket names, or how many days after the one named before. */
export interface TicketDay {
  at: number
  end: number
  day?: number
  later?: number
  /** It stands behind its time, as in 01:25+1. */
  isBehind?: boolean
}

const written = dateForms.map(({ words, isUnsure }) => ({ isUnsure, words: new RegExp(words, 'gi') }))

/** Counted from today, for tickets that say it in no other way. */
const spoken: { example: string, words: RegExp, day: (today: number, match: RegExpMatchArray) => number | undefined }[] = [
  { example: '明天, 今晚', words: new RegExp(spokenDay, 'g'), day: (today, [word]) => today + fromToday(word) },
  { example: '五一当天, 国庆前一天', words: /(劳动节|五一(?!路|广场)|国庆节?|元旦)(前一[天日])?/g, day: (today, [, name, before]) => holidayIn(name!, today)! - Number(!!before) },
  { example: 'tomorrow', words: /(?<![A-Z])(?:TOMORROW|TODAY|TONIGHT)(?![A-Z])/g, day: (today, [word]) => today + Number(word === 'TOMORROW') },
  { example: '下周三, on Friday', words: new RegExp(`${comingWeekday}|(?<![a-z])${englishWeekday}`, 'gi'), day: (today, [word]) => weekdayFrom(word, today) },
]

const nextDays = /(?<inWords>[次隔翌]日|第[二三]天(?![再转]))|\+\s?(?<days>[12])\s*天?(?![\d:])/g

/** Days on which something else was done than to travel. */
const besides = /(?:(?:购票|出票|下单|支付|付款|打印|开票|预订|改签|订单|创建|填开)(?:时间|日期|于)|有效?期?[于至到]|截[至止]到?)[: ]{0,2}$/

/** What stands beside a date and says nothing more: SAT, MAY 1, 09:12. */
const besideDays = new RegExp(`\\(?${comingWeekday}\\)?|(?<= {2})[([【][${weekdays}天][)\\]】]|(?<![a-z])${englishWeekday},?|(?<= {3}),`, 'gi')

/** The days that a ticket names, in its order, and the text with blanks in their place. */
export function readTicketDays(text: string, today: number): { days: TicketDay[], rest: string } {
  const days: TicketDay[] = []
  let rest = text
  function take(words: RegExp, read: (match: RegExpExecArray) => Omit<TicketDay, 'at' | 'end'>) {
    for (const match of rest.matchAll(words)) {
      const end = match.index + match[0].length
      const { day, later, isBehind } = read(match)
      if ((day !== undefined || later) && !besides.test(rest.slice(0, match.index)))
        days.push({ at: match.index, end, day, later, isBehind })
      rest = rest.slice(0, match.index) + ' '.repeat(match[0].length) + rest.slice(end)
    }
  }
  for (const { words, isUnsure } of written) {
    if (!isUnsure || !days.length)
      take(words, ({ groups }) => ({ day: dayOf(readDate(groups!), today) }))
  }
  if (!days.length) {
    for (const { words, day } of spoken)
      take(words, match => ({ day: day(today, match) }))
  }
  if (days.length)
    rest = rest.replace(besideDays, words => ' '.repeat(words.length))
  take(nextDays, ({ 0: word, index, groups }) => ({ later: Number(groups!.days ?? (word === '第三天' ? 2 : 1)), isBehind: !groups!.inWords || text[index - 1] === '(' }))
  days.sort((a, b) => a.at - b.at)
  // 5月1日至5月5日 is a trip, which begins on the first.
  const isEnd = (day: TicketDay, before?: TicketDay) => before?.day && day.day && /^ *(?:[至到]|[-–—~]+) *$/.test(rest.slice(before.end, day.at))
  return { days: days.filter((day, i) => !isEnd(day, days[i - 1])), rest }
}
