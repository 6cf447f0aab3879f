import type { signCalls } from '@contract/calls/sign'
import type { Handlers } from './handler'
import { readMood } from '../data/people/moods'
import { ok } from './handler'

export const signHandlers: Handlers<typeof signCalls> = {
  'sign/Log getDayIsSign': async ({ db, me }) => {
    const mood = me && await readMood(db, me.id)
    return ok({ is_sign: Boolean(mood), mood_name: mood?.name ?? '', mood_image: mood?.image ?? '' })
  },
}
