import type { Sight } from '../../services/gazetteer/tables'
import type { LocalNames } from '../names'
import { findNames } from '../names'
import { numeral, readNumber } from '../numbers'
import { chainsOf } from '../sense/said'
import { outside } from './brackets'
import { strike } from './strokes'

/** So many days in one place, and what is told of them. */
export interface Stay { days: number, lines: string[] }

interface Heading { place: string, isCounty: boolean, days: number, start: number, end: number }

/** A place and its days stand side by side, in so many letters at most. */
const CLOSE = 20
/** Nobody tells of more; a longer list of days would take all memory. */
const MOST = 60

const length = `(?<days>半|${numeral})\\s*(?:个?整?天|日游|日(?=[）：:\\s→])|[晚夜])(?!上|[前后内之的]|有效|通票|联票|左右)(?:\\s*${numeral}\\s*[晚夜])?`
/** 大理3天, 丽江（两晚）, 昆明待了一天. */
const behind = new RegExp(`^[市县]?(?:[玩待住逛]了?|[（： ])*${length}(?: ?）)?`)
/** 三天大理, 两晚住丽江 */
const ahead = new RegExp(`(?<=^|[，。；、→+（：]|(?<!第)\\s)${length}[在去到给住玩逛留]*$`)
/** 要提前约的：故宫（7天）. */
const booked = /(?:提前|预约|放票)[^\n]*$/

function headingsIn(text: string, local?: LocalNames): Heading[] {
  const plain = outside(text)
  return chainsOf(text, findNames(text, ['city', 'town', 'region', 'sight', 'stranger'], local)).flatMap((chain): Heading[] => {
    // 牌坊街、广济桥一天, but 福州、平潭两天 tells more of the last one.
    const areSights = chain.every(({ named }) => named[0]!.kind === 'sight')
    const { start, end } = { start: (areSights ? chain[0]! : chain.at(-1)!).start, end: chain.at(-1)!.end }
    const lead = text.slice(Math.max(start - CLOSE, 0), start)
    const [after, before] = [text.slice(end, end + CLOSE).match(behind), lead.match(ahead)]
    const told = (after ?? before)?.groups!.days
    const { word: place, named: [one] } = chain.at(-1)!
    const isCounty = one?.kind === 'sight' && one.sight.district.startsWith(place)
    const days = told === '半' ? 1 : Math.ceil(readNumber(told ?? ''))
    return days > 0 && days <= MOST && plain[start] !== '＿' && !booked.test(lead) ? [{ place, isCounty, days, start: start - (after ? 0 : before![0].length), end: end + (after?.[0].length ?? 0) }] : []
  })
}

/** 拉萨4天+林芝2天 is a headline, and the order of the trip. */
export const tellsStays = (title: string) => headingsIn(title).length > 1

/** What a heading's brackets hold is told of its days. */
const unwrapped = (text: string) => text.replace(/^[\s:：，,、—-]*（((?:[^（）]|（[^（）]*）)*)）/, '$1\n').replace(/^[\s:：，,、）—-]+|[\s，,、；;→+—-]+$/g, '')

/** A trip that is told by its stays, each with its places; and what stands before them. */
export function staysIn(lines: readonly string[], stopsIn: (text: string) => Sight[], local: LocalNames): { stays: Stay[], opening: string[], isBelow: boolean } | undefined {
  const text = lines.join('\n')
  const headings = headingsIn(text, local)
  if (headings.length < 2)
    return undefined
  // 福州1天→泉州1天（福州看三坊七巷；泉州看开元寺）: whoever tells the route first speaks of each stay below.
  const route = headings.slice(0, 1 + headings.findIndex(({ end }, i) => /\p{L}/u.test(text.slice(end, headings[i + 1]?.start))))
  const below: string[] = route.map(() => '')
  let at = -1
  for (const part of unwrapped(text.slice(route.at(-1)?.end)).split(/(?<=[\n；。，｜|])/)) {
    const own = route.findIndex(({ place }) => part.startsWith(place))
    at = own < 0 ? at : own
    below[Math.max(at, 0)] += part
  }
  const isBelow = route.length > 1 && below.every(Boolean)
  const stays = (isBelow ? route : headings).map(({ place, isCounty, days, start, end }, i) => {
    const told = (isBelow ? below[i]! : unwrapped(text.slice(end, headings[i + 1]?.start))).split('\n').filter(Boolean)
    const heading = text.slice(start, end).replace(/[（）]/g, '')
    // 荔波1天（小七孔）: the county stands for the best of it only where nothing else does.
    const at = isCounty && told.some(line => stopsIn(line).length) ? heading.indexOf(place) : -1
    return { days, lines: [at < 0 ? heading : strike(heading, [{ start: at, end: at + place.length }]), ...told] }
  })
  const isTold = stays.every(({ lines }) => lines.some(line => stopsIn(line).length))
  return isTold ? { stays, opening: text.slice(0, headings[0]!.start).split('\n').filter(Boolean), isBelow } : undefined
}
