/*
 * Checks in which order the line begins its jobs, with jobs that stay open until a test ends them
 * by name.
 */
import type { Turn } from './fairLine'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { fairLine } from './fairLine'

/** Jobs that end when they are told to, and the order in which they began. */
function jobs(line: ReturnType<typeof fairLine>) {
  const begun: string[] = []
  const ends = new Map<string, (failure?: Error) => void>()
  return {
    begun,
    // The first letter is the person: a1 and a2 are both jobs of a. A name enters the list when
    // the line calls the job, not when it is asked for.
    ask: (name: string, turn: Partial<Turn> = {}) => line({ who: name[0]!, ...turn }, () => {
      begun.push(name)
      return new Promise<string>((resolve, reject) => ends.set(name, failure => failure ? reject(failure) : resolve(name)))
    }),
    async end(name: string, failure?: Error) {
      ends.get(name)!(failure)
      // The line frees a place in a timer after the job, so the next job has begun only after a
      // short wait.
      await sleep(5)
    },
  }
}

it('a free place goes to whoever was served longest ago, and the last one to nobody who has another', async () => {
  const { begun, ask, end } = jobs(fairLine({ places: 2 }))
  const failing = ask('a1').catch(({ message }) => message)
  ;['a2', 'a3', 'a4'].forEach(name => void ask(name))
  await sleep(1)
  expect(begun).toEqual(['a1'])
  void ask('b1')
  void ask('b2')
  void ask('c1')
  await end('a1', new Error('failed'))
  expect(await failing).toBe('failed')
  await end('b1')
  await end('c1')
  await end('b2')
  await end('a2')
  // When a1 ends, c1 comes first, as c was never served; then a2, as a was served before b; then
  // b2. The end of b2 begins nothing, because a still holds a place, and a3 has to wait for the
  // end of a2.
  expect(begun).toEqual(['a1', 'b1', 'c1', 'a2', 'b2', 'a3'])
})

it('one person has no more than his own places', async () => {
  const { begun, ask, end } = jobs(fairLine({ places: 9, each: 2 }))
  ;['a1', 'a2', 'a3', 'b1', 'b2'].forEach(name => void ask(name))
  await sleep(1)
  expect(begun).toEqual(['a1', 'a2', 'b1', 'b2'])
  await end('a2')
  expect(begun.at(-1)).toBe('a3')
})

it('nobody works for whoever has hung up, unless another waits for the same', async () => {
  const { begun, ask, end } = jobs(fairLine({ places: 1 }))
  const leaving = new AbortController()
  void ask('a1')
  const gone = [ask('b1', { signal: leaving.signal }), ask('c1', { signal: leaving.signal, same: 'x' })]
  const staying = ask('d1', { same: 'x' })
  leaving.abort()
  expect((await Promise.allSettled(gone)).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  await end('a1')
  // d1 is under way by now, so e1 gets its result and no job of its own begins.
  const late = ask('e1', { same: 'x' })
  await end('d1')
  expect([begun, await staying, await late]).toEqual([['a1', 'd1'], 'd1', 'd1'])
})
