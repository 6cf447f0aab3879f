import { cityOf, shortName } from '../../services/gazetteer/cities'
import { districts, regions, sights } from '../../services/gazetteer/tables'
import { airportCodes } from './carriers'

const longestFirst = (words: Iterable<string>) => [...new Set(words)].filter(word => word.length > 1).sort((a, b) => b.length - a.length)

/** Airports by everything that tickets call them. */
const airports = new Map<string, string>()
for (const { name, city_code } of sights.filter(({ label }) => label === '机场')) {
  const city = shortName(cityOf(city_code))
  const own = name.replace(city, '').replace(/(?:国际)?机场$/, '')
  const isOnly = sights.filter(other => other.label === '机场' && other.city_code === city_code).length === 1
  for (const word of [name, city + own, ...own ? [`${own}国际机场`, `${own}机场`] : [], ...isOnly ? [city, `${city}机场`] : []])
    airports.set(word, name)
}
for (const [code, name] of Object.entries(airportCodes))
  airports.set(code, name!)

/** Towns that stations are named by. */
const towns = longestFirst([...regions.map(({ short }) => short), ...districts.map(({ name }) => name.replace(/[市县]$/, ''))])
const stations = longestFirst(sights.filter(({ label }) => label === '车站').map(({ name }) => name.replace(/站$/, '')))

const anyAirport = new RegExp(`${longestFirst(airports.keys()).join('|')}|[\\u4E00-\\u9FFF]{2,6}?(?:国际)?机场`, 'g')
/** What follows a town may be its side, or a quarter before the word 站; a company or an office is no station. */
const anyStation = new RegExp(`(?:${stations.join('|')}|(?:${towns.join('|')})(?:[东西南北]|[\\u4E00-\\u9FFF]{2,3}(?=站))?)站?(?![市省局]|航空|铁路|公安|客运|银行|旅)|(?<=^|[^\\u4E00-\\u9FFF]|[号次自从由至到往]|[到抵]达)(?![号次自从由至到往]|(?<=[到抵])达)[\\u4E00-\\u9FFF]{2,4}站`, 'gm')
const noStation = /[到进出车始终发点检票]站$/

/** The first two different places of a ticket: from where, and to where. */
export function readEnds(text: string, isFlight: boolean): [from?: string, to?: string] {
  const named = [...text.matchAll(isFlight ? anyAirport : anyStation)].map(([word]) => word).filter(word => !noStation.test(word))
  const names = new Set(named.map(word => isFlight ? airports.get(word) ?? word : word.endsWith('站') ? word : `${word}站`))
  return [...names].slice(0, 2) as [string?, string?]
}
