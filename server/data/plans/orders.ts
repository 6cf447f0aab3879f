import type { BoughtPlan } from '@contract/calls/plan/orders'
import type { Database } from '../database'
import { and, desc, eq, isNotNull, isNull, sql } from 'drizzle-orm'
import { moveMoney, toCents } from '../people/money'
import { planOrders } from '../schema/order'
import { planMarks } from '../schema/plan'
import { minuteText } from '../timeText'

const PAGE = 20

interface Sold { id: number, userId: number, name: string, image: string, copyPrice: string }

/** The user's order of a copy, at today's price. One that was tried before is the same. */
export async function openOrder(db: Database, userId: number, { id: planId, userId: sellerId, name, image, copyPrice }: Sold) {
  const sold = { sellerId, name, image, price: Number(copyPrice) }
  const [order] = await db.insert(planOrders).values({ userId, planId, ...sold }).onConflictDoUpdate({ target: [planOrders.userId, planOrders.planId], set: sold, setWhere: isNull(planOrders.paidAt) }).returning()
  return order
}

export async function readOrder(db: Database, userId: number, orderId: number) {
  const [order] = await db.select().from(planOrders).where(and(eq(planOrders.id, orderId), eq(planOrders.userId, userId)))
  return order
}

/** The money has come: from now on the buyer may copy the plan, and the seller has the price on his balance, once, however often it is said. */
export async function settleOrder(db: Database, orderId: number): Promise<void> {
  await db.transaction(async (tx) => {
    const [order] = await tx.update(planOrders).set({ paidAt: sql`now()` }).where(and(eq(planOrders.id, orderId), isNull(planOrders.paidAt))).returning()
    if (order?.planId)
      await tx.insert(planMarks).values({ kind: 'paid', planId: order.planId, userId: order.userId }).onConflictDoNothing()
    if (order?.sellerId && order.price > 0)
      await moveMoney(tx, order.sellerId, { cents: toCents(order.price), reason: '计划售出', detail: order.name, otherUserId: order.userId })
  })
}

const isBought = (userId: number) => and(eq(planOrders.userId, userId), isNotNull(planOrders.paidAt))

export const countBoughtPlans = (db: Database, userId: number) => db.$count(planOrders, isBought(userId))

/** The last one first. */
export async function listBoughtPlans(db: Database, userId: number, page = 1): Promise<BoughtPlan[]> {
  const rows = await db.select().from(planOrders).where(isBought(userId)).orderBy(desc(planOrders.paidAt), desc(planOrders.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ id, planId, name, image, price, paidAt }) => ({ id, plan_id: planId, plan_name: name, plan_images: image, price, pay_time_text: minuteText(paidAt!) }))
}
