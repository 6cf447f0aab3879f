/*
 * Answers a buyer's calls about returns and refunds: what can be applied for, the application
 * itself, and the steps and records that follow. The handlers check little themselves; the data
 * functions get the user's id and give back something empty or a text where a thing can't be done,
 * which becomes a refusal here. Applying is the one call that runs through once, so that a
 * repeated request finds the first application.
 */
import type { afterSaleCalls } from '@contract/calls/afterSale'
import type { Handlers } from './handler'
import { once } from '../data/once'
import { mobileOf } from '../data/people/users'
import { applyForAfterSale, moveAfterSale, readReturnable } from '../data/shop/afterSales'
import { hideAfterSale, listAfterSaleLog, listAfterSales, readAfterSale, toGoods } from '../data/shop/afterSaleViews'
import { yuan } from '../data/shop/orderViews'
import { isOwnPicture } from '../services/bucket'
import { ok, refuse, sentBefore, signedIn } from './handler'

export const afterSaleHandlers: Handlers<typeof afterSaleCalls> = {
  'afterSale.form': signedIn(async ({ db, me }, { order_item_id }) => {
    const found = await readReturnable(db, me.id, order_item_id)
    // Tells two cases apart: nothing found means no such order, while a most of 0 means that the
    // line exists but nothing of it can be applied for now.
    if (!found?.most)
      return refuse(found ? '该商品暂时不能申请售后' : '订单不存在')
    const { line, order, most, refunds, lostRefunds, hasGoods } = found
    // The order's phone steps in only if the user has no mobile number on record.
    return ok({ item: toGoods(line), most, refunds: refunds.map(yuan), lost_refunds: lostRefunds.map(yuan), has_goods: hasGoods, phone: await mobileOf(db, me.id) ?? order.phone })
  }),

  'afterSale.apply': signedIn(async ({ db, me, settings }, { key, order_item_id, goods_num, images = [], ...said }) => {
    // One foreign picture refuses the whole application, before anything is written. No pictures
    // at all pass, as images is then [].
    if (!images.every(image => isOwnPicture(settings, image)))
      return refuse('请上传图片')
    const wish = { ...said, images, lineId: order_item_id, count: goods_num }
    let msg = '申请已提交'
    const applied = await once(db, { userId: me.id, kind: 'after-sale', key, content: wish }, async (tx) => {
      const answer = await applyForAfterSale(tx, me.id, wish)
      // A text is the reason for a refusal: it replaces the message and nothing is returned, so
      // applied stays empty and the last line refuses with it.
      return typeof answer === 'string' ? void (msg = answer) : answer
    }, async (_, first) => {
      // The same key was sent before: the first answer is given again, with a message that says
      // so.
      msg = sentBefore
      return first
    })
    return applied ? ok(applied, msg) : refuse(msg)
  }),

  'afterSale.list': signedIn(async ({ db, me }, { type, page }) => ok(await listAfterSales(db, me.id, type, page))),
  'afterSale.info': signedIn(async ({ db, me }, { id }) => {
    const afterSale = await readAfterSale(db, me.id, id)
    return afterSale ? ok(afterSale) : refuse('售后记录不存在')
  }),
  'afterSale.log': signedIn(async ({ db, me }, { id }) => {
    const log = await listAfterSaleLog(db, me.id, id)
    return log ? ok(log) : refuse('售后记录不存在')
  }),

  'afterSale.cancel': signedIn(async ({ db, me, settings }, { id }) =>
    await moveAfterSale(db, settings, id, 'cancel', 'buyer', { userId: me.id }) ? ok(null, '已取消') : refuse('该申请不能取消')),
  'afterSale.sendBack': signedIn(async ({ db, me, settings }, { id, express_name, express_no }) =>
    await moveAfterSale(db, settings, id, 'sendBack', 'buyer', { userId: me.id, content: `${express_name} ${express_no}` }) ? ok(null, '已提交') : refuse('该申请不需要寄回商品')),
  'afterSale.remove': signedIn(async ({ db, me }, { id }) => await hideAfterSale(db, me.id, id) ? ok(null, '已删除') : refuse('该记录不能删除')),
}
