// @vitest-environment happy-dom
import type { Notice } from '@contract/records/notice'
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { back } from '@/kit'
import { tell } from '../../../server/data/people/notices'
import { createPlan, removePlan } from '../../../server/data/plans/plans'
import { freshServer } from '../../../server/testing'
import { pathOf } from './components/notices/notices'

// Fills a server with likes, a follow and a message of the app, then reads them on the notices
// page and follows one to its plan. The table at the end checks on its own, without server or
// page, where a notice leads.
it('shows what others did, and what the app says; a deleted plan takes its notices along', async () => {
  const server = await freshServer()
  const idOf = async (who: string) => (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
  const lin = await idOf('林')
  const [lake, hill] = [await createPlan(server.db, lin, { name: '湖边', show_status: 'all' }), await createPlan(server.db, lin, { name: '山里', show_status: 'all' })]
  // Both plans are liked, so the missing 山里 below is due to its removal and not to a like that
  // never was.
  for (const plan_id of [lake, hill])
    await server.as('梅').call('plan/Like edit', { plan_id, type: 1 })
  await server.as('梅').call('friend/Follow editFollow', { to_user_id: lin, type: 1 })
  await tell(server.db, { to: lin, group: 'other', title: '获得勋章', note: '第一次出发', path: `/pages/public/userPage?id=${lin}` })
  await removePlan(server.db, lin, hill)

  const page = await mountPage('/pages/public/message', { server, as: '林' })
  await page.until(() => page.text.includes('获得勋章'))
  for (const text of ['赞了你的计划', '湖边', '追踪了你', '第一次出发'])
    expect(page.text).toContain(text)
  expect(page.text).not.toContain('山里')
  // Showing the list has marked its notices as read.
  expect((await server.as('林').call('notify/Log getNotMsg', {})).data).toBe(0)
  await page.tap('赞了你的计划')
  await page.until(() => page.path === `/pages/travels/info?id=${lake}`)
  // Arrives while the list is covered by the plan, so the list must load again when the user comes
  // back to it.
  await tell(server.db, { to: lin, group: 'other', title: '新的勋章', note: '', path: '' })
  await back()
  await page.until(() => page.text.includes('新的勋章'))
})

// Apart from other and follow_you, the ids in data_json decide and not the group: a comment on a
// comment still opens the post. An empty path counts as none.
it.each<[string, Partial<Notice>, string | undefined]>([
  ['a post', { group: 'comment_square_comment', data_json: { square_id: 4 } }, '/pages/square/info?id=4'],
  ['a feedback entry', { group: 'like_feedback', data_json: { feedback_id: 5 } }, '/pages/feedback/info?id=5'],
  ['a follower', { group: 'follow_you', userInfo: { id: 6 } as Notice['userInfo'] }, '/pages/public/userPage?id=6'],
  ['nothing', { group: 'other', path: '' }, undefined],
])('a notice leads to %s', (_, notice, path) => {
  expect(pathOf({ data_json: {}, path: '', ...notice } as Notice)).toBe(path)
})
