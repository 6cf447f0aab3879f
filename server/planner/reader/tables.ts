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

/** A pasted table whose days stand in a later column, or as mere numbers, gets them first: 莫高窟,D1,日落 is D1 莫高窟，日落. */
export function daysFirst(given: readonly string[]): readonly string[] {
  const lines = turned(given)
  const columnIn = (line: string) => cellsOf(line).length > 1 ? cellsOf(line).findIndex(cell => days.test(cell)) : -1
  const head = lines.findIndex(line => columnIn(line) >= 0)
  const column = head < 0 ? -1 : columnIn(lines[head]!)
  const told = lines.slice(head + 1).map(line => cellsOf(line)[column] ?? '').filter(cell => day.test(cell))
  if (told.length < 2 || (!column && !told.every(cell => /^\d{1,2}$/.test(cell))))
    return lines
  return lines.flatMap((line, i) => {
    const cells = cellsOf(line)
    if (i <= head || cells.length <= column)
      return i === head ? [] : [line]
    const [told = ''] = cells.splice(column, 1)
    return [`${/^\d{1,2}$/.test(told) ? `第${told}天` : told} ${cells.filter(Boolean).join('，')}`]
  })
}
