// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { connect, mountPage } from '@tests/mountPage'
import { eq } from 'drizzle-orm'
import { beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { back, setTransport, startPages } from '@/kit'
import { pageTable } from '@/pages'
import { store } from '@/store'
import { moveMoney } from '../../../server/data/people/money'
import { addresses, goods, goodsKinds, shopOrders } from '../../../server/data/schema/shop'
import { freshServer } from '../../../server/testing'

/**
 * One server and its database serve the whole run. What a test buys, pays or adds is still there
 * for the next, so the order of the tests matters: the expected balance and the list of mei's
 * orders both rest on it.
 */
let server: TestServer
let lin = 0

beforeAll(async () => {
  server = await freshServer()
  lin = (await server.as('lin').call('user/Info getUserIndexInfoSelf', {})).data!.id
  // These are 200.00 in cents. The paid order below costs 60.50 and must leave 139.50.
  await moveMoney(server.db, lin, { cents: 20_000, reason: '礼金' })
  await server.db.insert(addresses).values({ userId: lin, consignee: '林', phone: '13900000000', province: '浙江省', city: '杭州市', area: '西湖区', address: '文三路1号' })
  await server.db.insert(goods).values({ id: 1, title: '杭州伴手礼', image: '', delivery: ['express', 'store'], params: [{ title: '发货', content: '两天内' }] })
  // Each kind stands for one case of the product page: a small stock with a five-line note, a
  // large stock with a four-line note, nothing in stock, and a kind that is in stock but not
  // offered.
  await server.db.insert(goodsKinds).values([
    { id: 1, goodsId: 1, name: '龙井', image: '', cents: 1250, stock: 2, note: '一\n二\n三\n四\n五' },
    { id: 2, goodsId: 1, name: '藕粉', image: '', cents: 4000, stock: 200, note: '一\n二\n三\n四' },
    { id: 3, goodsId: 1, name: '蜂蜜', image: '', cents: 900, stock: 0 },
    { id: 4, goodsId: 1, name: '桂花', image: '', cents: 900, stock: 9, isOffered: false },
  ])
})

/**
 * Opens a path with or without an account and has the page unmounted when the test ends, even if
 * it fails. The ways to pay are set after mounting, and they include 'iospay' so that a test can
 * check that it is not shown.
 */
async function open(path: string, as?: string) {
  const page = await mountPage(path, { server, as })
  onTestFinished(page.unmount)
  store.mutations.CONFIG({ payment: ['wallet', 'wechat', 'iospay'] })
  return page
}

it('shows a product to everybody, with what can be had of it', async () => {
  const page = await open('/pages/shop/goods?goods_id=1')
  await page.until(() => page.text.includes('藕粉'))
  const [tea, lotus, honey, osmanthus] = [...page.element.querySelectorAll('.kind')].map(kind => kind.textContent!)
  // Five lines of note are folded and a stock of 2 is named; four lines and a stock of 200 show
  // neither. The second pattern therefore has to fail on every one of its words.
  expect([tea, lotus]).toEqual([expect.stringMatching(/展开.*剩余:2/), expect.not.stringMatching(/展开|收起|剩余/)])
  expect([honey, osmanthus]).toEqual([expect.stringContaining('暂无库存'), expect.stringContaining('备货中')])
  // Two buttons for four kinds: what is sold out or not offered can't be put into the cart.
  expect(page.element.querySelectorAll('.kind .soft')).toHaveLength(2)
  await page.tap('展开')
  expect(page.text).toContain('收起')
  // Nothing has been collected yet, so buying must answer with a request to choose instead of
  // opening the next page.
  page.find('.buy')!.click()
  await page.until(() => page.dialogs.includes('请选择您要的产品'))
})

it('takes a cart to the cashier, where it is paid once; no coupon stays no coupon', async () => {
  const page = await open('/pages/shop/goods?goods_id=1', 'lin')
  await page.until(() => page.text.includes('藕粉'))
  // One piece of each kind that can be had: 12.50 + 40.00 = 52.50.
  for (const button of page.element.querySelectorAll<HTMLElement>('.kind .soft'))
    button.click()
  await page.until(() => page.text.includes('￥52.50'))
  page.find('.buy')!.click()

  // 52.50 - 10 + 8
  await page.until(() => page.text.includes('￥50.50'))
  expect(page.text).not.toContain('ApplePay')
  // Tapping the discount opens the choice of coupons. Without one the sum is 52.50 + 8 = 60.50.
  await page.tap('-￥10')
  await page.tap('不使用优惠券')
  await page.until(() => page.text.includes('￥60.50'))
  await page.tap('物流快递')
  await page.tap('商家配送')
  // Confirmed too early on purpose: a delivery by the merchant has no day yet, and lacking() has
  // the words for it.
  await page.tap('确定')
  await page.until(() => page.dialogs.includes('请选择配送时间'))
  await page.tap('请选择')
  await page.tap('10:30')
  await page.tap('保存并使用')
  page.element.querySelector<HTMLElement>('[aria-label=配送方式] .primary')!.click()
  await page.until(() => /商家配送\d+月\d+日 10:30/.test(page.text))
  // Changing the delivery must not bring the declined coupon back.
  expect(page.text).toContain('￥60.50')
  await page.tap('提交订单')

  await page.until(() => page.text.includes('确认支付 ￥60.50'))
  // A second or more may have passed since the order was made, so 29 minutes and something is
  // accepted as well.
  expect(page.text).toMatch(/支付剩余时间 (?:30:00|29:\d\d)/)
  // Tapped twice in a row, as an impatient buyer would. Paying twice would show in the balance
  // below: 79.00 instead of 139.50.
  await page.tap('确认支付 ￥60.50')
  await page.tap('确认支付 ￥60.50')
  await page.until(() => page.dialogs.includes('是否确认使用余额支付:60.50元?'))
  await page.tap('确定')
  await page.until(() => page.text.includes('支付成功'))
  expect((await server.as('lin').call('user/Info getUserIndexInfoSelf', {})).data).toMatchObject({ money: 139.5, unshipped_goods: 1 })
  await page.tap('查看订单')
  await page.until(() => page.text.includes('商家正在备货'))

  await back()
  // The product page lies below the order, and its cart must be empty by now, or the same goods
  // could be ordered again by mistake.
  await page.until(() => page.text.includes('￥0.00立即购买'))
})

it('brings the goods to the one whose address was chosen last', async () => {
  const { id: userId } = (await server.as('mei').call('user/Info getUserIndexInfoSelf', {})).data!
  // The last digit tells the two phones apart: 13900000001 belongs to 外婆, 13900000003 to 妈妈.
  await server.db.insert(addresses).values([['外婆', '龙井路1号', 1], ['妈妈', '灵隐路3号', 3]].map(([consignee, address, last]) =>
    ({ userId, consignee: String(consignee), phone: `1390000000${last}`, province: '浙江省', city: '杭州市', area: '西湖区', address: String(address) })))
  const page = await open(`/pages/shop/confirm?goodsList=${JSON.stringify([{ goods_id: 1, sku_price_id: 2, goods_price: 40, goods_num: 1 }])}`, 'mei')
  await page.tap('物流快递')
  await page.tap('商家配送')
  await page.tap('请选择')
  await page.tap('保存并使用')
  page.element.querySelector<HTMLElement>('[aria-label=配送方式] .primary')!.click()
  // The page starts with the address that was inserted second. Tapping it opens the choice, where
  // the other one is taken.
  await page.tap('灵隐路3号')
  await page.tap('龙井路1号')
  await page.until(() => page.text.includes('外婆 13900000001'))
  await page.tap('提交订单')
  await page.until(() => page.text.includes('确认支付'))
  // The delivery was confirmed while the first address stood there, and no phone was typed. The
  // phone must therefore follow the new address, as phoneOf() does. Comparing the whole list also
  // proves that there is one order, which holds only as long as no earlier test orders for mei.
  expect(await server.db.select({ consignee: shopOrders.consignee, phone: shopOrders.phone }).from(shopOrders).where(eq(shopOrders.userId, userId))).toEqual([{ consignee: '外婆', phone: '13900000001' }])
})

it('sends an order that had arrived without an answer to the address that was chosen since', async () => {
  const page = await open(`/pages/shop/confirm?goodsList=${JSON.stringify([{ goods_id: 1, sku_price_id: 2, goods_price: 40, goods_num: 1 }])}`, 'mei')
  await page.until(() => page.text.includes('灵隐路3号'))
  // Every request reaches the server, but the answer to order.submit is dropped. The order exists
  // while the page must believe that the network failed.
  setTransport(async ({ url, body, ...call }) => {
    const reply = await server.app.inject({ ...call, url, payload: body as object })
    return url.endsWith('order.submit') ? undefined : { status: 200, body: reply.json() }
  })
  await page.tap('提交订单')
  await page.until(() => page.dialogs.includes('网络异常'))
  // From here on answers come through again, so the second attempt can learn of the order that the
  // first has made.
  connect(server)
  await page.tap('灵隐路3号')
  await page.tap('龙井路1号')
  await page.until(() => page.text.includes('外婆 13900000001'))
  await page.tap('提交订单')
  await page.until(() => page.path.includes('/pages/order/'))
  await page.until(() => page.text.includes('龙井路1号') && page.text.includes('取消订单'))
})

it('asks anew when the goods shall come once the chosen day has begun', async () => {
  const page = await open(`/pages/shop/confirm?goodsList=${JSON.stringify([{ goods_id: 1, sku_price_id: 2, goods_price: 40, goods_num: 1 }])}`, 'lin')
  // Takes the day and time that the picker offers first, which is 09:00, and waits until the page
  // shows them. It is used again after the day has changed.
  const confirm = async () => {
    await page.tap('请选择')
    await page.tap('保存并使用')
    page.element.querySelector<HTMLElement>('[aria-label=配送方式] .primary')!.click()
    await page.until(() => /商家配送\d+月\d+日 09:00/.test(page.text))
  }
  await page.tap('物流快递')
  await page.tap('商家配送')
  await confirm()
  // Only Date is replaced, so timers go on and page.until can still wait. 86,400,000 ms are one
  // day, which brings the clock to the day that was chosen.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 })
  onTestFinished(() => void vi.useRealTimers())
  await page.sleep()
  // The outdated time has to vanish from the page by itself, before anything is tapped.
  await page.until(() => !/商家配送\d/.test(page.text))
  // This tap doesn't order yet: it has to open the choice of a time again, which confirm() then
  // goes through.
  await page.tap('提交订单')
  await confirm()
  await page.tap('提交订单')
  await page.until(() => page.text.includes('确认支付'))
})

it('counts as many pieces as an order can have', async () => {
  const page = await open('/pages/shop/goods?goods_id=1')
  await page.until(() => page.text.includes('藕粉'))
  const [tea, lotus] = page.element.querySelectorAll('.kind')
  for (const kind of [tea, lotus])
    kind!.querySelector<HTMLElement>('.soft')!.click()
  await page.until(() => page.find('[aria-label=藕粉的数量]'))
  // One piece of each kind is there already, so 52 more taps ask for 53 of the second one. Its
  // stock of 200 is no limit; the order's 50 pieces are, and one of them is the tea, which leaves
  // 49.
  for (let taps = 0; taps < 52; taps++) {
    lotus!.querySelector<HTMLElement>('[aria-label=增加]')!.click()
    // Lets the page take in a tap before the next one, so that each counts from the latest number.
    await nextTick()
  }
  await page.until(() => page.dialogs.includes('每个订单最多50件商品'))
  expect(lotus!.querySelector('input')!.value).toBe('49')
})

it('goes on with the same wishes after a reload', async () => {
  const page = await open(`/pages/shop/confirm?goodsList=${JSON.stringify([{ goods_id: 1, sku_price_id: 2, goods_price: 40, goods_num: 1 }])}`, 'lin')
  await page.tap('优惠券')
  await page.tap('不使用优惠券')
  await page.until(() => page.text.includes('￥48.00'))
  const remark = () => page.find<HTMLInputElement>('[placeholder^=选填]')
  remark()!.value = '放门口'
  remark()!.dispatchEvent(new Event('input'))
  // What was typed must have reached the history entry before the pages start anew, or there would
  // be nothing to restore.
  await page.until(() => JSON.stringify(page.history.current()).includes('record'))
  // Starting the pages again on the same history stands for a reload.
  await startPages(pageTable, page.history)
  await page.until(() => remark()?.value === '放门口')
  // 40.00 + 8 without a coupon: the refusal is restored along with the remark.
  expect(page.text).toContain('￥48.00')
})

it('names another way to pay first where the balance is too small', async () => {
  const chosen = async (goods_num: number) => {
    const page = await open(`/pages/shop/confirm?goodsList=${JSON.stringify([{ goods_id: 1, sku_price_id: 2, goods_price: 40, goods_num }])}`, 'lin')
    await page.until(() => /余额支付\(\d/.test(page.text))
    return page.element.querySelector<HTMLInputElement>('.pay :checked')?.value
  }
  // One piece at 40.00 is covered by the 139.50 that the first purchase has left, nine at 360.00
  // are not.
  expect([await chosen(1), await chosen(9)]).toEqual(['wallet', 'wechat'])
})
