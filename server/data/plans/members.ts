import type { PlanMember } from '@contract/records/plan'
import type { Database } from '../database'
import { randomInt } from 'node:crypto'
import { and, desc, eq, exists, getTableColumns, gt, ilike, isNull, notInArray, or, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { personFields } from '../people/author'
import { notBlocked } from '../people/friends'
import { planInvites, planLeavers, planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { containing } from '../search'
import { tellOfMember } from './news'
import { peopleOfBook } from './rights'

/** Everybody in the plan: the reader first, then the author, then by time of joining. Only who travels there himself finds people from whom a block parts him. */
export function listMembers(db: Database, planId: number, me: number, search = ''): Promise<PlanMember[]> {
  const isHere = sql`exists (select 1 from ${planMembers} as own where own.plan_id = ${planId} and own.user_id = ${me})`
  return db.select({ user_id: users.id, userInfo: personFields })
    .from(planMembers)
    .innerJoin(users, eq(users.id, planMembers.userId))
    .where(and(eq(planMembers.planId, planId), or(notBlocked(me, users.id), isHere), search.trim() ? ilike(users.nickname, containing(search)) : undefined))
    .orderBy(desc(eq(planMembers.userId, me)), planMembers.at, planMembers.userId)
}

/** Who has left a plan, or stands in its book without being in it. */
export async function listLeavers(db: Database, planId: number): Promise<PlanMember[]> {
  const members = db.select({ id: planMembers.userId }).from(planMembers).where(eq(planMembers.planId, planId))
  const people = sql`${peopleOfBook(planId)} union select ${planLeavers.userId} from ${planLeavers} where ${planLeavers.planId} = ${planId}`
  const left = await db.select(personFields).from(users).where(and(sql`${users.id} in (${people})`, notInArray(users.id, members), isNull(users.closedAt))).orderBy(users.id)
  return left.map(userInfo => ({ user_id: userInfo.id, userInfo, has_left: true }))
}

/** Who travels in a plan, in the order of joining, and after them these others who have left it. */
export function listTravellers(db: Database, planId: number, others: number[]) {
  const members = db.select({ id: planMembers.userId }).from(planMembers).where(eq(planMembers.planId, planId))
  return db.select(personFields)
    .from(users)
    .leftJoin(planMembers, and(eq(planMembers.planId, planId), eq(planMembers.userId, users.id)))
    // One array for both: two conditions would have all users read.
    .where(sql`${users.id} = any(array(${members}) || ${sql.param(others)}::int[])`)
    .orderBy(planMembers.at, users.id)
}

/** Lets a user into a plan, by himself or by a member, and tells the others; false when its author and he have blocked each other, or it is gone: what nobody is in any more stays as its readers know it. */
export function addMember(db: Database, planId: number, userId: number, by = userId): Promise<boolean> {
  return db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    const isAlive = exists(tx.select().from(planMembers).where(eq(planMembers.planId, plans.id)))
    const welcome = await tx.$count(plans, and(eq(plans.id, planId), isAlive, notBlocked(userId, plans.userId)))
    if (!welcome)
      return false
    const added = await tx.insert(planMembers).values({ planId, userId }).onConflictDoNothing().returning({ userId: planMembers.userId })
    if (added.length)
      await tellOfMember(tx, planId, userId, by)
    return true
  })
}

const INVITE_DAYS = 7

/** Opens the plan to whoever has its invitation, and answers the invitation's id: a key that can't be guessed. */
export async function invite(db: Database, planId: number, shareGroup: 'all' | 'pass', pass: string): Promise<string> {
  const terms = { shareGroup, pass, endsAt: new Date(Date.now() + INVITE_DAYS * 86_400_000) }
  const id = Array.from({ length: 2 }, () => randomInt(1e11, 1e12)).join('')
  const [row] = await db.insert(planInvites).values({ planId, id, ...terms }).onConflictDoUpdate({ target: planInvites.planId, set: terms }).returning({ id: planInvites.id })
  return row!.id
}

export async function readInvite(db: Database, id: string) {
  const [invite] = await db.select({ ...getTableColumns(planInvites), name: plans.name, image: plans.image }).from(planInvites).innerJoin(plans, eq(plans.id, planInvites.planId)).where(and(eq(planInvites.id, id), gt(planInvites.endsAt, new Date())))
  return invite
}
