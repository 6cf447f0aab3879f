/*
 * Checks the numbers behind the date picker: how impossible or forbidden choices are moved, how
 * seconds become columns and come back unchanged, and what the columns offer.
 */
import { expect, it } from 'vitest'
import { fromClock } from './clock'
import { columnsOf, partsOf, valueOf, within } from './dateParts'

it.each([
  ['a day that the month lacks', 'date', [2026, 2, 31], {}, [2026, 2, 28]],
  ['a day before the first', 'date', [2026, 5, 1], { min: [2026, 5, 20] }, [2026, 5, 20]],
  ['a free day in a later month', 'date', [2026, 6, 1], { min: [2026, 5, 20] }, [2026, 6, 1]],
  ['a minute after the last', 'datetime', [2026, 5, 20, 9, 50], { max: [2026, 5, 20, 9, 30] }, [2026, 5, 20, 9, 30]],
  ['a time', 'time', [23, 59], { max: [22, 0] }, [22, 0]],
] as const)('%s moves to the nearest one there is', (_, type, parts, limits, expected) => {
  // The parts are copied because the table is read-only. The limits bind a column only while the
  // columns before it equal them, so June 1 is free though the first day is May 20.
  expect(within(type, [...parts], limits as object)).toEqual(expected)
})

it('counts days and moments in Unix seconds, times in seconds of the day, durations in seconds', () => {
  // The hour is lost on the way: 15:30 on this machine's March 8 comes back as the stored start of
  // that day.
  expect(valueOf('date', partsOf('date', new Date(2026, 2, 8, 15, 30).getTime() / 1000))).toBe(fromClock(2026, 3, 8))
  expect(valueOf('datetime', partsOf('datetime', fromClock(2026, 3, 8, 15, 30)))).toBe(fromClock(2026, 3, 8, 15, 30))
  expect(valueOf('time', partsOf('time', 9 * 3600 + 300))).toBe(9 * 3600 + 300)
  expect(partsOf('duration', 86400 + 300)).toEqual([1, 0, 5])
  expect(valueOf('duration', [1, 0, 5])).toBe(86400 + 300)
})

it('offers only what exists', () => {
  // 2028 is a leap year, so the third column ends at 29.
  const days = columnsOf('date', [2028, 2, 1], {})[2]!
  expect([days.length, days[0]!.text, days.at(-1)!.value]).toEqual([29, '01日', 29])
})
