import type { PlanCardRecord } from '@contract/records/plan'
import { confirm } from '@/kit'
import { api } from '@/utils/core/fun'

async function membersOf(plan_id: number): Promise<number[] | undefined> {
  const reply = await api.ownPost('plan/Friend', 'getPlanUserList', { plan_id })
  return reply.code === 1 ? reply.data.map(({ user_id }) => user_id) : undefined
}

/**
 * Before a plan is passed on: those outside a private one can't open it, and whoever passes it on decides. Receivers are
 * named by their ids, or by the plan in whose chat they talk; a link or a poster may reach anybody.
 */
export async function mayPassOn({ id, show_status }: Pick<PlanCardRecord, 'id' | 'show_status'>, receivers?: number[] | { plan: number }): Promise<boolean> {
  if (show_status !== 'self')
    return true
  if (!receivers)
    return confirm({ content: '这是私密计划，仅成员可以查看，其他人打不开。仍要分享吗？', confirmText: '仍然分享' })
  const [members, readers] = await Promise.all([membersOf(id), Array.isArray(receivers) ? receivers : membersOf(receivers.plan)])
  const outsiders = members && readers?.filter(id => !members.includes(id)).length
  const who = readers?.length === 1 ? '对方' : `其中${outsiders}人`
  return !outsiders || confirm({ content: `这是私密计划，仅成员可以查看，${who}打不开。仍要发送吗？`, confirmText: '仍然发送' })
}
