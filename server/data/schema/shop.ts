import type { DeliveryType } from '@contract/records/shop'
import type { AfterSaleState, LineState, OrderState } from '../shop/moves'
import { boolean, doublePrecision, index, integer, jsonb, pgTable, text, timestamp, unique } from 'drizzle-orm/pg-core'
import { laterId, now } from './columns'
import { users } from './user'

const id = () => integer().primaryKey().generatedByDefaultAsIdentity()
const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })
const moment = () => timestamp({ withTimezone: true })

/** What the shop sells. */
export const goods = pgTable('goods', {
  id: laterId(),
  cityCode: text().notNull().default(''),
  title: text().notNull(),
  subtitle: text().notNull().default(''),
  image: text().notNull(),
  images: text().array().notNull().default([]),
  videoFile: text().notNull().default(''),
  /** HTML. */
  content: text().notNull().default(''),
  /** What the shop promises. */
  params: jsonb().$type<{ title: string, content: string }[]>().notNull().default([]),
  service: text().array().notNull().default([]),
  delivery: text().array().$type<DeliveryType[]>().notNull(),
  /** Came with the app: it is sold where somebody plays the merchant. */
  isSample: boolean().notNull().default(false),
  views: integer().notNull().default(0),
}, table => [index('goods_of_city').on(table.cityCode, table.id)])

/** The kinds in which something is sold, each with a price and a stock of its own. */
export const goodsKinds = pgTable('goods_kinds', {
  id: laterId(),
  goodsId: integer().notNull().references(() => goods.id, { onDelete: 'cascade' }),
  name: text().notNull(),
  image: text().notNull(),
  note: text().notNull().default(''),
  cents: integer().notNull(),
  stock: integer().notNull(),
  sales: integer().notNull().default(0),
  isOffered: boolean().notNull().default(true),
  /** What "autosend" delivers. */
  sent: text().notNull().default(''),
}, table => [index('goods_kinds_of_goods').on(table.goodsId, table.id)])

/** Where a user has things sent to. */
export const addresses = pgTable('addresses', {
  id: id(),
  userId: userId(),
  consignee: text().notNull(),
  phone: text().notNull(),
  province: text().notNull(),
  city: text().notNull(),
  area: text().notNull(),
  address: text().notNull(),
  latitude: doublePrecision(),
  longitude: doublePrecision(),
  isDefault: boolean().notNull().default(false),
}, table => [index('addresses_of_user').on(table.userId, table.id)])

/** What somebody ordered, with prices and address as they were. Amounts are in cents. */
export const shopOrders = pgTable('shop_orders', {
  id: id(),
  userId: userId(),
  sn: text().notNull().unique(),
  /** Once paid, that of its least advanced line. */
  state: text().$type<OrderState>().notNull().default('unpaid'),
  delivery: text().$type<DeliveryType>().notNull(),
  /** The goods at their prices, what a coupon took off, the postage that is charged, and what is left to pay. */
  goods: integer().notNull(),
  discount: integer().notNull(),
  postage: integer().notNull(),
  total: integer().notNull(),
  /** The refunded goods at their prices, and what was paid back. */
  returned: integer().notNull().default(0),
  refunded: integer().notNull().default(0),
  remark: text().notNull().default(''),
  consignee: text().notNull().default(''),
  phone: text().notNull().default(''),
  province: text().notNull().default(''),
  city: text().notNull().default(''),
  area: text().notNull().default(''),
  address: text().notNull().default(''),
  /** The pick-up point, and when the buyer comes or the merchant brings it. */
  storeId: integer(),
  date: text().notNull().default(''),
  payType: text().notNull().default(''),
  createdAt: now(),
  expiresAt: moment().notNull(),
  paidAt: moment(),
  /** Taken out of the buyer's lists. */
  isHidden: boolean().notNull().default(false),
  /** Came with the app: neither the clock nor the merchant's stand-in moves it before its buyer goes on with it. */
  isSample: boolean().notNull().default(false),
}, table => [
  index('shop_orders_of_user').on(table.userId, table.createdAt, table.id),
  index('shop_orders_by_state').on(table.state, table.expiresAt),
])

export const shopLines = pgTable('shop_lines', {
  id: id(),
  orderId: integer().notNull().references(() => shopOrders.id, { onDelete: 'cascade' }),
  goodsId: integer().notNull(),
  kindId: integer().notNull(),
  title: text().notNull(),
  kind: text().notNull(),
  image: text().notNull(),
  cents: integer().notNull(),
  count: integer().notNull(),
  /** Pieces that were refunded. */
  refunded: integer().notNull().default(0),
  state: text().$type<LineState>().notNull().default('toShip'),
  /** What was delivered by itself. */
  sent: text().notNull().default(''),
  parcelName: text().notNull().default(''),
  parcelNumber: text().notNull().default(''),
  shippedAt: moment(),
  receivedAt: moment(),
}, table => [
  index('shop_lines_of_order').on(table.orderId, table.id),
  index('shop_lines_by_state').on(table.state, table.shippedAt),
])

/** One for each piece that is fetched. */
export const pickupCodes = pgTable('pickup_codes', {
  code: text().primaryKey(),
  lineId: integer().notNull().references(() => shopLines.id, { onDelete: 'cascade' }),
  state: text().$type<'nouse' | 'used' | 'void'>().notNull().default('nouse'),
}, table => [index('pickup_codes_of_line').on(table.lineId)])

/** Money that came for an order by way of a payment provider: once by each. */
export const shopPayments = pgTable('shop_payments', {
  orderId: integer().notNull().references(() => shopOrders.id, { onDelete: 'cascade' }),
  payType: text().notNull(),
  cents: integer().notNull(),
  at: now(),
}, table => [unique('shop_payments_once').on(table.orderId, table.payType)])

export const coupons = pgTable('coupons', {
  id: id(),
  userId: userId(),
  /** One of `couponKinds`. */
  kind: text().notNull(),
  expiresAt: moment().notNull(),
  orderId: integer().references(() => shopOrders.id, { onDelete: 'set null' }),
}, table => [unique('coupons_once').on(table.userId, table.kind), index('coupons_of_order').on(table.orderId)])

export const afterSales = pgTable('after_sales', {
  id: id(),
  userId: userId(),
  orderId: integer().notNull().references(() => shopOrders.id, { onDelete: 'cascade' }),
  lineId: integer().notNull().references(() => shopLines.id, { onDelete: 'cascade' }),
  sn: text().notNull().unique(),
  state: text().$type<AfterSaleState>().notNull().default('applied'),
  count: integer().notNull(),
  /** The buyer has the goods, so they must come back first. */
  hasGoods: boolean().notNull(),
  reason: text().notNull(),
  content: text().notNull().default(''),
  phone: text().notNull().default(''),
  images: text().array().notNull().default([]),
  /** What was paid back, in cents. */
  refund: integer().notNull().default(0),
  createdAt: now(),
  isHidden: boolean().notNull().default(false),
}, table => [
  index('after_sales_of_user').on(table.userId, table.id),
  index('after_sales_of_line').on(table.lineId, table.id),
  index('after_sales_of_order').on(table.orderId),
  index('after_sales_by_state').on(table.state),
])

export const afterSaleLog = pgTable('after_sale_log', {
  id: id(),
  afterSaleId: integer().notNull().references(() => afterSales.id, { onDelete: 'cascade' }),
  state: text().$type<AfterSaleState>().notNull(),
  content: text().notNull().default(''),
  images: text().array().notNull().default([]),
  at: now(),
}, table => [index('after_sale_log_of').on(table.afterSaleId, table.id)])
