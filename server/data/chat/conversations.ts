import type { Conversation } from '@contract/records/chat'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, eq, gt, or, sql } from 'drizzle-orm'
import { idsOf, inOrder, isOneOf } from '../lists'
import { personFields } from '../people/author'
import { hasBlocked, notBlocked } from '../people/friends'
import { chatSides, messages } from '../schema/chat'
import { users } from '../schema/user'
import { timeText } from '../timeText'

const PAGE = 20
/** Of long talks, so many unread messages are counted: the app shows "99+". */
const MOST = 99

/** What the other has written since, for queries of sides. */
const unseen = and(eq(messages.chatId, chatSides.chatId), eq(messages.userId, chatSides.otherId), gt(messages.id, chatSides.seenId))

/** What others wrote to a user and he hasn't seen, in all conversations. What blocked people wrote counts nowhere. */
export async function countUnread(db: Database, me: number): Promise<number> {
  const waiting = db.select({ id: messages.id }).from(chatSides).innerJoin(messages, unseen).where(and(eq(chatSides.userId, me), gt(chatSides.lastId, chatSides.seenId), notBlocked(me, chatSides.otherId)))
  return db.$count(waiting.as('waiting'))
}

const words: Record<string, string> = { image: '[图片]', video: '[视频]', note: '[笔记]', plan: '[计划]', user: '[名片]', map: '[位置]' }

/** The user's conversations, the latest first. */
export async function listConversations(db: Database, me: number, page?: number): Promise<Conversation[]> {
  const own = and(eq(chatSides.userId, me), eq(chatSides.isHidden, false))
  const ids = await idsOf(db, chatSides.chatId, { where: own, order: [chatSides.lastId], page, size: PAGE })
  if (!ids.length)
    return []
  const isBlocked = sql`${hasBlocked(me, chatSides.otherId)} or ${hasBlocked(chatSides.otherId, me)}`
  const rows = await db.select({
    chat: chatSides,
    last: messages,
    person: personFields,
    unseen: sql<number>`case when ${isBlocked} then 0 else (select count(*)::int from (select 1 from messages unseen where unseen.chat_id = ${chatSides.chatId} and unseen.user_id = ${chatSides.otherId} and unseen.id > ${chatSides.seenId} limit ${sql.raw(String(MOST))}) unseen) end`,
  })
    .from(chatSides)
    .innerJoin(users, eq(users.id, chatSides.otherId))
    .innerJoin(messages, eq(messages.id, chatSides.lastId))
    .where(and(own, isOneOf(chatSides.chatId, ids)))
  return inOrder(ids, rows, ({ chat }) => chat.chatId).map(({ chat, last, person: { avatar, nickname }, unseen }) => ({
    id: chat.chatId,
    msg_user_id: chat.otherId,
    to_user_info: { avatar, nickname },
    end_msg_id: last.id,
    end_msg: words[last.type] ?? last.value.slice(0, 100),
    end_msg_time: Math.floor(last.createdAt.getTime() / 1000),
    wordTime: timeText(last.createdAt),
    notSeeMsg: unseen,
  }))
}

const sideOf = (me: number, other: number): SQL | undefined => and(eq(chatSides.userId, me), eq(chatSides.otherId, other))

/** Everything up to a message has been seen; nothing is ever unseen again. True when that was news. */
export async function seeUpTo(db: Database, me: number, other: number, messageId: number): Promise<boolean> {
  const seen = await db.update(chatSides).set({ seenId: messageId }).where(and(sideOf(me, other), sql`${messageId} > ${chatSides.seenId} and ${messageId} <= ${chatSides.lastId}`)).returning({ id: chatSides.chatId })
  return seen.length > 0
}

/** Takes a conversation out of the user's list, read or not, unless somebody has written after the last message that he knows; false when it isn't there. */
export async function hideConversation(db: Database, me: number, other: number, lastId?: number): Promise<boolean> {
  const isLast = sql`${chatSides.lastId} <= ${lastId ?? chatSides.lastId}`
  const hidden = await db.update(chatSides).set({ isHidden: or(chatSides.isHidden, isLast), seenId: sql`case when ${isLast} then ${chatSides.lastId} else ${chatSides.seenId} end` }).where(sideOf(me, other)).returning({ id: chatSides.chatId })
  return hidden.length > 0
}
