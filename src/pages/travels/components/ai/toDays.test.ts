import type { ProposalItem } from '@contract/records/proposal'
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { toDays } from './toDays'

const place: ProposalItem = { type: 'location', province: '浙江省', city: '杭州市', district: '西湖区', name: '断桥', latitude: 30.26, longitude: 120.15, image: '', note: '早点来', group: '观景', todo: [{ name: '拍照' }, { name: '喂鱼' }] }
const one = (item: object) => toDays({ journey: [[item as ProposalItem]] })[0]!.componentList[0]!

it('a place takes its picture along, and its to-dos as one checklist', () => {
  expect(one(place)).toMatchObject({
    type: 'location',
    value: { name: '断桥', note: '早点来', label: '观景', img: DEFAULT_PLACE_IMAGE, price: '', startTime: '', data: { address: '浙江省杭州市西湖区断桥' } },
    link: [{ type: 'inventory', value: { list: [{ name: '拍照', isOk: false }, { name: '喂鱼', isOk: false }] } }],
  })
  expect(one({ ...place, image: 'null', note: null, todo: [] })).toMatchObject({ value: { img: DEFAULT_PLACE_IMAGE, note: '' }, link: [] })
  expect(one({ ...place, image: '/a.jpg' })).toMatchObject({ value: { img: '/a.jpg' } })
})

it.each([
  [{ type: 'text', note: '慢慢走' }, { type: 'text', value: { value: '慢慢走', align: 'left' } }],
  [{ type: 'money', list: [{ name: '门票', price: 20 }] }, { type: 'simulatedExpenses', value: { list: [{ name: '门票', price: 20 }] } }],
  [{ type: 'food', list: [{ name: '片儿川', price: 22, image: '' }] }, { type: 'delicacy', value: { title: '美食', list: [{ name: '片儿川', price: 22, img: '/pictures/default/food' }] } }],
  [{ type: 'todo', list: [{ name: '雨伞' }] }, { type: 'inventory', value: { list: [{ name: '雨伞', isOk: false }] } }],
  [{ type: 'hotel', name: '湖边客栈', list: [{ name: '两晚' }] }, { type: 'text', value: { value: '湖边客栈\n两晚' } }],
])('%j', (item, expected) => expect(one(item)).toMatchObject(expected))

it('empty days stay, and every record has an id of its own', () => {
  const days = toDays({ journey: [[place, place], []] })
  expect(days.map(day => day.componentList.length)).toEqual([2, 0])
  const ids = days[0]!.componentList.flatMap(item => [item.temp_id, ...item.link.map(link => link.temp_id)])
  expect(new Set(ids).size).toBe(4)
})
