import { expect, it } from 'vitest'
import { freshServer } from '../../testing'

it('a material is whole, whatever another editor has stored', async () => {
  const lin = (await freshServer()).as('lin')
  const stored = { type: 'traffic', value: { type: 'traffic', list: null, startData: null } } as never
  await lin.call('plan/material/Oneself addData', { group_id: 0, components_type: 'traffic', components_json: stored })
  const { data } = await lin.call('plan/material/Oneself getList', { page: 1, group_id: 0 })
  expect(data?.[0]?.components_json).toMatchObject({ link: [], value: { list: [], startData: {} } })
})
