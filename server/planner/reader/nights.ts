import { readTimes } from '../times'

/** ——睡——, （晚安）, 💤 */
const night = /^[^\p{L}\p{N}]*(?:睡觉?了?|晚安|过夜|一夜|过了?一夜|z{3,}|good ?night|sleep)[^\p{L}\p{N}]*$|^[\s💤🌙😴🛌]+$/iu
const ornaments = /^[^\p{L}\p{N}]+/u
const noon = 12 * 60

/** The time with which a line begins. */
const opensAt = (line: string) => readTimes(line.replace(ornaments, '').slice(0, 12)).find(({ start }) => !start)?.minutes

/** A list whose days have no names, but nights between them, or hours that begin anew: 19:30 锦里 / 11:00 武侯祠. */
export function byNights(lines: readonly string[], hasStops: (text: string) => boolean): string[] | undefined {
  const first = lines.findIndex(hasStops)
  const areTimed = lines.filter(hasStops).every(line => opensAt(line) !== undefined)
  let day = 1
  let last = 0
  let isOver = false
  const told = lines.map((line, i) => {
    if (i < first)
      return line
    if (night.test(line)) {
      isOver = true
      return line
    }
    const time = areTimed ? opensAt(line) : undefined
    const begins = isOver || (time !== undefined && time <= noon && last > noon)
    last = time ?? (begins ? 0 : last)
    isOver = false
    if (begins)
      day++
    return begins || i === first ? `第${day}天 ${line}` : line
  })
  return day > 1 ? told : undefined
}
