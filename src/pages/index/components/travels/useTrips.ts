import type { Reply } from '@contract/call'
import type { PlanCardRecord, PlanDetail } from '@contract/records/plan'
import { usePagedList } from '@/composables/usePagedList'
import { storage } from '@/kit'
import { atHand, isLost, wholePlan } from '@/utils/core/fun'

const MOST = 20

type List = 'own plans' | 'joined plans'

/** The plans of a list that were made, joined or read since it was kept: it may not know them yet. */
async function keptSince(list: List): Promise<PlanCardRecord[]> {
  const names = storage.get('atHand') || []
  const newer = names.slice(0, names.includes(list) ? names.indexOf(list) : MOST)
  const plans = await Promise.all(newer.filter(name => name.startsWith(wholePlan(''))).map(atHand.find)) as (PlanDetail | undefined)[]
  return plans.flatMap((plan) => {
    const isOwn = plan?.user_id === storage.get('keptFor')
    // A card shows nothing that a whole plan lacks.
    return plan?.user_in_plan && isOwn === (list === 'own plans') ? [plan as unknown as PlanCardRecord] : []
  })
}

/** A list of the user's trips. Until an answer comes, and where none does, it shows the first rows as they were last. */
export function useTrips(name: () => List | undefined, load: (page: number) => Promise<Reply<PlanCardRecord[]>>, answered?: (reply: Reply<PlanCardRecord[]>) => void) {
  const list = usePagedList(page => atHand.meanwhile(load(page), showLast), (reply) => {
    void remember(reply)
    answered?.(reply)
  })
  const { rows } = list

  async function showLast() {
    const known = name()
    if (!known || rows.value.length)
      return
    const last = await atHand.find(known) as PlanCardRecord[] | undefined ?? []
    const since = (await keptSince(known)).filter(({ id }) => last.every(plan => plan.id !== id))
    if (!rows.value.length && known === name())
      rows.value = [...since, ...last]
  }

  async function remember(reply: Reply<PlanCardRecord[]>) {
    const known = name()
    if (known && reply.code === 1)
      await atHand.keep(known, rows.value.slice(0, MOST))
    else if (isLost(reply))
      await showLast()
  }
  return list
}
