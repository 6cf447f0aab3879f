import type { Settings } from '../../settings'
import type { Database } from '../database'
import { and, eq, inArray, isNotNull, or, sql } from 'drizzle-orm'
import { tell } from '../people/notices'
import { stores } from '../schema/city'
import { afterSaleLog, afterSales, pickupCodes, shopLines, shopOrders } from '../schema/shop'
import { agree, expectedRefund, heldLines, moveAfterSale } from './afterSales'
import { openAfterSales } from './moves'
import { linesOf, lockOrder, moveLine } from './orders'

/** Sends out all of an order that may be sent: what somebody may get his money for stays. Answers how many lines went. */
export function ship(db: Database, orderId: number, parcelName: string, parcelNumber: string): Promise<number> {
  return db.transaction(async (tx) => {
    const order = await lockOrder(tx, orderId)
    if (!order?.paidAt)
      return 0
    const lines = await linesOf(tx, orderId)
    const held = await heldLines(tx, lines.map(({ id }) => id))
    const shippedAt = new Date()
    let sent = 0
    for (const line of lines.filter(({ id }) => !held.has(id)))
      sent += Number(await moveLine(tx, line, 'ship', 'merchant', { parcelName, parcelNumber, shippedAt }))
    if (sent)
      await tell(tx, { to: order.userId, group: 'other', title: '您的订单已发货', note: lines[0]!.title, image: lines[0]!.image, path: `/pages/order/detail?id=${orderId}` })
    return sent
  })
}

/** What was sent last of an order wasn't, or in another parcel: it waits to be sent again. Answers how many lines do. */
export function takeBack(db: Database, orderId: number): Promise<number> {
  return db.transaction(async (tx) => {
    const order = await lockOrder(tx, orderId)
    const lines = (await linesOf(tx, orderId)).filter(({ state, shippedAt }) => state === 'toReceive' && shippedAt)
    const held = await heldLines(tx, lines.map(({ id }) => id))
    const last = Math.max(...lines.map(({ shippedAt }) => shippedAt!.getTime()))
    const back = lines.filter(({ id, shippedAt }) => shippedAt!.getTime() === last && !held.has(id))
    for (const line of back)
      await moveLine(tx, line, 'takeBack', 'merchant', { parcelName: '', parcelNumber: '', shippedAt: null })
    if (back.length)
      await tell(tx, { to: order!.userId, group: 'other', title: '您的订单尚未发出，之前的发货通知有误', note: back[0]!.title, image: back[0]!.image, path: `/pages/order/detail?id=${orderId}` })
    return back.length
  })
}

/** The buyer has fetched the piece of this code. Answers its line; a text says why it isn't handed over. */
export function redeem(db: Database, code: string): Promise<typeof shopLines.$inferSelect | string> {
  return db.transaction(async (tx) => {
    const [found] = await tx.select({ line: shopLines }).from(pickupCodes).innerJoin(shopLines, eq(shopLines.id, pickupCodes.lineId)).where(eq(pickupCodes.code, code))
    if (!found)
      return '核销码不存在'
    const { id, orderId } = found.line
    await lockOrder(tx, orderId)
    if ((await heldLines(tx, [id])).size)
      return '该商品正在申请售后'
    const isNew = await tx.update(pickupCodes).set({ state: 'used' }).where(and(eq(pickupCodes.code, code), eq(pickupCodes.state, 'nouse'))).returning()
    if (!isNew.length)
      return '核销码已失效'
    const isLast = !await tx.$count(pickupCodes, and(eq(pickupCodes.lineId, id), eq(pickupCodes.state, 'nouse')))
    const line = (await linesOf(tx, orderId)).find(line => line.id === id)!
    if (isLast)
      await moveLine(tx, line, 'handOver', 'merchant')
    return line
  })
}

/** The orders with goods that are still to be sent, the oldest first, then those whose buyers come, by their time. */
export async function waitingOrders(db: Database) {
  const codes = db.$count(pickupCodes, and(eq(pickupCodes.lineId, shopLines.id), eq(pickupCodes.state, 'nouse')))
  const isWaiting = or(eq(shopLines.state, 'toShip'), and(eq(shopLines.state, 'toReceive'), eq(shopOrders.delivery, 'selfetch')))
  const inTurn = sql`case when ${shopOrders.delivery} = 'selfetch' then ${shopOrders.date} end nulls first`
  const rows = await db.select({ order: shopOrders, store: stores.name, line: shopLines, codes }).from(shopLines).innerJoin(shopOrders, eq(shopOrders.id, shopLines.orderId)).leftJoin(stores, eq(stores.id, shopOrders.storeId)).where(and(isNotNull(shopOrders.paidAt), isWaiting)).orderBy(inTurn, shopOrders.id, shopLines.id)
  const held = await heldLines(db, rows.map(({ line }) => line.id))
  const lines = rows.map(({ line, codes }) => ({ ...line, pieces: line.state === 'toShip' ? line.count - line.refunded : codes, isHeld: held.has(line.id) }))
  return [...new Map(rows.map(({ order, store }) => [order.id, { ...order, store, lines: lines.filter(({ orderId }) => orderId === order.id) }])).values()]
}

/** What buyers want to give back, the oldest first, with the parcel in which it comes and what would be paid for it. */
export async function openClaims(db: Database) {
  const rows = await db.select({ claim: afterSales, line: shopLines, parcel: afterSaleLog.content }).from(afterSales).innerJoin(shopLines, eq(shopLines.id, afterSales.lineId)).leftJoin(afterSaleLog, and(eq(afterSaleLog.afterSaleId, afterSales.id), eq(afterSaleLog.state, 'sentBack'))).where(inArray(afterSales.state, [...openAfterSales])).orderBy(afterSales.id)
  return Promise.all(rows.map(async ({ claim, ...about }) => ({ ...claim, ...about, cents: await expectedRefund(db, claim) })))
}

/** The merchant says yes: to an application, with the address to which its goods go, or that they have come back. */
export async function settle(db: Database, settings: Pick<Settings, 'local'>, id: number, content?: string): Promise<boolean> {
  const [claim] = await db.select().from(afterSales).where(eq(afterSales.id, id))
  if (claim?.state === 'applied')
    return agree(db, settings, claim, content)
  return claim?.state !== 'awaited' && moveAfterSale(db, settings, id, 'refund', 'merchant', { content })
}

/** He pays without waiting for the goods, which may stay where they are. */
export async function payAtOnce(db: Database, settings: Pick<Settings, 'local'>, id: number, content?: string): Promise<boolean> {
  return await agree(db, settings, { id, hasGoods: false }, content) || moveAfterSale(db, settings, id, 'refund', 'merchant', { content })
}
