import type { PlanDetail } from '@contract/records/plan'
import { onScopeDispose } from 'vue'

const fields = ['is_like', 'like_number', 'is_collect', 'collect_number', 'is_ing'] as const

type Row = Record<string, unknown>

const lists = new Set<() => Row[]>()

/** These cards of plans show what the user does with the plans on pages above them. */
export function followPlans(rows: () => Row[]) {
  lists.add(rows)
  onScopeDispose(() => lists.delete(rows))
}

export function tellOfPlan(plan: PlanDetail) {
  const news = Object.fromEntries(fields.map(field => [field, Number(plan[field])]))
  for (const rows of lists) {
    for (const row of rows()) {
      if (row.id === plan.id)
        Object.assign(row, news)
    }
  }
}
