import { useMarks } from '@/composables/useMarks'
import { toast } from '@/kit'

/** Ends trips one at a time; answers whether the trip has ended. */
export function useEndTrip() {
  const [travel, planIng] = useMarks('travelPlan')

  async function endTrip(plan_id: number): Promise<boolean> {
    const done = await travel({ id: plan_id, is_ing: true })
    if (done)
      toast(done.msg)
    return !!done
  }

  return { planIng, endTrip }
}
