import type { OwnBillCategory } from '@contract/calls/plan/billCategories'
import { ref } from 'vue'
import { api } from '@/utils/core/fun'

/** What the user's money can go to beside everybody's categories. */
export function useCategories() {
  const own = ref<OwnBillCategory[]>([])

  async function load() {
    const reply = await api.loginPost('plan/bill/Temp', 'getUserUp')
    if (reply.code === 1)
      own.value = reply.data
    return reply
  }

  return { own, load }
}
