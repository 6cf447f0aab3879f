import type { MapPlace } from '@contract/records/place'
import type { PlanItemRecord, PlanRecord } from '@contract/records/plan'
import type { PlaceProposal } from '@contract/records/proposal'
import { blankDay, blankPlan, blankValue, newItem, withDays } from '@contract/records/plan'
import { api } from '@/utils/core/fun'

type Place = PlaceProposal['journey'][number]

/** A plan of one day with these places in their order. Only their names are known: where they lie is looked up. */
export async function toPlan({ name, note }: Pick<PlaceProposal, 'name' | 'note'>, places: readonly Place[]): Promise<PlanRecord> {
  const items: PlanItemRecord[] = []
  let region = ''
  for (const place of places) {
    const spot = await findSpot(place.name, region)
    // The next place of that name is meant where this one was.
    region = spot ? `${spot.province},${spot.city}` : region
    items.push(toItem(place, spot))
  }
  const image = places.find(place => place.image)?.image ?? ''
  return withDays({ ...blankPlan(), name, note, image, get_group: 'ai' }, [{ ...blankDay(), componentList: items }])
}

async function findSpot(name: string, region: string): Promise<MapPlace | undefined> {
  const reply = await api.loginPost('task/Map', 'getMapList', { region, keyword: name })
  return reply.code === 1 ? reply.data.data.find(({ title }) => title.includes(name) || name.includes(title)) : undefined
}

/** A place that no map knows is kept in words. */
function toItem({ name, note, image }: Place, spot?: MapPlace): PlanItemRecord {
  if (!spot)
    return newItem({ ...blankValue('text'), value: [name, note].filter(Boolean).join('\n') })
  const { address, province, city, district, location: { lat: latitude, lng: longitude } } = spot
  return newItem({ ...blankValue('location'), name, note, ...image && { img: image }, latitude, longitude, data: { address, province, city, district, name, latitude, longitude } })
}
