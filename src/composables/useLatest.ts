import { onScopeDispose } from 'vue'

/** Asks as often as it is told to, but only the latest question gets its answer, and none when its page has closed. */
export function useLatest<Given extends unknown[], Answer>(ask: (...given: Given) => Promise<Answer>) {
  let latest = 0
  onScopeDispose(() => latest++, true)

  return async (...given: Given): Promise<Answer | undefined> => {
    const question = ++latest
    const answer = await ask(...given)
    return question === latest ? answer : undefined
  }
}
