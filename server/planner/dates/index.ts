import { readNumber } from '../numbers'
import { readWeekday, weekday } from '../words'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/** Days are whole numbers, counted from the first of 1970. Today is told by the clock of China, wherever the server stands. */
export const todayAt = (now: Date): number => Math.floor((now.getTime() + 8 * HOUR) / DAY)
export const asDate = (day: number, minutes = 0) => new Date(day * DAY + minutes * 60_000)

/** What a text tells of a day in the calendar; the month can be told from the present one. */
export interface ToldDate { year?: number, month?: number, monthsAhead?: number, day: number }

const year = '(?<year>20\\d\\d)'
const month = '(?<month>1[0-2]|0?[1-9])'
const day = '(?<day>3[01]|[12]\\d|0?[1-9])'
const months = 'jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec'
const inEnglish = `(?<name>${months})(?:r?uary|ch|il|[ety]|ust|(?:t?em|o)ber)?(?![a-z])`
const digits = '一二三四五六七八九十'
/** 5.4元, 1.5-2小时, 5.4 km; 5.4：9:00 is a date with its hour. */
const noAmount = '(?![\\d%]|[-/.~]\\d|[:：]\\d(?!\\d?[:：点])|[元块折万千米星级倍分公点月度岁次]|天(?!津)|人(?![多少太挤山从])| ?(?:[元块]|公[里斤]|个?小时|点|(?:k[gm]?|w|g?b|h)(?![a-z\\d])))'
/** 2号线, 12号 下铺 and 3日内 count something else. */
const noNumber = '(?![车座铺线口门厅楼柜桌窗院店馆台位月游内]|的[机车船]?票| ?(?:[上中下]铺|检票|登机|候车|站台|[出入]口|转盘|公路|营地|坑|火山))'

const fromNow = '(?<which>[下这本])个?月'

/** 6.1-6.2, 5月1到3日, 15到18号, and not 05-01, 10-02 or 12-31 19:32 */
export const dateSpan = `(?!(?:0\\d-\\d|\\d\\d-0)\\d(?![\\d日号])|\\d\\d-\\d\\d \\d{1,2}[:：]\\d\\d)(?<![\\d.月/-]|\\d[:：]|第)(?:${month}[./月]|${fromNow})?${day}[日号]?\\s?(?:[-~～—到至]+\\s?)(?:(?<lastMonth>\\d{1,2})[./月])?(?<last>3[01]|[12]\\d|0?[1-9])[日号]?${noAmount}(?![个小年百℃])`

/** How people and apps write a date. One that could be an amount is unsure. */
export const dateForms: { example: string, words: string, isUnsure?: boolean }[] = [
  { example: '2027年5月1日, 2027-05-01', words: `${year}\\s*[年\\-/.]\\s*${month}\\s*[月\\-/.]\\s*${day}(?:\\s*日)?(?!\\d)` },
  { example: '25/04/2027', words: `(?<!\\d)${day}\\/${month}\\/${year}(?!\\d)` },
  { example: '20270501', words: `(?<!\\d)${year}(?<month>0[1-9]|1[0-2])(?<day>[0-3]\\d)(?!\\d)` },
  { example: '5月1日, 5月1号, 9月29', words: `(?<!\\d)${month}\\s*月\\s*${day}(?:\\s*[日号曰]${noNumber}|(?![\\d个天份]))` },
  { example: '下个月3号, 本月30日', words: `(?<which>[下这本])个?月${day}[号日]` },
  { example: '三月五日, 五月廿三, 四月6日', words: `(?<month>[正冬腊${digits}]{1,2})月(?<day>[初廿卅]?[${digits}]{1,3}|[0-3]?\\d)(?:[日号]|(?![\\d${digits}个天份月次过日号]))` },
  { example: '02MAY27, 2 MAY 2027', words: `(?<![\\da-z])(?:mo|tu|we|th|fr|sa|su)?${day}[ \\-]?${inEnglish}(?:[ \\-,]{0,2}(?<year>20\\d\\d|[23]\\d))?(?!:?\\d)` },
  { example: 'MAY 2, 2027', words: `(?<![a-z])${inEnglish}[ .]{1,2}${day}(?:[ ,]+${year})?(?!:?\\d)` },
  { example: '05-04 09:05, 5/4 周二, and no gates A12-13', words: `(?<![\\da-z\\-/.])(?<!\\d[:：])${month}[-/]${day}${noAmount}` },
  { example: '5.4, and no amounts: ¥5.4, 共5.4', isUnsure: true, words: `(?<![\\da-z\\-/.¥$])(?<!\\d[:：]|(?:cny|rmb) |[价费额款付计共减退][:： ]{0,2})${month}\\.${day}[号日]?${noAmount}` },
  { example: '2号早上9点, 27号礼拜二, and not Day 2 日光岩', isUnsure: true, words: `(?<![\\da-z月第.\\-/]|day |\\d[:：]|[车厢座位][:： ]?)${day}\\s*[号日曰]${noNumber}` },
  { example: '十九号, 廿八日, and 四日，; 三日 alone is a length', isUnsure: true, words: `(?<![月第${digits}])(?:(?<day>[廿卅]?[${digits}]{1,3})号|(?<tens>(?:[廿卅]|[二三]?十)[${digits}]?|(?<![\\u4E00-\\u9FA5])[${digits}](?=日[，：]))日)${noNumber}` },
]

/** What the groups of such a form hold. */
export function readDate(groups: Partial<Record<string, string>>): ToldDate {
  const { year, month, name, which, day, tens } = groups
  const numberOf = (word: string) => readNumber(word.replace('初', '').replace('正', '一').replace('冬', '十一').replace('腊', '十二').replace('廿', '二十').replace('卅', '三十'))
  return {
    year: year ? Number(year) % 100 + 2000 : undefined,
    month: name ? months.split('|').indexOf(name.toLowerCase()) + 1 : month ? numberOf(month) : undefined,
    monthsAhead: which ? Number(which === '下') : undefined,
    day: numberOf(day ?? tens!),
  }
}

/** A date without its year is the one nearest to that day. One without its month is the next that comes, or the nearest, too. */
export function dayOf({ year, month, monthsAhead, day }: ToldDate, from: number, isNear = month !== undefined): number | undefined {
  const [thisYear, thisMonth] = [asDate(from).getUTCFullYear(), asDate(from).getUTCMonth()]
  if (monthsAhead !== undefined)
    return Date.UTC(thisYear, thisMonth + monthsAhead, day) / DAY
  const tried = [-1, 0, 1, 2].map(more => month ? Date.UTC(year ?? thisYear + more, month - 1, day) : Date.UTC(thisYear, thisMonth + more, day))
  // Not every month has a 31st.
  const days = tried.filter(time => new Date(time).getUTCDate() === day).map(time => time / DAY)
  return isNear ? days.sort((a, b) => Math.abs(a - from) - Math.abs(b - from))[0] : days.find(one => one >= from)
}

/** 大前天, 昨晚, 明早 */
export const spokenDay = '(?:大?[前后][天儿日]|[昨今明](?:[天儿日晚]|早(?!餐|饭)))'
/** How many days after today they are. */
export function fromToday(word: string): number {
  const day = ['前', '昨', '今', '明', '后'].findIndex(day => word.includes(day)) - 2
  return word.includes('大') ? day + Math.sign(day) : day
}

export const english = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun']
export const englishWeekday = '(?:mon|tues?|wed(?:nes)?|thu(?:rs)?|fri|sat(?:ur)?|sun)(?:day)?(?![a-z])'
/** 周三, Friday: the next one from that day on; 下周三 is one of the week after. */
export function weekdayFrom(word: string, from: number): number {
  const at = english.indexOf(word.slice(0, 3).toLowerCase())
  const wanted = at < 0 ? readWeekday(word) : at
  // 1970 began on a Thursday.
  const today = (from + 3) % 7
  return from + (word.startsWith('下') ? 7 - today + wanted : (wanted - today + 7) % 7)
}
export const comingWeekday = `下?${weekday}`
