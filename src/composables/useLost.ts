import { ref, watch } from 'vue'
import { lineReturns } from '@/kit'
import { useBusy } from './useBusy'

/** Whether the last answer to `ask` never came, which whoever asks writes here: it asks again when the line is back. */
export function useLost(ask: () => unknown) {
  const lost = ref(false)
  const [askAgain] = useBusy(async () => {
    // It may have died again, and come back, while this was asked.
    for (let returns = -1; lost.value && returns !== lineReturns.value;) {
      returns = lineReturns.value
      await ask()
    }
  })
  // The answer that shows that it is back may be the one that was missed: it arrives first.
  watch(lineReturns, () => setTimeout(askAgain))
  return lost
}
