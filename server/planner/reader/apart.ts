import type { Section } from './marked'
import { splitOutside } from './brackets'

/** 前两天：洪崖洞、解放碑；李子坝、鹅岭: days that are told together, each in its own line or sentence. */
export function apart(section: Section, hasStops: (text: string) => boolean): Section[] {
  const { day, count, lines } = section
  const parts = [/\n/g, /[；。｜|\n]/g].map(signs => splitOutside(lines.join('\n'), signs).filter(Boolean)).find(parts => parts.filter(hasStops).length === count)
  if (!day || count < 2 || !parts)
    return [section]
  const starts = [0, ...parts.flatMap((part, i) => hasStops(part) ? i : []).slice(1)]
  return starts.map((start, i) => ({ ...section, day: day + i, count: 1, lines: parts.slice(start, starts[i + 1]) }))
}
