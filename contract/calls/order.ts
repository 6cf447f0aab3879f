import type { AddressRecord, CouponRecord, DeliveryDetail, DeliveryType, MallOrder, Parcel, PickupPoint, SkuPrice } from '../records/shop'
import { z } from 'zod'
import { call, id, latitude, longitude, page, sendKey } from '../call'

const delivery = z.enum(['express', 'selfetch', 'store', 'autosend'])
const none = z.literal('')

/** What the buyer has chosen. Prices are the server's own. */
const choice = {
  goodsList: z.array(z.object({ goods_id: id, sku_price_id: id, goods_num: id.refine(count => count > 0 && count < 1000, '数量有误') })).min(1, '请选择您要的产品').max(50),
  /** The first one that the goods have, where none is named. */
  express_type: delivery.or(none).optional(),
  /** 0 for none. */
  user_coupons_id: id.or(z.literal('best')).optional(),
  address_id: id.optional(),
  store_id: id.optional(),
  lat: latitude.or(none).optional(),
  lng: longitude.or(none).optional(),
}

export interface OrderPreview {
  orderPre: {
    need_address: boolean
    total_fee: string
    score_amount: number
    activity_discount_money: string
    activity_discount_infos: { activity_id: number, activity_type: string, activity_title: string, activity_discount_money: string }[]
    dispatch_amount: string
    dispatch_discount_money: string
  }
  perGoodsList: { sku_price_id: number, goods_num: number, detail: { title: string, current_sku_price: Pick<SkuPrice, 'image' | 'goods_sku_text' | 'price'> & { score: number } } }[]
  orderType: string
  couponList: CouponRecord[]
  inExpressType: DeliveryType[]
  expressType: DeliveryType
  /** The chosen address or else the usual one; null when there is none. */
  address: AddressRecord | null
  /** The chosen pick-up point or else the next one. */
  storeInfo: PickupPoint | null
  storeTcp: { selfetch_protocol: number }
  checkTime: { day: { value: string, title: string }[], time: string[] }
}

export const orderCalls = {
  'order.preview': call(choice).answers<OrderPreview>(),
  /** `total_fee` is what the buyer has seen: code 2 when it has changed meanwhile. */
  'order.submit': call({
    ...choice,
    total_fee: z.string().max(20),
    remark: z.string().max(200, '备注最多200字').optional(),
    /** That of the address, until the buyer types another one. */
    phone: z.string().max(20).optional(),
    /** When the buyer comes, or the merchant does. */
    day: z.string().max(10).optional(),
    time: z.string().max(5).optional(),
    key: sendKey,
  }).answers<{ id: number }, 2>(),

  'order.list': call({ type: z.enum(['all', 'nopay', 'nosend', 'noget', 'done']), page }).answers<MallOrder[]>(),
  'order.detail': call({ id }).answers<MallOrder>(),
  'order.itemDetail': call({ id, order_item_id: id, type: z.literal('dispatch').optional() }).answers<DeliveryDetail>(),
  'order.parcels': call({ id }).answers<Parcel[]>(),

  'order.cancel': call({ id }).answers<null>(),
  'order.receive': call({ id, order_item_id: id }).answers<null>(),
  /** Takes an order that has come to its end out of the buyer's lists. */
  'order.remove': call({ id }).answers<null>(),
}
