// @vitest-environment happy-dom
import type { DayStructure } from '@contract/records/plan'
import { blankPlan, blankValue, DEFAULT_PLACE_IMAGE, newDays, newItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { placeValue } from '@/components/item-forms/placeValue'
import { lookUpPicture } from '@/composables/findPicture'
import { storage } from '@/kit'
import { answerRequest } from '@/store/itemRequests'
import { startWith } from '@/utils/core/fun/testing'
import { createEditor } from './editor'
import { useItemFlow } from './useItemFlow'

it('a place that is added before its picture was found gets it later', async () => {
  await startWith('/', { 'tools/Dowimg/getFileImage': { code: 1, msg: '', data: { status: 'cache', url: '/store/lake.jpg' } } })
  storage.set('token', 'mine')
  const editor = createEditor()
  editor.open({ ...blankPlan(), id: 1, plan_json: { list: newDays(1), map: {} } })
  const { add, toAdd } = useItemFlow(editor)
  const [lake, hill] = [30, 31].map(lat => ({ title: '湖', address: '', province: '', city: '', district: '', location: { lat, lng: 120 } }))

  void lookUpPicture(lake!)
  add(toAdd(), placeValue(hill!))
  add(toAdd(), placeValue(lake!))
  const pictures = () => editor.days.value[0]!.componentList.map(({ value }) => value.type === 'location' && value.img)
  expect(pictures()).toEqual([DEFAULT_PLACE_IMAGE, DEFAULT_PLACE_IMAGE])
  await expect.poll(pictures).toEqual([DEFAULT_PLACE_IMAGE, '/store/lake.jpg'])
})

it('an item that comes back finds its place, whatever has happened below it meanwhile', () => {
  const editor = createEditor()
  const text = (value: string) => ({ ...blankValue('text'), value })
  const [first, second] = newDays(2)
  const [lake, hill] = [text('湖'), text('山')].map(newItem)
  editor.open({ ...blankPlan(), id: 1, plan_json: { list: [{ ...first!, componentList: [lake!, hill!] }, second!], map: {} } })
  const { latest, toAdd, toChange, apply } = useItemFlow(editor)
  const [change, below] = [toChange({ item: lake!.temp_id })!, toAdd({ day: first!.temp_id, parent: hill!.temp_id })]
  // Somebody else removes the lake, and puts the hill on the second day.
  editor.edit(([one, two]) => [{ ...one!, componentList: [] }, { ...two!, componentList: [hill!] }])
  expect([apply(change, [{ value: text('湖边') }]), apply(below, [{ value: text('茶馆') }])]).toEqual([true, true])
  // What the page brings into view.
  expect(latest.value).toEqual({ item: hill!.temp_id, inner: editor.days.value[1]!.componentList[0]!.link[0]!.temp_id })
  editor.edit(([, two]) => [two!])
  apply(change, [{ value: text('晚上') }])
  expect(editor.days.value).toMatchObject([{ componentList: [{ value: { value: '山' }, link: [{ value: { value: '茶馆' } }] }, { value: { value: '晚上' } }] }])
})

it.each([['another day', 1, '第1天'], ['no day', 0, '第1天']])('what was made for a day that a friend has deleted goes to the shown one, and its maker is told: %s is left', async (_, left, told) => {
  const editor = createEditor()
  const [day, other] = newDays(2)
  const plan = (...list: DayStructure[]) => ({ ...blankPlan(), id: 1, plan_json: { list, map: {} } })
  editor.open(plan(day!, other!))
  const { toAdd } = useItemFlow(editor)
  answerRequest(toAdd({ day: day!.temp_id }), [{ value: { ...blankValue('text'), value: '湖' } }])

  // After a reload, the plan is as his friend has left it.
  const again = createEditor()
  again.open(plan(...[other!].slice(0, left)))
  useItemFlow(again).takeResults()
  expect(again.days.value).toMatchObject([{ componentList: [{ value: { value: '湖' } }] }])
  await expect.poll(() => document.body.textContent).toContain(`已添加到${told}`)
})

it('what is added to a plan without days begins its first one', () => {
  const editor = createEditor()
  editor.open({ ...blankPlan(), id: 1, start_time: 86400, plan_json: { list: [], map: {} } })
  const { add, toAdd } = useItemFlow(editor)
  add(toAdd(), { ...blankValue('text'), value: '湖' })
  expect(editor.days.value).toMatchObject([{ date: 86400, componentList: [{ value: { value: '湖' } }] }])
})

it('a sheet whose code came late begins with what a friend has written meanwhile', () => {
  const editor = createEditor()
  const text = (value: string) => ({ ...blankValue('text'), value })
  const [day] = newDays(1)
  const lake = newItem(text('湖'))
  const plan = (value: string) => ({ ...blankPlan(), id: 1, plan_json: { list: [{ ...day!, componentList: [{ ...lake, value: text(value) }] }], map: {} } })
  editor.open(plan('湖'))
  const { toChange, valueNow } = useItemFlow(editor)
  const request = toChange({ item: lake.temp_id })!
  editor.follow(plan('湖边'))
  expect(valueNow(request)).toMatchObject({ value: '湖边' })
})
