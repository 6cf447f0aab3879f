import type { Place } from './names'
import { airports, regions } from '../../services/gazetteer/tables'
import { joined, spaced } from './latin'
import { anyOf, beginning, noPlace } from './names'

/** Airports and towns by what tickets call them. */
const places = new Map<string, Omit<Place, 'isKnown'>>()
/** Names that mean much else too: 白云T2 and 白云机场 are an airport, 白云 alone isn't. */
const parts = new Map<string, Omit<Place, 'isKnown'>>()

const pinyins = new Map(regions.map(({ short, pinyin }) => [short, pinyin.toUpperCase()]))
const withoutKind = (word: string) => word.replace(/(?:国际)?机场$/, '')

function call(place: Omit<Place, 'isKnown'>, words: string[], names = places): void {
  for (const word of words.filter(word => word && !names.has(word)))
    names.set(word, place)
}

for (const { code, city, name, also } of airports) {
  const beside = airports.filter(other => other.city === city && other.code !== code)
  const own = withoutKind(name).replace(city, '')
  const words = also.split(' ')
  const ofTown = words.filter(word => beside.every(other => other.also.split(' ').includes(word)))
  call({ town: city, name }, [withoutKind(name), code, ...words.filter(word => !ofTown.includes(word)), beside.length ? own : ''])
  call({ town: city, name }, [own], parts)
  call(beside.length ? { town: city } : { town: city, name }, [city, pinyins.get(city) ?? '', ...ofTown])
}

const isChinese = (word: string) => /^[\u4E00-\u9FFF]/.test(word)

/** Airports and their towns as tickets write them. */
export const airport = new RegExp([
  `${anyOf([...places.keys()].filter(isChinese))}(?:(?:国际)?机场)?${noPlace}`,
  `(?<![A-Z])${anyOf([...places.keys()].filter(word => !isChinese(word)).map(word => word.length > 3 ? spaced(word) : word))}(?![A-Z])`,
  `${anyOf(parts.keys())}(?:(?:国际)?机场|(?=\\s?T\\d))`,
  `${beginning}[\\u4E00-\\u9FFF]{2,8}?(?:国际)?机场`,
].join('|'), 'g')

/** What such a word means; an airport that isn't on record is taken by its word. */
export function readAirport(word: string): Place {
  const name = withoutKind(isChinese(word) ? word : joined(word))
  const place = places.get(name) ?? parts.get(name)
  return place ? { ...place, isKnown: true } : { town: word, name: word, isKnown: false }
}

/** By its letters. */
export const isAirport = (code: string) => airports.some(airport => airport.code === code)

const zones = new Map(airports.map(({ name, zone }) => [name, zone]))

/** How many minutes later it is by the clock of one airport than by another's. */
export const aheadOf = (from = '', to = '') => ((zones.get(to) ?? 8) - (zones.get(from) ?? 8)) * 60
