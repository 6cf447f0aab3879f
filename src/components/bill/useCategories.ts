import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

/** What the user's money can go to beside everybody's categories. */
export function useCategories() {
  const { record: own, frame, reload: load } = useRecord(() => api.loginPost('plan/bill/Temp', 'getUserUp'))
  return { own, frame, load }
}
