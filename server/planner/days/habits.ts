import type { Point } from '@contract/records/point'
import type { Sight } from '../../services/gazetteer/tables'
import { findSight } from '../../services/gazetteer/cities'
import { habits, sights } from '../../services/gazetteer/tables'
import { islandOf } from '../../services/islands'

export { findSight }

const find = (city: string, name: string) => name ? findSight(city, name) : undefined
const known = habits.map(({ city, place, within, with: partner, ends, is, ...habit }) => ({ ...habit, is: is.split(' '), sight: findSight(city, place), whole: find(city, within), partner: find(city, partner), end: find(city, ends) }))

const bestAt = (time: string) => new Set(known.flatMap(({ best, sight }) => best === time ? [sight] : []))
const all = (kind: string) => new Set(known.flatMap(({ is, sight }) => is.includes(kind) ? [sight] : []))

/** Streets and old towns: without doors, open late, and nobody gets tired there. */
export const isStroll = ({ label }: Pick<Sight, 'label'>) => label === '街区' || label === '古镇'

/** At their best once the lamps are lit. */
export const evenings = bestAt('evening')
/** Worth being there as the sun goes down. */
export const dusks = bestAt('dusk')
/** The first thing to do in the morning: cooler, emptier, livelier or better lit. */
export const mornings = bestAt('morning')
/** A meal is part of the visit. */
export const kitchens = all('meals')
/** Steep, long or high: not for small children and old knees. */
export const climbs = all('climb')
/** Not high, but nothing but steps. */
export const stairs = all('stairs')
/** Steep, but a bus or a cable car goes up: a small child gets there. */
export const lifts = all('lift')
export const isSteep = (sight: Sight) => climbs.has(sight) || stairs.has(sight)
/** Only one's own legs lead up there. */
export const isClimbed = (sight: Sight) => isSteep(sight) && !lifts.has(sight)
/** Cool at noon: a temple on a mountain isn't, nor is a zoo. */
export const cool = new Set(sights.filter(({ label, name, note }) => label === '博物馆' || (label === '寺庙' && !/山/.test(name)) || (label === '乐园' && /海洋馆|海底|水族|极地|室内/.test(name + note))))
/** Glass floors, cable cars and looks from the edge. */
export const heights = all('heights')
/** Tickets of a day's price for a day's fun: for whoever asks for it, and for families. */
export const funfairs = all('fair')
/** Where people stay, for cities whose middle isn't it. */
export const lodgings = all('lodging')
/** Only a boat leads there. */
export const islands = new Set([...sights.filter(islandOf), ...all('island')])

/** People stand there before the sun rises. */
export const dawns = all('dawn')

/** Boats that lead from one town to the next, by where they end. */
export const ends = new Map<Point, Sight>(known.flatMap(({ end, sight }) => end ? [[sight, end]] : []))

/** Above the sea, for places where the air is thin. */
export const metresOf = new Map(known.flatMap(({ metres, sight }) => metres ? [[sight, metres]] : []))

/** When there is what people come for, within the hours that the place is open. */
export const showHours = new Map(known.flatMap(({ hours, sight }) => hours ? [[sight, hours]] : []))

/** Out of season there is little to see, but nobody shuts the gate. */
const alwaysOpen = all('open')

const seasons = new Map(known.flatMap(({ months, sight }) => months ? [[sight, months.split('-').map(Number) as [number, number]]] : []))

/** For places that open on some days of the week alone: the others, from Sunday. */
export const closedDays = new Map(known.flatMap(({ days, sight }) => days ? [[sight, [0, 1, 2, 3, 4, 5, 6].filter(day => !days.includes(String(day || 7)))]] : []))

/** Winter goes from 12 to 2. */
export const isWithin = ([from, to]: readonly [number, number], month: number) => from <= to ? month >= from && month <= to : month >= from || month <= to

/** Some places are closed, or nothing to see, for a part of the year; whoever longs for these goes all the same. */
export function isInSeason(sight: Sight, month: number, isLonged = false): boolean {
  return (isLonged && alwaysOpen.has(sight)) || isWithin(seasons.get(sight) ?? [1, 12], month)
}

/** Flowers, leaves and birds that people come for, with their months there: cherries are earlier in the south. */
export const coloursOf = new Map(known.filter(({ colours }) => colours).map(({ colours, sight }) => [sight, colours.split(' ').map((colour) => {
  const [word = '', months = ''] = colour.split(':')
  return { word, months: months.split('-').map(Number) as [number, number] }
})]))

const partners = new Map(known.flatMap(({ sight, partner }) => partner ? [[sight, partner]] : []))

/** Every guide has them on one day. */
export const arePartners = (one: Sight, other: Sight) => partners.get(one) === other || partners.get(other) === one

const gates = all('gate')
function partsBy(isGate: boolean): Map<Sight, Sight[]> {
  const wholes = new Set(known.flatMap(({ whole }) => whole && gates.has(whole) === isGate ? [whole] : []))
  return new Map([...wholes].map(whole => [whole, known.flatMap(part => part.whole === whole ? [part.sight] : [])]))
}

/** It is seen with the whole. */
export const partsOf = partsBy(false)

const wholeOf = new Map([...partsOf].flatMap(([whole, inside]) => inside.map(part => [part, whole] as const)))

/** Where the sight is seen: the island for the rock on it. */
export const seenWith = (sight: Sight) => wholeOf.get(sight) ?? sight

/** A ticket that opens several places, each a visit of its own; there is nothing else at its gate. */
export const parks = partsBy(true)
