/*
 * Lets two operations meet on separate connections and checks that they neither deadlock nor leave
 * a wrong result. In each test but the last, a transaction stays open while a second call is
 * started without awaiting it; a pause lets that call get as far as it can, the transaction ends,
 * and only then is the outcome looked at. The last one checks that a call doesn't wait at all.
 * They need the real server behind `DATABASE_URL` and are skipped without it.
 */
import type { Database } from './database'
import process from 'node:process'
import { setTimeout as pause } from 'node:timers/promises'
import { nowhere } from '@contract/records/place'
import { newDays } from '@contract/records/plan'
import { sql } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../testing/freshDatabase'
import { mayTry } from './access/attempts'
import { writeMessage } from './chat/write'
import { addComment, removeComment } from './comments'
import { hold } from './lock'
import { likeComment, markPlan } from './marks'
import { closeAccount } from './people/closing'
import { removeBill } from './plans/bills'
import { saveBill } from './plans/billSave'
import { addTransfer, answerTransfer } from './plans/billTransfers'
import { leavePlan } from './plans/departures'
import { addDiaryPost } from './plans/diarySave'
import { addMember } from './plans/members'
import { seeChat } from './plans/news'
import { openOrder, settleOrder } from './plans/orders'
import { copyPlan, createPlan, readPlan, removePlan, savePlan } from './plans/plans'
import { plans } from './schema/plan'
import { attempts, users } from './schema/user'

/**
 * A condition that holds for whatever plan it is asked of.
 */
const all = sql`true`
const said = { content: '好', images: [], mentions: [] }
/**
 * Saved with id -1 in a database that has no bill yet; to go on with it, the deeds take the id
 * that `saveBill` answers.
 */
const bill = { id: -1, group_icon: 'a', group_name: '吃', price: 30, pay_time: 1_800_000_000 }
const moment = { id: -1, title: '', content: '雾', images: [], ...nowhere, user_ing_time: 1_800_000_000, to_bill: 0 as const, buy_price: 0, buy_name: '', group_icon: 'a', group_name: '吃' }

/**
 * `author` made the plan and removes it; `me` is a member of it and does the deed.
 */
interface Trip { db: Database, planId: number, author: number, me: number }

/** What somebody has done in a plan, and does while its author removes it. */
const deeds: Record<string, (trip: Trip) => Promise<() => Promise<unknown>>> = {
  'takes back his like': async function ({ db, me, planId }) {
    // What stands before the returned function is preparation and is finished before the plan is
    // held. Only the returned function runs against the removal.
    await markPlan(db, me, planId, 'like', true, all)
    return () => markPlan(db, me, planId, 'like', false, all)
  },
  'takes back a comment': async function ({ db, me, planId }) {
    const id = await addComment(db, me, { about: 'plan', id: planId }, said)
    return () => removeComment(db, me, id!)
  },
  'likes a comment': async function ({ db, me, author, planId }) {
    // The comment is the author's, so the like comes from somebody other than its writer.
    const id = await addComment(db, author, { about: 'plan', id: planId }, said)
    return () => likeComment(db, me, id!, true, 'plan')
  },
  'pays for a copy': async function ({ db, me, planId, author }) {
    const order = await openOrder(db, me, { id: planId, userId: author, name: '湖边', image: '', copyPrice: '9.9' })
    return () => settleOrder(db, order!.id)
  },
  'leaves': async ({ db, me, planId }) => () => leavePlan(db, planId, me),
  'copies it': async function ({ db, me, planId }) {
    // Read beforehand, so the copy starts from a plan that was still there.
    const stored = (await readPlan(db, me, planId))!
    return () => copyPlan(db, me, stored, '')
  },
  'writes down a payment': async ({ db, me, author, planId }) => () => addTransfer(db, planId, me, { payerId: me, receiverId: author, price: 30 }),
  'writes down an expense': async ({ db, me, planId }) => () => saveBill(db, me, { ...bill, plan_id: planId }),
  'takes out an expense': async function ({ db, me, planId }) {
    const id = await saveBill(db, me, { ...bill, plan_id: planId })
    // `removeBill` is handed a transaction, so the deed opens one of its own, apart from the one
    // that removes the plan.
    return () => db.transaction(tx => removeBill(tx, me, id as number))
  },
  'says that a payment didn\'t come': async function ({ db, me, author, planId }) {
    // The author writes the payment down with `me` as its receiver, so that `me` is the one who
    // can deny it.
    const id = await addTransfer(db, planId, author, { payerId: author, receiverId: me, price: 30 })
    return () => answerTransfer(db, me, id as number, -2)
  },
  'closes his account with something open': async function ({ db, me, planId }) {
    // The shared expense is what is still open when the account closes.
    await saveBill(db, me, { ...bill, plan_id: planId, need_aa: 1 })
    return () => closeAccount(db, me)
  },
  'writes into the diary': async ({ db, me, planId }) => () => addDiaryPost(db, me, { ...moment, plan_id: planId }),
  'says something': async function ({ db, me, author, planId }) {
    // The chat already has a message that the author has seen, so the deed writes into one that is
    // in use.
    await writeMessage(db, me, { planId }, { type: 'text', value: '早' })
    await seeChat(db, planId, author)
    return () => writeMessage(db, me, { planId }, { type: 'text', value: '早' })
  },
}

// Each deed becomes a test of its own, with its key put in place of `%s`.
it.runIf(process.env.DATABASE_URL).each(Object.entries(deeds))('somebody %s while the plan is removed, and neither waits for the other', async (_, prepare) => {
  const { db } = await freshDatabase()
  const [author, me] = (await db.insert(users).values([{}, {}]).returning()).map(({ id }) => id) as [number, number]
  const planId = await createPlan(db, author, { name: '湖边' })
  await addMember(db, planId, me)
  const act = await prepare({ db, planId, author, me })
  let acting: Promise<unknown> | undefined
  await db.transaction(async (tx) => {
    // The plan is held before the deed starts, so the deed has to stop at it with whatever it has
    // locked by then. If the removal needs one of those locks next, each waits for the other and
    // Postgres breaks off one of them: deeds have to take the plan first.
    await hold(tx, plans, planId)
    // Awaiting it here could hang: the deed may wait for this very transaction. A failure is
    // turned into a value, so that it is no unhandled rejection; drizzle wraps the error of the
    // database, hence `cause`.
    acting = act().catch(error => error.cause ?? error)
    await pause(200)
    await removePlan(tx, author, planId)
  })
  // A deed may well fail because the plan is gone; only a deadlock is wrong. Should the removal be
  // the one broken off, the transaction above throws and the test fails there.
  expect(await acting).not.toMatchObject({ message: expect.stringContaining('deadlock') })
})

it.runIf(process.env.DATABASE_URL)('who pays for a plan while its author removes it has his money back', async () => {
  const { db } = await freshDatabase()
  const [author, friend, buyer] = (await db.insert(users).values([{}, {}, {}]).returning()).map(({ id }) => id) as [number, number, number]
  const planId = await createPlan(db, author, { name: '湖边' })
  // Its book outlives it.
  await addMember(db, planId, friend)
  // An expense by a member who then leaves, so the plan has a book to keep when it goes.
  await saveBill(db, friend, { ...bill, plan_id: planId })
  await leavePlan(db, planId, friend)
  const order = await openOrder(db, buyer, { id: planId, userId: author, name: '湖边', image: '', copyPrice: '9.9' })
  let paying: Promise<void> | undefined
  await db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    // Started while the plan is held, so the payment can only go on once the removal is committed.
    // No error is caught here: `await paying` fails the test if settling throws.
    paying = settleOrder(db, order!.id)
    await pause(200)
    await removePlan(tx, author, planId)
  })
  await paying
  // By id these are author, friend and buyer: the author has earned nothing, and the 9.9 are on
  // the buyer's account.
  expect((await db.select({ money: users.money }).from(users).orderBy(users.id)).map(({ money }) => Number(money))).toEqual([0, 0, 9.9])
})

it.runIf(process.env.DATABASE_URL)('who saves a trip while it becomes his has room for it', async () => {
  const { db } = await freshDatabase()
  const [author, friend] = (await db.insert(users).values([{}, {}]).returning()).map(({ id }) => id) as [number, number]
  const planId = await createPlan(db, author, { name: '湖边' })
  await addMember(db, planId, friend)
  let saving: ReturnType<typeof savePlan> | undefined
  await db.transaction(async (tx) => {
    // Here the removal comes before the rival call: until the commit, `savePlan` still sees the
    // plan as the author's, and afterwards it is the friend's.
    await removePlan(tx, author, planId)
    // Two days are saved, so there has to be room for them in the plan as the friend takes it
    // over.
    saving = savePlan(db, friend, planId, { plan_json: { list: newDays(2), map: {} } })
    await pause(200)
  })
  expect(await saving).toBe(true)
})

it.runIf(process.env.DATABASE_URL)('a reply to a comment that goes meanwhile is refused', async () => {
  const { db } = await freshDatabase()
  const [{ id: me }] = (await db.insert(users).values({}).returning()) as [typeof users.$inferSelect]
  const subject = { about: 'plan' as const, id: await createPlan(db, me, { name: '湖边' }) }
  const id = (await addComment(db, me, subject, said))!
  let replying: Promise<unknown> | undefined
  await db.transaction(async (tx) => {
    // Given `tx`, the removal stays uncommitted until the callback ends, so the reply still finds
    // its parent when it starts.
    await removeComment(tx, me, id)
    replying = addComment(db, me, subject, { ...said, parentId: id }).catch(error => error)
    await pause(200)
  })
  // A refusal is undefined. An error, such as one about a missing parent, would arrive here as a
  // value and fail the test.
  expect(await replying).toBeUndefined()
})

it.runIf(process.env.DATABASE_URL)('whoever counts a try waits for nobody else\'s', async () => {
  const { db } = await freshDatabase()
  // The row is there before the transaction starts, so counting `his` changes an existing row and
  // keeps it locked until the commit.
  await db.insert(attempts).values({ key: 'his', count: 1, since: new Date(0) })
  await db.transaction(async (tx) => {
    await mayTry(tx, 'his', 1, 60)
    // The transaction can't end before this line does, so a call that waited for it would hang for
    // good. The race turns that into the answer "waits" after two seconds, which isn't true and
    // fails the test.
    expect(await Promise.race([mayTry(db, 'mine', 1, 60), pause(2000, 'waits')])).toBe(true)
  })
})
