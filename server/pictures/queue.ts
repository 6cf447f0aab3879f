/** Lets only so many jobs run at a time; the others wait for their turn. */
export function queue(places: number) {
  const waiting: (() => void)[] = []
  let free = places
  return async <Result>(job: () => Promise<Result>): Promise<Result> => {
    if (free > 0)
      free--
    else
      await new Promise<void>(resolve => waiting.push(resolve))
    try {
      return await job()
    }
    finally {
      const next = waiting.shift()
      if (next)
        next()
      else
        free++
    }
  }
}
