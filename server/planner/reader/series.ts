import { outside } from './brackets'
import { counter, readCounter } from './counters'
import { datesIn, isNextDay } from './dates'

/** The beginning of a piece that counts: 第二章：, 贰｜, EP2. */
interface Head {
  /** The piece that it begins. */
  at: number
  before: string
  word: string
  list: string
  value: number
  after: string
  /** Of a date, what the day is called. */
  name?: string
  /** It counts only where its neighbours do. */
  isBare?: boolean
}

/** Pieces that begin alike and count on. */
export interface Series {
  heads: Head[]
  /** What stands behind each number: 章 in 第二章. */
  unit: string
  /** What is told by each of them, up to the next. */
  told: string[]
}

/** Where pieces can begin: with a line, else a sentence, or behind what announces the first of them, else a clause or a number in a frame. */
export const levels = [/(?<=\n)/g, /(?<=[\n。；！？～])|(?<=：)(?=\p{L}?[一1①壹头首])/gu, /(?<=[。；！？～，\s])|(?=\p{No}|\d\u20E3)/gu]

export function cut(text: string, signs: RegExp): string[] {
  const cuts = [0, ...[...outside(text).matchAll(signs)].map(({ index }) => index), text.length]
  return cuts.slice(1).map((end, i) => text.slice(cuts[i], end)).filter(Boolean)
}

/** Nobody writes longer words before a number that counts. */
const SHORT = 6
const tokens = new RegExp(`(?<!\\d|[a-z](?=[a-z]))${counter}`, 'gi')
const signs = /^[^\p{L}\p{N}]*/u

/** 我们三号到洛阳 */
const someone = /^(?:我们?|咱们?|[儿于在])+$/

function headsOf(piece: string, at: number): Head[] {
  const text = piece.replace(signs, '')
  const opening = text.slice(0, SHORT * 2)
  const isNear = ({ index }: { index: number }) => index <= SHORT && !/[，。：:；、｜|\n]/.test(text.slice(0, index))
  const around = (index: number, word: string) => ({ at, before: text.slice(0, index).replace(someone, ''), word, after: text.slice(index + word.length) })
  return [
    ...datesIn(opening).filter(isNear).map(({ index, word, name, day, isBare }) => ({ ...around(index, word), list: 'dates', value: day, name, isBare })),
    ...[...opening.matchAll(tokens)].filter(isNear).flatMap(({ index, 0: word }) => readCounter(word).map(({ list, value }) => ({ ...around(index, word), list, value }))),
  ]
}

function follows(last: Head, next: Head): boolean {
  if (next.list === 'dates')
    return isNextDay(last.value, next.value)
  return next.value - last.value === 1 || (next.list === 'weekdays' && last.value - next.value === 6)
}

/** The most heads that count on; 六上午 and 六下午 are one day. */
function longestRun(heads: readonly Head[]): Head[] {
  const runs: Head[][] = []
  for (const head of heads) {
    const last = runs.at(-1)?.at(-1)
    if (last && (last.value === head.value || follows(last, head)))
      runs.at(-1)!.push(head)
    else
      runs.push([head])
  }
  return runs.reduce((longest, run) => run.length > longest.length ? run : longest)
}

/** What all texts begin with. */
function commonOf([first = '', ...others]: readonly string[]): string {
  const end = [...first].findIndex((_, i) => others.some(text => text[i] !== first[i]))
  return end < 0 ? first : first.slice(0, end)
}

function seriesOf(heads: Head[], pieces: readonly string[]): Series {
  const common = commonOf(heads.map(({ after }) => after.slice(0, SHORT)))
  const unit = common.match(/^(?:\p{L}{1,3}(?=[^\p{L}\p{N}])|[天日号晚夜](?!线))/u)?.[0] ?? ''
  const told = heads.map(({ after, at }, i) => [after.slice(unit.length).replace(signs, ''), ...pieces.slice(at + 1, heads[i + 1]?.at)].join(''))
  return { heads, unit, told }
}

/** Each number stands apart from what follows it: 贰｜, 六上午：, ②. */
const isApart = ({ heads, unit }: Series) => !!unit || heads[0]!.list === 'dates' || heads.every(({ after, word }) => /^(?:(?:[早晚]上?|[上中下]午)?[^\p{L}\p{N}]|$)/u.test(after) || /[\p{No}\p{Nl}]/u.test(word))

/** The series among the pieces, the longest first. */
export function seriesIn(pieces: readonly string[]): Series[] {
  const groups = new Map<string, Head[]>()
  for (const head of pieces.flatMap(headsOf)) {
    const kind = `${head.before} ${head.list}`
    groups.set(kind, groups.get(kind) ?? [])
    groups.get(kind)!.push(head)
  }
  const runs = [...groups.values()].map(longestRun).filter(heads => heads.at(-1)!.value !== heads[0]!.value)
  return runs.map(heads => seriesOf(heads, pieces)).filter(isApart).sort((a, b) => b.heads.length - a.heads.length)
}
