// @vitest-environment happy-dom
import { blankPlan, newDays } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { createEditor } from '@/pages/travels/components/third/editor'
import { useItemEditors } from '@/pages/travels/components/third/useItemEditors'
import { useItemFlow } from '@/pages/travels/components/third/useItemFlow'
import { diaryPosts } from '../../../server/data/schema/diary'
import { freshServer } from '../../../server/testing'

// Just the first row widens the circle of readers: the plan is open to all, the diary to in_user.
// With both at all nothing gets wider, and a plan for self shows the diary to nobody new.
it.each([
  ['all', 'in_user', true],
  ['all', 'all', false],
  ['self', 'in_user', false],
] as const)('of a diary in a plan for %s, which is itself for %s, it is asked whether more people may read it: %s', async (show_status, comment_show_auth, isAsked) => {
  const server = await freshServer()
  const { call } = server.as('lin')
  const { data: planId } = await call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status, comment_show_auth } })
  const { data: user } = await call('user/Info getUserIndexInfoSelf', {})
  await server.db.insert(diaryPosts).values({ planId: planId!, userId: user!.id, title: '妈妈哭了', addressName: '断桥', address: '断桥', latitude: 30.26, longitude: 120.15 })
  const page = await mountPage('/pages/index/test', { server, as: 'lin' })
  const editor = createEditor()
  // The editor gets the same two settings as the stored plan, and one empty day to receive the
  // diary.
  editor.open({ ...blankPlan(), id: planId!, show_status, comment_show_auth, plan_json: { list: newDays(1), map: {} } })
  const flow = useItemFlow(editor)
  useItemEditors(editor, flow).add({ type: 'travelsAdd' })
  await page.tap('加入')
  await page.tap('确认添加1')
  // In the other cases nothing answers a question, so one that came up unexpectedly would keep the
  // page from closing and fail the wait below.
  if (isAsked)
    await page.tap('仍然加入')
  await page.until(() => page.path.includes('index/test'))
  // Hands what was chosen on the page to the editor, so it has to come before the look at the
  // day's items.
  flow.takeResults()
  expect(editor.days.value[0]!.componentList).toMatchObject([{ value: { note: '妈妈哭了' } }])
  page.unmount()
})
