import { setTimeout as pause } from 'node:timers/promises'

/** Above so many bytes, reading, checking and storing a request keeps the process busy for a good part of a second. */
const LONG = 1024 * 1024
/** In ms: time for everybody else before the next one. */
const REST = 200

let last: Promise<unknown> = Promise.resolve()

/** Does at once what a request of this length asks for; long ones one after the other, however many come together. */
export function longInTurn<Result>(length: number, job: () => Promise<Result>): Promise<Result> {
  if (length <= LONG)
    return job()
  const result = last.then(job)
  last = result.catch(() => {}).then(() => pause(REST))
  return result
}
