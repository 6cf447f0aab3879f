import type { PlanDetail } from '@contract/records/plan'
import type { ShallowRef } from 'vue'
import { toast } from '@/kit'
import { api } from '@/utils/core/fun'

const marks = {
  like: { controller: 'plan/Like', flag: 'is_like', counter: 'like_number' },
  collect: { controller: 'plan/Collect', flag: 'is_collect', counter: 'collect_number' },
  trip: { controller: 'plan/Ing', flag: 'is_ing', counter: undefined },
} as const

/** What a reader does with a plan for himself: likes it, collects it, travels it. */
export function usePlanMarks(plan: ShallowRef<PlanDetail | undefined>) {
  const running = new Set<keyof typeof marks>()

  /** Sets or clears the mark; answers whether it has just been set. */
  return async function toggle(mark: keyof typeof marks): Promise<boolean> {
    const before = plan.value
    if (!before || running.has(mark))
      return false
    const { controller, flag, counter } = marks[mark]
    const on = !before[flag]
    running.add(mark)
    const reply = await api.loginPost(controller, 'edit', { plan_id: before.id, type: on ? 1 : 0 })
    running.delete(mark)
    if (reply.msg)
      toast(reply.msg)
    if (reply.code !== 1)
      return false
    if (plan.value)
      plan.value = { ...plan.value, [flag]: on, ...counter && { [counter]: Math.max(0, plan.value[counter] + (on ? 1 : -1)) } }
    return on
  }
}
