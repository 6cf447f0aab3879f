/*
 * Checks that a chosen time keeps its numbers between phones in different zones, and that the
 * present moment is shown by the phone's own clock. The zone is changed through process.env.TZ
 * while the tests run, so each value is computed after the change it depends on. That variable is
 * shared by the whole process and is put back after each test.
 */
import { afterEach, expect, it } from 'vitest'
import { clockAt, momentOf, noonOf, onClock } from './clock'
import { partsOf, valueOf } from './dateParts'

const home = process.env.TZ
afterEach(() => {
  // Assigning undefined would store the text 'undefined' as the zone.
  if (home === undefined)
    delete process.env.TZ
  else
    process.env.TZ = home
})

const zones = ['UTC', 'America/New_York', 'Asia/Shanghai', 'Asia/Tokyo', 'Pacific/Auckland', 'Pacific/Honolulu']

it.each([
  [[2026, 5, 1, 14, 28], '2026-05-01T14:28:00+08:00'],
  // New York's clocks leave this hour out.
  [[2026, 3, 8, 2, 30], '2026-03-08T02:30:00+08:00'],
  [[2026, 12, 31, 23, 59], '2026-12-31T23:59:00+08:00'],
  [[2027, 1, 1, 0, 0], '2027-01-01T00:00:00+08:00'],
])('%j is the same wherever it is chosen and read', (chosen, stored) => {
  for (const writer of zones) {
    process.env.TZ = writer
    const sent = valueOf('datetime', chosen)
    const day = valueOf('date', chosen.slice(0, 3))
    expect(sent).toBe(Date.parse(stored) / 1000)
    for (const reader of zones) {
      process.env.TZ = reader
      expect(partsOf('datetime', sent)).toEqual(chosen)
      // A date is stored as midnight in China, which is still the day before in Honolulu. noonOf
      // moves it to noon of the meant day before the local calendar reads it.
      expect(partsOf('date', noonOf(day))).toEqual(chosen.slice(0, 3))
    }
  }
})

it.each([
  ['UTC', [2026, 7, 1, 16, 30]],
  ['America/New_York', [2026, 7, 1, 12, 30]],
  ['Asia/Shanghai', [2026, 7, 2, 0, 30]],
  ['Pacific/Auckland', [2026, 7, 2, 4, 30]],
] as const)('now is what the clock shows in %s', (zone, shown) => {
  process.env.TZ = zone
  // Months count from 0 here, so 6 is July.
  const now = Date.UTC(2026, 6, 1, 16, 30) / 1000
  expect(onClock(clockAt(now))).toEqual(shown)
  expect(momentOf(clockAt(now))).toBe(now)
})
