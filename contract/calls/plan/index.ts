/*
 * Merges the call tables of the plan pages into one object, in which the call's full name is the
 * key and its value carries the input schema and the answer's type.
 */
import { planAreaCalls } from './area'
import { planBillCalls } from './bill'
import { planBillCategoryCalls } from './billCategories'
import { planBillTransferCalls } from './billTransfers'
import { planDiaryCalls } from './diary'
import { planDiscussCalls } from './discuss'
import { planGoalCalls } from './goal'
import { planGpsCalls } from './gps'
import { planMarkCalls } from './marks'
import { planMaterialCalls } from './material'
import { planGroupCalls, planMemberCalls } from './members'
import { planOrderCalls } from './orders'
import { planPickCalls } from './picks'
import { plansCalls } from './plans'

/**
 * A name that occurs in two tables silently takes the later spread's entry, so names must differ
 * across all of them. Case counts: 'plan/Plan', 'plan/plan' and 'Plan/plan' are different
 * prefixes.
 */
export const planCalls = {
  ...plansCalls,
  ...planAreaCalls,
  ...planBillCalls,
  ...planBillCategoryCalls,
  ...planBillTransferCalls,
  ...planDiaryCalls,
  ...planDiscussCalls,
  ...planGoalCalls,
  ...planGpsCalls,
  ...planGroupCalls,
  ...planMarkCalls,
  ...planMaterialCalls,
  ...planMemberCalls,
  ...planOrderCalls,
  ...planPickCalls,
}
