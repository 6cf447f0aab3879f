// @vitest-environment happy-dom
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { connect, mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { tellMark } from '@/composables/useMarks'
import { back, bigStorage, push } from '@/kit'
import { atHand, wholePlan } from '@/utils/core/fun'
import { freshServer } from '../../../server/testing'

/**
 * Seeds a fresh server with one plan per given name, all owned by mo, for tests that mostly look
 * on as lin, so that marks and ticks belong to somebody other than the author. A plan has one day
 * with a checklist linked to a place and another standing directly in the day; the checklist tests
 * rely on finding both. The ids come back in the order of the names, because the plans are created
 * one after another.
 */
async function world(...names: string[]) {
  const server = await freshServer()
  const ids: number[] = []
  for (const name of names) {
    const [day] = newDays(1)
    const list = (title: string) => newItem({ ...blankValue('inventory'), title, list: [{ name: '票', isOk: false }, { name: '伞', isOk: false }] })
    day!.componentList = [{ ...newItem({ ...blankValue('location'), name: '码头' }), link: [list('船上')] }, list('路上')]
    ids.push((await server.as('mo').call('plan/Plan editPlan', { model: { id: -1, name, plan_json: { list: [day!], map: {} } } })).data!)
  }
  return { server, ids, lin: server.as('lin') }
}

it('the lists follow the marks that are set and taken back elsewhere, and a viewed plan can be taken out', async () => {
  const { server, ids, lin } = await world('湖', '山')
  for (const plan_id of ids) {
    await lin.call('plan/Like edit', { plan_id, type: 1 })
    await lin.call('plan/View addView', { plan_id })
  }
  const page = await mountPage('/pages/travels/interactive?current=2', { server, as: 'lin' })
  // Titles within a list are run together and the lists are parted by commas: '山湖,,山湖' means both
  // plans, the later one first, in the first and third list, and nothing in the second.
  const shown = () => [...page.element.querySelectorAll('.lists .scroll-area')].map(list => [...list.querySelectorAll('h3')].map(name => name.textContent!.trim()).join(''))
  await page.until(() => shown().join() === '山湖,,山湖')

  page.find('[aria-label="删除山"]')!.click()
  await page.tap('确定')
  await page.until(() => shown().join() === '山湖,,湖')
  expect((await lin.call('plan/View getLog', {})).data).toHaveLength(1)

  await push('/pages/public/richtext?id=2')
  // Only the mark is told here; the like still stands on the server, so 湖 has to leave the first
  // list because of the mark itself.
  tellMark('likePlan', ids[0]!, false)
  await lin.call('plan/Collect edit', { plan_id: ids[1]!, type: 1 })
  tellMark('collectPlan', ids[1]!, true)
  await back()
  await page.until(() => shown().join() === '山,山,湖')
})

it('all checklists of a plan stand in one place, those under places too, and are ticked for oneself', async () => {
  const { server, ids: [plan_id], lin } = await world('湖')
  const page = await mountPage(`/pages/travels/inventory?id=${plan_id}`, { server, as: 'lin' })
  await page.until(() => page.text.includes('路上'))
  expect(page.text).not.toContain('码头')
  const entries = () => [...page.element.querySelectorAll<HTMLElement>('[role="checkbox"]')]
  // Two lists of two entries give four boxes, so index 1 is 伞 in the first list.
  entries()[1]!.click()
  await page.until(() => entries().map(entry => entry.ariaChecked ?? entry.getAttribute('aria-checked')).join() === 'false,true,false,false')
  // Polled, because the box may change before the tick is stored. The list with no tick adds
  // nothing to the stored values.
  await expect.poll(async () => Object.values((await lin.call('plan/Cache getInventory', { plan_id: plan_id! })).data!.data_json)).toEqual([[{ index: 1, name: '伞' }]])
})

it('a traveller has the checklists of his trip where there is no line', async () => {
  const { server, ids: [plan_id] } = await world('湖')
  const page = await mountPage('/pages/index/test', { server, as: 'mo' })
  // Taken before the spy is set, so that the mock reaches the real method instead of calling
  // itself.
  const { set } = bigStorage
  const phone = vi.spyOn(bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true))
  await atHand.keep(wholePlan(plan_id!), (await server.as('mo').call('plan/Plan getData', { plan_id: plan_id! })).data)
  phone.mockRestore()
  // From here on requests reject, so the checklists can only come from the plan kept above.
  connect({ ...server, app: { inject: () => Promise.reject(new Error('offline')) } as never })
  await push(`/pages/travels/inventory?id=${plan_id}`)
  await page.until(() => page.text.includes('路上'))
  connect(server)
})
