import type { Series } from './series'
import { weekdays } from '../words'
import { idles } from './marks'
import { cut, levels, seriesIn } from './series'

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

const time = /[天日夜晚月周]$|^号$|day/i

/** 六 到, 日 兵马俑, 一 碑林: a list begins with one, and has no seventh day. */
const areWeekdays = ({ heads, unit }: Series) => !unit && !heads[0]!.before && heads[0]!.list === 'weekdays' && heads.some(({ value }, i) => i ? value === 7 : value > 1)

/** 16 崂山 17 栈桥, and no hours: 16：崂山. */
function areDates({ heads }: Series): boolean {
  const { list, before, value } = heads[0]!
  return list === 'dates' && (heads.some(({ isBare }) => !isBare)
    || (!before && value > 1 && heads.every(({ after, word }) => /^[早晚]?[\s，]+[\u4E00-\u9FA5]/.test(after) || word.includes('十'))))
}

const tellsTime = (series: Series) => areWeekdays(series) || areDates(series) || time.test(series.heads[0]!.before) || time.test(series.unit)

function areDays(series: Series, pieces: readonly string[], { hasStops, hasSeveral, isMark, days, isMarked }: Trip): boolean {
  const { told, heads } = series
  if (!told.some(hasStops))
    return false
  if (tellsTime(series))
    return !heads.every(({ at }) => isMark(pieces[at]!))
  if (isMarked || heads[0]!.list === 'dates')
    return false
  // Who only rested or left names no place of a list.
  const isDiary = told.some(text => !hasStops(text) && idles.test(text))
  return isDiary || told.length === days || told.filter(hasSeveral).length > told.length / 2
}

function nameOf(series: Series, i: number): string {
  const { value, name } = series.heads[i]!
  if (areWeekdays(series))
    return `周${weekdays[value - 1]}`
  if (areDates(series))
    return name!
  return series.unit === '号' ? `${value}号` : `第${value}天`
}

/** The text with the days that count in plain words: 贰｜太阳岛 is 第2天 太阳岛; nothing where none do. */
export function countedDays(text: string, trip: Trip): string | undefined {
  const found = levels.flatMap((signs) => {
    const pieces = cut(text, signs)
    const series = seriesIn(pieces).find(series => areDays(series, pieces, trip))
    return series ? [{ pieces, series }] : []
  })
  const [longest] = found.sort((a, b) => b.series.heads.length - a.series.heads.length)
  if (!longest)
    return undefined
  const { pieces, series } = longest
  const opening = pieces.slice(0, series.heads[0]!.at).join('')
  return `${opening}\n${series.told.map((told, i) => `${nameOf(series, i)} ${told}`).join('\n')}`
}

/** Whether the first line is no headline, but the first of a series. */
export function opensSeries(text: string): boolean {
  return seriesIn(text.trim().split('\n')).some(({ heads }) => !heads[0]!.at)
}
