import { setTimeout as pause } from 'node:timers/promises'
import { failureOf } from './failure'

/** What the system says when nothing answers, and what PostgreSQL says when it stops, starts or is full; not when it doesn't understand us, which never passes. */
const isAway = /^(?:E(?!RR_)|08(?!P01)|57P0|53300)/

export function isUnreachable(error: Error): boolean {
  const { code, message } = failureOf(error)
  return isAway.test(String(code ?? '')) || message.startsWith('Connection terminated')
}

/** Does something as soon as the database server can be reached: it may start later than we do, or restart at any time. */
export async function whenReachable<Result>(work: () => Promise<Result>): Promise<Result> {
  let told = false
  while (true) {
    try {
      return await work()
    }
    catch (error) {
      if (!isUnreachable(error as Error))
        throw error
      if (!told)
        console.error('Waiting for the database:', failureOf(error as Error).message || failureOf(error as Error).code)
      told = true
      await pause(1000)
    }
  }
}
