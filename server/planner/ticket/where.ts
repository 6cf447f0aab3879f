import type { Place } from './airports'
import type { Age } from './changes'
import { districts, regions, sights } from '../../services/gazetteer/tables'
import { airportWords, readAirport } from './airports'
import { newest } from './changes'

interface Spot extends Place { at: number, side?: 'from' | 'to', age: Age }

const longestFirst = (words: Iterable<string>) => [...new Set(words)].filter(word => word.length > 1).sort((a, b) => b.length - a.length)

/** Towns that stations are named by. */
const towns = longestFirst([...regions.map(({ short }) => short), ...districts.map(({ name }) => name.replace(/[市县]$/, ''))])
const stations = longestFirst(sights.filter(({ label }) => label === '车站').map(({ name }) => name.replace(/站$/, '')))

const han = '[\\u4E00-\\u9FFF]'
/** Words that stand beside stations, airports and times, and name no place. */
const common = '出发|到达|起飞|降落|抵达|前往|候[车机]|开车|发车|始发|终点|检票|预计|计划|实际|大[概约]|约|左右|时候|今|明|次日|当日|历时|全程|直达|[早晚]上?|[上中下]午|凌晨|周[一二三四五六日]|[一二]等|商务|无座|[硬软][座卧]|[到进出车本该各]站|[上下]一?站|[到本该各]机场'
/** In 上海南京, 南 is no side of Shanghai. */
const bySide = towns.filter(town => /^[东西南北]/.test(town))

/** A name that no table has begins behind one of these words, or where the Chinese text begins. */
const beginning = `(?:(?<=[次号自次从由至到往飞])|(?<=[到抵]达)|(?<!${han}))(?![号次自从由至到往]|(?<=[到抵])达|${common})`
/** What links the two ends: 虎门 → 潮汕. */
const link = '\\s?(?:-+>?|[—–→~]+)\\s?'
const clock = '\\s?\\(?\\d{1,2}:\\d\\d'
/** A company, an office or a clock is no place to leave from. */
const noPlace = '(?!航空|航司|铁路|公安|客运|银行|时间|旅|[市省局])'

const anyAirport = new RegExp([...airportWords.map(words => `${words}${noPlace}`), `${beginning}${han}{2,8}?(?:国际)?机场`].join('|'), 'g')
const anyStation = new RegExp([
  `(?:${longestFirst([...stations, ...towns]).join('|')})(?:(?!${bySide.join('|')})[东西南北]|(?!${common})${han}{2,3}(?=站|${clock}))?站?${noPlace}`,
  `${beginning}${han}{2,5}站(?![里内外口台点])`,
  `${beginning}${han}{2,4}(?=${clock}|${link}${han}{2,4})`,
  `(?<=${han}(?:${clock}\\)?)?${link})(?!${common})${han}{2,4}`,
].join('|'), 'g')

/** What tells whether a journey begins or ends at a place, or only passes it. */
const sides: { example: string, side: 'from' | 'to' | 'by', before?: RegExp, after?: RegExp }[] = [
  { example: '经停武汉, 武汉中转', side: 'by', before: /(?:经停?|中转|转机|途经|停留)站?[: ]*$/, after: /^站?(?:机场)?[ (]*(?:经停|中转|转机|停留)(?![\u4E00-\u9FFF])/ },
  { example: '开往昆明南, 昆明飞西双版纳, TO PEK', side: 'to', before: /(?:[到至飞往去回]|[到抵]达|降落|目的地|(?<![A-Z])TO|ARR)(?:站|城市|机场)?[: ]*$/ },
  { example: '从广州出发, FROM SHA', side: 'from', before: /(?:[从由自]|出发|始发|起飞|(?<![A-Z])FROM|DEP)(?:站|地|城市|机场)?[: ]*$/, after: /^站?(?:\s?T\d)?(?:起飞|出发|始发)/ },
]

function spotsIn(text: string, isFlight: boolean, ageAt: (at: number) => Age): Spot[] {
  return [...text.matchAll(isFlight ? anyAirport : anyStation)].flatMap(({ 0: word, index }): Spot[] => {
    const before = text.slice(0, index)
    const after = text.slice(index + word.length)
    const side = sides.find(side => side.before?.test(before) || side.after?.test(after))?.side
    if (side === 'by')
      return []
    const place = isFlight
      ? readAirport(word)
      : { town: towns.find(town => word.startsWith(town)) ?? word, name: word.endsWith('站') ? word : `${word}站` }
    return [{ ...place, side, at: index, age: ageAt(index) }]
  })
}

/** 北京 and 北京南站 are one place on a ticket, and so are a town and its airport. */
function isSame(one: Spot, other: Spot, isFlight: boolean): boolean {
  const [short, long] = [one.name ?? '', other.name ?? ''].map(name => name.replace(/站$/, '')).sort((a, b) => a.length - b.length)
  return isFlight ? one.town === other.town : long!.startsWith(short!)
}

/** Each place once, by the fullest name that it has. */
function distinct(spots: Spot[], isFlight: boolean): Spot[] {
  const places: Spot[] = []
  for (const spot of spots) {
    const known = places.find(place => isSame(place, spot, isFlight))
    if (!known)
      places.push({ ...spot })
    else if (isFlight ? !known.name : spot.name!.length > known.name!.length)
      known.name = spot.name
  }
  return places
}

function endsOf(places: Spot[]): [from?: Spot, to?: Spot] {
  const from = places.find(({ side }) => side === 'from') ?? places.find(({ side }) => !side)
  const to = places.find(({ side }) => side === 'to') ?? places.find(place => !place.side && place !== from && place.at > from!.at)
  return [from, to]
}

/** From where to where a ticket leads. */
export function readWhere(text: string, isFlight: boolean, ageAt: (at: number) => Age): [from?: string, to?: string] {
  const spots = spotsIn(text, isFlight, ageAt)
  const now = distinct(newest(spots), isFlight)
  if (now.length > 1)
    return endsOf(now).map(end => end?.name) as [string?, string?]
  const [from, to] = endsOf(distinct(spots, isFlight))
  // A change may tell one end alone.
  const [changed] = now
  const isEnd = changed && (changed.side === 'to' || changed.town === to?.town)
  return isEnd ? [from?.name, changed.name ?? to?.name] : [changed?.name ?? from?.name, to?.name]
}
