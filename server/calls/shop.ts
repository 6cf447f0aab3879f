/*
 * Looks up one shop item by its id, passing on `settings.local`, and refuses when the read comes
 * back empty.
 */
import type { shopCalls } from '@contract/calls/shop'
import type { Handlers } from './handler'
import { readGoods } from '../data/shop/goods'
import { ok, refuse } from './handler'

export const shopHandlers: Handlers<typeof shopCalls> = {
  'shop/Goods getInfo': async ({ db, settings }, { goods_id }) => {
    const goods = await readGoods(db, goods_id, settings.local)
    return goods ? ok(goods) : refuse('商品已下架')
  },
}
