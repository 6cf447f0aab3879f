import { regions, sights, stations } from '../../services/gazetteer/tables'

/** Names in Latin letters are written with blanks and without: HONG KONG, XI'AN. */
export const spaced = (word: string) => [...word].join('[ \']?')
export const joined = (word: string) => word.replace(/[ ']/g, '')

const sides: Record<string, [pinyin: string, english: string]> = { 东: ['DONG', 'EAST'], 西: ['XI', 'WEST'], 南: ['NAN', 'SOUTH'], 北: ['BEI', 'NORTH'] }
const pinyins = new Map(regions.map(({ short, pinyin }) => [short, pinyin]))
const own: Record<string, string> = { 上海虹桥: 'shanghaihongqiao', 洛阳龙门: 'luoyanglongmen', 香港西九龙: 'hongkongwestkowloon' }

/** Towns that English doesn't spell as they are spoken in Chinese. */
const english: Record<string, string> = { HAERBIN: 'HARBIN', HUHEHAOTE: 'HOHHOT', WULUMUQI: 'URUMQI', LASA: 'LHASA' }
const inEnglish = (word: string) => word.replace(new RegExp(`^(?:${Object.keys(english).join('|')})`), town => english[town]!)

const bare = ({ name }: { name: string }) => name.replace(/站$/, '')

/** Stations among the places are a city's own, or lie on one of its sides. */
function pinyinOf(name: string): string {
  const town = pinyins.get(name) ?? pinyins.get(name.slice(0, -1))
  return own[name] ?? (pinyins.has(name) ? town : town && town + sides[name.at(-1)!]?.[0]) ?? ''
}

/** BEIJINGNAN is BEIJINGSOUTH in English. */
function wordsFor(name: string, pinyin: string): string[] {
  const word = joined(pinyin).toUpperCase()
  const [side, direction] = sides[name.at(-1)!] ?? []
  const words = side && word.endsWith(side) ? [word, word.slice(0, -side.length) + direction] : [word]
  return [...new Set([...words, ...words.map(inEnglish)])]
}

/** Stations by what tickets in English call them. Of two towns that are spelt alike, neither is meant for sure. */
export const latinStations = new Map<string, string>()

const spelt = stations.flatMap(station => wordsFor(bare(station), station.pinyin).map(word => [word, bare(station)] as const))
for (const [word, name] of spelt) {
  if (spelt.filter(([other]) => other === word).length === 1)
    latinStations.set(word, name)
}
for (const name of sights.filter(({ label }) => label === '车站').map(bare))
  wordsFor(name, pinyinOf(name)).filter(Boolean).forEach(word => latinStations.set(word, name))
