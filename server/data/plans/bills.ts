/*
 * Reads the expenses of a plan as totals, groups, days, placed items and full entries, and also
 * deletes an expense or sets the budget. The totals share one SQL sum, and the list of days and
 * the filter by day both count days in China time. A filtered list runs in two steps: listBills
 * finds the ids of one page, and readBills loads those rows with their people and puts them back
 * in that order. Deleting runs inside changeBook, which needs the plan, so planOfBill looks that
 * up first.
 */
import type { BillDay, BilledItem, BillEntry, BillGroup, BillInfo } from '@contract/calls/plan/bill'
import type { Database } from '../database'
import { and, desc, eq, gte, inArray, isNotNull, lt, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { idsOf, inOrder, isOneOf } from '../lists'
import { personFields } from '../people/author'
import { bills } from '../schema/bill'
import { plans } from '../schema/plan'
import { users } from '../schema/user'
import { dateText, minuteText } from '../timeText'
import { changeBook } from './billTransfers'
import { listTravellers } from './members'
import { peopleOfBook } from './rights'
import { toTripPlace } from './tripPlace'

const PAGE = 20

/**
 * The cast to float makes the driver hand over a number, since Postgres numerics arrive as text.
 * The coalesce turns a sum over nothing into 0.
 */
const sum = sql<number>`coalesce(sum(${bills.price}), 0)::float`

/** What a trip has cost so far, its budget, and what each of those paid who are in it or stand in its book. */
export async function readBillInfo(db: Database, planId: number): Promise<BillInfo> {
  // The three reads don't depend on each other and run together. The travellers have to wait, as
  // listTravellers needs the ids from the book.
  const [[plan], paid, { rows: people }] = await Promise.all([
    db.select({ budget: plans.budget }).from(plans).where(eq(plans.id, planId)),
    db.select({ id: bills.payerId, sum }).from(bills).where(eq(bills.planId, planId)).groupBy(bills.payerId),
    db.execute(peopleOfBook(planId)) as unknown as Promise<{ rows: { id: number }[] }>,
  ])
  const paidBy = new Map(paid.map(({ id, sum }) => [id, sum]))
  const travellers = await listTravellers(db, planId, people.map(({ id }) => id))
  // Adding in hundredths and rounding once keeps float noise out of the total: 0.1 and 0.2 become
  // 10 + 20 = 30, then 0.3 and not 0.30000000000000004. Somebody who has paid nothing gets 0, as
  // does a plan without a budget.
  return {
    all_price: Math.round(paid.reduce((all, { sum }) => all + sum * 100, 0)) / 100,
    budget_price: plan?.budget ?? 0,
    friendList: travellers.map(userInfo => ({ userInfo, pay_number: paidBy.get(userInfo.id) ?? 0 })),
  }
}

/** What each of these trips has cost; those without expenses are missing. */
export async function sumBills(db: Database, planIds: number[]): Promise<Map<number, number>> {
  const rows = await db.select({ id: bills.planId, sum }).from(bills).where(inArray(bills.planId, planIds)).groupBy(bills.planId)
  return new Map(rows.map(row => [row.id, row.sum]))
}

export function listBillGroups(db: Database, planId: number): Promise<BillGroup[]> {
  // Icon and category form the group together, so one category used with two icons gives two rows.
  // Equal sums are ordered by category.
  return db.select({ group_icon: bills.icon, group_name: bills.category, price_all: sum })
    .from(bills)
    .where(eq(bills.planId, planId))
    .groupBy(bills.icon, bills.category)
    .orderBy(desc(sum), bills.category)
}

/**
 * The calendar day in China: 17:00 UTC on the 1st is 01:00 on the 2nd there. It must agree with
 * the +08:00 in startOf, or a day's total and its filtered list would hold different expenses.
 */
const dayOf = sql<string>`to_char(${bills.paidAt} at time zone 'Asia/Shanghai', 'YYYY-MM-DD')`

/** Where a day begins, or one so many days later. */
const startOf = (day: string, later = 0) => new Date(Date.parse(`${day}T00:00:00+08:00`) + later * 86_400_000)

/** The latest day first. */
export function listBillDays(db: Database, planId: number): Promise<BillDay[]> {
  // As text, YYYY-MM-DD sorts like the dates themselves. Days without expenses have no row.
  return db.select({ day: dayOf, price_all: sum }).from(bills).where(eq(bills.planId, planId)).groupBy(dayOf).orderBy(desc(dayOf))
}

export async function listBilledItems(db: Database, planId: number): Promise<BilledItem[]> {
  const { itemTempId, itemPosition, itemName, latitude, longitude, diaryPostId } = bills
  // An expense counts here once it is tied to an item of the plan or to a diary entry; one tied to
  // neither is left out.
  const rows = await db.select({ itemTempId, itemPosition, itemName, latitude, longitude, diaryPostId }).from(bills).where(and(eq(bills.planId, planId), or(isNotNull(itemTempId), isNotNull(diaryPostId))))
  return rows.map(({ itemTempId, itemPosition, itemName, latitude, longitude, diaryPostId }) => ({
    temp_id: itemTempId ?? '',
    index: itemPosition ?? 0,
    name: itemName ?? '',
    at: latitude === null ? undefined : `${latitude},${longitude}`,
    diary_id: diaryPostId ?? undefined,
  }))
}

/**
 * The filters add up: an expense has to meet each one that is given.
 */
interface Choice {
  page?: number
  category?: string
  payerId?: number
  /** Shared expenses alone in which this one takes part. */
  sharerId?: number
  /**
   * Written YYYY-MM-DD, as listBillDays gives it.
   */
  day?: string
}

/** The latest expenses first, of all categories and payers or of one. */
export async function listBills(db: Database, planId: number, { page, category, payerId, sharerId, day }: Choice): Promise<BillEntry[]> {
  // A missing filter becomes undefined, which drizzle's and() skips; an empty category or a payer
  // 0 counts as missing too. The day takes in its start but not its end: 2026-05-01 runs from
  // 16:00 UTC on April 30 up to, but without, 16:00 UTC on May 1.
  const where = and(
    eq(bills.planId, planId),
    category ? eq(bills.category, category) : undefined,
    payerId ? eq(bills.payerId, payerId) : undefined,
    sharerId ? and(isNotNull(bills.share), sql`${sharerId} = any(${bills.sharers})`) : undefined,
    day ? and(gte(bills.paidAt, startOf(day)), lt(bills.paidAt, startOf(day, 1))) : undefined,
  )
  return readBills(db, await idsOf(db, bills.id, { where, order: [bills.paidAt], page, size: PAGE }))
}

export async function planOfBill(db: Database, id: number): Promise<number | undefined> {
  const [bill] = await db.select({ planId: bills.planId }).from(bills).where(eq(bills.id, id))
  return bill?.planId
}

export async function readBills(db: Database, ids: number[]): Promise<BillEntry[]> {
  // The users table is joined twice, for the writer and for the payer, so the second join needs a
  // name of its own.
  const payers = alias(users, 'payers')
  const rows = await db.select({ bill: bills, writer: personFields, payer: { id: payers.id, avatar: payers.avatar, nickname: payers.nickname } })
    .from(bills)
    .innerJoin(users, eq(users.id, bills.userId))
    .innerJoin(payers, eq(payers.id, bills.payerId))
    .where(isOneOf(bills.id, ids))
  // Each sharer is fetched once for all the expenses together, and without sharers the query is
  // spared.
  const sharerIds = [...new Set(rows.flatMap(({ bill }) => bill.sharers))]
  const sharers = sharerIds.length ? await db.select(personFields).from(users).where(inArray(users.id, sharerIds)) : []
  return inOrder(ids, rows, ({ bill }) => bill.id).map(({ bill, writer, payer }) => ({
    id: bill.id,
    plan_id: bill.planId,
    user_id: bill.userId,
    user_info: writer,
    pay_user_info: payer,
    images: bill.images,
    group_icon: bill.icon,
    group_name: bill.category,
    note: bill.note,
    price: bill.price,
    pay_time: Math.floor(bill.paidAt.getTime() / 1000),
    pay_time_text: minuteText(bill.paidAt),
    dayTimeStr: dateText(bill.paidAt),
    ...toTripPlace(bill),
    need_aa: bill.isShared ? 1 : 0,
    aa_user_list: bill.sharers.flatMap(id => sharers.find(sharer => sharer.id === id) ?? []),
    aa_pay_price: bill.share ?? '',
  }))
}

/** Who wrote an expense or paid it, and the plan's author, may take it out. */
export async function removeBill(db: Database, me: number, id: number): Promise<boolean> {
  // The right to delete is part of the delete's own condition. Whoever lacks it matches no row and
  // gets false, just as for an expense that doesn't exist.
  const isOwnPlan = sql`exists (select 1 from ${plans} where ${plans.id} = ${bills.planId} and ${plans.userId} = ${me})`
  const planId = await planOfBill(db, id) ?? 0
  const gone = await changeBook(db, planId, () => db.delete(bills).where(and(eq(bills.id, id), or(eq(bills.userId, me), eq(bills.payerId, me), isOwnPlan))).returning({ id: bills.id }))
  return gone.length > 0
}

export async function setBudget(db: Database, planId: number, budget: number): Promise<void> {
  await db.update(plans).set({ budget }).where(eq(plans.id, planId))
}
