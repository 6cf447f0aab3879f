/*
 * Checks which picture stands for a plan: a chosen cover stays, while one that nobody chose gives
 * way to a place's own picture if there is one.
 */
import type { PlanItemRecord } from './model'
import { expect, it } from 'vitest'
import { DEFAULT_PLACE_IMAGE } from './blank'
import { coverOf } from './cover'

const place = (img: string) => ({ type: 'location', value: { img } }) as PlanItemRecord
const content = (...componentList: PlanItemRecord[]) => ({ list: [{ componentList, mapList: [] as [], name: '', date: '' as const, temp_id: '1' }] })

// In the second row the default picture is passed over, so the second place gives the cover.
it.each([
  ['/mine.jpg', [place('/lake.svg')], '/mine.jpg'],
  ['/pictures/scene/7.svg', [place(DEFAULT_PLACE_IMAGE), place('/lake.svg')], '/lake.svg'],
  ['/pictures/scene/7.svg', [], '/pictures/scene/7.svg'],
  ['', [], ''],
])('a plan with the cover "%s" and %o shows "%s"', (image, items, cover) => {
  expect(coverOf(image, content(...items))).toBe(cover)
})
