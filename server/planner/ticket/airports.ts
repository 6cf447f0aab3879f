import { airports, regions } from '../../services/gazetteer/tables'

/** A town has no name of an airport where it has several, until one of them is told. */
export interface Place { town: string, name?: string }

/** Airports and towns by what tickets call them. */
const places = new Map<string, Place>()
/** Names that mean much else too: 白云T2 and 白云机场 are an airport, 白云 alone isn't. */
const parts = new Map<string, Place>()

const pinyins = new Map(regions.map(({ short, pinyin }) => [short, pinyin.toUpperCase()]))
const withoutKind = (word: string) => word.replace(/(?:国际)?机场$/, '')

function call(place: Place, words: string[], names = places): void {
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

const longestFirst = (words: Iterable<string>) => [...words].sort((a, b) => b.length - a.length).join('|')
const isChinese = (word: string) => /^[\u4E00-\u9FFF]/.test(word)

/** Ways to write an airport or its town, for a regular expression. */
export const airportWords = [
  `(?:${longestFirst([...places.keys()].filter(isChinese))})(?:(?:国际)?机场)?`,
  `(?<![A-Z])(?:${longestFirst([...places.keys()].filter(word => !isChinese(word)))})(?![A-Z])`,
  `(?:${longestFirst(parts.keys())})(?:(?:国际)?机场|(?=\\s?T\\d))`,
]

/** What such a word means; an airport that isn't known here is taken by its word. */
export const readAirport = (word: string): Place => places.get(withoutKind(word)) ?? parts.get(withoutKind(word)) ?? { town: word, name: word }

const zones = new Map(airports.map(({ name, zone }) => [name, zone]))

/** How many minutes later it is by the clock of one airport than by another's. */
export const aheadOf = (from = '', to = '') => ((zones.get(to) ?? 8) - (zones.get(from) ?? 8)) * 60
