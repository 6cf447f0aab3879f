// @vitest-environment happy-dom
import { newDays } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { nextTick } from 'vue'
import { storage } from '@/kit'
import { composeWish } from './components/ai/request'

/**
 * The unmounting is registered at once, so a page goes away even when an expectation fails halfway
 * through its test.
 */
async function open(path: string) {
  const page = await mountPage(path, { as: 'lin' })
  onTestFinished(page.unmount)
  return page
}

/**
 * Answers what is left in the field after the page has reacted: the tick gives Vue time to write
 * the corrected value back.
 */
async function type(field: HTMLInputElement, text: string) {
  field.value = text
  field.dispatchEvent(new Event('input'))
  await nextTick()
  return field.value
}

it('a new plan is begun in two steps, and the editor saves it', async () => {
  const page = await open('/pages/travels/first')
  await page.tap('自定义')
  await page.until(() => page.find('input'))
  await page.tap('下一步')
  expect(page.dialogs).toContain('请输入天数')
  for (const [typed, left] of [['007', '7'], ['3a', '3'], ['1234', '99']] as const)
    expect(await type(page.find<HTMLInputElement>('input')!, typed)).toBe(left)
  await type(page.find<HTMLInputElement>('input')!, '5')
  // The button holds the focus when its step disappears, so the next expectation shows that the
  // focus is moved to the second step rather than lost.
  page.find('.go')!.focus()
  await page.tap('下一步')
  expect(document.activeElement?.textContent).toContain('第二步')
  await page.tap('上一步')
  await page.tap('自定义')
  await page.until(() => page.find('input'))
  // 5 was entered the first time. The title suggested below must follow the later number, 4, and
  // not the one from the abandoned round.
  await type(page.find<HTMLInputElement>('input')!, '4')
  await page.tap('下一步')
  expect(page.find<HTMLInputElement>('input')!.value).toBe('4日游')

  await page.tap('分享')
  // 4日游 speaks of no place.
  await page.tap('一键配图')
  await page.until(() => page.find('[aria-label=更换封面图]'))
  await type(page.find<HTMLInputElement>('input')!, '厦门的海')
  await page.tap('开始创建')
  await page.until(() => /third\?id=\d+/.test(page.path))
  // The list is asked of the server itself, so it shows what was really saved: the typed title in
  // place of 4日游, and 4 days.
  const { data } = await page.server.as('lin').call('plan/Plan getMyList', { page: 1 })
  expect(data).toMatchObject([{ name: '厦门的海', day: 4, plan_type: '9' }])
})

it('the guided wish says what was filled in', () => {
  // Fields left empty get no line of their own, and a preference that is missing altogether is
  // left out in the same way.
  expect(composeWish({ destination: '厦门市', people: '', days: '' })).toBe('目的地: 厦门市\n')
  expect(composeWish({ destination: '厦门市', people: '2', days: '3', preference: '海边沙滩' })).toBe('目的地: 厦门市\n人数: 2\n天数: 3\n要有 海边沙滩\n')
})

it('a city goes to whichever chooser was opened, and 全国 is no destination', async () => {
  const page = await open('/pages/travels/createGuidance')
  // The city isn't tapped in the list: it is put under selectCity, where the page looks once it is
  // shown again. It has to be there before the way back.
  const choose = async (opener: string, city: string) => {
    await page.tap(opener)
    await page.until(() => page.path.includes('citySelect'))
    storage.set('selectCity', { name: city })
    page.history.back()
    await page.until(() => page.path.includes('createGuidance'))
  }
  // Somebody's plan for his own use is no offer to others.
  const own = await page.server.as('neighbour').call('plan/Plan editPlan', { model: { id: -1, name: '周庄小住', plan_type: '5', plan_json: { list: newDays(1), map: {} } } })
  // The search does find this plan, so the message below that there is nothing for 周庄 can't come
  // from a plan that wasn't saved.
  expect(await page.server.as('lin').call('plan/plan searchPlan', { page: 1, search: '周庄' })).toMatchObject({ data: [{ id: own.data }] })
  await choose('选择城市', '周庄')
  await page.until(() => page.dialogs.includes('还没有周庄的玩法'))
  await page.tap('使用LumatraAi自动规划')
  await choose('请选择目的地', '厦门市')
  await page.until(() => page.text.includes('厦门市'))
  await page.tap('Ai规划')
  await page.until(() => page.path.includes('foundPlan'))
  page.history.back()
  await page.until(() => page.path.includes('createGuidance'))
  // The sheet has closed, and keeps what was chosen.
  await page.tap('使用LumatraAi自动规划')
  // The opener now bears the chosen city instead of its first label, so it is found by 厦门市.
  await choose('厦门市', '全国')
  await page.tap('Ai规划')
  expect(page.dialogs).toContain('请先选择目的地')
})

it('a reload finds the wish open as it was, and takes the city that was picked meanwhile', async () => {
  const page = await open('/pages/travels/createGuidance?wish=1')
  await page.until(() => page.find('[placeholder=请填写天数]'))
  Object.assign(page.find<HTMLInputElement>('[placeholder=请填写天数]')!, { value: '4' }).dispatchEvent(new Event('input'))
  await page.tap('请选择目的地')
  await page.until(() => page.path.includes('citySelect'))
  // The page is torn down while the city list is open, and the city is stored only afterwards. The
  // new page has to join both: the 4 days typed before and the city picked since.
  page.unmount()
  storage.set('selectCity', { name: '厦门市' })
  const again = await mountPage('/pages/travels/createGuidance?wish=1', { server: page.server, as: 'lin', again: true })
  await again.until(() => again.text.includes('厦门市') && again.find<HTMLInputElement>('[placeholder=请填写天数]')?.value === '4')
  again.unmount()
})
