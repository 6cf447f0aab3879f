import type { Database } from '../database'
import type { Room } from './room'
import { and, eq, sql } from 'drizzle-orm'
import { callOut } from '../database/calling'
import { hold } from '../lock'
import { tellOfChat } from '../plans/news'
import { chats, chatSides, messages } from '../schema/chat'
import { plans } from '../schema/plan'
import { isChatOf, nameOf } from './room'

/** What is stored of a message: its words, or what it shows. */
interface Writing {
  type: 'text' | 'image' | 'video' | 'note' | 'plan' | 'map' | 'user' | 'bill' | 'transfer' | 'travel'
  value?: string
  subjectId?: number
  key?: string
}

/** The conversation, locked until the transaction ends. Its first message creates it. */
async function lockChat(tx: Database, room: Room): Promise<number> {
  if ('planId' in room)
    await hold(tx, plans, room.planId)
  const find = () => tx.select({ id: chats.id }).from(chats).where(isChatOf(room)).for('update')
  const [chat] = await find()
  if (chat)
    return chat.id
  await tx.insert(chats).values(room).onConflictDoNothing()
  const [added] = await find()
  return added!.id
}

/** Stores a message once, however often it comes, and has all processes show it as soon as the transaction is through. */
async function write(tx: Database, userId: number, room: Room, writing: Writing): Promise<{ id: number, isNew: boolean }> {
  const chatId = await lockChat(tx, room)
  const [added] = await tx.insert(messages).values({ ...writing, chatId, userId }).onConflictDoNothing().returning({ id: messages.id })
  const [message] = added ? [added] : await tx.select({ id: messages.id }).from(messages).where(and(eq(messages.chatId, chatId), eq(messages.userId, userId), eq(messages.key, writing.key!)))
  // The key names something that was said elsewhere.
  if (!message)
    return write(tx, userId, room, { ...writing, key: undefined })
  const { id } = message
  if (added && 'firstId' in room)
    await renewSides(tx, chatId, room, id)
  await callOut(tx, `${nameOf(room)} ${id}`)
  return { id, isNew: !!added }
}

/** The conversation comes to the top of both lists. */
async function renewSides(tx: Database, chatId: number, { firstId, secondId }: { firstId: number, secondId: number }, lastId: number) {
  const sides = [[firstId, secondId], [secondId, firstId]] as const
  await tx.insert(chatSides)
    .values(sides.map(([userId, otherId]) => ({ chatId, userId, otherId, lastId })))
    .onConflictDoUpdate({ target: [chatSides.chatId, chatSides.userId], set: { lastId: sql`excluded.last_id`, isHidden: false } })
}

/** Says something, and answers the message's id. Members of a plan get notice of it, since its chat stands in no list. */
export function writeMessage(db: Database, userId: number, room: Room, writing: Writing): Promise<number> {
  return db.transaction(async (tx) => {
    const { id, isNew } = await write(tx, userId, room, writing)
    if (isNew && 'planId' in room)
      await tellOfChat(tx, room.planId, userId)
    return id
  })
}

/**
 * Tells the plan's chat that a member has written down an expense, a transfer or a diary post: within the transaction that stores it.
 * The line shows the entry as it stands when somebody reads it, and goes with it.
 */
export async function tellPlanChat(tx: Database, userId: number, planId: number, type: 'bill' | 'transfer' | 'travel', entryId: number): Promise<void> {
  await write(tx, userId, { planId }, { type, subjectId: entryId })
}
