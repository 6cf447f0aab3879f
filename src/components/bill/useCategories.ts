import type { BillCategory, OwnBillCategory } from '@contract/calls/plan/billCategories'
import { ref } from 'vue'
import { storage } from '@/kit'
import { api } from '@/utils/core/fun'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The expense categories that everybody has. */
    iconSysTemp: BillCategory[]
  }
}

/** What money can go to: everybody's categories, which stay on the phone, and the user's own. */
export function useCategories() {
  const common = ref<BillCategory[]>(storage.get('iconSysTemp') || [])
  const own = ref<OwnBillCategory[]>([])

  async function loadCommon() {
    const reply = await api.loginPost('plan/bill/Temp', 'getSysTemp')
    if (reply.code !== 1)
      return
    common.value = reply.data
    storage.set('iconSysTemp', reply.data)
  }

  async function load() {
    if (!common.value.length)
      void loadCommon()
    const reply = await api.loginPost('plan/bill/Temp', 'getUserUp')
    if (reply.code === 1)
      own.value = reply.data
    return reply
  }

  return { common, own, load }
}
