/*
 * Sets the own picture by real calls and reads it back. Paths in the own store or among the own
 * pictures are taken, other hosts and a path with a quote are refused.
 */
import { expect, it } from 'vitest'
import { freshServer } from '../../testing'

it('a user\'s pictures lie in the own store', async () => {
  const me = (await freshServer()).as('lin')
  const set = async (value: string) => (await me.call('user/Info changeUserInfo', { mode: 'avatar', value })).code
  expect([await set('/store/202601/a.jpg'), await set('/pictures/face/1.svg')]).toEqual([1, 1])
  expect([await set('https://elsewhere.example/a.jpg'), await set('//elsewhere.example/a.jpg'), await set('/store/a.jpg" onerror="')]).toEqual([0, 0, 0])
  // The refused values came last, so the second good one must still be there.
  expect((await me.call('user/Info getUserIndexInfoSelf', {})).data?.avatar).toBe('/pictures/face/1.svg')
})
