import type { LockedPlan, PlanDetail } from '@contract/records/plan'
import { readPlan } from '@contract/records/plan'
import { computed, shallowRef } from 'vue'
import { keepCheckIns, markCheckIns } from '@/composables/checkIns'
import { meetTravellers } from '@/composables/travellers'
import { tellChange } from '@/composables/useChanges'
import { useLater } from '@/composables/useLater'
import { useLost } from '@/composables/useLost'
import { toast, usePage } from '@/kit'
import { api, atHand, isLost, tools, whenSignedIn, wholePlan } from '@/utils/core/fun'

/** What stands on the page: nothing yet, the plan, its closed door, or nothing that could be shown. */
type View = 'loading' | 'open' | 'locked' | 'lost'

/** The plan of the page, as far as its reader may see it. A change of it is a new record, so that what stayed the same isn't drawn again. */
export function usePlan(id: number | string) {
  const page = usePage()
  const plan = shallowRef<PlanDetail>()
  const preview = shallowRef<LockedPlan>()
  const lost = useLost(load)
  /** What is shown may have changed since. */
  const missed = useLost(refresh)
  const view = computed<View>(() => lost.value ? 'lost' : plan.value ? 'open' : preview.value ? 'locked' : 'loading')

  const goBack = useLater(() => tools.goBack(), 500)

  function leave(text: string) {
    toast(text)
    goBack()
  }

  function open(detail: PlanDetail) {
    preview.value = undefined
    plan.value = plan.value ? { ...detail, plan_json: keepCheckIns(detail.plan_json, plan.value.plan_json) } : detail
    page.setTitle(detail.name)
    void whenSignedIn(checkIns)
  }

  const unmarked = useLost(checkIns)
  async function checkIns() {
    const content = plan.value!.plan_json
    const marked = await markCheckIns(content)
    unmarked.value = !marked
    if (!marked || marked === content || plan.value?.plan_json !== content)
      return
    plan.value = { ...plan.value, plan_json: marked }
    takeAlong()
  }

  let counted = false

  /** One a visit; the plan's own people don't count. */
  function countView({ user_in_plan }: PlanDetail) {
    if (!counted && !user_in_plan)
      void api.post('plan/View', 'addView', { plan_id: id })
    counted = true
  }

  const kept = wholePlan(id)

  /** His own trips go with him to where there is no line. */
  function takeAlong() {
    if (plan.value?.user_in_plan || plan.value?.is_ing)
      void atHand.keep(kept, plan.value)
  }

  /** Without a line, or on one that is silent, a trip is read as it was last. */
  async function openKept() {
    const known = view.value === 'loading' ? await atHand.find(kept) as PlanDetail | undefined : undefined
    // An answer may have come meanwhile.
    if (!known || view.value !== 'loading')
      return
    open({ ...readPlan(known), id: known.id })
    toast('网络异常，显示上次的内容')
  }

  async function load() {
    lost.value = false
    const reply = await atHand.meanwhile(api.post('plan/Plan', 'getData', { plan_id: id }), openKept)
    if (reply.code === 1 && reply.data) {
      open({ ...readPlan(reply.data), id: reply.data.id })
      countView(reply.data)
      takeAlong()
      if (reply.data.user_in_plan)
        void meetTravellers(reply.data.id)
    }
    else if (isLost(reply)) {
      await openKept()
      lost.value = !plan.value
      missed.value = !lost.value
    }
    else if (reply.code === 3) {
      atHand.drop(kept)
      plan.value = undefined
      preview.value = reply.data
      page.setTitle(reply.data.name)
    }
    else if (reply.code === 1) {
      leave('内存不存在')
    }
    else if (reply.code === 0) {
      atHand.drop(kept)
      // The plan tab may still show it.
      tellChange('plan')
      leave('计划已被删除')
    }
    else {
      lost.value = !plan.value
    }
  }

  /** Back on the page: the counters are asked for again, the days only when somebody has saved them meanwhile. */
  async function refresh() {
    const known = plan.value
    if (!known)
      return view.value === 'loading' ? undefined : load()
    const reply = await api.post('plan/Plan', 'getData', { plan_id: id, mini: 1 })
    missed.value = isLost(reply)
    // A like given meanwhile is newer than this answer.
    if (missed.value || plan.value !== known)
      return
    if (reply.code === 1 && reply.data?.version === known.version)
      open({ ...reply.data, plan_json: known.plan_json })
    else
      await load()
  }

  return { plan, preview, view, load, refresh, takeAlong }
}
