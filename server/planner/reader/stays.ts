import type { Sight } from '../../services/gazetteer/tables'
import type { Named } from '../names'
import { findNames } from '../names'
import { numeral, readNumber } from '../wish/numbers'
import { outside, splitOutside } from './brackets'

/** So many days in one place, and what is told of them. */
export interface Stay {
  place: string
  days: number
  lines: string[]
}

interface Heading { place: string, named?: Named, days: number, start: number, end: number }

/** A place and its days stand side by side, in so many letters at most. */
const CLOSE = 20

const length = `(?<days>半|${numeral})\\s*(?:个?整?天|日游|日(?=[）：:\\s→])|[晚夜])(?!上|[前后内之的]|有效|通票|联票|左右)(?:\\s*${numeral}\\s*[晚夜])?(?:游|时间|就?够了?|足够)?`
/** 大理3天, 丽江（两晚）, 昆明待了一天. */
const behind = new RegExp(`^[市县]?(?:[瞎闲慢]?[玩待住逛呆留停]+了?|中转|转机|安排了?|[（： ])*${length}(?: ?）)?`)
/** 三天大理, 两晚住丽江 */
const ahead = new RegExp(`(?<=^|[，。；、→+（：]|(?<!第)\\s)${length}[在去到给住玩逛留]*$`)
/** 头天大明湖，二天千佛山，三天芙蓉街: days by their numbers. */
const inTurn = /[头首一][天日].*(?<![十第])二[天日]/s
/** 要提前约的：故宫（7天）. */
const booked = /(?:提前|预约|放票)[^\n]*$/
/** Of places that no table has: 稻城（2天）：. */
const unknown = new RegExp(`(?<=^|[\\n，；→])\\s*(?<place>[\\u4E00-\\u9FA5]{2,4})(?<!是)[（\\s]*${length}(?: ?）)? *(?=[:：（])`, 'g')

/** 广州—深圳—香港，每个城市两天 */
const each = new RegExp(`(?<=^|[，。；：:\\n])(?<places>[^，。！；：:\\n]{4,40}?)[，,]?(?:各|每个?(?:城市|地方))[玩待住停安排]{0,2}${length}`)

const daysOf = (text: string) => text === '半' ? 0.5 : readNumber(text)

/** 兵马俑华清宫一天，大雁塔不夜城一天 */
const group = new RegExp(`(?<=^|[，。；：:\\n])(?<place>[^，。；：:\\n]{2,24}?)(?:[玩逛看]了?)?(?<![第前后头每各另])(?<days>${numeral})整?天(?=[，。；\\n]|$)`, 'g')

function headingsIn(text: string, stopsIn: (text: string) => Sight[]): Heading[] {
  const plain = outside(text)
  const known = findNames(text, ['city', 'town', 'region', 'sight', 'stranger']).flatMap(({ word, named, start, end }): Heading[] => {
    const lead = text.slice(Math.max(start - CLOSE, 0), start)
    const [after, before] = [text.slice(end, end + CLOSE).match(behind), lead.match(ahead)]
    const days = daysOf((after ?? before)?.groups!.days ?? '')
    return days && plain[start] !== '＿' && !booked.test(lead) ? [{ place: word, named: named[0], days, start: start - (after ? 0 : before![0].length), end: end + (after?.[0].length ?? 0) }] : []
  })
  const headingOf = ({ index = 0, 0: whole, groups }: RegExpMatchArray): Heading => ({ place: groups!.place!, days: daysOf(groups!.days!), start: index, end: index + whole.length })
  const groups = [...text.matchAll(group)].flatMap((match): Heading[] => {
    const [sight, ...others] = stopsIn(match.groups!.place!)
    return sight && others.length ? [{ ...headingOf(match), named: { kind: 'sight', sight } }] : []
  })
  // 还剩3天：… 还剩2天：… names no place.
  const others = [...text.matchAll(unknown)].map(headingOf).filter(({ place }, _, all) => !/[我们住玩待留共计行程前后的]/.test(place) && all.filter(other => other.place === place).length < 2)
  const all = [...groups, ...sharedIn(text), ...known, ...others].filter(({ days, start, end }, i, all) => days && !all.slice(0, i).some(other => other.start < end && other.end > start))
  return all.sort((a, b) => a.start - b.start)
}

/** 拉萨4天+林芝2天 is a headline, and the order of the trip. */
export const tellsStays = (title: string) => headingsIn(title, () => []).length > 1

/** Places that are named together, for the same time. */
function sharedIn(text: string): Heading[] {
  const { index = 0, 0: whole, groups } = text.match(each) ?? { 0: '' }
  const told = groups?.places ?? ''
  const cities = findNames(told, ['city', 'town'])
  const parts = [...told.matchAll(/[\u4E00-\u9FA5]{2,8}?(?=[^\u4E00-\u9FA5]|[和与]|$)/g)].map(({ index, 0: word }) => ({ word, start: index, end: index + word.length, named: findNames(word, ['city', 'town', 'sight'])[0]?.named ?? [] }))
  return (cities.length > 1 ? cities : parts).map(({ word, named, start, end }, i, { length }) =>
    ({ place: word, named: named[0], days: daysOf(groups!.days!), start: index + start, end: index + (i < length - 1 ? end : whole.length) }))
}

function holds(named: Named | undefined, sight: Sight): boolean {
  switch (named?.kind) {
    case 'city': return named.city.code === sight.city_code
    case 'region': return named.cities.some(({ code }) => code === sight.city_code)
    case 'town': return named.sights.includes(sight)
    case 'sight': return named.sight === sight
    default: return false
  }
}

/** Whether the other stays are parts of this one: 云南6天：昆明1天，大理3天. */
function isWhole({ named }: Heading, others: readonly Heading[]): boolean {
  return others.length > 1 && others.every(other => other.named && (
    (named?.kind === 'region' && 'city' in other.named && named.cities.includes(other.named.city))
    || (other.named.kind === 'town' && other.named.sights.some(sight => holds(named, sight)))
    || (other.named.kind === 'sight' && holds(named, other.named.sight))))
}

/** What a heading's brackets hold is told of its days. */
const unwrapped = (text: string) => text.replace(/^[\s:：，,、—-]*（((?:[^（）]|（[^（）]*）)*)）/, '$1\n').replace(/^[\s:：，,、）—-]+|[\s，,、；;→+—-]+$/g, '')

/** A trip that is told by its stays, each with its places, or all of them first and the places below; and what stands before them. */
export function staysIn(lines: readonly string[], stopsIn: (text: string) => Sight[]): { stays: Stay[], opening: string[], isBelow: boolean } | undefined {
  const text = lines.join('\n')
  if (inTurn.test(text))
    return undefined
  const all = headingsIn(text, stopsIn)
  const parts = all.slice(1)
  // 福州和泉州五天：福州三天，泉州两天
  const isSum = parts.some(({ place }) => place === all[0]!.place) && parts.reduce((sum, { days }) => sum + days, 0) === all[0]!.days
  const headings = all[0] && (isSum || isWhole(all[0], parts)) ? parts : all
  if (headings.length < 2)
    return undefined
  const opening = text.slice(0, headings[0]!.start).split('\n').filter(Boolean)
  const told = headings.map(({ end }, i) => text.slice(end, headings[i + 1]?.start))
  const stays = headings.map(({ place, days, start, end }): Stay => ({ place, days, lines: [text.slice(start, end).replace(/[（）]/g, '')] }))
  // What follows the last heading may speak of all of them: 福州2天，平潭1天。福州：三坊七巷；平潭：龙凤头.
  const places = headings.slice(0, -1).map(({ place }) => place).join('|')
  const [first, ...below] = told.at(-1)!.split(new RegExp(`[\\n。；;]|(?<=^[：:]|[，,])(?=${places}|${headings.at(-1)!.place})`))
  const isBelow = [...told.slice(0, -1), first!].every(text => !/\p{L}{3}/u.test(text)) && below.some(line => stopsIn(line).length)
  if (!isBelow) {
    stays.forEach(({ lines }, i) => lines.push(...unwrapped(told[i]!).split('\n').filter(Boolean)))
    return { stays, opening, isBelow }
  }
  let at = 0
  const stayOf = (text: string) => {
    const named = stays.findIndex(({ place }) => text.includes(place))
    return named >= 0 ? named : headings.findIndex(({ named }) => stopsIn(text).some(sight => holds(named, sight)))
  }
  for (const line of below) {
    const parts = splitOutside(line, /[、，；→\s]+/g)
    // 福州：三坊七巷、西湖 is all there.
    const isMixed = stays.filter(({ place }) => line.includes(place)).length !== 1 && new Set(parts.map(stayOf).filter(stay => stay >= 0)).size > 1
    for (const part of isMixed ? parts : [line]) {
      const found = stayOf(part)
      at = found < 0 ? at : found
      stays[at]!.lines.push(part)
    }
  }
  return { stays, opening, isBelow }
}
