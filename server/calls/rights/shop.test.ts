/*
 * Builds a small shop and takes orders through their stages, so that each call in the table gets
 * an order or application in the state it is about. The makers form a chain: product, kind,
 * unpaid, paid, shipped, and from the lines of the last two the applications for after-sale
 * service. Each stage awaits the one before and moves it on with the shop's own functions, so a
 * change to an early maker reaches all that follow.
 */
import { eq } from 'drizzle-orm'
import { stores } from '../../data/schema/city'
import { goods, goodsKinds, shopOrders } from '../../data/schema/shop'
import { addAddress } from '../../data/shop/addresses'
import { applyForAfterSale, moveAfterSale } from '../../data/shop/afterSales'
import { readBasket } from '../../data/shop/basket'
import { ship } from '../../data/shop/merchant'
import { linesOf, placeOrder, takePayment } from '../../data/shop/orders'
import { author, everybody, testRights, users } from '../../testing/rights/frame'
import { thing } from '../../testing/rights/things'

/**
 * The product and the centre below share the city code 330100, and store.list is asked for stores
 * by this product.
 */
const product = thing(async (db) => {
  const [added] = await db.insert(goods).values({ title: '伴手礼', cityCode: '330100', image: '', delivery: ['express'] }).returning()
  return added!.id
})
/**
 * An order line names a kind and not just the product, so baskets take their sku_price_id from
 * here. A stock of 9 leaves room for several orders of one.
 */
const kind = thing(async (db) => {
  const [added] = await db.insert(goodsKinds).values({ goodsId: await product(), name: '龙井', image: '', cents: 100, stock: 9 }).returning()
  return added!.id
})
const centre = thing(db => db.insert(stores).values({ name: '湖滨', type: '游客中心', cityCode: '330100', latitude: 30.2, longitude: 120.1 }))
const address = thing(async (db, { author }) => (await addAddress(db, author, { consignee: '林', phone: '13900000000', province: '浙江省', city: '杭州市', area: '西湖区', address: '文三路1号' }))!)

/**
 * readBasket answers with a string when it makes no basket, and the id is then 0, so a failure
 * here shows up in the rows that use it.
 */
const unpaid = thing(async (db, { author }) => {
  const basket = await readBasket(db, author, { goodsList: [{ sku_price_id: await kind(), goods_num: 1 }] }, { hasMerchant: true })
  return typeof basket === 'string' ? 0 : (await placeOrder(db, author, basket, {})).id
})
/**
 * Paying keeps the order's id, so the order is handed on under the same number; shipping below
 * does likewise.
 */
const paid = thing(async (db) => {
  const id = await unpaid()
  await takePayment(db, id, 'wechat')
  return id
})
/**
 * Calls on a single item ask by the line's id, not the order's. The order has one line, so the
 * first is the one meant.
 */
const paidLine = thing(async db => (await linesOf(db, await paid()))[0]!.id)
const shipped = thing(async (db) => {
  const id = await paid()
  await ship(db, id, '快递', 'LM000001')
  return id
})
const shippedLine = thing(async db => (await linesOf(db, await shipped()))[0]!.id)
/**
 * The state is written straight to the row, so that order.remove gets a cancelled order without
 * going through order.cancel, which has its own row in the table.
 */
const closed = thing(async (db) => {
  const id = await unpaid()
  await db.update(shopOrders).set({ state: 'cancelled' }).where(eq(shopOrders.id, id))
  return id
})

const application = { goods_num: 1, reason: '不想要了', phone: '13900000000' }
/**
 * The type of db is taken from ship's first parameter. As with the basket, a string means that no
 * application was made, and 0 comes back.
 */
async function apply(db: Parameters<typeof ship>[0], userId: number, lineId: number) {
  const applied = await applyForAfterSale(db, userId, { lineId, count: 1, reason: '不想要了', phone: '13900000000' })
  return typeof applied === 'string' ? 0 : applied.id
}
const afterSale = thing(async (db, { author }) => apply(db, author, await paidLine()))
/**
 * Sending goods back needs an application for a shipped line that the merchant has moved to await,
 * so both steps come before the id is handed out.
 */
const awaited = thing(async (db, { author }) => {
  const id = await apply(db, author, await shippedLine())
  await moveAfterSale(db, { local: true }, id, 'await', 'merchant')
  return id
})
/**
 * The author's application is turned down by the merchant, which gives afterSale.remove one that
 * is over.
 */
const refused = thing(async (db) => {
  const id = await afterSale()
  await moveAfterSale(db, { local: true }, id, 'refuse', 'merchant')
  return id
})

/**
 * The list is made inside a maker, since its ids exist once the product and the kind have been
 * stored.
 */
const wanted = thing(async () => [{ goods_id: await product(), sku_price_id: await kind(), goods_num: 1 }])

// Where a row names both an order and one of its lines, the two come from the same stage, paid
// with paidLine and shipped with shippedLine, so that the line belongs to the order.
testRights({
  'shop/Goods getInfo': { who: everybody, fields: { goods_id: product } },
  'store.list': { who: everybody, needs: [centre], fields: { goods_id: product } },

  'address.info': { who: author, fields: { id: address } },
  'address.edit': { who: author, fields: { id: address, consignee: '林', phone: '13900000000', area_text: '浙江省-杭州市-西湖区', address: '文三路2号', is_default: false, latitude: '', longitude: '' } },
  'address.del': { who: author, fields: { id: address } },

  'order.preview': { who: users, fields: { goodsList: wanted } },
  'order.submit': { who: author, fields: { goodsList: wanted, address_id: address, total_fee: '9.00' } },
  'order.detail': { who: author, fields: { id: unpaid } },
  'order.itemDetail': { who: author, fields: { id: paid, order_item_id: paidLine } },
  'order.parcels': { who: author, fields: { id: shipped } },
  'order.cancel': { who: author, fields: { id: unpaid } },
  'order.receive': { who: author, fields: { id: shipped, order_item_id: shippedLine } },
  'order.remove': { who: author, fields: { id: closed } },
  'pay.start': { who: author, fields: { order_id: unpaid, pay_type: 'wechat' } },
  'pay.isPaid': { who: author, fields: { order_id: paid } },

  'afterSale.form': { who: author, fields: { order_item_id: paidLine } },
  'afterSale.apply': { who: author, fields: { order_item_id: paidLine, ...application } },
  'afterSale.info': { who: author, fields: { id: afterSale } },
  'afterSale.log': { who: author, fields: { id: afterSale } },
  'afterSale.cancel': { who: author, fields: { id: afterSale } },
  'afterSale.sendBack': { who: author, fields: { id: awaited, express_name: '快递', express_no: 'LM000002' } },
  'afterSale.remove': { who: author, fields: { id: refused } },
})
