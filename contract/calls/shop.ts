import type { GoodsRecord } from '../records/shop'
import { call, id } from '../call'

export const shopCalls = {
  /** For everybody: a shared product opens without an account. */
  'shop/Goods getInfo': call({ goods_id: id }).answers<GoodsRecord>(),
}
