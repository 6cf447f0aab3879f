import { numeral, readNumber } from '../wish/numbers'

interface Section {
  /** 0 for what stands before the first day. */
  day: number
  lines: string[]
}

/** Such as Day1, D2：, 第三天 or 10月3日 at the beginning of a line or after its ornaments. */
const mark = new RegExp(`^[^\\u4E00-\\u9FA5A-Za-z\\d]*(?:day\\s*(\\d{1,2})|d(\\d{1,2})(?!\\d)|第\\s*(${numeral})\\s*[天日]|最后一?天|\\d{1,2}[月./]\\d{1,2}[日号]?(?![\\d元])(?:\\s*周.)?)`, 'i')

export const opensDay = (line: string) => mark.test(line)

/** Days that follow each other in one line, after any sign or picture. */
const inner = new RegExp(`(?<![\\u4E00-\\u9FA5A-Z\\d])(?=(?:day\\s*\\d|d\\d{1,2}(?!\\d)|第\\s*${numeral}\\s*天|最后一?天))`, 'gi')

/** The text by its days; marks of dates count up from the first one. */
export function splitDays(text: string): Section[] {
  const sections: Section[] = [{ day: 0, lines: [] }]
  for (const line of text.split(/\r?\n/).flatMap(line => line.split(inner)).map(line => line.trim()).filter(Boolean)) {
    const match = line.match(mark)
    if (!match) {
      sections.at(-1)!.lines.push(line)
      continue
    }
    const [whole, ...numbers] = match
    const told = numbers.find(Boolean)
    const day = told ? readNumber(told) : sections.at(-1)!.day + 1
    const rest = line.slice(whole.length).replace(/^[\s:：|｜·.、，,-]+/, '')
    const known = sections.find(section => section.day === day && day > 0)
    if (known)
      known.lines.push(rest)
    else
      sections.push({ day, lines: rest ? [rest] : [] })
  }
  return sections.filter(section => section.day === 0 ? section.lines.length : true)
}
