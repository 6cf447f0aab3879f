/*
 * Checks the list of recommended plans, the page of a single one, and the status that an author
 * gets from the age of his pick.
 */
import type { TestServer } from '../../testing'
import { beforeAll, expect, it } from 'vitest'
import { planPicks } from '../../data/schema/plan'
import { freshServer } from '../../testing'

let server: TestServer

async function pick(who: string, name: string, daysAgo: number, show_status: 'all' | 'self' = 'all') {
  const planId = (await server.as(who).call('plan/Plan editPlan', { model: { id: -1, name, show_status } })).data!
  // The pick is written straight into the table, with its date moved back: 2 days are 172,800,000
  // milliseconds.
  const [row] = await server.db.insert(planPicks).values({ planId, note: `${name}写得好`, at: new Date(Date.now() - daysAgo * 86_400_000) }).returning()
  return row!
}

beforeAll(async () => {
  server = await freshServer()
})

it('lists what everybody may read, the latest first, and ends', async () => {
  for (const [name, age] of [['江南', 9], ['塞北', 2]] as const)
    await pick('lin', name, age)
  // This one is the latest of the three, so it would stand first if private plans were listed.
  const hidden = await pick('mo', '只给自己', 1, 'self')
  const { data } = await server.call('plan/Recommend getList', { page: 1 })
  expect(data!.map(({ note, planInfo }) => [planInfo.name, planInfo.userInfo.nickname, note])).toEqual([['塞北', 'lin', '塞北写得好'], ['江南', 'lin', '江南写得好']])
  expect((await server.call('plan/Recommend getList', { page: 2 })).data).toEqual([])

  const info = (id: number) => server.as('lin').call('plan/Recommend getInfo', { id, type: 'recommend' })
  expect(await info(data![0]!.id)).toMatchObject({ code: 1, data: { recommend_info: { note: '塞北写得好' }, plan_info: { name: '塞北' } } })
  expect(await info(hidden.id)).toEqual({ code: 0, msg: '该计划未公开' })
  // No pick has this number, as the hidden one was the last to be inserted.
  expect(await info(hidden.id + 1)).toMatchObject({ code: 0 })
})

it.each([['nobody chosen', undefined, 0], ['chosen now', 6, 1], ['chosen then', 8, 2]] as const)('%s: a reward waits for a week', async (who, daysAgo, status) => {
  if (daysAgo)
    await pick(who, '西行', daysAgo)
  // Without a pick the status is 0, after 6 days it is 1, and after 8 days, past the week, 2.
  expect((await server.as(who).call('event/Recommended checkUserIsFree', {})).data).toMatchObject({ status })
})
