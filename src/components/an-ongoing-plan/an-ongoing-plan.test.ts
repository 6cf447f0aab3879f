// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import AnOngoingPlan from './an-ongoing-plan.vue'

it('lists the trips under way, ends one, and tells its page', async () => {
  const popup = ref<InstanceType<typeof AnOngoingPlan>>()
  const change = vi.fn()
  const page = await mountPage('/pages/index/test', { as: '小林', view: () => h('p', h(AnOngoingPlan, { ref: popup, onChange: change })) })
  const { call } = page.server.as('小林')
  const { data: plan_id } = await call('plan/Plan editPlan', { model: { id: -1, name: '海边' } })
  await call('plan/Ing edit', { plan_id: plan_id!, type: 1 })
  // The trip was begun past the page, by a call straight to the server, so the popup has to be
  // told to count anew.
  await popup.value!.getCount()
  expect(popup.value!.planCount).toBe(1)

  popup.value!.openPlanIng()
  await page.tap('结束行程')
  await page.until(() => page.text.includes('暂无进行中的计划'))
  expect(change).toHaveBeenCalledOnce()
  // The count may fall only after the page was told of the change, hence another wait instead of a
  // plain comparison.
  await page.until(() => popup.value!.planCount === 0)
})
