import type { Calls } from '@contract/calls'
import type { Handlers } from './handler'
import { appHandlers } from './app'
import { planMarkHandlers } from './plan/marks'
import { planGroupHandlers, planMemberHandlers } from './plan/members'
import { planHandlers } from './plan/plans'

/** Who answers each call of the contract. */
export const handlers: Partial<Handlers<Calls>> = {
  ...appHandlers,
  ...planHandlers,
  ...planMarkHandlers,
  ...planMemberHandlers,
  ...planGroupHandlers,
}
