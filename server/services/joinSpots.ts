import type { Search, Spot } from './places'
import { distance } from '@contract/records/point'
import { resolveCity } from './gazetteer/cities'
import { isUnnamed } from './unnamed'

/** A place on record beside those that a service found. One of the same name within `reach` metres is the same, and so is any on the very spot. */
export interface KnownSpot { spot: Spot, otherNames?: string[], reach: number }

/** Our own points stand for whole sights, and a city's centre is anybody's guess; a place that a user added, such as one shop of a chain, is exact. */
export const reaches = { city: 50_000, great: 30_000, sight: 3000, added: 150, spot: 10 }

export const known = (spot: Spot): KnownSpot => ({ spot, reach: spot.label === '城市' ? reaches.city : reaches.sight })

const pointOf = ({ location }: Spot) => ({ latitude: location.lat, longitude: location.lng })
const metresBetween = (a: Spot, b: Spot) => distance(pointOf(a), pointOf(b))

function isSame({ spot, otherNames = [], reach }: KnownSpot, other: Spot) {
  const metres = metresBetween(spot, other)
  return metres < (reach === reaches.added ? 0 : reaches.spot) || (metres < reach && [spot.title, ...otherNames].includes(other.title))
}

/** A service may have several points for one place, and several places at one point. */
const isTwin = (a: Spot, b: Spot) => a.title === b.title && metresBetween(a, b) < reaches.added

/**
 * One list of both, each place once: ours where the service has measured it. What lies in the wanted city comes first,
 * there the place of exactly that name, our own with such names, what the service found, then what else of ours has to do with the words.
 * What users added stands behind the best of them and leaves them half of the list: anybody may add places of any name.
 */
export function joinSpots(ours: KnownSpot[], found: Spot[], { text, city, province, size = 20 }: Search): Spot[] {
  const measured = ours.map(({ spot, ...more }) => {
    const same = found.find(other => isSame({ spot, ...more }, other))
    return same ? { ...spot, location: same.location } : spot
  })
  const others = found.filter((spot, i) => !ours.some(known => isSame(known, spot)) && !found.slice(0, i).some(before => isTwin(before, spot)))

  const words = text.toLowerCase().split(/[\s,，、]+/).filter(Boolean)
  const town = resolveCity(text)?.name
  const isNamed = ({ title }: Spot) => !isUnnamed(title) && words.some(word => title.toLowerCase().includes(word) || word.includes(title))
  const isMeant = ({ title }: Spot) => words.includes(title.toLowerCase())
  const away = (spot: Spot) => city && spot.city === city.name ? 0 : province && spot.province === province ? 1 : 2
  const isAdded = ({ id }: Spot) => ours.some(({ spot, reach }) => spot.id === id && reach === reaches.added)
  const named = measured.filter(spot => isNamed(spot) || (spot.city === town && !isAdded(spot)))
  const best = [...named.filter(spot => !isAdded(spot)), ...others.slice(0, size / 2)]
  const added = named.filter(isAdded).slice(0, Math.max(size / 2, size - best.length))
  return [...best, ...added, ...others.slice(size / 2), ...measured.filter(spot => !named.includes(spot))]
    .sort((a, b) => away(a) - away(b) || Number(isMeant(b)) - Number(isMeant(a)))
    .slice(0, size)
}
