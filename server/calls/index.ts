import type { Calls } from '@contract/calls'
import type { Handlers } from './handler'
import { aiHandlers } from './ai'
import { appHandlers } from './app'
import { chatHandlers } from './chat'
import { cityHandlers } from './city'
import { cosHandlers } from './cos'
import { friendHandlers } from './friend'
import { homeHandlers } from './home'
import { laterHandlers } from './later'
import { mapHandlers } from './map'
import { materialHandlers } from './material'
import { medalHandlers } from './medal'
import { notifyHandlers } from './notify'
import { planDiaryHandlers } from './plan/diary'
import { planMarkHandlers } from './plan/marks'
import { planGroupHandlers, planMemberHandlers } from './plan/members'
import { planHandlers } from './plan/plans'
import { shareHandlers } from './share'
import { squareHandlers } from './square'
import { toolHandlers } from './tools'
import { infoHandlers } from './user/info'
import { signInHandlers } from './user/signIn'

/** Who answers each call of the contract. */
export const handlers: Handlers<Calls> = {
  ...aiHandlers,
  ...appHandlers,
  ...chatHandlers,
  ...cityHandlers,
  ...cosHandlers,
  ...friendHandlers,
  ...homeHandlers,
  ...laterHandlers,
  ...mapHandlers,
  ...materialHandlers,
  ...medalHandlers,
  ...notifyHandlers,
  ...planDiaryHandlers,
  ...planMarkHandlers,
  ...planGroupHandlers,
  ...planMemberHandlers,
  ...planHandlers,
  ...shareHandlers,
  ...squareHandlers,
  ...toolHandlers,
  ...infoHandlers,
  ...signInHandlers,
}
