/*
 * Checks how two changed versions of a plan's days are merged, given the version that both started
 * from. Days, values and dates are written in short forms, go through mergeDays as old, mine and
 * theirs, and come back with a list of clashes. What only one side changed is expected in the
 * result without a clash; where both changes can't stand together, the clash is listed and mine
 * stays unless theirs is preferred. Further tests look at single values, at dates, and at the time
 * that long lists take.
 */
import type { DayStructure, ItemValue, LocationValue } from '.'
import { expect, it } from 'vitest'
import { blankDay, blankFood, blankValue, newItem, newSubItem } from '.'
import { mergeDays, mergeItems } from './merge'

/** Days by name, each with the places that stand in it, and what is linked to these: "a:x(1 2) y | b". */
function daysOf(text: string, first = 0): DayStructure[] {
  // A day without a colon, such as "b", has no places, and an empty text gives no days at all.
  return text.split('|').map(day => day.trim()).filter(Boolean).map((day, index) => {
    const [id, items = ''] = day.split(':')
    const componentList = [...items.matchAll(/(\w+)(?:\((.*?)\))?/g)].map(([, temp_id, links = '']) => ({
      ...newItem({ ...blankValue('location'), name: temp_id! }),
      temp_id: temp_id!,
      link: links.split(' ').filter(Boolean).map(temp_id => ({ ...newSubItem(blankValue('text')), temp_id })),
    }))
    // Without a first date the days get an empty date and not 0, so dates play no part in these
    // merges.
    return { ...blankDay(first ? first + index * 86400 : ''), temp_id: id!, componentList }
  })
}

function textOf(days: DayStructure[]) {
  // Leaves out the colon behind a day without places, so that it reads "a" as in the tables.
  return days.map(({ temp_id, componentList }) =>
    [temp_id, componentList.map(({ temp_id, link }) => link.length ? `${temp_id}(${link.map(({ temp_id }) => temp_id).join(' ')})` : temp_id).join(' ')].filter(Boolean).join(':')).join(' | ')
}

const base = 'a:x | b:y | c:z'

function merge(old: string, mine: string, theirs: string, prefer?: 'theirs') {
  const { days, clashes } = mergeDays(daysOf(old), daysOf(mine), daysOf(theirs), prefer)
  // A clash becomes the id of what it is about and the thing in question, such as "b removed".
  return { days: textOf(days), clashes: clashes.map(({ of, what }) => `${of?.temp_id ?? ''} ${what}`) }
}

// A row that names no clashes expects none, and without "instead" it expects the same days
// whichever side is preferred. When one side removes b and the other a, nothing would be left, so
// one day is kept and both removals are clashes. In the last row the added 1 survives either
// choice and stands behind z both times, although only one side knew it.
it.each<[string, { old?: string, mine: string, theirs: string, merged: string, clashes?: string[], instead?: string }]>([
  ['different days', { mine: 'a:x 1 | b:y | c:z', theirs: 'a:x | b:y | c:z 2', merged: 'a:x 1 | b:y | c:z 2' }],
  ['nothing but theirs', { mine: base, theirs: 'b:2', merged: 'b:2' }],
  ['the same on both sides', { mine: 'a:1 | b:y | c:z', theirs: 'a:1 | b:y | c:z', merged: 'a:1 | b:y | c:z' }],
  ['one day, each with a place', { mine: 'a:x 1 | b:y | c:z', theirs: 'a:x 2 | b:y | c:z', merged: 'a:x 1 2 | b:y | c:z' }],
  ['one day, with a place less and one more', { mine: 'a | b:y | c:z', theirs: 'a:x 2 | b:y | c:z', merged: 'a:2 | b:y | c:z' }],
  ['one place, each with something under it', { mine: 'a:x(1) | b:y | c:z', theirs: 'a:x(2) | b:y | c:z', merged: 'a:x(1 2) | b:y | c:z' }],
  ['one place, moved here and with more under it there', { mine: 'a | b:y | c:z x', theirs: 'a:x(2) | b:y | c:z', merged: 'a | b:y | c:z x(2)' }],
  ['something under a place, made one of the day\'s own here, and moved there', { old: 'a:x(1 2)', mine: 'a:x(2) 1', theirs: 'a:x(2 1)', merged: 'a:x(2) 1' }],
  ['days added by both', { mine: 'a:x | n | b:y | c:z', theirs: 'a:x | b:y | c:z | m', merged: 'a:x | n | b:y | c:z | m' }],
  ['a first day added', { mine: 'n | a:x | b:y | c:z', theirs: 'a:x | b:y | c:2', merged: 'n | a:x | b:y | c:2' }],
  ['one removed here, another there', { mine: 'b:y | c:z', theirs: 'a:x | b:y', merged: 'b:y' }],
  ['all days, each but another one', { old: 'a:x | b:y', mine: 'a:x', theirs: 'b:y', merged: 'a:x', clashes: ['a removed', 'b removed'], instead: 'b:y' }],
  ['a place removed here, its day there', { mine: 'a | b:y | c:z', theirs: 'b:y | c:z', merged: 'b:y | c:z' }],
  ['another order here, other items there', { mine: 'c:z | a:x | b:y', theirs: 'a:x | b:y 2 | c:z', merged: 'c:z | a:x | b:y 2' }],
  ['another order there, other items here', { mine: 'a:x 1 | b:y | c:z', theirs: 'b:y | a:x | c:z | m', merged: 'b:y | a:x 1 | c:z | m' }],
  ['a day, its order here and its items there', { old: 'a:x y z', mine: 'a:z x y', theirs: 'a:x 1 y z', merged: 'a:z x 1 y' }],
  ['a day removed that the other adds to', { old: 'a:x | b:y w', mine: 'a:x', theirs: 'a:x | b:y w 2', merged: 'a:x', clashes: ['b removed'], instead: 'a:x | b:y w 2' }],
  ['a day added to that the other removes', { old: 'a:x | b:y w', mine: 'a:x | b:y w 1', theirs: 'a:x', merged: 'a:x | b:y w 1', clashes: ['b removed'], instead: 'a:x' }],
  ['a place put into a day that the other removes', { mine: 'a | b:y x | c:z', theirs: 'a:x | c:z', merged: 'a | b:y x | c:z', clashes: ['b removed'], instead: 'a:x | c:z' }],
  ['a place put out of the day that each leaves to the other', { old: 'a:x | b', mine: 'b:x', theirs: 'a:x', merged: 'b:x', clashes: ['b removed'], instead: 'a:x' }],
  ['a place put into two days', { mine: 'a | b:y x | c:z', theirs: 'a | b:y | c:z x', merged: 'a | b:y x | c:z', clashes: ['x place'], instead: 'a | b:y | c:z x' }],
  ['two orders of a day', { old: 'a:x y z', mine: 'a:y x z 1', theirs: 'a:z y x', merged: 'a:y x z 1', clashes: ['a order'], instead: 'a:z 1 y x' }],
])('two friends change %s', (_, { old = base, mine, theirs, merged, clashes = [], instead = merged }) => {
  expect(merge(old, mine, theirs)).toEqual({ days: merged, clashes })
  // The preference decides what the days look like, not what is reported: the clashes are the same
  // as above.
  expect(merge(old, mine, theirs, 'theirs')).toEqual({ days: instead, clashes })
})

// Taking both moves would put x under y and y under x, with neither left in a day. One side's move
// has to win whole, while the 1 that theirs adds to the other day comes along in both cases.
it.each([['mine', 'a:x(y) | b:z 1'], ['theirs', 'a:y(x) | b:z 1']] as const)('of two places, each put under the other by a friend, %s stay', (prefer, merged) => {
  const { days, clashes } = mergeDays(daysOf('a:x y | b:z'), daysOf('a:x(y) | b:z'), daysOf('a:y(x) | b:z 1'), prefer)
  expect([textOf(days), clashes.map(({ what }) => what)]).toEqual([merged, ['place']])
})

/** What two changes of one item's value make of it, and what of it has to be chosen. */
function mergeValues<Value extends ItemValue>(value: Value, mine: Partial<Value>, theirs: Partial<Value>) {
  // All three versions have the same day and item ids, so that only the value can differ between
  // them.
  const plan = (change: Partial<Value>): DayStructure[] => [{ ...blankDay(), temp_id: 'a', componentList: [{ ...newItem({ ...value, ...change }), temp_id: 'x' }] }]
  const { days, clashes } = mergeDays(plan({}), plan(mine), plan(theirs))
  return { value: days[0]!.componentList[0]!.value, clashes: clashes.map(({ what }) => what) }
}

/**
 * The times are chosen so that a later start of 80 and an earlier end of 70 each fit the old value
 * of the other, but not one another.
 */
const lake: LocationValue = { ...blankValue('location'), name: '西湖', latitude: 30, images: ['1', '2'], startTime: 60, endTime: 90 }
const packing = { ...blankValue('inventory'), list: ['护照', '伞', '药'].map(name => ({ name, isOk: false })) }
const [passport, umbrella, pills] = packing.list as [{ name: string, isOk: boolean }, { name: string, isOk: boolean }, { name: string, isOk: boolean }]
const dinner = { ...blankValue('delicacy'), list: [{ ...blankFood(), name: '面' }] }

// A start of 80 with an end of 70 would end before it begins, so the pair clashes as one and mine
// stays, 80 to 90. Name and position are likewise one choice, reported once under the name. Lists
// merge by line: one side drops the umbrella, the other ticks the pills, and both show in the
// result. A note written for the noodles isn't carried over to the dumplings that took their
// place; that is a clash.
it.each<[string, ItemValue, object, object, object, string[]?]>([
  ['two things of a place', lake, { note: '早去' }, { price: 20 }, { note: '早去', price: 20, name: '西湖' }],
  ['its note in two ways', lake, { note: '早去' }, { note: '晚去' }, { note: '早去' }, ['value.note']],
  ['its name and its position, which go together', lake, { name: '东湖', latitude: 31 }, { latitude: 32 }, { name: '东湖', latitude: 31 }, ['value.name']],
  ['when one comes and when one leaves', lake, { startTime: 80 }, { endTime: 70 }, { startTime: 80, endTime: 90 }, ['value.startTime']],
  ['its pictures', lake, { images: ['1', '2', '3'] }, { images: ['4', '2'] }, { images: ['4', '2', '3'] }],
  ['its pictures by the same one', lake, { images: ['1', '2', '3'] }, { images: ['1', '2', '3'] }, { images: ['1', '2', '3'] }],
  ['lines of a checklist', packing, { list: [passport, pills, { name: '书', isOk: false }] }, { list: [passport, umbrella, { ...pills, isOk: true }, { name: '茶', isOk: false }] }, { list: [passport, { ...pills, isOk: true }, { name: '书' }, { name: '茶' }] }],
  ['a checklist by the same lines, which stand in another\'s place there', packing, { list: [...packing.list, ...['书', '茶'].map(name => ({ name, isOk: false }))] }, { list: [passport, umbrella, ...['书', '茶'].map(name => ({ name, isOk: false }))] }, { list: [passport, umbrella, { name: '书' }, { name: '茶' }] }],
  ['one line of it in two ways', packing, { list: [{ ...passport, name: '护照原件' }, umbrella, pills] }, { list: [{ ...passport, name: '身份证' }, umbrella, pills] }, { list: [{ name: '护照原件' }, umbrella, pills] }, ['value.list']],
  ['price and note of a dish', dinner, { list: [{ ...dinner.list[0], price: 8 }] }, { list: [{ ...dinner.list[0], note: '辣' }] }, { list: [{ name: '面', price: 8, note: '辣' }] }],
  ['a dish, which becomes another one here', dinner, { list: [{ ...dinner.list[0], name: '饺子' }] }, { list: [{ ...dinner.list[0], note: '去面馆吃' }] }, { list: [{ name: '饺子', note: '' }] }, ['value.list']],
  ['the legs of a journey', { ...blankValue('traffic'), end: '站' }, { list: [{ name: '步行' }] }, { list: [{ name: '骑行' }], note: '快' }, { list: [{ name: '步行' }], note: '快' }, ['value.start']],
])('two friends change %s', (_, value, mine, theirs, merged, clashes = []) => {
  const result = mergeValues(value, mine, theirs)
  // Only the named fields are compared, but a list must have exactly as many entries as are
  // written here, so a doubled or lost line fails.
  expect(result.value).toMatchObject(merged)
  expect(result.clashes).toEqual(clashes)
})

it('the name of a day is one thing, what stands in it another', () => {
  const call = (name: string) => daysOf(base).map((day, i) => i ? day : { ...day, name })
  expect(mergeDays(daysOf(base), call('一'), call('二')).clashes).toMatchObject([{ of: { temp_id: 'a' }, what: 'name' }])
  // The name comes from one side and the added place from the other, without a clash. The empty
  // objects accept any content and only fix how many days and places there are.
  expect(mergeDays(daysOf(base), call('一'), daysOf('a:x 1 | b:y | c:z'))).toMatchObject({ clashes: [], days: [{ name: '一', componentList: [{}, { temp_id: '1' }] }, {}, {}] })
})

const DAY = 86400
/** Days with their dates: "a1 b2 c9"; 0 stands for none. */
function dated(text: string): DayStructure[] {
  // The first letter is the id and the rest the date, counted in days; 0 turns into an empty date.
  return text.split(' ').filter(Boolean).map(day => ({ ...blankDay(Number(day.slice(1)) * DAY || ''), temp_id: day[0]! }))
}

// A change of start and a change of days go together: with the start moved from 1 to 5 and a
// removed by the other, b and c get 5 and 6. An added day follows the date before it, so behind c9
// comes m10. In the row where no old day is left, m moves up to the first place and takes its
// date, 1.
it.each([
  ['each with a day more', 'a1 b2 c3', 'a1 b2 c3 n4', 'a1 b2 c3 m4', 'a1 b2 c3 n4 m5'],
  ['a later start here, a day more there', 'a1 b2 c3', 'a5 b6 c7', 'a1 b2 c3 m4', 'a5 b6 c7 m8'],
  ['a later start here, a day less there', 'a1 b2 c3', 'a5 b6 c7', 'b1 c2', 'b5 c6'],
  ['a later start here, another order there', 'a1 b2 c3', 'a5 b6 c7', 'c1 a2 b3', 'c5 a6 b7'],
  ['no dates there', 'a1 b2 c3', 'a1 b2 c3', 'a0 b0 c0', 'a0 b0 c0'],
  ['the first dates here, a day more there', 'a0 b0', 'a1 b2', 'a0 b0 m0', 'a1 b2 m3'],
  ['no day left here, a day more there', 'a1', '', 'a1 m2', 'm1'],
  ['a date of its own here, a day more there', 'a1 b2 c3', 'a1 b2 c9', 'a1 b2 c3 m4', 'a1 b2 c9 m10'],
  ['an odd order of dates here, a name there', 'a1 b2 c3', 'a1 b7 c3', 'a1 b2 c3', 'a1 b7 c3'],
])('dates of days: %s', (_, old, mine, theirs, merged) => {
  // Each row also runs with the two sides swapped, as a merge of dates without a clash must not
  // depend on who is who.
  for (const [one, other] of [[mine, theirs], [theirs, mine]] as const) {
    const result = mergeDays(dated(old), dated(one), dated(other))
    // Only the added days of the first row depend on the side: those of mine come first, so n4 m5
    // becomes m4 n5 when swapped. Being sets, the two sides tell which date each day has, but not
    // the order of the list.
    expect(new Set(result.days.map(({ temp_id, date }) => `${temp_id}${Number(date) / DAY}`))).toEqual(new Set(one === mine ? merged.split(' ') : merged.replace('n4 m5', 'm4 n5').split(' ')))
    expect(result.clashes).toEqual([])
  }
})

it('two starts of one trip are a choice', () => {
  const versions = [dated('a1 b2'), dated('a5 b6'), dated('a8 b9')] as const
  // The start belongs to the whole trip, so the clash names no day.
  expect(mergeDays(...versions)).toEqual({ days: versions[1], clashes: [{ of: undefined, what: 'date' }] })
  expect(mergeDays(...versions, 'theirs').days).toEqual(versions[2])
})

// Each side removed the day that the other kept, so one of them has to stay, a or b by preference.
// Only theirs moved the start, to 5, and that date holds even where the day kept is a, which mine
// still had at 1.
it('a start that one has chosen counts, whichever of them has left the days that stay', () => {
  const versions = [dated('a1 b2'), dated('a1'), dated('b5')] as const
  expect(mergeDays(...versions).days).toEqual(dated('a5'))
  expect(mergeDays(...versions, 'theirs').days).toEqual(dated('b5'))
})

// Comparing every line with every other would take some nine million steps for lists of this
// length, which is why there is a time limit.
it('long lists of lines that say the same come together at once', { timeout: 5000 }, () => {
  const lines = (count: number) => newItem({ ...blankValue('inventory'), list: Array.from({ length: count }, () => ({ name: '茶', isOk: false })) })
  const merged = mergeItems(lines(3000), lines(3001), lines(3000))
  // Lines that say the same still count one by one: the single line more on one side must be
  // there, and none may be folded into another.
  expect(merged.value).toMatchObject({ list: { length: 3001 } })
})
