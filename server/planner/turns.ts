/** So many tasks of one user are worked on at a time; his others wait, and nobody else's do. */
const AT_ONCE = 2

interface Line { working: number, waiting: (() => void)[] }

const lines = new Map<number, Line>()

export async function inTurn<Result>(userId: number, work: () => Promise<Result>): Promise<Result> {
  const line = lines.get(userId) ?? { working: 0, waiting: [] }
  lines.set(userId, line)
  if (line.working >= AT_ONCE)
    await new Promise<void>(resolve => line.waiting.push(resolve))
  else
    line.working++
  try {
    return await work()
  }
  finally {
    // Whoever waits takes over the place of the one that is done.
    const next = line.waiting.shift()
    if (next)
      next()
    else if (--line.working === 0)
      lines.delete(userId)
  }
}
