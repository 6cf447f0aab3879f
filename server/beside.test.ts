/*
 * Tests the processes beside with real children that run the odd jobs, and tells them apart by the
 * process ids that the jobs return. All tests share one asker, and so one office with its two
 * places.
 */
import type { OddJob } from './testing/oddJobs'
import { join } from 'node:path'
import process from 'node:process'
import { afterEach, expect, it, vi } from 'vitest'
import { beside } from './beside'

const ask = beside<OddJob, number>(join(import.meta.dirname, 'testing/oddJobs.ts'))
function isThere(pid: number) {
  try {
    // Signal 0 ends nobody: it only checks that the process exists, and throws if it doesn't.
    return process.kill(pid, 0)
  }
  catch {
    return false
  }
}
afterEach(() => void vi.useRealTimers())

it('jobs are done beside, each by a process that does nothing else meanwhile', async () => {
  expect(await ask('tell')).not.toBe(process.pid)
  // With two places the third job has to wait, and is then done by one of the first two.
  const [first, second, third] = await Promise.all([ask('rest', 'a'), ask('rest', 'b'), ask('rest', 'c')])
  expect(first).not.toBe(second)
  expect([first, second]).toContain(third)
})

it('whoever fails or ends at a job harms nobody beside him or behind him', async () => {
  const asked = [ask('end', 'a'), ask('rest', 'b'), ask('fail', 'a'), ask('tell', 'c')]
  expect(await Promise.allSettled(asked)).toEqual([
    { status: 'rejected', reason: new Error('The process beside has ended') },
    { status: 'fulfilled', value: expect.any(Number) },
    { status: 'rejected', reason: new Error('It can\'t be done') },
    { status: 'fulfilled', value: expect.any(Number) },
  ])
})

it('whoever ends the server and all beside it, as a terminal does, breaks off no job', async () => {
  expect(await ask('stop')).toEqual(expect.any(Number))
})

it('a job that takes too long ends, and whoever has none for a while', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const hanging = ask('hang', 'a').catch(({ message }) => message)
  const other = await ask('tell', 'b')
  expect(isThere(other)).toBe(true)
  // The one who told has rested for its 60 seconds and ends, while the hanging job has used only
  // half of its 120.
  vi.advanceTimersByTime(60_000)
  await expect.poll(() => isThere(other)).toBe(false)
  // Now 120 seconds have passed since the hanging job began, which is its limit.
  vi.advanceTimersByTime(60_000)
  expect(await hanging).toBe('The process beside has ended')
})
