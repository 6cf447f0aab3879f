// @vitest-environment happy-dom
import { newDays } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { whenBothChanged } from './whenBothChanged'

it('what is written until the part that merges has come goes on, too', async () => {
  const base = newDays(1)
  const theirs = { days: [...base, ...newDays(1)], note: '' }
  let mine = { days: base, note: '' }
  const merging = whenBothChanged(() => [{ base, baseNote: '' }, mine, theirs])
  mine = { days: [...base, ...newDays(1)], note: '湖边' }
  expect(await merging).toMatchObject({ days: { length: 3 }, note: '湖边' })
})
