import type { PlanDetail, ShowStatus } from '@contract/records/plan'
import type { ShallowRef } from 'vue'
import { isOpening } from '@contract/records/plan'
import { deletion } from '@/components/plan-item/planActions'
import { useAction } from '@/composables/useAction'
import { useBusy } from '@/composables/useBusy'
import { tellChange } from '@/composables/useChanges'
import { toast, usePage } from '@/kit'
import { api, isLost } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

/** What the people of a plan decide about the whole of it. */
export function useOwnership(plan: ShallowRef<PlanDetail | undefined>, refresh: () => unknown) {
  const page = usePage()
  const [remove] = useAction(() => deletion.send(plan.value!.id), {
    ask: deletion.question,
    async done() {
      tellChange('plan')
      await page.leave('/pages/index/travels')
    },
  })

  /** Of the rules that are sent under it, the latest holds, also when a slow line brings an earlier one after it. */
  const key = newKey()
  /** Sends the rule alone, so that nothing else of the plan is written over. Answers whether it holds now. */
  const [changeVisibility] = useBusy(async ({ show_status, pass }: { show_status: ShowStatus, pass: string }) => {
    const known = plan.value!
    const typed = show_status === 'pass' && pass !== known.pass ? { pass } : {}
    const send = () => api.loginPost('plan/Plan', 'editPlan', { model: { id: known.id, show_status, ...typed, version: plan.value?.version }, key })
    let reply = await send()
    if (reply.code === 6) {
      await refresh()
      // Who opens it has agreed to what he saw: what came since, such as a ticket, he sees before he confirms again.
      if (plan.value && !isOpening(plan.value.show_status, show_status))
        reply = await send()
    }
    // It may hold all the same.
    if (isLost(reply))
      void refresh()
    if (reply.code !== 1) {
      toast(reply.msg || '网络异常，请稍后再试')
      return false
    }
    plan.value = plan.value && { ...plan.value, show_status, ...typed }
    return true
  })

  return { remove, changeVisibility }
}
