import { readFileSync } from 'node:fs'
import { join } from 'node:path'

export interface Region { code: string, name: string, short: string, pinyin: string, letter: string, province: string, latitude: number, longitude: number }
export interface Sight {
  id: number
  name: string
  city_code: string
  district: string
  address: string
  latitude: number
  longitude: number
  label: string
  /** Yuan, 0 for free. */
  price: number
  /** A usual visit. */
  minutes: number
  open: string
  /** 1 to 100. */
  hot: number
  note: string
}
export interface Dish {
  id: number
  name: string
  city_code: string
  kind: '正餐' | '早餐' | '小吃' | '点心' | '特产'
  price: number
  note: string
  /** Such as 9-12, where it isn't to be had all year. */
  months: string
  /** Its shops alone have it: a temple, or the town that it is named after. */
  house: '' | 'x'
}
export interface Shop {
  id: number
  name: string
  city_code: string
  type: string
  district: string
  address: string
  latitude: number
  longitude: number
  /** Ids of the dishes that it sells. */
  dishes: string
  /** 1 Monday to 7 Sunday; empty where nobody is sure. */
  days: string
  hours: string
  note: string
}

const numbers = new Set(['id', 'latitude', 'longitude', 'price', 'minutes', 'hot', 'zone', 'metres', 'km', 'pierLatitude', 'pierLongitude'])

function read<Row>(table: string): Row[] {
  const file = join(import.meta.dirname, `../../seed/gazetteer/${table}.tsv`)
  const [head, ...lines] = readFileSync(file, 'utf8').trimEnd().split('\n').map(line => line.split('\t'))
  return lines.map(cells => Object.fromEntries(head!.map((column, i) => [column, numbers.has(column) ? Number(cells[i]) : cells[i] ?? ''])) as Row)
}

export const regions = read<Region>('regions')
export const districts = read<{ code: string, name: string, city_code: string }>('districts')
export const sights = read<Sight>('places')
/** Stations that trains call at, beside those among the places: people come and leave there, and nobody travels to see them. */
export const stations = read<Pick<Sight, 'name' | 'city_code' | 'district' | 'latitude' | 'longitude'> & {
  /** As tickets print it, without the word for a station. */
  pinyin: string
}>('stations')
export const dishes = read<Dish>('foods')
/** How places are best visited: at which time of the day, in which months, and what one should know before. */
export const habits = read<{
  city: string
  place: string
  best: '' | 'morning' | 'dusk' | 'evening'
  is: string
  /** Such as 11-2. */
  months: string
  /** Where it opens on some alone, from 1 for Monday. */
  days: string
  /** Above the sea, where the air is thin. */
  metres: number
  /** The place in which it lies, or whose ticket opens it. */
  within: string
  /** Where one gets off the boat, if not where one got on. */
  ends: string
  /** What every guide has on the same day. */
  with: string
  /** Such as 15:00-17:00, where what people come for isn't there all day. */
  hours: string
  /** Flowers, leaves and birds with their months there, such as 樱花:3-4 银杏:11-11. */
  colours: string
}>('habits')
/** What people call places that their full names don't hold: everywhere, once it's clear which city is meant, by what stands in them, and in wishes alone. */
export const nicknames = read<{ city: string, place: string, names: string, there: string, within: string, wished: string }>('nicknames')
/** Parts of the country, and what else cities are called. */
export const parts = read<{ name: string, cities: string }>('parts')
/** The rounds that people make through a part of the country, and where one stays on them, beside cities and their towns. */
export const rounds = read<{
  /** What the wish names, joined by a plus where it takes several. */
  names: string
  months: string
  by: '' | 'car'
  /** Bases in their order, each with its days; one without any is where the round begins or ends. */
  stays: string
}>('rounds')
/** Ways between two towns, either way, that are longer, shorter or of another kind than the map lets one think. */
export const links = read<{ from: string, to: string, by: '高铁' | '火车' | '大巴' | '包车', minutes: number }>('links')
/** No road leads there. */
export const islands = read<{ name: string, latitude: number, longitude: number, km: number, pier: string, pierLatitude: number, pierLongitude: number, minutes: number, price: number }>('islands')
export const bases = read<{
  name: string
  city: string
  place: string
  /** On top of a mountain, or on a far shore: only who wants to see the sun rise sleeps there. */
  for: '' | 'top' | 'dawn'
}>('bases')
/** Famous places without facts on record, by the nearest city that has some; its `own` lie in that city. */
export const strangers = read<{ city: string, names: string, own: string }>('strangers')
/** What the kinds of places are called in English, without the spaces. */
export const english = read<{ kind: string, words: string }>('english')
/** Words for the kinds of places that people take for each other. By those marked `alone` they speak of the only one that a city has. */
export const kinds = read<{ words: string, alone: '' | 'x' }>('kinds')
const words = new Map(read<{ kind: string, words: string }>('words').map(({ kind, words }) => [kind, words.split(' ')]))
/** Words that names can be taken for, or are a part of: see the tables' README. */
export const wordsFor = (kind: 'doubtful' | 'ordinary' | 'town' | 'people' | 'word' | 'everyday' | 'common' | 'ending') => words.get(kind)!
/** Airports here and abroad by their letters on tickets. */
export const airports = read<{
  code: string
  city: string
  name: string
  /** Its clock in winter, in hours from Greenwich. */
  zone: number
  /** Other names of the airport and its city. */
  also: string
}>('airports')
/** By the letters that their flight numbers begin with. */
export const airlines = read<{ code: string, name: string }>('airlines')
/** What people long for, by the cities that have it, the best first. */
export const wants = read<{
  words: string
  cities: string
  /** Such as 11-2, where it has its time. */
  months: string
  /** What answers it there, where it takes a place. */
  places: string
  /** What people name when they want something like it. */
  like: string
  /** What the kind, the name or the note of a place holds that answers it anywhere. */
  finds: string
  /** `x` for what any town has, whether a place for it stands on record or not. */
  everywhere: string
}>('wants')
export interface Feast {
  /** Of holidays alone. */
  name: string
  /** A pattern. */
  words: string
  /** Its month and day, or the first and the last one of its holidays, such as 10/1 and 10/7. */
  from: string
  to: string
  /** By the old calendar. */
  isLunar: '' | 'x'
}
/** Holidays, feasts and seasons by what people call them. */
export const feasts = read<Feast>('feasts')
export interface People {
  /** Relatives are told apart by name; of the other groups only the number is known. */
  group: 'mate' | 'elder' | 'relative' | 'child' | 'elders' | 'children' | 'adults' | 'friends' | 'party'
  /** Each of those whom a word names. */
  who: string
  words: string
}
/** Whom people travel with, by all the words for them. */
export const people = read<People>('people')
export const shops = read<Shop>('shops')
export const cityWords = read<{ city_code: string, names: string }>('tags')
export const cityIcons = read<{ id: number, name: string, image: string, path: string, needs: string }>('icons')
