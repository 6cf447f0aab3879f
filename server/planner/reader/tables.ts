import { partOfDay } from '../words'

/** 第几天 above a column of numbers, D1 or 5月1日 in its cells. */
const days = /^(?:第几天|天数?|日期|时间|哪天|days?|date)$/i
const day = /^(?:d(?:ay)?\s?\d{1,2}|第[一二三四五六七八九十\d]+[天日]|(?:(?:20\d\d[年./-])?\d{1,2}[月./-])?\d{1,2}[日号]?|(?:周|星期)[一二三四五六日天])$/i

const cellsOf = (line: string) => line.replace(/^\s*[|｜]|[|｜]\s*$/g, '').split(/[\t,，|｜]/).map(cell => cell.trim())

/** | D1 | D2 | above two columns of places: each column becomes a line. */
function turned(lines: readonly string[]): readonly string[] {
  const start = lines.findIndex(line => cellsOf(line).filter(cell => day.test(cell)).length > 1 && cellsOf(line).every((cell, i) => day.test(cell) || (!i && cell.length < 3)))
  if (start < 0)
    return lines
  const names = cellsOf(lines[start]!)
  const isRow = (line: string) => cellsOf(line).length > 1 && cellsOf(line).length <= names.length
  const end = lines.findIndex((line, i) => i > start && !isRow(line))
  const rows = lines.slice(start + 1, end < 0 ? undefined : end).map(cellsOf).filter(cells => cells.some(cell => /\p{L}/u.test(cell)))
  const columns = names.flatMap((name, i) => day.test(name) ? [`${name} ${rows.flatMap(cells => cells[i] || []).join('，')}`] : [])
  return rows.length ? [...lines.slice(0, start), ...columns, ...end < 0 ? [] : lines.slice(end)] : lines
}

const beds = /^(?:住宿?|酒店|宾馆|民宿|客栈|住[哪在])(?:地点|安排|酒店)?$/
const partsOfDay = new RegExp(`^${partOfDay}$`)

/** A pasted table, row by row as people would write it, each beginning with its day: 莫高窟,D1,日落 is D1 莫高窟，日落. */
export function withoutTable(text: string): string {
  const lines = turned(text.split(/\r?\n/))
  const columnIn = (line: string) => cellsOf(line).length > 1 ? cellsOf(line).findIndex(cell => days.test(cell)) : -1
  const head = lines.findIndex(line => columnIn(line) >= 0)
  const column = head < 0 ? -1 : columnIn(lines[head]!)
  if (lines.slice(head + 1).filter(line => day.test(cellsOf(line)[column] ?? '')).length < 2)
    return lines.join('\n')
  const names = cellsOf(lines[head]!)
  return lines.flatMap((line, i) => {
    const cells = cellsOf(line)
    if (i === head || !/[\p{L}\d]/u.test(line))
      return []
    if (i < head || cells.length <= column)
      return [line]
    const told = cells[column]!
    const own = cells.flatMap((cell, at) => at === column || !cell || beds.test(names[at] ?? '') ? [] : partsOfDay.test(names[at] ?? '') ? `${names[at]}${cell}` : cell)
    const bed = cells.find((cell, at) => /[^无\s—-]/.test(cell) && beds.test(names[at] ?? ''))
    return [`${/^\d{1,2}$/.test(told) ? `第${told}天` : told} ${own.join('，')}`, ...bed ? [`住宿：${bed}`] : []]
  }).join('\n')
}
