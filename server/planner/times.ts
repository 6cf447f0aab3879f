import { numeral, readNumber } from './numbers'

const parts: Record<string, number> = { 凌晨: 5, 清早: 7, 早上: 8, 一早: 8, 早晨: 8, 上午: 10, 中午: 12, 午后: 14, 下午: 14, 傍晚: 18, 晚上: 19, 今晚: 19, 夜里: 22, 半夜: 23 }
/** 周一早上 is no 一早. */
const part = Object.keys(parts).join('|').replace('一早', '(?<![周期拜])一早')

/** Such as 9:30, 下午两点半, 晚上7点 or 傍晚. Words for numbers need a part of the day or a 钟: 一点 means a little, too. */
const spoken = new RegExp(`(?:(${part}|[早晚])\\s*)?(?<![\\d.])(\\d{1,2})\\s*(?:[:：](\\d{2})|点(?!儿)(半|\\d{1,2}分?)?)|(${part}|[早晚])?(${numeral})点(半|钟|${numeral}分|[二三四五]?十(?:五|(?![一二三四六七八九天个人块元])))?|(${part})`, 'g')

/** 一点 alone means a little, and 三点要求 are three of them. */
const alone = /^(?:[，,。\s到前以之后出落就]|$)/
const notCounted = /^(?!要求|需求|建议|意见|原因|理由|希望|说明|提醒|注意|感受|体会|[：:])/

export interface Time {
  /** Of the day. */
  minutes: number
  /** Only a part of the day was told. */
  isVague: boolean
  start: number
  end: number
}

/** What a part of the day adds to the hours: 下午2点 is 14, 中午1点 13, 晚上12点 24, and 半夜1点 stays 1. */
export function later(part: string, hours: number): number {
  if (/[晚夜]/.test(part))
    return hours > 4 && hours <= 12 ? 12 : 0
  if (part === '凌晨')
    return hours === 12 ? -12 : 0
  return hours < (part === '中午' ? 5 : /下午|午后/.test(part) ? 12 : 0) ? 12 : 0
}

export function readTimes(text: string): Time[] {
  return [...text.matchAll(spoken)].flatMap((match): Time[] => {
    const [whole, before, digits, colon, rest, early, words, extra, vague] = match
    const [start, end] = [match.index, match.index + whole.length]
    if (vague)
      return [{ minutes: parts[vague]! * 60, isVague: true, start, end }]
    if (words && !early && !extra && !(words === '一' ? alone : notCounted).test(text.slice(end)))
      return []
    const hours = digits ? Number(digits) : readNumber(words!)
    if (!(hours <= 24) || /[早晚快慢有差]/.test(digits || early ? '' : text[start - 1] ?? ''))
      return []
    const told = rest ?? extra ?? ''
    const minutes = colon ? Number(colon) : told === '半' ? 30 : readNumber(told.replace(/[分钟]/, '') || '0')
    const all = (hours + later(before ?? early ?? '', hours)) * 60 + (minutes || 0)
    return [{ minutes: all > 1440 ? all - 1440 : all, isVague: false, start, end }]
  })
}
