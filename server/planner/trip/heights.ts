import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { heightOf } from '../../services/weather'
import { metresOf } from '../days/habits'
import { mostMetres } from '../wish/needs'
import { plainName } from './texts'

/** From here on, people feel it, and whoever fears it some way below. */
export const THIN = 3000
const FEARED = 2400

const metresAt = (sight: Sight) => metresOf.get(sight) ?? 0

/** Metres above the sea, of the towns and of all that is seen. */
export const highest = (areas: readonly Area[], seen: readonly Sight[]) => Math.max(...areas.map(({ city }) => heightOf(city) * 1000), ...seen.map(metresAt))

/** Where a road crosses the mountains. */
const passes = [...metresOf.keys()].filter(({ name, label, note }) => /[垭山]口|岭$/.test(name) || (label === '观景' && /翻山|翻过/.test(note)))
/** Of the way straight on, and as far as one goes by road. */
const WINDING = 1.1
const BY_ROAD = 350_000

/** The passes between each place and the next, whether one stops there or not. */
function passesOn(legs: readonly Leg[], seen: readonly Sight[]): Sight[] {
  const places = [legs[0]?.from?.lodging, ...seen, legs.at(-1)?.to?.lodging].flatMap(place => place ?? [])
  return places.slice(1).flatMap((to, i) => {
    const from = places[i]!
    const metres = distance(from, to)
    return metres < BY_ROAD ? passes.filter(pass => distance(from, pass) + distance(pass, to) < metres * WINDING) : []
  })
}

/** From here on, nobody sleeps who can't bear thin air. */
const SLEEPLESS = 4000
export const isTooHigh = (lodging: Sight, { needs }: Wish) => metresAt(lodging) >= SLEEPLESS && mostMetres(needs) < Infinity

/** Thin air, and what to do about it: by the highest point of the way. */
export function heightText({ needs }: Wish, legs: readonly Leg[], seen: readonly Sight[]): string[] {
  const [{ area }] = legs as [Leg]
  const beds = legs.map(({ area }) => area.lodging)
  const [top] = [...seen, ...beds, ...passesOn(legs, seen)].sort((a, b) => metresAt(b) - metresAt(a))
  const atNight = highest(legs.map(leg => leg.area), beds)
  const metres = Math.max(atNight, metresAt(top!))
  const most = mostMetres(needs)
  const isAfraid = most < Infinity
  if (metres < (isAfraid ? FEARED : THIN))
    return []
  const where = metresAt(top!) === metres ? `（${plainName(top!)}）` : ''
  const said = `最高到海拔${Math.round(metres)}米左右${where}${metres > most ? '，可能比身体受得了的高，出发前先问医生' : ''}`
  if (atNight <= FEARED && metres > atNight)
    return [`${said}，当天就下来：在上面慢慢走，带上氧气`]
  const gently = !isAfraid ? '' : legs.length > 1 && metresAt(area.lodging) < THIN ? `，先在${area.name}住下适应` : '，来的路上先在低处住一晚'
  return [`${said}：头两天慢慢走、别洗热水澡，备好氧气${gently}`]
}
