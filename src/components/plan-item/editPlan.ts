import { loading, push } from '@/kit'
import { api } from '@/utils/core/fun'

/** Opens a plan's editor to those whom the server lets in. */
export async function editPlan(plan_id: number) {
  const done = loading('权限验证', { mask: true })
  const reply = await api.loginPost('plan/Edit', 'userCanEdit', { plan_id }, true)
  done()
  if (reply.code === 1)
    void push(`/pages/travels/third?id=${plan_id}`)
}
