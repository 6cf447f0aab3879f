import { sights, stations } from '../../services/gazetteer/tables'
import { sound } from '../names/latin'

/** Names in Latin letters are written with blanks and without: HONG KONG, XI'AN. */
export const spaced = (word: string) => [...word].join('[ \']?')
export const joined = (word: string) => word.replace(/[ ']/g, '')

const sides: Record<string, [pinyin: string, english: string]> = { 东: ['DONG', 'EAST'], 西: ['XI', 'WEST'], 南: ['NAN', 'SOUTH'], 北: ['BEI', 'NORTH'] }

/** Towns that English doesn't spell as they are spoken in Chinese. */
const english: Record<string, string> = { HAERBIN: 'HARBIN', HUHEHAOTE: 'HOHHOT', WULUMUQI: 'URUMQI', LASA: 'LHASA', LULIANG: 'LVLIANG', KASHEN: 'KASHI', XIANGGANGXIJIULONG: 'HONGKONGWESTKOWLOON' }
const inEnglish = (word: string) => word.replace(new RegExp(`^(?:${Object.keys(english).join('|')})`), town => english[town]!)

/** BEIJINGNAN is BEIJINGSOUTH in English. */
function wordsFor(name: string, pinyin: string): string[] {
  const word = joined(pinyin).toUpperCase()
  const [side, direction] = sides[name.at(-1)!] ?? []
  const words = side && word.endsWith(side) ? [word, word.slice(0, -side.length) + direction] : [word]
  return [...new Set([...words, ...words.map(inEnglish)])]
}

/** Stations by what tickets in English call them: 苏州 before 宿州, the best known of those that are spelt alike. */
export const latinStations = new Map<string, string>()
const bare = ({ name }: { name: string }) => name.replace(/站$/, '')
for (const station of [...stations, ...sights.filter(({ label }) => label === '车站').sort((a, b) => a.hot - b.hot)])
  wordsFor(bare(station), 'pinyin' in station ? station.pinyin : sound(bare(station))).forEach(word => latinStations.set(word, bare(station)))
