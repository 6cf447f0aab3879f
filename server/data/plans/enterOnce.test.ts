import { nowhere } from '@contract/records/place'
import { expect, it } from 'vitest'
import { freshServer } from '../../testing'

const book = { id: -1, images: ['/static/images/logo.svg'], group_icon: 'vuesax-linear-reserve', group_name: '美食' }
const bill = { ...book, price: 30, pay_time: 1_790_000_000 }
const moment = { ...book, ...nowhere, title: '雾', content: '', to_square: true, to_bill: true, buy_price: 30, buy_name: '', user_ing_time: 1_790_000_000 }

it.each([
  ['an expense', 'plan/bill/Log editData', bill, { price: 31 }, 'plan/bill/Log removeLog'],
  ['a diary entry', 'plan/Comment addData', moment, { content: '早上' }, 'plan/Comment deleteData'],
] as const)('%s that comes again goes over no correction, and is not back once it was deleted', async (_, name, whole, correction, remove) => {
  const server = await freshServer()
  const lin = server.as('lin')
  const plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [], map: {} } } })).data!
  const save = (changes: object, key?: string) => lin.call(name, { model: { ...whole, plan_id, ...changes }, key } as never) as Promise<{ code: number, data?: number, msg?: string }>
  const stored = async () => {
    const [bills, posts, square] = [await lin.call('plan/bill/Log getLogList', { plan_id }), await lin.call('plan/Comment getList', { plan_id }), await lin.call('square/Publish getList', {})]
    return [bills.data!.map(({ price }) => price), posts.data!.map(({ content }) => content), square.data!.length]
  }

  const { data: id } = await save({}, 'without an answer')
  await lin.call(name, { model: { id: id!, plan_id, ...correction } } as never)
  const corrected = await stored()
  expect(await save({}, 'without an answer')).toMatchObject({ code: 1, data: id })
  expect(await save({ group_name: '住宿' }, 'without an answer')).toMatchObject({ code: 0, msg: expect.stringContaining('已在别处修改过') })
  expect(await stored()).toEqual(corrected)

  await lin.call(remove, { id: id! })
  const without = await stored()
  expect([(await save({}, 'without an answer')).code, (await save({ group_name: '住宿' }, 'without an answer')).code]).toEqual([1, 0])
  expect(await stored()).toEqual(without)
})

it.each([
  ['an expense', 'plan/bill/Log editData', bill],
  ['a diary entry', 'plan/Comment addData', moment],
] as const)('%s that has arrived is known also when its writer has left the plan before he hears of it', async (_, name, whole) => {
  const server = await freshServer()
  const [lin, mei] = [server.as('lin'), server.as('mei')]
  const plan_id = (await mei.call('plan/Plan editPlan', { model: { id: -1, name: '湖边' } })).data!
  const { data: id } = await mei.call('plan/Friend addShareLog', { plan_id, share_group: 'all' })
  await lin.call('plan/Friend addPlan', { id: id! })
  const send = (key: string, plan = plan_id) => lin.call(name, { model: { ...whole, plan_id: plan }, key } as never)
  const first = await send('without an answer')
  await lin.call('Plan/plan outPlan', { plan_id })

  expect(await send('without an answer')).toEqual(first)
  for (const plan of [plan_id, 999])
    expect(await send('a new one', plan)).toMatchObject({ code: 0, msg: '您不是该计划的成员' })
})
