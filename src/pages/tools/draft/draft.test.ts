// @vitest-environment happy-dom
import { blankPlan, blankValue, newDays, newItem, newSubItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { createEditor } from '@/pages/travels/components/third/editor'
import { useItemEditors } from '@/pages/travels/components/third/useItemEditors'
import { useItemFlow } from '@/pages/travels/components/third/useItemFlow'
import { freshServer } from '../../../../server/testing'

it.each([
  ['self', undefined, 1],
  ['all', '一起放入', 1],
  ['all', '不放票根图', 0],
] as const)('of a kept journey, the tickets in a plan for %s, after %s', async (show_status, answer, length) => {
  const server = await freshServer()
  const ride = { ...blankValue('traffic'), images: ['/static/images/logo.svg'] }
  const item = { ...newItem({ ...blankValue('location'), name: '断桥' }), link: [newSubItem(ride)] }
  await server.as('lin').call('plan/material/Oneself addData', { group_id: 0, components_type: 'location', components_json: item })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  const editor = createEditor()
  editor.open({ ...blankPlan(), id: 1, show_status, plan_json: { list: newDays(1), map: {} } })
  const flow = useItemFlow(editor)
  useItemEditors(editor, flow).add({ type: 'material' })
  await page.tap('我的素材')
  await page.tap('默认')
  await page.tap('加入')
  if (answer)
    await page.tap(answer)
  await page.until(() => page.dialogs.includes('添加成功'))
  flow.takeResults()
  expect(editor.days.value[0]!.componentList).toMatchObject([{ value: { name: '断桥' }, link: [{ value: { images: { length } } }] }])
  page.unmount()
})
