import type { BillGroup, BillInfo } from '@contract/calls/plan/bill'
import { ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { api } from '@/utils/core/fun'

/** What a trip has cost, altogether and by category. */
export function useFigures(planId: () => number) {
  const info = ref<BillInfo>()
  const groups = ref<BillGroup[]>([])

  const ask = useLatest(() => Promise.all([
    api.loginPost('plan/bill/Info', 'getInfo', { plan_id: planId() }),
    api.loginPost('plan/bill/Info', 'getGroupList', { plan_id: planId() }),
  ]))

  async function load() {
    const [figures, categories] = await ask() ?? []
    if (figures?.code === 1)
      info.value = figures.data
    if (categories?.code === 1)
      groups.value = categories.data
  }

  return { info, groups, load }
}
