import { expect, it } from 'vitest'
import { momentText } from './momentText'

it.each([
  ['2027-05-01T23:58', '2027-05-01T23:59', '23:58'],
  ['2027-05-01T23:58', '2027-05-02T00:00', '昨天 23:58'],
  ['2027-05-01T23:58', '2027-05-03T08:00', '5月1日 23:58'],
  ['2026-12-31T08:05', '2027-01-02T08:00', '2026年12月31日 08:05'],
])('what was said at %s reads at %s: %s', (then, now, text) => {
  expect(momentText(Date.parse(`${then}+08:00`), Date.parse(`${now}+08:00`))).toBe(text)
})
