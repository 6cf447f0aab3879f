import type { Reply } from '@contract/call'
import { usePagedList } from '@/composables/usePagedList'
import { atHand, isLost } from '@/utils/core/fun'

const MOST = 20

/** A list of the user's trips. Until an answer comes, and where none does, it shows the first rows as they were last. */
export function useTrips<Row>(name: () => string | undefined, load: (page: number) => Promise<Reply<Row[]>>, answered?: (reply: Reply<Row[]>) => void) {
  const list = usePagedList(page => atHand.meanwhile(load(page), showLast), (reply) => {
    void remember(reply)
    answered?.(reply)
  })
  const { rows } = list

  async function showLast() {
    const known = name()
    const last = known && !rows.value.length && await atHand.find(known)
    if (last && !rows.value.length && known === name())
      rows.value = last as Row[]
  }

  async function remember(reply: Reply<Row[]>) {
    const known = name()
    if (known && reply.code === 1)
      await atHand.keep(known, rows.value.slice(0, MOST))
    else if (isLost(reply))
      await showLast()
  }
  return list
}
