import type { planCalls } from '@contract/calls/plan'
import type { Handlers } from '../handler'
import { planAreaHandlers } from './area'
import { planDiaryHandlers } from './diary'
import { planMarkHandlers } from './marks'
import { planMaterialHandlers } from './material'
import { planGroupHandlers, planMemberHandlers } from './members'
import { plansHandlers } from './plans'

export const planHandlers: Handlers<typeof planCalls> = {
  ...plansHandlers,
  ...planAreaHandlers,
  ...planDiaryHandlers,
  ...planGroupHandlers,
  ...planMarkHandlers,
  ...planMaterialHandlers,
  ...planMemberHandlers,
}
