/*
 * Turns stored orders into the records that the buyer's screens show, from the list down to pickup
 * codes and parcels. The readers select orders by user id, withLines adds their lines and
 * after-sale claims, and toRecord and toItem shape the result without going back to the database.
 * Which buttons appear is left to the rules in moves, which are given the same rows. Apart from
 * hideOrder, which sets a flag, the code here reads without writing.
 */
import type { DeliveryDetail, MallOrder, MallOrderItem, Parcel, PayType } from '@contract/records/shop'
import type { Database } from '../database'
import type { AfterSale } from './afterSales'
import type { OrderState } from './moves'
import type { Order } from './orders'
import { fullAddress } from '@contract/address'
import { and, eq, inArray } from 'drizzle-orm'
import { idsOf, inOrder } from '../lists'
import { afterSales, pickupCodes, shopLines, shopOrders } from '../schema/shop'
import { minuteText } from '../timeText'
import { canHide, lineButtons, orderButtons, stateOfPaid } from './moves'
import { readPickupPoint } from './pickup'

const PAGE = 10

/** Amounts as they are shown. */
export const yuan = (cents: number) => (cents / 100).toFixed(2)

type Line = typeof shopLines.$inferSelect & {
  /**
   * The claim made last, whatever its state: a cancelled or refused one stays here until a newer
   * one follows.
   */
  afterSale?: AfterSale
  /** Pieces that were paid back before the others left. */
  unsent: number
}

/**
 * Keyed by every order state, so a state added to OrderState doesn't compile until it has its
 * words. Orders that ended unpaid have negative numbers.
 */
const words: Record<OrderState, { status: number, name: string, desc: string }> = {
  unpaid: { status: 0, name: '待付款', desc: '等待付款' },
  cancelled: { status: -1, name: '已取消', desc: '订单已取消' },
  expired: { status: -2, name: '已过期', desc: '超时未付款，订单已关闭' },
  toShip: { status: 1, name: '待发货', desc: '商家正在备货' },
  toReceive: { status: 2, name: '待收货', desc: '商品正在路上' },
  done: { status: 3, name: '已完成', desc: '交易完成' },
  refunded: { status: 4, name: '已退款', desc: '已全部退款' },
}

/**
 * Pickup keeps status 2 and changes the wording alone, since goods that wait in a store aren't on
 * their way.
 */
function wordsOf({ state, delivery }: Pick<Order, 'state' | 'delivery'>) {
  return state === 'toReceive' && delivery === 'selfetch' ? { status: 2, name: '待自提', desc: '凭核销码到店领取' } : words[state]
}

function toItem(order: Order, line: Line): MallOrderItem {
  const { afterSale } = line
  // lineButtons sees the line but not whether its order is paid, and would offer an after-sale for
  // any line in toShip. So payment and the order's state are checked before it is asked.
  return {
    id: line.id,
    goods_id: line.goodsId,
    goods_image: line.image,
    goods_title: line.title,
    goods_price: yuan(line.cents),
    goods_sku_text: line.kind,
    goods_num: line.count,
    refund_msg: afterSale && afterSale.state !== 'cancelled' ? afterSale.reason : '',
    btns: order.paidAt && order.state !== 'expired' && order.state !== 'cancelled' ? lineButtons(order.delivery, line) : [],
    ext_arr: { aftersale_id: afterSale?.id },
  }
}

function toRecord(order: Order, lines: Line[]): MallOrder {
  const { status, name, desc } = wordsOf(order)
  // Stored amounts are cents: 2300 is shown as 23.00. The expiry is given in whole seconds and
  // only while payment is awaited; a sample order has none, as it never counts as late.
  return {
    id: order.id,
    order_sn: order.sn,
    status,
    status_name: name,
    status_desc: desc,
    total_fee: yuan(order.total),
    goods_amount: yuan(order.goods),
    dispatch_amount: yuan(order.postage),
    discount_fee: yuan(order.discount),
    score_fee: 0,
    pay_type: order.payType as PayType | '',
    paytime: order.paidAt ? minuteText(order.paidAt) : '',
    createtime: minuteText(order.createdAt),
    consignee: order.consignee,
    phone: order.phone,
    address: fullAddress({ province_name: order.province, city_name: order.city, area_name: order.area, address: order.address }),
    express_type: order.delivery,
    dispatch_date: order.date,
    remark: order.remark,
    item: lines.map(line => toItem(order, line)),
    btns: orderButtons({ ...order, lines }),
    ext_arr: order.state === 'unpaid' && !order.isSample ? { expired_time: Math.floor(order.expiresAt.getTime() / 1000) } : null,
  }
}

/** The orders with their lines, and what was asked for last of each. */
async function withLines(db: Database, orders: Order[]): Promise<{ order: Order, lines: Line[] }[]> {
  const ids = orders.map(({ id }) => id)
  if (!ids.length)
    return []
  // One query each for all the orders instead of one per order. The sort by id matters: it keeps
  // the lines in a fixed order and puts the newest claim last, where at(-1) takes it.
  const [lines, claims] = await Promise.all([
    db.select().from(shopLines).where(inArray(shopLines.orderId, ids)).orderBy(shopLines.id),
    db.select().from(afterSales).where(inArray(afterSales.orderId, ids)).orderBy(afterSales.id),
  ])
  const withClaims = lines.map((line) => {
    const own = claims.filter(({ lineId }) => lineId === line.id)
    // A refund counts as unsent when its claim was made before the line was shipped. With 3
    // pieces, 1 of them refunded like this and the rest shipped later, unsent is 1. While the line
    // has no shipping time it stays 0.
    const early = own.filter(({ state, createdAt }) => state === 'refunded' && line.shippedAt && createdAt < line.shippedAt)
    return { ...line, afterSale: own.at(-1), unsent: early.reduce((sum, { count }) => sum + count, 0) }
  })
  return orders.map(order => ({ order, lines: withClaims.filter(({ orderId }) => orderId === order.id) }))
}

/**
 * and() skips an undefined condition, so "all" filters by owner and visibility alone. Cancelled,
 * expired and refunded orders have no tab of their own and turn up just there.
 */
const tabs = {
  all: undefined,
  nopay: eq(shopOrders.state, 'unpaid'),
  nosend: eq(shopOrders.state, 'toShip'),
  noget: eq(shopOrders.state, 'toReceive'),
  done: eq(shopOrders.state, 'done'),
}

export async function listOrders(db: Database, userId: number, type: keyof typeof tabs, page = 1): Promise<MallOrder[]> {
  const ids = await idsOf(db, shopOrders.id, { where: and(eq(shopOrders.userId, userId), eq(shopOrders.isHidden, false), tabs[type]), order: [shopOrders.createdAt], page, size: PAGE })
  // Selecting by a set of ids promises no order, so the rows are matched to the page's ids again.
  // An empty page skips the query.
  const rows = inOrder(ids, ids.length ? await db.select().from(shopOrders).where(inArray(shopOrders.id, ids)) : [], ({ id }) => id)
  return (await withLines(db, rows)).map(({ order, lines }) => toRecord(order, lines))
}

/** Orders that wait to be sent, as the list has them under "待发货". */
export const countToShip = (db: Database, userId: number) => db.$count(shopOrders, and(eq(shopOrders.userId, userId), eq(shopOrders.isHidden, false), tabs.nosend))

async function readOwn(db: Database, userId: number, id: number) {
  // Someone else's order and one that doesn't exist both give undefined. Hidden orders are still
  // found, as hiding concerns the lists.
  const [order] = await db.select().from(shopOrders).where(and(eq(shopOrders.id, id), eq(shopOrders.userId, userId)))
  return order && (await withLines(db, [order]))[0]
}

export async function readOrder(db: Database, userId: number, id: number): Promise<MallOrder | undefined> {
  const found = await readOwn(db, userId, id)
  return found && toRecord(found.order, found.lines)
}

const codeWords = { nouse: '未使用', used: '已使用', void: '已作废' }

/** How one line reaches the buyer. */
export async function readDelivery(db: Database, userId: number, id: number, lineId: number): Promise<DeliveryDetail | undefined> {
  const found = await readOwn(db, userId, id)
  const line = found?.lines.find(line => line.id === lineId)
  if (!found || !line)
    return undefined
  const { order } = found
  // The codes are looked up by line id alone, which is why the line must first have been found
  // within the buyer's own order.
  const codes = await db.select().from(pickupCodes).where(eq(pickupCodes.lineId, lineId)).orderBy(pickupCodes.code)
  const store = order.storeId ? await readPickupPoint(db, order.storeId) : undefined
  // placeOrder copies the self-delivering text to the line before any money has come, so it is
  // handed out only once paidAt is set. Spreading a falsy value adds no keys.
  return {
    status_code: line.state === 'refunded' ? 'refund_finish' : line.state,
    verify: codes.map(({ code, state }) => ({ code, status_code: state, status_name: codeWords[state] })),
    store: store ?? {},
    order: { city_name: order.city, area_name: order.area, address: order.address },
    ext_arr: { dispatch_date: order.date, ...order.paidAt && line.sent && { autosend_type: 'text', autosend_content: line.sent } },
  }
}

/** What of an order is on its way or has come, put together as it was sent. */
export async function listParcels(db: Database, userId: number, id: number): Promise<Parcel[] | undefined> {
  const found = await readOwn(db, userId, id)
  if (!found)
    return undefined
  const { order, lines } = found
  // Express and store lines count once they have a shipping time. Pickup and self-delivering ones
  // are taken without it, but nothing shows before payment.
  const sent = lines.filter(line => order.paidAt && (line.shippedAt || order.delivery === 'selfetch' || order.delivery === 'autosend'))
  // What has one number or was shipped at one time went together; all else is a parcel of its own.
  const parcelOf = ({ parcelNumber, shippedAt, id }: Line) => parcelNumber || (shippedAt?.getTime() ?? id)
  return [...new Set(sent.map(parcelOf))].map((parcel) => {
    const lines = sent.filter(line => parcelOf(line) === parcel)
    const { id, parcelName, parcelNumber, shippedAt } = lines[0]!
    // One line still under way keeps the whole parcel from counting as received.
    const receivedAt = lines.every(line => line.receivedAt) ? lines.at(-1)!.receivedAt : null
    // Written oldest first. Steps without a time drop out below, and the rest is reversed so that
    // the newest comes on top.
    const log = [
      { content: '订单已付款，商家开始备货', at: order.paidAt },
      { content: `商品已交给${parcelName}`, at: shippedAt },
      { content: order.delivery === 'autosend' ? '已自动发货' : '已确认收货', at: receivedAt },
    ]
    // The status is reckoned from this parcel's lines, so one parcel can be done while the order
    // still waits for another. Pieces refunded before shipping are taken off the count: 3 ordered
    // with 1 unsent shows 2.
    return {
      id,
      express_type: order.delivery,
      express_name: parcelName,
      express_no: parcelNumber,
      status_text: wordsOf({ state: stateOfPaid(lines), delivery: order.delivery }).name,
      item: lines.map(line => toItem(order, { ...line, count: line.count - line.unsent })),
      log: log.flatMap(({ content, at }) => at ? { content, time: minuteText(at) } : []).reverse(),
    }
  })
}

/** Takes an order that has come to its end out of the buyer's lists. */
export async function hideOrder(db: Database, userId: number, id: number): Promise<boolean> {
  const found = await readOwn(db, userId, id)
  // The lines are needed as well as the state, because an open after-sale keeps even a finished
  // order in the lists.
  if (!found || !canHide({ ...found.order, lines: found.lines }))
    return false
  await db.update(shopOrders).set({ isHidden: true }).where(eq(shopOrders.id, id))
  return true
}
