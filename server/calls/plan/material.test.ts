/*
 * Tests how materials, private or shared in a plan, survive bad input, simultaneous edits and
 * repeated sending. Two fields carry most of it: from is the state an edit started from, which
 * lets the server tell what was changed, and key marks a call as another attempt at an earlier
 * one. Each test makes its own server, so none depends on another.
 */
import { blankValue, newItem, newSubItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { addMember } from '../../data/plans/members'
import { freshServer } from '../../testing'

it('a material is whole, whatever another editor has stored', async () => {
  const lin = (await freshServer()).as('lin')
  // The cast gets past the types: link is missing and two fields are null, which must come back as
  // [], [] and {}.
  const stored = { type: 'traffic', value: { type: 'traffic', list: null, startData: null } } as never
  await lin.call('plan/material/Oneself addData', { group_id: 0, components_type: 'traffic', components_json: stored })
  const { data } = await lin.call('plan/material/Oneself getList', { page: 1, group_id: 0 })
  expect(data?.[0]?.components_json).toMatchObject({ link: [], value: { list: [], startData: {} } })
})

it('what two members change of a shared material comes together', async () => {
  const server = await freshServer()
  const [lin, mei] = [server.as('lin'), server.as('mei')]
  const plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边' } })).data!
  await addMember(server.db, plan_id, (await mei.call('user/Info getUserIndexInfoSelf', {})).data!.id)
  const text = (value: string) => ({ ...blankValue('text'), value })
  const id = (await lin.call('plan/material/Cache addData', { plan_id, components_type: 'text', components_json: { ...newItem(text('茶馆')), temp_id: '', link: [newSubItem(text('早上'))] } })).data!
  const stored = async () => (await lin.call('plan/material/Cache getList', { plan_id })).data![0]!.components_json
  // Both members edit from this same state, so each sends the other's field as it was before.
  const from = await stored()
  await mei.call('plan/material/Cache editData', { plan_id, id, from, components_json: { ...from, link: [...from.link, newSubItem(text('晚上'))] } })
  // Lin's version lacks the evening entry, but so does its from, so this isn't taken as a removal
  // and mei's addition stays.
  await lin.call('plan/material/Cache editData', { plan_id, id, from, components_json: { ...from, value: text('酒馆') } as typeof from })
  const now = await stored()
  expect(now).toMatchObject({ value: { value: '酒馆' }, link: [{ value: { value: '早上' } }, { value: { value: '晚上' } }] })
  // Three values meet in one field: '茶馆' in from, '酒馆' stored and '书店' wanted. Neither side can
  // win, so the stored version is returned and nothing is written.
  const clash = () => mei.call('plan/material/Cache editData', { plan_id, id, from, components_json: { ...from, value: text('书店') } as typeof from })
  expect(await clash()).toMatchObject({ code: 6, data: now })
  expect(await stored()).toEqual(now)

  // What he is shown of the other's hides plans that are closed to him, as the list does.
  await lin.call('plan/Plan editPlan', { model: { id: -1, name: '外婆家', show_status: 'self' } })
  const [card] = (await lin.call('plan/Plan getMyList', { search: '外婆家' })).data!
  await lin.call('plan/material/Cache editData', { plan_id, id, from: now, components_json: { ...now, link: [...now.link, newSubItem({ type: 'plan', value: card! })] } })
  expect(JSON.stringify(await stored())).toContain('外婆家')
  expect(await clash()).toMatchObject({ code: 6, data: { link: [{}, {}, { value: { value: { name: '该计划未公开' } } }] } })
  // Mei sends back the masked card as part of from. The server has to recognise it as the stored
  // one, or removing the third link would look like a clash.
  const seen = (await mei.call('plan/material/Cache getList', { plan_id })).data![0]!.components_json
  expect(await mei.call('plan/material/Cache editData', { plan_id, id, from: seen, components_json: { ...seen, link: seen.link.slice(0, 2) } })).toMatchObject({ code: 1 })
  expect((await stored()).link).toHaveLength(2)
})

it('whoever changes a material again after a lost answer isn\'t asked about his own words, and what he has taken out stays out', async () => {
  const mei = (await freshServer()).as('mei')
  const list = async () => (await mei.call('plan/material/Oneself getList', { group_id: 0 })).data!
  const checklist = (title: string, ...names: string[]) => ({ ...blankValue('inventory'), title, list: names.map(name => ({ name, isOk: false })) })
  const id = (await mei.call('plan/material/Oneself addData', { group_id: 0, components_type: 'inventory', components_json: newItem(checklist('带上', '雨伞')) })).data!
  const from = (await list()).find(material => material.id === id)!.components_json
  // Both attempts send the same from, as a client would that doesn't know its first change
  // arrived.
  const change = (value: ReturnType<typeof checklist>) => mei.call('plan/material/Oneself editData', { id, group_id: 0, from, components_json: { ...from, value } as typeof from, key: 'its-answer-was-lost' })
  expect(await change(checklist('海边带上', '雨伞', '泳衣'))).toMatchObject({ code: 1 })
  // Without the key the two titles would clash, and '泳衣', missing from from, would look like
  // somebody else's addition. The key shows both to be his own, so the later list replaces the
  // earlier.
  expect(await change(checklist('山里带上', '雨伞'))).toMatchObject({ code: 1 })
  expect((await list()).find(material => material.id === id)).toMatchObject({ components_json: { value: { title: '山里带上', list: [{ name: '雨伞' }] } } })
})

it('a material that was deleted after its answer was lost isn\'t said to be there when it is sent again, and comes back with other words', async () => {
  const lin = (await freshServer()).as('lin')
  const send = (value: string) => lin.call('plan/material/Oneself addData', { group_id: 0, components_type: 'text', components_json: { ...newItem({ ...blankValue('text'), value }), temp_id: '' }, key: 'its-answer-was-lost' })
  await lin.call('plan/material/Oneself removeData', { id: (await send('茶馆')).data! })
  // The array awaits in order: the same words under the used key are refused with 0, then changed
  // words under that key make a new material.
  expect([await send('茶馆'), await send('酒馆')].map(({ code }) => code)).toEqual([0, 1])
  expect((await lin.call('plan/material/Oneself getList', { group_id: 0 })).data).toMatchObject([{ components_json: { value: { value: '酒馆' } } }])
})

it('what a friend has put on a shared list stays when its writer, who got no answer, sends it again with more', async () => {
  const server = await freshServer()
  const [lin, mei] = [server.as('lin'), server.as('mei')]
  const plan_id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边' } })).data!
  await addMember(server.db, plan_id, (await mei.call('user/Info getUserIndexInfoSelf', {})).data!.id)
  const checklist = (...names: string[]) => newItem({ ...blankValue('inventory'), list: names.map(name => ({ name, isOk: false })) })
  const share = (...names: string[]) => lin.call('plan/material/Cache addData', { plan_id, components_type: 'inventory', components_json: checklist(...names), key: 'its-answer-was-lost' })
  const id = (await share('雨伞')).data!
  await mei.call('plan/material/Cache editData', { plan_id, id, components_json: checklist('雨伞', '泳衣') })
  // Mei has changed the first list meanwhile, so this attempt becomes a second list instead of
  // overwriting '泳衣'. The third attempt then extends that second list, which is why two remain and
  // not three.
  await share('雨伞', '帽子')
  await share('雨伞', '帽子', '拖鞋')
  const lists = (await mei.call('plan/material/Cache getList', { plan_id })).data!.map(({ components_json: { value } }) => value.type === 'inventory' && value.list.map(({ name }) => name))
  expect(lists).toEqual([['雨伞', '帽子', '拖鞋'], ['雨伞', '泳衣']])
})
