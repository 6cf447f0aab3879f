import type { AaRelation, TransferLog } from '@contract/calls/plan/billTransfers'
import type { Database } from '../database'
import type { Relation } from './billSettlement'
import { and, desc, eq, isNull, ne, not, notInArray, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { tellPlanChat } from '../chat/write'
import { idsOf, inOrder, isOneOf } from '../lists'
import { hold } from '../lock'
import { once } from '../once'
import { personFields } from '../people/author'
import { bills, transfers } from '../schema/bill'
import { planLeavers, planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { minuteText } from '../timeText'
import { nothing, openOf, relationsOf, toAmounts } from './billSettlement'
import { listTravellers } from './members'
import { forgetTransfer, tellOfDebts, tellOfRefusal, tellOfTransfer } from './news'
import { isAuthor } from './rights'

const PAGE = 20

/** Whether a transfer counts: the receiver has it, or has closed his account and can't say so any more. */
const counts = sql<boolean>`(${transfers.status} = 1 or ${transfers.status} = 0 and exists (select 1 from ${users} as gone where gone.id = ${transfers.receiverId} and gone.closed_at is not null))`

/** Both have said the same: one has written it down, and the other has confirmed it. */
const isFinal = sql<boolean>`(${transfers.status} = 1 and (${transfers.userId} <> ${transfers.receiverId} or ${transfers.isAgreed}))`

/** Somebody's relations to all with whom he has shared or settled anything in a plan. */
export async function readRelations(db: Database, planId: number, me: number): Promise<Map<number, Relation>> {
  const [shared, given] = await Promise.all([
    db.select({ payerId: bills.payerId, sharers: bills.sharers, share: sql<number>`(sum(${bills.share}) * 100)::float` })
      .from(bills)
      .where(and(eq(bills.planId, planId), sql`${bills.share} is not null`, or(eq(bills.payerId, me), sql`${me} = any(${bills.sharers})`)))
      .groupBy(bills.payerId, bills.sharers),
    db.select({ payerId: transfers.payerId, receiverId: transfers.receiverId, price: sql<number>`(coalesce(sum(${transfers.price}) filter (where ${counts}), 0) * 100)::float`, waiting: sql<number>`(coalesce(sum(${transfers.price}) filter (where ${transfers.status} = 0 and not ${counts}), 0) * 100)::float` })
      .from(transfers)
      .where(and(eq(transfers.planId, planId), or(eq(transfers.payerId, me), eq(transfers.receiverId, me))))
      .groupBy(transfers.payerId, transfers.receiverId),
  ])
  return relationsOf(me, shared, given)
}

/** What is open between somebody and each of the others, as a text that changes with it; empty when all is settled. */
export async function readOpen(db: Database, planId: number, me: number): Promise<string> {
  const relations = await readRelations(db, planId, me)
  return [...relations].map(([id, relation]) => [id, openOf(relation)]).filter(([, open]) => open).sort().join(' ')
}

/** Changes a plan's book. What is open stays everybody's own affair: whoever has left hears when it is another sum now. */
export async function changeBook<Result>(tx: Database, planId: number, change: () => Promise<Result>): Promise<Result> {
  // One change after the other: each is told as what it is.
  await hold(tx, plans, planId)
  const members = tx.select({ id: planMembers.userId }).from(planMembers).where(eq(planMembers.planId, planId))
  const left = await tx.select({ id: users.id }).from(planLeavers).innerJoin(users, eq(users.id, planLeavers.userId)).where(and(eq(planLeavers.planId, planId), notInArray(users.id, members), isNull(users.closedAt)))
  const before = await Promise.all(left.map(({ id }) => readOpen(tx, planId, id)))
  const result = await change()
  for (const [at, { id }] of left.entries()) {
    const open = await readOpen(tx, planId, id)
    if (open && open !== before[at])
      await tellOfDebts(tx, planId, id)
  }
  return result
}

/** How somebody stands with every other member, and with those who left and have shared or settled something with him. */
export async function listRelations(db: Database, planId: number, me: number): Promise<AaRelation[]> {
  const relations = await readRelations(db, planId, me)
  const people = await listTravellers(db, planId, [...relations.keys()])
  // Whoever has left knows nothing of people who came later.
  const isHere = people.some(({ id }) => id === me)
  return people.filter(({ id }) => id !== me && (isHere || relations.has(id))).map(userInfo => ({ user_id: userInfo.id, userInfo, ...toAmounts(relations.get(userInfo.id) ?? nothing) }))
}

interface Choice {
  /** Whose transfers: those that he received or paid, or both. */
  of?: { userId: number, received: boolean, paid: boolean }
  /** Only those with this one. */
  withId?: number
  page?: number
}

/** The latest first. */
export async function listTransfers(db: Database, planId: number, me: number, { of, withId, page }: Choice): Promise<TransferLog[]> {
  const received = of?.received ? and(eq(transfers.receiverId, of.userId), withId ? eq(transfers.payerId, withId) : undefined) : undefined
  const paid = of?.paid ? and(eq(transfers.payerId, of.userId), withId ? eq(transfers.receiverId, withId) : undefined) : undefined
  const ids = await idsOf(db, transfers.id, { where: and(eq(transfers.planId, planId), or(received, paid)), order: [], page, size: PAGE })
  const receivers = alias(users, 'receivers')
  const rows = await db.select({
    transfer: transfers,
    payUserInfo: personFields,
    toUserInfo: { id: receivers.id, nickname: receivers.nickname, avatar: receivers.avatar },
    counts,
    isFinal,
  })
    .from(transfers)
    .innerJoin(users, eq(users.id, transfers.payerId))
    .innerJoin(receivers, eq(receivers.id, transfers.receiverId))
    .where(isOneOf(transfers.id, ids))
  return inOrder(ids, rows, ({ transfer }) => transfer.id).map(({ transfer: { id, receiverId, price, note, images, at, status }, counts, isFinal, ...people }) =>
    ({ id, ...people, to_user_id: receiverId, is_final: isFinal ? 1 : 0, price, note, images, timeStr: minuteText(at), status: counts ? 1 : status }))
}

export async function planOfTransfer(db: Database, id: number): Promise<number | undefined> {
  const [transfer] = await db.select({ planId: transfers.planId }).from(transfers).where(eq(transfers.id, id))
  return transfer?.planId
}

type Transfer = Pick<typeof transfers.$inferInsert, 'payerId' | 'receiverId' | 'price' | 'note' | 'images'>

/** The same payment, as the other one of the two has written it down. */
function isAlike(planId: number, me: number, { payerId, receiverId, price }: Transfer) {
  return and(eq(transfers.planId, planId), eq(transfers.payerId, payerId), eq(transfers.receiverId, receiverId), eq(transfers.price, price), ne(transfers.userId, me), not(isFinal))
}

async function findAlike(tx: Database, planId: number, me: number, transfer: Transfer): Promise<number | undefined> {
  const [alike] = await tx.select({ id: transfers.id }).from(transfers).where(isAlike(planId, me, transfer)).orderBy(desc(transfers.id)).limit(1)
  return alike?.id
}

/** What somebody wants to write down is what the other one has written: nothing is added, and that one is final. */
async function agree(tx: Database, planId: number, me: number, id: number, transfer: Transfer): Promise<number | undefined> {
  const [agreed] = await tx.update(transfers).set({ status: 1, isAgreed: true }).where(and(eq(transfers.id, id), isAlike(planId, me, transfer))).returning({ id: transfers.id })
  if (agreed)
    await forgetTransfer(tx, planId, id)
  return agreed?.id
}

interface Sending {
  key?: string
  /** Which of the other one's this is, or 0 when it is none of them. */
  same?: number
}

/**
 * What a receiver enters himself has come. Where the other one has written down such a payment, its writer has to say first whether it is that one.
 * Nothing when it was sent before, and has been answered or deleted meanwhile.
 */
export async function addTransfer(db: Database, planId: number, me: number, transfer: Transfer, { key, same }: Sending = {}): Promise<number | { alike: number } | undefined> {
  const row = { planId, userId: me, ...transfer, status: transfer.receiverId === me ? 1 as const : 0 as const }
  let alike: number | undefined
  async function tellReceiver(tx: Database, id: number) {
    if (row.status === 0)
      await tellOfTransfer(tx, planId, me, id, row.receiverId)
    return id
  }
  /** Writes it down, unless it is the other one's. */
  async function store(tx: Database, write: () => Promise<number>) {
    if (same)
      return agree(tx, planId, me, same, transfer)
    alike = same === undefined ? await findAlike(tx, planId, me, transfer) : undefined
    return alike ? undefined : write()
  }
  const id = await once<number | undefined>(db, { userId: me, kind: 'transfer', key, content: row }, async (tx) => {
    // Two who write at the same time come one after the other, and nobody after the plan has gone.
    if (!await hold(tx, plans, planId))
      return undefined
    return store(tx, async () => {
      const [stored] = await tx.insert(transfers).values(row).returning({ id: transfers.id })
      await tellPlanChat(tx, me, planId, 'transfer', stored!.id)
      return tellReceiver(tx, stored!.id)
    })
  }, async (tx, id) => {
    await hold(tx, plans, planId)
    const isIt = eq(transfers.id, id)
    const isOpen = and(eq(transfers.planId, planId), eq(transfers.userId, me), not(isFinal), or(eq(transfers.status, 0), eq(transfers.receiverId, me)))
    const [first] = await tx.select({ id: transfers.id }).from(transfers).where(and(isIt, isOpen)).for('update')
    if (!first)
      return undefined
    const stored = await store(tx, async () => {
      await tx.update(transfers).set(row).where(isIt)
      // It may have another receiver now.
      await forgetTransfer(tx, planId, id)
      return tellReceiver(tx, id)
    })
    if (stored && stored !== id) {
      await tx.delete(transfers).where(isIt)
      await forgetTransfer(tx, planId, id)
    }
    return stored
  })
  return alike ? { alike } : id && await planOfTransfer(db, id) ? id : undefined
}

/** What the receiver says of a transfer that waits for him. Its payer hears when nothing came. */
export function answerTransfer(db: Database, me: number, id: number, status: 1 | -2): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [changed] = await tx.update(transfers).set({ status }).where(and(eq(transfers.id, id), eq(transfers.receiverId, me), eq(transfers.status, 0))).returning({ planId: transfers.planId, payerId: transfers.payerId })
    if (!changed)
      return false
    await forgetTransfer(tx, changed.planId, id)
    if (status === -2)
      await tellOfRefusal(tx, changed.planId, me, id, changed.payerId)
    return true
  })
}

/** Payer, receiver and the plan's author may take a transfer out, until it is final. */
export async function removeTransfer(db: Database, me: number, id: number): Promise<boolean> {
  const isOwnPlan = sql`exists (select 1 from ${plans} where ${plans.id} = ${transfers.planId} and ${isAuthor(me)})`
  const planId = await planOfTransfer(db, id) ?? 0
  const [gone] = await changeBook(db, planId, () => db.delete(transfers).where(and(eq(transfers.id, id), or(eq(transfers.payerId, me), eq(transfers.receiverId, me), isOwnPlan), not(isFinal))).returning({ id: transfers.id }))
  if (gone)
    await forgetTransfer(db, planId, id)
  return !!gone
}
