/*
 * Gives each ready account medal suggestions, moods and a saved route, and awards medals to
 * everybody. The order matters: suggestions are accepted before medals are awarded, so that these
 * can count, and all medals are marked as seen before one of each account is made unseen again.
 * Accounts are matched with their medals and pictures by their position among the ready ones.
 */
import type { RouteLeg } from '@contract/records/route'
import type { Database } from '../data/database'
import { toRouteHistory } from '@contract/records/route'
import { and, eq } from 'drizzle-orm'
import { awardMedals } from '../data/people/medals'
import { acceptSuggestion } from '../data/people/medalSuggestions'
import { moodPictures, systemMoods } from '../data/people/moods'
import { saveRoute } from '../data/people/savedRoutes'
import { countPlansByCity } from '../data/plans/areas'
import { medalSuggestions, userMedals } from '../data/schema/medal'
import { moods, ownMoods } from '../data/schema/mood'
import { dateText } from '../data/timeText'
import { citiesAlong } from '../services/gazetteer/along'
import { resolveCity, shortName } from '../services/gazetteer/cities'
import { distanceText } from '../services/geometry'
import { durationText, reckonRoute } from '../services/routes'
import { days, medalsOfUsers, ownMood, suggestions, way } from './ownThings'
import { people } from './people'

const DAY = 86_400_000

/** What each of the ready accounts keeps for himself, and everybody's medals: each of these accounts has yet to hear of one. */
export async function fillOwnThings(db: Database, ids: Map<string, number>, now: Date): Promise<void> {
  // The order of `people` decides which medal suggestion an account gets, so `medalsOfUsers` needs
  // an entry for each person with a mobile number.
  const owners = people.filter(({ mobile }) => mobile).map(({ nickname }) => ids.get(nickname)!)
  for (const [at, userId] of owners.entries())
    await suggestMedals(db, userId, medalsOfUsers[at]!)
  for (const userId of ids.values())
    await awardMedals(db, userId)
  // Has no condition and so covers all medals; run after the loop below, it would undo tellAgain.
  await db.update(userMedals).set({ isSeen: true })

  // Reckoned once, because every account saves the same route.
  const route = JSON.stringify(await reckonWay(db))
  for (const [at, userId] of owners.entries()) {
    // Counts from the end: the first account takes the last picture, the second the one before it.
    const image = moodPictures.at(-1 - at)!
    await db.insert(ownMoods).values({ userId, name: ownMood, image })
    // Shifts the days by account: an `ago` of 0 is yesterday for the first account and three days
    // ago for the third. A mood that isn't among the system's takes the picture of the account's
    // own mood.
    await db.insert(moods).values(days.map(([ago, mood, note]) => ({
      userId,
      day: dateText(now.getTime() - (ago + at + 1) * DAY),
      name: mood,
      image: systemMoods.find(({ name }) => name === mood)?.image ?? image,
      note,
    })))
    await saveRoute(db, userId, encodeURIComponent(route))
    // No order is given, so it may be any of the account's medals, or none if it has earned
    // nothing.
    const [medal] = await db.select().from(userMedals).where(eq(userMedals.userId, userId)).limit(1)
    if (medal)
      await tellAgain(db, medal)
  }
}

async function suggestMedals(db: Database, userId: number, { place, ...accepted }: typeof medalsOfUsers[number]) {
  // The suggestion to accept is put first so that the first returned id is its own; the common
  // ones after it stay open. `place` is taken out beforehand because it belongs to the rule of the
  // medal, not to the suggestion.
  const [first] = await db.insert(medalSuggestions).values([accepted, ...suggestions].map(suggestion => ({ ...suggestion, userId }))).returning({ id: medalSuggestions.id })
  await acceptSuggestion(db, first!.id, { deed: 'visits', needed: 1, place })
}

async function tellAgain(db: Database, { userId, medalId }: typeof userMedals.$inferSelect) {
  // Needs both conditions, as other users may hold the same medal.
  await db.update(userMedals).set({ isSeen: false }).where(and(eq(userMedals.userId, userId), eq(userMedals.medalId, medalId)))
}

async function reckonWay(db: Database) {
  const counts = await countPlansByCity(db)
  const stops = way.map(name => resolveCity(name)!)
  // Pairs each stop with the one before it: leaving out the first shifts the list by one, so
  // `stops[i]` is where the leg to `to` begins. Four stops would give three legs.
  const legs = stops.slice(1).map((to, i): RouteLeg => {
    const from = stops[i]!
    const { line: points, minutes, metres } = reckonRoute(from, to, 'driving')!
    return {
      ...{ start: from.name, end: to.name, time: minutes, time_str: durationText(minutes), distance: metres, distanceStr: distanceText(metres), is_estimate: true },
      cities: citiesAlong(points).map(city => ({ name: city.name, plan_count: counts.get(shortName(city)) ?? 0 })),
      lineItem: { points, color: '#3A7BFD', width: 6, arrowLine: false },
    }
  })
  return toRouteHistory(stops.map(({ name, province, latitude, longitude }) => ({ name, address: province, latitude, longitude })), legs)
}
