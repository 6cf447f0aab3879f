// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import VisitForm from './VisitForm.vue'

it('a visit is now, whenever its sheet is opened', async () => {
  const show = ref(true)
  const page = await mountPage('/pages/index/test', { as: 'lin', view: () => h('p', h(VisitForm, { place: 1, timed: true, show: show.value })) })
  const time = () => page.find('.time span')!.textContent
  await page.until(() => page.find('.time'))
  const opened = time()
  show.value = false
  await flushPromises()
  vi.setSystemTime(Date.now() + 8 * 3_600_000)
  show.value = true
  await flushPromises()
  vi.useRealTimers()
  expect(time()).not.toBe(opened)
})
