// @vitest-environment happy-dom
import type { DelicacyValue, PlanItemRecord, PlanItemType, TypeGroupValue } from '@contract/records/plan'
import { blankFood, blankLeg, blankValue, newItem, newSubItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import ComponentDecode from './component-decode.vue'

const host = '/pages/index/test'

/**
 * An item that draws nothing still has to leave its `.item` element: the cases that expect an
 * empty text read textContent from it and would throw on null.
 */
async function show(item: object, props: object = {}) {
  const page = await mountPage(host, { view: () => h(ComponentDecode, { item: item as PlanItemRecord, ...props }) })
  return { page, item: page.find('.item')! }
}

/**
 * The spread is shallow: a nested object in `more`, like `data` of the place below, replaces the
 * blank one whole.
 */
const value = (type: PlanItemType, more: object) => ({ ...blankValue(type), ...more })
const place = value('location', { name: '西湖', data: { city: '杭州市' } })

// Times are seconds since midnight: 9 * 3600 is 9时, 11.5 * 3600 is 11时30分, and the 9000 between
// them are 2时30分. A start of 0 counts as no time at all, so the end of 3600 isn't shown either,
// and a price of 0 is left out. Costs may be strings: 12.5 and 7 make 19.50, while 再说 is listed as
// it stands and adds nothing to the sum.
it.each<[string, object, string]>([
  ['a place with its times', { type: 'location', value: { ...place, startTime: 9 * 3600, endTime: 11.5 * 3600, price: '25' } }, '开始:9时-结束:11时30分2时30分未打卡西湖景点25'],
  ['a place from midnight on has no times', { type: 'location', value: { ...place, startTime: 0, endTime: 3600, price: 0 } }, '未打卡西湖景点'],
  ['a place at a place', { type: 'location', value: place, link: [{ type: 'location', value: { name: '断桥' } }] }, '未打卡西湖景点地点相关1个内容未打卡断桥'],
  ['a way with its fare', { type: 'traffic', value: { start: '东站', end: '西湖', list: [{ ...blankLeg(), name: '地铁', time: '18分钟', price: 4 }] } }, 'Start东站End西湖地铁18分钟耗时￥4路费'],
  ['a divider', { type: 'partition', value: { title: '午后' } }, '午后'],
  ['a divider without a value', { type: 'partition' }, ''],
  ['an empty text', { type: 'text', value: { value: '' } }, ''],
  ['an empty group', { type: 'type', value: { title: '空', list: [] } }, ''],
  ['a kind that nobody knows', { type: 'hologram', value: { title: '?' } }, ''],
  ['costs, one of them no number', { type: 'simulatedExpenses', value: { list: [{ name: '船票', price: '12.5' }, { name: '饭', price: 7 }, { name: '其他', price: '再说' }] } }, '模拟花费￥19.50船票￥12.5饭￥7其他￥再说'],
  ['old forms of links and addresses', { type: 'delicacy', value: { title: '小吃', list: [{ name: '葱包桧', address: '' }] }, link: {} }, '小吃葱包桧'],
])('shows %s', async (_, item, text) => {
  const shown = await show(item)
  // Whitespace goes first, so that line breaks and indentation of the templates don't count.
  expect(shown.item.textContent!.replace(/\s/g, '')).toBe(text)
})

it('reports ticks and videos with their place, and leaves changes to the host', async () => {
  const item = reactive(newItem(place as ReturnType<typeof blankValue<'location'>>))
  const list = reactive({ ...blankValue('inventory'), list: [{ name: '雨伞', isOk: false }, { name: '水', isOk: false }] })
  // The order matters for the indexes reported below: the text is 0, the list 1 and the video 2.
  item.link = [newSubItem({ ...blankValue('text'), value: '早点去' }), newSubItem(list), newSubItem({ ...blankValue('video'), list: ['/a.mp4'] })]
  const [onInventoryChange, onVideoPaly] = [vi.fn(), vi.fn()]
  const { page } = await show(item, { index: 2, onInventoryChange, onVideoPaly })

  await page.tap('水')
  // 水 is the second row of the list, which is the second linked entry: both indexes count from 0.
  expect(onInventoryChange).toHaveBeenCalledExactlyOnceWith({ linkIndex: 1, inventoryIndex: 1, name: '水' })
  const boxes = () => [...page.element.querySelectorAll('[role=checkbox]')].map(box => box.getAttribute('aria-checked'))
  // The tap has been reported by now, yet no box has changed: ticking is left to whoever owns the
  // data.
  expect(boxes()).toEqual(['false', 'false'])
  // This is the host's part. The box follows the reactive list after the next tick.
  list.list[1]!.isOk = true
  await nextTick()
  expect(boxes()).toEqual(['false', 'true'])

  page.find('[aria-label=播放]')!.click()
  await page.until(() => onVideoPaly.mock.calls.length)
  // One call with one argument, a pair: the 2 from the `index` prop and the video's own index
  // among the links, which is 2 as well.
  expect(onVideoPaly.mock.calls).toEqual([[[2, 2]]])
})

it('folds what is linked in an overview, where the full layout leaves out the place itself', async () => {
  const item = { ...newItem(place as ReturnType<typeof blankValue<'location'>>), link: [newSubItem({ ...blankValue('text'), value: '早点去' })] }
  const { page } = await show(item, { day: '-1' })
  // The whole text is compared, so the name 西湖 and its 未打卡 must be missing, and 早点去 must be folded
  // away until the heading is tapped.
  expect(page.find('.item')!.textContent).toBe('地点相关1个内容')
  await page.tap('地点相关')
  expect(page.text).toContain('早点去')
})

it('opens the dishes at the one that was tapped', async () => {
  // Just the last dish has an address with a name; the others get an empty object, which must be
  // bearable too.
  const list = ['虾仁', '莼菜汤', '藕粉'].map(name => ({ ...blankFood(), name, address: name === '藕粉' ? { name: '楼外楼' } : {} }))
  const { page } = await show(newItem({ ...blankValue('delicacy') as DelicacyValue, list }))
  await page.tap('藕粉')
  await page.until(() => page.find('[aria-label=上一个]'))
  // 藕粉 is the third of three: there is a dish before it and none after it. A viewer that opened at
  // the first dish would show it the other way round.
  expect(page.find('[aria-label=下一个]')).toBeNull()
  expect(page.text).toContain('打卡')
})

it('opens the dishes of a group where they were closed', async () => {
  const list = ['虾仁', '莼菜汤', '藕粉'].map(name => ({ ...blankFood(), name }))
  const { page } = await show(newItem({ ...blankValue('type') as TypeGroupValue, list: [newSubItem({ ...blankValue('delicacy') as DelicacyValue, title: '湖边', list })] }))
  const is = (label: string) => !!page.find(`[aria-label=${label}]`)
  await page.tap('湖边')
  // A dish is recognised by its arrows: just a next one is the first, both are the second, just a
  // previous one is the third.
  await page.until(() => is('下一个') && !is('上一个'))
  page.find('[aria-label=下一个]')!.click()
  // Each step is awaited before the next click, so that two clicks can't fall on the same dish.
  await page.until(() => is('上一个'))
  page.find('[aria-label=下一个]')!.click()
  await page.until(() => !is('下一个'))
  page.find('[aria-label=关闭]')!.click()
  // No arrow for going back means that the viewer is gone, as it was closed on the third dish.
  await page.until(() => !is('上一个'))
  await page.tap('湖边')
  await page.until(() => is('上一个'))
  // Opened again by the group's tile, it stands at the third dish and not at the first.
  expect(is('下一个')).toBe(false)
})
