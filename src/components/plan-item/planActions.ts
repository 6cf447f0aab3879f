import type { PlanCardRecord } from '@contract/records/plan'
import { confirm, toast } from '@/kit'
import { api, atHand, wholePlan } from '@/utils/core/fun'

export interface PlanAction {
  text: string
  /** Stands in red. */
  danger?: boolean
  /** Answers "gone" when the plan has left the list that it stood in, "moved" when it stands elsewhere in it. */
  run: (plan: PlanCardRecord) => unknown
}

/** Deletes a plan, or leaves it to those who travel in it. */
export const deletion = {
  question: { content: '有其他成员或付费购买者的计划会留给他们，其余的将无法恢复，确定删除吗？', confirmText: '删除', danger: true },
  async send(plan_id: number, showError?: boolean) {
    const reply = await api.loginPost('plan/Plan', 'removePlan', { plan_id }, showError)
    if (reply.code === 1)
      atHand.drop(wholePlan(plan_id))
    return reply
  },
}

/** Puts a plan among the archived ones, or takes it out. */
export function filing(mode: 0 | 1) {
  return {
    question: { title: mode ? '是否归档该计划' : '是否取消归档该计划', content: '' },
    send: (plan_id: number, showError?: boolean) => api.loginPost('plan/Plan', 'setPlanFinish', { plan_id, mode }, showError),
  }
}

/** Asks first; the plan goes once the server has said yes. */
export async function dismiss({ id }: PlanCardRecord, { question, send }: typeof deletion | ReturnType<typeof filing>) {
  if (!await confirm(question))
    return undefined
  const reply = await send(id, true)
  if (reply.code !== 1)
    return undefined
  toast(reply.msg)
  return 'gone'
}

export async function pin({ id, is_top }: PlanCardRecord) {
  const reply = await api.loginPost('plan/Plan', 'editTop', { id, mode: is_top ? 0 : 1 }, true)
  if (reply.code !== 1)
    return undefined
  toast(reply.msg)
  return 'moved'
}

export const takeOut: PlanAction = { text: '取消归档', danger: true, run: plan => dismiss(plan, filing(0)) }
