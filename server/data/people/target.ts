/*
 * Counts users and plans, and sets the next round number of users to aim for. The result is
 * remembered for each database for a minute.
 */
import type { Target } from '@contract/calls/user/reports'
import type { Database } from '../database'
import { and, gte, isNull, sql } from 'drizzle-orm'
import { plans } from '../schema/plan'
import { users } from '../schema/user'

/** Each aim is ten times the one before. */
const FIRST_AIM = 100
const MINUTE = 60_000

/** Counting whole tables takes its time, and nobody misses a minute. */
const known = new WeakMap<Database, { target: Promise<Target>, at: number }>()

/**
 * The promise is kept, not its result, so calls that come while a count is still running share it.
 * The minute runs from the start of the count.
 */
export function readTarget(db: Database): Promise<Target> {
  const last = known.get(db)
  if (last && Date.now() - last.at < MINUTE)
    return last.target
  const target = count(db)
  known.set(db, { target, at: Date.now() })
  // A failed count is forgotten, so the next call tries again; whoever waits for this one still
  // gets the error.
  target.catch(() => known.delete(db))
  return target
}

async function count(db: Database): Promise<Target> {
  const since = (days: number) => db.$count(users, and(isNull(users.closedAt), gte(users.createdAt, sql`now() - make_interval(days => ${days})`)))
  const [user_count, day_add, week_add, [written]] = await Promise.all([
    db.$count(users, isNull(users.closedAt)),
    since(1),
    since(7),
    db.select({ plan_count: sql<number>`count(*)::int`, plan_views: sql<number>`coalesce(sum(${plans.viewNumber}), 0)::float` }).from(plans),
  ])
  // The aim always lies above the count, which the added one sees to: 99 users give 100, but 100
  // users give 1000. With no users the logarithm is -2, and the lower bound of 0 keeps the aim at
  // 100.
  const target_max = FIRST_AIM * 10 ** Math.max(0, Math.ceil(Math.log10((user_count + 1) / FIRST_AIM)))
  return { target_max, user_count, day_add, week_add, ...written! }
}
