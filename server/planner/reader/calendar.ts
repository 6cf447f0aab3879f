/** Lines whose beginnings name their day in signs, and the same in words. */
interface Way {
  example: string
  signs: RegExp
  inWords: (match: RegExpMatchArray) => string
  /** Whether the lines agree: the 12th is a Monday, and the 13th a Tuesday. */
  agree?: (matches: readonly RegExpMatchArray[]) => boolean
}

const month = '(?:20\\d\\d[-/.年]?)?(?<month>1[0-2]|0?[1-9])'
const day = '(?<day>3[01]|[12]\\d|0?[1-9])'
const clock = '(?=[T\\s]*\\d{1,2}[:：]\\d{2})'
const asDate = ({ groups }: RegExpMatchArray) => `${Number(groups!.month)}月${Number(groups!.day)}日`

/** 1015 西湖 and 1130 灵隐 are times of one day. */
function areClose(matches: readonly RegExpMatchArray[]): boolean {
  const days = matches.map(({ groups }) => Number(groups!.month) * 31 + Number(groups!.day))
  return Math.max(...days) - Math.min(...days) < 20
}

const weekdays = '日一二三四五六'

const ways: Way[] = [
  { example: '【04-10 19:32】宽窄巷子', signs: new RegExp(`^[^\\p{L}\\d]*${month}[-/.月]${day}日?${clock}T?`, 'u'), inWords: asDate },
  { example: '0416 2130 到沈阳', signs: /^[^\p{L}\d]*(?:20\d\d)?(?<month>1[0-2]|0[1-9])(?<day>3[01]|[12]\d|0[1-9])(?![\d:：.元块])/u, inWords: asDate, agree: areClose },
  {
    example: '12 一 鼓楼',
    signs: /^[^\p{L}\d]*(?<day>3[01]|[12]\d|0?[1-9])[\s（/|｜]*(?:周|星期)?(?<weekday>[一二三四五六日天])(?=[）\s:：|｜/，]|$)/u,
    inWords: ({ groups }) => `${groups!.day}日 周${groups!.weekday}`,
    agree: matches => new Set(matches.map(({ groups }) => (weekdays.indexOf(groups!.weekday!.replace('天', '日')) - Number(groups!.day) + 35) % 7)).size === 1,
  },
  { example: '24-48h 锦里', signs: /^[^\p{L}\d]*第?(?<from>\d{1,2})\s?[-~～—到至]\s?\d{1,3}\s?(?:h|小时)/iu, inWords: ({ 0: whole, groups }) => `第${Math.floor(Number(groups!.from) / 24) + 1}天 ${whole}` },
  { example: 'T+1 锦里 / +1天：锦里', signs: /^[^\p{L}\d+]*(?:[DT]\s?\+\s?|\+(?=\d天))(?<days>\d)(?!\d)天?/iu, inWords: ({ groups }) => `第${Number(groups!.days) + 1}天` },
]

/** 沈阳第一天, 沈阳第二天, 大连第一天 */
const own = /^(?<place>[\u4E00-\u9FA5]{2,4})\s?(?:第|d(?:ay)?\s?)(?<day>[一二三四五六七\d])(?![\d晚])[天日]?/i

/** Days that each city counts for itself, counted through the whole trip. */
function through(text: string): string {
  const lines = text.split('\n')
  const places = lines.flatMap(line => line.match(own)?.groups!.place ?? [])
  if (new Set(places).size < 2 || new Set(places).size === places.length)
    return text
  let day = 0
  return lines.map(line => line.replace(own, (_, place) => `第${++day}天 ${place} `)).join('\n')
}

/** Calendars, diaries and timelines with their days in words. */
export function inWords(text: string): string {
  return ways.reduce((text, { signs, inWords, agree }) => {
    const lines = text.split('\n')
    const matches = lines.map(line => line.match(signs)).filter(match => match !== null)
    if (matches.length < 2 || agree?.(matches) === false)
      return text
    return lines.map((line) => {
      const match = line.match(signs)
      return match ? `${inWords(match)} ${line.slice(match[0].length).trimStart()}` : line
    }).join('\n')
  }, through(text))
}
