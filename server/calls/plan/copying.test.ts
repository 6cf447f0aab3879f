/*
 * Checks which code a reader gets when he wants to copy a plan, depending on the group its author
 * allows and on his own standing.
 */
import { expect, it } from 'vitest'
import { copyCode } from './copying'

const stranger = { isAuthor: false, follows: false, hasPaid: false }

// Code 1 lets him copy. Following helps only under 'follow'; 'self' also opens to whoever has
// paid.
it.each([
  ['all', stranger, 1],
  ['self', stranger, 3],
  ['self', { ...stranger, follows: true }, 3],
  ['self', { ...stranger, hasPaid: true }, 1],
  ['self', { ...stranger, isAuthor: true }, 1],
  ['follow', stranger, 4],
  ['follow', { ...stranger, follows: true }, 1],
  ['pay', { ...stranger, follows: true }, 5],
  ['pay', { ...stranger, hasPaid: true }, 1],
])('a plan to be copied by %s answers %o with %i', (copyGroup, reader, code) => {
  expect(copyCode({ copyGroup, ...reader })).toBe(code)
})
