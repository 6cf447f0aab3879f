/** What comes of something that the user may refuse or cancel, and the phone may fail at. */
export type Outcome<Value>
  = | { ok: true, value: Value }
    | { ok: false, why: 'cancelled' | 'refused' | 'failed', message: string }

export const outcome = {
  done: <Value>(value: Value): Outcome<Value> => ({ ok: true, value }),
  cancelled: (message = ''): Outcome<never> => ({ ok: false, why: 'cancelled', message }),
  refused: (message = ''): Outcome<never> => ({ ok: false, why: 'refused', message }),
  failed: (message = ''): Outcome<never> => ({ ok: false, why: 'failed', message }),

  /** Reads what the browser threw: a denied permission is the user's refusal, an abort is a cancel. */
  thrown(reason: unknown): Outcome<never> {
    const { name = '', message = String(reason) } = reason instanceof Error || reason instanceof DOMException ? reason : {}
    if (name === 'NotAllowedError' || name === 'SecurityError')
      return outcome.refused(message)
    return name === 'AbortError' ? outcome.cancelled(message) : outcome.failed(message)
  },
}
