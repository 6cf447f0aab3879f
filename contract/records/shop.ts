export type DeliveryType = 'express' | 'selfetch' | 'store' | 'autosend'

export type PayType = 'wechat' | 'alipay' | 'iospay' | 'wallet'

/** One of the kinds in which a product is sold. */
export interface SkuPrice {
  id: number
  goods_id: number
  /** Tells it apart in the cart. */
  goods_sku_ids: string
  goods_sku_text: string
  image: string
  /** In yuan. */
  price: number
  stock: number
  sales: number
  note: string
  /** Whether it can be ordered. */
  status: 'up' | 'down'
}

export interface GoodsRecord {
  title: string
  subtitle: string
  image: string
  images: string[]
  video_file: string
  /** HTML. */
  content: string
  params: { title: string, content: string }[]
  service: { name: string }[]
  sales: number
  show_sales: number
  views: number
  stock: number
  city_info?: { city_name: string }
  sku_price: SkuPrice[]
}

/** What is handed on to be ordered. */
export interface WantedGoods {
  goods_id: number
  sku_price_id: number
  goods_price: number
  goods_num: number
}

export interface CouponRecord {
  user_coupons_id: number
  name: string
  /** In yuan, as is the order's amount from which it counts. */
  amount: number
  enough: number
  description: string
}

export interface AddressRecord {
  id: number
  consignee: string
  phone: string
  province_name: string
  city_name: string
  area_name: string
  address: string
  is_default: '1' | '0'
  latitude: number | ''
  longitude: number | ''
}

export interface PickupPoint {
  id: number
  name: string
  province_name: string
  city_name: string
  area_name: string
  address: string
  openhours: string
  phone: string
  latitude: number
  longitude: number
  /** Such as "1.2km"; empty while nobody knows where the buyer is. */
  distance_text: string
}

export type OrderButton = 'cancel' | 'pay' | 'groupon' | 'delete' | 'express'
export type LineButton = 'get' | 'buy_again' | 'aftersale_info' | 'aftersale' | 're_aftersale'

export interface MallOrderItem {
  id: number
  goods_id: number
  goods_image: string
  goods_title: string
  goods_price: string
  goods_sku_text: string
  goods_num: number
  /** Why it was given back. */
  refund_msg: string
  btns: LineButton[]
  ext_arr: { aftersale_id?: number }
}

/** So many pieces may one buyer have set aside for him, and so many may an order have. */
export const MOST_PIECES = 50

/** Amounts are texts in yuan, times are texts as they are shown. */
export interface MallOrder {
  id: number
  /** When the buyer comes or the merchant brings it; empty where neither does. */
  dispatch_date: string
  order_sn: string
  /** 0 or less isn't paid. */
  status: number
  status_name: string
  status_desc: string
  total_fee: string
  goods_amount: string
  dispatch_amount: string
  discount_fee: string
  score_fee: number
  pay_type: PayType | ''
  paytime: string
  createtime: string
  /** Empty for what isn't sent anywhere. */
  consignee: string
  phone: string
  address: string
  express_type: DeliveryType
  remark: string
  item: MallOrderItem[]
  btns: OrderButton[]
  /** When an unpaid order ends, in Unix seconds. */
  ext_arr: { expired_time: number, groupon_id?: number } | null
}

/** How one line of an order reaches the buyer. */
export interface DeliveryDetail {
  status_code: string
  verify: { code: string, status_code: 'nouse' | 'used' | 'void', status_name: string }[]
  store: Partial<PickupPoint>
  order: { city_name: string, area_name: string, address: string }
  ext_arr: { dispatch_date: string, autosend_type?: 'params' | 'text', autosend_content?: string }
}

/** What was sent together. */
export interface Parcel {
  /** That of its first line. */
  id: number
  express_type: DeliveryType
  express_name: string
  express_no: string
  status_text: string
  item: MallOrderItem[]
  log: { content: string, time: string }[]
}

/** Why something is given back that the buyer doesn't have: nothing has to be sent. */
export const NEVER_CAME = '没有收到商品'

export interface AfterSaleRecord {
  id: number
  aftersale_sn: string
  aftersale_status_text: string
  aftersale_status_desc: string
  btns: ('cancel' | 'delete')[]
  item: Pick<MallOrderItem, 'goods_title' | 'goods_image' | 'goods_sku_text' | 'goods_price'>
  goods_num: number
}

export interface AfterSaleDetail extends AfterSaleRecord {
  order_id: number
  reason: string
  content: string
  images: string[]
  createtime: string
  /** In yuan: what was or will be paid back. */
  refund_fee: string
  /** The names of the stages on its way, and at which it stands, from 0; -1 when it ended before its time. */
  steps: string[]
  step: number
  /** The shop waits for the goods. */
  is_awaited: boolean
}
