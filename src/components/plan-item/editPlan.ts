import type { DayStructure } from '@contract/records/plan'
import { watch } from 'vue'
import { loading, push, topPage } from '@/kit'
import { api } from '@/utils/core/fun'

/** The day that each open plan shows. */
const shownDays = new Map<number, DayStructure | undefined>()
export const showsDay = (plan_id: number, day?: DayStructure) => void shownDays.set(plan_id, day)

/** Opens a plan's editor, on the same day, to those whom the server lets in. */
export async function editPlan(plan_id: number, day = shownDays.get(plan_id)) {
  const asked = topPage.value
  // On a dead line the answer takes more than a minute: he reads on, and isn't taken away from where he is by then.
  const done = loading('权限验证', { mask: false })
  watch(topPage, done, { once: true })
  const reply = await api.loginPost('plan/Edit', 'userCanEdit', { plan_id }, true)
  done()
  if (reply.code === 1 && topPage.value === asked)
    void push(`/pages/travels/third?id=${plan_id}${day ? `&day=${day.temp_id}` : ''}`)
}
