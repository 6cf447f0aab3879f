import type { SQL } from 'drizzle-orm'
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { once } from '../once'
import { plans } from '../schema/plan'
import { allowed, isMember } from './rights'

interface Entry {
  userId: number
  kind: 'bill' | 'diary'
  key: string | undefined
  content: { plan_id: number }
  table: PgTable & { id: PgColumn }
  /** All that a stored one says, as one text. */
  words: SQL
}

type Unwanted = 'outsider' | 'corrected' | 'gone'

/**
 * Stores a new entry of a plan, once. It waits on its phone for a line and goes out by itself: what was corrected or deleted since it
 * first came stays so, and it is answered "corrected" or "gone". What has arrived is known also when its writer has left the plan since;
 * anything else of his is an outsider's. `store` makes it, or brings the one of this id up to date.
 */
export async function enterOnce<Refusal = never>(db: Database, { table, words, ...sent }: Entry, store: (tx: Database, id?: number) => Promise<number | Refusal>): Promise<number | Refusal | Unwanted> {
  let refusal: Refusal | Unwanted = 'gone'
  async function stateOf(tx: Database, id: number) {
    const [row] = await tx.select({ state: sql<string>`md5(${words})` }).from(table as PgTable).where(eq(table.id, id))
    return row?.state
  }
  async function enter(tx: Database, first?: { id: number, state?: string }) {
    await hold(tx, plans, sent.content.plan_id)
    if (!await allowed(tx, sent.content.plan_id, isMember(sent.userId)))
      return void (refusal = 'outsider')
    const state = first && await stateOf(tx, first.id)
    if (first && state !== first.state)
      return void (refusal = state ? 'corrected' : 'gone')
    const id = await store(tx, first?.id)
    return typeof id === 'number' ? { id, state: await stateOf(tx, id) } : void (refusal = id)
  }
  return (await once(db, sent, enter, enter))?.id ?? refusal
}
