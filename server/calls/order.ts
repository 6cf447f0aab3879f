/*
 * Shows a buyer what an order would cost, places it, and lets him follow, cancel, receive and hide
 * it. Preview and submit both take their figures from readBasket, so the total shown by the first
 * can be held against the second. Submit works inside once with the client's key: a new key runs
 * the callback that places the order, a repeated one runs the callback that at most changes the
 * contact of an order still unpaid. A list or a detail is read after expireOrders has run.
 */
import type { InputOf } from '@contract/call'
import type { orderCalls, OrderPreview } from '@contract/calls/order'
import type { AddressRecord, DeliveryType } from '@contract/records/shop'
import type { Database } from '../data/database'
import type { Contact } from '../data/shop/orders'
import type { Handlers } from './handler'
import { isMobile } from '@contract/mobile'
import { MOST_PIECES } from '@contract/records/shop'
import { once } from '../data/once'
import { listAddresses, readAddress } from '../data/shop/addresses'
import { readBasket } from '../data/shop/basket'
import { usableCoupons } from '../data/shop/coupons'
import { expireOrders } from '../data/shop/keepShop'
import { changeContact, closeOrder, linesOf, lockOrder, mayReserve, placeOrder, receiveLine } from '../data/shop/orders'
import { hideOrder, listOrders, listParcels, readDelivery, readOrder, yuan } from '../data/shop/orderViews'
import { listPickupPoints } from '../data/shop/pickup'
import { daysToCome, TIMES } from '../data/shop/visits'
import { ok, refuse, sentBefore, signedIn } from './handler'
import { PICKUP } from './richTexts'

type Choice = InputOf<typeof orderCalls['order.preview']>
type Wish = InputOf<typeof orderCalls['order.submit']>

/**
 * 'express' and 'store' need the buyer's address, 'selfetch' doesn't. 'store' also counts as a
 * visit in readContact, so it needs both an address and a time.
 */
const isSent = (delivery: string) => delivery === 'express' || delivery === 'store'

/** The chosen address, or else the usual one. */
async function chosenAddress(db: Database, userId: number, id: number | undefined): Promise<AddressRecord | undefined> {
  // An id of 0 or none skips the look-up. One that isn't found for this user falls through to the
  // first of his list, so undefined comes out when he has no address at all.
  const chosen = id ? await readAddress(db, userId, id) : undefined
  return chosen ?? (await listAddresses(db, userId))[0]
}

/** The chosen pick-up point of the goods, or else the next one. */
async function chosenStore(db: Database, goodsId: number, { store_id, lat, lng }: Choice) {
  // Without both coordinates the points are asked for with no position. A store_id that isn't
  // among the points of these goods gives the first one, which is good enough to preview but not
  // to order.
  const points = await listPickupPoints(db, goodsId, lat && lng ? { lat, lng } : undefined)
  return points.find(({ id }) => id === store_id) ?? points[0]
}

/** To whom an order goes, where and when, as its buyer has said; a text says what is missing. */
async function readContact(db: Database, wish: Wish, chosen: AddressRecord | undefined, delivery: DeliveryType, goodsId: number): Promise<Contact | string> {
  const { remark, day = '', time = '' } = wish
  const isVisited = delivery === 'selfetch' || delivery === 'store'
  // The phone typed for the visit goes before that of the address. An empty text typed there stays
  // empty, since ?? passes over null and undefined alone.
  const phone = wish.phone ?? chosen?.phone ?? ''
  if (isVisited && !isMobile(phone))
    return '请填写正确的预留电话'
  // Day and time must both stand in the lists the preview hands out. daysToCome is asked anew, so
  // a day that has dropped out of it since the preview is refused, as is one left out.
  if (isVisited && !(daysToCome().some(({ value }) => value === day) && TIMES.includes(time)))
    return delivery === 'store' ? '请选择配送时间' : '请选择到店时间'
  const address = isSent(delivery) ? chosen : undefined
  if (isSent(delivery) && !address)
    return '请选择收货地址'
  const store = delivery === 'selfetch' ? await chosenStore(db, goodsId, wish) : undefined
  // chosenStore may have fallen back to the first point; comparing the ids keeps an order from
  // going to a point the buyer hasn't chosen.
  if (delivery === 'selfetch' && (!store || store.id !== wish.store_id))
    return '请选择自提点'
  // Spreading undefined or false adds nothing. For 'store' both parts apply and the later phone
  // wins, so the one typed for the visit replaces that of the address while the consignee stays.
  return {
    remark,
    ...address && { consignee: address.consignee, phone: address.phone, province: address.province_name, city: address.city_name, area: address.area_name, address: address.address },
    ...isVisited && { phone, date: `${day} ${time}` },
    storeId: store?.id,
  }
}

export const orderHandlers: Handlers<typeof orderCalls> = {
  'order.preview': signedIn(async ({ db, me, settings }, fields) => {
    // Read before the basket, which needs the city of the address.
    const address = await chosenAddress(db, me.id, fields.address_id)
    const basket = await readBasket(db, me.id, fields, { hasMerchant: settings.local, city: address?.city_name })
    if (typeof basket === 'string')
      return refuse(basket)
    const { lines, bill, offered, delivery } = basket
    // Cents become yuan on the way out: kind.cents of 1250 is sent as 12.5. The postage goes out
    // in full with its discount beside it, so 1000 in full and 400 to pay make a discount of 600
    // cents. The goods of the first line decide the pick-up point for the whole order, which needs
    // a basket of at least one line.
    return ok<OrderPreview>({
      orderPre: {
        need_address: isSent(delivery),
        total_fee: yuan(bill.total),
        score_amount: 0,
        activity_discount_money: '0.00',
        activity_discount_infos: [],
        dispatch_amount: yuan(bill.fullPostage),
        dispatch_discount_money: yuan(bill.fullPostage - bill.postage),
      },
      perGoodsList: lines.map(({ kind, of, count }) => ({
        sku_price_id: kind.id,
        goods_num: count,
        detail: { title: of.title, current_sku_price: { image: kind.image, goods_sku_text: kind.name, price: kind.cents / 100, score: 0 } },
      })),
      orderType: 'goods',
      couponList: await usableCoupons(db, me.id, bill.goods),
      inExpressType: offered,
      expressType: delivery,
      address: address ?? null,
      storeInfo: delivery === 'selfetch' ? await chosenStore(db, lines[0]!.of.id, fields) ?? null : null,
      storeTcp: { selfetch_protocol: PICKUP },
      checkTime: { day: daysToCome(), time: TIMES },
    })
  }),

  'order.submit': signedIn(async ({ db, me, settings }, { key, ...wish }) => {
    // Shared by both callbacks and read after once has returned. stop fills it and gives
    // undefined, so a callback that stops yields no order and this becomes the answer; where an
    // order does come back, its msg goes along with the success.
    let refusal = { code: 0 as 0 | 2, msg: '' }
    // Code 2 marks a preview that no longer holds, in price or way of delivery; the other refusals
    // keep 0.
    const stop = (msg: string, code: 0 | 2 = 0) => void (refusal = { code, msg })
    // Doesn't fall back to the usual address as chosenAddress does: an order mustn't go where its
    // buyer hasn't said.
    const readChosen = async (tx: Database) => wish.address_id ? readAddress(tx, me.id, wish.address_id) : undefined
    const order = await once(db, { userId: me.id, kind: 'order', key, content: wish }, async (tx) => {
      // Pieces are summed over all goods: 2 of one and 3 of another ask for 5.
      if (!await mayReserve(tx, me.id, wish.goodsList.reduce((pieces, { goods_num }) => pieces + goods_num, 0)))
        return stop(`未付款的商品最多保留${MOST_PIECES}件，请先付款，或减少数量`)
      const chosen = await readChosen(tx)
      const basket = await readBasket(tx, me.id, wish, { hasMerchant: settings.local, isLocked: true, city: chosen?.city_name })
      if (typeof basket === 'string')
        return stop(basket)
      const { delivery, bill, lines } = basket
      // An empty express_type accepts the basket's way; one that differs from it stops the order.
      if (delivery !== (wish.express_type || delivery))
        return stop('配送方式有变化，请核对后再提交', 2)
      // Compared as the text yuan makes, so a total that has moved by a single cent since the
      // preview stops the order.
      if (yuan(bill.total) !== wish.total_fee)
        return stop('价格有变化，请核对后再提交', 2)
      const contact = await readContact(tx, wish, chosen, delivery, lines[0]!.of.id)
      return typeof contact === 'string' ? stop(contact) : placeOrder(tx, me.id, basket, contact)
    }, async (tx, { id }) => {
      // The order is locked before its state is looked at, so that a payment can't slip in between
      // the check and the change of contact.
      const [order, chosen] = [await lockOrder(tx, id, me.id), await readChosen(tx)]
      // Set ahead of the check, so that the early return below carries it too.
      refusal.msg = sentBefore
      // What is paid stays. Another way may cost something else, and a merchant brings goods within his own city alone.
      if (order?.state !== 'unpaid' || order.delivery !== wish.express_type || (order.delivery === 'store' && order.city !== chosen?.city_name))
        return { id }
      // Neither basket nor price is read again: the order keeps the lines and the bill it was
      // placed with, and its first line gives the goods for choosing a pick-up point.
      const [line] = await linesOf(tx, id)
      const contact = await readContact(tx, wish, chosen, order.delivery, line!.goodsId)
      if (typeof contact === 'string')
        return stop(contact)
      await changeContact(tx, id, contact)
      refusal.msg = '订单之前已提交，请核对后付款'
      return { id }
    })
    return order ? ok(order, refusal.msg) : refusal
  }),

  'order.list': signedIn(async ({ db, me }, { type, page }) => {
    // Comes first, so that an order whose time to pay is up isn't listed as still waiting for
    // payment.
    await expireOrders(db, me.id)
    return ok(await listOrders(db, me.id, type, page))
  }),
  'order.detail': signedIn(async ({ db, me }, { id }) => {
    await expireOrders(db, me.id)
    const order = await readOrder(db, me.id, id)
    return order ? ok(order) : refuse('订单不存在')
  }),
  'order.itemDetail': signedIn(async ({ db, me }, { id, order_item_id }) => {
    const delivery = await readDelivery(db, me.id, id, order_item_id)
    return delivery ? ok(delivery) : refuse('订单不存在')
  }),
  'order.parcels': signedIn(async ({ db, me }, { id }) => {
    const parcels = await listParcels(db, me.id, id)
    return parcels ? ok(parcels) : refuse('订单不存在')
  }),

  'order.cancel': signedIn(async ({ db, me }, { id }) => await closeOrder(db, id, 'cancel', me.id) ? ok(null, '订单已取消') : refuse('该订单不能取消')),
  'order.receive': signedIn(async ({ db, me }, { id, order_item_id }) => await receiveLine(db, id, order_item_id, 'buyer', me.id) ? ok(null, '已确认收货') : refuse('该商品还不能确认收货')),
  'order.remove': signedIn(async ({ db, me }, { id }) => await hideOrder(db, me.id, id) ? ok(null, '已删除') : refuse('该订单不能删除')),
}
