import dayjs from 'dayjs'
import { readWeekday, weekday, weekdays } from '../words'

/** A day that a ticket names, or how many days after the one named before. */
export interface TicketDay {
  at: number
  end: number
  date?: dayjs.Dayjs
  later?: number
  /** It stands behind its time, as in 01:25+1. */
  isBehind?: boolean
}

type Groups = Partial<Record<'year' | 'month' | 'day' | 'name', string>>

const months = 'JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEP|OCT|NOV|DEC'

/** The first that fits a place in the text holds; one that could be an amount, only where no other is told. */
const dates: { example: string, words: RegExp, isUnsure?: boolean }[] = [
  { example: '2027年5月1日, 2027-05-01', words: /(?<year>20\d\d)[年\-/.](?<month>\d{1,2})[月\-/.](?<day>\d{1,2})日?(?!\d)/g },
  { example: '25/04/2027', words: /(?<!\d)(?<day>[0-3]?\d)\/(?<month>0?[1-9]|1[0-2])\/(?<year>20\d\d)(?!\d)/g },
  { example: '20270501', words: /(?<!\d)(?<year>20\d\d)(?<month>0[1-9]|1[0-2])(?<day>[0-3]\d)(?!\d)/g },
  { example: '5月1日, 5月1号', words: /(?<!\d)(?<month>\d{1,2})月(?<day>\d{1,2})[日号]?/g },
  { example: '02MAY27, 2 MAY 2027', words: new RegExp(`(?<![\\dA-Z])(?:MO|TU|WE|TH|FR|SA|SU)?(?<day>[0-3]?\\d)[ \\-]?(?<name>${months})[A-Z]*(?:[ \\-,]{0,2}(?<year>20\\d\\d|[23]\\d))?(?!:?\\d)`, 'g') },
  { example: 'MAY 2, 2027', words: new RegExp(`(?<![A-Z])(?<name>${months})[A-Z]*[ .]{1,2}(?<day>[0-3]?\\d)(?:[ ,]+(?<year>20\\d\\d))?(?!:?\\d)`, 'g') },
  { example: '05-04 09:05, 5/4 周二, and no gates A12-13', words: /(?<![\dA-Z\-/.])(?<!\d:)(?<month>0?[1-9]|1[0-2])[-/](?<day>[0-3]?\d)(?!\d|[\-/.:]\d)/g },
  { example: '5.4, and no amounts: ¥5.4, 5.4元, 5.4小时', isUnsure: true, words: /(?<![\dA-Z\-/.¥$])(?<!\d:|(?:CNY|RMB) |[价费额款付计共减退][: ]{0,2})(?<month>0?[1-9]|1[0-2])\.(?<day>[0-3]?\d)[号日]?(?![\d%]|[\-/.:]\d| ?(?:[元块折万米星级倍分公]|个?小时|KG|KM|G?B)(?![A-Z]))/g },
  { example: '2号早上9点, 27号礼拜二, and no 12号下铺, 3号检票口', isUnsure: true, words: /(?<![\dA-Z月第.\-/]|[车厢座位][: ]?)(?<day>[0-3]?\d)[号日](?!\s?(?:[车座铺线口门厅楼柜桌窗院店馆台位]|[上中下]铺|检票|登机|候车|站台|[出入]口|转盘))/g },
]

/** From Monday, 0. */
const dayOfWeek = (day: dayjs.Dayjs) => (day.day() + 6) % 7

const english = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN']

/** The next one of a holiday that has its own day of the year. */
function feastAfter(today: dayjs.Dayjs, name: string): dayjs.Dayjs {
  const [month, day] = { 元: [0, 1], 国: [9, 1], 圣: [11, 25] }[name[0]!] ?? [4, 1]
  const feast = today.month(month!).date(day!)
  return feast.isBefore(today) ? feast.add(1, 'year') : feast
}

/** Counted from today, for tickets that say it in no other way. */
const spoken: { example: string, words: RegExp, days: (today: dayjs.Dayjs, match: RegExpMatchArray) => number }[] = [
  { example: '大后天', words: /大后天/g, days: () => 3 },
  { example: '后天', words: /(?<!大)后天/g, days: () => 2 },
  { example: '明天, 明早', words: /明[天日儿]|明(?=[早晚])/g, days: () => 1 },
  { example: '今天, 今晚', words: /今[天日儿]|今(?=[早晚])/g, days: () => 0 },
  { example: '下个月3号, 本月30日', words: /([下这本])个?月([0-3]?\d)[号日]/g, days: (today, [, which, day]) => today.add(Number(which === '下'), 'month').date(Number(day)).diff(today, 'day') },
  { example: '五一当天, 国庆前一天', words: /(劳动节|五一(?!路|广场)|国庆节?|元旦|圣诞节?)(前一[天日])?/g, days: (today, [, name, before]) => feastAfter(today, name!).diff(today, 'day') - Number(!!before) },
  { example: 'TOMORROW, ON FRIDAY', words: /(?<![A-Z])(?:(TOMORROW|TODAY|TONIGHT)|(MON|TUES?|WED(?:NES)?|THU(?:RS)?|FRI|SAT(?:UR)?|SUN)(?:DAY)?)(?![A-Z])/g, days: (today, [, near, name]) => near ? Number(near === 'TOMORROW') : (english.indexOf(name!.slice(0, 3)) - dayOfWeek(today) + 7) % 7 },
  { example: '下周三', words: new RegExp(`下${weekday}`, 'g'), days: (today, [name]) => 7 - dayOfWeek(today) + readWeekday(name) },
  { example: '周三, 这周三', words: new RegExp(`(?<!下)${weekday}`, 'g'), days: (today, [name]) => (readWeekday(name) - dayOfWeek(today) + 7) % 7 },
]

const nextDays = /(?<inWords>[次隔翌]日|第[二三]天(?![再转]))|\+\s?(?<days>[12])\s*天?(?![\d:])/g

/** Days on which something else was done than to travel. */
const besides = /(?:(?:购票|出票|下单|支付|付款|打印|开票|预订|改签|订单|创建|填开)(?:时间|日期|于)|有效期?[于至到]|截[至止]到?)[: ]{0,2}$/

/** What stands beside a date and says nothing more: SAT, MAY 1, 09:12. */
const besideDays = new RegExp(`\\(?${weekday}\\)?|(?<= {2})[([【][${weekdays}天][)\\]】]|(?<![A-Z])(?:MON|TUES?|WED(?:NES)?|THU(?:RS)?|FRI|SAT(?:UR)?|SUN)(?:DAY)?(?![A-Z]),?|(?<= {3}),`, 'g')

/** A day without its year, or its month, is the one nearest to now, or the next that comes. */
function dateOf({ year, month, day, name }: Groups, now: Date): dayjs.Dayjs | undefined {
  const ofYear = name ? months.split('|').indexOf(name) + 1 : Number(month ?? now.getMonth() + (Number(day) < now.getDate() ? 2 : 1))
  const years = year ? [Number(year) % 100 + 2000] : [-1, 0, 1].map(more => now.getFullYear() + more)
  const dates = years.map(one => dayjs(new Date(one, ofYear - 1, Number(day)))).filter(date => date.date() === Number(day))
  return dates.sort((a, b) => Math.abs(a.diff(now)) - Math.abs(b.diff(now)))[0]
}

/** The days that a ticket names, in its order, and the text with blanks in their place. */
export function readTicketDays(text: string, now: Date): { days: TicketDay[], rest: string } {
  const days: TicketDay[] = []
  let rest = text
  function take(words: RegExp, read: (match: RegExpExecArray) => Omit<TicketDay, 'at' | 'end'> | undefined) {
    for (const match of rest.matchAll(words)) {
      const end = match.index + match[0].length
      const day = read(match)
      if (day && !besides.test(rest.slice(0, match.index)))
        days.push({ at: match.index, end, ...day })
      rest = rest.slice(0, match.index) + ' '.repeat(match[0].length) + rest.slice(end)
    }
  }
  for (const { words, isUnsure } of dates) {
    if (isUnsure && days.length)
      continue
    take(words, ({ groups }) => {
      const date = dateOf(groups!, now)
      return date && { date }
    })
  }
  if (!days.length) {
    const today = dayjs(now).startOf('day')
    for (const { words, days } of spoken)
      take(words, match => ({ date: today.add(days(today, match), 'day') }))
  }
  if (days.length)
    rest = rest.replace(besideDays, words => ' '.repeat(words.length))
  take(nextDays, ({ 0: word, index, groups }) => ({ later: Number(groups!.days ?? (word === '第三天' ? 2 : 1)), isBehind: !groups!.inWords || text[index - 1] === '(' }))
  days.sort((a, b) => a.at - b.at)
  // 5月1日至5月5日 is a trip, which begins on the first.
  const isEnd = (day: TicketDay, before?: TicketDay) => before?.date && day.date && /^ *(?:[至到]|[-–—~]+) *$/.test(rest.slice(before.end, day.at))
  return { days: days.filter((day, i) => !isEnd(day, days[i - 1])), rest }
}
