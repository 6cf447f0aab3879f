import type { Calls } from '@contract/calls'
import type { Handlers } from './handler'
import { appHandlers } from './app'
import { cityHandlers } from './city'
import { homeHandlers } from './home'
import { mapHandlers } from './map'
import { materialHandlers } from './material'
import { medalHandlers } from './medal'
import { planMarkHandlers } from './plan/marks'
import { planGroupHandlers, planMemberHandlers } from './plan/members'
import { planHandlers } from './plan/plans'
import { squareHandlers } from './square'
import { toolHandlers } from './tools'

/** Who answers each call of the contract. */
export const handlers: Partial<Handlers<Calls>> = {
  ...appHandlers,
  ...cityHandlers,
  ...homeHandlers,
  ...mapHandlers,
  ...materialHandlers,
  ...medalHandlers,
  ...planGroupHandlers,
  ...planHandlers,
  ...planMarkHandlers,
  ...planMemberHandlers,
  ...squareHandlers,
  ...toolHandlers,
}
