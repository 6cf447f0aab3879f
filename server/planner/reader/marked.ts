import type { Mark } from './marks'
import type { Piece } from './pieces'
import { dayOf, todayAt } from '../dates'
import { idles } from './marks'
import { piecesOf } from './pieces'

export interface Section {
  /** 0 for what stands before the first day. */
  day: number
  /** More than one where several are told together: 前两天. */
  count: number
  /** Its date, as the text has it. */
  date?: string
  lines: string[]
}

type Ask = (text: string) => boolean

/** 黄山宏村三日，租车 */
const lasts = /^[^，]*?[两二三四五六七八九\d][天日][^，]{0,4}(?:，|$)/

/** 2月18日 星期四 晴 大年初二 is one day. */
const weather = /^(?:天气)?[：\s]*[晴阴多云转小中大暴雷阵雨雪雾霾风热冷]{1,8}[，。\s]*$/

/** Whether the trip has begun in what stands before the first day that is marked. */
const hasBegun = (lines: readonly string[], hasStops: Ask) => lines.flatMap(line => line.split(/[。；;！!]/)).some(told => hasStops(told.replace(lasts, '')))

const marksOf = (pieces: readonly Piece[]) => pieces.flatMap(({ mark }) => mark ?? [])

/** Whether the days have names, one by one: then 今天 begins none, and what stands before the first of them is no day. */
function haveNames(pieces: readonly Piece[]): boolean {
  const certain = marksOf(pieces).filter(({ isDoubtful, fromToday }) => !isDoubtful && fromToday === undefined).map(({ kind }) => kind)
  return new Set(certain).size < certain.length
}

/** What tells whether a mark begins a day: 周三 may, and may only say when something opens. */
function openersIn(pieces: readonly Piece[], hasStops: Ask): Set<Piece> {
  const marks = marksOf(pieces)
  const hasNames = haveNames(pieces)
  /** A stop, or that nobody went anywhere. */
  const tellsDay = ({ rest }: Mark) => hasStops(rest) || idles.test(rest)
  /** 一天鼓浪屿，一天集美, and not 一天就够. */
  const isRepeated = ({ kind }: Mark) => marks.filter(mark => mark.kind === kind && hasStops(mark.rest)).length > 1
  /** 周三看牙 is a day beside 周一北海公园，周二美术馆. */
  const isInRow = ({ kind }: Mark) => new Set(marks.filter(mark => mark.kind === kind).map(({ name }) => name)).size > 2
  const placeOf = ({ day, date, follows }: Mark) => day ?? date?.day ?? (follows ? 2 : 0)
  const opens = (mark: Mark) => {
    if (mark.isChained)
      return marks.some(other => ((mark.date && other.date) || other.isChained || /^[头首次]/.test(other.name)) && Math.abs(placeOf(other) - placeOf(mark)) === 1)
    if (mark.inTurn)
      return (isRepeated(mark) || mark.count > 1) && (!mark.isDoubtful || tellsDay(mark))
    if (mark.fromToday !== undefined && hasNames)
      return false
    return !mark.isDoubtful || tellsDay(mark) || isInRow(mark)
  }
  return new Set(pieces.filter(({ mark }) => mark && opens(mark)))
}

/** 大年初三 and 初三 */
const bare = (name: string) => name.replace(/^(?:大?年|正月)/, '')

/** How many days after the first of them each date is. */
function offsetsOf(marks: readonly Mark[]): Map<Mark, number> {
  let last = todayAt(new Date())
  const days = marks.flatMap((mark): [Mark, number][] => {
    const day = mark.date && dayOf(mark.date, last, true)
    last = day ?? last
    return day === undefined ? [] : [[mark, day]]
  })
  const first = Math.min(...days.map(([, day]) => day))
  return new Map(days.map(([mark, day]) => [mark, day - first]))
}

/** The lines by their days, as far as these have names; weekdays count up from the first one. */
export function splitMarked(lines: readonly string[], hasStops: Ask): Section[] {
  const pieces = lines.flatMap(line => piecesOf(line, hasStops, true))
  const openers = openersIn(pieces, hasStops)
  const hasNames = haveNames(pieces)
  const opening: Section = { day: 0, count: 1, lines: [] }
  const sections = [opening]
  /** The day that is called today, once one of its neighbours was told: 今天逛了大巴扎，昨天刚到. */
  let today: number | undefined
  const earliest = Math.min(...[...openers].flatMap(({ mark }) => mark!.fromToday ?? []))

  const offsets = offsetsOf(marksOf([...openers]))
  let firstDate: number | undefined

  /** 5.1-5.3 杭州+乌镇, where each of them has its own. */
  const isHeading = ({ count, lines }: Section) => count > 1 && (openers.size > count || !lines.some(hasStops))

  /** Which day begins with the mark, after the last one or with it. */
  function dayBy(mark: Mark, last: Section, isSame: boolean): number {
    const { day, follows, inTurn, fromToday } = mark
    const isSecond = !last.day && (follows || (!inTurn && !hasNames && hasBegun(last.lines, hasStops)))
    const next = isSecond ? 2 : last.day + (isSame || (last.date && isHeading(last)) ? 0 : last.count)
    const offset = offsets.get(mark)
    if (offset !== undefined) {
      firstDate ??= next
      return firstDate + offset
    }
    if (fromToday === undefined)
      return day ?? next
    today ??= Math.max(next - fromToday, 1 - earliest)
    return today + fromToday
  }

  let [last, linesBefore] = [opening, 0]
  for (const piece of pieces) {
    const { whole, mark } = piece
    if (!mark || !openers.has(piece)) {
      last.lines.push(whole)
      continue
    }
    // 8月9日到12日 and 比赛前一天 stay in the plan; 一天 says nothing.
    const hasDate = mark.day === undefined && !mark.follows && !/^(?:另外?|还有|剩下)?一天$/.test(mark.name)
    // Day1 周五 and 10月3日 周六 mark one day, and so does a date that comes again.
    const isSame = mark.day === undefined && last !== opening && last.lines.slice(linesBefore).every(line => weather.test(line))
    const day = dayBy(mark, last, isSame)
    const known = isSame ? last : sections.find(section => section !== opening && (section.day === day || (hasDate && !mark.inTurn && section.date && bare(section.date) === bare(mark.name))))
    // 6.3-6.5 西安，兵马俑是6.4: that day and those after it are told apart from the first.
    const around = known ? undefined : sections.find(section => section.day < day && day < section.day + section.count)
    last = known ?? { day, count: Math.max(mark.count, around ? around.day + around.count - day : 0), lines: [] }
    if (around)
      around.count = day - around.day
    if (!known)
      sections.push(last)
    else if (last.count > mark.count && isHeading(last))
      opening.lines.push(...last.date ? [last.date] : [], ...Object.assign(last, { count: mark.count, date: undefined }).lines.splice(0))
    if (hasDate && !last.date?.includes(bare(mark.name)))
      last.date = last.date ? `${last.date} ${mark.name}` : mark.name
    linesBefore = last.lines.length
    if (mark.rest)
      last.lines.push(mark.rest)
  }
  return sections
}
