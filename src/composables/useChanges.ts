import type { Change, Thing } from '@/store/changes'
import { onScopeDispose } from 'vue'
import { usePage } from '@/kit'
import { hearChanges } from '@/store/changes'

export { hearChanges, tellChange } from '@/store/changes'

/**
 * A page or list that shows such things renews itself: at once while it is seen, else when it shows again.
 * It hears then of each thing that was named, as it was changed last, and once of all others.
 */
export function onChange(things: Thing | Thing[], renew: (change: Change) => unknown) {
  const { visible, hooks } = usePage()
  const missed = new Map<string, Change>()

  const stop = hearChanges((thing, change) => {
    if (![things].flat().includes(thing))
      return
    if (visible.value)
      renew(change)
    else
      missed.set(change.id ? `${thing} ${change.id}` : '', change)
  })
  const show = () => {
    const changes = [...missed.values()]
    missed.clear()
    changes.forEach(change => renew(change))
  }
  hooks.show.add(show)
  onScopeDispose(() => {
    stop()
    hooks.show.delete(show)
  })
}
