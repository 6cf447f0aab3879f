// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { it } from 'vitest'
import { h, ref } from 'vue'
import ToolTipBox from './tool-tip-box.vue'

/**
 * Hands back both the page, for taps and text, and the box, whose exposed methods the tests call
 * directly. The ref is filled only by mounting, so it is read after the await.
 */
async function open(type: 'collectPlan' | 'startPlan', as?: string) {
  const box = ref<InstanceType<typeof ToolTipBox>>()
  const page = await mountPage('/pages/index/test', { as, view: () => h('p', h(ToolTipBox, { ref: box, type })) })
  return { page, box: box.value! }
}

it('counts the trips under way, the new one included, and leads to them', async () => {
  const { page, box } = await open('startPlan', '小林')
  const { call } = page.server.as('小林')
  for (const name of ['海边', '古镇']) {
    const { data: plan_id } = await call('plan/Plan editPlan', { model: { id: -1, name } })
    await call('plan/Ing edit', { plan_id: plan_id!, type: 1 })
  }
  // Asked only after both plans are under way, so the count must be 2.
  await box.getIngList()
  await page.until(() => page.text.includes('正在进行的计划:2篇'))
  await page.tap('点击查看')
  await page.until(() => page.path === '/pages/index/travels')
})

it('is shown and hidden by its page', async () => {
  const { page, box } = await open('collectPlan')
  box.controlShow(true)
  await page.until(() => page.text.includes('已添加到“我收藏的计划”'))
  // Set on the exposed property this time, so closing has to work without `controlShow`.
  box.isShow = false
  await page.until(() => !page.text.includes('已添加到'))
})
