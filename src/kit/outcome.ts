/** What comes of something that the user may refuse or cancel, and the phone may fail at. */
export type Outcome<Value>
  = | { ok: true, value: Value }
    | { ok: false, why: 'cancelled' | 'refused' | 'failed', message: string }
