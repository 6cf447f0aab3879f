// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { flushPromises } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { h, ref } from 'vue'
import VisitForm from './VisitForm.vue'

// Vitest's setSystemTime moves Date, and each openLater reads the already moved clock: the second
// opening is sixteen hours after the first, not eight. The sheet stays mounted throughout; just
// its `show` prop goes off and on.
it('a visit is now, whenever its sheet is opened, and what was written of it keeps its time', async () => {
  const show = ref(true)
  const page = await mountPage('/pages/index/test', { as: 'lin', view: () => h('p', h(VisitForm, { place: 1, timed: true, show: show.value })) })
  const time = () => page.find('.time span')!.textContent
  await page.until(() => page.find('.time'))
  async function openLater() {
    show.value = false
    await flushPromises()
    vi.setSystemTime(Date.now() + 8 * 3_600_000)
    show.value = true
    await flushPromises()
  }
  // Registered before the first shift, so the clock is put back even when an expectation fails
  // halfway.
  onTestFinished(() => void vi.useRealTimers())
  const opened = time()
  await openLater()
  const later = time()
  expect(later).not.toBe(opened)
  // Setting a value from a script fires no event, so the input event is sent by hand.
  Object.assign(page.find<HTMLTextAreaElement>('textarea')!, { value: '山顶没有信号' }).dispatchEvent(new Event('input'))
  await openLater()
  expect(time()).toBe(later)
})

it('whoever says that he is somewhere reads first that everybody sees it', async () => {
  const page = await mountPage('/pages/index/test', { as: 'lin', view: () => h('p', h(VisitForm, { place: 1, timed: true, show: true })) })
  const where = { name: '断桥', province_name: '浙江省', city_name: '杭州市', latitude: 30.26, longitude: 120.15, image: '' }
  // The form is mounted with place 1 written in, so the place that mei makes here has to get that
  // very id.
  expect((await page.server.as('mei').call('map.Location locationToId', where)).data).toMatchObject({ id: 1 })
  await page.until(() => page.text.includes('所有人都能在地点页面'))
  await page.tap('提交评论')
  await page.until(() => page.told.includes('visit'))
  // An array is matched with its length, so this also proves that one tap left exactly one
  // comment.
  expect((await page.server.call('map.location.comment.Info getAllComment', { location_id: 1 })).data).toMatchObject([{ userInfo: { nickname: 'lin' } }])
  page.unmount()
})
