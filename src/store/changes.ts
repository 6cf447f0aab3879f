/** What is changed on one page and shown on others. */
export type Thing = 'order' | 'cart' | 'address' | 'plan' | 'post' | 'likePlan' | 'collectPlan' | 'travelPlan' | 'likePlanComment' | 'likePostComment' | 'likePost' | 'collectPost' | 'follow' | 'diary' | 'suggestion' | 'feedback' | 'journey' | 'bill' | 'visit' | 'store' | 'block'

export interface Change {
  /** Which one, where a single one was changed. */
  id?: number
  /** Of a mark: whether it is set now. */
  on?: boolean
}

type Listener = (thing: Thing, change: Change) => void
const listeners = new Set<Listener>()

/** Hears of every change as it happens; answers how to stop listening. */
export function hearChanges(hear: Listener) {
  listeners.add(hear)
  return () => void listeners.delete(hear)
}

/** Tells every open page that shows such things. */
export function tellChange(thing: Thing, change: Change = {}) {
  for (const hear of listeners)
    hear(thing, change)
}
