import type { LocalNames } from './index'
import { findNames } from './index'

const ends = /[\u4E00-\u9FA5]+$/
const begins = /^[\u4E00-\u9FA5]+/
const LONGEST = 12

/** Whether a name begins at the end of the first line and ends in the next one. */
function isBroken(line: string, next: string, local: LocalNames, least: number): boolean {
  const [before] = line.slice(-LONGEST).match(ends) ?? []
  const [after] = next.slice(0, LONGEST).match(begins) ?? []
  if (!before || !after)
    return false
  const at = before.length
  const endsThere = findNames(before, ['city', 'sight'], { ...local, misspelt: [], short: [] }).some(({ end }) => end === at)
  return !endsThere && findNames(before + after, ['sight'], { ...local, misspelt: [], short: [] }).some(({ start, end }) => start < at && end > at && end - start >= least)
}

/** Mails and papers break their lines at one width, in the midst of names, too: 张氏帅 and 府 below. Such lines are joined. */
export function unbroken(text: string, local: LocalNames): string {
  const lines = text.split('\n')
  const breaks = (i: number, least: number) => i < lines.length - 1 && isBroken(lines[i]!, lines[i + 1]!, local, least)
  const first = lines.findIndex((_, i) => breaks(i, 3))
  if (first < 0)
    return text
  const isFull = (line: string) => Math.abs(line.length - lines[first]!.length) < 2 && /[\u4E00-\u9FA5，、]$/.test(line)
  return lines.map((line, i) => isFull(line) || breaks(i, 2) || i === lines.length - 1 ? line : `${line}\n`).join('')
}
