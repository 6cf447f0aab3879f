import type { BoughtPlan } from '@contract/calls/plan/orders'
import type { Database } from '../database'
import { and, desc, eq, inArray, isNotNull, isNull, sql } from 'drizzle-orm'
import { hold } from '../lock'
import { moveMoney, toCents } from '../people/money'
import { planOrders } from '../schema/order'
import { planMarks, plans } from '../schema/plan'
import { users } from '../schema/user'
import { minuteText } from '../timeText'
import { allowed, isAuthor } from './rights'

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

/**
 * The money has come: from now on the buyer may copy the plan, and the seller has the price on his balance. Where either is gone,
 * or the plan is another's by now, the buyer has it on his own. Once, however often it is said.
 */
export async function settleOrder(db: Database, orderId: number): Promise<void> {
  const isOpen = and(eq(planOrders.id, orderId), isNull(planOrders.paidAt), isNull(planOrders.paidBackAt))
  await db.transaction(async (tx) => {
    const [known] = await tx.select().from(planOrders).where(isOpen)
    if (!known)
      return
    const { userId, sellerId, planId, price, name: detail } = known
    // Plans before people, as everywhere. Whose it is shows once nobody is removing it any more.
    const isHis = await hold(tx, plans, planId ?? 0) && await allowed(tx, planId ?? 0, isAuthor(sellerId ?? 0))
    const people = await tx.select({ id: users.id }).from(users).where(and(inArray(users.id, [userId, sellerId ?? 0]), isNull(users.closedAt))).orderBy(users.id).for('no key update')
    const isSold = isHis && people.some(({ id }) => id === sellerId)
    // Without its plan, the order leaves room for another one.
    const settled = await tx.update(planOrders).set(isSold ? { paidAt: sql`now()` } : { paidBackAt: sql`now()`, planId: null }).where(isOpen).returning({ id: planOrders.id })
    if (!settled.length)
      return
    if (isSold)
      await tx.insert(planMarks).values({ kind: 'paid', planId: planId!, userId }).onConflictDoNothing()
    if (price > 0)
      await moveMoney(tx, isSold ? sellerId! : userId, { cents: toCents(price), detail, ...isSold ? { reason: '计划售出', otherUserId: userId } : { reason: '购买计划退款' } })
  })
}

const isBought = (userId: number) => and(eq(planOrders.userId, userId), isNotNull(planOrders.paidAt))

export const countBoughtPlans = (db: Database, userId: number) => db.$count(planOrders, isBought(userId))

/** The last one first. */
export async function listBoughtPlans(db: Database, userId: number, page = 1): Promise<BoughtPlan[]> {
  const rows = await db.select().from(planOrders).where(isBought(userId)).orderBy(desc(planOrders.paidAt), desc(planOrders.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ id, planId, name, image, price, paidAt }) => ({ id, plan_id: planId, plan_name: name, plan_images: image, price, pay_time_text: minuteText(paidAt!) }))
}
