/*
 * Shapes after-sale claims for the buyer's pages: a paged list, the detail with its progress, and
 * the log. A claim is read together with its order line, and access is limited to the user who
 * owns it. Whether a state is in `openAfterSales` decides the tab, the delete button, whether
 * hiding works and which refund is shown. The one thing written here is the hidden flag.
 */
import type { AfterSaleEntry } from '@contract/calls/afterSale'
import type { AfterSaleDetail, AfterSaleRecord } from '@contract/records/shop'
import type { Database } from '../database'
import type { AfterSale } from './afterSales'
import type { AfterSaleState } from './moves'
import { and, desc, eq, inArray, notInArray } from 'drizzle-orm'
import { afterSaleLog, afterSales, shopLines } from '../schema/shop'
import { minuteText } from '../timeText'
import { expectedRefund } from './afterSales'
import { mayMove, openAfterSales } from './moves'
import { yuan } from './orderViews'

const PAGE = 10

type Line = typeof shopLines.$inferSelect

/**
 * Keyed by the whole state type, so a new state doesn't compile until it has its words.
 */
const words: Record<AfterSaleState, { text: string, desc: string }> = {
  applied: { text: '待处理', desc: '申请已提交，等待商家处理' },
  agreed: { text: '退款中', desc: '商家已同意，正在退款' },
  awaited: { text: '待寄回', desc: '商家已同意，请寄回商品并填写快递单号' },
  sentBack: { text: '退货中', desc: '商品寄回途中，商家收到后退款' },
  refunded: { text: '已退款', desc: '退款已原路退回' },
  refused: { text: '未通过', desc: '商家未同意本次申请' },
  cancelled: { text: '已取消', desc: '您已取消本次申请' },
}

export const toGoods = ({ title, image, kind, cents }: Line) => ({ goods_title: title, goods_image: image, goods_sku_text: kind, goods_price: yuan(cents) })

const isClosed = (state: AfterSaleState) => !openAfterSales.includes(state)

function toRecord({ id, sn, state, count }: AfterSale, line: Line): AfterSaleRecord {
  return {
    id,
    aftersale_sn: sn,
    aftersale_status_text: words[state].text,
    aftersale_status_desc: words[state].desc,
    btns: [
      ...mayMove('afterSale', state, 'cancel', 'buyer') ? ['cancel' as const] : [],
      ...isClosed(state) ? ['delete' as const] : [],
    ],
    item: toGoods(line),
    goods_num: count,
  }
}

/**
 * Drizzle's `and` drops undefined, so `all` adds no condition to the list query.
 */
const tabs = {
  all: undefined,
  open: inArray(afterSales.state, [...openAfterSales]),
  closed: notInArray(afterSales.state, [...openAfterSales]),
}

const withLine = (db: Database) => db.select({ claim: afterSales, line: shopLines }).from(afterSales).innerJoin(shopLines, eq(shopLines.id, afterSales.lineId))

export async function listAfterSales(db: Database, userId: number, type: keyof typeof tabs, page = 1): Promise<AfterSaleRecord[]> {
  // Pages count from 1: page 3 skips 20 rows and shows the 21st to the 30th.
  const rows = await withLine(db).where(and(eq(afterSales.userId, userId), eq(afterSales.isHidden, false), tabs[type])).orderBy(desc(afterSales.id)).limit(PAGE).offset((page - 1) * PAGE)
  return rows.map(({ claim, line }) => toRecord(claim, line))
}

/**
 * Doesn't look at `isHidden`, so a claim taken off the list can still be opened by its id.
 */
async function readOwn(db: Database, userId: number, id: number) {
  const [row] = await withLine(db).where(and(eq(afterSales.id, id), eq(afterSales.userId, userId)))
  return row
}

export async function readAfterSale(db: Database, userId: number, id: number): Promise<AfterSaleDetail | undefined> {
  const row = await readOwn(db, userId, id)
  if (!row)
    return undefined
  const { claim, line } = row
  const { state } = claim
  // Paid at once: nothing went back.
  const hasGoods = claim.hasGoods && (state !== 'refunded' || await db.$count(afterSaleLog, and(eq(afterSaleLog.afterSaleId, id), eq(afterSaleLog.state, 'sentBack'))) > 0)
  const steps = hasGoods ? ['提交申请', '商家同意', '寄回商品', '退款完成'] : ['提交申请', '商家同意', '退款完成']
  // Pairs with `steps` by position, so both must change together. With goods, `awaited` gives step
  // 1 of 0 to 3; without, `refunded` gives 2. `refused` and `cancelled` are in neither list and
  // give -1.
  const ways: AfterSaleState[] = hasGoods ? ['applied', 'awaited', 'sentBack', 'refunded'] : ['applied', 'agreed', 'refunded']
  // Just these two states show the merchant's own words, the reason for refusing or the address
  // for the parcel. The other states skip the log query.
  const before = { refused: '商家未同意：', awaited: '商家已同意，请寄回商品并填写快递单号。寄回地址：' }[state as string]
  const [said] = before ? await db.select({ content: afterSaleLog.content }).from(afterSaleLog).where(and(eq(afterSaleLog.afterSaleId, id), eq(afterSaleLog.state, state))) : []
  // The merchant's text must follow the spread of `toRecord` to replace the standard description;
  // an empty text leaves that in place. A closed claim shows the refund stored with it, which is 0
  // after a refusal or cancellation, while an open one is reckoned afresh, since other refunds of
  // the order can change it.
  return {
    ...toRecord(claim, line),
    ...said?.content && { aftersale_status_desc: before + said.content },
    order_id: claim.orderId,
    reason: claim.reason,
    content: claim.content,
    images: claim.images,
    createtime: minuteText(claim.createdAt),
    refund_fee: yuan(isClosed(state) ? claim.refund : await expectedRefund(db, claim)),
    steps,
    step: ways.indexOf(state),
    is_awaited: state === 'awaited',
  }
}

export async function listAfterSaleLog(db: Database, userId: number, id: number): Promise<AfterSaleEntry[] | undefined> {
  // The log query below goes by claim id alone, so ownership has to be settled here.
  if (!await readOwn(db, userId, id))
    return undefined
  const rows = await db.select().from(afterSaleLog).where(eq(afterSaleLog.afterSaleId, id)).orderBy(desc(afterSaleLog.id))
  // An entry without text falls back to the description of its state, except the application,
  // which stays empty.
  return rows.map(({ id, state, content, images, at }) => ({ id, title: state === 'applied' ? '提交申请' : words[state].text, content: content || (state === 'applied' ? '' : words[state].desc), images, createtime: minuteText(at) }))
}

export async function hideAfterSale(db: Database, userId: number, id: number): Promise<boolean> {
  // `tabs.closed` is part of the condition, so an open claim can't be hidden: it answers false, as
  // does one that is missing or somebody else's. Hiding twice answers true again.
  const own = and(eq(afterSales.id, id), eq(afterSales.userId, userId), tabs.closed)
  return (await db.update(afterSales).set({ isHidden: true }).where(own).returning({ id: afterSales.id })).length > 0
}
