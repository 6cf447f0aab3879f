import type { Mark, Piece } from './marks'
import { standing } from '../changes'
import { idles, piecesOf, readMark } from './marks'
import { isLast, numbered } from './numbered'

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
  /** Told from one date to another. */
  isRange?: boolean
}

/** Such lines name places before anybody is there. */
const prepares = /提前|预[约订]|准备|清单|注意|避雷|行李[:：清]|预算|开销|花费|门票/

/** After 出发前： or before 行程： stands what is prepared. */
const prepared = /^[^\u4E00-\u9FA5A-Z]*(?:出发前|提前|[必要][带约买订抢]|预约|准备|清单|行李|开销|花费|预算|门票)[^，。]{0,8}[:：】]?$|^[^\u4E00-\u9FA5A-Z]*(?:行程|路线|安排|正文|正式)[^，。]{0,4}$/i

/** 下飞机已经九点，吃了串串 */
const arrives = /^(?:下了?(?:飞机|高铁|火车)|落地)/

/** 黄山宏村三日，租车 */
const lasts = /^[^，]*?[两二三四五六七八九\d][天日][^，]{0,4}(?:，|$)/

/** Whether the trip has begun in what stands before the first day that is marked. */
function hasBegun(lines: readonly string[], hasStops: (text: string) => boolean): boolean {
  return !lines.some(line => prepared.test(line)) && lines.flatMap(line => line.split(/[。；;！!]/)).some(told => (hasStops(told.replace(lasts, '')) && !prepares.test(told)) || arrives.test(told))
}

/** Whether the days have names, one by one. */
function isOrderly(pieces: readonly Piece[]): boolean {
  const kinds = pieces.flatMap(({ mark }) => mark && !mark.isDoubtful ? [mark.kind] : [])
  return kinds.some((kind, i) => kinds.indexOf(kind) !== i)
}

/** Where a date or a weekday stands among others of its kind. */
function placeOf(name: string): number {
  const english = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'].indexOf(name.slice(0, 3).toLowerCase())
  return Number(name.match(/\d+(?=\D*$)/)?.[0] ?? (english < 0 ? '一二三四五六日'.indexOf(name.at(-1)!.replace('天', '日')) : english))
}

/** The kinds of marks by which just so many days are named; behind a comma, 3号 is often something else. */
function wholeKinds(pieces: readonly Piece[], days: number): Set<string> {
  const marks = pieces.flatMap(({ mark }) => mark && mark.fromToday === undefined && !mark.since ? [mark] : [])
  /** 三天：一天漂流，一天睡觉，一天爬山 says the same of each. */
  const isWhole = (own: readonly Mark[]) => own.length === days && (own.every(({ name }) => name === '一天') || new Set(own.map(({ name }) => name)).size === days)
  const kinds = [...new Set(marks.map(({ kind }) => kind))].filter(kind => isWhole(marks.filter(mark => mark.kind === kind)))
  const certain = kinds.filter(kind => marks.every(mark => mark.kind !== kind || !mark.isDoubtful))
  return new Set(certain.length ? certain : kinds)
}

/** Nobody counts the day after the way home: 下午回。周一上班. */
const isHome = ({ day, lines }: Section) => day > 0 && lines.some(line => /[，。\s][^，。]{0,6}(?:回(?!民)|返|飞)/.test(line))
const works = /^[^，。]{0,4}(?:上[班学课]|开工|搬砖|早八)/

/** The name of a day with a word or two, or a question. */
const heading = /^(?!再|见)(?:[^，。；！\d]{0,6}|[^，。；！\d]{0,12}[？?])$/

/** Dates and weekdays count up from the first one. */
export function splitMarked(lines: readonly string[], hasStops: (text: string) => boolean, days?: number): Section[] {
  const sections: Section[] = [{ day: 0, count: 1, lines: [] }]
  let current = sections[0]!
  const named = new Map<string, Section>()
  const pieces = numbered(lines.flatMap(line => piecesOf(line, hasStops)), hasStops)
  const hasNames = isOrderly(pieces)
  /** 苏州周末，周六虎丘，周日发呆: as many names as days, so each is one, and what stands before them is none. */
  const whole = days === undefined || days < 2 ? new Set<string>() : wholeKinds(pieces, days)
  const isBegun = ({ lines, day }: Section) => (day > 0 || !whole.size) && hasBegun(lines, hasStops)
  /** The day that is called today, once one of its neighbours was told. */
  let today: number | undefined
  let kind = ''
  const kinds = pieces.flatMap(({ mark }) => mark && hasStops(mark.rest) ? [mark.kind] : [])
  const inTurns = new Set(kinds.filter((kind, i) => kinds.indexOf(kind) !== i))
  /** Whether a day is left between this one and the next that has a number. */
  const isGap = (from: number, last: Section) => {
    const coming = pieces.slice(from + 1).flatMap(({ mark }) => mark && !mark.isDoubtful ? [mark] : [])
    const next = coming.findIndex(({ day }) => day !== undefined)
    return next >= 0 && last.day + next + 1 < coming[next]!.day!
  }
  /** 周三水井巷，周四开会，周五送机: the day after the last one is a day, whatever is told of it, unless it only stands in a remark. */
  const isNextDay = ({ name, kind, fromToday, rest }: Mark, last: Section, at: number) => {
    // 昨天中央大街，今天太阳岛，明天一早的车
    if (fromToday !== undefined)
      return sections.length > 2 && today !== undefined && today + fromToday === last.day + 1 && !/^[再见说看不待]/.test(rest) && !isHome(last)
    if (!last.date)
      return false
    const next = pieces.slice(at + 1).find(({ mark }) => mark?.kind === kind)?.mark
    const names = [last.date, name, ...next ? [next.name] : []]
    return names.length + sections.length > 4 && names.every((name, i) => !i || placeOf(name) === placeOf(names[i - 1]!) + 1)
  }
  /** 1-2号躺着，3号喜洲 */
  const isFollowed = (name: string, at: number) => {
    const next = pieces.slice(at + 1).find(({ mark }) => mark)?.mark
    return !!next && /\d/.test(next.name) && placeOf(next.name) === placeOf(name) + 1
  }
  /** 明日排片 above the places of that day, and 后天呢？ before the answer. */
  const isHeading = ({ rest, fromToday }: Mark, at: number) => {
    const next = pieces.findIndex(({ mark }, i) => i > at && mark?.fromToday !== undefined)
    return fromToday !== undefined && pieces[at]!.isLine && heading.test(standing(rest)) && pieces.slice(at + 1, next < 0 ? undefined : next).some(({ whole }) => hasStops(whole))
  }
  const opens = ({ isDoubtful, rest, since, inTurn, isNext, fromToday, ...mark }: Mark, last: Section, at: number) => {
    if (mark.precedes || (works.test(rest) && isHome(last)))
      return false
    if (whole.has(mark.kind) || (inTurn && mark.count > 1 && isFollowed(mark.name, at)))
      return true
    if (isNext)
      return mark.day === last.day + last.count
    if (inTurn)
      return (inTurns.has(mark.kind) || (mark.count > 1 && last.day > 0)) && (!isDoubtful || hasStops(rest) || idles.test(rest))
    if (!isDoubtful)
      return true
    // 6号火山 begins none.
    if (whole.size)
      return false
    if (hasNames && (fromToday !== undefined || (since && !isGap(at, last))))
      return false
    if (since && !(last.lines.some(line => since.test(line)) && (last.day ? last.lines.some(line => hasStops(line) || idles.test(line)) : isBegun(last))))
      return false
    const own = { isDoubtful, rest, since, inTurn, isNext, fromToday, ...mark }
    return hasStops(rest) || idles.test(rest) || isHeading(own, at) || isNextDay(own, last, at) || (kind === mark.kind && (mark.name.includes('月') || /[去逛爬玩]/.test(rest)))
  }
  const earliest = Math.min(...pieces.flatMap(({ mark }) => mark?.fromToday !== undefined && hasStops(mark.rest) ? [mark.fromToday] : []))
  for (const [at, { whole, mark }] of pieces.entries()) {
    const last = current
    // Day0: on the way.
    if (mark?.day === 0 && !hasStops(mark.rest)) {
      last.lines.push(whole)
      continue
    }
    if (!mark || !opens(mark, last, at)) {
      if (mark?.isDoubtful && last.lines.length)
        last.lines.push(`${last.lines.pop()}，${whole}`)
      else
        last.lines.push(whole)
      continue
    }
    const { name, count, rest, follows, fromToday, inTurn } = mark
    // 6.5-6.6 西安，最后一天兵马俑: one of those that were told together.
    if (isLast.test(name) && last.isRange)
      last.count--
    const next = !last.day && (follows || (!inTurn && !hasNames && isBegun(last))) ? 2 : last.day + last.count
    if (fromToday !== undefined)
      today ??= Math.max((last.day && !last.lines.some(hasStops) ? last.day : next) - fromToday, 1 - earliest)
    // After days without numbers, 第二天 is the next one.
    const isNext = mark.day === 2 && last.day > 1 && last.lines.length > 0 && !sections.some(({ isNumbered }) => isNumbered)
    // Told from its end: 最后一天返程，第二天洛阳桥，第一天开元寺.
    const days = isLast.test(name) && !last.day ? pieces.slice(at).flatMap(({ mark }) => mark?.day ?? []) : []
    const day = days.length ? Math.max(...days) + 1 : isNext ? next : mark.day ?? (fromToday === undefined ? next : today! + fromToday)
    // Day1 周五 and 10月3日 周六 mark one day.
    const isSame = !mark.day && kind !== mark.kind && sections.length > 1 && !last.lines.length
    const known = isSame ? last : sections.find(section => section.day === day && day > 0) ?? named.get(name)
    kind = mark.kind
    // D1-D3 stands above D1.
    if (known && !known.lines.some(hasStops))
      known.count = count
    const section: Section = known ?? { day, count, lines: [], isRange: inTurn && count > 1 }
    section.isNumbered ||= days.length > 0 || (mark.day !== undefined && !isNext)
    // What stands before 明天 was told of today.
    if (!known && fromToday !== undefined && day === 1 && isBegun(sections[0]!))
      section.lines.push(...sections[0]!.lines.splice(0))
    if (!known)
      sections.push(section)
    current = section
    if (!mark.day && !follows && !inTurn) {
      section.date = section.date && section.date !== name ? `${section.date} ${name}` : name
      named.set(name, section)
    }
    // Waking up is part of what is told of the day.
    if (rest)
      section.lines.push(mark.since ? whole : rest)
  }
  // 先逛了五四广场。第二天崂山。第一天还去了栈桥: what was told before the second day is of the first.
  const [opening, second] = sections as [Section, Section?]
  if (second && second.day > 1 && isBegun(opening))
    sections.find(({ day }) => day === 1)?.lines.unshift(...opening.lines.splice(0))
  return inCalendarOrder(sections).map(withRepeats)
}

/** 同上, 跟周一一样: what was done on an earlier day is done again. */
const again = /^(?:同上|同前|〃|ditto|[同跟和](?:昨天|前一?天|(?<day>周.|第.天|D(?:ay)?\d))(?:一样|相同|(?=[，。\s]|$)))/i

function withRepeats(section: Section, at: number, sections: readonly Section[]): Section {
  const [first = '', ...others] = section.lines
  const match = first.match(again)
  const name = match?.groups!.day
  const earlier = name ? sections.slice(0, at).find(({ date, day }) => date === name || day === readMark(name)?.day) : sections[at - 1]
  return match && earlier?.day ? { ...section, lines: [`${first}，${earlier.lines.join('，').replace(/[。！；]/g, '，')}`, ...others] } : section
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
