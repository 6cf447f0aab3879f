/*
 * Checks what becomes of a record when two edits of it cross. The records table gives expense,
 * diary, address, post and journey the same three functions, add, change and read, so that both
 * tests run over all five. A change carries the new values, the values its writer started from,
 * and perhaps a key that marks a repeated sending. Everything runs as one user on one server, with
 * one plan made beforehand; each test adds a record of its own, so none depends on what another
 * has left.
 */
import type { TestServer } from '../testing'
import { blankTravelRecord } from '@contract/records/journey'
import { newDays } from '@contract/records/plan'
import { blankPost } from '@contract/records/post'
import { beforeAll, expect, it } from 'vitest'
import { sentKeys } from '../data/schema/sent'
import { freshServer } from '../testing'

let server: TestServer
let lin: ReturnType<TestServer['as']>
let plan_id: number
beforeAll(async () => {
  server = await freshServer()
  lin = server.as('lin')
  plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(1), map: {} } } })).data!
})

/**
 * said stands for the record's text and other for its number, whatever the fields are called
 * there. from holds what the writer's page had shown. What is left out stays undefined and so
 * isn't part of the change.
 */
interface Change { id: number, from?: { said?: string, other?: string }, said?: string, other?: string, key?: string }

const nowhere = { province_name: '', city_name: '', area_name: '', address: '', latitude: '' as const, longitude: '' as const }
const flight = { ...blankTravelRecord(), start_latitude: 24.5, start_longitude: 118.1, end_latitude: 40, end_longitude: 116.6, start_time: 1_800_000_000, end_time: 1_800_009_000 }
const post = { title: '', images: ['/pictures/scene/lake.svg'], ...nowhere, address_name: '', to_bill: true, buy_price: 9, buy_name: '船票', group_icon: 'a', group_name: '其他', user_ing_time: 1_800_000_000 }

/** Of each: a new one, a change of two things, and both as they are stored. */
const records: Record<string, { add: () => Promise<number>, change: (change: Change) => Promise<{ code: number }>, read: (id: number) => Promise<unknown[]> }> = {
  expense: {
    // Each add stores '早' and 9, or a phone ending in 9: the tests name these as the values a
    // change starts from.
    add: async () => (await lin.call('plan/bill/Log editData', { model: { id: -1, plan_id, group_icon: 'a', group_name: '其他', price: 9, pay_time: 1_800_000_000, note: '早' } })).data!,
    change: ({ id, from, said, other, key }) => lin.call('plan/bill/Log editData', { model: { id, plan_id, note: said, price: other }, from: from && { note: from.said, price: from.other }, key }),
    // Object.values follows the order in which the fields are named here, text first and number
    // second, so one expectation such as ['中午', 9] fits all five records.
    read: async id => Object.values((({ note, price }) => ({ note, price }))((await lin.call('plan/bill/Log getInfo', { id })).data!)),
  },
  diary: {
    add: async () => (await lin.call('plan/Comment addData', { model: { ...post, id: -1, plan_id, content: '早' } })).data!,
    change: ({ id, from, said, other, key }) => lin.call('plan/Comment addData', { model: { id, plan_id, content: said, buy_price: other }, from: from && { content: from.said, buy_price: from.other }, key }),
    read: async id => Object.values((({ content, buy_price }) => ({ content, buy_price }))((await lin.call('plan/Comment getInfo', { id })).data!)),
  },
  address: {
    add: async () => (await lin.call('address.edit', { id: 0, consignee: '早', phone: '13900000009', area_text: '江苏省-南京市-玄武区', address: '珠江路20号', is_default: false, latitude: '', longitude: '' })).data!.id,
    // other is the last digit of the phone: '8' makes a number that ends in 8, and read takes that
    // digit off again. The && keeps an absent digit absent, where the template would write
    // 'undefined' into the number.
    change: ({ id, from, said, other, key }) => lin.call('address.edit', { id, consignee: said, phone: other && `1390000000${other}`, from: from && { consignee: from.said, phone: from.other && `1390000000${from.other}` }, key }),
    read: async id => Object.values((({ consignee, phone }) => ({ consignee, phone: Number(phone.at(-1)) }))((await lin.call('address.info', { id })).data!)),
  },
  post: {
    add: async () => (await lin.call('square/Publish addData', { model: { ...blankPost('image'), images: ['/pictures/scene/lake.svg'], title: '早', content: '9' } })).data!,
    // A post has no number among the fields used here, so its content holds the digit as text and
    // read turns it back. The type goes along with each change.
    change: ({ id, from, said, other, key }) => lin.call('square/Publish addData', { model: { id, type: 'image', title: said, content: other }, from: from && { title: from.said, content: from.other }, key }),
    read: async id => Object.values((({ title, content }) => ({ title, content: Number(content) }))((await lin.call('square/Publish getInfo', { id })).data!)),
  },
  journey: {
    add: async () => (await lin.call('journey/Traffic editData', { model: { ...flight, note: '早', price: 9 } })).data!,
    change: ({ id, from, said, other, key }) => lin.call('journey/Traffic editData', { model: { id, note: said, price: other }, from: from && { note: from.said, price: from.other }, key }),
    read: async id => Object.values((({ note, price }) => ({ note, price }))((await lin.call('journey/Traffic getInfo', { id })).data!)),
  },
}

it.each(Object.entries(records))('%s: where two have changed the same, nothing is stored and the later one is told', async (_, { add, change, read }) => {
  // Both writers start from '早'. The first stores '中午', so the second finds neither the value he
  // started from nor the one he sends, and gets code 6.
  const id = await add()
  const from = { said: '早' }
  expect(await change({ id, said: '中午', from })).toMatchObject({ code: 1 })
  expect(await change({ id, said: '晚上', from })).toMatchObject({ code: 6 })
  // A change is stored whole or not at all: the number could go from 9 to 8 without a clash, but
  // the text can't, so 9 stays.
  expect(await change({ id, said: '晚上', other: '8', from: { ...from, other: '9' } })).toMatchObject({ code: 6 })
  expect(await read(id)).toEqual(['中午', 9])
  // The same on both sides, another thing, and a page that doesn't tell yet.
  expect(await change({ id, said: '中午', other: '8', from: { ...from, other: '9' } })).toMatchObject({ code: 1 })
  expect(await read(id)).toEqual(['中午', 8])
  // Without from there is nothing to compare, so the text is overwritten; the number isn't sent
  // and stays 8.
  expect(await change({ id, said: '夜里' })).toMatchObject({ code: 1 })
  expect(await read(id)).toEqual(['夜里', 8])
})

it.each(Object.entries(records))('%s: what its writer has sent himself is nobody else\'s, though the answer was lost', async (_, { add, change, read }) => {
  // The key begins with the record's name, so the five runs on the one database don't meet under
  // the same key.
  const [id, key, from] = [await add(), `${_}-once-more`, { said: '早' }]
  // The page takes this answer as lost, so it will send the same key again and still name '早' as
  // its start.
  await change({ id, said: '晚', from, key })
  await change({ id, other: '8', from: { other: '9' } })
  // '晚' is stored by now, not '早', but it came in under this very key, so the longer text is
  // taken. The 8 that was written in between stays, as this change doesn't mention the number.
  expect(await change({ id, said: '晚上', from, key })).toMatchObject({ code: 1 })
  expect(await read(id)).toEqual(['晚上', 8])
  // What is deleted later mustn't stand on there.
  expect(JSON.stringify(await server.db.select().from(sentKeys))).not.toContain('晚')
  // Once somebody has written '中午' over it, the stored text is no longer what was sent under the
  // key, and the same sending gets code 6 like any other late one.
  await change({ id, said: '中午' })
  expect(await change({ id, said: '晚上好', from, key })).toMatchObject({ code: 6 })
})
