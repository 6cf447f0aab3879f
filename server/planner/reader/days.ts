import { readDays } from '../wish/days'
import { numeral, readNumber } from '../wish/numbers'

export interface Section {
  /** 0 for what stands before the first day. */
  day: number
  /** Its date, as the text has it. */
  date?: string
  lines: string[]
}

/** How people mark a new day; without `day`, it's the one after the last. */
interface Mark {
  example: string
  words: RegExp
  day?: (match: RegExpMatchArray) => number
  /** There was a day before, marked or not. */
  follows?: boolean
  /** Only at the beginning of a line: elsewhere such words tell other things. */
  isHeading?: boolean
}

const number = (text: string) => /^[\dlio]+$/i.test(text) ? Number(text.replace(/[li]/gi, '1').replace(/o/gi, '0')) : readNumber(text)

const english = ['', 'one', 'two', 'three', 'four', 'five', 'six', 'seven']

const marks: Mark[] = [
  { example: 'Day one', words: /day\s*(one|two|three|four|five|six|seven)/i, day: ([, count]) => english.indexOf(count!.toLowerCase()) },
  { example: 'Day1 / D2: / DAY 3 - / Dayl, read from a picture', words: /(?:day\s*([\dlio]{1,2})(?![\da-z])|d\s?(\d{1,2})(?![\da-z]))/i, day: ([, long, short]) => number(long ?? short!) },
  { example: '第三天 / 第二日 / 第 2 晚 / 第二夭, read from a picture', words: new RegExp(`第\\s*(${numeral})\\s*[天夭日曰](?!的?(?:票|房|早餐|门票))`), day: ([, count]) => number(count!) },
  { example: '头天 / 首日 / 抵达日：', words: /(?:头一?天|首日|抵达日|到达日|到达当天|出发日)(?![晚前])/, day: () => 1 },
  { example: '次日 / 隔天 / 转天 / 最后一天 / 返程日', words: /(?:次日|隔天|隔日|转天|翌日|又一天|再一天|最后一?[天日]|末日|返程日|返程当天)/, follows: true },
  { example: '10月3日 周六：/ 19号 / 三月五日', words: /(?:[一二三四五六七八九十]{1,2}月[一二三四五六七八九十]{1,3}|(?:\d{1,2}\s*月\s*)?\d{1,2})\s*[日号曰](?![线楼馆门院口台店])(?:\s*[（(]?(?:周|星期)[一二三四五六日天][）)]?)?/, isHeading: true },
  { example: '10/2 / 1.3 / 10-04 ', words: /(?:20\d\d[./-])?(?:1[0-2]|0?[1-9])[./-](?:3[01]|[12]\d|0?[1-9])(?![\d.:：/元块km天折分]|\s*(?:小时|公里|[点月人元]|[-~到至]\s*\d))(?:\s*[（(]?(?:周|星期)[一二三四五六日天][）)]?)?/, isHeading: true },
  { example: 'Sat: / Sunday', words: /(?:mon|tues?|wed(?:nes)?|thu(?:rs)?|fri|sat(?:ur)?|sun)(?:day)?(?![a-z])/i, isHeading: true },
  { example: '周六 / 星期天早上', words: /(?:周|星期|礼拜)[一二三四五六日天曰](?!\s*(?:[闭不也休关人免停到至~\-才]|[、和]周))/, isHeading: true },
]

/** At the beginning of a line, after its ornaments. */
const ornaments = '^[^\\u4E00-\\u9FA5A-Za-z\\d]*'
const headings = marks.map(mark => ({ ...mark, words: new RegExp(ornaments + mark.words.source, mark.words.flags) }))

const wordsOf = (isHeading: boolean) => marks.filter(mark => Boolean(mark.isHeading) === isHeading).map(({ words }) => words.source).join('|')

/** Where a day can begin within a line: after any sign for the clear marks, after a whole sentence for the others. */
const inner = new RegExp(`(?<![\\u4E00-\\u9FA5A-Za-z\\d（(])(?=${wordsOf(false)})|(?<=(?:[。；;！!～|／\\s]|(?<!时间|闭馆|馆日|开放|日期)[:：])\\s*)(?=${wordsOf(true)})`, 'gi')

function cutDays(line: string): string[] {
  const cuts = [0, ...[...line.matchAll(inner)].map(({ index }) => index), line.length]
  return cuts.slice(1).map((end, i) => line.slice(cuts[i], end).replace(/[\s,，、]+$/, '').trim()).filter(Boolean)
}

/** What goes for the whole trip, after its last day: 总结：最值得的是都江堰. */
const recap = new RegExp(`${ornaments}(?:最后)?(?:总结|总的来说|总体|总之|[Tt]ips|TIPS|贴士|小贴士|P\\.?S|ps|写在最后|避雷|避坑|踩雷|注意事项|注意[:：]|心得|花费|总花费|总共花|费用|人均|预算|排名|红黑榜|最推荐)`)

function readMark(line: string) {
  for (const { words, day, follows, example } of headings) {
    const match = line.match(words)
    if (match)
      return { whole: match[0], day: day?.(match), follows, kind: example }
  }
  return undefined
}

export const opensDay = (line: string) => readMark(line) !== undefined

const item = /^[^\u4E00-\u9FA5A-Z\d\u2460-\u2468]*(?:[\u2460-\u2468]|[1-9](?:\u20E3|[、.)）](?!\d)))/i

/** 成都三天 and three numbered lines: these are its days. */
function numberedDays(text: string): string | undefined {
  const lines = text.split(/\r?\n/)
  const count = lines.filter(line => item.test(line)).length
  let day = 0
  return count > 1 && count === readDays(text) ? lines.map(line => line.replace(item, () => `第${++day}天 `)).join('\n') : undefined
}

/** The text by its days. */
export function splitDays(text: string): Section[] {
  const sections = splitMarked(text)
  const numbered = sections.length > 1 ? undefined : numberedDays(text)
  return numbered ? splitMarked(numbered) : sections
}

/** Dates and weekdays count up from the first one. */
function splitMarked(text: string): Section[] {
  const sections: Section[] = [{ day: 0, lines: [] }]
  const named = new Map<string, Section>()
  let kind = ''
  for (const line of text.split(/\r?\n/).flatMap(cutDays)) {
    const mark = readMark(line)
    if (!mark) {
      sections.at(-1)!.lines.push(line)
      continue
    }
    const rest = line.slice(mark.whole.length).replace(/^[\s:：|｜·.、，,）)】\]—-]+/, '')
    const name = mark.whole.replace(/^[^\u4E00-\u9FA5\w]+/, '')
    const day = mark.day ?? Math.max(sections.at(-1)!.day, mark.follows ? 1 : 0) + 1
    // Day1 周五 and 10月3日 周六 mark one day.
    const isSame = !mark.day && kind !== mark.kind && sections.length > 1 && !sections.at(-1)!.lines.length
    const known = isSame ? sections.at(-1) : sections.find(section => section.day === day && day > 0) ?? named.get(name)
    kind = mark.kind
    const section: Section = known ?? { day, lines: [] }
    if (!known)
      sections.push(section)
    if (!mark.day && !mark.follows) {
      section.date = section.date && section.date !== name ? `${section.date} ${name}` : name
      named.set(name, section)
    }
    if (rest)
      section.lines.push(rest)
  }
  return sections
}

/** The lines of a day, and from its end those that speak of the trip as a whole. */
export function cutRecap(lines: readonly string[]): [own: string[], recap: string[]] {
  const at = lines.findIndex(line => recap.test(line))
  // A heading alone goes for all that follows.
  const end = at >= 0 && lines[at]!.length > 8 ? at + 1 : lines.length
  return at < 0 ? [[...lines], []] : [[...lines.slice(0, at), ...lines.slice(end)], lines.slice(at, end)]
}
