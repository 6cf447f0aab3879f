/*
 * Answers with a scene picture picked by a random whole number from 0 to 999,999.
 */
import type { systemCalls } from '@contract/calls/system'
import type { Handlers } from './handler'
import { randomInt } from 'node:crypto'
import { pictures } from '../pictures/urls'
import { ok } from './handler'

export const systemHandlers: Handlers<typeof systemCalls> = {
  'system/Image randPlanImg': () => ok(pictures.scene(randomInt(1_000_000))),
}
