import { computed, watch } from 'vue'
import { billDrafts, readBillDrafts } from '@/store/billDrafts'
import { whenSignedIn } from '@/utils/core/fun'

/** A plan's expenses that were typed without a line; `sent` runs when some of them have gone. */
export function useWaitingBills(planId: () => number, sent?: () => unknown) {
  whenSignedIn(readBillDrafts)
  const waiting = computed(() => billDrafts.value.filter(({ model }) => Number(model.plan_id) === planId()))

  watch(() => waiting.value.length, (now, before) => now < before && sent?.())
  return waiting
}
