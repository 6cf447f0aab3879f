/*
 * Runs the editing steps on small plans written as text and reads the results back as text. The
 * first table also reads the given days again afterwards, since a step must not write into them;
 * the second wants the very same object back where nothing changes. The tests behind these look at
 * what the text can't show: which objects are kept, whether a copy has ids of its own, and how
 * dates follow when days are ordered, removed or arranged.
 */
import type { DayStructure, PlanItemRecord } from '.'
import { describe, expect, it } from 'vitest'
import { arrangeDays, blankDay, blankValue, chainDates, changeDay, changeValue, duplicateItem, insertItems, moveToDay, newItem, newSubItem, orderDays, orderItems, promoteItem, removeDay, removeItem, shiftItem } from '.'

/** Places hold their linked items in brackets, groups their entries: "A(x y) B | C". */
function daysOf(text: string): DayStructure[] {
  // The pattern takes a word as id and, if brackets follow at once, what is in them: "A(x y) B"
  // gives A with "x y" and B with undefined. Days are named by position, and nothing behind a bar
  // makes a day without items.
  return text.split('|').map((day, index) => ({
    ...blankDay(),
    temp_id: `day${index + 1}`,
    componentList: [...day.matchAll(/(\w+)(?:\((.*?)\))?/g)].map(([, id, inner]) => itemOf(id!, inner)),
  }))
}

function itemOf(id: string, inner = ''): PlanItemRecord {
  // Splitting an empty text gives one empty string, which without the filter would become an inner
  // item with an empty id.
  const list = inner.split(' ').filter(Boolean).map(temp_id => ({ ...newSubItem(blankValue('text')), temp_id }))
  // A leading G makes a group, whose entries stand in its value; others become places, whose inner
  // items stand in their links.
  return id.startsWith('G')
    ? { ...newItem({ ...blankValue('type'), list }), temp_id: id }
    : { ...newItem(blankValue('location')), link: list, temp_id: id }
}

function textOf(days: readonly DayStructure[]) {
  return days.map(day => day.componentList.map((item) => {
    const inner = item.type === 'type' ? item.value.list : item.link
    return inner.length ? `${item.temp_id}(${inner.map(({ temp_id }) => temp_id).join(' ')})` : item.temp_id
  }).join(' ')).join('|')
}

const plan = 'A(x y) B G(u v)|C'
const fresh = [itemOf('N'), itemOf('M')]

// B isn't in day2, so what should go before it there goes to the end. The linked w is a text,
// which a group can't draw, and is dropped. With the order G, A these two swap places and B stays;
// if a repeated G counted twice, it would fill both places and A would be lost.
it.each<[string, (days: DayStructure[]) => DayStructure[], string]>([
  ['new items at the end of a day', days => insertItems(days, { day: 'day1' }, fresh), 'A(x y) B G(u v) N M|C'],
  ['new items before another', days => insertItems(days, { day: 'day1', before: 'B' }, fresh), 'A(x y) N M B G(u v)|C'],
  ['new items before one that is gone', days => insertItems(days, { day: 'day2', before: 'B' }, fresh), 'A(x y) B G(u v)|C N M'],
  ['new items under a place', days => insertItems(days, { day: 'day1', parent: 'A', before: 'y' }, fresh), 'A(x N M y) B G(u v)|C'],
  ['new entries of a group', days => insertItems(days, { day: 'day1', parent: 'G' }, fresh), 'A(x y) B G(u v N M)|C'],
  ['a place with links under another', days => insertItems(days, { day: 'day1', parent: 'A', before: 'y' }, [itemOf('N', 'v w')]), 'A(x N v w y) B G(u v)|C'],
  ['a place in a group, which has no room for linked texts', days => insertItems(days, { day: 'day1', parent: 'G' }, [itemOf('N', 'w')]), 'A(x y) B G(u v N)|C'],
  ['one removed', days => removeItem(days, { item: 'B' }), 'A(x y) G(u v)|C'],
  ['an inner one removed', days => removeItem(days, { item: 'G', inner: 'u' }), 'A(x y) B G(v)|C'],
  ['one moved down', days => shiftItem(days, { item: 'A' }, 1), 'B A(x y) G(u v)|C'],
  ['one moved to the top', days => shiftItem(days, { item: 'G' }, -Infinity), 'G(u v) A(x y) B|C'],
  ['an inner one moved', days => shiftItem(days, { item: 'A', inner: 'y' }, -1), 'A(y x) B G(u v)|C'],
  ['an inner one promoted', days => promoteItem(days, { item: 'A', inner: 'x' }), 'A(y) x B G(u v)|C'],
  ['one moved to another day', days => moveToDay(days, 'A', 'day2'), 'B G(u v)|C A(x y)'],
  ['some in another order, the rest where they are', days => orderItems(days, 'day1', ['G', 'A']), 'G(u v) B A(x y)|C'],
  ['some in an order that names one of them twice', days => orderItems(days, 'day1', ['G', 'G', 'A']), 'G(u v) B A(x y)|C'],
  ['days in another order', days => orderDays(days, ['day2', 'day1']), 'C|A(x y) B G(u v)'],
  ['a day removed', days => removeDay(days, 'day1'), 'C'],
])('%s', (_, change, wanted) => {
  const days = daysOf(plan)
  expect(textOf(change(days))).toBe(wanted)
  expect(textOf(days)).toBe(plan)
})

// A move to a day that is gone has to stop before the item is taken out, or the item would be
// lost.
it.each<[string, (days: DayStructure[]) => DayStructure[]]>([
  ['moves what is at its end already', days => shiftItem(days, { item: 'A' }, -1)],
  ['changes an item that is gone', days => changeValue(days, { item: 'Z' }, blankValue('text'))],
  ['changes an inner item that is gone', days => changeValue(days, { item: 'A', inner: 'Z' }, blankValue('text'))],
  ['adds to a day that is gone', days => insertItems(days, { day: 'day9' }, fresh)],
  ['moves to a day that is gone', days => moveToDay(days, 'A', 'day9')],
  ['moves to the same day', days => moveToDay(days, 'A', 'day1')],
])('nothing changes when somebody %s', (_, change) => {
  const days = daysOf(plan)
  // Compares identity, so an equal copy would fail.
  expect(change(days)).toBe(days)
})

describe('what is drawn again', () => {
  it('is the changed item alone', () => {
    const days = daysOf(plan)
    const value = { ...blankValue('text'), value: '海' }
    const next = changeValue(days, { item: 'A', inner: 'y' }, value)
    expect(next[0]!.componentList[0]!.link[1]!.value).toEqual(value)
    // B stands beside the changed item and the link x beside the changed y; both must stay the
    // same objects, as must the second day.
    expect(next[0]!.componentList[1]).toBe(days[0]!.componentList[1])
    expect(next[0]!.componentList[0]!.link[0]).toBe(days[0]!.componentList[0]!.link[0])
    expect(next[1]).toBe(days[1])
  })
})

it('a copy has ids of its own, down to what is inside', () => {
  const [day] = duplicateItem(daysOf(plan), { item: 'A' })
  const [original, copy] = day!.componentList
  expect(copy!.link).toHaveLength(2)
  expect([copy, ...copy!.link].map(item => item!.temp_id)).not.toEqual(expect.arrayContaining([original!.temp_id]))
  expect(copy!.link[0]!.temp_id).not.toBe('x')
})

it('dates stay with the places of the days, or with the days where the first has none', () => {
  const [a, b] = daysOf('A|B')
  const dates = (days: DayStructure[]) => days.map(({ temp_id, date }) => [temp_id, date])
  // The first place is dated 86400, so day2 takes that date on moving there and day1 gets the day
  // after.
  expect(dates(orderDays([{ ...a!, date: 86400 }, b!], ['day2', 'day1']))).toEqual([['day2', 86400], ['day1', 2 * 86400]])
  // Here day1 comes first and has no date, so day2 takes its 5 along.
  expect(dates(orderDays(changeDay([a!, b!], 'day2', { date: 5 }), ['day2', 'day1']))).toEqual([['day2', 5], ['day1', '']])

  const [first, second, third] = [1, 2, 5].map(date => ({ ...a!, temp_id: `of ${date}`, date })) as [DayStructure, DayStructure, DayStructure]
  // The days left take the dates of the places they move up to, 1 and 2, and the last date, 5,
  // falls away.
  expect(dates(removeDay([first, second, third], 'of 1'))).toEqual([['of 2', 1], ['of 5', 2]])
  expect(dates(removeDay([{ ...first, date: '' }, second, third], 'of 2'))).toEqual([['of 1', ''], ['of 5', 5]])
})

// In the second row C is gone and stays away, B keeps the y it got since, and the new N goes to
// the end of its day. In the last, B was put into a day that the page never had, so it stays there
// although the page had moved it.
it.each([
  ['nothing else has happened', 'A B(x)|C', 'C A|B(x)'],
  ['an item was changed, one added and one removed', 'A B(x y) N|', 'A N|B(x y)'],
  ['a day was added', 'A B(x)|C|N', 'C A|B(x)|N'],
  ['an item was put into a new day', 'A|C|B(x)', 'C A||B(x)'],
])('days are arranged as they were lent, while %s', (_, now, wanted) => {
  expect(textOf(arrangeDays(daysOf(now), daysOf('A B(x)|C'), daysOf('C A|B(x)')))).toBe(wanted)
})

it('days that are arranged keep the names, the order and the start that others have given them since', () => {
  const lent = chainDates(daysOf('A|B'), 86400)
  const now = changeDay(chainDates(lent, 5 * 86400), 'day1', { name: '海边' })
  // The arranged days still carry the old start; the dates are chained anew from the first date of
  // the current days, 5 and then 6 days.
  expect(arrangeDays(now, lent, orderDays(lent, ['day2', 'day1']))).toMatchObject([{ temp_id: 'day2', date: 5 * 86400 }, { name: '海边', date: 6 * 86400 }])
  const moved = orderDays(now, ['day2', 'day1'])
  // The page gave back the order it was lent, so the order that somebody else made meanwhile must
  // stand.
  expect(arrangeDays(moved, lent, lent)).toEqual(moved)
})
