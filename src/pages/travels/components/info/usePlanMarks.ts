import type { PlanDetail } from '@contract/records/plan'
import type { ShallowRef } from 'vue'
import { followMarks, useMarks } from '@/composables/useMarks'
import { toast } from '@/kit'

/** What a reader does with the plan of the page for himself: likes it, collects it, travels it. */
export function usePlanMarks(plan: ShallowRef<PlanDetail | undefined>) {
  followMarks(() => [plan.value])

  /** Answers whether the mark has just been set. */
  function onPlan([toggle]: ReturnType<typeof useMarks<'likePlan' | 'collectPlan' | 'travelPlan'>>) {
    return async () => {
      const done = plan.value && await toggle(plan.value)
      if (!done)
        return false
      toast(done.msg)
      // The page draws a plan anew when it is another record.
      plan.value = plan.value && { ...plan.value }
      return done.on
    }
  }

  return { like: onPlan(useMarks('likePlan')), collect: onPlan(useMarks('collectPlan')), travel: onPlan(useMarks('travelPlan')) }
}
