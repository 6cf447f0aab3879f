import type { RecordName } from './query'

/** What a history entry remembers of its page. The guard below the first page has depth 0. */
export interface HistoryEntry {
  depth: number
  path: string
  /** Names the record that the page was opened with. */
  record?: RecordName
}

/** The browser's history as the page stack uses it; tests bring one that lives in memory. */
export interface PageHistory {
  current: () => { path: string, entry: HistoryEntry | undefined }
  push: (entry: HistoryEntry) => void
  replace: (entry: HistoryEntry) => void
  /** Settles when the browser has arrived, or after a while when there is nothing to go to. */
  travel: (steps: number) => Promise<void>
  /** Hears of the user's own back and forward. */
  listen: (moved: (entry: HistoryEntry | undefined) => void) => void
  /** Settles only when the browser could not leave the app. */
  leave: () => Promise<void>
}

export function browserHistory(): PageHistory {
  const depth = () => history.state?.depth ?? 0
  let arrived: (() => void) | undefined
  let moved: ((entry: HistoryEntry | undefined) => void) | undefined
  window.addEventListener('popstate', ({ state }) => {
    if (arrived)
      arrived()
    else
      moved?.(state ?? undefined)
  })
  return {
    current: () => ({ path: location.pathname + location.search, entry: history.state ?? undefined }),
    push: entry => history.pushState(entry, '', entry.path),
    replace: entry => history.replaceState(entry, '', entry.path),
    travel: steps => steps === 0
      ? Promise.resolve()
      : new Promise((resolve) => {
          const goal = depth() + steps
          const timer = setTimeout(end, 1000)
          function end() {
            clearTimeout(timer)
            arrived = undefined
            resolve()
          }
          // Who goes back twice on a busy phone is further by now, and browsers drop what they were asked before.
          arrived = () => depth() === goal ? end() : history.go(goal - depth())
          history.go(steps)
        }),
    listen: (callback) => { moved = callback },
    leave: () => {
      history.go(-1)
      window.close()
      return new Promise(resolve => setTimeout(resolve, 1000))
    },
  }
}

export function memoryHistory(start = '/'): PageHistory & { back: () => void, forward: () => void, entries: HistoryEntry[] } {
  const entries: (HistoryEntry | undefined)[] = [undefined]
  let at = 0
  let moved: ((entry: HistoryEntry | undefined) => void) | undefined
  const byUser = (steps: number) => {
    at = Math.min(Math.max(at + steps, 0), entries.length - 1)
    moved?.(entries[at])
  }
  return {
    get entries() { return entries as HistoryEntry[] },
    current: () => ({ path: entries[at]?.path ?? start, entry: entries[at] }),
    push: (entry) => { entries.splice(++at, Infinity, entry) },
    replace: (entry) => { entries[at] = entry },
    travel: async (steps) => { at = Math.min(Math.max(at + steps, 0), entries.length - 1) },
    listen: (callback) => { moved = callback },
    leave: async () => {},
    back: () => byUser(-1),
    forward: () => byUser(1),
  }
}
