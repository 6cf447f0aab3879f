import { readCounter } from './counters'

const number = '[一二三四五六七八九十]'
/** As people write a date, with or without its month. */
const forms = {
  figures: '(?<month>1[0-2]|0?[1-9])\\s?[./月-]\\s?(?<day>3[01]|[12]\\d|0?[1-9])',
  words: `(?<named>(?:[正冬腊]|${number}{1,2})月)?(?<old>初${number}|(?:[廿卅]|[二三]?十)${number}?|${number}(?=[日号]))`,
  bare: '(?<bare>3[01]|[12]\\d|[1-9])',
}
/** What follows an amount, an hour or a metro line. */
const others = '[\\d./%℃一二三四五六七八九十]|\\s?(?:[:：]\\d|[点时元块个人分天岁折条路线楼种kmh]|公里|小时)|[日号][游内后前间票线楼之]'
const date = new RegExp(`(?<![a-z\\d])(?:(?:20\\d\\d[./年-]?)?${forms.figures}|${forms.words}|${forms.bare})(?:\\s?[日号])?(?!${others})`, 'gi')

export interface CalendarDay {
  index: number
  /** As the text has it. */
  word: string
  /** As a day is called in a sentence: 4月3日. */
  name: string
  day: number
  /** Without a month, 16 or 十五 may count something else. */
  isBare: boolean
}

/** 4/3, 9月30, 腊月廿九, 初六, 16 */
export function datesIn(text: string): CalendarDay[] {
  return [...text.matchAll(date)].map(({ index, 0: word, groups }) => {
    const { month, day: ofMonth, named = '', old, bare } = groups as Record<string, string | undefined>
    if (!old)
      return { index, word, name: bare ? `${bare}日` : `${Number(month)}月${Number(ofMonth)}日`, day: Number(bare ?? ofMonth), isBare: !!bare }
    const day = readCounter(old.replace('初', '').replace('卅', '三十'))[0]!.value
    // 三日 alone is a length.
    const name = old.startsWith('初') ? old : `${!named && old.length < 2 ? day : old}日`
    return { index, word, name: named + name, day, isBare: !named && !/[初廿卅]/.test(old) }
  })
}

/** The first of a month follows the last one of any other. */
export const isNextDay = (earlier: number, later: number) => later - earlier === 1 || (later === 1 && earlier > 27)
