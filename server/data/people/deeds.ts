/*
 * Reads what a user has done, and which places and cities are on record; it stores nothing.
 * `countDeeds` gathers totals for one user, while the other two go by names, which may be a
 * place's or a city's. `knownPlace` also finds a city whose name was given without 市, but
 * `countVisits` compares exactly: 杭州 does not count check-ins in 杭州市.
 */
import type { Database } from '../database'
import { and, countDistinct, eq, inArray, or, sql } from 'drizzle-orm'
import { isAuthor } from '../plans/rights'
import { materials } from '../schema/material'
import { checkIns, placeCollects, places } from '../schema/place'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { follows } from '../schema/user'
import { isFollowing } from './friends'

/** What a user has done so far, in figures. */
export async function countDeeds(db: Database, userId: number) {
  // The names stand in the order of the queries below, so both have to change together. The first
  // three are aggregates without grouping, which give one row even for a user without any deeds;
  // their sums would be null then, hence the coalesce. Copied plans are left out of the count, but
  // their likes still add to the sum.
  const [[planned], [posted], [visited], friends, wishes, dishes] = await Promise.all([
    // Copies are somebody else's work.
    db.select({ count: sql<number>`count(*) filter (where ${plans.writerPlanId} is null)::int`, likes: sql<number>`coalesce(sum(${plans.likeNumber}), 0)::int` }).from(plans).where(isAuthor(userId)),
    db.select({ count: sql<number>`count(*)::int`, likes: sql<number>`coalesce(sum(${posts.likeNumber}), 0)::int`, pictures: sql<number>`coalesce(sum(cardinality(${posts.images})), 0)::int` }).from(posts).where(eq(posts.userId, userId)),
    db.select({ cities: countDistinct(places.city), places: countDistinct(places.id) }).from(checkIns).innerJoin(places, eq(places.id, checkIns.placeId)).where(eq(checkIns.userId, userId)),
    db.$count(follows, and(eq(follows.userId, userId), isFollowing(follows.toUserId, userId))),
    db.$count(placeCollects, eq(placeCollects.userId, userId)),
    db.$count(materials, and(eq(materials.userId, userId), eq(materials.type, 'delicacy'))),
  ])
  // `visits` are different places: three check-ins at one place make 1 here, where `countVisits`
  // would answer 3 for its name.
  return {
    plans: planned!.count,
    posts: posted!.count,
    pictures: posted!.pictures,
    likes: planned!.likes + posted!.likes,
    cities: visited!.cities,
    visits: visited!.places,
    friends,
    wishes,
    dishes,
  }
}

export type Deeds = Awaited<ReturnType<typeof countDeeds>>

/** What a place or city of this name is called on record. */
export async function knownPlace(db: Database, name: string): Promise<string | undefined> {
  const [known] = await db.select({ name: places.name, city: places.city }).from(places).where(or(eq(places.name, name), inArray(places.city, [name, `${name}市`]))).limit(1)
  // The row may have matched by its name or its city, and the one that did is answered. For 杭州, a
  // row 码头 in 杭州市 gives 杭州市; for 码头 it gives 码头.
  return known && [known.name, known.city].find(own => [name, `${name}市`].includes(own))
}

/** How often a user was at each of these places or cities. */
export async function countVisits(db: Database, userId: number, names: string[]): Promise<(name: string) => number> {
  // One query serves all names, and the function that comes back only filters its rows. Without
  // names nothing is asked, and each count is 0.
  const rows = names.length
    ? await db.select({ name: places.name, city: places.city })
        .from(checkIns)
        .innerJoin(places, eq(places.id, checkIns.placeId))
        .where(and(eq(checkIns.userId, userId), or(inArray(places.name, names), inArray(places.city, names))))
    : []
  // A check-in counts once even if place and city are both called so. Ask only for names that were
  // passed in: rows for others were not loaded, or only by chance.
  return wanted => rows.filter(({ name, city }) => [name, city].includes(wanted)).length
}
