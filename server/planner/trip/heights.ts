import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { heightOf } from '../../services/weather'
import { metresOf } from '../days/habits'
import { fearsHeights } from '../wish/needs'

/** From here on, people feel it, and whoever fears it some way below. */
export const THIN = 3000
const FEARED = 2400

const metresAt = (sight: Sight) => metresOf.get(sight) ?? 0

/** Metres above the sea, of the towns and of all that is seen. */
export const highest = (areas: readonly Area[], seen: readonly Sight[]) => Math.max(...areas.map(({ city }) => heightOf(city) * 1000), ...seen.map(metresAt))

/** Whoever fears the heights and has the choice begins where it is lower, and has a whole day at the end for what he came for. */
export function fromBelow(legs: readonly Leg[], { text, from, aims }: Wish): readonly Leg[] {
  // A round has its direction.
  const isFree = !from && aims.every(({ on }) => on === undefined) && !legs.some(({ from, to }) => from ?? to)
  if (!isFree || !fearsHeights.test(text) || metresAt(legs[0]!.area.lodging) <= metresAt(legs.at(-1)!.area.lodging))
    return legs
  const [last, ...others] = legs as [Leg, ...Leg[]]
  const longest = others.reduce((best, leg) => leg.days > best.days ? leg : best)
  const isShort = last.days < 3 && longest.days > 1
  return [...others.map(leg => leg === longest && isShort ? { ...leg, days: leg.days - 1 } : leg).reverse(), { ...last, days: last.days + Number(isShort) }]
}

/** Thin air, and what to do about it. */
export function heightText({ text }: Wish, legs: readonly Leg[], seen: readonly Sight[]): string[] {
  const [{ area }] = legs as [Leg]
  const metres = highest(legs.map(leg => leg.area), seen)
  const isAfraid = fearsHeights.test(text)
  if (metres < (isAfraid ? FEARED : THIN))
    return []
  const gently = !isAfraid ? '' : legs.length > 1 && metresAt(area.lodging) < THIN ? `，先在${area.name}住下适应` : '，来的路上先在低处住一晚'
  return [`最高到海拔${metres}米左右：头两天慢慢走、别洗热水澡，备好氧气${gently}`]
}
