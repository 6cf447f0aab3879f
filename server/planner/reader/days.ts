import type { Sight } from '../../services/gazetteer/tables'
import type { LocalNames } from '../names'
import type { Section } from './marked'
import { vehicles } from '../words'
import { apart } from './apart'
import { splitMarked } from './marked'
import { ornaments } from './marks'
import { piecesOf } from './pieces'
import { staysIn } from './stays'

const bill = '(?:一共|总共?)花|账[单本]|记账|开[销支]|花销|费用|合计'
/** What goes for the whole trip, after its last day: 总结：最值得的是都江堰. */
const recap = new RegExp(`${ornaments}(?:最后)?(?:总结|小结|总的来说|总体|总之|整体|tips|贴士|小贴士|p\\.?s|写在最后|说下感受|避雷|避坑|踩雷|注意事项|注意[:：]|心得|感受|花费|人均|预算|排名|红黑榜|最推荐|${bill})`, 'i')
const beforeBill = new RegExp(`(?<=[。！；～\\s])(?=${bill})`)

const hasSeveral = (line: string, hasStops: (text: string) => boolean) => line.split(/[→、，+/\s—–-]+/).filter(hasStops).length > 1

const lastDay = (sections: readonly Section[]) => Math.max(0, ...sections.map(({ day, count }) => day + count - 1))

/** The lines by their days. */
export function splitDays(lines: readonly string[], stopsIn: (text: string) => Sight[], local: LocalNames): Section[] {
  const hasStops = (text: string) => stopsIn(text).length > 0
  const sections = splitMarked(lines, hasStops)
  const stays = staysIn(lines, stopsIn, local)
  const byStay = stays && (sections.length < 2 || stays.isBelow) ? splitStays(stays, hasStops) : []
  // 成都3天+重庆2天, each told from its own D1, are more days than have names.
  if (lastDay(byStay) > lastDay(sections))
    return byStay
  return sections.flatMap(section => apart(section, hasStops))
}

/** 昆明1天（滇池、翠湖）→大理3天（古城，环洱海）: the days of each stay follow those of the one before. */
function splitStays({ stays, opening }: NonNullable<ReturnType<typeof staysIn>>, hasStops: (text: string) => boolean): Section[] {
  let before = 0
  const sections = stays.flatMap(({ days, lines }) => {
    const [first, ...marked] = splitMarked(lines, hasStops)
    const own = !marked.length || lastDay(marked) > days
      ? apart({ day: 1, count: days, lines }, hasStops)
      : marked[0]!.day > 1 ? [{ ...first!, day: 1 }, ...marked] : marked.with(0, { ...marked[0]!, lines: [...first!.lines, ...marked[0]!.lines] })
    before += days
    return own.map(section => ({ ...section, day: section.day + before - days }))
  })
  return [{ day: 0, count: 1, lines: opening }, ...sections]
}

/** 下高铁先吃驴肉火烧: the story has begun. */
const begins = new RegExp(`^(?:[先到坐下早飞从吃落起睡]|${vehicles})`)

/** A headline is short and says one thing; a line with a stop is none, unless it tells how long the trip is. */
export function titleOf(text: string, hasStops: (text: string) => boolean): string {
  const line = text.split('\n').find(line => line.trim()) ?? ''
  const first = line.replace(/^[^\u4E00-\u9FA5A-Z\d]+/i, '').replace(/#\S*/g, '').trim()
  const isHeadline = first.length <= 20 && !/^\s*\|/.test(line) && !begins.test(first) && !/[，。；：:、]/.test(first) && !piecesOf(first, hasStops).some(({ mark, isBehind }, i) => mark && (!i || isBehind))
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
export function cutRecap(given: readonly string[]): [own: string[], recap: string[]] {
  const lines = given.flatMap(line => line.split(beforeBill))
  const at = lines.findIndex(line => recap.test(line))
  // A heading alone goes for all that follows.
  const end = at >= 0 && lines[at]!.length > 8 ? at + 1 : lines.length
  return at < 0 ? [lines, []] : [[...lines.slice(0, at), ...lines.slice(end)], lines.slice(at, end)]
}
