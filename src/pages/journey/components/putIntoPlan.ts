import type { Reply } from '@contract/call'
import type { DayStructure, PlanItemRecord } from '@contract/records/plan'
import { newDays } from '@contract/records/plan'
import { api, time } from '@/utils/core/fun'

/** Somebody who saves all the time must not keep us here for ever. */
const TRIES = 5

/** The day on which a journey begins, else the first one. */
function dayOf({ type, value }: PlanItemRecord, days: DayStructure[]): number {
  const begins = type === 'traffic' && value.list[0]?.startTime
  return begins ? Math.max(0, days.findIndex(({ date }) => date && time.clockText(begins).startsWith(time.dayOf(date)))) : 0
}

/** Puts an item at the top of its day in a plan. Where somebody else saves the plan meanwhile, it goes on top of what he saved. */
export async function putIntoPlan(planId: number, item: PlanItemRecord): Promise<Reply<unknown>> {
  for (let tries = TRIES; tries > 0; tries--) {
    const plan = await api.loginPost('plan/Plan', 'getData', { plan_id: planId })
    if (plan.code !== 1 || !plan.data)
      return { code: plan.code === 401 ? 401 : 0, msg: plan.msg }
    const { plan_json, version } = plan.data
    const days = plan_json.list.length ? plan_json.list : newDays(1)
    // A first try may have arrived without an answer, before somebody else saved.
    if (days.some(({ componentList }) => componentList.some(({ temp_id }) => temp_id === item.temp_id)))
      return { code: 1, msg: '', data: true }
    const at = dayOf(item, days)
    const list = days.with(at, { ...days[at]!, componentList: [item, ...days[at]!.componentList] })
    const reply = await api.loginPost('plan/Plan', 'editPlan', { model: { id: planId, plan_json: { ...plan_json, list }, version } })
    if (reply.code !== 6)
      return reply
  }
  return { code: 0, msg: '计划正在被其他人编辑，请稍后再试' }
}
