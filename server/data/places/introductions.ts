/*
 * Keeps the texts that users write about places, and the mark on a place whose own text is being
 * written. The lists and latestIntroduction share the order latest, so both go by the time of
 * writing. introduce adds a text, or renews one through changeIntroduction. beginWriting and
 * endWriting are a pair: the first sets writingSince on the place, the second clears it and stores
 * the result.
 */
import type { Introduction } from '@contract/records/place'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, desc, eq, sql } from 'drizzle-orm'
import { lock } from '../lock'
import { once } from '../once'
import { personFields } from '../people/author'
import { notBlocked } from '../people/friends'
import { isRecent } from '../recent'
import { introductions, places } from '../schema/place'
import { users } from '../schema/user'
import { timeText } from '../timeText'

const PAGE = 20
const latest = [desc(introductions.writtenAt), desc(introductions.id)]

async function read(db: Database, where: SQL | undefined, page = 1): Promise<Introduction[]> {
  const rows = await db.select({ text: introductions, userInfo: personFields }).from(introductions).innerJoin(users, eq(users.id, introductions.userId)).where(where).orderBy(...latest).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ text: { id, placeId, content, writtenAt }, userInfo }) => ({ id, location_id: placeId, content, userInfo, timeStr: timeText(writtenAt) }))
}

export function introductionsOf(db: Database, me: number | undefined, placeId: number, page?: number) {
  return read(db, and(eq(introductions.placeId, placeId), notBlocked(me, introductions.userId)), page)
}

export function ownIntroductions(db: Database, me: number, placeId: number, page?: number) {
  return read(db, and(eq(introductions.placeId, placeId), eq(introductions.userId, me)), page)
}

export async function readIntroduction(db: Database, id: number): Promise<Introduction | undefined> {
  const [found] = await read(db, eq(introductions.id, id))
  return found
}

/** The text that counts; nothing while no user has written one. */
export async function latestIntroduction(db: Database, placeId: number): Promise<string | undefined> {
  const [row] = await db.select({ content: introductions.content }).from(introductions).where(eq(introductions.placeId, placeId)).orderBy(...latest).limit(1)
  return row?.content
}

/** Keeps a new text; the same words once more are no second one. Nothing when there is no such place. */
export async function introduce(db: Database, userId: number, placeId: number, content: string, key?: string): Promise<number | undefined> {
  async function add(tx: Database) {
    // The lock comes before the look at his last text: two requests of one user at once could
    // otherwise both find none and insert the same words twice.
    await lock(tx, `introductions of ${userId}`)
    if (!await tx.$count(places, eq(places.id, placeId)))
      return undefined
    const [last] = await tx.select().from(introductions).where(and(eq(introductions.userId, userId), eq(introductions.placeId, placeId))).orderBy(...latest).limit(1)
    // Somebody else may have written since: his words count again.
    if (last?.content === content && await changeIntroduction(tx, userId, last.id, content))
      return last.id
    // Only his latest text about this place was compared: when add runs after A and then B, a
    // further A becomes a third row.
    const [row] = await tx.insert(introductions).values({ userId, placeId, content }).returning({ id: introductions.id })
    return row!.id
  }
  // When once hands over the id of an earlier text, that text is renewed and keeps its id. If it
  // has been removed since, changeIntroduction finds no row, and add writes a new one.
  return once(db, { userId, kind: 'introduction', key, content: { placeId, content } }, add, async (tx, first) => await changeIntroduction(tx, userId, first, content) ? first : add(tx))
}

/**
 * As part of the condition of the update or delete itself, this makes a text of somebody else
 * match no row: the answer is false, as for an unknown id.
 */
const isOwn = (userId: number, id: number) => and(eq(introductions.id, id), eq(introductions.userId, userId))

/** What somebody changed counts as written now. */
export function changeIntroduction(db: Database, userId: number, id: number, content: string): Promise<boolean> {
  return db.transaction(async tx => (await tx.update(introductions).set({ content, writtenAt: sql`now()` }).where(isOwn(userId, id)).returning({ id: introductions.id })).length > 0)
}

export async function removeIntroduction(db: Database, userId: number, id: number): Promise<boolean> {
  return (await db.delete(introductions).where(isOwn(userId, id)).returning({ id: introductions.id })).length > 0
}

/** In seconds. */
const LONGEST = 240

/** Takes on to write about a place that has no text yet; false while somebody else is at it. */
export async function beginWriting(db: Database, placeId: number): Promise<boolean> {
  // A comparison with null gives null, and so would its negation, which where does not accept; "is
  // not true" counts it as idle. The limit in seconds lets a place be taken again when its writer
  // never came to endWriting.
  const idle = sql`${isRecent(places.writingSince, LONGEST)} is not true`
  // Test and mark are one update: of two callers at once, the second waits for the row, finds the
  // fresh mark and gets nothing back.
  return (await db.update(places).set({ writingSince: sql`now()` }).where(and(eq(places.id, placeId), eq(places.content, ''), idle)).returning({ id: places.id })).length > 0
}

/** Keeps what was written, if anything. */
export async function endWriting(db: Database, placeId: number, content = ''): Promise<void> {
  // The condition keeps a text that was stored in the meantime from being overwritten. Without
  // content only the mark goes, and the next beginWriting need not wait for it to grow old.
  await db.update(places).set({ content, writingSince: null }).where(and(eq(places.id, placeId), eq(places.content, '')))
}
