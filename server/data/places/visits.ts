/*
 * Stores, lists, moves and deletes a user's visits, and derives from the same rows the tags of a
 * place and the cities of a user. Whatever touches a stored visit by its id goes through isOwn,
 * and the row that comes back tells whether one matched. checkIn alone adds rows: it hands `once`
 * an insert and an update, the latter for a visit that is stored already.
 */
import type { CheckInRow } from '@contract/records/place'
import type { Database } from '../database'
import { and, desc, eq, sql } from 'drizzle-orm'
import { once } from '../once'
import { reward } from '../people/tasks'
import { checkIns, places } from '../schema/place'
import { hasWords, searchFor } from '../search'
import { minuteText } from '../timeText'

interface Visit { location_id: number, score: number, tag_list: string[], content: string, images: string[], visitedAt: Date }

/**
 * Ties the id to its owner in one condition, so somebody else's visit looks just like a missing
 * one.
 */
const isOwn = (userId: number, id: number) => and(eq(checkIns.id, id), eq(checkIns.userId, userId))

/** Keeps that a user was at a place; nothing when there is no such place. Sent again under its key, a visit stays one, as it was told last. */
export async function checkIn(db: Database, userId: number, { location_id: placeId, tag_list: tags, ...visit }: Visit, key?: string): Promise<number | undefined> {
  if (!await db.$count(places, eq(places.id, placeId)))
    return undefined
  // Insert, update and the content given to `once` share these values. The user is left out and
  // joins at the insert, so an update never touches the owner.
  const values = { ...visit, placeId, tags }
  async function add(tx: Database) {
    const [added] = await tx.insert(checkIns).values({ ...values, userId }).returning({ id: checkIns.id })
    // Runs on the same `tx` as the insert. A visit that is merely changed passes this by.
    await reward(tx, userId, 'visit')
    return added!.id
  }
  return once(db, { userId, kind: 'visit', key, content: values }, add, async (tx, first) => {
    const [changed] = await tx.update(checkIns).set(values).where(isOwn(userId, first)).returning({ id: checkIns.id })
    // The first visit may have been removed since. The update then matches no row, and the visit
    // is added anew under another id.
    return changed?.id ?? add(tx)
  })
}

export const hasVisit = async (db: Database, userId: number, id: number) => await db.$count(checkIns, isOwn(userId, id)) > 0

/** What visitors say of a place most. */
export async function tagsOfPlace(db: Database, placeId: number): Promise<string[]> {
  // unnest makes one row of each tag, so the count is of mentions. Tags with equal counts go by
  // their own text, which keeps the choice of twelve steady.
  const { rows } = await db.execute(sql`
    select tag from ${checkIns}, unnest(${checkIns.tags}) as tag
    where ${checkIns.placeId} = ${placeId} group by tag order by count(*) desc, tag limit 12`) as unknown as { rows: { tag: string }[] }
  return rows.map(({ tag }) => tag)
}

const PAGE = 20

/** Where a user was, the latest visit first. */
export async function listVisits(db: Database, userId: number, { page = 1, search = '' }: { page?: number, search?: string }): Promise<CheckInRow[]> {
  const words = searchFor('place', search)
  // Without search words the last condition is undefined and `and` drops it. The id settles the
  // order of visits at the same time, or one could show on two pages and another on none. Page 3
  // skips 40 rows.
  const rows = await db.select({ visit: checkIns, place: places }).from(checkIns).innerJoin(places, eq(places.id, checkIns.placeId)).where(and(eq(checkIns.userId, userId), words && hasWords(words, checkIns.placeId))).orderBy(desc(checkIns.visitedAt), desc(checkIns.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ visit: { id, score, content, images, visitedAt }, place }) => ({
    id,
    location_id: place.id,
    score,
    sign_time: Math.floor(visitedAt.getTime() / 1000),
    sign_time_text: minuteText(visitedAt),
    content,
    images,
    dataInfo: { name: place.name, address_name: place.name, images: place.image, province_name: place.province, city_name: place.city },
  }))
}

export async function removeVisit(db: Database, userId: number, id: number): Promise<boolean> {
  return (await db.delete(checkIns).where(isOwn(userId, id)).returning({ id: checkIns.id })).length > 0
}

export async function moveVisit(db: Database, userId: number, id: number, visitedAt: Date): Promise<boolean> {
  // Changes the time alone. As the lists sort by it, the visit and its city may take another
  // position.
  return (await db.update(checkIns).set({ visitedAt }).where(isOwn(userId, id)).returning({ id: checkIns.id })).length > 0
}

/** The cities in which a user was, the latest first, each with a spot in it. Abroad none is on record, and a place stands for itself. */
export function listVisitedCities(db: Database, userId: number) {
  const city = sql<string>`coalesce(nullif(${places.city}, ''), ${places.name})`
  // Grouping by province too keeps cities of the same name apart. A city visited in March and June
  // comes before one visited in May, since its latest visit decides.
  return db.select({ province: places.province, city, latitude: sql<number>`min(${places.latitude})`, longitude: sql<number>`min(${places.longitude})` })
    .from(checkIns)
    .innerJoin(places, eq(places.id, checkIns.placeId))
    .where(eq(checkIns.userId, userId))
    .groupBy(places.province, city)
    .orderBy(desc(sql`max(${checkIns.visitedAt})`))
}
