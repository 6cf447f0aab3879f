import type { PlanDetail } from '@contract/records/plan'
import type { Ref } from 'vue'
import { onScopeDispose } from 'vue'

const fields = ['is_like', 'like_number', 'is_collect', 'collect_number', 'is_ing'] as const

type Row = Record<string, unknown>

const lists = new Set<Ref<Row[]>>()

/** Cards of plans in this list show what the user does with them on pages above it. */
export function followPlans(rows: Ref<Row[]>) {
  lists.add(rows)
  onScopeDispose(() => lists.delete(rows))
}

export function tellOfPlan(plan: PlanDetail) {
  const news = Object.fromEntries(fields.map(field => [field, Number(plan[field])]))
  for (const rows of lists) {
    for (const row of rows.value) {
      if (row.id === plan.id)
        Object.assign(row, news)
    }
  }
}
