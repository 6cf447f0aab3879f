/*
 * Pairs two records about one plan's bill, each with its own request, so that a page reads them
 * separately but refreshes both through one `load`, which rejects as soon as either reload does.
 */
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

/** What a trip has cost, altogether and by category. */
export function useFigures(planId: () => number) {
  const { record: info, reload: loadInfo } = useRecord(() => api.loginPost('plan/bill/Info', 'getInfo', { plan_id: planId() }))
  const { record: groups, reload: loadGroups } = useRecord(() => api.loginPost('plan/bill/Info', 'getGroupList', { plan_id: planId() }))

  return { info, groups, load: () => Promise.all([loadInfo(), loadGroups()]) }
}
