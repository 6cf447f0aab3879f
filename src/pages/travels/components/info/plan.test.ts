// @vitest-environment happy-dom
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { storage } from '@/kit'
import { time } from '@/utils/core/fun'
import { freshServer } from '../../../../../server/testing'
import { photo } from '../../../../../server/testing/photo'
// Loaded before a page waits for it.
import './plan.vue'

const day = 86400
/**
 * Local midnight in seconds, the unit in which the days of a plan are dated.
 */
const now = new Date().setHours(0, 0, 0, 0) / 1000

let server: Awaited<ReturnType<typeof freshServer>>
let id: number

beforeAll(async () => {
  server = await freshServer()
  // The trip began yesterday, so of its three days the second is today and the third tomorrow.
  const days = newDays(3, now - day)
  const places = ['断桥', '灵隐寺', '六和塔'].map(name => newItem({ ...blankValue('location'), name, data: { province: '浙江省', city: '杭州市', name } }))
  days.forEach((one, index) => { one.componentList = [places[index]!] })
  // The only checklist stands on the second day, where the test of the tick looks for it.
  days[1]!.componentList.push(newItem({ ...blankValue('inventory'), list: [{ name: '雨伞', isOk: false }] }))
  const model = { id: -1, name: '湖边三天', copy_group: 'pay' as const, copy_price: '19.90', plan_json: { list: days, map: {} } }
  id = (await server.as('author').call('plan/Plan editPlan', { model })).data!
})

afterEach(() => vi.restoreAllMocks())

async function open(as?: string) {
  const page = await mountPage(`/pages/travels/info?id=${id}`, { as, server })
  // An outsider sees the author's name and a member the button for the cover, so either one shows
  // that the plan has loaded.
  await page.until(() => page.text.includes('author') || page.text.includes('上传封面'), 'the plan')
  return page
}

/**
 * Reads the pressed chip of the first day strip on the page, the label of the day being read.
 */
const tab = (page: Awaited<ReturnType<typeof open>>) => page.find('.day-strip [aria-pressed=true]')!.textContent!.trim()
const days = (page: Awaited<ReturnType<typeof open>>) => page.find('.days')!.textContent!

it('lets a reader without an account read on; only what he does asks for one', async () => {
  const page = await open()
  await page.tap('全部')
  // A redirect to the login could come late, so the path is checked only after a pause.
  await new Promise(resolve => setTimeout(resolve, 700))
  expect(page.path).toBe(`/pages/travels/info?id=${id}`)
  await page.tap('追踪')
  await page.until(() => page.path === '/pages/login/login')
  page.unmount()
})

it('gives members their tools, and others the author and the way to a copy', async () => {
  const member = ['上传封面', '编辑计划']
  const other = ['追踪', '加入或复制本计划开启权限']
  // The two lists swap roles: what one reader must see is what the other must not. The price is
  // shown to both.
  for (const [who, seen, hidden] of [['author', member, other], ['stranger', other, member]] as const) {
    const page = await open(who)
    seen.forEach(text => expect(page.text).toContain(text))
    hidden.forEach(text => expect(page.text).not.toContain(text))
    expect(page.text).toContain('￥19.90')
    page.unmount()
  }
})

it('opens on all days, but a trip under way on today', async () => {
  const page = await open('traveller')
  expect(tab(page)).toBe('全部')
  page.unmount()
  // Marks the trip as under way for this traveller, which is why the same plan opens on another
  // day the second time.
  await server.as('traveller').call('plan/Ing edit', { plan_id: id, type: 1 })
  const going = await open('traveller')
  await going.until(() => tab(going).startsWith('第2天'))
  expect(days(going)).toContain('灵隐寺')
  expect(days(going)).not.toContain('断桥')

  // It stays open overnight.
  const today = vi.spyOn(time, 'today').mockReturnValue(time.dayOf(now + day))
  // With the date moved on by one, the page has to go from the second day to the third by itself.
  await going.sleep()
  await going.until(() => tab(going).startsWith('第3天'))
  // Once the reader has picked all days, another change of date must not pull him back to a single
  // one.
  await going.tap('全部')
  today.mockReturnValue(time.dayOf(now - day))
  await going.sleep()
  expect(tab(going)).toBe('全部')
  going.unmount()
})

it('a day that is read stays the same one when a friend takes out the one before it', async () => {
  const list = newDays(3).map((one, index) => ({ ...one, name: ['湖边', '山里', '运河'][index]! }))
  const author = server.as('author')
  // The same call creates and changes the plan: id -1 makes a new one, and the real id saves over
  // it.
  const save = (model: object) => author.call('plan/Plan editPlan', { model: { name: '三天', show_status: 'all', ...model } as never })
  const plan_id = (await save({ id: -1, plan_json: { list, map: {} } })).data!
  const page = await mountPage(`/pages/travels/info?id=${plan_id}`, { as: 'stranger', server })
  await page.until(() => page.find('.day-strip'))
  // The first chip stands for all days, so chip 2 is the second day and chip 3 the third.
  const chips = (where: string) => [...page.element.querySelectorAll(`${where} button.day`)] as HTMLElement[]
  const read = (where: string) => chips(where).filter(chip => chip.matches('[aria-pressed=true]')).map(chip => chip.textContent!.trim())
  chips('.plan-pane')[2]!.click()
  await page.tap('地图')
  await page.until(() => chips('.reader-map').length)
  chips('.reader-map')[3]!.click()
  // Taking out 湖边 moves 山里 from second to first and 运河 from third to second. A choice kept as a
  // bare index would now point at the wrong day, or past the end.
  await save({ id: plan_id, plan_json: { list: list.slice(1), map: {} } })
  await page.tap('计划')
  // Three chips are left, all days and two single ones, which shows that the change has reached
  // the page.
  await page.until(() => chips('.plan-pane').length === 3)
  // The plan and the map each keep a choice of their own, and both must have followed their day.
  expect([read('.plan-pane'), read('.reader-map')]).toEqual([['山里第1天'], ['运河第2天']])
  page.unmount()
})

it('keeps a tick over the days and the next visit', async () => {
  const page = await open('stranger')
  // Looked up afresh on each call, because the box isn't there until its day is chosen and may be
  // drawn anew after a tap.
  const box = () => page.find('[role=checkbox]')
  page.find('.day-strip')!.querySelectorAll('button')[2]!.click()
  await page.until(box, 'the checklist')
  box()!.click()
  await page.until(() => box()!.getAttribute('aria-checked') === 'true', 'the tap')
  // The page is closed and opened again, so the tick can't come from the state of the old one.
  page.unmount()
  const again = await open('stranger')
  again.find('.day-strip')!.querySelectorAll('button')[2]!.click()
  await again.until(() => again.find('[role=checkbox]')?.getAttribute('aria-checked') === 'true', 'the tick')
  again.unmount()
})

it('shows its tips on the first plan that is opened, and never again', async () => {
  const page = await open()
  expect(page.find('[aria-label=使用提示]')).not.toBeNull()
  // The mark is stored while the tips are still on screen, so they count as seen even if nobody
  // closes them.
  expect(storage.get('firstPlanTips')).toBe(true)
  page.unmount()
})

it('takes a new cover only when the server did', async () => {
  // Pictures wait until they have a size.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(390)
  const picture = new File([new Uint8Array(await photo())], 'a.png', { type: 'image/png' })
  // No file dialog opens in a test, so a click on the input hands over the picture and reports the
  // change itself. The property can't be redefined with another array on the same element, so each
  // upload needs an input of its own.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [picture] })
    this.dispatchEvent(new Event('change'))
  })
  const page = await open('author')
  const cover = () => page.find('.pictures img')?.getAttribute('src')
  // Asks the server itself, since the picture on the page alone wouldn't prove that the cover was
  // saved.
  const stored = async () => (await server.as('author').call('plan/Plan getData', { plan_id: id })).data!.image
  const upload = async () => {
    await page.tap('上传封面')
    await page.tap('相册')
  }
  await page.until(cover)
  const before = cover()
  await upload()
  await page.until(() => cover() && cover() !== before, 'the new cover')
  const after = cover()
  expect(await stored()).toMatch(/^\/store\//)
  // The plan is gone for good after this, and the other tests open the same one, so this has to
  // stay the last of them.
  await server.as('author').call('plan/Plan removePlan', { plan_id: id })
  await upload()
  await page.until(() => page.dialogs.includes('计划已被删除'), 'the refusal')
  // The refused picture must not stay on the page: the cover is still the one of the first upload.
  expect(cover()).toBe(after)
  page.unmount()
})
