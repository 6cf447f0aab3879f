import type { Calls } from '@contract/calls'
import type { Handlers } from './handler'
import { appHandlers } from './app'

/** Who answers each call of the contract. */
export const handlers: Partial<Handlers<Calls>> = {
  ...appHandlers,
}
