// @vitest-environment happy-dom
import type { PlanContent } from '@contract/records/plan'
import { newDays } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { places } from '../../../server/data/schema/place'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for it.
import './suggestion.vue'

// Walks through the suggestions for a plan twice, the second time as a reopened app, and follows
// the ticked places into the saved plan. City and ticks must survive between the two mounts, as
// the second pass taps neither again. Afterwards the plan is read from the server, not from the
// page.
it('what was ticked when the phone closed the app is ticked again, and comes into the plan in the order of its list', async () => {
  const server = await freshServer()
  const lin = server.as('lin')
  const id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '周末', plan_json: { list: newDays(1), map: {} } } })).data!
  const sights = ['外滩', '豫园']
  // The falling heat, 90 and then 89, puts 外滩 ahead of 豫园 in the list.
  await server.db.insert(places).values(sights.map((name, at) => ({ name, province: '上海市', city: '上海市', latitude: 31.2, longitude: 121.5, hot: 90 - at })))

  async function openPlaces(again?: true) {
    const page = await mountPage(`/pages/travels/third?id=${id}`, { server, as: 'lin', again })
    onTestFinished(page.unmount)
    await page.tap('规划建议')
    await page.until(() => page.text.includes('那我们开始吧') && page.text.includes('上海市'))
    if (!again)
      await page.tap('上海市')
    await page.tap('下一步')
    await page.until(() => page.text.includes('豫园'))
    return page
  }
  let page = await openPlaces()
  // Ticked against the order of the list, so that an order of taps carried into the plan would
  // show up at the end.
  await page.tap('豫园')
  await page.tap('外滩')
  page = await openPlaces(true)
  expect(page.element.querySelectorAll('.tile[aria-pressed=true]')).toHaveLength(2)
  await page.tap('选择美食')
  await page.tap('生成计划')
  await page.until(() => page.path.includes('third') && page.text.includes('外滩'))
  await page.tap('保存')
  // The confirmation has to come first, or the plan could be read before it is stored.
  await page.until(() => page.dialogs.includes('保存成功'))
  const { data } = await lin.call('plan/Plan getData', { plan_id: id }) as { data: { plan_json: PlanContent } }
  expect(data.plan_json.list[0]!.componentList).toMatchObject(sights.map(name => ({ value: { name } })))
})
