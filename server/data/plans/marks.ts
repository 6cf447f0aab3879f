import type { TickRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, desc, eq, ne, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { toggleRow } from '../marks'
import { personFields } from '../people/author'
import { isRecent } from '../recent'
import { planMarks, planPasses, plans, planTicks } from '../schema/plan'
import { users } from '../schema/user'
import { soon } from '../soon'
import { isWelcome } from './rights'

/** Counts a view and puts the plan on top of the reader's viewed plans; false when it is closed to him. */
export async function viewPlan(db: Database, planId: number, userId: number | undefined, right: SQL): Promise<boolean> {
  const seen = await db.update(plans).set({ viewNumber: sql`${plans.viewNumber} + 1` }).where(and(eq(plans.id, planId), right)).returning({ id: plans.id, ...soon(db) })
  if (seen.length && userId) {
    await db.insert(planMarks).values({ kind: 'view', planId, userId }).onConflictDoUpdate({ target: [planMarks.userId, planMarks.kind, planMarks.planId], set: { at: new Date() } }).returning({ planId: planMarks.planId, ...soon(db) })
  }
  return seen.length > 0
}

/** Begins or ends a trip by the plan, or takes the plan off the viewed ones. */
export function markForOneself(db: Database, planId: number, userId: number, kind: 'ing' | 'view', on: boolean): Promise<boolean> {
  return toggleRow(db, planMarks, { kind, planId, userId }, on)
}

/** Opens a plan to a reader who knows its password; false when it is another. */
export async function openWithPass(db: Database, planId: number, userId: number, pass: string): Promise<boolean> {
  const fits = await db.$count(plans, and(eq(plans.id, planId), eq(plans.pass, pass), ne(plans.pass, ''), ne(plans.showStatus, 'self'), isWelcome(userId)))
  if (fits)
    await db.insert(planPasses).values({ planId, userId, pass }).onConflictDoUpdate({ target: [planPasses.planId, planPasses.userId], set: { pass } })
  return fits > 0
}

/** The editor renews its mark every 5 seconds; a missed one or two don't count. */
const fresh = isRecent(planMarks.at, 15)

/** Marks the user as one who edits the plan now; answers when it was saved last, in ms. */
export async function noteEditor(db: Database, planId: number, userId: number): Promise<number> {
  await db.insert(planMarks).values({ kind: 'edit', planId, userId }).onConflictDoUpdate({ target: [planMarks.userId, planMarks.kind, planMarks.planId], set: { at: sql`now()` } }).returning({ planId: planMarks.planId, ...soon(db) })
  const [plan] = await db.select({ at: plans.updatedAt }).from(plans).where(eq(plans.id, planId))
  return Number(plan?.at ?? 0)
}

/** Who else edits the plan now; of several, who was there last. */
export async function currentEditor(db: Database, planId: number, me = 0) {
  const [editor] = await db.select(personFields)
    .from(planMarks)
    .innerJoin(users, eq(users.id, planMarks.userId))
    .where(and(eq(planMarks.planId, planId), eq(planMarks.kind, 'edit'), ne(planMarks.userId, me), fresh))
    .orderBy(desc(planMarks.at))
    .limit(1)
  return editor
}

interface Tick { temp_id: string, index: number, name: string }

export async function readTicks(db: Database, planId: number, userId: number): Promise<TickRecord> {
  const rows = await db.select().from(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId))).orderBy(planTicks.at, planTicks.position)
  // Phones choose the keys, so even "constructor" must be free.
  const record: TickRecord = Object.create(null)
  for (const { tempId, position, name } of rows)
    (record[tempId] ??= []).push({ index: position, name })
  return record
}

export async function setTick(db: Database, planId: number, userId: number, { temp_id: tempId, index: position, name }: Tick, on: boolean): Promise<void> {
  if (on)
    await db.insert(planTicks).values({ planId, userId, tempId, position, name }).onConflictDoNothing()
  else
    await db.delete(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId), eq(planTicks.tempId, tempId), eq(planTicks.position, position), eq(planTicks.name, name)))
}

export async function replaceTicks(db: Database, planId: number, userId: number, record: TickRecord): Promise<void> {
  const rows = Object.entries(record).flatMap(([tempId, ticks]) => ticks.map(({ index, name }) => ({ planId, userId, tempId, position: index, name })))
  await db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    await tx.delete(planTicks).where(and(eq(planTicks.planId, planId), eq(planTicks.userId, userId)))
    if (rows.length)
      await tx.insert(planTicks).values(rows).onConflictDoNothing()
  })
}
