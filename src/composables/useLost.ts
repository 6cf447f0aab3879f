import { ref, watch } from 'vue'
import { lineReturns } from '@/kit'

/** Whether the last answer to `ask` never came, which whoever asks writes here: it asks again when the line is back. */
export function useLost(ask: () => unknown) {
  const lost = ref(false)
  // The answer that shows that it is back may be the one that was missed: it arrives first.
  watch(lineReturns, () => setTimeout(() => lost.value && ask()))
  return lost
}
