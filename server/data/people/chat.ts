/*
 * Stores chat messages between users and counts those that their reader has not seen yet.
 */
import type { ChatMessage } from '@contract/calls/chat'
import type { Database } from '../database'
import { and, eq, isNull } from 'drizzle-orm'
import { chatMessages } from '../schema/chat'
import { users } from '../schema/user'

/** Answers the message's id; nothing when there is nobody to read it. */
export async function sendMessage(db: Database, fromUserId: number, toUserId: number, { type, value }: ChatMessage): Promise<number | undefined> {
  // An account that is closed counts as nobody, just like an id that was never given out.
  if (!await db.$count(users, and(eq(users.id, toUserId), isNull(users.closedAt))))
    return undefined
  // The value is kept as JSON text, so whoever reads it has to parse it. One row goes in without a
  // conflict clause: it comes back, or the insert throws.
  const [message] = await db.insert(chatMessages).values({ fromUserId, toUserId, type, value: JSON.stringify(value) }).returning({ id: chatMessages.id })
  return message!.id
}

export function countNewMessages(db: Database, userId: number): Promise<number> {
  return db.$count(chatMessages, and(eq(chatMessages.toUserId, userId), eq(chatMessages.seen, false)))
}
