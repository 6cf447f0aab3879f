/*
 * Fills the shop with its sample goods and gives the ready accounts a history in it. `fillShop`
 * inserts goods and kinds, and on the first filling goes on to addresses and orders for each
 * account. `order` takes an order through its steps as if all of it happened now, and shifts the
 * dates back afterwards. `fillBoughtPlans` stands apart: it buys plans, not goods, and needs them
 * stored.
 */
import type { DeliveryType } from '@contract/records/shop'
import type { Database } from '../data/database'
import { and, eq, inArray, like, ne, sql } from 'drizzle-orm'
import { openOrder, settleOrder } from '../data/plans/orders'
import { notices } from '../data/schema/notice'
import { plans } from '../data/schema/plan'
import { addresses, afterSaleLog, afterSales, goods, goodsKinds, shopLines, shopOrders } from '../data/schema/shop'
import { users } from '../data/schema/user'
import { addAddress } from '../data/shop/addresses'
import { agree, applyForAfterSale, moveAfterSale } from '../data/shop/afterSales'
import { readBasket } from '../data/shop/basket'
import { ship } from '../data/shop/merchant'
import { closeOrder, linesOf, placeOrder, receiveLine, takePayment } from '../data/shop/orders'
import { listPickupPoints } from '../data/shop/pickup'
import { dateText } from '../data/timeText'
import { isNews } from './bring'
import { sampleGoods } from './goods'
import { readyMobiles } from './people'

type Step = 'cancel' | 'expire' | 'pay' | 'ship' | 'receive' | 'apply' | 'agree' | 'sendBack'

/**
 * An empty text gives no steps, since the empty piece that `split` leaves is filtered out.
 */
const steps = (text: string) => text.split(' ').filter(Boolean) as Step[]

/** Days ago, what was ordered of which city, how it comes, and what has happened since. */
const samples: [days: number, city: number, kinds: [kind: number, count: number][], delivery: DeliveryType, steps: Step[]][] = [
  [40, 330100, [[0, 1]], 'express', steps('expire')],
  [38, 330100, [[2, 2]], 'express', steps('pay ship receive')],
  [31, 330100, [[2, 1]], 'store', steps('cancel')],
  [24, 510100, [[0, 1]], 'express', steps('pay apply agree')],
  [12, 530100, [[0, 2]], 'selfetch', steps('pay')],
  [9, 330100, [[0, 1]], 'autosend', steps('pay')],
  [7, 350500, [[0, 1], [2, 2]], 'express', steps('pay ship receive apply agree')],
  [6, 530700, [[0, 2]], 'express', steps('pay ship receive apply agree sendBack')],
  [4, 530100, [[0, 1], [2, 1]], 'express', steps('pay ship')],
  [2, 330100, [[0, 2]], 'store', steps('pay')],
  [1, 330100, [[2, 1]], 'express', steps('pay')],
  [0, 530700, [[2, 1]], 'express', []],
]

const noMerchant = { local: true }

/** Places an order and walks it through the shop as its buyer and the merchant would. */
async function order(db: Database, userId: number, [days, city, kinds, delivery, happened]: typeof samples[number]) {
  // Ids are made as in the sample goods: the city code times ten, plus 1 for souvenirs or 2 for
  // the route sheet, which is the one delivered by autosend. 330100 gives 3301001 or 3301002.
  const goodsId = city * 10 + (delivery === 'autosend' ? 2 : 1)
  const sold = sampleGoods.find(({ goods }) => goods.id === goodsId)!.kinds
  // `at` counts through the kinds, of which each dish has two in a row: 0 is the first dish by
  // itself, 1 its gift box, 2 the second dish.
  const basket = await readBasket(db, userId, { goodsList: kinds.map(([at, goods_num]) => ({ sku_price_id: sold[at]!.id!, goods_num })), express_type: delivery }, { hasMerchant: true, isLocked: true })
  if (typeof basket === 'string')
    throw new Error(basket)
  // The account must have an address by now; without one the next line fails, even for a delivery
  // that takes no address.
  const [usual] = await db.select().from(addresses).where(eq(addresses.userId, userId)).limit(1)
  const { consignee, phone, province, city: town, area, address } = usual!
  const isVisited = delivery === 'selfetch' || delivery === 'store'
  // What is handed over depends on the delivery: express takes an address, store an address and an
  // appointment in three days, selfetch a phone, a date and the first pickup point, autosend none
  // of these.
  const { id } = await placeOrder(db, userId, basket, {
    ...delivery === 'express' || delivery === 'store' ? { consignee, phone, province, city: town, area, address } : {},
    ...isVisited && { phone, date: `${dateText(Date.now() + 3 * 86_400_000)} 10:00` },
    storeId: delivery === 'selfetch' ? (await listPickupPoints(db, goodsId))[0]?.id : undefined,
  })

  const [line] = await linesOf(db, id)
  // Set by `apply` and read by `agree`, `sendBack` and the dating of the log, so `apply` has to
  // come before them in a sample. It stays 0 when nobody applies or the application is answered
  // with a text.
  let claim = 0
  const walk: Record<Step, () => Promise<unknown>> = {
    cancel: () => closeOrder(db, id, 'cancel', userId),
    expire: () => closeOrder(db, id, 'expire'),
    pay: () => takePayment(db, id, 'wechat'),
    ship: () => ship(db, id, '样品快递', `LM${String(id).padStart(10, '0')}`),
    receive: async () => {
      for (const { id: lineId } of await linesOf(db, id))
        await receiveLine(db, id, lineId, 'buyer', userId)
    },
    apply: async () => {
      const applied = await applyForAfterSale(db, userId, { lineId: line!.id, count: 1, reason: '不想要了', phone })
      claim = typeof applied === 'string' ? 0 : applied.id
    },
    agree: async () => {
      const [applied] = await db.select().from(afterSales).where(eq(afterSales.id, claim))
      await agree(db, noMerchant, applied!)
    },
    sendBack: () => moveAfterSale(db, noMerchant, claim, 'sendBack', 'buyer', { content: '样品快递 LM0000000001' }),
  }
  // One after the other, as a step builds on what the one before has stored.
  for (const step of happened)
    await walk[step]()

  // All of it has just happened, and is moved to its day.
  const ago = sql`interval '1 day' * ${days}`
  // A date that is null stays null when days are taken from it, so steps that haven't happened
  // need no case of their own.
  await db.update(shopOrders).set({ isSample: true, createdAt: sql`${shopOrders.createdAt} - ${ago}`, paidAt: sql`${shopOrders.paidAt} - ${ago}`, expiresAt: sql`${shopOrders.expiresAt} - ${ago}` }).where(eq(shopOrders.id, id))
  // Shares of the days keep the events in order: an order of 38 days ago was shipped 34.2 and
  // received 19 days ago. Claims, at 0.4, fall after the receipt.
  await db.update(shopLines).set({ shippedAt: sql`${shopLines.shippedAt} - ${ago} * 0.9`, receivedAt: sql`${shopLines.receivedAt} - ${ago} * 0.5` }).where(eq(shopLines.orderId, id))
  await db.update(afterSales).set({ createdAt: sql`${afterSales.createdAt} - ${ago} * 0.4` }).where(eq(afterSales.orderId, id))
  await db.update(afterSaleLog).set({ at: sql`${afterSaleLog.at} - ${ago} * 0.4` }).where(eq(afterSaleLog.afterSaleId, claim))
}

const readyAccounts = (db: Database) => db.select().from(users).where(inArray(users.mobile, readyMobiles)).orderBy(users.id)

/** Each ready account has paid for somebody's plan. */
export async function fillBoughtPlans(db: Database): Promise<void> {
  for (const { id } of await readyAccounts(db)) {
    // Takes the plan for sale with the lowest id that isn't the account's own. If there is none,
    // `sold` is undefined and the account is passed over.
    const [sold] = await db.select().from(plans).where(and(eq(plans.copyGroup, 'pay'), ne(plans.userId, id))).orderBy(plans.id).limit(1)
    const order = sold && await openOrder(db, id, sold)
    if (order)
      await settleOrder(db, order.id)
  }
}

const homes = [
  { province: '浙江省', city: '杭州市', area: '西湖区', address: '文三路100号 阳光小区3幢201室', isDefault: true },
  { province: '江苏省', city: '南京市', area: '玄武区', address: '珠江路20号 8楼', isDefault: false },
]

/** What the shop sells. Databases in use get what is new as well; stock and sales are the shop's own. */
export async function fillShop(db: Database): Promise<void> {
  if (!await isNews(db, goods, sampleGoods))
    return
  // Has to be read before the insert below, which would make the count come out above zero.
  const isFirst = !await db.$count(goods)
  // A row whose id is taken stays as it is. Goods go in before the kinds, which name them by
  // `goodsId`.
  await db.insert(goods).values(sampleGoods.map(({ goods }) => goods)).onConflictDoNothing()
  await db.insert(goodsKinds).values(sampleGoods.flatMap(({ kinds }) => kinds)).onConflictDoNothing()
  if (!isFirst)
    return
  for (const { id, nickname, mobile } of await readyAccounts(db)) {
    // Addresses come before the samples, because `order` takes its consignee from them.
    for (const home of homes)
      await addAddress(db, id, { ...home, consignee: nickname, phone: mobile! })
    for (const sample of samples)
      await order(db, id, sample)
    // What has happened to them is no news.
    await db.delete(notices).where(and(eq(notices.userId, id), like(notices.data, '%"/pages/order/%')))
  }
}
