import type { Section } from './days'
import { splitOutside } from './brackets'

/** A list goes to the end of its line, behind what it is of. */
const list = /(?<=[：:=]|[天日]\s)[^：:=]*$/
/** Longer ones tell more than what a day was for. */
const SHORT = 8

/** 六天，一天一件事：躺，布宫，走: as many words as days, whether they are places or none. */
function listedIn(lines: readonly string[], count: number, hasStops: (text: string) => boolean): string[][] | undefined {
  for (const [i, line] of lines.entries()) {
    const start = Math.max(line.search(list), 0)
    const words = line.slice(start).split(/[，、→+/｜|。\s—–-]+/).filter(Boolean)
    if (count > 2 && words.length === count && words.every(word => word.length <= SHORT) && words.filter(hasStops).length >= count / 3)
      return words.map((word, day) => [...day ? [] : [...lines.slice(0, i), line.slice(0, start)], word, ...day < count - 1 ? [] : lines.slice(i + 1)].filter(Boolean))
  }
  return undefined
}

/** 前两天：洪崖洞、解放碑；李子坝、鹅岭: days that are told together, each with its own line, sentence or name. */
export function apart(section: Section, hasStops: (text: string) => boolean): Section[] {
  const { day, count, lines } = section
  // In a list, what has no name here is a stop too.
  const isName = (part: string) => hasStops(part) || /^[\u4E00-\u9FA5]{2,8}$/.test(part)
  const ways = [{ signs: /\n/g, tells: hasStops }, { signs: /[；。｜|\n]/g, tells: hasStops }, { signs: /[、和与→+\s]+/g, tells: isName }]
  const found = ways.map(({ signs, tells }) => ({ tells, parts: splitOutside(lines.join('\n'), signs).filter(Boolean) })).find(({ parts, tells }) => parts.filter(tells).length === count)
  const listed = found ? undefined : listedIn(lines, count, hasStops)
  if (!day || count < 2 || (!found && !listed))
    return [section]
  if (listed)
    return listed.map((lines, i) => ({ ...section, day: day + i, count: 1, lines }))
  const { parts, tells } = found!
  const own: Section[] = []
  for (const part of parts) {
    if (!own.length || (tells(part) && own.at(-1)!.lines.some(tells)))
      own.push({ ...section, day: day + own.length, count: 1, lines: [] })
    own.at(-1)!.lines.push(part)
  }
  return own
}
