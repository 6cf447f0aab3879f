// @vitest-environment happy-dom
import type * as kit from '@/kit'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { expect, it, vi } from 'vitest'
import { whenBothChanged } from './whenBothChanged'

/**
 * The mocked choose reads this variable at each call, so a test sets its own answer by assigning
 * it before the merge begins.
 */
let answer = async () => 0
vi.mock('@/kit', async original => ({ ...await original<typeof kit>(), choose: () => answer() }))

it('what is written until the part that merges has come goes on, too', async () => {
  const base = newDays(1)
  const theirs = { days: [...base, ...newDays(1)], note: '' }
  let mine = { days: base, note: '' }
  const merging = whenBothChanged(() => [{ base, baseNote: '' }, mine, theirs])
  // The merging part is still being imported here, so the versions are read only after this line.
  // One day from the base, one of theirs and this one make 3.
  mine = { days: [...base, ...newDays(1)], note: '湖边' }
  expect(await merging).toMatchObject({ days: { length: 3 }, note: '湖边' })
})

it.each([[0, '北山'], [1, '南山']])('what comes into the plan while somebody is asked for his choice stays (%i)', async (choice, name) => {
  const base = newDays(1)
  const named = (name: string) => ({ days: [{ ...base[0]!, name }], note: '' })
  const theirs = named('北山')
  let mine = named('南山')
  answer = async () => {
    // Such as a place whose picture was still being looked up.
    mine = { days: [...mine.days, ...newDays(1)], note: '湖边' }
    return choice
  }
  expect(await whenBothChanged(() => [{ base, baseNote: '' }, mine, theirs])).toMatchObject({ days: [{ name }, {}], note: '湖边' })
})

it('what was sent without an answer has arrived also where a friend has gone on from it: nobody is asked, and what was taken out since stays out', async () => {
  const base = newDays(1)
  // The position serves as temp_id, so the first item has the id 0 in all three versions, whatever
  // its text.
  const holding = (...texts: string[]) => ({ days: [{ ...base[0]!, componentList: texts.map((value, at) => ({ ...newItem({ ...blankValue('text'), value }), temp_id: `${at}` })) }], note: '' })
  // 夜市 was sent, but is gone from mine: it was taken out afterwards. Theirs still has it and
  // rewords 茶馆, so the result must hold the reworded item alone.
  const [{ days: sent }, mine, theirs] = [holding('茶馆', '夜市'), holding('茶馆'), holding('茶馆，周一休息', '夜市')]
  answer = vi.fn(async () => 1)
  expect(await whenBothChanged(() => [{ base, baseNote: '', unanswered: [sent] }, mine, theirs])).toEqual(holding('茶馆，周一休息'))
  expect(answer).not.toHaveBeenCalled()
})
