import type { Settings } from '../../settings'
import type { Database } from '../database'
import type { AfterSaleState, MoveOf, Who } from './moves'
import type { Order } from './orders'
import { NEVER_CAME } from '@contract/records/shop'
import { and, count, eq, inArray } from 'drizzle-orm'
import { paymentProvider } from '../../services/payment'
import { moveMoney } from '../people/money'
import { tell } from '../people/notices'
import { afterSaleLog, afterSales, pickupCodes, shopLines, shopOrders } from '../schema/shop'
import { returnCoupon } from './coupons'
import { canReturn, hasGoods, mayMove, moves, openAfterSales } from './moves'
import { linesOf, lockOrder, moveLine, moveStock, serialNumber } from './orders'
import { refundOf } from './prices'

export type AfterSale = typeof afterSales.$inferSelect
type Line = typeof shopLines.$inferSelect

interface Application {
  lineId: number
  count: number
  reason: string
  content?: string
  phone: string
  images?: string[]
}

const ofLine = (lineId: number) => and(eq(afterSales.lineId, lineId), inArray(afterSales.state, [...openAfterSales]))

/** What the buyer may give back of a line: pieces that he has fetched only when he has them all. Nothing while something is asked for already. */
async function returnable(db: Database, order: Order, line: Line): Promise<number> {
  if (!order.paidAt || !canReturn(line) || await db.$count(afterSales, ofLine(line.id)))
    return 0
  const isFetched = order.delivery === 'selfetch' && line.state === 'toReceive'
  const used = isFetched ? await db.$count(pickupCodes, and(eq(pickupCodes.lineId, line.id), eq(pickupCodes.state, 'used'))) : 0
  return line.count - line.refunded - used
}

/** Pieces that are given back; `hasGoods` where they have come. */
type Returned = Pick<AfterSale, 'lineId' | 'count' | 'hasGoods'>

/** Whether nothing of an order is left without them, and none of it ever came to its buyer. */
async function isVoidWithout(db: Database, order: Order, { lineId, count: pieces, hasGoods }: Returned): Promise<boolean> {
  const isLeft = (await linesOf(db, order.id)).some(({ id, count, refunded }) => count > refunded + (id === lineId ? pieces : 0))
  return !isLeft && !hasGoods && !await db.$count(afterSales, and(eq(afterSales.orderId, order.id), eq(afterSales.state, 'refunded'), afterSales.hasGoods))
}

async function readLine(db: Database, userId: number, lineId: number) {
  const [row] = await db.select({ order: shopOrders, line: shopLines }).from(shopLines).innerJoin(shopOrders, eq(shopOrders.id, shopLines.orderId)).where(and(eq(shopLines.id, lineId), eq(shopOrders.userId, userId)))
  return row
}

/** What can be asked back of a line, with the cents for one piece, two … , as it stands and where nothing has come. */
export async function readReturnable(db: Database, userId: number, lineId: number) {
  const row = await readLine(db, userId, lineId)
  if (!row)
    return undefined
  const { order, line } = row
  const [most, isThere] = [await returnable(db, order, line), hasGoods(order.delivery, line.state)]
  async function refunds(hasGoods: boolean) {
    const isVoid = await isVoidWithout(db, order, { lineId, count: most, hasGoods })
    return Array.from({ length: most }, (_, i) => refundOf(order, line.cents * (i + 1), isVoid && i + 1 === most))
  }
  return { order, line, most, hasGoods: isThere, refunds: await refunds(isThere), lostRefunds: await refunds(false) }
}

/** What an after-sale that is still open will pay back, as things stand. */
export async function expectedRefund(db: Database, afterSale: AfterSale): Promise<number> {
  const { order, line } = (await readLine(db, afterSale.userId, afterSale.lineId))!
  return refundOf(order, line.cents * afterSale.count, await isVoidWithout(db, order, afterSale))
}

/** Asks to give pieces back; a text says why it can't be asked. */
export async function applyForAfterSale(tx: Database, userId: number, { lineId, count: pieces, ...said }: Application): Promise<{ id: number } | string> {
  const found = await readLine(tx, userId, lineId)
  const order = found && await lockOrder(tx, found.order.id, userId)
  const line = order && (await linesOf(tx, order.id)).find(({ id }) => id === lineId)
  if (!order || !line)
    return '订单不存在'
  const most = await returnable(tx, order, line)
  if (pieces > most)
    return most ? `最多可申请${most}件` : '该商品暂时不能申请售后'
  const [added] = await tx.insert(afterSales).values({
    ...said,
    ...{ userId, orderId: order.id, lineId, sn: serialNumber(), count: pieces, hasGoods: said.reason !== NEVER_CAME && hasGoods(order.delivery, line.state) },
  }).returning({ id: afterSales.id })
  await tx.update(shopOrders).set({ isSample: false }).where(eq(shopOrders.id, order.id))
  await tx.insert(afterSaleLog).values({ afterSaleId: added!.id, state: 'applied', content: [said.reason, said.content].filter(Boolean).join('：'), images: said.images })
  return added!
}

const news: Partial<Record<AfterSaleState, string>> = {
  awaited: '商家已同意退货，请寄回商品',
  refunded: '退款已到账',
  refused: '售后申请未通过',
}

/** Moves an after-sale on. False when it doesn't stand there, or isn't this user's. */
export function moveAfterSale(db: Database, settings: Pick<Settings, 'local'>, id: number, move: MoveOf<'afterSale'>, who: Who, { userId, content = '' }: { userId?: number, content?: string } = {}): Promise<boolean> {
  return db.transaction(async (tx) => {
    const own = and(eq(afterSales.id, id), userId === undefined ? undefined : eq(afterSales.userId, userId))
    const [found] = await tx.select({ orderId: afterSales.orderId }).from(afterSales).where(own)
    const order = found && await lockOrder(tx, found.orderId)
    const [afterSale] = await tx.select().from(afterSales).where(own)
    if (!order || !afterSale || !mayMove('afterSale', afterSale.state, move, who))
      return false
    const state = moves.afterSale[move].to
    const refund = move === 'refund' ? await payBack(tx, settings, order, afterSale) : 0
    await tx.update(afterSales).set({ state, refund }).where(eq(afterSales.id, id))
    if (who === 'buyer')
      await tx.update(shopOrders).set({ isSample: false }).where(eq(shopOrders.id, order.id))
    await tx.insert(afterSaleLog).values({ afterSaleId: id, state, content })
    if (news[state])
      await tell(tx, { to: order.userId, group: 'other', title: news[state], note: content || `服务单号 ${afterSale.sn}`, path: `/pages/order/after-sale/detail?aftersaleId=${id}` })
    return true
  })
}

/** The merchant agrees: goods that the buyer has come back first, and `content` says where to; all else is paid back at once. */
export async function agree(db: Database, settings: Pick<Settings, 'local'>, { id, hasGoods }: Pick<AfterSale, 'id' | 'hasGoods'>, content?: string): Promise<boolean> {
  if (hasGoods)
    return moveAfterSale(db, settings, id, 'await', 'merchant', { content })
  return await moveAfterSale(db, settings, id, 'agree', 'merchant') && moveAfterSale(db, settings, id, 'refund', 'merchant', { content })
}

/** The way it was paid. Answers the cents. */
async function payBack(tx: Database, settings: Pick<Settings, 'local'>, order: Order, afterSale: AfterSale): Promise<number> {
  const { sn, lineId, count: pieces, state } = afterSale
  const line = (await linesOf(tx, order.id)).find(({ id }) => id === lineId)!
  const isVoid = await isVoidWithout(tx, order, afterSale)
  const cents = refundOf(order, line.cents * pieces, isVoid)
  await tx.update(shopOrders).set({ returned: order.returned + line.cents * pieces, refunded: order.refunded + cents }).where(eq(shopOrders.id, order.id))
  const provider = order.payType === 'wallet' ? undefined : paymentProvider(settings)
  if (cents > 0 && !await provider?.payBack({ id: order.id, kind: 'shop', price: order.total / 100 }, cents / 100, sn))
    await moveMoney(tx, order.userId, { cents, reason: '商城退款', detail: order.sn })
  // What was lost or stays with the buyer can't be sold again.
  if (state === 'sentBack' || !hasGoods(order.delivery, line.state))
    await moveStock(tx, [{ kindId: line.kindId, count: pieces }], 1)
  if (isVoid)
    await returnCoupon(tx, order.id)

  const refunded = line.refunded + pieces
  await tx.update(shopLines).set({ refunded }).where(eq(shopLines.id, lineId))
  const codes = await tx.select({ code: pickupCodes.code }).from(pickupCodes).where(and(eq(pickupCodes.lineId, lineId), eq(pickupCodes.state, 'nouse'))).orderBy(pickupCodes.code)
  const ended = codes.slice(0, pieces).map(({ code }) => code)
  if (ended.length)
    await tx.update(pickupCodes).set({ state: 'void' }).where(inArray(pickupCodes.code, ended))
  if (refunded === line.count)
    await moveLine(tx, line, 'refund', 'merchant')
  else if (line.state === 'toReceive' && codes.length && codes.length === ended.length)
    await moveLine(tx, line, 'handOver', 'merchant')
  return cents
}

/** Lines whose goods stay where they are, since somebody may get his money back. */
export async function heldLines(db: Database, lineIds: number[]): Promise<Set<number>> {
  const rows = await db.select({ lineId: afterSales.lineId, n: count() }).from(afterSales).where(and(inArray(afterSales.lineId, lineIds), inArray(afterSales.state, [...openAfterSales]))).groupBy(afterSales.lineId)
  return new Set(rows.map(({ lineId }) => lineId))
}
