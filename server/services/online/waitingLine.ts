/** Questions that wait for their turn; the oldest go without. */
const MOST = 100

/**
 * Lets questions go to a service that takes one every `gap` ms. The newest goes first: who asked the older ones
 * has been given an estimate meanwhile, and finds the real answer the next time. Nobody waits for a service that isn't open.
 */
export function waitingLine(gap: number, isOpen: () => boolean) {
  const waiting: ((go: boolean) => void)[] = []
  let busy = false

  function next() {
    if (!isOpen())
      waiting.splice(0).forEach(go => go(false))
    const first = waiting.pop()
    busy = !!first
    first?.(true)
    if (busy)
      setTimeout(next, gap)
  }

  return async function turn(): Promise<boolean> {
    if (!gap || !isOpen())
      return isOpen()
    return new Promise((resolve) => {
      waiting.push(resolve)
      if (waiting.length > MOST)
        waiting.shift()!(false)
      if (!busy)
        next()
    })
  }
}
