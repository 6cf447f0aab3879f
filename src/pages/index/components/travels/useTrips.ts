import type { Reply } from '@contract/call'
import { usePagedList } from '@/composables/usePagedList'
import { atHand, isLost } from '@/utils/core/fun'

const MOST = 20

/** A list of the user's trips. Where no answer comes, it shows the first rows as they were last. */
export function useTrips<Row>(name: () => string | undefined, load: (page: number) => Promise<Reply<Row[]>>, answered?: (reply: Reply<Row[]>) => void) {
  const list = usePagedList(load, (reply) => {
    void remember(reply)
    answered?.(reply)
  })
  const { rows } = list

  async function remember(reply: Reply<Row[]>) {
    const known = name()
    if (!known)
      return
    if (reply.code === 1)
      return atHand.keep(known, rows.value.slice(0, MOST))
    const last = isLost(reply) && !rows.value.length && await atHand.find(known)
    if (last && !rows.value.length && known === name())
      rows.value = last as Row[]
  }
  return list
}
