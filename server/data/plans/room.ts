import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { eq, sql } from 'drizzle-orm'
import { lock } from '../lock'
import { plans } from '../schema/plan'

/** In bytes, for the days of all plans of one author: more than a thousand long trips. */
const ROOM = 200_000_000

/** Whether a plan's days may take so many bytes. They may always shrink. Whoever becomes its author in this moment had none before. */
export function hasRoomFor(bytes: number): SQL<boolean> {
  const taken = sql`(select coalesce(sum(octet_length(own.content)), 0) from ${plans} as own where own.user_id = ${plans.userId})`
  return sql<boolean>`case when ${bytes} <= octet_length(${plans.content}) then true else ${taken} - octet_length(${plans.content}) + ${bytes} <= ${ROOM} end`
}

/** Whether an author's plans leave no room for another one. Within a transaction, whoever asks next waits for its end. */
export async function isFull(db: Database, authorId: number): Promise<boolean> {
  await lock(db, `room of ${authorId}`)
  const [own] = await db.select({ isFull: sql<boolean>`coalesce(sum(octet_length(${plans.content})), 0) >= ${ROOM}` }).from(plans).where(eq(plans.userId, authorId))
  return own!.isFull
}
