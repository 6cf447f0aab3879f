import { outside } from './brackets'
import { counter, readCounter, weekdays } from './counters'

/** The beginning of a piece that counts: 还剩5天：, 贰｜, EP2. */
interface Head {
  /** The piece that it begins. */
  at: number
  before: string
  word: string
  list: string
  value: number
  after: string
}

interface Run {
  heads: Head[]
  /** 1 or -1. */
  step: number
}

/** Pieces that begin alike and count on. */
interface Series extends Run {
  /** What stands behind each number: 天 in 还剩5天. */
  unit: string
  /** What is told by each of them. */
  told: string[]
}

/** What decides whether a series counts days, or places, dishes and tips. */
interface Trip {
  hasStops: (text: string) => boolean
  hasSeveral: (text: string) => boolean
  /** Whether a piece names its day by itself. */
  isMark: (text: string) => boolean
  /** As many as the text says. */
  days?: number
  /** It has days with marks of their own, which a mere list doesn't overrule. */
  isMarked: boolean
}

/** Nobody writes longer words before a number that counts. */
const SHORT = 6
const tokens = new RegExp(`(?<!\\d|[a-z](?=[a-z]))${counter}`, 'gi')
/** What parts a number from what it counts. */
const signs = /^[^\p{L}\p{N}]*/u

/** Where pieces can begin: with a line, else a sentence, else a clause or a number in a frame. */
const levels = [/(?<=\n)/g, /(?<=[\n。；！？～])/g, /(?<=[\n。；！？～，\s])|(?=\p{No}|\d\u20E3)/gu]

const time = /[天日夜晚月]$|day|night|周|礼拜|星期/i
const leaves = /(?:[去赶到奔等]了?|送)[^，。]{0,3}(?:机场|飞机|高铁|火车|动车|车站)|返程|返校|退房|送机|回(?:家|程|校|[\u4E00-\u9FA5]{1,2}(?:$|[，。]))/m

function cut(text: string, signs: RegExp): string[] {
  const cuts = [0, ...[...outside(text).matchAll(signs)].map(({ index }) => index), text.length]
  return cuts.slice(1).map((end, i) => text.slice(cuts[i], end)).filter(Boolean)
}

function headsOf(piece: string, at: number): Head[] {
  const text = piece.replace(signs, '')
  return [...text.slice(0, SHORT * 3).matchAll(tokens)].flatMap(({ index, 0: word }) => {
    const before = text.slice(0, index)
    return index > SHORT || /[，。：:；、｜|\n]/.test(before) ? [] : readCounter(word).map(count => ({ ...count, at, before, word, after: text.slice(index + word.length) }))
  })
}

/** Heads that count up by one, or down, as far as they do; 六上午 and 六下午 are one day. */
function runsOf(heads: readonly Head[]): Run[] {
  const runs: Run[] = []
  for (const head of heads) {
    const run = runs.at(-1)
    const last = run?.heads.at(-1)
    const step = last ? head.list === 'weekdays' && last.value - head.value === 6 ? 1 : head.value - last.value : Number.NaN
    if (run && (!step || (Math.abs(step) === 1 && (!run.step || run.step === step)))) {
      run.heads.push(head)
      run.step ||= step
    }
    else {
      runs.push({ heads: [head], step: 0 })
    }
  }
  return runs.filter(({ step }) => step)
}

/** What all texts begin with. */
function commonOf([first = '', ...others]: readonly string[]): string {
  const end = [...first].findIndex((_, i) => others.some(text => text[i] !== first[i]))
  return end < 0 ? first : first.slice(0, end)
}

function seriesOf({ heads, step }: Run, pieces: readonly string[]): Series {
  const common = commonOf(heads.map(({ after }) => after))
  const unit = common.match(/^(?:\p{L}{1,3}(?=[^\p{L}\p{N}])|[天日号晚夜](?!线))/u)?.[0] ?? ''
  const told = heads.map(({ after, at }, i) => [after.slice(unit.length).replace(/^\s*[/／]\s*共?\d{1,2}天?/, '').replace(signs, ''), ...pieces.slice(at + 1, heads[i + 1]?.at)].join(''))
  return { heads, unit, told, step }
}

/** 四： and 五： are weekdays, since no list begins with 4. */
const areWeekdays = ({ heads, unit }: Series) => heads[0]!.list === 'weekdays' && !heads[0]!.before && !unit && (heads[0]!.value > 1 || heads.some(({ value }) => value === 7))

/** Each number stands apart from what follows it: 贰｜, 六上午：, ②. */
const isApart = ({ heads, unit }: Series) => !!unit || heads.every(({ after, before, word }) => before || /^(?:(?:[早晚]上?|[上中下]午)?[^\p{L}\p{N}]|$)/u.test(after) || /[\p{No}\p{Nl}]/u.test(word))

function tellsTime(series: Series): boolean {
  const [{ before }] = series.heads as [Head]
  return areWeekdays(series) || time.test(before) || time.test(series.unit) || series.unit === '号'
}

function areDays(series: Series, pieces: readonly string[], { hasStops, hasSeveral, isMark, days, isMarked }: Trip): boolean {
  const { told, heads, step } = series
  if (!isApart(series) || !told.some(hasStops))
    return false
  if (tellsTime(series))
    return !heads.every(({ at }) => isMark(pieces[at]!))
  const isFull = told.filter(hasSeveral).length > told.length / 2
  return !isMarked && step === 1 && heads[0]!.value === 1 && (told.length === days || isFull || leaves.test(told.at(-1)!))
}

function nameOf(series: Series, i: number): string {
  const { heads, unit, step } = series
  const { before, value } = heads[i]!
  if (areWeekdays(series))
    return `周${weekdays[value - 1]}`
  if (/月$/.test(before))
    return `${before}${value}日`
  if (unit === '号' || (unit === '日' && !before))
    return `${value}日`
  return `第${step > 0 ? value : heads[0]!.value - value + 1}天`
}

/** The text with days that only their order tells in plain words: 贰｜太阳岛 is 第2天 太阳岛. */
export function inTurn(text: string, trip: Trip): string | undefined {
  for (const signs of levels) {
    const pieces = cut(text, signs)
    const groups = new Map<string, Head[]>()
    for (const head of pieces.flatMap(headsOf)) {
      const kind = `${head.before} ${head.list}`
      groups.set(kind, [...groups.get(kind) ?? [], head])
    }
    const found = [...groups.values()].flatMap(runsOf).map(run => seriesOf(run, pieces)).filter(series => areDays(series, pieces, trip))
    const [best] = found.sort((a, b) => b.heads.length - a.heads.length)
    if (best)
      return [...pieces.slice(0, best.heads[0]!.at), ...best.told.map((told, i) => `${i && !best.told[i - 1]!.endsWith('\n') ? '\n' : ''}${nameOf(best, i)} ${told}`)].join('')
  }
  return undefined
}
