/*
 * Checks what the summary takes from places whose fields hold anything, and where it cuts off.
 */
import type { ItemValue } from '@contract/records/plan'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { summarise } from './summary'

const place = (name: unknown, city: unknown) => ({ ...blankValue('location'), name, data: { city } }) as ItemValue
const summaryOf = (items: ItemValue[]) => summarise({ list: newDays(1).map(day => ({ ...day, componentList: items.map(newItem) })), map: {} })

it('names cities and places, and leaves out what is no name', () => {
  // All three count as places, but only the first gives words. Turning the second's objects into
  // text would throw, and 5000 characters exceed both limits, 1000 for names and 30 for cities.
  const { cities, keywords, placeCount } = summaryOf([place('西湖', '杭州市'), place({ toString: 1 }, { toString: 1 }), place('无'.repeat(5000), '无'.repeat(5000))])
  expect({ cities, keywords, placeCount }).toEqual({ cities: ['杭州'], keywords: '杭州 浙江省 西湖', placeCount: 3 })
})

it('stays small, however much a plan holds', () => {
  // The names alone come to more than 20,000 characters.
  const { cities, keywords, placeCount } = summaryOf(Array.from({ length: 5000 }, (_, i) => place(`第${i}个地方`, `第${i}城`)))
  expect([cities.length, keywords.length, placeCount]).toEqual([50, 20_000, 5000])
})
