/*
 * Gives people a past of check-ins and a list of places they want to see. Reviews come first, then
 * the places of trips already made; `been` holds pairs of person and place, so that nobody checks
 * in again where he left a review. Collected places are drawn separately, without a look at the
 * visits.
 */
import type { Database } from '../data/database'
import { chance } from '../chance'
import { checkIns, placeCollects } from '../data/schema/place'
import { resolveCity } from '../services/gazetteer/cities'
import { sights } from '../services/gazetteer/tables'
import { reviews } from './reviews'
import { trips } from './trips'

const DAY = 86_400_000

/** Authors have been where their plans lead; what they say of places stands in the reviews. */
export async function fillVisits(db: Database, people: Map<string, number>, now: Date): Promise<void> {
  const said = reviews.map(([who, city, place, score, content, tags = []]) => {
    const code = resolveCity(city)!.code
    const placeId = sights.find(sight => sight.city_code === code && sight.name === place)!.id
    return { userId: people.get(who)!, placeId, score, content, tags, visitedAt: new Date(now.getTime() - (3 + 160 * chance(`${who} at ${place}`)) * DAY) }
  })
  const been = new Set(said.map(({ userId, placeId }) => `${userId} ${placeId}`))

  const visits: typeof said = []
  for (const { by, age, days, startsIn } of trips) {
    const userId = people.get(by)!
    for (const [day, { entries }] of days.entries()) {
      for (const { value } of entries) {
        // A trip with `startsIn`, even 0, isn't over yet and leaves no visits.
        if (startsIn !== undefined || value.type !== 'location' || !value.locationId || been.has(`${userId} ${value.locationId}`))
          continue
        // A place that comes up twice in an author's trips counts once, at its first mention.
        been.add(`${userId} ${value.locationId}`)
        // For three days written up 10 days ago, the first day falls 13 days back and the last 11,
        // so the journey ends before its plan is written.
        const visitedAt = new Date(now.getTime() - (age + days.length - day) * DAY)
        visits.push({ userId, placeId: value.locationId, score: 4 + Math.round(chance(`${by} ${value.name}`)), content: '', tags: [], visitedAt })
      }
    }
  }
  await db.insert(checkIns).values([...said, ...visits].map(visit => ({ ...visit, createdAt: visit.visitedAt })))

  const famous = sights.filter(sight => sight.hot >= 88)
  const wishes = [...people].flatMap(([name, userId]) => famous
    .filter(sight => chance(`${name} wants to see ${sight.name}`) < 0.3)
    .map(sight => ({ userId, placeId: sight.id, at: new Date(now.getTime() - 200 * chance(`${name} noted ${sight.name}`) * DAY) })))
  await db.insert(placeCollects).values(wishes)
}
