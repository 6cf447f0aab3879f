/*
 * Builds the values that a trip is written with. `guide` binds a city and answers functions that
 * look up its places and dishes by name, so a trip needs just names, times and remarks; a misspelt
 * place or dish throws at once. `day` gathers the entries of a day and puts ways between distant
 * places, for which `way` and `leg` reckon times and prices. Nothing here touches the database:
 * the trips are turned into rows by the seeding.
 */
import type { CopyGroup, FoodEntry, ItemValue, LocationValue, PlaceData, ShowStatus, TrafficLeg, TrafficValue } from '@contract/records/plan'
import type { Point } from '@contract/records/point'
import type { Sight } from '../services/gazetteer/tables'
import { blankFood, blankLeg, blankValue, newSubItem } from '@contract/records/plan'
import { distance } from '@contract/records/point'
import { pictures } from '../pictures/urls'
import { cityOf, resolveCity } from '../services/gazetteer/cities'
import { dishes, sights } from '../services/gazetteer/tables'
import { distanceText } from '../services/geometry'
import { trafficLabels } from '../services/labels'
import { durationText, reckonRoute } from '../services/routes'

/** A plan of the first start, told the way its author would: the facts are looked up. */
export interface Trip {
  by: string
  /**
   * Also the key by which cards, copies, marks and talk find the plan, so no two trips may share
   * it.
   */
  name: string
  note: string
  days: TripDay[]
  /** The place on the cover; else the first one of the plan. */
  cover?: string
  /**
   * Left out, it counts as 'all' when readers are drawn.
   */
  show?: ShowStatus
  pass?: string
  copy?: CopyGroup
  copyPrice?: string
  /** Yuan a head. */
  price?: string
  /** Days from the first start to the first day. */
  startsIn?: number
  /** How many days ago it was written. */
  age: number
  recommended?: boolean
  /**
   * Nicknames of friends, who become members and may read the plan whatever `show` says.
   */
  with?: string[]
}

interface TripDay { name: string, entries: Entry[] }
export interface Entry { value: ItemValue, links: ItemValue[] }

/**
 * An entry is told from a bare value by having `links`, and these are dropped here.
 */
const valueOf = (entry: Entry | ItemValue) => 'links' in entry ? entry.value : entry
const pointOf = (place: LocationValue) => ({ latitude: Number(place.latitude), longitude: Number(place.longitude) })

/** A day's entries; ways too long to stroll are put between its places. */
export function day(name: string, ...entries: (Entry | ItemValue)[]): TripDay {
  const whole = entries.map(entry => 'links' in entry ? entry : { value: entry, links: [] })
  // The place from which the next one is measured. Texts and the like leave it alone: place, text
  // and a place 2 km on become place, text, way, place.
  let last: LocationValue | undefined
  const withWays = whole.flatMap((entry) => {
    const { value } = entry
    // A journey written by hand already covers the gap, so measuring starts anew at the next
    // place.
    if (value.type === 'traffic')
      last = undefined
    if (value.type !== 'location')
      return [entry]
    const before = last
    last = value
    return before && distance(pointOf(before), pointOf(value)) > 1500 ? [{ value: way(before, value), links: [] }, entry] : [entry]
  })
  return { name, entries: withWays }
}

/** The words for one city: its places and dishes by name. */
export function guide(cityName: string) {
  const city = resolveCity(cityName)!

  const sight = (name: string) => {
    const found = sights.find(row => row.city_code === city.code && row.name === name)
    if (!found)
      throw new Error(`${cityName} has no place ${name}`)
    return found
  }

  /** A place at a time of the day, with what belongs to it linked below. */
  const stop = (time: string, name: string, note = '', ...links: (Entry | ItemValue)[]): Entry => {
    const found = sight(name)
    const startTime = clock(time)
    // Times are seconds of the day: '09:30' with 90 minutes runs from 34200 to 39600. The end is
    // held at 86340, which is 23:59, so a stop at 22:30 with 120 minutes doesn't run past
    // midnight.
    const value: LocationValue = {
      ...blankValue('location'),
      name,
      note,
      img: pictures.place(found.id),
      upType: 'web',
      latitude: found.latitude,
      longitude: found.longitude,
      data: placeData(found),
      label: found.label,
      startTime,
      endTime: Math.min(startTime + found.minutes * 60, 86340),
      price: found.price || '',
      locationId: found.id,
    }
    // Links go one level deep: a stop that is linked keeps its value and loses its own links.
    return { value, links: links.map(valueOf) }
  }

  /** Dishes by name, or with a remark of one's own. */
  const eat = (title: string, ...names: (string | [name: string, note: string])[]): ItemValue => ({
    ...blankValue('delicacy'),
    title,
    list: names.map((given): FoodEntry => {
      // A bare name leaves `note` undefined, and the dish's own note steps in; an empty remark
      // counts as given and stays empty.
      const [name, note] = typeof given === 'string' ? [given] : given
      const dish = dishes.find(row => row.city_code === city.code && row.name === name)
      if (!dish)
        throw new Error(`${cityName} has no dish ${name}`)
      return { ...blankFood(), name, note: note ?? dish.note, price: dish.price, img: pictures.food(dish.id), upType: 'web', foodInfo: { id: dish.id, cityCode: city.code } }
    }),
  })

  // `go` makes two stops at 00:00 merely to get places that `way` can read; their times aren't
  // used.
  return {
    stop,
    eat,
    weather: (): ItemValue => ({ ...blankValue('weather'), province: city.province, city: city.name, name: city.name }),
    photo: (name: string): ItemValue => ({ ...blankValue('bigImg'), list: [pictures.place(sight(name).id)] }),
    photos: (...names: string[]): ItemValue => ({ ...blankValue('smallImg'), list: names.map(name => pictures.place(sight(name).id)) }),
    /** A journey with the ways to choose from, such as 地铁. */
    go: (from: string, to: string, note: string, ...kinds: string[]): ItemValue => ({ ...way(stop('00:00', from).value as LocationValue, stop('00:00', to).value as LocationValue, ...kinds), note }),
  }
}

export const say = (value: string): ItemValue => ({ ...blankValue('text'), value })
export const tip = (value: string): ItemValue => ({ ...blankValue('text'), value, background: 'rgba(254,249,229,1)', color: 'rgba(159,145,86,1)' })
export const heading = (title: string, note = ''): ItemValue => ({ ...blankValue('partition'), title, note })
export const todo = (title: string, ...names: string[]): ItemValue => ({ ...blankValue('inventory'), title, list: names.map(name => ({ name, isOk: false })) })
/**
 * The labels are keys of an object, so a label can stand just once in a list.
 */
export const costs = (title: string, prices: Record<string, number>): ItemValue => ({ ...blankValue('simulatedExpenses'), title, list: Object.entries(prices).map(([name, price]) => ({ name, price })) })

/** The moving pictures that come with the app. */
export const filmAddress = (name: 'sea' | 'lake' | 'harbour' | 'old-town') => `/static/films/${name}.mp4`
export const film = (name: Parameters<typeof filmAddress>[0]): ItemValue => ({ ...blankValue('video'), list: [filmAddress(name)] })
/** Another plan of the first start, by its name; its card is filled in when all of them are stored. */
export const card = (name: string): ItemValue => ({ ...blankValue('plan'), value: { name } })
/** Things that belong together, as tiles. */
export function group(title: string, ...entries: (Entry | ItemValue)[]): ItemValue {
  return {
    ...blankValue('type'),
    title,
    list: entries.map(entry => newSubItem(valueOf(entry))),
  }
}

/**
 * Answers seconds since midnight. A missing part counts as 0, so '9' gives 32400.
 */
function clock(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 3600 + minutes * 60
}

function placeData(sight: Sight): PlaceData {
  const city = cityOf(sight.city_code)
  return { latitude: sight.latitude, longitude: sight.longitude, name: sight.name, address: sight.address, province: city.province, city: city.name, district: sight.district }
}

/**
 * 2000 metres are walked, 4000 go by bus or car, 12,000 by metro or car. Without a metro route, or
 * from 20,000 metres on, the car is left alone.
 */
function usualWays(from: Point, to: Point): string[] {
  const metres = distance(from, to)
  if (metres < 2500)
    return ['步行']
  if (metres < 6000)
    return ['公交', '驾车']
  return metres < 20_000 && reckonRoute(from, to, 'subway') ? ['地铁', '驾车'] : ['驾车']
}

/**
 * Kinds that are given replace the usual ones altogether; the two aren't mixed.
 */
function way(from: LocationValue, to: LocationValue, ...kinds: string[]): TrafficValue {
  const usual = usualWays(pointOf(from), pointOf(to))
  return {
    ...blankValue('traffic'),
    start: from.name,
    startLatitude: from.latitude,
    startLongitude: from.longitude,
    startData: from.data,
    end: to.name,
    endLatitude: to.latitude,
    endLongitude: to.longitude,
    endData: to.data,
    list: (kinds.length ? kinds : usual).map(kind => leg(from, to, kind)),
  }
}

function leg(from: LocationValue, to: LocationValue, kind: string): TrafficLeg {
  // `kind` has to be the name of one of the labels, or reading its code fails.
  const label = trafficLabels.find(({ name }) => name === kind)!
  const route = label.code ? reckonRoute(pointOf(from), pointOf(to), label.code) : undefined
  // A label without a code, or a route that can't be reckoned, still gives a leg to choose: it has
  // its name and label, and the rest stays blank.
  if (!route)
    return { ...blankLeg(), name: kind, data: label }
  const { minutes, metres, price, steps } = route
  // `timePosition` holds days, hours and minutes: 1530 minutes give [1, 1, 30], and 91800 as
  // `timeSecond`. A price of 0 becomes an empty text, and `step_line` is set just when the route
  // brings `steps`.
  return {
    ...blankLeg(),
    name: kind,
    code: label.code,
    data: label,
    time: durationText(minutes),
    timeSecond: minutes * 60,
    timePosition: [Math.floor(minutes / 1440), Math.floor(minutes % 1440 / 60), minutes % 60],
    price: price || '',
    distance: metres,
    distanceStr: distanceText(metres),
    ...steps && { step_line: steps.map(step => ({ ...step, vehicle: step.vehicle ?? '' })) },
  }
}
