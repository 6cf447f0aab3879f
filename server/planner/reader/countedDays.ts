import type { Series } from './series'
import { vehicles } from '../words'
import { weekdays } from './counters'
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

const time = /[天日夜晚月]$|^号$|day|night|周|礼拜|星期/i
/** The head of a table whose lines begin with the number of their day: 天数/去哪/吃啥. */
const head = /^[^\u4E00-\u9FA5A-Z\d]*(?:天数?|日期|第几天|day)\s*[/,，|｜\t]/i
/** 西安两天避雷： stands above a list of advice. */
const advises = /避雷|避坑|提醒|提前|建议|注意|贴士|tips|理由|原因|清单|排名/i
const leaves = new RegExp(`(?:^|，)(?:${vehicles}|飞|机场|[走撤回返])[了。！]*$|(?:[去赶到奔等]了?|送)[^，。]{0,3}(?:${vehicles}|机场|车站)|返程|返校|退房|送机|回(?:[家程校]|[\\u4E00-\\u9FA5]{1,2}(?:$|[，。]))`, 'm')

/** A bare number above 1 begins no list, so it is a date, or the name of a weekday. */
const isBare = ({ heads: [first], unit }: Series) => !first!.before && !unit
const areWeekdays = (series: Series) => isBare(series) && series.heads[0]!.list === 'weekdays' && (series.heads[0]!.value > 1 || series.heads.some(({ value }) => value === 7))
/** 16 崂山 17 栈桥, and no hours: 16：崂山. */
function areDates({ heads, step }: Series): boolean {
  const { list, before, value } = heads[0]!
  return list === 'dates' && step > 0 && (heads.some(({ isBare }) => !isBare)
    || (!before && value > 1 && heads.every(({ after, word }) => /^[早晚]?[\s，]+[\u4E00-\u9FA5]/.test(after) || word.includes('十'))))
}

const tellsTime = (series: Series) => areWeekdays(series) || areDates(series) || time.test(series.heads[0]!.before) || time.test(series.unit)

function areDays(series: Series, pieces: readonly string[], { hasStops, hasSeveral, isMark, days, isMarked }: Trip): boolean {
  const { told, heads, step, unit } = series
  // 2楼 answers 1楼.
  if (unit === '楼')
    return false
  if (tellsTime(series))
    return !heads.every(({ at }) => isMark(pieces[at]!)) && told.some(hasStops)
  const heading = pieces[heads[0]!.at - 1] ?? ''
  if (isMarked || heads[0]!.list === 'dates' || step < 0 || heads[0]!.value !== 1 || advises.test(heading) || !told.some(hasStops))
    return false
  const last = told.at(-1)!.split('\n')[0]!
  // Who only rested or left names no place of a list.
  const isDiary = told.some(text => !hasStops(text) && idles.test(text))
  return isDiary || told.length === days || head.test(heading) || (leaves.test(last) && !advises.test(last)) || told.filter(hasSeveral).length > told.length / 2
}

function nameOf(series: Series, i: number): string {
  const { heads, unit, step } = series
  const { before, word, value } = heads[i]!
  if (areWeekdays(series))
    return `周${weekdays[value - 1]}`
  if (areDates(series))
    return heads[i]!.name!
  if (!before && /^[号日]$/.test(unit))
    return `${/[\d十廿]/.test(word) ? word : value}日`
  return `第${step > 0 ? value : heads[0]!.value - value + 1}天`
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
  return [...pieces.slice(0, series.heads[0]!.at), ...series.told.map((told, i) => `${(i ? series.told[i - 1]! : pieces[series.heads[0]!.at - 1] ?? '\n').endsWith('\n') ? '' : '\n'}${nameOf(series, i)} ${told}`)].join('')
}

/** Whether the first line is no headline, but the head of a table or the first of a series. */
export function countsFrom(text: string): boolean {
  const [first = '', ...others] = text.trim().split('\n')
  return head.test(first) || seriesIn(cut(first, levels.at(-1)!)).length > 0 || seriesIn([first, ...others]).some(({ heads }) => !heads[0]!.at)
}
