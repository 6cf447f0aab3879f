/*
 * Checks which side wins in a plan's head when a stored plan comes in by `goOnFrom` or
 * `followHead`. Each test opens a plan, hands in a stored one, and compares the fields that the
 * editor holds afterwards.
 */
import { blankPlan, newDays } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { createEditor } from './editor'

// Merged days that begin at 5, as the own ones do, keep the own start of 5; when they begin at 8,
// it gives way to the stored 8. The name stays the own one both times.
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
  ['has arrived', '海边', '湖边', true],
  ['may still arrive', '湖边', '湖边', true],
  ['was replaced by a friend\'s', '山里', '山里', false],
])('a name that was sent without an answer, and taken back, %s', (_, stored, name, isUnsaved) => {
  const plan = { ...blankPlan(), id: 7, name: '湖边' }
  const editor = createEditor()
  editor.open(plan)
  // A save of 海边 had no answer, and the name is 湖边 again. That counts as a change while 海边 is
  // stored or may still come, but not once 山里 has replaced it.
  editor.sent.value = { days: [], heads: [{ name: '海边' }] }
  const { head, unsaved, followHead, goOnFrom } = editor
  followHead({ ...plan, name: stored })
  expect([head.value.name, unsaved.value]).toEqual([name, isUnsaved])
  goOnFrom({ ...plan, name: stored }, { days: plan.plan_json.list, note: '' })
  expect([head.value.name, unsaved.value]).toEqual([name, isUnsaved])
})

it('a new plan that arrived without an answer follows what was chosen for it elsewhere since, but for what was chosen here', () => {
  const editor = createEditor()
  editor.open({ ...blankPlan(), name: '湖边' })
  editor.goOnFrom({ ...blankPlan(), id: 7, name: '海边', show_status: 'self' }, { days: [], note: '' })
  expect(editor.changedHead.value).toEqual({ name: '湖边' })
  expect(editor.head.value.show_status).toBe('self')
})
