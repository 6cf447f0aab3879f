import type { Change, Thing } from '@/store/changes'
import { onScopeDispose } from 'vue'
import { usePage } from '@/kit'
import { hearChanges } from '@/store/changes'

export { hearChanges, tellChange } from '@/store/changes'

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
