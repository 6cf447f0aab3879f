import { ref } from 'vue'

/** One run of an action at a time: whatever is tapped while it is busy does nothing. */
export function useBusy<Given extends unknown[], Result>(action: (...given: Given) => Promise<Result>) {
  const busy = ref(false)

  async function run(...given: Given): Promise<Result | undefined> {
    if (busy.value)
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
