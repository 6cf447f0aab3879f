// @vitest-environment happy-dom
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { tellBoth } from './askWhich'

it('whoever chooses between two versions of a plan reads the words that only one has, and nothing that is the app\'s own', () => {
  const [day] = newDays(1)
  const place = newItem({ ...blankValue('location'), name: '灵隐寺', data: { name: '灵隐寺' }, note: '带伞' })
  const text = newItem({ ...blankValue('text'), value: '早去' })
  // The bare day has no words of its own, so its side gives no line. 灵隐寺 stands in two fields but
  // is told once, as texts are gathered in a set.
  expect(tellBoth([{ ...day, componentList: [place, text] }], [day!])).toEqual(['我写的：灵隐寺，带伞，景点，早去'])
})
