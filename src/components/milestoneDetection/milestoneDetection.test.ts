// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { h, ref } from 'vue'
import { back, push } from '@/kit'
import { freshServer } from '../../../server/testing'
import MilestoneDetection from './milestoneDetection.vue'

it('hands a medal over once, on the page that is shown, after what stands there first', async () => {
  const server = await freshServer()
  const lin = server.as('lin')
  for (const name of ['一', '二', '三'])
    await lin.call('plan/Plan editPlan', { model: { id: -1, name, plan_json: { list: [], map: {} } } })

  // A closed sheet may stay in the document with display none, so its presence alone proves
  // nothing.
  const isOpen = () => [...document.querySelectorAll<HTMLElement>('.sheet')].some(sheet => sheet.style.display !== 'none')
  // The view reads this ref while rendering, so setting it to false later passes the new value on
  // to the component.
  const waits = ref(true)
  const page = await mountPage('/pages/user/file', { as: 'lin', server, view: () => h('main', h(MilestoneDetection, { waits: waits.value })) })
  onTestFinished(page.unmount)
  // There is no event for something that doesn't happen, so the test gives the sheet time to open
  // wrongly before it looks. The same pause follows the change of page.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(isOpen()).toBe(false)
  waits.value = false
  // Gone before the answer is there.
  await push('/pages/public/richtext')
  await page.until(() => page.path.includes('richtext'))
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(isOpen()).toBe(false)
  // The medal held back on the other page has to show up once its own page is in front again.
  await back()
  await page.until(() => page.text.includes('当前可领 1/1'))

  // Taken in another window.
  await lin.call('medal/User setSee', {})
  await page.sleep()
  // The open sheet has to close without a tap, since the medal was already marked as seen through
  // the server.
  await page.until(() => !isOpen())
})
