import type { Settings } from '../../settings'
import type { Database } from '../database'
import { and, eq, inArray, lt, ne, sql } from 'drizzle-orm'
import { afterSaleLog, afterSales, pickupCodes, shopLines, shopOrders } from '../schema/shop'
import { minuteText } from '../timeText'
import { redeem, settle, ship } from './merchant'
import { awaitingMerchant, RECEIVE_TIME } from './moves'
import { closeOrder, receiveLine } from './orders'

const MINUTE = 60_000
/** What is left waits for the next round. */
const AT_ONCE = 200
const isReal = eq(shopOrders.isSample, false)

/** Ends the orders whose money hasn't come in time: all of them, or those of one buyer before he sees them. */
export async function expireOrders(db: Database, userId?: number): Promise<void> {
  const late = await db.select({ id: shopOrders.id }).from(shopOrders).where(and(eq(shopOrders.state, 'unpaid'), lt(shopOrders.expiresAt, sql`now()`), isReal, userId === undefined ? undefined : eq(shopOrders.userId, userId))).limit(AT_ONCE)
  for (const { id } of late)
    await closeOrder(db, id, 'expire')
}

/** What was shipped so long ago has come. */
async function receiveOld(db: Database) {
  const old = await db.select({ id: shopLines.id, orderId: shopLines.orderId }).from(shopLines).innerJoin(shopOrders, eq(shopOrders.id, shopLines.orderId)).where(and(eq(shopLines.state, 'toReceive'), lt(shopLines.shippedAt, new Date(Date.now() - RECEIVE_TIME)), isReal)).limit(AT_ONCE)
  for (const { id, orderId } of old)
    await receiveLine(db, orderId, id, 'clock')
}

/** Does what a merchant would, a minute after it came up: whoever tries the shop on his own machine has nobody else. */
export async function standInForMerchant(db: Database, settings: Pick<Settings, 'local'>, now = Date.now()): Promise<void> {
  const waited = new Date(now - MINUTE)
  const toShip = await db.select({ id: shopOrders.id, delivery: shopOrders.delivery }).from(shopOrders).where(and(eq(shopOrders.state, 'toShip'), isReal, lt(shopOrders.paidAt, waited))).limit(AT_ONCE)
  for (const { id, delivery } of toShip)
    await ship(db, id, delivery === 'store' ? '商家配送' : '样品快递', delivery === 'store' ? '' : `LM${String(id).padStart(10, '0')}`)

  // Buyers come at the time that they have chosen.
  const fetched = await db.select({ code: pickupCodes.code }).from(pickupCodes).innerJoin(shopLines, eq(shopLines.id, pickupCodes.lineId)).innerJoin(shopOrders, eq(shopOrders.id, shopLines.orderId)).where(and(eq(pickupCodes.state, 'nouse'), isReal, ne(shopOrders.date, ''), lt(shopOrders.date, minuteText(waited))))
  for (const { code } of fetched)
    await redeem(db, code)

  const claims = await db.select({ id: afterSales.id }).from(afterSales).innerJoin(shopOrders, eq(shopOrders.id, afterSales.orderId)).where(and(inArray(afterSales.state, [...awaitingMerchant]), isReal, sql`(select max(${afterSaleLog.at}) from ${afterSaleLog} where ${afterSaleLog.afterSaleId} = ${afterSales.id}) < ${waited.toISOString()}::timestamptz`))
  for (const { id } of claims)
    await settle(db, settings, id, '样品仓库（试用的订单，不用真的寄出）')
}

/** Keeps the shop going; several processes may do it at once. */
export async function keepShop(db: Database, settings: Pick<Settings, 'local'>): Promise<void> {
  await expireOrders(db)
  await receiveOld(db)
  if (settings.local)
    await standInForMerchant(db, settings)
}
