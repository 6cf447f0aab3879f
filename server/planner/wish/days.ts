import { numeral, readNumber } from './numbers'

/** Longer stays are planned as several trips. */
const MOST = 30

const patterns: [RegExp, (match: RegExpMatchArray) => number][] = [
  [new RegExp(`天数\\s*[:：]?\\s*(${numeral})`), ([, days]) => readNumber(days!)],
  // 三四天, 3-4天: the longer one.
  [/[一二两三四五六七八]([二三四五六七八九])[天日]/, ([, days]) => readNumber(days!)],
  [new RegExp(`\\d\\s*[-~～到至、]\\s*(${numeral})\\s*天`), ([, days]) => readNumber(days!)],
  [new RegExp(`(${numeral})\\s*(?:天|日游|日(?![期出落前后]))`), ([, days]) => readNumber(days!)],
  [new RegExp(`(${numeral})\\s*(?:晚|夜)`), ([, nights]) => readNumber(nights!) + 1],
  [new RegExp(`(${numeral})\\s*(?:个?星期|周(?![一二三四五六日末边])|个?礼拜)`), ([, weeks]) => readNumber(weeks!) * 7],
  [/周末|双休/, () => 2],
  [/半天|半日|当天来回|当日往返/, () => 1],
]

/** How long the trip is to be; nothing when the text doesn't say. */
export function readDays(text: string): number | undefined {
  // Dates and warnings name days too.
  const plain = text.replace(/\d+月\d+[日号]?|提前[^，。,]{0,3}天|第[^，。,]天/g, ' ')
  for (const [pattern, read] of patterns) {
    const match = plain.match(pattern)
    const days = match ? Math.round(read(match)) : 0
    if (days >= 1)
      return Math.min(days, MOST)
  }
  return undefined
}
