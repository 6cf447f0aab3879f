/*
 * Carries a user's idea for a medal from its first wording to a decision. A suggestion waits in
 * state 0 and becomes 1 when accepted or 2 when refused. Its author can read it in each state but
 * change it only while it waits. Accepting copies it into the medals table, from where it can be
 * earned.
 */
import type { MedalSuggestion, SuggestionModel } from '@contract/calls/medal'
import type { Database } from '../database'
import type { Deed } from './medals'
import { and, desc, eq } from 'drizzle-orm'
import { once } from '../once'
import { medals, medalSuggestions } from '../schema/medal'
import { users } from '../schema/user'

const PAGE = 20
/** What such a medal gives. */
const EXP = 20

/**
 * Reading or changing by id goes through this, so a suggestion of somebody else looks just like
 * one that does not exist.
 */
const isOwn = (userId: number, id: number) => and(eq(medalSuggestions.id, id), eq(medalSuggestions.userId, userId))

/**
 * The contract says kyes where the column says keywords; saveSuggestion maps it back.
 */
function toSuggestion({ id, name, note, keywords, images, state }: typeof medalSuggestions.$inferSelect): MedalSuggestion {
  return { id, name, note, kyes: keywords, images, is_accept: state }
}

export async function listSuggestions(db: Database, userId: number, page = 1): Promise<MedalSuggestion[]> {
  // Pages count from 1: page 3 skips 40 rows.
  const rows = await db.select().from(medalSuggestions).where(eq(medalSuggestions.userId, userId)).orderBy(desc(medalSuggestions.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(toSuggestion)
}

export async function readSuggestion(db: Database, userId: number, id: number): Promise<MedalSuggestion | undefined> {
  const [row] = await db.select().from(medalSuggestions).where(isOwn(userId, id))
  return row && toSuggestion(row)
}

/** Stores a new suggestion, or changes one that still waits; nothing when there is no such one. */
export async function saveSuggestion(db: Database, userId: number, { id, kyes: keywords, ...fields }: SuggestionModel, key?: string): Promise<number | undefined> {
  const values = { ...fields, keywords }
  // The state is part of the condition, so a suggestion decided in the meantime is left as it is
  // and the result is undefined.
  const change = async (tx: Database, stored: number) =>
    (await tx.update(medalSuggestions).set(values).where(and(isOwn(userId, stored), eq(medalSuggestions.state, 0))).returning({ id: medalSuggestions.id }))[0]?.id
  if (id)
    return db.transaction(tx => change(tx, id))
  // Without an id it is a new one. once gets both ways to store it: the insert, and the change for
  // a row whose id is already known.
  return once(db, { userId, kind: 'medal', key, content: values }, async (tx) => {
    const [added] = await tx.insert(medalSuggestions).values({ ...values, userId }).returning({ id: medalSuggestions.id })
    return added?.id
  }, change)
}

/** All that wait for a word, the oldest first. */
export function openSuggestions(db: Database) {
  return db.select({ id: medalSuggestions.id, name: medalSuggestions.name, note: medalSuggestions.note, keywords: medalSuggestions.keywords, nickname: users.nickname })
    .from(medalSuggestions)
    .innerJoin(users, eq(users.id, medalSuggestions.userId))
    .where(eq(medalSuggestions.state, 0))
    .orderBy(medalSuggestions.id)
}

/**
 * Spread as it is into the medals row, so the field names have to match the columns.
 */
export interface Condition {
  deed: Deed
  needed: number
  /** A place or a city, where only visits to it count. */
  place?: string
}

/** Makes a medal of it, which everybody can earn from now on; false when there is no such suggestion, or its medal exists. */
export async function acceptSuggestion(db: Database, id: number, condition: Condition): Promise<boolean> {
  return db.transaction(async (tx) => {
    // Goes by the id alone, so one that was refused can still be accepted.
    const [accepted] = await tx.update(medalSuggestions).set({ state: 1 }).where(eq(medalSuggestions.id, id)).returning()
    if (!accepted)
      return false
    const { userId, name, note, keywords } = accepted
    // A second acceptance conflicts with the medal already made, inserts nothing and so gives
    // false.
    const made = await tx.insert(medals).values({ suggestionId: id, userId, name, note, keywords, ...condition, exp: EXP }).onConflictDoNothing().returning({ id: medals.id })
    return made.length > 0
  })
}

export async function refuseSuggestion(db: Database, id: number): Promise<boolean> {
  // Only one that waits can be refused; an accepted one keeps its state along with its medal.
  const refused = await db.update(medalSuggestions).set({ state: 2 }).where(and(eq(medalSuggestions.id, id), eq(medalSuggestions.state, 0))).returning({ id: medalSuggestions.id })
  return refused.length > 0
}
