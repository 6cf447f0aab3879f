import { expect, it } from 'vitest'
import { freshServer } from '../testing'

it('gives a medal once, with its experience, and tells of it until it was seen', async () => {
  const server = await freshServer()
  const lin = server.as('lin')
  const self = async () => (await lin.call('user/Info getUserIndexInfoSelf', {})).data!
  const ids = []
  for (const name of ['一', '二', '三'])
    ids.push((await lin.call('plan/Plan editPlan', { model: { id: -1, name, plan_json: { list: [], map: {} } } })).data!)
  const { medal_count, level_info: { exp } } = await self()
  expect(medal_count).toBe(0)

  const counts = await Promise.all([lin.call('medal/User getNotSeeCount', {}), lin.call('medal/User getNotSeeCount', {})])
  expect(counts.map(({ data }) => data)).toEqual([1, 1])
  expect((await lin.call('medal/User getNotSeeList', {})).data).toMatchObject([{ name: '计划达人' }])
  expect(await self()).toMatchObject({ medal_count: 1, level_info: { exp: exp + 30 } })

  await lin.call('medal/User setSee', {})
  for (const plan_id of ids)
    await lin.call('plan/Plan removePlan', { plan_id })
  expect((await lin.call('medal/User getNotSeeCount', {})).data).toBe(0)
  expect((await lin.call('user/Common getUserMedal', { user_id: (await self()).id })).data!.medal_list).toMatchObject([{ name: '计划达人' }])
})

it('lets a suggestion be changed while it waits', async () => {
  const lin = (await freshServer()).as('lin')
  const model = { id: '' as const, name: '追雾人', note: '看过三次雾', kyes: '雾', images: ['/static/images/logo.svg'] }
  const { data: id } = await lin.call('medal/Suggest editData', { model, key: 'a new medal' })
  await lin.call('medal/Suggest editData', { model, key: 'a new medal' })
  await lin.call('medal/Suggest editData', { model: { ...model, id: id!, name: '等雾人' } })
  expect((await lin.call('medal/Suggest getList', { page: 1, search: '' })).data).toEqual([{ ...model, id, name: '等雾人', is_accept: 0 }])
})
