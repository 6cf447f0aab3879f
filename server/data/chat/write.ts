import type { Database } from '../database'
import { and, eq, sql } from 'drizzle-orm'
import { chats, chatSides, messages } from '../schema/chat'

/** What is stored of a message: its words, or what it shows. */
export interface Writing {
  type: 'text' | 'image' | 'video' | 'note' | 'plan' | 'map' | 'user' | 'bill' | 'transfer' | 'travel'
  value?: string
  subjectId?: number
  key?: string
}

type Members = { planId: number } | { firstId: number, secondId: number }

/** The conversation of a plan or of two users, locked until the transaction ends. Its first message creates it. */
async function lockChat(tx: Database, members: Members): Promise<number> {
  const same = 'planId' in members ? eq(chats.planId, members.planId) : and(eq(chats.firstId, members.firstId), eq(chats.secondId, members.secondId))
  const find = () => tx.select({ id: chats.id }).from(chats).where(same).for('update')
  const [chat] = await find()
  if (chat)
    return chat.id
  await tx.insert(chats).values(members).onConflictDoNothing()
  const [added] = await find()
  return added!.id
}

/** Stores a message once, and calls it out to all processes as soon as the transaction is through. */
async function write(tx: Database, members: Members, userId: number, writing: Writing): Promise<{ id: number, chatId: number }> {
  const chatId = await lockChat(tx, members)
  const [added] = await tx.insert(messages).values({ ...writing, chatId, userId }).onConflictDoNothing().returning({ id: messages.id })
  const [message] = added ? [added] : await tx.select({ id: messages.id }).from(messages).where(and(eq(messages.userId, userId), eq(messages.key, writing.key!)))
  await tx.execute(sql`select pg_notify('chat', ${`${chatId} ${message!.id}`})`)
  return { id: message!.id, chatId }
}

/** Writes to another user; the conversation comes to the top of both lists. Answers the message's id. */
export function writeToUser(db: Database, userId: number, otherId: number, writing: Writing): Promise<number> {
  return db.transaction(async (tx) => {
    const { id, chatId } = await write(tx, { firstId: Math.min(userId, otherId), secondId: Math.max(userId, otherId) }, userId, writing)
    const last = { chatId, lastId: id }
    await tx.insert(chatSides)
      .values([{ ...last, userId, otherId }, { ...last, userId: otherId, otherId: userId }])
      .onConflictDoUpdate({ target: [chatSides.chatId, chatSides.userId], set: { lastId: sql`greatest(${chatSides.lastId}, excluded.last_id)`, isHidden: false } })
    return id
  })
}

/** Writes into the chat of a plan's members. */
export function writeToPlan(db: Database, userId: number, planId: number, writing: Writing): Promise<number> {
  return db.transaction(async tx => (await write(tx, { planId }, userId, writing)).id)
}

/**
 * Tells the plan's chat that a member has written down an expense, a transfer or a diary post: within the transaction that stores it.
 * The line shows the entry as it stands when somebody reads it, and goes with it.
 */
export async function tellPlanChat(tx: Database, userId: number, planId: number, type: 'bill' | 'transfer' | 'travel', entryId: number): Promise<void> {
  await write(tx, { planId }, userId, { type, subjectId: entryId })
}
