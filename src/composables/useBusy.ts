import { ref } from 'vue'
import { isSecondTap } from '@/kit'

/** One run of an action at a time: whatever is tapped while it is busy does nothing, nor does the second tap of a double tap. */
export function useBusy<Given extends unknown[], Result>(action: (...given: Given) => Promise<Result>) {
  const busy = ref(false)

  async function run(...given: Given): Promise<Result | undefined> {
    if (busy.value || isSecondTap())
      return undefined
    busy.value = true
    try {
      return await action(...given)
    }
    finally {
      busy.value = false
    }
  }

  return [run, busy] as const
}
