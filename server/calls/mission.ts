/*
 * Gives the app the preferences that the planner knows, without touching the database.
 */
import type { missionCalls } from '@contract/calls/mission'
import type { Handlers } from './handler'
import { preferences } from '../planner/wish/interests'
import { ok } from './handler'

export const missionHandlers: Handlers<typeof missionCalls> = {
  'mission/Tag getConfig': () => ok({ like: preferences }),
}
