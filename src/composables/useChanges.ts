import { onScopeDispose } from 'vue'
import { usePage } from '@/kit'

/** What is changed on one page and shown on others. */
export type Thing = 'order' | 'cart' | 'address' | 'plan' | 'post' | 'likePlan' | 'collectPlan' | 'travelPlan' | 'likePlanComment' | 'likePostComment' | 'likePost' | 'collectPost' | 'follow' | 'diary' | 'suggestion' | 'feedback' | 'journey' | 'bill' | 'visit'

interface Change {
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

/** A page or list that shows such things renews itself: at once while it is seen, else when it shows again, and then once. */
export function onChange(things: Thing | Thing[], renew: (change: Change) => unknown) {
  const { visible, hooks } = usePage()
  let missed: Change | undefined

  const stop = hearChanges((thing, change) => {
    if (![things].flat().includes(thing))
      return
    if (visible.value)
      renew(change)
    else
      missed = change
  })
  const show = () => {
    const change = missed
    missed = undefined
    if (change)
      renew(change)
  }
  hooks.show.add(show)
  onScopeDispose(() => {
    stop()
    hooks.show.delete(show)
  })
}
