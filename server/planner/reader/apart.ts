import type { Section } from './marked'
import { splitOutside } from './brackets'

/** 前两天：洪崖洞、解放碑；李子坝、鹅岭: days that are told together, each with its own line, sentence or name. */
export function apart(section: Section, hasStops: (text: string) => boolean): Section[] {
  const { day, count, lines } = section
  // In a list, what has no name here is a stop too.
  const isName = (part: string) => hasStops(part) || /^[\u4E00-\u9FA5]{2,8}$/.test(part)
  const ways = [{ signs: /\n/g, tells: hasStops }, { signs: /[；。｜|\n]/g, tells: hasStops }, { signs: /[；。，｜|\n]/g, tells: (part: string) => /[一1]整?[天日]/.test(part) && hasStops(part) }, { signs: /[、和与→+\s]+/g, tells: isName }]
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
