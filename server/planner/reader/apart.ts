import type { Section } from './marked'
import { splitOutside } from './brackets'
import { idles } from './marks'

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

/** 西宁三日，高反版： stands before what is told of the days. */
const heading = /^[^；\n]*?[两二三四五六七八九\d]\s*(?:个?整?天|日)[^：:。；\n]*[：:。；\n]/

const isIdle = (told: string) => told.split('，').some(clause => idles.test(clause))

/** 到；二滩公园；吃；睡；回: as many lines or sentences as days, up to the way home, each with a stop or a few words. */
function toldInTurn(lines: readonly string[], count: number, hasStops: (text: string) => boolean): string[][] | undefined {
  const text = lines.join('\n')
  const opening = text.match(heading)?.[0] ?? ''
  for (const signs of [/\n/g, /[；\n]/g, /[。！？\n]/g, /[。；\n]/g]) {
    const parts = splitOutside(text.slice(opening.length), signs).filter(part => /\p{L}/u.test(part))
    const [told, rest] = [parts.slice(0, count), parts.slice(count)]
    const last = told.at(-1) ?? ''
    const isWhole = told.length === count && (rest.length ? isIdle(last.split('，').at(-1)!) : hasStops(last) || isIdle(last))
    if (count > 2 && isWhole && told.every(part => part.length <= SHORT || hasStops(part) || isIdle(part)) && told.filter(hasStops).length >= (isIdle(last) ? 1 : count / 3))
      return told.map((part, day) => [...day || !opening ? [] : [opening.trim()], part, ...day < count - 1 ? [] : rest])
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
  const listed = found ? undefined : toldInTurn(lines, count, hasStops) ?? listedIn(lines, count, hasStops)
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
