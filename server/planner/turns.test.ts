import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { inTurn } from './turns'

it('works on two tasks of a user at a time, and on those of others meanwhile', async () => {
  let working = 0
  let most = 0
  const done: string[] = []
  const task = (name: string) => async () => {
    most = Math.max(most, ++working)
    await sleep(5)
    working--
    done.push(name)
    if (name === 'b')
      throw new Error('failed')
  }
  const own = ['a', 'b', 'c', 'd', 'e'].map(name => inTurn(7, task(name)).catch(() => {}))
  await Promise.all(own)
  expect([most, done]).toEqual([2, ['a', 'b', 'c', 'd', 'e']])
  await Promise.all([inTurn(7, task('f')), inTurn(7, task('g')), inTurn(8, task('h'))])
  expect(most).toBe(3)
})
