import type { DayStructure } from '.'
import { expect, it } from 'vitest'
import { blankDay, blankValue, mergeDays, newItem } from '.'

/** Days by name, each with the items that stand in it: "a:x y | b". */
function daysOf(text: string, first = 0): DayStructure[] {
  return text.split('|').map(day => day.trim()).filter(Boolean).map((day, index) => {
    const [id, items = ''] = day.split(':')
    const componentList = items.split(' ').filter(Boolean).map(temp_id => ({ ...newItem({ ...blankValue('text'), value: temp_id }), temp_id }))
    return { ...blankDay(first ? first + index * 86400 : ''), temp_id: id!, componentList }
  })
}

const textOf = (days: DayStructure[]) => days.map(({ temp_id, componentList }) => [temp_id, componentList.map(({ value }) => 'value' in value ? value.value : '').join(' ')].filter(Boolean).join(':')).join(' | ')

const base = 'a:x | b:y | c:z'

it.each<[string, { mine: string, theirs: string, merged: string, clashes?: string[], instead?: string }]>([
  ['different days', { mine: 'a:x 1 | b:y | c:z', theirs: 'a:x | b:y | c:z 2', merged: 'a:x 1 | b:y | c:z 2' }],
  ['nothing but theirs', { mine: base, theirs: 'b:2', merged: 'b:2' }],
  ['the same on both sides', { mine: 'a:1 | b:y | c:z', theirs: 'a:1 | b:y | c:z', merged: 'a:1 | b:y | c:z' }],
  ['one day, each with a place', { mine: 'a:x 1 | b:y | c:z', theirs: 'a:x 2 | b:y | c:z', merged: 'a:x 1 2 | b:y | c:z' }],
  ['one day, with a place less and one more', { mine: 'a | b:y | c:z', theirs: 'a:x 2 | b:y | c:z', merged: 'a:2 | b:y | c:z' }],
  ['days added by both', { mine: 'a:x | n | b:y | c:z', theirs: 'a:x | b:y | c:z | m', merged: 'a:x | n | b:y | c:z | m' }],
  ['a first day added', { mine: 'n | a:x | b:y | c:z', theirs: 'a:x | b:y | c:2', merged: 'n | a:x | b:y | c:2' }],
  ['one removed here, another there', { mine: 'b:y | c:z', theirs: 'a:x | b:y', merged: 'b:y' }],
  ['one removed that the other side changed', { mine: 'a:x | b:y', theirs: 'a:x | b:y | c:2', merged: 'a:x | b:y', clashes: ['c'], instead: 'a:x | b:y | c:2' }],
  ['one changed that the other side removed', { mine: 'a:x | b:1 | c:z', theirs: 'a:x | c:z', merged: 'a:x | b:1 | c:z', clashes: ['b'], instead: 'a:x | c:z' }],
  ['another order here, other items there', { mine: 'c:z | a:x | b:y', theirs: 'a:x | b:y 2 | c:z', merged: 'c:z | a:x | b:y 2' }],
  ['another order there, other items here', { mine: 'a:x 1 | b:y | c:z', theirs: 'b:y | a:x | c:z | m', merged: 'b:y | a:x 1 | c:z | m' }],
])('two friends change %s', (_, { mine, theirs, merged, clashes = [], instead = merged }) => {
  const versions = [base, mine, theirs].map(text => daysOf(text)) as [DayStructure[], DayStructure[], DayStructure[]]
  const result = mergeDays(...versions)
  expect({ merged: textOf(result.days), clashes: result.clashes }).toEqual({ merged, clashes })
  expect(textOf(mergeDays(...versions, 'theirs').days)).toBe(instead)
})

it('who both change one item, or the name of a day, have to choose', () => {
  const say = (value: string) => daysOf(base).map((day, i) => i ? day : { ...day, componentList: [{ ...newItem({ ...blankValue('text'), value }), temp_id: 'x' }] })
  const call = (name: string) => daysOf(base).map((day, i) => i ? day : { ...day, name })
  for (const change of [say, call])
    expect(mergeDays(daysOf(base), change('一'), change('二')).clashes).toEqual(['a'])
  expect(mergeDays(daysOf(base), say('一'), call('二'))).toMatchObject({ clashes: [], days: [{ name: '二', componentList: [{ value: { value: '一' } }] }, {}, {}] })
})

it('who puts a day in order keeps what the other adds to it; two orders are a choice', () => {
  const merge = (...versions: string[]) => mergeDays(...versions.map(text => daysOf(text)) as [DayStructure[], DayStructure[], DayStructure[]])
  const [old, ordered, longer] = ['a:x y z', 'a:z x y', 'a:x 1 y z']
  expect([merge(old, ordered, longer), merge(old, longer, ordered)].map(({ days, clashes }) => [textOf(days), clashes])).toEqual([['a:z x 1 y', []], ['a:z x 1 y', []]])
  expect(merge(old, ordered, 'a:y x z').clashes).toEqual(['a'])
})

it('dates follow each other from the first day that one side has set', () => {
  const dates = (mine: DayStructure[], theirs: DayStructure[]) => mergeDays(daysOf(base, 86400), mine, theirs).days.map(({ date }) => date && date / 86400)
  expect(dates(daysOf(`${base} | n`, 86400), daysOf(`${base} | m`, 86400))).toEqual([1, 2, 3, 4, 5])
  expect(dates(daysOf(base, 5 * 86400), daysOf('a:x | b:y | c:2', 86400))).toEqual([5, 6, 7])
  expect(dates(daysOf(base, 86400), daysOf(base))).toEqual(['', '', ''])
})

it('a date that somebody has chosen for a day stays', () => {
  const chosen = daysOf(base, 86400).map((day, i) => i === 2 ? { ...day, date: 9 * 86400 } : day)
  const changed = (days: DayStructure[], at: number) => days.map((day, i) => i === at ? { ...day, name: '改' } : day)
  const dates = (...versions: [DayStructure[], DayStructure[], DayStructure[]]) => mergeDays(...versions).days.map(({ date }) => Number(date) / 86400)
  expect(dates(chosen, changed(chosen, 0), changed(chosen, 1))).toEqual([1, 2, 9])
  expect(dates(daysOf(base, 86400), chosen, changed(daysOf(base, 86400), 2))).toEqual([1, 2, 9])
})

it('an item that went to different days stands there twice, each with its own id', () => {
  const { days } = mergeDays(daysOf(base), daysOf('a | b:y x | c:z'), daysOf('a | b:y | c:z x'))
  expect(textOf(days)).toBe('a | b:y x | c:z x')
  expect(new Set(days.flatMap(day => day.componentList.map(({ temp_id }) => temp_id))).size).toBe(4)
})
