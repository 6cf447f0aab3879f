/*
 * Finds the lengths of stay told in a text and turns each into whole days. Dates and weekdays are
 * blanked first; then the patterns run in the order of their table, and each match claims its
 * letters, so that a later pattern can't count them again.
 */
import { numeral, readNumber } from '../numbers'
import { weekday } from '../words'

/** How long people stay, in the ways to say it; where two overlap, the first holds. */
const units: { example: string, words: string, read: (match: RegExpMatchArray) => number }[] = [
  { example: '前后各留一天', words: `前后各[^，。]{0,2}(${numeral})天`, read: ([, days]) => readNumber(days!) * 2 + 1 },
  { example: '初二到初六', words: `初(${numeral})[^，。]{0,3}[-~～到至去]\\s*初(${numeral})`, read: ([, first, last]) => readNumber(last!) - readNumber(first!) + 1 },
  { example: '腊月二十八到正月初三', words: `腊月(${numeral})[^，。]{0,3}[-~～到至]\\s*(?:正月|大年)?初(${numeral})`, read: ([, first, last]) => 30 - readNumber(first!) + readNumber(last!) + 1 },
  { example: '天数：3', words: `(?:[天日]数|几天|days)[】\\]]?\\s*[:：]?\\s*(${numeral})`, read: ([, days]) => readNumber(days!) },
  { example: '两天半', words: `(${numeral})\\s*个?天半`, read: ([, days]) => readNumber(days!) + 1 },
  { example: '五天四晚', words: `(${numeral})\\s*(?:个?[整白]?天|日游|日(?![期出落前后]|三餐))(?:\\s*${numeral}[晚夜])?`, read: ([, days]) => readNumber(days!) },
  { example: '三晚 / 三晚四天 / 三个晚上', words: `(?<!周)(${numeral})\\s*(?:个?(?:晚(?!上)|夜)|(?<!一)个?晚上)(?!\\s*${numeral}天)`, read: ([, nights]) => readNumber(nights!) + 1 },
  { example: '半个月', words: '半个?月', read: () => 15 },
  { example: '一周 / a week', words: `(${numeral}|\\ban?)\\s*(?:个?(?:星期|礼拜)|weeks?\\b|周(?![一二三四五六日末边岁]|年(?!假)))`, read: ([, weeks]) => (readNumber(weeks!) || 1) * 7 },
  { example: '一个月', words: `(?<!孕[^，。]{0,3})(${numeral})个月(?!身孕|大|前|后|的)`, read: ([, months]) => readNumber(months!) * 30 },
  { example: '48小时', words: '(24|48|72)\\s*个?小时', read: ([, hours]) => Number(hours) / 24 },
  { example: '4 days / 2 chill days / 3D2N', words: '(\\d{1,3})\\s*-?(?:[a-z]+ )?d(?:ays?)?(?:\\s*\\d\\s*n(?:ights?)?)?(?![a-z])', read: ([, days]) => Number(days) },
  { example: '4 nights', words: '(\\d{1,2})\\s*-?nights?', read: ([, nights]) => Number(nights) + 1 },
]

/**
 * `matchAll` throws without the g flag; it works on a copy of the pattern, so calls can share
 * these.
 */
const patterns = units.map(unit => ({ ...unit, pattern: new RegExp(unit.words, 'gi') }))

/**
 * `end` is the index after the last letter, and `days` is at least 1.
 */
export interface Length { start: number, end: number, days: number }

/** Dates, and days with a name, hold numbers too. */
const otherNumbers = new RegExp(`\\d{1,2}月\\d{1,2}[日号]?|${weekday}|(?<=[今明后]天|周.)一整?天|五一|十一(?!天)`, 'g')

export function lengthsIn(given: string): Length[] {
  // As many blanks as letters, so that the indexes found here still hold in `given`.
  const text = given.replace(otherNumbers, other => ' '.repeat(other.length))
  const found: Length[] = []
  const taken = new Set<number>()
  for (const { pattern, read } of patterns) {
    for (const match of text.matchAll(pattern)) {
      const [start, end] = [match.index, match.index + match[0].length]
      const days = Math.round(read(match))
      const letters = Array.from(match[0], (_, i) => start + i)
      // 两天半 is taken as 3 before the plain days could read 2 from its 两天. 初六到初二 gives 2 - 6 + 1 =
      // -3 and is dropped without claiming its letters.
      if (days >= 1 && !letters.some(at => taken.has(at))) {
        found.push({ start, end, days })
        letters.forEach(at => taken.add(at))
      }
    }
  }
  // In the order of the table, not of the text: 住三晚，玩五天 gives 5 first, then 4.
  return found
}
