import type { DeliveryType } from '@contract/records/shop'
import type { Database } from '../database'
import { eq, inArray } from 'drizzle-orm'
import { resolveCity } from '../../services/gazetteer/cities'
import { goods, goodsKinds } from '../schema/shop'
import { readCoupon, usableCoupons } from './coupons'
import { listPickupPoints } from './pickup'
import { reckon, sumOf } from './prices'

export interface Wanted {
  goodsList: { sku_price_id: number, goods_num: number }[]
  express_type?: DeliveryType | ''
  user_coupons_id?: number | 'best'
}

interface Options {
  /** Somebody sends out the goods that came with the app. */
  hasMerchant: boolean
  /** Nobody else buys these goods or uses the coupon before this transaction ends. */
  isLocked?: boolean
  /** Where the buyer wants it, once he has said so. */
  city?: string
}

/** What somebody wants to order, as the shop has it now; a text says why it can't be had. */
export async function readBasket(db: Database, userId: number, { goodsList, express_type, user_coupons_id }: Wanted, { hasMerchant, isLocked, city }: Options) {
  const counts = new Map<number, number>()
  for (const { sku_price_id, goods_num } of goodsList)
    counts.set(sku_price_id, (counts.get(sku_price_id) ?? 0) + goods_num)

  // In the order of their ids, or two orders of the same goods would wait for each other.
  const kinds = db.select({ kind: goodsKinds, of: goods }).from(goodsKinds).innerJoin(goods, eq(goods.id, goodsKinds.goodsId)).where(inArray(goodsKinds.id, [...counts.keys()])).orderBy(goodsKinds.id)
  const rows = await (isLocked ? kinds.for('update', { of: goodsKinds }) : kinds)
  if (rows.length < counts.size)
    return '商品已下架'
  const lines = rows.map(({ kind, of }) => ({ kind, of, cents: kind.cents, count: counts.get(kind.id)! }))
  const absent = lines.find(({ kind, of }) => !kind.isOffered || (of.isSample && !hasMerchant))
  if (absent)
    return `“${absent.kind.name}”备货中，暂时不能下单`
  const short = lines.find(({ kind, count }) => kind.stock < count)
  if (short)
    return short.kind.stock ? `“${short.kind.name}”仅剩${short.kind.stock}件` : `“${short.kind.name}”已售罄`

  // A merchant brings goods himself within his own city alone.
  const isNear = !city || lines.every(({ of }) => !of.cityCode || resolveCity(city)?.code === of.cityCode)
  const { id: goodsId, delivery: types } = lines[0]!.of
  // Many cities have nobody who hands anything over.
  const hasPoint = types.includes('selfetch') && (await listPickupPoints(db, goodsId)).length > 0
  const offered = types.filter(type => lines.every(({ of }) => of.delivery.includes(type)) && (type !== 'store' || isNear) && (type !== 'selfetch' || hasPoint))
  const delivery = offered.find(type => type === express_type) ?? offered[0]
  if (!delivery)
    return '这些商品的配送方式不同，请分开下单'

  const couponId = user_coupons_id === 'best' ? (await usableCoupons(db, userId, sumOf(lines)))[0]?.user_coupons_id : user_coupons_id
  const coupon = couponId ? await readCoupon(db, userId, couponId, isLocked) : undefined
  return { lines, offered, delivery, couponId: coupon && couponId, bill: reckon(lines, delivery, coupon) }
}

export type Basket = Exclude<Awaited<ReturnType<typeof readBasket>>, string>
