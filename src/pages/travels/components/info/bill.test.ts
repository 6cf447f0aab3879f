// @vitest-environment happy-dom
import type { PlanDetail } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { defineComponent, h, onMounted, ref } from 'vue'
import { freshServer } from '../../../../../server/testing'
import InfoBill from './bill.vue'

it('shows members the book, and others the way to a copy', async () => {
  const server = await freshServer()
  const plan_id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边' } })).data!
  // 40 spent out of the budget of 100 set next is what makes the 60.0 left over that the member's
  // page must show.
  await server.as('lin').call('plan/bill/Log editData', { model: { id: -1, plan_id, price: 40, pay_time: 1_790_000_000, group_icon: 'vuesax-linear-bed', group_name: '住宿' } })
  await server.as('lin').call('plan/bill/Config setBudgetPrice', { plan_id, price: 100 })
  const pageData = (await server.as('lin').call('plan/Plan getData', { plan_id })).data as PlanDetail
  const onCopyPlan = vi.fn()
  // The pane is mounted by itself, without the page around it, so this wrapper has to call
  // loadShow through the ref, which is filled only once the pane is mounted.
  const viewer = (userInPlan: boolean) => defineComponent(() => {
    const pane = ref<InstanceType<typeof InfoBill>>()
    onMounted(() => pane.value?.loadShow())
    return () => h(InfoBill, { ref: pane, pageData, userInPlan, sharingMode: true, onCopyPlan })
  })

  const page = await mountPage('/pages/travels/info', { server, as: 'lin', view: viewer(true) })
  onTestFinished(page.unmount)
  // Both figures are awaited together, because they depend on replies that come after mounting.
  await page.until(() => page.text.includes('剩余:60.0') && page.text.includes('+40.0'))
  expect(page.text).toContain('正在共享位置')

  // The stranger gets the same pageData, read as lin; userInPlan and the account are what differ.
  const outside = await mountPage('/pages/travels/info', { server, as: 'stranger', view: viewer(false) })
  onTestFinished(outside.unmount)
  await outside.tap('复制计划')
  expect(onCopyPlan).toHaveBeenCalledOnce()
})
