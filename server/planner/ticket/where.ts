import type { Age } from './changes'
import type { Place } from './names'
import { airport, readAirport } from './airports'
import { newest } from './changes'
import { nameStart, readStation, station } from './stations'

interface Spot extends Place { at: number, end: number, side?: 'from' | 'to', age: Age }

/** What tells whether a journey begins or ends at a place, or only passes it. */
const sides: { example: string, side: 'from' | 'to' | 'by', before?: RegExp, after?: RegExp }[] = [
  { example: '经停武汉, 武汉中转, 因武汉雷雨', side: 'by', before: /(?:经停?|中转|转机|途经|停留|因为?|受|由于)站?[: ]*$/, after: /^站?(?:机场)?[ (]*(?:经停|中转|转机|停留)(?![\u4E00-\u9FFF])/ },
  { example: '开往昆明南, 昆明飞西双版纳, TO PEK', side: 'to', before: /(?:[到至往去回]|(?<!起)飞|[到抵]达|降落|落地|目的地|(?<![A-Z])TO|DEST|ARR)(?:站|城市|机场)?[: ]*$/, after: /^站?方向|^站?(?:\s?T\d)?(?:接[机站]|降落|落地)/ },
  { example: '从广州出发, FROM SHA', side: 'from', before: /(?:[从由自]|(?<!\d{2}分? ?)(?:出发|始发|起飞)|(?<![A-Z])FROM|DEP)(?:站|地|城市|机场)?[: ]*$/, after: /^站?(?:\s?T\d)?(?:起飞|出发|始发)/ },
]

const besidePlaces = /(?<![A-Z])(?:[A-Z]{3}|T\d[A-Z]?)(?![A-Z\d])|\d{1,2}:\d\d|[()]/g
const link = /^\s*(?:(?:[-–—~→>➜⟶➡✈至到飞往]\uFE0F?)+|TO)\s*$/

/** What joins the two ends of a journey, terminals, codes and times aside: 海口美兰T2 08:00 → 福州长乐. */
const isLink = (between: string) => between.length < 40 && link.test(between.replace(besidePlaces, ''))

/** 我到高铁站 and 请留意车站 are no names. */
const isSentence = /[我你他她了到在去的是请]|[车本进出各该]站$/

function spotsIn(text: string, isFlight: boolean, ageAt: (at: number) => Age): Spot[] {
  let used = 0
  return [...text.matchAll(isFlight ? airport : station)].flatMap(({ 0: found, index: start }): Spot[] => {
    const skipped = isFlight ? 0 : nameStart(found)
    const [word, index] = [found.slice(skipped), start + skipped]
    // 虹桥出发 洛阳龙门13:40到: a word that was used for one place says nothing of the next.
    const before = text.slice(used, index)
    const after = text.slice(index + word.length)
    const side = sides.find(side => side.before?.test(before) || side.after?.test(after))?.side
    used = index + word.length + (sides.map(({ after: words }) => after.match(words ?? /$^/)?.[0].length ?? 0).find(Boolean) ?? 0)
    const place = (isFlight ? readAirport : readStation)(word)
    if (side === 'by' || (!place.isKnown && isSentence.test(word)))
      return []
    return [{ ...place, side, at: index, end: index + word.length, age: ageAt(index) }]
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
    else
      Object.assign(known, { side: known.side ?? spot.side }, (isFlight ? !known.name : spot.name!.length > known.name!.length) && { name: spot.name })
  }
  return places
}

/** Two places that are joined are the ends, whatever else is said of them; first those on the line of the number. */
function joinEnds(spots: Spot[], text: string, number: number): Spot[] {
  const joined = spots.filter((spot, i) => i && isLink(text.slice(spots[i - 1]!.end, spot.at)))
  const to = joined.find(({ at }) => !text.slice(Math.min(at, number), Math.max(at, number)).includes('\n')) ?? joined[0]
  return to ? spots.map((spot, i) => ({ ...spot, side: spot === to ? 'to' : spots[i + 1] === to ? 'from' : undefined })) : spots
}

function endsOf(places: Spot[]): [from?: Spot, to?: Spot] {
  const from = places.find(({ side }) => side === 'from') ?? places.find(({ side }) => !side)
  const to = places.find(({ side }) => side === 'to') ?? places.find(place => !place.side && place !== from && place.at > from!.at)
  return [from, to]
}

/** From where to where a ticket leads. */
export function readWhere(text: string, { isFlight, at }: { isFlight: boolean, at: number }, ageAt: (at: number) => Age): [from?: string, to?: string] {
  const all = spotsIn(text, isFlight, ageAt)
  // 小李 10:23 only looks like a station.
  const known = all.filter(({ isKnown }) => isKnown)
  const spots = joinEnds(distinct(known, isFlight).length > 1 ? known : all, text, at)
  const now = distinct(newest(spots), isFlight)
  if (now.length > 1)
    return endsOf(now).map(end => end?.name) as [string?, string?]
  const [from, to] = endsOf(distinct(spots, isFlight))
  // A change may tell one end alone.
  const [changed] = now
  const isEnd = changed && (changed.side === 'to' || changed.town === to?.town)
  return isEnd ? [from?.name, changed.name ?? to?.name] : [changed?.name ?? from?.name, to?.name]
}
