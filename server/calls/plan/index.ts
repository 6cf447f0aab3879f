/*
 * Joins the handler groups of the plan calls into one table. The type demands a handler for each
 * call in the contract, so a call added there without one fails the type check here.
 */
import type { planCalls } from '@contract/calls/plan'
import type { Handlers } from '../handler'
import { planAreaHandlers } from './area'
import { planBillHandlers } from './bill'
import { planBillCategoryHandlers } from './billCategories'
import { planBillTransferHandlers } from './billTransfers'
import { planDiaryHandlers } from './diary'
import { planDiscussHandlers } from './discuss'
import { planGoalHandlers } from './goal'
import { planGpsHandlers } from './gps'
import { planMarkHandlers } from './marks'
import { planMaterialHandlers } from './material'
import { planGroupHandlers, planMemberHandlers } from './members'
import { planOrderHandlers } from './orders'
import { planPickHandlers } from './picks'
import { plansHandlers } from './plans'

/**
 * With spreads, a key found in two groups silently takes the handler of the later one, so call
 * names must differ between groups.
 */
export const planHandlers: Handlers<typeof planCalls> = {
  ...plansHandlers,
  ...planAreaHandlers,
  ...planBillHandlers,
  ...planBillCategoryHandlers,
  ...planBillTransferHandlers,
  ...planDiaryHandlers,
  ...planDiscussHandlers,
  ...planGoalHandlers,
  ...planGpsHandlers,
  ...planGroupHandlers,
  ...planMarkHandlers,
  ...planMaterialHandlers,
  ...planMemberHandlers,
  ...planOrderHandlers,
  ...planPickHandlers,
}
