/*
 * Checks how a plan's items become stops for the map, and how the items of several days are joined
 * into one list. Small builders make places, dishes and items from the contract's blank values, so
 * a test names just what matters to it. The expected results are lists of names, which show order
 * and omissions at once.
 */
import type { ItemValue, PlanItemRecord } from '@contract/records/plan'
import { blankFood, blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { gatherStops, itemsOfAllDays } from './stops'

type Spot = [latitude: number | '', longitude: number | '']

/**
 * Places given no spot of their own share 30, 120. The second test relies on this: its hotel has
 * the same position on every day.
 */
const place = (name: string, [latitude, longitude]: Spot = [30, 120]) => ({ ...blankValue('location'), name, latitude, longitude })
/**
 * A name that begins with 在 gets a position, as strings; any other dish has an empty address.
 */
const dishes = (...names: string[]) => ({ ...blankValue('delicacy'), list: names.map(name => ({ ...blankFood(), name, address: name.startsWith('在') ? { latitude: '30.1', longitude: '120.1' } : {} })) })

function item(value: ItemValue, ...link: ItemValue[]): PlanItemRecord {
  return { ...newItem(value), link: link.map(newSubItem) } as PlanItemRecord
}

it('finds places, what is linked to them, and dishes, with and without a position', () => {
  const group = { ...blankValue('type'), list: [newSubItem(place('组里的'))] }
  const { places, linked, food } = gatherStops([
    item(place('断桥'), place('孤山'), dishes('在湖边', '外卖')),
    item(place('不知在哪', [0, 0])),
    item(blankValue('text')),
    item(dishes('在街口')),
    item(group),
  ])
  // A question mark stands behind a stop without a point.
  const told = (stops: typeof places) => stops.map(({ name, point }) => name + (point ? '' : '?'))
  expect([places, linked, food].map(told)).toEqual([['断桥', '不知在哪?'], ['孤山', '组里的'], ['在湖边', '外卖?', '在街口']])
  // Two places, two linked ones and three dishes make 7. Dishes of one list share its item's id,
  // so their position in the list must keep them apart.
  expect(new Set([...places, ...linked, ...food].map(({ id }) => id)).size).toBe(7)
})

it('shows a hotel between two days once, and drops no other place', () => {
  const days = newDays(3)
  days[0]!.componentList = [item(place('湖', [30.1, 120])), item(place('旅店'))]
  // The hotel here follows itself and is dropped. The next place shares just the latitude 30 and
  // stays. 甲 and 乙 have no position, and two unknown positions don't count as the same one.
  days[1]!.componentList = [item(place('旅店')), item(place('同纬度', [30, 121])), item(dishes('面')), item(place('甲', ['', ''])), item(place('乙', ['', '']))]
  // This hotel stays, because the place before it is 乙, not the hotel. The text item is no place
  // and plays no part in the comparison.
  days[2]!.componentList = [item(blankValue('text')), item(place('旅店'))]
  const names = itemsOfAllDays(days).map(({ value }) => 'name' in value ? value.name : value.type)
  expect(names).toEqual(['湖', '旅店', '同纬度', '甲', '乙', '旅店', 'delicacy'])
})
