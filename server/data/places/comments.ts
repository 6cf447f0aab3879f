/*
 * Shows the check-ins of a place as comments, counts them by season and keeps their likes. The
 * lists go through read, which joins the author, looks up whether the asking user likes each one,
 * and takes a page of ten; they differ in condition and order alone. The public lists and the
 * count of seasons share the condition readable, so they leave out the same authors. The number of
 * likes stands on the check-in beside the rows of likes, and likeCheckIn changes both in one
 * transaction.
 */
import type { PlaceComment } from '@contract/records/place'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, desc, eq, sql } from 'drizzle-orm'
import { toggleRow } from '../marks'
import { authorFields, toAuthor } from '../people/author'
import { notBlocked } from '../people/friends'
import { checkInLikes, checkIns } from '../schema/place'
import { users } from '../schema/user'
import { timeText } from '../timeText'

const PAGE = 10

/** In the order in which `season` counts them. */
const seasons = ['冬天', '春天', '夏天', '秋天']
/** 0 for the visits from December to February. */
const season = sql<number>`extract(month from ${checkIns.visitedAt} at time zone 'Asia/Shanghai')::int % 12 / 3`

interface Query { where: SQL | undefined, order?: SQL[], page?: number }

/**
 * The id closes the order: rows with equal times or likes could otherwise change places between
 * two queries, and a page would repeat one or skip it.
 */
async function read(db: Database, me: number | undefined, { where, order = [desc(checkIns.createdAt)], page = 1 }: Query): Promise<PlaceComment[]> {
  const liked = sql<boolean>`exists (select 1 from ${checkInLikes} where ${checkInLikes.checkInId} = ${checkIns.id} and ${checkInLikes.userId} = ${me ?? 0})`
  const rows = await db.select({ visit: checkIns, author: authorFields, liked })
    .from(checkIns)
    .innerJoin(users, eq(users.id, checkIns.userId))
    .where(where)
    .orderBy(...order, desc(checkIns.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return rows.map(({ visit, author, liked }) => ({
    id: visit.id,
    user_id: visit.userId,
    userInfo: toAuthor(author),
    score: visit.score,
    tag_list: visit.tags,
    content: visit.content,
    images: visit.images,
    timeStr: timeText(visit.createdAt),
    like_number: visit.likeNumber,
    is_like: liked ? 1 : 0,
  }))
}

const readable = (me: number | undefined, placeId: number) => and(eq(checkIns.placeId, placeId), notBlocked(me, checkIns.userId))

/** What visitors say of a place; those of one season alone when its name is given. */
export function listPlaceComments(db: Database, me: number | undefined, placeId: number, { tag = '', page }: { tag?: string, page?: number }): Promise<PlaceComment[]> {
  // A name becomes its index: '夏天' is 2, and a visit in July gives 7 % 12 / 3 = 2 in whole
  // numbers. An unknown name gives -1, which no month yields, so the list is empty.
  return read(db, me, { where: and(readable(me, placeId), tag ? eq(season, seasons.indexOf(tag)) : undefined), page })
}

/** The most liked ones, and those who say something before those who were just there. */
export function hotPlaceComments(db: Database, me: number | undefined, placeId: number): Promise<PlaceComment[]> {
  // PostgreSQL sorts true above false, hence desc for the test of words or pictures; it decides
  // only between equal numbers of likes.
  return read(db, me, { where: readable(me, placeId), order: [desc(checkIns.likeNumber), desc(sql`${checkIns.content} <> '' or cardinality(${checkIns.images}) > 0`), desc(checkIns.createdAt)] })
}

export function ownPlaceComments(db: Database, me: number, placeId: number) {
  return read(db, me, { where: and(eq(checkIns.userId, me), eq(checkIns.placeId, placeId)) })
}

/** How many people were there in each season. */
export async function countSeasons(db: Database, me: number | undefined, placeId: number): Promise<{ name: string, number: number }[]> {
  const rows = await db.select({ season, number: sql<number>`count(*)::int` }).from(checkIns).where(readable(me, placeId)).groupBy(season)
  // A season without visits has no row, so it is missing here rather than standing with 0.
  return rows.map(({ season, number }) => ({ name: seasons[season]!, number })).sort((a, b) => b.number - a.number)
}

/** False when there is nothing to like. */
export async function likeCheckIn(db: Database, userId: number, checkInId: number, on: boolean): Promise<boolean> {
  return db.transaction(async (tx) => {
    // Taking back a like from a check-in that is gone counts as done; giving one does not.
    if (!await tx.$count(checkIns, eq(checkIns.id, checkInId)))
      return !on
    // The number follows the row: liking twice adds 1 once, and the answer is true both times.
    if (await toggleRow(tx, checkInLikes, { userId, checkInId }, on))
      await tx.update(checkIns).set({ likeNumber: sql`${checkIns.likeNumber} + ${on ? 1 : -1}` }).where(eq(checkIns.id, checkInId))
    return true
  })
}
