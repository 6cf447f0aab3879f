/*
 * Reads stored messages and shapes them for one reader. The shared query joins each message with
 * its writer and leaves out lines whose entry is gone; callers add order and limit, and the rows
 * then pass through toMessages, which fetches the cards of all rows in one go. Rows keep the order
 * they come in.
 */
import type { ChatContent, ChatMessage } from '@contract/records/chat'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import type { Room } from './room'
import { momentText } from '@contract/momentText'
import { and, asc, desc, eq, gt, inArray, lt, sql } from 'drizzle-orm'
import { personFields } from '../people/author'
import { bills, transfers } from '../schema/bill'
import { chats, messages } from '../schema/chat'
import { diaryPosts } from '../schema/diary'
import { users } from '../schema/user'
import { readSubjects } from './cards'
import { isChatOf } from './room'

const PAGE = 30

/** The line of an entry that was taken back is gone; a card stays, and says so. */
const isThere = sql`case ${messages.type}
  when 'bill' then exists (select 1 from ${bills} where ${bills.id} = ${messages.subjectId})
  when 'transfer' then exists (select 1 from ${transfers} where ${transfers.id} = ${messages.subjectId})
  when 'travel' then exists (select 1 from ${diaryPosts} where ${diaryPosts.id} = ${messages.subjectId})
  else true end`

/**
 * The check for missing entries belongs in the query: filtered afterwards, a page of 30 could come
 * back short though more messages follow.
 */
function select(db: Database, where: SQL | undefined) {
  return db.select({ message: messages, writer: personFields }).from(messages).innerJoin(users, eq(users.id, messages.userId)).where(and(where, isThere)).$dynamic()
}

type StoredMessage = Awaited<ReturnType<typeof select>>[number]

/** Messages by their ids, in order. */
export function findMessages(db: Database, ids: number[]): Promise<StoredMessage[]> {
  return select(db, inArray(messages.id, ids)).orderBy(messages.id)
}

/** Messages as one reader gets them. */
export async function toMessages(db: Database, me: number, rows: StoredMessage[]): Promise<ChatMessage[]> {
  const subjectOf = await readSubjects(db, me, rows.map(({ message }) => message))

  function contentOf({ type, value, subjectId }: typeof messages.$inferSelect): ChatContent {
    // Without a subject, or when its card isn't there for this reader, the stored value is shown,
    // and null if that is empty.
    const subject = subjectId === null ? undefined : subjectOf(type, subjectId)
    if (subject)
      return subject
    // The types come from our own writer.
    return { type, value: type === 'map' ? JSON.parse(value) : value || null } as ChatContent
  }

  return rows.map(({ message, writer: { avatar, nickname } }) => ({
    ...contentOf(message),
    id: message.id,
    user_id: message.userId,
    userInfo: { avatar, nickname },
    add_time: Math.floor(message.createdAt.getTime() / 1000),
    time_show_str: momentText(message.createdAt.getTime()),
    key: message.userId === me ? message.key ?? undefined : undefined,
  }))
}

/** Some messages of a conversation: the latest, what came before one, or, the oldest first, what came after one. */
export async function readMessages(db: Database, me: number, room: Room, { before, after }: { before?: number, after?: number } = {}): Promise<ChatMessage[]> {
  // Compared with undefined, since 0 is a valid bound: after 0 reads from the very start. When
  // both are given, after wins.
  const range = after !== undefined ? gt(messages.id, after) : before !== undefined ? lt(messages.id, before) : undefined
  const chat = db.select({ id: chats.id }).from(chats).where(isChatOf(room))
  // With 70 messages after the given one, ascending order answers the first 30, so asking again
  // after the last of them leaves no gap. A room without a chat yet matches nothing and gives an
  // empty list.
  const rows = await select(db, and(eq(messages.chatId, chat), range)).orderBy((after === undefined ? desc : asc)(messages.id)).limit(PAGE)
  return toMessages(db, me, rows)
}
