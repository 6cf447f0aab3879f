/*
 * Fills the chats: first the talks of two, then a room for each plan with a journal that has bills
 * or diary posts. Both kinds go through `write`, which stores a room and its messages from oldest
 * to newest. Plans, their members, bills and diary posts must be stored before, since the plans'
 * rooms are made from them.
 */
import type { Database } from '../data/database'
import { asc, inArray } from 'drizzle-orm'
import { roomOfTwo } from '../data/chat/room'
import { bills } from '../data/schema/bill'
import { chats, chatSides, messages } from '../data/schema/chat'
import { diaryPosts } from '../data/schema/diary'
import { planMembers, plans } from '../data/schema/plan'
import { planWords, chats as talks } from './chats'
import { journals } from './journals'

const MINUTE = 60_000

/**
 * The chat's id is left out because it is known only once the room is stored; the time is required
 * because `write` sorts by it.
 */
type Line = Omit<typeof messages.$inferInsert, 'chatId'> & { createdAt: Date }

async function write(db: Database, room: typeof chats.$inferInsert, lines: Line[]) {
  const [chat] = await db.insert(chats).values(room).returning({ id: chats.id })
  // Messages get their ids in the order of insertion, so sorting first makes the ids rise with
  // time. The ids are answered in that order too.
  const inOrder = lines.toSorted((a, b) => a.createdAt.getTime() - b.createdAt.getTime())
  const added = await db.insert(messages).values(inOrder.map(line => ({ ...line, chatId: chat!.id }))).returning({ id: messages.id })
  return { chatId: chat!.id, ids: added.map(({ id }) => id) }
}

/** What people wrote to each other, some of it unread, and what the travellers of a plan say, spend and see. */
export async function fillChats(db: Database, people: Map<string, number>, ids: Map<string, number>, now: Date): Promise<void> {
  // Conversations sort by their last message's number.
  const lastSaid = ({ said }: typeof talks[number]) => said.at(-1)![1]
  // The talk that has been silent longest is written first: the last messages are 5168, 870, 654,
  // 204 and 25 minutes old in that order, so the freshest talk ends with the highest id.
  for (const { between, waiting, said } of talks.toSorted((a, b) => lastSaid(b) - lastSaid(a))) {
    const [one, other] = between.map(name => people.get(name)!) as [number, number]
    const { chatId, ids: written } = await write(db, roomOfTwo(one, other), said.map(([who, minutes, words]) => ({
      userId: who ? other : one,
      ...typeof words === 'string' ? { type: 'text', value: words } : { type: 'plan', subjectId: ids.get(words.plan)! },
      createdAt: new Date(now.getTime() - minutes * MINUTE),
    })))
    const last = written.at(-1)!
    // The first of the two has read everything, the other all but the last `waiting`. The
    // subtraction relies on the ids of one talk being consecutive: with a last id of 18 and 2
    // waiting, 16 is the last one seen.
    await db.insert(chatSides).values([
      { chatId, userId: one, otherId: other, lastId: last, seenId: last },
      { chatId, userId: other, otherId: one, lastId: last, seenId: last - waiting },
    ])
  }

  const planIds = journals.map(({ plan }) => ids.get(plan)!)
  const [spent, told, members, stored] = [
    await db.select().from(bills).where(inArray(bills.planId, planIds)),
    await db.select().from(diaryPosts).where(inArray(diaryPosts.planId, planIds)),
    await db.select().from(planMembers).where(inArray(planMembers.planId, planIds)).orderBy(asc(planMembers.at), asc(planMembers.userId)),
    await db.select({ id: plans.id }).from(plans).where(inArray(plans.id, planIds)),
  ]
  for (const { id: planId } of stored) {
    const entries = [
      ...spent.filter(bill => bill.planId === planId).map(({ id, userId, paidAt }) => ({ type: 'bill', subjectId: id, userId, createdAt: paidAt })),
      ...told.filter(post => post.planId === planId).map(({ id, userId, happenedAt }) => ({ type: 'travel', subjectId: id, userId, createdAt: happenedAt })),
    ]
    const travellers = members.filter(member => member.planId === planId)
    // Up to four entries, bills before diary posts, are each preceded by a text 20 minutes
    // earlier. The travellers take turns: with two of them, the texts fall to the first, second,
    // first and second. A plan with entries needs at least one member, as there is nobody to pick
    // otherwise.
    const words = entries.slice(0, planWords.length).map(({ createdAt }, i) => ({ type: 'text', value: planWords[i]!, userId: travellers[i % travellers.length]!.userId, createdAt: new Date(createdAt.getTime() - 20 * MINUTE) }))
    // A plan without entries gets no room, since an insert without rows throws.
    if (entries.length)
      await write(db, { planId }, [...entries, ...words])
  }
}
