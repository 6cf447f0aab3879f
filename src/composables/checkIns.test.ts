// @vitest-environment happy-dom
import { blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { setTransport } from '@/kit'
import { keepCheckIns, markCheckIns } from './checkIns'

it('asks once for all places of a plan and marks those where the reader has been', async () => {
  // `fields` come last, so they replace the blank values and can also override the name.
  const place = (fields: object) => ({ ...blankValue('location'), name: JSON.stringify(fields), ...fields })
  const days = newDays(3)
  days[0]!.componentList = [
    newItem(blankValue('text')),
    newItem(place({ locationId: 7 })),
    newItem(place({ locationId: -1, data: { province_name: '浙江省', city_name: '杭州市', title: '断桥' } })),
  ]
  days[1]!.componentList = [newItem(place({ data: { name: '没有省份' } }))]
  days[1]!.componentList[0]!.link = [newSubItem(place({ data: { name: '小店' } }))]
  days[2]!.componentList = [newItem(place({ locationId: 8 }))]

  // Entries of all requests land in this one list, so a place asked for twice would show up as an
  // extra.
  const asked: object[] = []
  const been = (entry: { id?: number, name?: string }) => entry.id === 7 || entry.name === '小店'
  setTransport(async ({ body }) => {
    const { location_list } = body as { location_list: object[] }
    asked.push(...location_list)
    return { status: 200, body: { code: 1, msg: '', data: location_list.map(entry => ({ ...entry, is_comment: been(entry) })) } }
  })
  const content = { list: days, map: {} }
  const { list } = (await markCheckIns(content))!

  // `current` is the day, `index` the item in it and `linkIndex` the place among the item's links,
  // with -1 for the item itself. The text at index 0 isn't asked about but still counts, so place
  // 7 has index 1. The place with `locationId` -1 is asked for by name, taken from the `title` in
  // its `data`.
  expect(asked).toEqual([
    { type: 'id', id: 7, current: 0, index: 1, linkIndex: -1 },
    { type: 'name', province_name: '浙江省', city_name: '杭州市', name: '断桥', current: 0, index: 2, linkIndex: -1 },
    { type: 'name', province_name: '', city_name: '', name: '没有省份', current: 1, index: 0, linkIndex: -1 },
    { type: 'name', province_name: '', city_name: '', name: '小店', current: 1, index: 0, linkIndex: 0 },
    { type: 'id', id: 8, current: 2, index: 0, linkIndex: -1 },
  ])
  // Each inner list holds an item first and then its links; a value without `is_comment` counts as
  // false.
  expect(list.map(day => day.componentList.map(item => [item, ...item.link].map(({ value }) => 'is_comment' in value && value.is_comment)))).toEqual([
    [[false], [true], [false]],
    [[false, true]],
    [[false]],
  ])
  // What stayed the same isn't drawn again.
  expect(list[2]).toBe(days[2])

  // Saved anew, with its days in another order.
  const saved = { list: [days[1]!, days[0]!], map: {} }
  // Place 7 has moved from the first day to the second and keeps its mark, so marks don't hang on
  // the position of a day.
  expect(keepCheckIns(saved, { list, map: {} }).list.map(day => day.componentList.map(({ value }) => 'is_comment' in value && value.is_comment))).toEqual([[false], [false, true, false]])

  // Without a reply the answer is undefined, which a caller can tell from a plan where nobody has
  // been.
  setTransport(async () => undefined)
  expect(await markCheckIns(content)).toBeUndefined()
})
