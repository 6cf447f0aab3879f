import type { Place } from './names'
import { districts, stations as others, regions, sights } from '../../services/gazetteer/tables'
import { joined, latinStations, spaced } from './latin'
import { anyOf, beginning, common, han, noPlace } from './names'

const withoutKind = (word: string) => word.replace(/站$/, '')

/** Towns that stations are named by. */
const towns = [...new Set([...regions.map(({ short }) => short), ...districts.map(({ name }) => name.replace(/[市县]$/, ''))])].filter(town => town.length > 1)
const townOf = (word: string) => towns.find(town => word.startsWith(town))
const stations = [...sights, ...others].filter(({ name }) => name.endsWith('站')).map(({ name }) => withoutKind(name))
/** 虹桥 for 上海虹桥; 朝阳 is a station itself, and no short name of 北京朝阳. */
const brief = new Map(stations.map(name => [name.slice(townOf(name)?.length), name] as const).filter(([own]) => own.length > 1 && !stations.includes(own) && !towns.includes(own)))

/** In 上海南京, 南 is no side of Shanghai. */
const side = `(?!${anyOf(towns.filter(town => /^[东西南北]/.test(town)))})[东西南北]`
const clock = '\\s?\\(?\\d{1,2}:\\d\\d'
/** What links the two ends: 虎门 → 潮汕. */
const link = '\\s?(?:-+>?|[—–→~]+)\\s?'

/** Stations as tickets write them, with and without the word. */
export const station = new RegExp([
  `${anyOf([...stations, ...towns, ...brief.keys()])}(?:${side}|(?!${common}|站)${han}{2,3}(?=站|${clock}))?站?${noPlace}`,
  `${beginning}${han}{2,5}站(?![里内外口台点])`,
  `${beginning}${han}{2,4}(?=${clock}|${link}${han}{2,4})`,
  `(?<=${han}(?:${clock}\\)?)?${link})(?!${common})${han}{2,4}`,
  `(?<![A-Z])${anyOf([...latinStations.keys()].map(spaced))}(?![A-Z])`,
].join('|'), 'g')

const ending = new RegExp(`${anyOf([...stations, ...brief.keys()])}站$`)

/** 开往厦门北站 and 点半虹桥站 have more than a name: where it begins. */
export const nameStart = (word: string) => readStation(word).isKnown ? 0 : word.match(ending)?.index ?? 0

/** A name that was read from a photo: the known one that it is, or from which alone it differs by a single letter. */
export function nearlyStation(word: string): string | undefined {
  const name = withoutKind(word)
  const near = stations.includes(name) ? [name] : stations.filter(other => other.length === name.length && [...other].filter((sign, at) => sign !== name[at]).length === 1)
  return near.length === 1 ? `${near[0]}站` : undefined
}

/** The station that such a word means. */
export function readStation(word: string): Place {
  const name = latinStations.get(joined(word)) ?? withoutKind(word)
  const full = brief.get(name) ?? name
  const town = townOf(full)
  return { town: town ?? full, name: `${full}站`, isKnown: !!town || stations.includes(full) }
}
