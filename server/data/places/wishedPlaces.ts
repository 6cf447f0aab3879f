/*
 * Keeps the places a user wishes to see and sets them against the visits he has made. Whether a
 * wish is fulfilled is stored nowhere: `visits` and `seen` work it out from checkIns within each
 * query. Both refer to the row of placeCollects at hand, so they fit only into queries that read
 * from that table.
 */
import type { CheckInSummary, WishedPlace } from '@contract/records/place'
import type { Database } from '../database'
import { and, desc, eq, sql } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { checkIns, placeCollects, places } from '../schema/place'
import { hasWords, searchFor } from '../search'
import { dateText } from '../timeText'
import { readPlaces } from './places'

const PAGE = 20
/**
 * Stands in for a missing `me`. It must be no real user's id, or whoever has none would get that
 * user's figures.
 */
const nobody = 0

/** The user's visit to a wished place, within a query. */
const visits = sql`from ${checkIns} where ${checkIns.userId} = ${placeCollects.userId} and ${checkIns.placeId} = ${placeCollects.placeId}`
const seen = sql`exists (select 1 ${visits})`

interface Query { page?: number, search?: string, /** Those alone where the user hasn't been. */ unseen?: boolean }

/** The places that a user wants to see, the latest first. */
export async function listWishedPlaces(db: Database, userId: number, { page = 1, search = '', unseen }: Query): Promise<WishedPlace[]> {
  const words = searchFor('place', search)
  // The subquery gives one time per wish, however many visits there are, and null without a visit.
  // Being raw SQL it is typed as text, hence the `new Date` below.
  const rows = await db.select({ id: placeCollects.placeId, at: placeCollects.at, seenAt: sql<string | null>`(select max(${checkIns.visitedAt}) ${visits})` })
    .from(placeCollects)
    .where(and(eq(placeCollects.userId, userId), unseen ? sql`not ${seen}` : undefined, words && hasWords(words, placeCollects.placeId)))
    .orderBy(desc(placeCollects.at), placeCollects.placeId)
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  const found = await readPlaces(db, rows.map(row => row.id))
  // The order is that of `found`, and a wish whose place isn't found drops out.
  return found.map((place) => {
    const { at, seenAt } = rows.find(row => row.id === place.id)!
    // Wished for in May and visited on 3 and 9 June, a place shows 9 June; unvisited, it shows the
    // day of the wish.
    return { location_id: place.id, timeStr: dateText(seenAt ? new Date(seenAt) : at), dataInfo: { ...place, is_comment: seenAt !== null } }
  })
}

/** Puts a place among those that the user wants to see, or takes it out; false when there is no such place. */
export async function collectPlace(db: Database, userId: number, placeId: number, on: boolean): Promise<boolean> {
  if (!on) {
    // True even when nothing was deleted, so taking a place out twice does no harm.
    await db.delete(placeCollects).where(and(eq(placeCollects.userId, userId), eq(placeCollects.placeId, placeId)))
    return true
  }
  if (!await db.$count(places, eq(places.id, placeId)))
    return false
  // On a conflict the stored row stays with its `at`, so wishing again doesn't move the place up.
  await db.insert(placeCollects).values({ userId, placeId }).onConflictDoNothing()
  return true
}

export async function summariseCheckIns(db: Database, me: number | undefined): Promise<CheckInSummary> {
  const mine = eq(placeCollects.userId, me ?? nobody)
  // collectCommentCount counts wishes, not visits: five visits to one wished place make one. So it
  // can't exceed collectCount.
  const [commentCount, collectCount, collectCommentCount, [last]] = await Promise.all([
    db.$count(checkIns, eq(checkIns.userId, me ?? nobody)),
    db.$count(placeCollects, mine),
    db.$count(placeCollects, and(mine, seen)),
    db.select({ image: places.image }).from(checkIns).innerJoin(places, eq(places.id, checkIns.placeId)).where(eq(checkIns.userId, me ?? nobody)).orderBy(desc(checkIns.visitedAt)).limit(1),
  ])
  // One of three wishes seen gives 33. Without wishes the division would be 0 / 0, hence the 0.
  return {
    scaleNum: collectCount ? Math.round(collectCommentCount / collectCount * 100) : 0,
    commentCount,
    collectCount,
    collectCommentCount,
    finishImage: last?.image ?? pictures.banner('life'),
  }
}
