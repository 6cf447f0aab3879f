/*
 * Keeps what single users do with a plan: their marks and views, their tries at its password,
 * their hold on it as editor, and the items they ticked. Most writes lean on the unique keys of
 * their tables, so a repeated or simultaneous call is settled by the database and not by a read
 * beforehand. The rows that come back from such a write tell whether anything changed, and the
 * next step or the answer depends on that.
 */
import type { TickRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from './database'
import { and, eq, or, sql } from 'drizzle-orm'
import { planEditors, planMarks, planPasses, plans, planTicks } from './schema/plan'
import { users } from './schema/user'

type Kind = typeof planMarks.$inferSelect['kind']

/** The columns that count marks; trips and payments aren't counted. */
const counters: Partial<Record<Kind, 'likeNumber' | 'collectNumber'>> = { like: 'likeNumber', collect: 'collectNumber' }

/** Sets or clears a user's mark on a plan; its counter moves only when the mark did. */
export async function markPlan(db: Database, kind: Kind, planId: number, userId: number, on: boolean, at = new Date()): Promise<void> {
  // Mark and counter change together or not at all; otherwise a failure between the two would
  // leave the number wrong for good.
  await db.transaction(async (tx) => {
    // A second like hits the existing row and returns nothing, as does clearing a mark that isn't
    // there. Liking twice and clearing once thus moves the counter by +1, 0 and -1.
    const moved = on
      ? await tx.insert(planMarks).values({ kind, planId, userId, at }).onConflictDoNothing().returning({ planId: planMarks.planId })
      : await tx.delete(planMarks).where(and(eq(planMarks.userId, userId), eq(planMarks.kind, kind), eq(planMarks.planId, planId))).returning({ planId: planMarks.planId })
    const counter = counters[kind]
    // The sum is made in SQL, so that marks set at the same moment by several users add up.
    if (counter && moved.length)
      await tx.update(plans).set({ [counter]: sql`${plans[counter]} + ${on ? 1 : -1}` }).where(eq(plans.id, planId))
  })
}

/** Counts a view and puts the plan on top of the reader's viewed plans. */
export async function viewPlan(db: Database, planId: number, userId: number | undefined, right: SQL): Promise<void> {
  // The right is part of the update: a plan that is closed to the reader, or doesn't exist,
  // returns no row and gets no view mark either. A reader without an id is counted but leaves no
  // mark.
  const seen = await db.update(plans).set({ viewNumber: sql`${plans.viewNumber} + 1` }).where(and(eq(plans.id, planId), right)).returning({ id: plans.id })
  if (seen.length && userId) {
    await db.insert(planMarks).values({ kind: 'view', planId, userId }).onConflictDoUpdate({ target: [planMarks.userId, planMarks.kind, planMarks.planId], set: { at: new Date() } })
  }
}

export async function countMarks(db: Database, userId: number, kind: Kind): Promise<number> {
  return db.$count(planMarks, and(eq(planMarks.userId, userId), eq(planMarks.kind, kind)))
}

/**
 * The tenth try is still compared with the password; the eleventh within the window is refused.
 */
const MAX_TRIES = 10
const TRIES_WINDOW = sql`interval '10 minutes'`

/** Opens a plan to a reader who knows its password. */
export async function openWithPass(db: Database, planId: number, userId: number, pass: string): Promise<'open' | 'wrong' | 'too often'> {
  // Measured from the start of the window, which later tries don't move.
  const lapsed = sql`${planPasses.triesSince} < now() - ${TRIES_WINDOW}`
  // The try is counted before the password is looked at, so parallel guesses can't share one
  // count. With 7 stored tries, a window begun 3 minutes ago gives 8 and keeps its start; one
  // begun 11 minutes ago gives 1 and starts anew. Both cases see the row as it was before the
  // update.
  const [attempt] = await db.insert(planPasses).values({ planId, userId }).onConflictDoUpdate({
    target: [planPasses.planId, planPasses.userId],
    set: {
      tries: sql`case when ${lapsed} then 1 else ${planPasses.tries} + 1 end`,
      triesSince: sql`case when ${lapsed} then now() else ${planPasses.triesSince} end`,
    },
  }).returning({ tries: planPasses.tries })
  // Past the limit even the right password is refused, until the window has lapsed.
  if (attempt!.tries > MAX_TRIES)
    return 'too often'

  const fits = sql`exists (select 1 from ${plans} where ${plans.id} = ${planId} and ${plans.pass} = ${pass} and ${plans.pass} <> '')`
  // Success stores the password that fitted and sets the tries back to 0; a wrong one changes
  // nothing here, so the try counted above stands.
  const opened = await db.update(planPasses).set({ pass, tries: 0 }).where(and(eq(planPasses.planId, planId), eq(planPasses.userId, userId), fits)).returning({ planId: planPasses.planId })
  return opened.length ? 'open' : 'wrong'
}

/** The editor renews its mark every 5 seconds; a missed one or two don't count. */
const fresh = sql`${planEditors.seenAt} > now() - interval '15 seconds'`

/** Marks the user as the plan's editor, unless somebody else holds it; answers whether he does. */
export async function holdEditor(db: Database, planId: number, userId: number): Promise<boolean> {
  // One row per plan is the lock. If A was seen 6 seconds ago, a call by B fails setWhere, updates
  // nothing and returns no row; after 15 seconds of silence B takes the row over. A's own call
  // renews it at any time.
  const held = await db.insert(planEditors).values({ planId, userId }).onConflictDoUpdate({
    target: planEditors.planId,
    set: { userId, seenAt: sql`now()` },
    setWhere: or(eq(planEditors.userId, userId), sql`not ${fresh}`),
  }).returning({ planId: planEditors.planId })
  return held.length > 0
}

/**
 * Uses the same freshness as holdEditor, so an editor who fell silent is no longer reported
 * although his row remains; the answer is then undefined.
 */
export async function currentEditor(db: Database, planId: number) {
  const [editor] = await db.select({ id: users.id, avatar: users.avatar, nickname: users.nickname })
    .from(planEditors)
    .innerJoin(users, eq(users.id, planEditors.userId))
    .where(and(eq(planEditors.planId, planId), fresh))
  return editor
}

interface Tick { temp_id: string, index: number, name: string }

export async function readTicks(db: Database, planId: number, userId: number): Promise<TickRecord> {
  // The order is fixed here because the loop below only appends: each list in the record keeps it.
  const rows = await db.select().from(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId))).orderBy(planTicks.at, planTicks.position)
  const record: TickRecord = {}
  for (const { tempId, position, name } of rows)
    (record[tempId] ??= []).push({ index: position, name })
  return record
}

/**
 * A tick is known by plan, user, tempId, position and name together. Clearing needs all five to
 * match, so after an item was renamed its old tick isn't removed under the new name.
 */
export async function setTick(db: Database, planId: number, userId: number, { temp_id: tempId, index: position, name }: Tick, on: boolean): Promise<void> {
  if (on)
    await db.insert(planTicks).values({ planId, userId, tempId, position, name }).onConflictDoNothing()
  else
    await db.delete(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId), eq(planTicks.tempId, tempId), eq(planTicks.position, position), eq(planTicks.name, name)))
}

export async function replaceTicks(db: Database, planId: number, userId: number, record: TickRecord): Promise<void> {
  // Flattens the lists to rows: two ticks under one tempId and one under another make three rows.
  const rows = Object.entries(record).flatMap(([tempId, ticks]) => ticks.map(({ index, name }) => ({ planId, userId, tempId, position: index, name })))
  await db.transaction(async (tx) => {
    // Only this user's ticks go, and in the same transaction as the insert, so a failure brings
    // the old ones back.
    await tx.delete(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId)))
    // Drizzle throws on an empty list of values; an empty record simply clears the ticks.
    if (rows.length)
      await tx.insert(planTicks).values(rows).onConflictDoNothing()
  })
}
