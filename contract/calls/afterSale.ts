import type { AfterSaleDetail, AfterSaleRecord, MallOrderItem } from '../records/shop'
import { z } from 'zod'
import { call, id, page, sendKey } from '../call'
import { mobilePattern } from '../mobile'

export interface AfterSaleEntry { id: number, title: string, content: string, images: string[], createtime: string }

/** What can be given back of an order's line. */
interface Returnable {
  item: Pick<MallOrderItem, 'goods_title' | 'goods_image' | 'goods_sku_text' | 'goods_price'>
  /** Pieces, at most. */
  most: number
  /** In yuan for one piece, two …, in this order. */
  refunds: string[]
  /** The same where they never came. */
  lost_refunds: string[]
  /** The goods must be sent back first. */
  has_goods: boolean
  phone: string
}

export const afterSaleCalls = {
  'afterSale.form': call({ order_item_id: id }).answers<Returnable>(),
  'afterSale.apply': call({
    order_item_id: id,
    goods_num: id.refine(count => count > 0, '请选择数量'),
    reason: z.string().min(1, '请选择售后原因').max(50),
    content: z.string().max(500, '说明最多500字').optional(),
    phone: z.string().regex(mobilePattern, '手机号码不正确'),
    images: z.array(z.string().max(500)).max(6).optional(),
    key: sendKey,
  }).answers<{ id: number }>(),
  'afterSale.list': call({ type: z.enum(['all', 'open', 'closed']), page }).answers<AfterSaleRecord[]>(),
  'afterSale.info': call({ id }).answers<AfterSaleDetail>(),
  'afterSale.log': call({ id }).answers<AfterSaleEntry[]>(),
  'afterSale.cancel': call({ id }).answers<null>(),
  /** The goods are on their way back in this parcel. */
  'afterSale.sendBack': call({ id, express_name: z.string().trim().min(1, '请填写快递公司').max(30), express_no: z.string().trim().regex(/^[A-Z0-9-]{6,30}$/i, '请填写正确的快递单号') }).answers<null>(),
  'afterSale.remove': call({ id }).answers<null>(),
}
