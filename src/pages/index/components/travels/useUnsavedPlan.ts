import type { PlanDraft } from '@/store/planDrafts'
import { blankPlan } from '@contract/records/plan'
import { shallowRef } from 'vue'
import { onShow, push } from '@/kit'
import { isHeld } from '@/store/holds'
import { draftsOf } from '@/store/planDrafts'
import { ownId } from '@/utils/core/fun'

/** A new plan that never reached the server. The editor keeps it, and drops it once it is saved. */
export function useUnsavedPlan() {
  const draft = shallowRef<PlanDraft>()

  /** Until the next look. */
  const hide = () => { draft.value = undefined }

  onShow(async () => {
    const drafts = draftsOf(await ownId() ?? 0)
    for (const latest of await drafts.list()) {
      // What is open in another window goes on there.
      if (latest.id <= 0 && !await isHeld(latest.key) && !await drafts.findPlan(latest.key))
        return void (draft.value = latest)
    }
    hide()
  })

  function goOn({ key, head }: PlanDraft) {
    return push('/pages/travels/third', { key, model: { ...blankPlan(), ...head } })
  }

  return { draft, goOn, hide }
}
