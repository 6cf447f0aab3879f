import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { at } from '../days/clock'
import { askedAreas, mustBeInReach } from './asked'
import { inBeds } from './beds'
import { Scales } from './legs'
import { inTowns } from './near'
import { bestKnown, widen } from './region'
import { roundFor, stretched } from './rounds'
import { isAsTold, staysIn, toldOn } from './told'

/** In one city. */
const MOST_DAYS = 10
/** Nobody plans a stay or a trip day by day for longer, and the time that this takes grows with the cube of it. */
const [LONGEST_STAY, LONGEST_TRIP] = [15, 120]
const noLonger = (legs: readonly Leg[]) => legs.map(leg => ({ ...leg, days: Math.min(leg.days, LONGEST_STAY) }))

/** Where the trip leads, for how many days each, and what became of the wish where it wasn't followed to the letter. Areas that were found for it stand beside those on record. */
export async function chooseRoute(wish: Wish, found: readonly Area[] = []): Promise<{ legs: Leg[], remarks: string[] }> {
  const { areas, pool: all, remarks } = askedAreas(wish, found)
  mustBeInReach(wish, areas)
  const pool = bestKnown(all, wish)
  const stays = staysIn(areas, wish)
  const scales = new Scales(wish, { stays: new Map(stays.flatMap(({ area, stay }) => stay ? [[area, stay] as const] : [])), on: toldOn(wish) })
  const days = Math.max(Math.min(wish.days ?? usualDays(areas, pool, wish), LONGEST_TRIP), areas.length)
  const legs = everybodysRound(areas, pool, days, scales) ?? await ownWay(stays.map(({ area }) => area), pool, days, scales)
  return { legs: inBeds(legs, scales), remarks }
}

function usualDays(areas: readonly Area[], pool: readonly Area[], { aims }: Wish): number {
  if (!areas.length)
    return Math.min(2 + pool.length, 6)
  const isOneSight = aims.length === 1 && aims[0]!.named.kind === 'sight'
  return areas.length > 1 ? areas.length * 2 : isOneSight ? 2 : 3
}

/** The round that people make there, if it leads him as he told. */
function everybodysRound(areas: readonly Area[], pool: readonly Area[], days: number, scales: Scales): Leg[] | undefined {
  // Who leaves by noon doesn't move on that morning.
  const last = (scales.wish.hours.leaves ?? Infinity) < at(15) ? 1 : 0
  const round = roundThrough(areas, pool, days - last, scales)
  const legs = round && noLonger(stretched(noLonger(round.with(-1, { ...round.at(-1)!, days: round.at(-1)!.days + last })), days, scales))
  return legs && isAsTold(legs, scales.wish) ? legs : undefined
}

/** 福建6天，厦门和泉州: the province only tells where the places are that he named, as long as they fill his days. */
function roundThrough(areas: readonly Area[], pool: readonly Area[], days: number, scales: Scales): Leg[] | undefined {
  const { wish } = scales
  const round = roundFor(wish, days)
  const own = wish.aims.filter(({ named }) => named.kind !== 'region')
  const isAstray = round?.some(({ area }) => areas.every(({ city }) => city !== area.city))
  const isAlone = isAstray && !pool.length && own.length > 1 && own.length === wish.aims.length - 1 && own.every(({ days }) => !days)
  return isAlone && areas.reduce((sum, area) => sum + scales.enough(area, days), 0) >= days ? roundFor({ ...wish, aims: own }, days) : round
}

/** Where nobody has made a round of it: the days are shared out by what each place brings. */
async function ownWay(areas: readonly Area[], pool: readonly Area[], days: number, scales: Scales): Promise<Leg[]> {
  // What nobody fills needn't be weighed.
  const most = Math.min(days, MOST_DAYS * (areas.length + pool.length))
  await scales.prepare([...areas, ...pool], Math.min(most - Math.max(areas.length - 1, 0), 7))
  const legs = noLonger(pool.length ? scales.share(widen(areas, pool, scales, most), days).legs : scales.shareOut(areas, days))
  // 西安3天，华山1天: that day is for the mountain, and not for its prefecture.
  const isForSight = ({ area }: Leg) => scales.wish.aims.some(({ named, days }) => days && named.kind === 'sight' && area.sights.includes(named.sight))
  let start = 0
  return legs.flatMap((leg) => {
    const since = start
    start += leg.days
    return scales.told.stays.has(leg.area) && !isForSight(leg) ? [leg] : inTowns(leg, scales, since)
  })
}
