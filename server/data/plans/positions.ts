import type { MemberPosition } from '@contract/calls/plan/gps'
import type { Point } from '@contract/records/point'
import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { isRecent } from '../recent'
import { planMembers, planPositions } from '../schema/plan'
import { users } from '../schema/user'
import { soon } from '../soon'

/** Phones tell their position every 4 seconds, and nothing when they have lost their line. */
const fresh = isRecent(planPositions.at, 15)

export async function tellPosition(db: Database, planId: number, userId: number, point: Point): Promise<void> {
  await db.insert(planPositions).values({ planId, userId, ...point }).onConflictDoUpdate({
    target: [planPositions.planId, planPositions.userId],
    set: { ...point, at: sql`now()` },
  }).returning({ userId: planPositions.userId, ...soon(db) })
}

export async function dropPosition(db: Database, planId: number, userId: number): Promise<void> {
  await db.delete(planPositions).where(and(eq(planPositions.planId, planId), eq(planPositions.userId, userId)))
}

/** Where the members are who share it now. Who has blocked the reader, or was blocked by him, stays unseen. */
export function listPositions(db: Database, planId: number, me: number | undefined): Promise<MemberPosition[]> {
  const { latitude, longitude, userId } = planPositions
  return db.select({ user_id: userId, latitude, longitude, userInfo: { avatar: users.avatar, nickname: users.nickname } })
    .from(planPositions)
    .innerJoin(planMembers, and(eq(planMembers.planId, planPositions.planId), eq(planMembers.userId, userId)))
    .innerJoin(users, eq(users.id, userId))
    .where(and(eq(planPositions.planId, planId), fresh, notBlocked(me, userId)))
    .orderBy(userId)
}
