import { partOfDay } from '../words'
import { readMark } from './marks'

/** What a column holds, by its head. */
const days = /^(?:第几天|天数?|日[期程]|时间|哪天|days?|date)$/i
const beds = /^(?:住宿?|酒店|宾馆|民宿|客栈|宿|住[哪在])(?:地点|安排|酒店)?$/
const hours = new RegExp(`^${partOfDay}$`)

/** D1, 5月1日, 周三, or a mere number. */
const isDay = (cell = '') => /^\d{1,2}$/.test(cell) || readMark(cell)?.rest === ''

/** Commas stand between cells where nothing else does. */
const cellsOf = (line: string) => line.replace(/^\s*[|｜]|[|｜]\s*$/g, '').split([/\t/, /[|｜]/, /[,，]/].find(sign => sign.test(line)) ?? '\n').map(cell => cell.trim())

/** 莫高窟,D1,日落 is D1 莫高窟，日落. */
function told(cells: readonly string[], names: readonly string[], column: number): string[] {
  const own = cells.flatMap((cell, i) => i === column || !cell || beds.test(names[i] ?? '') ? [] : hours.test(names[i] ?? '') ? `${names[i]}${cell}` : cell)
  const bed = cells.find((cell, i) => /[^无\s—-]/.test(cell) && beds.test(names[i] ?? ''))
  return [`${cells[column]!.replace(/^\d{1,2}$/, '第$&天')} ${own.join('，')}`, ...bed ? [`住宿：${bed}`] : []]
}

/** A pasted table as people would write it, day by day; its days may stand in a column or above them all. */
export function withoutTable(text: string): string {
  const lines = text.split(/\r?\n/)
  const rows = lines.map(cellsOf)
  const areDays = (cells: readonly string[]) => cells.filter(isDay).length > 1 && cells.every((cell, i) => isDay(cell) || (!i && cell.length < 3))
  const start = rows.findIndex(cells => cells.length > 1 && (areDays(cells) || cells.some(cell => days.test(cell))))
  const head = rows[start] ?? []
  const after = rows.findIndex((cells, i) => i > start && (cells.length < 2 || cells.length > head.length))
  const end = after < 0 ? lines.length : after
  const body = rows.slice(start + 1, end).filter(cells => cells.some(cell => /[\p{L}\d]/u.test(cell)))
  const isTurned = areDays(head)
  const column = isTurned ? 0 : head.findIndex(cell => days.test(cell))
  const names = isTurned ? ['', ...body.map(([name]) => name!)] : head
  const table = isTurned ? head.map((day, i) => [day, ...body.map(cells => cells[i] ?? '')]).filter(([day]) => isDay(day)) : body
  return table.filter(cells => isDay(cells[column])).length < 2 ? lines.join('\n') : [...lines.slice(0, start), ...table.flatMap(cells => told(cells, names, column)), ...lines.slice(end)].join('\n')
}
