/*
 * Builds days of a plan from small helpers and checks which prices `budgetRows` finds in them, and
 * which of these `notBilled` still offers once some are in the book.
 */
import type { ItemValue, SubItem } from '@contract/records/plan'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { budgetRows, notBilled } from './budgetRows'

const place = (name: string, price: number | string) => newItem({ ...blankValue('location'), name, price })
const way = (...prices: (number | string)[]) => newItem({ ...blankValue('traffic'), start: 'A', end: 'B', list: prices.map(price => ({ price })) as never })
const food = (...prices: (number | string)[]) => newItem({ ...blankValue('delicacy'), list: prices.map((price, index) => ({ name: `菜${index}`, price, address: {} })) as never })
const group = (...list: SubItem[]) => newItem({ ...blankValue('type'), list } as ItemValue)
const under = (item: ReturnType<typeof place>, ...link: SubItem[]) => ({ ...item, link })

it.each([
  ['prices above zero alone', [place('湖', 0), place('塔', ''), place('桥', 'abc'), place('山', -5), place('寺', '12.5')], ['12.5 来自：第2天-地点组件-寺']],
  ['the first way of a journey', [way('', 20), way(30, 5)], ['30 来自：第2天-交通组件-A-B']],
  ['each dish', [food(8, 0, 9)], ['8 来自：第2天-美食组件-菜0', '9 来自：第2天-美食组件-菜2']],
  ['a place before what is linked under it', [under(place('湖', 30), food(8), way(3), place('亭', 1))], [
    '30 来自：第2天-地点组件-湖',
    '8 来自：第2天-地点二级美食组件-菜0',
    '3 来自：第2天-地点二级交通组件-A-B',
    '1 来自：第2天-地点二级地点组件-亭',
  ]],
  ['no journeys in a group', [group(way(9), place('湖', 2), food(1))], ['2 来自：第2天-行程位中地点组件-湖', '1 来自：第2天-行程位中美食组件-菜0']],
  ['nothing of expected costs', [newItem({ ...blankValue('simulatedExpenses'), price: 9 } as ItemValue)], []],
])('takes %s', (_, items, lines) => {
  // The items stand in the second day, so the sources must name day 2 and the first day must stay
  // empty.
  const days = newDays(2)
  days[1]!.componentList = items as never
  const [first, second] = budgetRows(days)
  expect(first).toEqual([])
  expect(second!.map(({ price, source }) => `${price} ${source}`)).toEqual(lines)
})

it('offers a thing until it is in the book, and its namesake still', () => {
  const days = newDays(1)
  days[0]!.componentList = [food(8, 9), place('湖', 3)] as never
  const [rows] = budgetRows(days)
  // Both dishes share one `temp_id`; index and name tell them apart, so billing the one for 9
  // leaves the one for 8.
  expect(notBilled(rows!, [rows![1]!.item]).map(({ price }) => price)).toEqual([8, 3])
})

it('a place that is in the book isn\'t offered again under another name, and another place in its stead is', () => {
  const lake = place('湖', 60)
  const at = (latitude: string) => ({ ...lake, value: { ...lake.value, data: { latitude, longitude: '120.50' } } })
  // The billed place has another name but the same `temp_id` and spot: `120.50` is read as a
  // number and matches `120.5`. A latitude of 30.3, or none, makes it another place, which is
  // offered.
  const offered = (now: object) => notBilled(budgetRows([{ ...newDays(1)[0]!, componentList: [now as never] }])[0]!, [{ temp_id: lake.temp_id, index: 0, name: '西湖', at: '30.2,120.5' }]).length
  expect([offered(at('30.2')), offered(at('30.3')), offered(lake)]).toEqual([0, 1, 1])
})

it('a dish that is in the book isn\'t offered again once the list was sorted or shortened', () => {
  const billed = [{ temp_id: 'a', index: 0, name: '面' }, { temp_id: 'a', index: 2, name: '饭' }]
  const left = (...names: string[]) => notBilled(names.map((name, index) => ({ price: 1, source: '', group_icon: '', group_name: '', item: { temp_id: 'a', index, name } })), billed).map(({ item }) => `${item.name}${item.index}`)
  // In the last list the second 饭 matches its billed index 2 in the first pass. The second pass
  // then finds 面 at its new place, and nothing is left for the first 饭, which is offered. A single
  // pass by name would have crossed off the wrong one.
  expect([left('面', '茶', '饭'), left('饭', '面', '茶'), left('茶', '饭'), left('饭', '面', '饭')]).toEqual([['茶1'], ['茶2'], ['茶0'], ['饭0']])
})
