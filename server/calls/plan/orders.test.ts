/*
 * Checks the sale of plan copies from order to payment, and what a buyer keeps when the author
 * changes the plan afterwards. On the test server a payment counts as made once isPaid gets the
 * order's prepayid back as its receipt; without a receipt it answers false. The plan made before
 * all tests is shared, and the first test lowers its price to 9.9, which a later one expects, so
 * the order of the tests matters. Tests that look at balances or lists of their own use people of
 * their own, since wallets and orders last as long as the server.
 */
import type { TestServer } from '../../testing'
import { beforeAll, expect, it } from 'vitest'
import { closeAccount } from '../../data/people/closing'
import { settleOrder } from '../../data/plans/orders'
import { buildServer } from '../../http/server'
import { settings } from '../../settings'
import { freshServer } from '../../testing'

let server: TestServer
let plan_id: number

beforeAll(async () => {
  server = await freshServer()
  // The id -1 asks for a new plan, and the reply's data is its number.
  plan_id = (await server.as('author').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', copy_group: 'pay', copy_price: '19.90' } })).data!
})

/**
 * Code 5 in the reply means that the plan must be bought first, code 1 that the copy was made and
 * data holds its number.
 */
const copy = () => server.as('buyer').call('plan/Plan copyPlan', { plan_id, name: '我的湖边' })
const balance = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.money
/**
 * The data is null when there is nothing to pay, as for somebody who has bought the plan already.
 */
const order = async () => (await server.as('buyer').call('plan/Order addAppOrder', { plan_id })).data
const isPaid = async (who: string, order_id: number, receipt?: string) => (await server.as(who).call('plan/Order isPaid', { order_id, receipt })).data

it('sells a copy once, at the plan\'s price', async () => {
  expect(await copy()).toMatchObject({ code: 5 })
  const first = (await order())!
  expect(first.price).toBe(19.9)
  // No receipt, no payment: the order stays open and copying still answers 5.
  expect(await isPaid('buyer', first.order_id)).toBe(false)
  expect(await copy()).toMatchObject({ code: 5 })

  // The payment was cancelled, and the author has another price by the next try.
  await server.as('author').call('plan/Plan editPlan', { model: { id: plan_id, copy_price: '9.9' } })
  const again = (await order())!
  // An unpaid order is taken up again instead of a second one being opened. It keeps its number
  // and takes the price of now, 9.9 instead of 19.9.
  expect(again).toMatchObject({ order_id: first.order_id, price: 9.9 })
  // An order is read for its buyer only, so even the right receipt gives a stranger a refusal,
  // which carries no data.
  expect(await isPaid('stranger', again.order_id, again.prepayid)).toBeUndefined()
  expect(await isPaid('buyer', again.order_id, again.prepayid)).toBe(true)

  expect(await order()).toBeNull()
  const mine = await copy()
  expect(mine).toMatchObject({ code: 1 })
  // One payment allows any number of copies, not just the first.
  expect(await copy()).toMatchObject({ code: 1 })

  // However often it is said that the money has come, the author gets it once.
  await settleOrder(server.db, again.order_id)
  // isPaid has settled this order already. A second settling that paid again would leave 19.8
  // here.
  expect(await balance('author')).toBe(9.9)

  // Nobody sells on what he has bought: the copy of the copy is paid to the author too.
  await server.as('buyer').call('plan/Plan editPlan', { model: { id: mine.data!, show_status: 'all', copy_group: 'pay', copy_price: '99' } })
  const next = (await server.as('next').call('plan/Order addAppOrder', { plan_id: mine.data! })).data!
  // The buyer asks 99 for his copy, but the order is made out for the original and at its price.
  expect(next.price).toBe(9.9)
  expect(await isPaid('next', next.order_id, next.prepayid)).toBe(true)
  expect(await server.as('next').call('plan/Plan copyPlan', { plan_id: mine.data! })).toMatchObject({ code: 1 })
  // Two sales at 9.9 make 19.8 for the author, and the buyer who offered his copy gets nothing.
  expect([await balance('author'), await balance('buyer')]).toEqual([19.8, 0])
})

it.each<[string, (seller: string, id: number) => Promise<unknown>]>([
  ['plan', (seller, id) => server.as(seller).call('plan/Plan removePlan', { plan_id: id })],
  ['author', async seller => closeAccount(server.db, (await server.as(seller).call('user/Info getUserIndexInfoSelf', {})).data!.id)],
])('gives the money back, once, when the %s is gone before it comes', async (gone, leave) => {
  // Each case has its own seller and buyer, so the wallet starts from zero and the order list is
  // empty in both.
  const [seller, buyer] = [`seller of a ${gone}`, `buyer of a ${gone}`]
  const plan_id = (await server.as(seller).call('plan/Plan editPlan', { model: { id: -1, name: '湖边', copy_group: 'pay', copy_price: '9.9' } })).data!
  const { order_id, prepayid: receipt } = (await server.as(buyer).call('plan/Order addAppOrder', { plan_id })).data!
  // The order is open but unpaid at this moment; the payment is reported only after plan or author
  // are gone.
  await leave(seller, plan_id)
  // The first round settles the order and returns the money, the second finds it returned. The
  // wallet must show 9.9 afterwards, not 19.8.
  for (let i = 0; i < 2; i++)
    expect(await server.as(buyer).call('plan/Order isPaid', { order_id, receipt })).toMatchObject({ code: 0, msg: '该计划已停止出售，付款已退回您的钱包' })
  expect([await balance(buyer), (await server.as(buyer).call('plan/Order getOrderList', {})).data]).toEqual([9.9, []])
})

it('a plan that its author has deleted is gone for him and for sale to nobody, though its buyers keep it', async () => {
  const seller = server.as('who clears up')
  const plan_id = (await seller.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', copy_group: 'pay', copy_price: '9.9' } })).data!
  const buy = async (who: string) => (await server.as(who).call('plan/Order addAppOrder', { plan_id })).data!
  // Both orders are opened while the plan is for sale, but only one is paid before the deletion,
  // so the two outcomes can be compared.
  const [early, late] = [await buy('early'), await buy('late')]
  expect(await isPaid('early', early.order_id, early.prepayid)).toBe(true)
  const copy = (await server.as('early').call('plan/Plan copyPlan', { plan_id })).data!
  // The buyer's copy is offered to all for 99, to show further down that it can't stand in for the
  // deleted original.
  await server.as('early').call('plan/Plan editPlan', { model: { id: copy, show_status: 'all', copy_group: 'pay', copy_price: '99' } })
  expect(await seller.call('plan/Plan removePlan', { plan_id })).toMatchObject({ code: 1 })
  expect(await server.as('late').call('plan/Order isPaid', { order_id: late.order_id, receipt: late.prepayid })).toMatchObject({ code: 0, msg: '该计划已停止出售，付款已退回您的钱包' })

  // Deleting doesn't take the purchase from the one who had paid; the plan stays in his list.
  expect((await server.as('early').call('plan/Order getOrderList', {})).data).toMatchObject([{ plan_id }])
  // What a copy may be sold for is decided by its original, and that one is no longer sold.
  expect(await server.as('late').call('plan/Order addAppOrder', { plan_id: copy })).toMatchObject({ code: 0, msg: '该计划不出售' })
  expect((await seller.call('plan/Plan getMyList', {})).data).toEqual([])
  expect(await seller.call('plan/Plan getData', { plan_id })).toMatchObject({ code: 0, msg: '计划已被删除' })
  expect(await seller.call('plan/Plan editPlan', { model: { id: plan_id, name: '空' } })).toMatchObject({ code: 0 })
  // After the deletion the author is treated like somebody without the plan: not listed, not
  // readable, not editable, and not to be deleted twice.
  expect(await seller.call('plan/Plan removePlan', { plan_id })).toMatchObject({ code: 0 })
})

it('leaves the terms of copies to the author, and a copy free to whoever plans along', async () => {
  const writer = server.as('writer')
  const id = (await server.as('author').call('plan/Friend addShareLog', { plan_id, share_group: 'all' })).data!
  await writer.call('plan/Friend addPlan', { id })
  // The save succeeds as a whole although the writer may not touch the terms. His new name is
  // kept, while copy_group and copy_price stay at the author's values.
  expect(await writer.call('plan/Plan editPlan', { model: { id: plan_id, name: '湖边两天', copy_group: 'all', copy_price: '1' } })).toMatchObject({ code: 1 })
  expect((await server.as('author').call('plan/Plan getData', { plan_id })).data).toMatchObject({ name: '湖边两天', copy_group: 'pay', copy_price: '9.9' })
  // Members copy without paying, even while the plan is for sale to others.
  expect(await writer.call('plan/Plan copyPlan', { plan_id })).toMatchObject({ code: 1 })
})

// Each row names a change and carries it out. The name is also part of the users' names, so the
// row that blocks the buyer has to spell him exactly as the test body does.
it.each<[string, (seller: string, id: number) => Promise<unknown>]>([
  ['closes the plan', (seller, id) => server.as(seller).call('plan/Plan editPlan', { model: { id, show_status: 'self' } })],
  ['lets nobody copy it', (seller, id) => server.as(seller).call('plan/Plan editPlan', { model: { id, copy_group: 'self' } })],
  ['deletes the plan', (seller, id) => server.as(seller).call('plan/Plan removePlan', { plan_id: id })],
  ['blocks the buyer', async seller => server.as(seller).call('friend/Black addData', { to_user_id: (await server.as(`buyer of who ${'blocks the buyer'}`).call('user/Info getUserIndexInfoSelf', {})).data!.id })],
  ['closes the account', async seller => closeAccount(server.db, (await server.as(seller).call('user/Info getUserIndexInfoSelf', {})).data!.id)],
])('who has paid reads and copies on when the author %s', async (does, change) => {
  const [seller, buyer] = [`who ${does}`, `buyer of who ${does}`]
  const plan_id = (await server.as(seller).call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'follow', copy_group: 'pay', copy_price: '9.9' } })).data!
  // The plan is shown to followers only, so the buyer has to follow the seller before he can read
  // it and order.
  await server.as(buyer).call('friend/Follow editFollow', { to_user_id: (await server.as(seller).call('user/Info getUserIndexInfoSelf', {})).data!.id, type: 1 })
  const { order_id, prepayid: receipt } = (await server.as(buyer).call('plan/Order addAppOrder', { plan_id })).data!
  await server.as(buyer).call('plan/Order isPaid', { order_id, receipt })
  await change(seller, plan_id)
  expect(await server.as(buyer).call('plan/Plan getData', { plan_id })).toMatchObject({ code: 1 })
  expect(await server.as(buyer).call('plan/Plan copyPlan', { plan_id })).toMatchObject({ code: 1 })
  // A stranger is still turned away after the change, which shows that the buyer gets through by
  // his purchase and not because the plan is open.
  expect(await server.as('stranger').call('plan/Plan copyPlan', { plan_id })).not.toMatchObject({ code: 1 })
})

it('who has paid for a plan doesn\'t see the trip that its author makes of it alone, and through his copy nobody buys it any more', async () => {
  const [seller, buyer, late] = ['family', 'reader', 'late reader'].map(name => server.as(name))
  const id = (await seller!.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all', copy_group: 'pay', copy_price: '9.9' } })).data!
  const { order_id, prepayid } = (await buyer!.call('plan/Order addAppOrder', { plan_id: id })).data!
  await isPaid('reader', order_id, prepayid)
  const shown = (await buyer!.call('plan/Plan copyPlan', { plan_id: id })).data!
  await buyer!.call('plan/Plan editPlan', { model: { id: shown, show_status: 'all', copy_group: 'all' } })
  // Gives the number of members the buyer is shown and the code of getPlanAuth, two things that
  // show who is on the trip.
  const seen = async () => [(await buyer!.call('plan/Friend getPlanUserList', { plan_id: id })).data!.length, (await buyer!.call('plan/Comment getPlanAuth', { plan_id: id })).code]
  // The reader's copy is free by its own settings, yet answers 5, because the original's terms
  // hold for it.
  expect([await seen(), (await late!.call('plan/Plan copyPlan', { plan_id: shown })).code]).toEqual([[1, 1], 5])
  await seller!.call('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  // Once the plan is private the buyer sees no members any more, and copying his copy answers 3:
  // not to be had, even for money.
  expect([await seen(), (await late!.call('plan/Plan copyPlan', { plan_id: shown })).code]).toEqual([[0, 0], 3])
  expect(await late!.call('plan/Order addAppOrder', { plan_id: shown })).toMatchObject({ code: 0, msg: '该计划不出售' })
})

it('whom the author has blocked doesn\'t like, collect, copy or buy her plans', async () => {
  const free = (await server.as('author').call('plan/Plan editPlan', { model: { id: -1, name: '山里', show_status: 'all', copy_group: 'all' } })).data!
  const rude = server.as('rude')
  await server.as('author').call('friend/Black addData', { to_user_id: (await rude.call('user/Info getUserIndexInfoSelf', {})).data!.id })
  const replies = [
    await rude.call('plan/Like edit', { plan_id: free, type: 1 }),
    await rude.call('plan/Collect edit', { plan_id: free, type: 1 }),
    await rude.call('plan/Plan copyPlan', { plan_id: free }),
    await rude.call('plan/Order addAppOrder', { plan_id }),
  ]
  // Comparing the whole list at once shows all four replies when one of them is off.
  expect(replies).toEqual(replies.map(() => ({ code: 0, msg: expect.stringContaining('拉黑') })))
})

it('takes nobody\'s word for a payment where others reach the server', async () => {
  // The same database and services behind a second server whose settings say that it isn't local.
  // There the handler finds no payment provider and refuses before an order is opened.
  const open = buildServer({ ...server, settings: { ...settings, local: false } })
  // The token comes from the first server and is accepted by the second.
  const token = await server.tokenOf('late buyer')
  const reply = await open.inject({ method: 'POST', url: '/api/plan/Order/addAppOrder', headers: { token }, payload: { plan_id } })
  expect(reply.json()).toMatchObject({ code: 0, msg: expect.stringContaining('支付') })
})
