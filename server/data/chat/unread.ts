import type { Database } from '../database'
import { and, eq, gt } from 'drizzle-orm'
import { notBlocked } from '../people/friends'
import { chatSides, messages } from '../schema/chat'

/** What others wrote to a user and he hasn't seen, in all conversations. */
export async function countUnread(db: Database, me: number): Promise<number> {
  const unseen = db.select({ id: messages.id })
    .from(chatSides)
    .innerJoin(messages, and(eq(messages.chatId, chatSides.chatId), eq(messages.userId, chatSides.otherId), gt(messages.id, chatSides.seenId)))
    .where(and(eq(chatSides.userId, me), gt(chatSides.lastId, chatSides.seenId), notBlocked(me, chatSides.otherId)))
  return db.$count(unseen.as('unseen'))
}
