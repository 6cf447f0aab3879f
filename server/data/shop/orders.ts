import type { PayType } from '@contract/records/shop'
import type { Database } from '../database'
import type { Basket } from './basket'
import type { LineState, MoveOf, Who } from './moves'
import { randomInt } from 'node:crypto'
import { MOST_PIECES } from '@contract/records/shop'
import { and, eq, gt, sql, sum } from 'drizzle-orm'
import { lock } from '../lock'
import { moveMoney } from '../people/money'
import { goodsKinds, pickupCodes, shopLines, shopOrders, shopPayments } from '../schema/shop'
import { minuteText } from '../timeText'
import { returnCoupon, useCoupon } from './coupons'
import { firstState, mayMove, moves, PAY_TIME, stateOfPaid } from './moves'

export type Order = typeof shopOrders.$inferSelect
export type Contact = Partial<Pick<Order, 'remark' | 'consignee' | 'phone' | 'province' | 'city' | 'area' | 'address' | 'storeId' | 'date'>>

/** Numbers that users read out to each other. */
export const serialNumber = () => minuteText(Date.now()).replace(/\D/g, '') + String(randomInt(1e8)).padStart(8, '0')

/** The order, and nobody else changes it before this transaction ends. */
export async function lockOrder(tx: Database, id: number, userId?: number): Promise<Order | undefined> {
  const [order] = await tx.select().from(shopOrders).where(and(eq(shopOrders.id, id), userId === undefined ? undefined : eq(shopOrders.userId, userId))).for('update')
  return order
}

export const linesOf = (db: Database, orderId: number) => db.select().from(shopLines).where(eq(shopLines.orderId, orderId)).orderBy(shopLines.id)

/** Takes pieces from the stock, or gives them back. */
export async function moveStock(tx: Database, lines: { kindId: number, count: number }[], by: 1 | -1) {
  // In the order of their ids, as everywhere.
  for (const { kindId, count } of lines.toSorted((a, b) => a.kindId - b.kindId))
    await tx.update(goodsKinds).set({ stock: sql`${goodsKinds.stock} + ${by * count}::int` }).where(eq(goodsKinds.id, kindId))
}

export async function findOrder(db: Database, userId: number, id: number): Promise<Order | undefined> {
  const [order] = await db.select().from(shopOrders).where(and(eq(shopOrders.id, id), eq(shopOrders.userId, userId)))
  return order
}

/** Whether a buyer may have so many more pieces set aside for him. None of his other orders comes between before this transaction ends. */
export async function mayReserve(tx: Database, userId: number, pieces: number): Promise<boolean> {
  await lock(tx, `orders of ${userId}`)
  const waiting = and(eq(shopOrders.userId, userId), eq(shopOrders.state, 'unpaid'), gt(shopOrders.expiresAt, sql`now()`))
  const [reserved] = await tx.select({ pieces: sum(shopLines.count).mapWith(Number) }).from(shopLines).innerJoin(shopOrders, eq(shopOrders.id, shopLines.orderId)).where(waiting)
  return (reserved?.pieces ?? 0) + pieces <= MOST_PIECES
}

/** Orders what is in a basket that was locked within this transaction, and takes the goods. */
export async function placeOrder(tx: Database, userId: number, { lines, delivery, couponId, bill: { goods, discount, postage, total } }: Basket, contact: Contact): Promise<{ id: number }> {
  const [order] = await tx.insert(shopOrders).values({
    ...contact,
    userId,
    sn: serialNumber(),
    delivery,
    goods,
    discount,
    postage,
    total,
    expiresAt: new Date(Date.now() + PAY_TIME),
  }).returning({ id: shopOrders.id })
  const { id } = order!
  if (discount && couponId)
    await useCoupon(tx, couponId, id)
  await tx.insert(shopLines).values(lines.map(({ kind, of, cents, count }) => ({
    ...{ orderId: id, goodsId: of.id, kindId: kind.id },
    ...{ title: of.title, kind: kind.name, image: kind.image, cents, count, sent: delivery === 'autosend' ? kind.sent : '' },
  })))
  await moveStock(tx, lines.map(({ kind, count }) => ({ kindId: kind.id, count })), -1)
  return { id }
}

/** Has an order that is locked sent as its buyer says now. */
export async function changeContact(tx: Database, id: number, contact: Contact): Promise<void> {
  await tx.update(shopOrders).set(contact).where(eq(shopOrders.id, id))
}

/** Ends an order that isn't paid. False when there is none to end. */
export function closeOrder(db: Database, id: number, move: 'cancel' | 'expire', userId?: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const order = await lockOrder(tx, id, userId)
    if (!order || !mayMove('order', order.state, move, move === 'cancel' ? 'buyer' : 'clock'))
      return false
    await close(tx, order, move)
    return true
  })
}

async function close(tx: Database, { id }: Order, move: 'cancel' | 'expire') {
  const { to, returns } = moves.order[move]
  if (returns.includes('stock'))
    await moveStock(tx, await linesOf(tx, id), 1)
  if (returns.includes('coupon'))
    await returnCoupon(tx, id)
  await tx.update(shopOrders).set({ state: to }).where(eq(shopOrders.id, id))
}

const isLate = ({ expiresAt, isSample }: Order) => !isSample && expiresAt.getTime() <= Date.now()

/** Pays from the balance, once, however often it is asked for. A text says why not. */
export function payFromBalance(db: Database, userId: number, id: number): Promise<true | string> {
  return db.transaction(async (tx) => {
    const order = await lockOrder(tx, id, userId)
    const refusal = order ? await whyNotPay(tx, order) : '订单不存在'
    if (!order || refusal)
      return refusal
    if (order.paidAt)
      return true
    if (order.total && !await moveMoney(tx, userId, { cents: -order.total, reason: '商城购物', detail: order.sn }))
      return '余额不足，请选择其他支付方式'
    await begin(tx, order, 'wallet')
    return true
  })
}

/** Empty for an order that waits for its money or has it. One whose time is over ends here. */
async function whyNotPay(tx: Database, order: Order): Promise<string> {
  if (order.state === 'unpaid' && isLate(order)) {
    await close(tx, order, 'expire')
    return '订单已过期'
  }
  return order.state === 'expired' ? '订单已过期' : order.state === 'cancelled' ? '订单已取消' : ''
}

/** A payment provider has the money of an order. What comes twice or too late goes to the buyer's balance. */
export function takePayment(db: Database, id: number, payType: PayType): Promise<void> {
  return db.transaction(async (tx) => {
    const order = (await lockOrder(tx, id))!
    const isNew = await tx.insert(shopPayments).values({ orderId: id, payType, cents: order.total }).onConflictDoNothing().returning()
    if (!isNew.length)
      return
    if (order.state === 'unpaid' && !isLate(order))
      return begin(tx, order, payType)
    // Money before goods: somebody may be paying for the same ones from this balance.
    await moveMoney(tx, order.userId, { cents: order.total, reason: '多付款项退回', detail: order.sn })
    await whyNotPay(tx, order)
  })
}

/** The order is paid: its lines begin their ways. */
async function begin(tx: Database, { id, delivery }: Order, payType: PayType) {
  const state = firstState[delivery]
  await tx.update(shopLines).set({ state, receivedAt: state === 'done' ? sql`now()` : null }).where(eq(shopLines.orderId, id))
  const lines = await linesOf(tx, id)
  if (delivery === 'selfetch')
    await tx.insert(pickupCodes).values(lines.flatMap(line => Array.from({ length: line.count }, () => ({ lineId: line.id, code: String(randomInt(1e11, 1e12)) }))))
  for (const { kindId, count } of lines.toSorted((a, b) => a.kindId - b.kindId))
    await tx.update(goodsKinds).set({ sales: sql`${goodsKinds.sales} + ${count}::int` }).where(eq(goodsKinds.id, kindId))
  await tx.update(shopOrders).set({ state, payType, paidAt: sql`now()`, isSample: false }).where(eq(shopOrders.id, id))
}

/** Moves a line of an order that is locked, and the order with it. False when the line doesn't stand there. */
export async function moveLine(tx: Database, line: { id: number, orderId: number, state: LineState }, move: MoveOf<'line'>, who: Who, set: Partial<typeof shopLines.$inferInsert> = {}): Promise<boolean> {
  if (!mayMove('line', line.state, move, who))
    return false
  const state = moves.line[move].to
  await tx.update(shopLines).set({ ...set, state, ...state === 'done' && { receivedAt: new Date() } }).where(eq(shopLines.id, line.id))
  await tx.update(shopOrders).set({ state: stateOfPaid(await linesOf(tx, line.orderId)) }).where(eq(shopOrders.id, line.orderId))
  return true
}

/** The buyer has got a line, or so much time has passed that he must have. */
export function receiveLine(db: Database, orderId: number, lineId: number, who: Who, userId?: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const order = await lockOrder(tx, orderId, userId)
    const line = order?.paidAt && order.delivery !== 'selfetch' && (await linesOf(tx, orderId)).find(({ id }) => id === lineId)
    return line ? moveLine(tx, line, 'receive', who) : false
  })
}
