import type { Mark, Piece } from './marks'
import { vehicles } from '../words'
import { idles, piecesOf } from './marks'

export interface Section {
  /** 0 for what stands before the first day. */
  day: number
  /** More than one where several are told together: 前两天. */
  count: number
  /** Its date, as the text has it. */
  date?: string
  lines: string[]
  /** It is the one that its number says. */
  isNumbered?: boolean
}

/** Such lines name places before anybody is there. */
const prepares = /提前|预[约订]|准备|清单|注意|避雷|行李[:：清]|预算|开销|花费|门票/

/** After 出发前： or before 行程： stands what is prepared. */
const prepared = /^[^\u4E00-\u9FA5A-Z]*(?:出发前|提前|[必要][带约买订抢]|预约|准备|清单|行李|开销|花费|预算|门票)[^，。]{0,8}[:：】]?$|^[^\u4E00-\u9FA5A-Z]*(?:行程|路线|安排|正文|正式)[^，。]{0,4}$/i

/** 下飞机已经九点，吃了串串 */
const arrives = new RegExp(`^(?:下了?${vehicles}|落地)`)

/** 黄山宏村三日，租车 */
const lasts = /^[^，]*?[两二三四五六七八九\d][天日][^，]{0,4}(?:，|$)/

/** Whether the trip has begun in what stands before the first day that is marked. */
function hasBegun(lines: readonly string[], hasStops: (text: string) => boolean): boolean {
  return !lines.some(line => prepared.test(line)) && lines.flatMap(line => line.split(/[。；;！!]/)).some(told => (hasStops(told.replace(lasts, '')) && !prepares.test(told)) || arrives.test(told))
}

/** What there is to be told of a day: a stop, or that nobody went anywhere. */
const tellsDay = (text: string, hasStops: (text: string) => boolean) => hasStops(text) || idles.test(text)

/** The kinds of marks by which just so many days are named: 苏州周末，周六虎丘，周日发呆. */
function wholeKinds(marks: readonly Mark[], days = 0): string[] {
  const kinds = [...new Set(marks.map(({ kind }) => kind))].filter((kind) => {
    const own = marks.filter(mark => mark.kind === kind)
    // 三天：一天漂流，一天睡觉，一天爬山 says the same of each.
    return days > 1 && own.length === days && (own[0]!.name === '一天' || new Set(own.map(({ name }) => name)).size === days)
  })
  const certain = kinds.filter(kind => marks.every(mark => mark.kind !== kind || !mark.isDoubtful))
  return certain.length ? certain : kinds
}

const isRepeated = (kind: string, among: readonly Mark[]) => among.filter(mark => mark.kind === kind).length > 1

/** Whether the days have names, one by one: then 今天 and 早上 begin none, and what stands before the first of them is no day. */
function haveNames(pieces: readonly Piece[]): boolean {
  const certain = pieces.flatMap(({ mark }) => mark && !mark.isDoubtful ? [mark] : [])
  return certain.some(({ kind }) => isRepeated(kind, certain))
}

/** The pieces that begin a day, among those that name one. */
function openersAmong(pieces: readonly Piece[], hasStops: (text: string) => boolean, days?: number): Set<Piece> {
  const marks = pieces.flatMap(({ mark }) => mark && !mark.since ? [mark] : [])
  const whole = wholeKinds(marks.filter(({ fromToday }) => fromToday === undefined), days)
  const hasNames = haveNames(pieces)
  const told = marks.filter(({ rest }) => hasStops(rest))
  /** 周三看牙 is a day beside 周一北海公园，周二美术馆. */
  const isRow = (kind: string) => new Set(marks.filter(mark => mark.kind === kind && !mark.inTurn).map(({ name }) => name)).size > 2
  const openers = new Set<Piece>()
  const opens = ({ kind, isDoubtful, inTurn, count, fromToday, since, rest }: Mark, before: string) => {
    if (whole.length)
      return whole.includes(kind) || !isDoubtful
    if (since)
      return !hasNames && since.test(before) && tellsDay(before, hasStops) && hasStops(rest)
    if (inTurn)
      return (isRepeated(kind, told) || (count > 1 && (openers.size > 0 || tellsDay(rest, hasStops)))) && (!isDoubtful || tellsDay(rest, hasStops))
    return !isDoubtful || (!(hasNames && fromToday !== undefined) && (tellsDay(rest, hasStops) || isRow(kind)))
  }
  let before = ''
  for (const piece of pieces) {
    if (piece.mark && opens(piece.mark, before)) {
      openers.add(piece)
      before = ''
    }
    before += `${piece.whole}\n`
  }
  return openers
}

/** The lines by their days, as far as these have names; dates and weekdays count up from the first one. */
export function splitMarked(lines: readonly string[], hasStops: (text: string) => boolean, days?: number): Section[] {
  const pieces = lines.flatMap(line => piecesOf(line, hasStops))
  const openers = openersAmong(pieces, hasStops, days)
  const hasNames = haveNames(pieces)
  const opening: Section = { day: 0, count: 1, lines: [] }
  const sections = [opening]
  /** The day that is called today, once one of its neighbours was told: 今天逛了大巴扎，昨天刚到. */
  const earliest = Math.min(...[...openers].flatMap(({ mark }) => mark!.fromToday ?? []))
  let today: number | undefined
  let last = opening
  for (const piece of pieces) {
    const { whole, mark } = piece
    if (!mark || !openers.has(piece)) {
      last.lines.push(whole)
      continue
    }
    const isFirstTold = !last.day && (mark.follows || (!mark.inTurn && !hasNames && hasBegun(last.lines, hasStops)))
    const next = isFirstTold ? 2 : last.day + last.count
    if (mark.fromToday !== undefined)
      today ??= Math.max(next - mark.fromToday, 1 - earliest)
    // After days without numbers, 第二天 is the next one.
    const isNext = mark.day === 2 && last.day > 1 && !sections.some(({ isNumbered }) => isNumbered)
    const day = isNext ? next : mark.day ?? (mark.fromToday === undefined ? next : today! + mark.fromToday)
    // Day1 周五 and 10月3日 周六 mark one day, and so does a date that comes again.
    const isSame = mark.day === undefined && last.day > 0 && !last.lines.length
    const known = isSame ? last : sections.find(section => section !== opening && (section.day === day || (section.date === mark.name && !mark.follows)))
    last = known ?? { day, count: mark.count, lines: [] }
    last.isNumbered ||= mark.day !== undefined && !isNext
    if (!known)
      sections.push(last)
    if (mark.day === undefined && !mark.follows && !mark.inTurn && last.date !== mark.name)
      last.date = last.date ? `${last.date} ${mark.name}` : mark.name
    // Waking up is part of what is told of the day.
    if (mark.rest)
      last.lines.push(mark.since ? whole : mark.rest)
  }
  return inCalendarOrder(sections)
}

/** 周六迪士尼，周五先去的外滩: days go by their names, in whatever order they are told. */
function inCalendarOrder([opening, ...days]: readonly Section[]): Section[] {
  const told = days.map(({ date = '' }) => '一二三四五六日'.indexOf(date.match(/^.{0,2}(?:周|星期|礼拜)([一二三四五六日天])$/)?.[1]!.replace('天', '日') ?? '-'))
  const span = (from: number) => Math.max(...told.map(weekday => (weekday - from + 7) % 7))
  const first = told.toSorted((a, b) => span(a) - span(b))[0]!
  if (told.includes(-1) || new Set(told).size < told.length)
    return [opening!, ...days]
  const order = days.map(({ day }) => day).sort((a, b) => a - b)
  const sorted = days.toSorted((a, b) => (told[days.indexOf(a)]! - first + 7) % 7 - (told[days.indexOf(b)]! - first + 7) % 7)
  return [opening!, ...sorted.map((section, i) => ({ ...section, day: order[i]! }))]
}
