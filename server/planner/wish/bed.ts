/*
 * Finds the sight that someone wants to sleep beside. Words right before a mention are tried
 * first, then those right after it, then a phrase elsewhere that points back to a sight; the first
 * mention in the given order that fits is taken.
 */
import type { Sight } from '../../services/gazetteer/tables'
import type { Mention } from '../names'
import { islands } from '../days/habits'
import { numeral, readNumber } from '../numbers'

/** Beside what he wants to sleep, and for how many nights; for all of them, where that isn't told. */
export interface Bed { sight: Sight, nights?: number }

/** 住〔鼓浪屿〕, 住一晚〔鼓浪屿〕, 酒店订在〔春熙路〕 */
const before = new RegExp(`(?:(?<![不别居常])住(?:在|到)?|住(${numeral})[晚夜]在?|(?:酒店|民宿|住宿|住处)(?:[订定]?在|[:：]))\\s*$`)
/** 〔鼓浪屿〕岛上住一晚, 〔西塘〕过夜 */
const after = new RegExp(`^(?:岛上?|上|里)?(?:住(${numeral})[晚夜]|过夜|住(?=[，。,\\s]|$))`)
/** 想去鼓浪屿，住一晚岛上; 迪士尼两天，住里面 */
const there = new RegExp(`(?<![不别])住(?:(${numeral})[晚夜])?在?(?:岛上|(?<inside>里面|园[区内]|景区))|岛上(?:住(${numeral})[晚夜]|过夜)`)

export function bedIn(text: string, mentions: readonly Mention[]): Bed | undefined {
  const found = text.match(there)
  // 里面 or 景区 means the last sight that starts before the phrase: 迪士尼 in 迪士尼两天，住里面. 岛上 instead fits
  // a sight in `islands`, wherever it stands.
  const isThere = (sight: Sight, start: number) => found && (found.groups?.inside ? start === mentions.findLast(({ start, named: [one] }) => start < found.index! && one?.kind === 'sight')?.start : islands.has(sight))
  return mentions.flatMap(({ start, end, named: [one] }) => {
    const told = text.slice(0, start).match(before) ?? text.slice(end).match(after) ?? (one?.kind === 'sight' && isThere(one.sight, start) ? found : undefined)
    // Group 3 holds the number where 岛上 precedes 住; without a number, nights stay undefined.
    return told && one?.kind === 'sight' ? [{ sight: one.sight, nights: readNumber(told[1] ?? told[3] ?? '') || undefined }] : []
  })[0]
}
