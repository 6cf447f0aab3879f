import type { Settings } from '../../settings'
import type { Database } from '../database'
import { and, eq, inArray } from 'drizzle-orm'
import { tell } from '../people/notices'
import { afterSales, pickupCodes, shopLines, shopOrders } from '../schema/shop'
import { agree, heldLines, moveAfterSale } from './afterSales'
import { awaitingMerchant } from './moves'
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

/** The buyer has fetched the piece of this code; a text says why it isn't handed over. */
export function redeem(db: Database, code: string): Promise<true | string> {
  return db.transaction(async (tx) => {
    const [found] = await tx.select({ orderId: shopLines.orderId, lineId: shopLines.id }).from(pickupCodes).innerJoin(shopLines, eq(shopLines.id, pickupCodes.lineId)).where(eq(pickupCodes.code, code))
    if (!found)
      return '核销码不存在'
    await lockOrder(tx, found.orderId)
    if ((await heldLines(tx, [found.lineId])).size)
      return '该商品正在申请售后'
    const isNew = await tx.update(pickupCodes).set({ state: 'used' }).where(and(eq(pickupCodes.code, code), eq(pickupCodes.state, 'nouse'))).returning()
    if (!isNew.length)
      return '核销码已失效'
    const isLast = !await tx.$count(pickupCodes, and(eq(pickupCodes.lineId, found.lineId), eq(pickupCodes.state, 'nouse')))
    const line = isLast && (await linesOf(tx, found.orderId)).find(({ id }) => id === found.lineId)
    if (line)
      await moveLine(tx, line, 'handOver', 'merchant')
    return true
  })
}

/** All that waits for the merchant, the oldest first. */
export async function listWaiting(db: Database) {
  const toShip = await db.selectDistinct({ order: shopOrders }).from(shopOrders).innerJoin(shopLines, eq(shopLines.orderId, shopOrders.id)).where(and(eq(shopLines.state, 'toShip'), eq(shopOrders.state, 'toShip'))).orderBy(shopOrders.id)
  const toHandOver = await db.selectDistinct({ order: shopOrders }).from(shopOrders).innerJoin(shopLines, eq(shopLines.orderId, shopOrders.id)).innerJoin(pickupCodes, eq(pickupCodes.lineId, shopLines.id)).where(eq(pickupCodes.state, 'nouse')).orderBy(shopOrders.date, shopOrders.id)
  const claims = await db.select().from(afterSales).where(inArray(afterSales.state, [...awaitingMerchant])).orderBy(afterSales.id)
  return { toShip: toShip.map(({ order }) => order), toHandOver: toHandOver.map(({ order }) => order), claims }
}

/** The merchant says yes: to an application, or that the goods have come back. */
export async function settle(db: Database, settings: Pick<Settings, 'local'>, id: number): Promise<boolean> {
  const [claim] = await db.select().from(afterSales).where(eq(afterSales.id, id))
  return claim?.state === 'applied' ? agree(db, settings, claim) : moveAfterSale(db, settings, id, 'refund', 'merchant')
}
