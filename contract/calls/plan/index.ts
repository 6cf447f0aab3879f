import { planAreaCalls } from './area'
import { planDiaryCalls } from './diary'
import { planMarkCalls } from './marks'
import { planMaterialCalls } from './material'
import { planGroupCalls, planMemberCalls } from './members'
import { plansCalls } from './plans'

export const planCalls = {
  ...plansCalls,
  ...planAreaCalls,
  ...planDiaryCalls,
  ...planGroupCalls,
  ...planMarkCalls,
  ...planMaterialCalls,
  ...planMemberCalls,
}
