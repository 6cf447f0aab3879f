/*
 * Plays out who owes whom in a trip of three friends, through the same calls the client uses. One
 * server and three user ids are set up once and shared; each test then makes its own trip with
 * newTrip, so the books don't mix. The usual path is to spend, give, let the receiver answer, and
 * compare balances, which are in cents and add up to 0. Notices belong to a user and not to a
 * trip, so tests read the newest one or filter by the trip's path.
 */
import type { FieldsOf } from '@contract/call'
import type { Calls } from '@contract/calls'
import { beforeAll, expect, it } from 'vitest'
import { readMessages } from '../../data/chat/read'
import { openOf } from '../../data/plans/billSettlement'
import { readRelations } from '../../data/plans/billTransfers'
import { addMember } from '../../data/plans/members'
import { createPlan } from '../../data/plans/plans'
import { freshServer } from '../../testing'

type Entry = FieldsOf<Calls['plan/bill/Log editData']>['model']
type Who = 'A' | 'B' | 'C'

let server: Awaited<ReturnType<typeof freshServer>>
/**
 * The zeros are placeholders until beforeAll has run, so ids may be read only inside a test. The
 * key order A, B, C is also the order of the figures that balances returns.
 */
const ids = { A: 0, B: 0, C: 0 }

beforeAll(async () => {
  server = await freshServer()
  for (const who of ['A', 'B', 'C'] as const)
    ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
})

/**
 * A owns the trip; B and C are added as members. The helpers it returns are bound to this plan.
 */
async function newTrip() {
  const plan_id = await createPlan(server.db, ids.A, { name: '湖边' })
  await addMember(server.db, plan_id, ids.B)
  await addMember(server.db, plan_id, ids.C)

  // The id -1 stands for a new entry. As more is spread last, passing an id turns the same call
  // into a change of that bill. Without pay_user_id the writer counts as the payer.
  function spend(who: Who, price: number | string, more: Partial<Entry> = {}, key?: string) {
    return server.as(who).call('plan/bill/Log editData', { model: { id: -1, plan_id, group_icon: 'vuesax-linear-reserve', group_name: '美食', price, pay_time: 1_790_000_000, ...more }, key })
  }
  // Mode 0 says that who paid the partner, mode 1 that who received from the partner. The key
  // marks repeated sendings of one entry. The last argument, same, names the transfer already on
  // record that this one is, or is 0 to say that it is a different one.
  function give(who: Who, mode: 0 | 1, partner: Who, price: number | string, key?: string, same?: number) {
    return server.as(who).call('plan/bill/Transfer addLog', { plan_id, mode, to_user_id: ids[partner], price, key, same })
  }
  // One figure per person, summed over his relations to all others: positive when he is still owed
  // money, negative when he owes.
  async function balances() {
    const relations = await Promise.all(Object.values(ids).map(id => readRelations(server.db, plan_id, id)))
    return relations.map(all => [...all.values()].reduce((sum, relation) => sum + openOf(relation), 0))
  }
  const rows = async (who: Who) => (await server.as(who).call('plan/bill/Ainfo getAboutMyList', { plan_id })).data!
  return { plan_id, spend, give, balances, rows }
}

it('settles what friends spent for each other, also with one who left', async () => {
  const { plan_id, spend, give, balances, rows } = await newTrip()
  // The tuple of names becomes a list of ids; a name given twice stays in it twice, to see that
  // the person is charged once.
  const shared = (...who: Who[]) => ({ need_aa: 1, aa_user_ids: who.map(name => ids[name]) }) as const
  // Also covers a price with a trailing point. Split by three, 100 makes 33.33 each, and the
  // second B changes nothing. The spare cent stays with A, who paid.
  await spend('A', '100.', shared('A', 'B', 'C', 'B'))
  // The payer B is not among the sharers. A and C owe 12.50 each and the odd cent is B's own.
  const second = await spend('B', 25.01, shared('A', 'C'))
  const paid = (await give('C', 0, 'A', 20)).data!
  const waiting = (await give('C', 0, 'A', '13.33')).data!
  // Only the receiver may confirm, so C, who paid, is refused. After A has confirmed, neither a
  // second answer nor a deletion gets through.
  expect(await server.as('C').call('plan/bill/Transfer changeStatus', { id: paid, status: 1 })).toMatchObject({ code: 0 })
  await server.as('A').call('plan/bill/Transfer changeStatus', { id: paid, status: 1 })
  expect(await server.as('A').call('plan/bill/Transfer changeStatus', { id: paid, status: -2 })).toMatchObject({ code: 0 })
  expect(await server.as('C').call('plan/bill/Transfer removeLog', { id: paid })).toMatchObject({ code: 0 })
  await server.as('C').call('Plan/plan outPlan', { plan_id })

  // A: 66.66 lent, less 12.50 owed to B and 20 received, leaves 34.16. B: 25.00 lent less 33.33
  // owed is -8.33. C: -33.33 - 12.50 + 20 is -25.83. The 13.33 that C has also sent is still
  // unconfirmed and left out.
  expect(await balances()).toEqual([3416, -833, -2583])
  expect((await rows('A')).map(({ user_id, aaInfo }) => [user_id, aaInfo.needGetMoney])).toEqual([[ids.B, 20.83], [ids.C, 13.33]])
  expect((await rows('B')).map(({ aaInfo }) => [aaInfo.needPayMoney, aaInfo.needGetMoney])).toEqual([[20.83, 0], [0, 12.5]])
  // What A is still owed is 20.83 + 13.33 = 34.16. The 66.66 is what he laid out for the others,
  // two shares of 33.33.
  expect((await server.as('A').call('plan/bill/Ainfo getPlanAAInfo', { plan_id })).data).toMatchObject({ notGetMoney: 34.16, notPayMonet: 0, finishGetMoney: 20, myPayAll: 66.66 })
  expect((await server.as('A').call('plan/bill/Ainfo getAAPayList', { plan_id, aa_user_id: ids.B })).data).toMatchObject([{ price: 25.01, aa_pay_price: 12.5 }])

  // What C gave counts once A has it, and what he is given once he says so himself.
  await server.as('A').call('plan/bill/Transfer changeStatus', { id: waiting, status: 1 })
  // B is the receiver and writes it down himself, so it counts at once.
  await give('B', 1, 'C', 12.5)
  // Here the payer writes, so the 20.83 waits for A and the next balances still show it as open.
  await give('B', 0, 'A', 20.83)
  expect(await balances()).toEqual([2083, -2083, 0])
  // The payments made for the deleted bill remain, so debts may turn round, but they must still
  // cancel out.
  await server.as('A').call('plan/bill/Log removeLog', { id: second.data! })
  expect((await balances()).reduce((sum, balance) => sum + balance)).toBe(0)
  // C has left, yet he is told of the payment and can confirm it. Until then A's finished payments
  // to him stay at 0.
  const { data: late } = await give('A', 0, 'C', 1)
  const given = async () => (await rows('A')).at(-1)!.aaInfo.finishPayMoney
  expect([await given(), (await server.as('C').call('notify/Log getList', {})).data![0]!.title]).toEqual([0, '向你付了款，等你确认收到'])
  await server.as('C').call('plan/bill/Transfer changeStatus', { id: late!, status: 1 })
  expect(await given()).toBe(1)
  expect((await server.as('B').call('plan/bill/Info getInfo', { plan_id })).data).toMatchObject({ all_price: 100, friendList: [{ pay_number: 100 }, { pay_number: 0 }, { userInfo: { id: ids.C }, pay_number: 0 }] })
})

it('what the receiver never got, or hasn\'t seen yet, settles nothing, also when he has left', async () => {
  const { plan_id, spend, give, balances } = await newTrip()
  // B's share is 15. Of his two payments of 15, one is denied and one is unanswered, so the debt
  // stays at 1500 cents, before C leaves and after.
  await spend('C', 30, { need_aa: 1, aa_user_ids: [ids.B, ids.C] })
  const { data: lost } = await give('B', 0, 'C', 15)
  await server.as('C').call('plan/bill/Transfer changeStatus', { id: lost!, status: -2 })
  await give('B', 0, 'C', 15)
  expect(await balances()).toEqual([0, -1500, 1500])
  await server.as('C').call('Plan/plan outPlan', { plan_id })
  expect(await balances()).toEqual([0, -1500, 1500])
})

// Each row gives who writes, the mode and the partner, first for the one who writes earlier. Both
// entries of a row describe the same payment from B to A, seen from either side.
it.each<[string, first: [Who, 0 | 1, Who], second: [Who, 0 | 1, Who]]>([
  ['payer', ['B', 0, 'A'], ['A', 1, 'B']],
  ['receiver', ['A', 1, 'B'], ['B', 0, 'A']],
])('counts one payment once when both write it down, the %s first', async (_, [writer, ...first], [other, ...second]) => {
  const { plan_id, spend, give, balances } = await newTrip()
  await spend('A', 120, { need_aa: 1, aa_user_ids: [ids.A, ids.B] })
  const { data: id } = await give(writer, ...first, 60)
  // The other side already has this sum on record, so the call answers 6 with that transfer's id
  // and stores nothing.
  expect(await give(other, ...second, 60, 'at-the-station')).toMatchObject({ code: 6, data: id })
  // Saying "the same" holds only while the sums agree: 50 can't be the recorded 60.
  expect(await give(other, ...second, 50, undefined, id), 'corrected since he was asked').toMatchObject({ code: 0 })
  // Sent twice with the same key, as after a lost answer; both times the existing id comes back.
  for (const _ of ['once', 'again'])
    expect(await give(other, ...second, 60, 'at-the-station', id)).toMatchObject({ code: 1, data: id })
  expect(await balances()).toEqual([0, 0, 0])
  // A matched array must also have the same length, so this proves that there is one transfer.
  // With both sides having spoken it is confirmed, and the next line finds that its writer can't
  // delete it.
  expect((await server.as('A').call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data).toMatchObject([{ id, status: 1, is_final: 1 }])
  expect(await server.as(writer).call('plan/bill/Transfer removeLog', { id: id! })).toMatchObject({ code: 0 })

  // A further one of the same sum is no longer mistaken for it; one that is waiting may be another one.
  const { data: next } = await give(writer, ...first, 60)
  expect(await give(other, ...second, 60)).toMatchObject({ code: 6, data: next })
  // With same set to 0 the entry is stored as a second payment of equal size. Together with the
  // settled one and the waiting one that makes three.
  expect(await give(other, ...second, 60, undefined, 0)).toMatchObject({ code: 1 })
  expect((await server.as('A').call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data).toHaveLength(3)
})

it('counts one payment once, too, when its sum is corrected to the one that the other has written after its answer got lost', async () => {
  const { plan_id, spend, give, balances } = await newTrip()
  await spend('A', 120, { need_aa: 1, aa_user_ids: [ids.A, ids.B] })
  // The server has stored the 50, though B is taken not to know it. Sending 60 under the same key
  // is therefore a correction of that entry.
  await give('B', 0, 'A', 50, 'no-answer-came')
  const { data: id } = await give('A', 1, 'B', 60)
  expect(await give('B', 0, 'A', 60, 'no-answer-came')).toMatchObject({ code: 6, data: id })
  // Agreeing that it is A's entry of 60 must also do away with B's earlier 50, or the payment
  // would stand in the list twice. Only A's entry is left.
  for (const _ of ['once', 'again'])
    expect(await give('B', 0, 'A', 60, 'no-answer-came', id)).toMatchObject({ code: 1, data: id })
  expect((await server.as('A').call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data).toMatchObject([{ id, status: 1, is_final: 1 }])
  expect(await balances()).toEqual([0, 0, 0])
})

it('whoever leaves hears what is open, and settles his own affairs alone', async () => {
  const { plan_id, spend, give, balances } = await newTrip()
  // C has a share of 15 in this bill and none in the next one, which is why he may later open the
  // first and not the second.
  const { data: shared } = await spend('A', 30, { need_aa: 1, aa_user_ids: [ids.A, ids.C] })
  const { data: foreign } = await spend('A', 8, { need_aa: 1, aa_user_ids: [ids.A, ids.B] })
  await give('B', 0, 'A', 4)
  const c = server.as('C')
  await c.call('Plan/plan outPlan', { plan_id })
  // The notice comes because C leaves while owing 15. Its path leads to the page where he can
  // settle it.
  expect((await c.call('notify/Log getList', {})).data![0]).toMatchObject({ title: '你已不在这个计划里，还有账目没有结清', path: `/pages/tools/bill/aalog?planId=${plan_id}` })
  expect((await c.call('plan/bill/Ainfo getAboutMyList', { plan_id })).data).toMatchObject([{ user_id: ids.A, aaInfo: { needPayMoney: 15 } }])
  expect([(await c.call('plan/bill/Log getInfo', { id: shared! })).code, (await c.call('plan/bill/Log getInfo', { id: foreign! })).code]).toEqual([1, 0])
  // Having left, C gets neither the plan's bills nor the transfer between A and B, although mode
  // 'all' shows a member everybody's.
  expect((await c.call('plan/bill/Log getLogList', { plan_id })).data).toEqual([])
  expect((await c.call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data).toEqual([])
  // C and B have nothing between them, so B is no possible partner for C any more.
  expect(await give('C', 0, 'B', 5)).toMatchObject({ code: 0 })
  // Two equal payments by the same writer are both stored; the question whether they are one
  // arises only between the two sides.
  const [lost, found] = [await give('C', 0, 'A', 15), await give('C', 0, 'A', 15)]
  await server.as('A').call('plan/bill/Transfer changeStatus', { id: lost.data!, status: -2 })
  expect((await c.call('notify/Log getList', {})).data![0]!.title).toBe('没有收到你的付款')
  await server.as('A').call('plan/bill/Transfer changeStatus', { id: found.data!, status: 1 })
  expect((await balances())[2]).toBe(0)
  // Nobody who was never there learns anything.
  expect(await server.as('D').call('plan/bill/Ainfo getPlanAAInfo', { plan_id })).toMatchObject({ code: 0 })
})

it('whoever has left with all settled hears when a change of the book opens it again', async () => {
  const { plan_id, spend, give } = await newTrip()
  const c = server.as('C')
  // Counts only notices that lead to this trip's settlement page, since C has collected others in
  // earlier tests.
  const told = async () => (await c.call('notify/Log getList', {})).data!.filter(({ path }) => path.endsWith(`/aalog?planId=${plan_id}`)).length
  const { data: id } = await spend('A', 30, { need_aa: 1, aa_user_ids: [ids.A, ids.C] })
  // A confirms by writing it himself, so C's share of 15 is settled before he leaves and no notice
  // is due.
  await give('A', 1, 'C', 15)
  await c.call('Plan/plan outPlan', { plan_id })
  // A changed note leaves the shares alone. Fields that are not sent, such as need_aa, stay as
  // they were, or this would already open the account.
  await spend('A', 30, { id, note: '船票' })
  expect(await told()).toBe(0)
  // At 20 the share is 10 and C has paid 5 too much, at 18 it is 9 and he has paid 6 too much. Two
  // changes still make one notice while he hasn't read it.
  for (const price of [20, 18])
    await spend('A', price, { id })
  expect(await told()).toBe(1)
  await c.call('notify/Log seeMsg', {})
  await server.as('A').call('plan/bill/Log removeLog', { id: id! })
  // Once the notice has been read, a further change makes it unread again.
  expect((await c.call('notify/Log getNotMsg', {})).data).toBe(1)
  await addMember(server.db, plan_id, ids.C)
  // A member sees the book anyway, so coming back takes the notice away.
  expect(await told()).toBe(0)
})

it('stores an expense and a transfer once, however often they are sent', async () => {
  const { plan_id, spend, give, rows } = await newTrip()
  // Sent at the same time, not one after the other, so that both requests may find nothing stored
  // yet. They must still end in one bill.
  const [first, meanwhile] = await Promise.all([1, 2].map(() => spend('B', 10, {}, 'market-stall')))
  expect(meanwhile).toEqual(first)
  // The known key makes this a change of the same bill. The price is rounded to 12.35, and need_aa
  // without a list of people shares it among all three members: 12.35 / 3 is cut to 4.11.
  const again = await spend('B', '12.345', { need_aa: 1, note: '糖炒栗子' }, 'market-stall')
  expect(again.data).toBe(first!.data)
  expect((await server.as('A').call('plan/bill/Log getLogList', { plan_id })).data).toMatchObject([{ price: 12.35, note: '糖炒栗子', pay_user_info: { id: ids.B }, aa_user_list: [{ id: ids.A }, { id: ids.B }, { id: ids.C }], aa_pay_price: 4.11 }])
  expect((await give('A', 0, 'B', 4.11, 'by-telephone')).data).toBe((await give('A', 0, 'B', 4.11, 'by-telephone')).data)
  expect((await server.as('A').call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data).toMatchObject([{ status: 0, to_user_id: ids.B }])
  expect((await rows('A'))[0]!.aaInfo.finishPayMoney).toBe(0)
  // Sending again posts no second message in the plan's chat: one for the bill, one for the
  // transfer.
  expect((await readMessages(server.db, ids.A, { planId: plan_id })).map(({ type }) => type).sort()).toEqual(['bill', 'transfer'])

  // Whoever changes one that was answered meanwhile is refused, however often he tries.
  const { data: id } = await give('A', 0, 'B', 5, 'on-the-train')
  await server.as('B').call('plan/bill/Transfer changeStatus', { id: id!, status: 1 })
  // The second try matters, because a refusal must not free the key and let the 6 in as a new
  // transfer.
  for (const _ of ['once', 'again'])
    expect(await give('A', 0, 'B', 6, 'on-the-train')).toMatchObject({ code: 0 })
  expect((await server.as('A').call('plan/bill/Transfer getLog', { plan_id, mode: 'all' })).data!.map(({ price }) => price)).toEqual([5, 4.11])
})

// The item identifies a thing in the plan. The same key gives back A's bill, while B's attempt
// without it is refused; deleting the bill makes the item available again.
it('takes a thing of the plan into the book once, until it is deleted', async () => {
  const { plan_id, spend } = await newTrip()
  const item = { temp_id: '12345678901234', index: 1, name: '藕粉' }
  const { data } = await spend('A', '12', { item }, 'from-the-plan')
  expect((await spend('A', '12', { item }, 'from-the-plan')).data).toBe(data)
  expect(await spend('B', '12', { item })).toMatchObject({ code: 0, msg: '该预算已加入账单' })
  expect((await server.as('B').call('plan/bill/Info getItemList', { plan_id })).data).toEqual([item])
  await server.as('A').call('plan/bill/Log removeLog', { id: data! })
  expect(await spend('B', '12', { item })).toMatchObject({ code: 1 })
})

it('keeps payer and participants who left, and takes no other strangers', async () => {
  const { plan_id, spend, give } = await newTrip()
  const whole: Partial<Entry> = { pay_user_id: ids.C, need_aa: 1, aa_user_ids: [ids.A, ids.C] }
  const { data: id } = await spend('A', 30, whole)
  await server.as('C').call('Plan/plan outPlan', { plan_id })
  // C is already in this bill, so changing it needs no further consent. The same people in a new
  // bill are refused, with the missing one named.
  expect(await spend('A', 40, { id, ...whole })).toMatchObject({ code: 1 })
  expect(await spend('A', 40, whole)).toMatchObject({ code: 0, msg: 'C不在计划中，请确认付款人和AA人员' })
  const stranger = (await server.as('D').call('user/Info getUserIndexInfoSelf', {})).data!.id
  // The flag with_absent covers those who were once in the plan. D never was, so the message names
  // him and not C.
  expect(await spend('A', 40, { ...whole, with_absent: 1, aa_user_ids: [ids.A, stranger] })).toMatchObject({ code: 0, msg: 'D不在计划中，请确认付款人和AA人员' })
  expect(await spend('A', 40, { ...whole, with_absent: 1 })).toMatchObject({ code: 1 })
  expect(await spend('B', 40, { id })).toMatchObject({ code: 0, msg: '仅作者可编辑' })
  expect(await give('A', 0, 'A', 5)).toMatchObject({ code: 0 })
  // B shares no bill with C, who has left, so there is nothing to pay. A owes him a share and may.
  expect(await give('B', 0, 'C', 5)).toMatchObject({ code: 0 })
  expect(await give('A', 0, 'C', 5)).toMatchObject({ code: 1 })
})

// C left without being in any bill, so having been a member is enough once with_absent is set.
it('takes whoever was there, though he has left, once its writer knows that', async () => {
  const { plan_id, spend } = await newTrip()
  await server.as('C').call('Plan/plan outPlan', { plan_id })
  const whole: Partial<Entry> = { pay_user_id: ids.B, need_aa: 1, aa_user_ids: [ids.A, ids.C] }
  expect(await spend('A', 40, whole)).toMatchObject({ code: 0, msg: 'C不在计划中，请确认付款人和AA人员' })
  expect(await spend('A', 40, { ...whole, with_absent: 1 })).toMatchObject({ code: 1 })
})

it('what somebody wrote who has left is the others\' to correct, and his to read', async () => {
  const { plan_id, spend } = await newTrip()
  const { data: id } = await spend('C', 90, { need_aa: 1 })
  const mayEdit = async (who: Who) => (await server.as(who).call('plan/bill/Log getInfo', { id: id! })).data!.may_edit
  // While C is a member only he may edit; the next pair shows the right passing to A when he
  // leaves. C can still read the bill because he paid it.
  expect(await Promise.all([mayEdit('A'), mayEdit('C')])).toEqual([0, 1])
  await server.as('C').call('Plan/plan outPlan', { plan_id })
  expect(await Promise.all([mayEdit('A'), mayEdit('C')])).toEqual([1, 0])
  expect(await spend('A', 60, { id })).toMatchObject({ code: 1, data: id })
  expect(await server.as('C').call('plan/bill/Log removeLog', { id: id! })).toMatchObject({ code: 0, msg: '您不是该计划的成员' })
})

// Both calls must refuse zero, negatives, text that is no finite number and sums that are too
// large. 0.004 is positive but comes to 0 in whole cents.
it.each(['0.00', -2, '-', 'Infinity', 'NaN', '', 0.004, 1_000_000_000])('refuses the price %s', async (price) => {
  const { spend, give } = await newTrip()
  expect(await spend('A', price)).toMatchObject({ code: 0 })
  expect(await give('A', 0, 'B', price)).toMatchObject({ code: 0 })
})
