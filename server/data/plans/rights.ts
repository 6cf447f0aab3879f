import type { Placeholder, SQL, SQLWrapper } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, or, sql } from 'drizzle-orm'
import { isFollowing, partedFrom } from '../people/friends'
import { bills, transfers } from '../schema/bill'
import { isPublished, planMarks, planMembers, planPasses, plans } from '../schema/plan'

/** Whoever asks: a user's id, nobody, or within a query the place or column that holds an id. */
export type Reader = number | undefined | Placeholder | SQLWrapper

/** What a reader can be allowed on a plan, as a condition for queries. */
export type PlanRight = (me: Reader) => SQL

const nobody = 0

export function isMember(me: Reader): SQL<boolean> {
  return sql<boolean>`exists (select 1 from ${planMembers} where ${planMembers.planId} = ${plans.id} and ${planMembers.userId} = ${me ?? nobody})`
}

function knowsPass(me: Reader): SQL<boolean> {
  return sql<boolean>`exists (select 1 from ${planPasses} where ${planPasses.planId} = ${plans.id} and ${planPasses.userId} = ${me ?? nobody} and ${planPasses.pass} = ${plans.pass} and ${plans.pass} <> '')`
}

/** The offset has each plan looked up by itself, however many marks the reader has. */
export function hasMark(me: Reader, kind: typeof planMarks.$inferSelect['kind']): SQL<boolean> {
  return sql<boolean>`exists (select 1 from ${planMarks} where ${planMarks.userId} = ${me ?? nobody} and ${planMarks.kind} = ${kind} and ${planMarks.planId} = ${plans.id} offset 0)`
}

/** All marks of the reader on a plan, in one look. */
export function marksOf(me: Reader): SQL<string[]> {
  return sql<string[]>`array(select ${planMarks.kind} from ${planMarks} where ${planMarks.userId} = ${me ?? nobody} and ${planMarks.planId} = ${plans.id})`
}

/** The author and the reader have not blocked each other: one sees nothing of what the other makes. */
export function isWelcome(me: Reader): SQL<boolean> {
  return sql<boolean>`${plans.userId} not in ${partedFrom(me ?? nobody)}`
}

/** Whom the author lets see a plan, and with it who travels there. */
export function isOpenTo(me: Reader): SQL<boolean> {
  const isShown = or(
    eq(plans.showStatus, 'all'),
    and(eq(plans.showStatus, 'follow'), isFollowing(me, plans.userId)),
    and(eq(plans.showStatus, 'pass'), knowsPass(me)),
  )
  return sql<boolean>`(${or(and(isShown, isWelcome(me)), isMember(me))})`
}

/** Who stands in a plan's book, member or not. */
export function peopleOfBook(planId: number | SQLWrapper): SQL {
  // Mostly the same people share: they are told apart before each of them is.
  return sql`select unnest(people) as id from (select distinct ${bills.payerId} || ${bills.sharers} as people from ${bills} where ${bills.planId} = ${planId}) as shared
    union select unnest(array[${transfers.payerId}, ${transfers.receiverId}]) from ${transfers} where ${transfers.planId} = ${planId}`
}

/** For queries of expenses: he paid it, and nobody else has a part in it. */
export function isHisAlone(userId: number): SQL {
  return sql`(${bills.payerId} = ${userId} and ${bills.sharers} <@ array[${userId}::int])`
}

/** Who may read the days of a plan. What somebody has paid for stays open to him; the trip that others make of it doesn't, nor what they say of it. */
export function mayRead(me: Reader): SQL<boolean> {
  return sql<boolean>`(${or(isOpenTo(me), hasMark(me, 'paid'))})`
}

/** Members, and whoever stands in the plan's book: what is open between him and others stays his affair when he has left. */
export function maySettle(me: Reader): SQL<boolean> {
  const who = me ?? nobody
  return sql<boolean>`(${or(
    isMember(me),
    sql`exists (select 1 from ${bills} where ${bills.planId} = ${plans.id} and (${bills.payerId} = ${who} or ${who} = any(${bills.sharers})))`,
    sql`exists (select 1 from ${transfers} where ${transfers.planId} = ${plans.id} and ${who} in (${transfers.payerId}, ${transfers.receiverId}))`,
  )})`
}

/** Whoever has deleted a plan that others have paid for is no longer in it: for him it's gone. */
export function isAuthor(me: Reader): SQL<boolean> {
  return sql<boolean>`(${plans.userId} = ${me ?? nobody} and ${isMember(me)})`
}

/** The author and everybody who plans with him. */
export const mayEdit = isMember

/** Whose lists may show the card of a plan: locked plans show theirs, private ones don't. */
export function maySeeCard(me: Reader): SQL<boolean> {
  return sql<boolean>`(${plans.showStatus} <> 'self' and ${isWelcome(me)} or ${isMember(me)} or ${hasMark(me, 'paid')})`
}

/** Who may like and collect a plan: a member can be parted from its author. */
export const mayMark = (me: Reader) => and(maySeeCard(me), isWelcome(me))!

export const published = isPublished(plans)

/** Whether there is such a plan on which the reader has this right. */
export async function allowed(db: Database, planId: number, right: SQL): Promise<boolean> {
  const rows = await db.select({ id: plans.id }).from(plans).where(and(eq(plans.id, planId), right))
  return rows.length > 0
}
