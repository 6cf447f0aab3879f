/*
 * Plays whole orders through the shop, from preview and payment to shipping, claims and refunds,
 * and checks money to the cent and stock to the piece. Buyers act through `server.as`, while the
 * merchant's side calls shop functions or desk commands on the same database. Each test starts
 * with a fresh server and one product of two kinds, so the figures begin from the same prices and
 * stock. `order` and `ordered` send the preview's total back with the submission, and the tests
 * then follow balances, coupons and states.
 */
import type { FieldsOf } from '@contract/call'
import type { orderCalls } from '@contract/calls/order'
import type { TestServer } from '../testing'
import { NEVER_CAME } from '@contract/records/shop'
import { eq, sql } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { moveMoney } from '../data/people/money'
import { stores } from '../data/schema/city'
import { moneyLog } from '../data/schema/ledger'
import { coupons, goods, goodsKinds, pickupCodes, shopLines, shopOrders } from '../data/schema/shop'
import { users } from '../data/schema/user'
import { moveAfterSale } from '../data/shop/afterSales'
import { expireOrders, standInForMerchant } from '../data/shop/keepShop'
import { payAtOnce, redeem, settle, ship, takeBack, waitingOrders } from '../data/shop/merchant'
import { claimsCommand } from '../desk/commands/claims'
import { ordersCommand } from '../desk/commands/orders'
import { settings } from '../settings'
import { freshServer } from '../testing'

type Choice = Partial<FieldsOf<typeof orderCalls['order.submit']>>

let server: TestServer
const tea = 1
const honey = 2

beforeEach(async () => {
  server = await freshServer()
  await server.db.insert(goods).values({ id: 1, cityCode: '330100', title: '杭州伴手礼', image: '/pictures/food/99.svg', delivery: ['express', 'selfetch', 'autosend'] })
  // The sums below come from these prices, 33.33 and 12.50, plus 8.00 for postage where it is
  // charged. `sent` is the text that an `autosend` order delivers; honey has none.
  await server.db.insert(goodsKinds).values([
    { id: tea, goodsId: 1, name: '龙井', image: '', cents: 3333, stock: 10, sent: '先温杯，再投茶' },
    { id: honey, goodsId: 1, name: '蜂蜜', image: '', cents: 1250, stock: 3 },
  ])
})

const as = (who: string) => server.as(who)
/**
 * Sorted by id, so the result reads [tea, honey]; without the sort the database may return the
 * rows in any order.
 */
const stock = async () => (await server.db.select({ stock: goodsKinds.stock }).from(goodsKinds).orderBy(goodsKinds.id)).map(row => row.stock)
const idOf = async (who: string) => (await as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
/**
 * Finds the user by nickname, which for a test user is the name given to `as`. The column holds
 * yuan, while `give` takes cents: 20_000 given reads as 200 here.
 */
const balance = async (who: string) => Number((await server.db.select({ money: users.money }).from(users).where(eq(users.nickname, who)))[0]!.money)
const give = async (who: string, cents: number) => moveMoney(server.db, await idOf(who), { cents, reason: '礼金' })

/**
 * Stores another address with each call, even for the same person. When the server refuses, there
 * is no `data` and reading its id throws, which the test of many addresses catches.
 */
async function home(who: string, area_text = '浙江省-杭州市-西湖区') {
  const { data } = await as(who).call('address.edit', { id: 0, consignee: '林', phone: '13900000000', area_text, address: '文三路1号', is_default: true, latitude: '', longitude: '' })
  return data!.id
}

/** Orders as the confirmation does: what the preview says, with the best coupon. */
async function order(who: string, counts: [kind: number, count: number][], choice: Choice = {}) {
  const goodsList = counts.map(([sku_price_id, goods_num]) => ({ goods_id: 1, sku_price_id, goods_num }))
  // `choice` goes into the preview too, so the total already counts its coupon and delivery.
  // `home` runs before the spread, so an address is stored even if `choice` names another.
  const wanted = { goodsList, express_type: 'express' as const, address_id: await home(who), ...choice }
  const { data, msg } = await as(who).call('order.preview', wanted)
  // `choice` follows the total, so a test can send a wrong `total_fee`. A refused preview ends
  // here with code 0, so a code 2 from this function is the submission's own.
  return data ? as(who).call('order.submit', { ...wanted, total_fee: data.orderPre.total_fee, ...choice }) : { code: 0 as const, msg }
}
/**
 * For orders that must succeed: a refusal fails the test with the server's message, before an
 * undefined id can confuse a later step.
 */
async function ordered(...given: Parameters<typeof order>) {
  const { data, msg } = await order(...given) as { data?: { id: number }, msg?: string }
  return data?.id ?? expect.fail(msg)
}
const detail = async (who: string, id: number) => (await as(who).call('order.detail', { id })).data!

it('goods of two kinds are bought with a coupon, paid, shipped, received, and one piece goes back: to the cent and the piece', async () => {
  await give('lin', 20_000)
  // Picks the coupon worth 10.00. State 1 lists those that can still be used and state 2 those
  // that were, so the order must make it appear in the second list.
  const [ten] = (await as('lin').call('coupon.mine', { state: 1 })).data!.sort((a, b) => b.amount - a.amount)
  const id = await ordered('lin', [[tea, 2], [honey, 1]], { user_coupons_id: ten!.user_coupons_id })
  // 66.66 + 12.50 - 10.00 + 8.00
  expect(await detail('lin', id)).toMatchObject({ total_fee: '77.16', status_name: '待付款', discount_fee: '10.00', address: '浙江省杭州市西湖区文三路1号' })
  expect(await stock()).toEqual([8, 2])
  expect((await as('lin').call('coupon.mine', { state: 2 })).data).toHaveLength(1)

  expect((await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })).data).toEqual({ paid: true })
  expect(await balance('lin')).toBe(122.84)
  expect((await as('lin').call('user/Info getUserIndexInfoSelf', {})).data).toMatchObject({ unshipped_goods: 1 })
  await ship(server.db, id, '快递', 'LM1')
  expect((await as('lin').call('order.parcels', { id })).data).toMatchObject([{ express_no: 'LM1', item: [{ goods_num: 2 }, { goods_num: 1 }] }])
  const [first] = (await detail('lin', id)).item
  for (const { id: order_item_id } of (await detail('lin', id)).item)
    expect((await as('lin').call('order.receive', { id, order_item_id })).code).toBe(1)
  expect(await detail('lin', id)).toMatchObject({ status_name: '已完成' })

  // Postage stays out of this refund: 77.16 less 8.00 leaves 69.16, paid for goods listed at
  // 79.16. One tea gets 33.33 * 69.16 / 79.16 = 29.1195, so 29.11.
  const applied = await as('lin').call('afterSale.apply', { order_item_id: first!.id, goods_num: 1, reason: '不想要了', phone: '13900000000' })
  // The first `settle` pays nothing, since the buyer has the tea. The balance stays at 122.84
  // until the piece is sent back and `settle` runs again.
  await settle(server.db, { local: true }, applied.data!.id)
  expect(await balance('lin')).toBe(122.84)
  await as('lin').call('afterSale.sendBack', { id: applied.data!.id, express_name: '快递', express_no: 'LM00000002' })
  await settle(server.db, { local: true }, applied.data!.id)
  // 33.33 of 79.16 for 69.16: cut to the cent.
  expect(await balance('lin')).toBe(151.95)
  expect(await stock()).toEqual([9, 2])
  expect((await as('lin').call('afterSale.info', { id: applied.data!.id })).data).toMatchObject({ refund_fee: '29.11', aftersale_status_text: '已退款' })
  // The ledger must agree with the balance: 20000 - 7716 + 2911 = 15195. Nobody but lin has money
  // here, so the sum needs no filter.
  const [sum] = await server.db.select({ cents: sql<number>`sum(${moneyLog.cents})::int` }).from(moneyLog)
  expect(sum!.cents).toBe(15_195)
})

it('of addresses that are stored at once, one is the usual one, and no more are kept than may be', async () => {
  // 56 tries for 50 places. Six rounds fill 48, so in the last one eight tries race for two
  // places, and in all rounds they race to be the usual address.
  for (let i = 0; i < 7; i++)
    await Promise.all(Array.from({ length: 8 }, () => home('lin').catch(() => {})))
  const { data } = await as('lin').call('address.list', {})
  expect([data!.length, data!.filter(({ is_default }) => is_default === '1').length]).toEqual([50, 1])
  // The usual address comes first in the list. The edit sends just two fields, so the rest of
  // `other` must survive, and `usual` has to give up its mark.
  const [usual, other] = data!
  await as('lin').call('address.edit', { id: other!.id, phone: '13900000001', is_default: true })
  expect((await as('lin').call('address.list', {})).data!.slice(0, 2)).toEqual([{ ...other, phone: '13900000001', is_default: '1' }, { ...usual, is_default: '0' }])
})

it('an address that was deleted after its answer was lost isn\'t said to be there when it is sent again', async () => {
  // The key stays while the name may change. The same name again is a repeat whose address is
  // gone, so it gets code 0; 小安 under that key is something new and is stored.
  const add = (consignee: string) => as('an').call('address.edit', { id: 0, consignee, phone: '13900000000', area_text: '浙江省-杭州市-西湖区', address: '文三路1号', is_default: true, latitude: '', longitude: '', key: 'its-answer-was-lost' })
  await as('an').call('address.del', { id: (await add('安')).data!.id })
  expect([await add('安'), await add('小安')].map(({ code }) => code)).toEqual([0, 1])
  expect((await as('an').call('address.list', {})).data).toMatchObject([{ consignee: '小安' }])
})

describe('an order is', () => {
  it('one, however often it is sent, and refused when the price has changed', async () => {
    // `ordered` stores an address for each of the three, so they differ in `address_id`, and the
    // common key must still make them one order.
    const ids = await Promise.all([1, 2, 3].map(() => ordered('lin', [[tea, 1]], { key: 'the same tap' })))
    expect(new Set(ids).size).toBe(1)
    expect(await stock()).toEqual([9, 3])
    // The right total is 33.33 + 8.00 = 41.33. A refusal over the price must leave the stock as it
    // was.
    expect(await order('lin', [[tea, 1]], { total_fee: '1.00' })).toMatchObject({ code: 2, msg: '价格有变化，请核对后再提交' })
    expect(await stock()).toEqual([9, 3])
  })

  it('sent where its buyer says last, until it is paid', async () => {
    await give('lin', 10_000)
    const say = (remark: string) => ordered('lin', [[tea, 1]], { key: 'its answer was lost', remark })
    const id = await say('放门口')
    // Array elements are awaited from left to right, so the remark is read after the repeat has
    // changed it.
    expect([await say('放前台'), (await detail('lin', id)).remark]).toEqual([id, '放前台'])
    await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
    // Once the order is paid, a repeat still gets its id but changes no remark, and the tea has
    // left the stock just once.
    expect([await say('放门口'), (await detail('lin', id)).remark, await stock()]).toEqual([id, '放前台', [9, 3]])
  })

  it('refused while its buyer keeps too much from others that he has not paid', async () => {
    await server.db.update(goodsKinds).set({ stock: 100 })
    // Each order keeps 20 pieces. Two make 40 and a third would make 60, so one has to lose
    // although all three are sent at once.
    const replies = await Promise.all([1, 2, 3].map(() => order('lin', [[tea, 12], [honey, 8]])))
    expect(replies.map(({ code }) => code).sort()).toEqual([0, 1, 1])
    // 40 + 11 = 51 is one too many, while mei may keep exactly 50: the limit is counted per buyer
    // and includes its last piece.
    expect(await order('lin', [[tea, 11]])).toMatchObject({ code: 0, msg: '未付款的商品最多保留50件，请先付款，或减少数量' })
    expect(await order('mei', [[tea, 50]])).toMatchObject({ code: 1 })
    // Orders whose time is over stop counting at once, without `expireOrders` having run.
    await server.db.update(shopOrders).set({ expiresAt: new Date(Date.now() - 1000) })
    expect(await order('lin', [[tea, 11]])).toMatchObject({ code: 1 })
  })

  it('paid once, whatever comes twice, and what comes too late goes to the balance', async () => {
    await give('lin', 10_000)
    const id = await ordered('lin', [[tea, 1]])
    const pay = () => as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
    // All three payments answer that the order is paid, but the money is taken once: 100.00 -
    // 41.33 = 58.67.
    expect((await Promise.all([pay(), pay(), pay()])).map(({ data }) => data?.paid)).toEqual([true, true, true])
    expect(await balance('lin')).toBe(58.67)

    const late = await ordered('lin', [[tea, 1]])
    const { data } = await as('lin').call('pay.start', { order_id: late, pay_type: 'wechat' })
    const receipt = data!.parameters!.prepayid!
    // A receipt other than the one that `pay.start` handed out doesn't pay the order.
    expect((await as('lin').call('pay.isPaid', { order_id: late, pay_type: 'wechat', receipt: `local-${late}` })).data).toBe(false)
    await as('lin').call('order.cancel', { id: late })
    // The money arrives after the cancellation and can't pay the order any more, so it is
    // credited: 58.67 + 41.33 = 100.00. The second report of the same receipt adds nothing.
    for (let i = 0; i < 2; i++)
      expect((await as('lin').call('pay.isPaid', { order_id: late, pay_type: 'wechat', receipt })).data).toBe(false)
    expect(await balance('lin')).toBe(100)
  })

  it('paid from the balance while money for others comes too late', async () => {
    await server.db.update(goodsKinds).set({ stock: 100 })
    await give('lin', 50_000)
    const late = await Promise.all(Array.from({ length: 10 }, () => ordered('lin', [[honey, 1]])))
    // Touches the first ten orders alone, since the early ones are placed after it and keep their
    // time.
    await server.db.update(shopOrders).set({ expiresAt: new Date(Date.now() - 1000) })
    const early = await Promise.all(Array.from({ length: 10 }, () => ordered('lin', [[honey, 1]])))
    // Late money and wallet payments of one buyer alternate, so they compete for the same balance.
    // A deadlock would show as a reply without code 1, a lost update as a wrong sum.
    const replies = await Promise.all(late.flatMap((id, i) => [
      as('lin').call('pay.isPaid', { order_id: id, pay_type: 'wechat', receipt: `local-shop-${id}-wechat` }),
      as('lin').call('pay.start', { order_id: early[i]!, pay_type: 'wallet' }),
    ]))
    expect(replies.filter(({ code }) => code !== 1)).toEqual([])
    // Both groups cost 10 * 20.50. The late 205.00 comes in and the early 205.00 goes out, so
    // 500.00 remains. The late honeys are back in stock, and ten are sold.
    expect([await balance('lin'), await stock()]).toEqual([500, [100, 90]])
  })

  it('closed when its time is over: stock and coupon are back, and nobody can pay it', async () => {
    await give('lin', 10_000)
    const [ten] = (await as('lin').call('coupon.mine', { state: 1 })).data!.sort((a, b) => b.amount - a.amount)
    const id = await ordered('lin', [[tea, 2]], { user_coupons_id: ten!.user_coupons_id })
    await server.db.update(shopOrders).set({ expiresAt: new Date(Date.now() - 1000) })
    // The time alone decides here: `expireOrders` has not closed the order yet.
    expect(await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })).toMatchObject({ code: 0, msg: '订单已过期' })
    await expireOrders(server.db)
    expect(await detail('lin', id)).toMatchObject({ status_name: '已过期' })
    expect([await stock(), await balance('lin'), await server.db.$count(coupons, eq(coupons.orderId, id))]).toEqual([[10, 3], 100, 0])
  })
})

it('200 buyers at once get the pieces that are there, and two of the last one do not both get it', async () => {
  // Five pieces of each kind for buyers who want one of both. Five orders and a stock of [0, 0]
  // also show that a refused order keeps nothing: with a tea held by somebody who got no honey,
  // fewer than five could have had both.
  await server.db.update(goodsKinds).set({ stock: 5 })
  const buyers = Array.from({ length: 200 }, (_, i) => `buyer ${i}`)
  // Kinds in either order: nobody waits for somebody who waits for him.
  const replies = await Promise.all(buyers.map((who, i) => order(who, i % 2 ? [[tea, 1], [honey, 1]] : [[honey, 1], [tea, 1]])))
  expect(replies.filter(({ code }) => code === 1)).toHaveLength(5)
  expect(replies.find(({ code }) => code !== 1)!.msg).toContain('已售罄')
  expect(await stock()).toEqual([0, 0])
})

it('goods that are not shipped are paid back with the postage, and an open application holds them', async () => {
  await give('lin', 10_000)
  // 66.66 - 10.00 + 8.00 = 64.66 is paid, which leaves 35.34 in the balance.
  const id = await ordered('lin', [[tea, 2]], { user_coupons_id: 'best' })
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  const [line] = (await detail('lin', id)).item
  const apply = (goods_num: number) => as('lin').call('afterSale.apply', { order_item_id: line!.id, goods_num, reason: '拍错了', phone: '13900000000' })
  expect(await apply(3)).toMatchObject({ code: 0, msg: '最多可申请2件' })
  // A claim that the merchant refuses frees its piece, so both pieces can be claimed afterwards.
  const refused = await apply(1)
  await moveAfterSale(server.db, { local: true }, refused.data!.id, 'refuse', 'merchant', { content: '已经打包' })
  expect((await as('lin').call('afterSale.info', { id: refused.data!.id })).data).toMatchObject({ aftersale_status_desc: '商家未同意：已经打包', step: -1 })
  const { data } = await apply(2)
  // The open claim covers both pieces, so nothing is left to claim, and `ship` finds nothing to
  // send and returns 0.
  expect(await apply(1)).toMatchObject({ code: 0 })
  expect(await ship(server.db, id, '快递', 'LM1')).toBe(0)
  // Nothing was shipped, so a single `settle` pays the whole 64.66 back, postage included. The
  // coupon can be used again, though the order goes on showing its discount.
  await settle(server.db, { local: true }, data!.id)
  expect([await balance('lin'), await stock()]).toEqual([100, [10, 3]])
  expect(await detail('lin', id)).toMatchObject({ status_name: '已退款', discount_fee: '10.00' })
  expect((await as('lin').call('coupon.mine', { state: 1 })).data).toHaveLength(2)
})

it('the merchant reads what belongs in a parcel, and the buyer what is in it', async () => {
  await give('lin', 20_000)
  const id = await ordered('lin', [[tea, 3], [honey, 1]], { remark: '卡片上写：生日快乐' })
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  const [first, second] = (await detail('lin', id)).item
  const apply = (order_item_id: number, goods_num: number) => as('lin').call('afterSale.apply', { order_item_id, goods_num, reason: '拍错了', phone: '13900000000' })
  // Two of the three teas are paid back before shipping, which leaves one for the parcel. The
  // honey gets an open claim, so the list marks it and `ship` passes over it.
  await settle(server.db, { local: true }, (await apply(first!.id, 2)).data!.id)
  await apply(second!.id, 1)
  const orders = (...words: string[]) => ordersCommand.run({ db: server.db, settings }, ...words)
  expect(await orders()).toMatch(/龙井 x1, 杭州伴手礼 蜂蜜 x1 \(wait.*"卡片上写：生日快乐".*文三路1号/)
  // The words after the carrier are joined into one number without spaces, as SF and 1235 become
  // SF1235 below. `back` undoes the shipment, so the order is listed again and can leave under the
  // right number.
  await orders('ship', `${id}`, '顺丰', 'SF', '1234')
  await orders('back', `${id}`)
  expect(await orders()).toMatch(/龙井 x1, 杭州伴手礼 蜂蜜 x1 \(wait/)
  await orders('ship', `${id}`, '顺丰', 'SF', '1235')
  expect((await as('lin').call('order.parcels', { id })).data).toMatchObject([{ express_no: 'SF1235', item: [{ goods_sku_text: '龙井', goods_num: 1 }] }])
})

it('what never came is paid back at once, what comes back is told where to, and may stay after all', async () => {
  const claims = (...words: string[]) => claimsCommand.run({ db: server.db, settings }, ...words)
  await give('lin', 20_000)
  const id = await ordered('lin', [[tea, 3]])
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  await ship(server.db, id, '快递', 'LM1')
  const [line] = (await detail('lin', id)).item
  const apply = async (reason: string) => String((await as('lin').call('afterSale.apply', { order_item_id: line!.id, goods_num: 1, reason, phone: '13900000000' })).data!.id)
  const info = async (claim: string) => (await as('lin').call('afterSale.info', { id: Number(claim) })).data
  const lost = await apply(NEVER_CAME)
  expect(await claims()).toMatch(/龙井 x1 {2}¥33.33 {2}没有收到商品/)
  await claims('agree', lost)
  // Three teas cost 99.99, so 200.00 - 99.99 + 33.33 = 133.34. Agreeing pays a lost piece straight
  // away, as there is nothing to send back.
  expect([await info(lost), await balance('lin')]).toMatchObject([{ aftersale_status_text: '已退款' }, 133.34])

  const broken = await apply('商品有质量问题')
  // For a piece that did arrive, agreeing takes the address it is to go back to. Without one the
  // command asks for it, and the claim can still be agreed to.
  expect(await claims('agree', broken)).toContain('say where')
  await claims('agree', broken, '文三路1号', '王店')
  expect(await info(broken)).toMatchObject({ aftersale_status_desc: expect.stringContaining('文三路1号 王店'), is_awaited: true })
  expect(await claims('agree', broken)).toContain('doesn\'t wait')
  // Pays without waiting for the piece, which stays with the buyer. The balance grows by another
  // 33.33, but no tea returns to the stock: 10 - 3 = 7.
  await claims('pay', broken)
  expect([await info(broken), await balance('lin'), await stock()]).toMatchObject([{ steps: ['提交申请', '商家同意', '退款完成'], step: 2 }, 166.67, [7, 3]])
})

// Takes one order through a random course of shipments and claims until it is fully refunded, then
// compares the sums. `seed` chooses the course.
it.each([1, 2, 3, 4, 5, 6])('whatever happens to an order, what was paid for it comes back to the cent, its postage only where nothing came (%i)', async (seed) => {
  const { db } = server
  // A Lehmer generator, so a seed repeats its course exactly; the products stay below 2 ** 53 and
  // lose no digits. Seed 1 becomes 48271, of which `roll(3)` makes 1, so `takeBack` runs first.
  // Then it becomes 182605794, of which `roll(2)` makes 0, the first line.
  const roll = (sides: number) => (seed = seed * 48_271 % 2_147_483_647) % sides
  await give('lin', 20_000)
  const id = await ordered('lin', [[tea, 2], [honey, 2]], { user_coupons_id: 'best' })
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  const lines = (await detail('lin', id)).item.map(({ id }) => id)
  // Has to be read before the first roll changes `seed`. Odd seeds claim that nothing came, even
  // ones that the goods aren't wanted.
  const isLost = seed % 2 > 0
  let hasCome = false
  const read = async () => (await db.select().from(shopOrders))[0]!
  for (let step = 0; (await read()).state !== 'refunded'; step++) {
    await [() => ship(db, id, '快递', `LM${step}`), () => takeBack(db, id), () => {}][roll(3)]!()
    const lineId = lines[roll(2)]!
    const { data: form } = await as('lin').call('afterSale.form', { order_item_id: lineId })
    // No form means that this line has nothing to claim now; the next step rolls again.
    if (!form)
      continue
    // Between 1 and `most`. The lists of refunds start with the one for a single piece, hence
    // `count - 1` below, and the sum promised there must be the sum that is paid.
    const count = roll(form.most) + 1
    const { data } = await as('lin').call('afterSale.apply', { order_item_id: lineId, goods_num: count, reason: isLost ? NEVER_CAME : '不想要了', phone: '13900000000' })
    const said = form[isLost ? 'lost_refunds' : 'refunds'][count - 1]
    // Refuses about one claim in four. The pieces must stay claimable, or the loop would never
    // reach a full refund.
    if (!roll(4)) {
      await moveAfterSale(db, settings, data!.id, 'refuse', 'merchant')
      continue
    }
    await (roll(2) ? payAtOnce : settle)(db, settings, data!.id, '文三路1号')
    // Where the goods have to come back, the buyer sends them first, and a second `settle` pays.
    if ((await as('lin').call('afterSale.info', { id: data!.id })).data!.is_awaited) {
      await as('lin').call('afterSale.sendBack', { id: data!.id, express_name: '快递', express_no: 'LM00000002' })
      await settle(db, settings, data!.id)
    }
    // Set by a granted claim for goods that the buyer had, and kept from then on. Refused claims
    // don't get this far.
    hasCome ||= form.has_goods && !isLost
    expect((await as('lin').call('afterSale.info', { id: data!.id })).data).toMatchObject({ refund_fee: said, aftersale_status_text: '已退款' })
  }
  // Single refunds are cut to the cent, so they add up to this sum only if the cut remainders are
  // paid along the way.
  const { total, postage, refunded } = await read()
  expect(refunded).toBe(hasCome ? total - postage : total)
  expect(await balance('lin')).toBe((20_000 - total + refunded) / 100)
  // The coupon goes the way of the postage: both come back where nothing had arrived, which leaves
  // two coupons to use, and otherwise one.
  expect((await as('lin').call('coupon.mine', { state: 1 })).data).toHaveLength(hasCome ? 1 : 2)
})

it('what is fetched has a code a piece, and what delivers itself has arrived', async () => {
  await give('lin', 20_000)
  const id = await ordered('lin', [[tea, 1]], { express_type: 'autosend' })
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  const [sent] = (await detail('lin', id)).item
  expect((await as('lin').call('order.itemDetail', { id, order_item_id: sent!.id })).data!.ext_arr).toMatchObject({ autosend_type: 'text', autosend_content: '先温杯，再投茶' })

  // No shop of this city hands anything over yet.
  expect((await as('lin').call('order.preview', { goodsList: [{ goods_id: 1, sku_price_id: tea, goods_num: 1 }] })).data!.inExpressType).toEqual(['express', 'autosend'])
  expect(await order('lin', [[tea, 2]], { express_type: 'selfetch' })).toMatchObject({ code: 2 })
  // Makes a pickup order of the delivered one by hand, with two pieces to fetch and a code for
  // each. There is no `where`, since this is the only order in the database.
  await server.db.update(shopOrders).set({ delivery: 'selfetch' })
  await server.db.update(shopLines).set({ state: 'toReceive', count: 2, receivedAt: null })
  await server.db.insert(pickupCodes).values(['100', '200'].map(code => ({ code, lineId: sent!.id })))
  // `redeem` returns the line when it succeeds and a message when it doesn't. The codes are tried
  // in turn, so the second 100 meets one that is already used.
  expect([await redeem(server.db, '100'), await redeem(server.db, '100'), await redeem(server.db, '300')]).toEqual([expect.objectContaining({ kind: '龙井' }), '核销码已失效', '核销码不存在'])
  expect(await redeem(server.db, '200')).toMatchObject({ id: sent!.id })
  expect(await detail('lin', id)).toMatchObject({ status_name: '已完成' })
})

it('goods are fetched in their own city, whatever product the phone names', async () => {
  const { db } = server
  await db.insert(goods).values({ id: 2, cityCode: '110100', title: '北京伴手礼', image: '', delivery: ['selfetch'] })
  const points = await db.insert(stores).values(['330100', '110100'].map(cityCode => ({ name: '游客中心', type: '游客中心', cityCode, latitude: 30, longitude: 120 }))).returning()
  const [near, far] = points.map(({ id }) => id)
  // Names the product from Beijing together with a kind that belongs to the one from Hangzhou. The
  // kind decides, so the preview offers the Hangzhou store and the submission refuses the other.
  const goodsList = [{ goods_id: 2, sku_price_id: tea, goods_num: 1 }]
  const { data } = await as('lin').call('order.preview', { goodsList, express_type: 'selfetch' })
  expect(data!.storeInfo).toMatchObject({ id: near })
  // Total and day are taken from the preview, so the two submissions differ in nothing but the
  // store.
  const visit = { goodsList, express_type: 'selfetch' as const, total_fee: data!.orderPre.total_fee, phone: '13900000000', day: data!.checkTime.day[0]!.value, time: '10:00' }
  expect(await as('lin').call('order.submit', { ...visit, store_id: far })).toMatchObject({ code: 0, msg: '请选择自提点' })
  const { data: placed } = await as('lin').call('order.submit', { ...visit, store_id: near })
  await give('lin', 10_000)
  await as('lin').call('pay.start', { order_id: placed!.id, pay_type: 'wallet' })
  expect(await detail('lin', placed!.id)).toMatchObject({ dispatch_date: `${visit.day} 10:00` })
  expect(await waitingOrders(db)).toMatchObject([{ id: placed!.id, date: `${visit.day} 10:00`, store: '游客中心', lines: [{ pieces: 1 }] }])
})

it('the merchant himself brings goods within his own city alone', async () => {
  await server.db.update(goods).set({ delivery: ['express', 'store'] })
  // The goods are in Hangzhou, so this address can get them by post but not from the merchant
  // himself.
  const far = await home('lin', '新疆维吾尔自治区-喀什地区-塔什库尔干塔吉克自治县')
  const goodsList = [{ goods_id: 1, sku_price_id: tea, goods_num: 1 }]
  const offered = async (address_id: number) => (await as('lin').call('order.preview', { goodsList, address_id })).data!.inExpressType
  expect([await offered(far), await offered(await home('lin'))]).toEqual([['express'], ['express', 'store']])
  expect(await order('lin', [[tea, 1]], { express_type: 'store', address_id: far })).toMatchObject({ code: 2 })
})

it('somebody plays the merchant while nobody else reaches the server', async () => {
  await give('lin', 10_000)
  const id = await ordered('lin', [[tea, 1]])
  await as('lin').call('pay.start', { order_id: id, pay_type: 'wallet' })
  await standInForMerchant(server.db, { local: true })
  expect(await detail('lin', id)).toMatchObject({ status_name: '待发货' })
  // Passing a time 61 seconds ahead replaces the wait: right after the payment nothing moves, a
  // minute later the goods are shipped.
  await standInForMerchant(server.db, { local: true }, Date.now() + 61_000)
  expect(await detail('lin', id)).toMatchObject({ status_name: '待收货' })

  // What came with the app stands still, until its buyer pays for it or gives it back.
  const sample = await ordered('lin', [[honey, 1]])
  const isSample = (id: number) => server.db.update(shopOrders).set({ isSample: true }).where(eq(shopOrders.id, id))
  await isSample(sample)
  await as('lin').call('pay.start', { order_id: sample, pay_type: 'wallet' })
  await standInForMerchant(server.db, { local: true }, Date.now() + 61_000)
  expect(await detail('lin', sample)).toMatchObject({ status_name: '待收货' })
  // The paid sample has been shipped like any other order. It is marked again to show that a
  // claim, too, gets it handled.
  await isSample(sample)
  const [line] = (await detail('lin', sample)).item
  const { data } = await as('lin').call('afterSale.apply', { order_item_id: line!.id, goods_num: 1, reason: NEVER_CAME, phone: '13900000000' })
  await standInForMerchant(server.db, { local: true }, Date.now() + 61_000)
  expect((await as('lin').call('afterSale.info', { id: data!.id })).data).toMatchObject({ aftersale_status_text: '已退款' })
})
