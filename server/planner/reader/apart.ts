import type { Section } from './marked'
import { splitOutside } from './brackets'

/** 前两天：洪崖洞、解放碑；李子坝、鹅岭: days that are told together, each with its own line, sentence or name. */
export function apart(section: Section, hasStops: (text: string) => boolean): Section[] {
  const { day, count, lines } = section
  const ways = [{ signs: /\n/g, tells: hasStops }, { signs: /[；。｜|\n]/g, tells: hasStops }]
  const found = ways.map(({ signs, tells }) => ({ tells, parts: splitOutside(lines.join('\n'), signs).filter(Boolean) })).find(({ parts, tells }) => parts.filter(tells).length === count)
  if (!day || count < 2 || !found)
    return [section]
  const { parts, tells } = found
  const own: Section[] = []
  for (const part of parts) {
    if (!own.length || (tells(part) && own.at(-1)!.lines.some(tells)))
      own.push({ ...section, day: day + own.length, count: 1, lines: [] })
    own.at(-1)!.lines.push(part)
  }
  return own
}
