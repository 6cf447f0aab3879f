import { numeral, readNumber } from '../numbers'
import { any } from '../words'

/** How long people stay, in the ways to say it; where two overlap, the first holds. */
const units: { example: string, words: string, read: (match: RegExpMatchArray) => number }[] = [
  { example: '前后各留一天', words: `前后各[^，。]{0,2}(${numeral})天`, read: ([, days]) => readNumber(days!) * 2 + 1 },
  { example: '初二到初六', words: `初(${numeral})[^，。]{0,3}[-~～到至去]\\s*初(${numeral})`, read: ([, first, last]) => readNumber(last!) - readNumber(first!) + 1 },
  { example: '天数：3', words: `(?:[天日]数|几天|days)[】\\]]?\\s*[:：]?\\s*(${numeral})`, read: ([, days]) => readNumber(days!) },
  { example: '两天半', words: `(${numeral})\\s*个?天半`, read: ([, days]) => readNumber(days!) + 1 },
  { example: '五天四晚', words: `(${numeral})\\s*(?:个?[整白]?天|日游|日(?![期出落前后]|三餐))(?:\\s*${numeral}[晚夜])?`, read: ([, days]) => readNumber(days!) },
  { example: '三晚 / 三晚四天 / 三个晚上', words: `(?<!周)(${numeral})\\s*(?:个?(?:晚(?!上)|夜)|(?<!一)个?晚上)(?!\\s*${numeral}天)`, read: ([, nights]) => readNumber(nights!) + 1 },
  { example: '半个月', words: '半个?月', read: () => 15 },
  { example: '一周 / a week', words: `(${numeral}|\\ban?)\\s*(?:个?(?:星期|礼拜)|weeks?\\b|周(?![一二三四五六日末边岁]|年(?!假)))`, read: ([, weeks]) => (readNumber(weeks!) || 1) * 7 },
  { example: '一个月', words: `(${numeral})个月(?!身孕|大|前|后|的)`, read: ([, months]) => readNumber(months!) * 30 },
  { example: '48小时', words: '(24|48|72)\\s*个?小时', read: ([, hours]) => Number(hours) / 24 },
  { example: '4 days / 2 chill days / 3D2N', words: '(\\d{1,3})\\s*-?(?:[a-z]+ )?d(?:ays?)?(?:\\s*\\d\\s*n(?:ights?)?)?(?![a-z])', read: ([, days]) => Number(days) },
  { example: '4 nights', words: '(\\d{1,2})\\s*-?nights?', read: ([, nights]) => Number(nights) + 1 },
]

/** Such a length is not the trip's, even if the text names no other. */
const NEVER = -100

/** What is said beside a length tells whether it is that of the trip. */
const signs: { example: string, weight: number, before?: RegExp, after?: RegExp }[] = [
  { example: '总共〔6天〕 / 五天改成〔四天〕', weight: 3, before: new RegExp(`${any('共 只批 只有 改成 改为 缩成 变 就 还是')}[了玩住]?$`) },
  { example: '〔三天〕吧', weight: 2, after: /^(?:吧|就[够行好]|足够|正好)/ },
  { example: '〔七天〕太长', weight: -4, after: new RegExp(`^，?[^，。]{0,4}${any('不够 不行 不批 太长 太久 太多 太短 太少 太赶 嫌多 嫌少')}`) },
  { example: '留〔一天〕泡在迪士尼', weight: -3, before: new RegExp(`${any('前 头 后 再 其中 中间 剩 剩下 留 留出 抽 抽出 另外')}[加留玩]?$`) },
  { example: '〔一晚〕一个地方 / 〔五天〕年假', weight: -3, after: /^(?:[^，。\d天]{0,4}[一二两三\d]+个|的?[年长]?假)/ },
  { example: '少〔一天〕', weight: -3, before: /[退少占]了?$/ },
  { example: '最后〔一天〕 / 第〔一天〕', weight: NEVER, before: /(?:最后|[末第每隔]|提前)$/ },
  { example: '去年在成都玩了〔七天〕', weight: NEVER, before: /(?:[待住呆玩逛等]了|[去来玩]过)[^，。\s]{0,2}$|(?:去年|前年|上次|上回)(?:(?!这[次回趟]|今年|现在)[^，。！？…\n])*$/ },
  { example: '签注〔90天〕有效', weight: NEVER, after: /^内?有效/ },
  { example: '离高考还有〔50天〕', weight: NEVER, before: /(?:离|距离?)[^，。]{1,8}还有$|倒计时$/ },
  { example: '〔三天〕后开学', weight: NEVER, after: /^(?:[以之]?[后前内]|没)/ },
]

const patterns = units.map(unit => ({ ...unit, pattern: new RegExp(unit.words, 'gi') }))

interface Length { start: number, end: number, days: number }

function lengthsIn(text: string): Length[] {
  const found: Length[] = []
  const taken = new Set<number>()
  for (const { pattern, read } of patterns) {
    for (const match of text.matchAll(pattern)) {
      const [start, end] = [match.index, match.index + match[0].length]
      const days = Math.round(read(match))
      const letters = Array.from(match[0], (_, i) => start + i)
      if (days >= 1 && !letters.some(at => taken.has(at))) {
        found.push({ start, end, days })
        letters.forEach(at => taken.add(at))
      }
    }
  }
  return found
}

/** In letters: no sentence says something of a length farther on. */
const BESIDE = 100

/** How long the trip is to be, of all the lengths that the text names. */
export function readLength(text: string): number | undefined {
  const weighed = lengthsIn(text).map(({ start, end, days }) => {
    const [before, after] = [text.slice(Math.max(start - BESIDE, 0), start), text.slice(end, end + BESIDE)]
    const told = signs.filter(sign => (sign.before?.test(before) ?? true) && (sign.after?.test(after) ?? true))
    return { days, weight: told.reduce((sum, { weight }) => sum + weight, 0) }
  })
  return weighed.filter(({ weight }) => weight > NEVER / 2).sort((a, b) => b.weight - a.weight)[0]?.days
}
