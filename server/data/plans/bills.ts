import type { BillEntry, BillGroup, BillInfo } from '@contract/calls/plan/bill'
import type { Database } from '../database'
import { and, desc, eq, inArray, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { personFields } from '../people/author'
import { bills } from '../schema/bill'
import { planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { dateText, minuteText } from '../timeText'
import { toTripPlace } from './tripPlace'

const PAGE = 20

const sum = sql<number>`coalesce(sum(${bills.price}), 0)::float`

/** What a trip has cost so far, its budget, and what each member paid. */
export async function readBillInfo(db: Database, planId: number): Promise<BillInfo> {
  const [[plan], [spent], friendList] = await Promise.all([
    db.select({ budget: plans.budget }).from(plans).where(eq(plans.id, planId)),
    db.select({ sum }).from(bills).where(eq(bills.planId, planId)),
    db.select({ userInfo: personFields, pay_number: sum })
      .from(planMembers)
      .innerJoin(users, eq(users.id, planMembers.userId))
      .leftJoin(bills, and(eq(bills.planId, planId), eq(bills.payerId, users.id)))
      .where(eq(planMembers.planId, planId))
      .groupBy(users.id, planMembers.at)
      .orderBy(planMembers.at, users.id),
  ])
  return { all_price: spent!.sum, budget_price: plan?.budget ?? 0, friendList }
}

/** What each of these trips has cost; those without expenses are missing. */
export async function sumBills(db: Database, planIds: number[]): Promise<Map<number, number>> {
  const rows = await db.select({ id: bills.planId, sum }).from(bills).where(inArray(bills.planId, planIds)).groupBy(bills.planId)
  return new Map(rows.map(row => [row.id, row.sum]))
}

export function listBillGroups(db: Database, planId: number): Promise<BillGroup[]> {
  return db.select({ group_icon: bills.icon, group_name: bills.category, price_all: sum })
    .from(bills)
    .where(eq(bills.planId, planId))
    .groupBy(bills.icon, bills.category)
    .orderBy(desc(sum), bills.category)
}

/** The latest expenses first, of all categories and payers or of one. */
export async function listBills(db: Database, planId: number, { page = 1, category, payerId }: { page?: number, category?: string, payerId?: number }): Promise<BillEntry[]> {
  const payers = alias(users, 'payers')
  const rows = await db.select({ bill: bills, writer: personFields, payer: { id: payers.id, avatar: payers.avatar, nickname: payers.nickname } })
    .from(bills)
    .innerJoin(users, eq(users.id, bills.userId))
    .innerJoin(payers, eq(payers.id, bills.payerId))
    .where(and(eq(bills.planId, planId), category ? eq(bills.category, category) : undefined, payerId ? eq(bills.payerId, payerId) : undefined))
    .orderBy(desc(bills.paidAt), desc(bills.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  const ids = [...new Set(rows.flatMap(({ bill }) => bill.sharers))]
  const sharers = ids.length ? await db.select(personFields).from(users).where(inArray(users.id, ids)) : []
  return rows.map(({ bill, writer, payer }) => ({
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
    aa_pay_price: bill.isShared && bill.sharers.length ? Math.round(bill.price * 100 / bill.sharers.length) / 100 : '',
  }))
}

export async function setBudget(db: Database, planId: number, budget: number): Promise<void> {
  await db.update(plans).set({ budget }).where(eq(plans.id, planId))
}
