import { ref } from 'vue'
import { toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** Ends trips one at a time; answers whether the trip has ended. */
export function useEndTrip() {
  const planIng = ref(false)

  async function endTrip(plan_id: number): Promise<boolean> {
    if (planIng.value)
      return false
    planIng.value = true
    const reply = await api.loginPost('plan/Ing', 'edit', { plan_id, type: 0 }, true)
    planIng.value = false
    if (reply.code === 1)
      toast(reply.msg)
    return reply.code === 1
  }

  return { planIng, endTrip }
}
