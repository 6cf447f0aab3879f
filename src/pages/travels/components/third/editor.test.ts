import { blankPlan, newDays } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { createEditor } from './editor'

it.each([
  ['his own dates keeps his start', 5, 5],
  ['the friend\'s dates takes his start too', 8, 8],
])('who goes on with %s', (_, first, start) => {
  const planFrom = (start_time: number) => ({ ...blankPlan(), id: 7, start_time, plan_json: { list: newDays(2, start_time), map: {} } })
  const editor = createEditor()
  editor.open(planFrom(1))
  editor.changeHead({ start_time: 5, name: '湖边' })
  editor.edit(() => newDays(2, 5))
  editor.goOnFrom(planFrom(8), { days: newDays(2, first), note: '' })
  expect(editor.head.value).toMatchObject({ start_time: start, name: '湖边' })
})

it.each([
  ['has arrived', '海边', '湖边'],
  ['was replaced by a friend\'s', '山里', '山里'],
])('a name that was sent without an answer, and taken back, %s', (_, stored, name) => {
  const plan = { ...blankPlan(), id: 7, name: '湖边' }
  const editor = createEditor()
  editor.open(plan)
  editor.sent.value = { head: { name: '海边' } }
  editor.followHead({ ...plan, name: stored })
  expect([editor.head.value.name, editor.unsaved.value]).toEqual([name, name !== stored])
})
