import type { Sight } from '../../services/gazetteer/tables'
import type { Piece } from './marks'
import { standing } from '../changes'
import { apart } from './apart'
import { advises, countedDays, countsFrom } from './countedDays'
import { idles, ornaments, piecesOf, readMark } from './marks'
import { staysIn } from './stays'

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

type Mark = NonNullable<Piece['mark']>

/** What goes for the whole trip, after its last day: 总结：最值得的是都江堰. */
const recap = new RegExp(`${ornaments}(?:最后)?(?:总结|小结|总的来说|总体|总之|整体|[Tt]ips|TIPS|贴士|小贴士|P\\.?S|ps|写在最后|说下感受|避雷|避坑|踩雷|注意事项|注意[:：]|心得|感受|花费|总花费|总共花|费用|人均|预算|排名|红黑榜|最推荐)`)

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

const hasSeveral = (line: string, hasStops: (text: string) => boolean) => line.split(/[→、，+/\s—–-]+/).filter(hasStops).length > 1

/** 线一：鼓楼、南锣, but no part of a day. */
const label = /^[^\u4E00-\u9FA5A-Z\d]*(?!.{0,2}[早晚]|[上中下]午)[\u4E00-\u9FA5A-Z\d]{1,6}\s*[：:](?!\d)/i

/** 洛阳三天 and three lines with stops: each is a day. So are lines of several stops with a name of their own. */
function lineByLine(lines: readonly string[], hasStops: (text: string) => boolean, days?: number): string[] | undefined {
  const own = lines.filter(hasStops)
  const groups = own.filter(line => label.test(line) && hasSeveral(line, hasStops))
  const heading = lines[lines.indexOf(own[0]!) - 1] ?? ''
  const areGroups = !days && groups[0] === own[0] && groups.length > own.length / 2
  const heads = areGroups ? groups : own
  let day = 0
  return heads.length > 1 && !advises.test(heading) && (areGroups || own.length === days) ? lines.map(line => heads.includes(line) ? `第${++day}天 ${line}` : line) : undefined
}

/** The lines by their days; `days` are as many as the text says that the trip has. */
export function splitDays(lines: readonly string[], stopsIn: (text: string) => Sight[], days?: number): Section[] {
  const hasStops = (text: string) => stopsIn(text).length > 0
  const sections = splitMarked(lines, hasStops)
  const byStay = splitStays(lines, stopsIn, sections)
  if (byStay)
    return byStay
  const isMark = (text: string) => readMark(text)?.follows === false
  const counted = countedDays(lines.join('\n'), { hasStops, hasSeveral: text => new Set(stopsIn(text)).size > 1, isMark, days, isMarked: sections.length > 1 })?.split('\n') ?? (sections.length > 1 ? undefined : lineByLine(lines, hasStops, days))
  return (counted ? splitMarked(counted, hasStops) : sections).flatMap(section => apart(section, hasStops))
}

/** 昆明1天（滇池、翠湖）→大理3天（古城，环洱海）: the days of each stay follow those of the one before. */
function splitStays(lines: readonly string[], stopsIn: (text: string) => Sight[], marked: readonly Section[]): Section[] | undefined {
  const told = staysIn(lines, stopsIn)
  const isMarked = marked.filter(({ isNumbered }) => isNumbered).length > 1
  if (!told || (told.isBelow && isMarked))
    return undefined
  const hasStops = (text: string) => stopsIn(text).length > 0
  const stays = told.stays.map(({ lines: [heading, ...lines], days }) => {
    const [opening, ...marked] = splitDays(lines, stopsIn, days)
    const untold = marked.length ? Math.min(...marked.map(({ day }) => day)) - 1 : Math.ceil(days)
    const isFirst = untold > 0 && (!marked.length || opening!.lines.some(hasStops))
    if (!isFirst)
      marked[0]!.lines.unshift(...opening!.lines)
    return { days, heading: heading!, sections: isFirst ? [...apart({ ...opening!, day: 1, count: untold }, hasStops), ...marked] : marked }
  })
  // Where the days are counted through the whole trip, these numbers hold.
  if (stays.some(({ sections, days }) => sections[0]!.day > 1 || sections.at(-1)!.day > Math.ceil(days)))
    return undefined
  // What was seen before the first of them took a day, too.
  const later = new Set(told.stays.flatMap(({ lines }) => lines.flatMap(stopsIn)))
  let end = told.opening.flatMap(stopsIn).some(sight => !later.has(sight)) ? 1 : 0
  const byDay: Section[] = [{ day: end, count: 1, lines: told.opening }]
  if (end)
    byDay.unshift({ day: 0, count: 1, lines: [] })
  for (const { heading, days, sections } of stays) {
    // Two halves are one day.
    const before = days < 1 ? Math.floor(end) : Math.ceil(end)
    end = before === Math.floor(end) ? end + days : before + days
    const own = sections.map(section => ({ ...section, day: section.day + before }))
    own[0]!.lines.unshift(heading)
    if (own[0]!.day === byDay.at(-1)!.day)
      byDay.at(-1)!.lines.push(...own.shift()!.lines)
    byDay.push(...own)
  }
  return byDay
}

const isLast = /^(?:最后|末日|尾日)/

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

/** The days of what is told from its end, 最后一天灵隐，前一天西溪, and of what begins with a day 0, by the numbers that they have in the trip. */
function numbered(pieces: readonly Piece[], hasStops: (text: string) => boolean): readonly Piece[] {
  const marked = pieces.flatMap(({ mark }) => mark && !mark.since ? [mark] : [])
  const renumber = (dayOf: (mark: Mark) => Partial<Mark>) => pieces.map(piece => marked.includes(piece.mark!) ? { ...piece, mark: { ...piece.mark!, ...dayOf(piece.mark!) } } : piece)
  if (marked.length && isLast.test(marked[0]!.name) && marked.some(({ precedes }) => precedes))
    return renumber(mark => ({ day: marked.length - marked.indexOf(mark), precedes: false, inTurn: false, isDoubtful: false }))
  // Day0 周五晚上到，解放桥看灯
  const start = pieces.findIndex(({ mark }) => mark?.day === 0)
  const end = pieces.findIndex(({ mark }) => mark?.day === 1)
  const isDay = start >= 0 && pieces.slice(start, Math.max(end, start + 1)).some(({ whole }) => hasStops(whole))
  return isDay ? renumber(({ day }) => ({ day: day === undefined ? day : day + 1 })) : pieces
}

/** The name of a day with a word or two, or a question. */
const heading = /^(?!再|见)(?:[^，。；！\d]{0,6}|[^，。；！\d]{0,12}[？?])$/

/** Dates and weekdays count up from the first one. */
function splitMarked(lines: readonly string[], hasStops: (text: string) => boolean): Section[] {
  const sections: Section[] = [{ day: 0, count: 1, lines: [] }]
  let current = sections[0]!
  const named = new Map<string, Section>()
  const pieces = numbered(lines.flatMap(line => piecesOf(line, hasStops)), hasStops)
  const hasNames = isOrderly(pieces)
  const isBegun = ({ lines }: Section) => hasBegun(lines, hasStops)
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
  const isNextDay = ({ name, kind }: Mark, last: Section, at: number) => {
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
    if (mark.precedes)
      return false
    if (inTurn && mark.count > 1 && isFollowed(mark.name, at))
      return true
    if (isNext)
      return mark.day === last.day + last.count
    if (inTurn)
      return (inTurns.has(mark.kind) || (mark.count > 1 && last.day > 0)) && (!isDoubtful || hasStops(rest) || idles.test(rest))
    if (!isDoubtful)
      return true
    if (hasNames && (fromToday !== undefined || (since && !isGap(at, last))))
      return false
    if (since && !(last.lines.some(line => since.test(line)) && (last.day ? last.lines.some(line => hasStops(line) || idles.test(line)) : isBegun(last))))
      return false
    const whole = { isDoubtful, rest, since, inTurn, isNext, fromToday, ...mark }
    return hasStops(rest) || idles.test(rest) || isHeading(whole, at) || isNextDay(whole, last, at) || (kind === mark.kind && (mark.name.includes('月') || /[去逛爬玩]/.test(rest)))
  }
  /** The day that is called today, once one of its neighbours was told. */
  let today: number | undefined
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

/** 下高铁先吃驴肉火烧: the story has begun. */
const begins = /^(?:[先到坐下早飞从吃落起睡]|高铁|动车)/

/** A headline is short and says one thing; a line with a stop is none, unless it tells how long the trip is. */
export function titleOf(text: string, hasStops: (text: string) => boolean): string {
  const line = text.split('\n').find(line => line.trim()) ?? ''
  const first = line.replace(/^[^\u4E00-\u9FA5A-Z\d]+/i, '').replace(/#\S*/g, '').trim()
  const isHeadline = first.length <= 20 && !/[✅✔☑□√]/.test(first) && !begins.test(first) && !/[，。；：:、]/.test(first) && !piecesOf(first, hasStops).some(({ mark }, i) => mark && (!i || mark.isBehind)) && !countsFrom(text)
  const isList = hasSeveral(first, hasStops) && !/(?:[天日]|日游|攻略|路线|行程|清单|笔记|记录)$/.test(first)
  return isHeadline && !isList && !/人均|预算|花费|[¥￥💰]|\d[元块]|\d\/[人天]|[\u4E00-\u9FA5]\d{2,4}$/u.test(first) && (!hasStops(first) || /[一二两三四五六七八\d][天日]|日游|攻略|路线|行程|清单|笔记|记录/.test(first)) ? unframed(first, line) : ''
}

/** 【长沙两天】 loses its frame, 【长沙】两天 has it whole: the sign before the first letter is gone by then. */
function unframed(title: string, line: string): string {
  const end = title.search(/[】》]/)
  if (end < 0 || /[【《]/.test(title.slice(0, end)))
    return title
  return /[\u4E00-\u9FA5A-Z\d]/i.test(title.slice(end)) ? line.charAt(line.indexOf(title) - 1) + title : title.slice(0, end)
}

/** The lines of a day, and from its end those that speak of the trip as a whole. */
export function cutRecap(lines: readonly string[]): [own: string[], recap: string[]] {
  const at = lines.findIndex(line => recap.test(line))
  // A heading alone goes for all that follows.
  const end = at >= 0 && lines[at]!.length > 8 ? at + 1 : lines.length
  return at < 0 ? [[...lines], []] : [[...lines.slice(0, at), ...lines.slice(end)], lines.slice(at, end)]
}
