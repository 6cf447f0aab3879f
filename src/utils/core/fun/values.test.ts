// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { form } from './form'
import { test } from './test'
import { time } from './time'

// Both sides pass through String, so the 7 in the table matches a result of either "7" or 7. Dots
// after the first go before the decimals are cut: ".1.234" reads as .1234 and ends as 0.12.
it.each([
  ['12.345', '12.34'],
  ['1..2.3', '1.23'],
  ['007', 7],
  ['12.', '12.'],
  ['', ''],
  ['a.5', '.5'],
  ['.5', '0.5'],
  ['.1.234', '0.12'],
])('a price typed as "%s" becomes %j', (typed, price) => expect(String(form.priceCheck(typed))).toBe(String(price)))

// The country code leaves only together with its plus: "86138" stays whole. A mobile number is cut
// after eleven digits, so the twelfth of "138000000012" falls away.
it.each([
  ['nonZeroInteger', '0012', '12'],
  ['nonZeroInteger', 'a05', '05'],
  ['numberAccount', 'Ab-1 2', 'Ab12'],
  ['numberAccount', '+86 138 0000 0001', '13800000001'],
  ['numberAccount', '86138', '86138'],
  ['mobile', '+86 138 0000 0001 ', '13800000001'],
  ['mobile', '138000000012', '13800000001'],
  ['numberRegular', '1a-2', '12'],
] as const)('%s turns "%s" into "%s"', (cleaner, typed, clean) => expect(form[cleaner](typed)).toBe(clean))

it.each([
  ['mobile', '13800138000', true],
  ['mobile', '', false],
  ['mobile', '23800138000', false],
  ['mobile', '138001380001', false],
  ['digits', '007', true],
  ['digits', '', false],
  ['digits', '1 2', false],
] as const)('%s of "%s" is %s', (check, typed, passes) => expect(test[check](typed)).toBe(passes))

it('times are read and written in the phone\'s own time', () => {
  const seconds = time.transdate('2026-3-5 8:05')
  expect(time.timestampToTime(seconds)).toBe('2026-03-05 08:05:00')
  expect(time.timestampToDate(seconds)).toBe('2026-03-05 ')
  // A day's stamp may be up to eleven hours off midnight: 13:00 on 4 March still counts as 5
  // March.
  expect([-11, -8, 0, 11].map(hours => time.dayOf(time.transdate('2026-3-5') + hours * 3600))).toEqual(Array.from({ length: 4 }, () => '2026-03-05'))
  expect(time.transdate('soon')).toBeNaN()
  expect(Number(time.nowtime(13)) - Date.now()).toBeLessThan(1000)
  expect(time.nowtime()).toHaveLength(10)
})
