import type { FieldsOf, ReplyOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
const lins = { id: 0, plan: 0, group: 0, materials: 0 }

async function dataOf<Name extends CallName>(name: Name, fields: FieldsOf<Calls[Name]>) {
  const reply = await server.as('lin').call(name, fields) as ReplyOf<Calls[CallName]>
  expect(reply, name).toMatchObject({ code: 1 })
  return reply.data
}

/** Everything of Lin's that somebody else could have touched. */
async function everything() {
  return [
    await dataOf('user/Info getUserIndexInfoSelf', {}),
    await dataOf('plan/Plan getData', { plan_id: lins.plan }),
    await dataOf('plan/Friend getPlanUserList', { plan_id: lins.plan }),
    await dataOf('plan/Cache getInventory', { plan_id: lins.plan }),
    await dataOf('plan/Group getList', { page: 1 }),
    await dataOf('plan/material/Group getList', { page: 1 }),
    await dataOf('plan/View getLog', { page: 1 }),
    await dataOf('friend/Friend getMyFriendList', { page: 1 }),
  ]
}

beforeAll(async () => {
  server = await freshServer()
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '断桥' })]
  lins.id = (await dataOf('user/Info getUserIndexInfoSelf', {}) as { id: number }).id
  lins.plan = await dataOf('plan/Plan editPlan', { model: { id: -1, name: '秘密', show_status: 'self', plan_json: { list: [day!], map: {} } } }) as number
  lins.group = await dataOf('plan/Group editData', { model: { id: -1, name: '江南' } }) as number
  lins.materials = await dataOf('plan/material/Group addData', { name: '素材' }) as number
  await dataOf('plan/Group editPlanGroup', { plan_id: lins.plan, group_id: lins.group })
})

function attempt<Name extends CallName>(name: Name, fields: () => FieldsOf<Calls[Name]>) {
  return { name, run: (who?: string) => server.as(who).call(name, fields()) }
}

it.each([
  attempt('plan/Plan getData', () => ({ plan_id: lins.plan })),
  attempt('plan/Plan editPlan', () => ({ model: { id: lins.plan, name: '我的' } })),
  attempt('plan/Plan editImage', () => ({ plan_id: lins.plan, image: '/pictures/place/1.svg' })),
  attempt('plan/Plan copyPlan', () => ({ plan_id: lins.plan })),
  attempt('plan/Plan removePlan', () => ({ plan_id: lins.plan })),
  attempt('plan/Plan editTop', () => ({ id: lins.plan, mode: 1 })),
  attempt('plan/Plan setPlanFinish', () => ({ plan_id: lins.plan, mode: 1 })),
  attempt('plan/Like edit', () => ({ plan_id: lins.plan, type: 1 })),
  attempt('plan/Collect edit', () => ({ plan_id: lins.plan, type: 1 })),
  attempt('plan/Edit editData', () => ({ plan_id: lins.plan })),
  attempt('plan/Friend getPlanUserList', () => ({ plan_id: lins.plan })),
  attempt('plan/Friend addFriend', () => ({ plan_id: lins.plan, add_user_id: lins.id })),
  attempt('plan/Friend removeUser', () => ({ plan_id: lins.plan, add_user_id: lins.id })),
  attempt('plan/Friend addShareLog', () => ({ plan_id: lins.plan, share_group: 'all' })),
  attempt('plan/Group editData', () => ({ model: { id: lins.group, name: '我的' } })),
  attempt('plan/Group removeData', () => ({ id: lins.group })),
  attempt('plan/Group editPlanGroup', () => ({ plan_id: lins.plan, group_id: 0 })),
])('$name is closed to others', async ({ run }) => {
  const before = await everything()
  for (const who of ['mei', undefined]) {
    const reply = await run(who)
    if (reply.code === 1)
      expect([false, []], who).toContainEqual(reply.data)
  }
  expect(await everything()).toEqual(before)
})

it('tells nobody another user\'s number', async () => {
  await server.db.execute(`update users set mobile = '13800138000' where id = ${lins.id}`)
  for (const reply of [await server.as('mei').call('user/Info getUserIndexInfo', { get_id: lins.id }), await server.as('mei').call('user/Common searchUser', { search: 'lin' })])
    expect(JSON.stringify(reply)).not.toContain('13800138000')
})
