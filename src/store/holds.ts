/** What is open in this window, and how each lets go. */
const held = new Map<string, () => void>()
const lockOf = (key: string) => `writing ${key}`

function lock(key: string) {
  return new Promise<boolean>(answer => void navigator.locks.request(lockOf(key), { ifAvailable: true }, lock => lock && held.has(key)
    ? new Promise<void>((release) => {
        held.set(key, release)
        answer(true)
      })
    : answer(false)))
}

/** Takes what somebody writes for one place. False when it is open in another one, be it in another window. */
export async function hold(key: string): Promise<boolean> {
  if (held.has(key))
    return false
  held.set(key, () => {})
  // A page that is loaded anew may be there before its old self has let go.
  const isFree = !navigator.locks || await lock(key) || await new Promise(resolve => setTimeout(resolve, 300)).then(() => lock(key))
  if (!isFree)
    held.delete(key)
  return isFree
}

export function release(key: string) {
  held.get(key)?.()
  held.delete(key)
}

/** By this very window. */
export const isHeldHere = (key: string) => held.has(key)

export async function isHeld(key: string): Promise<boolean> {
  return held.has(key) || !!(await navigator.locks?.query())?.held?.some(({ name }) => name === lockOf(key))
}
