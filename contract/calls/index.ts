/*
 * Merges the calls of all areas into one record and derives from its keys the types by which a
 * call is named, whole or as controller and action. A new call thus needs no entry in the types
 * below. Names must be unique across the areas: a later spread replaces an equal key without an
 * error.
 */
import { addressCalls } from './address'
import { afterSaleCalls } from './afterSale'
import { aiCalls } from './ai'
import { baocheCalls } from './baoche'
import { cacheCalls } from './cache'
import { chatCalls } from './chat'
import { cityCalls } from './city'
import { commonCalls } from './common'
import { cosCalls } from './cos'
import { couponCalls } from './coupon'
import { designCalls } from './design'
import { eventCalls } from './event'
import { feedbackCalls } from './feedback'
import { friendCalls } from './friend'
import { helpCalls } from './help'
import { journeyCalls } from './journey'
import { mapCalls } from './map'
import { medalCalls } from './medal'
import { missionCalls } from './mission'
import { moneyCalls } from './money'
import { notifyCalls } from './notify'
import { orderCalls } from './order'
import { otherCalls } from './other'
import { payCalls } from './pay'
import { planCalls } from './plan'
import { shareCalls } from './share'
import { shopCalls } from './shop'
import { signCalls } from './sign'
import { squareCalls } from './square'
import { storeCalls } from './store'
import { systemCalls } from './system'
import { tagCalls } from './tag'
import { taskCalls } from './task'
import { toolCalls } from './tools'
import { userCalls } from './user'
import { webCalls } from './web'
import { wxcodeCalls } from './wxcode'

/** Every call between app and server: "<controller> <action>", or one dotted name for a named request. A call stands in the file named by the first word of its controller. */
export const calls = {
  ...addressCalls,
  ...afterSaleCalls,
  ...aiCalls,
  ...cacheCalls,
  ...baocheCalls,
  ...moneyCalls,
  ...otherCalls,
  ...chatCalls,
  ...cityCalls,
  ...commonCalls,
  ...cosCalls,
  ...couponCalls,
  ...designCalls,
  ...eventCalls,
  ...feedbackCalls,
  ...friendCalls,
  ...helpCalls,
  ...journeyCalls,
  ...mapCalls,
  ...medalCalls,
  ...missionCalls,
  ...notifyCalls,
  ...orderCalls,
  ...payCalls,
  ...planCalls,
  ...shareCalls,
  ...shopCalls,
  ...signCalls,
  ...squareCalls,
  ...storeCalls,
  ...systemCalls,
  ...tagCalls,
  ...taskCalls,
  ...toolCalls,
  ...userCalls,
  ...webCalls,
  ...wxcodeCalls,
}

export type Calls = typeof calls
export type CallName = keyof Calls
/**
 * Names with a space drop out: 'common.init' stays, 'chat/Log getLogList' goes.
 */
export type RequestName = Exclude<CallName, `${string} ${string}`>

/**
 * Works through a union name by name and splits at the first space: 'cos getKey' gives 'cos',
 * while a dotted name gives `never` and so vanishes from the union.
 */
type ControllerIn<Name> = Name extends `${infer C} ${string}` ? C : never
/**
 * The space must follow the controller directly, so 'chat/Log' doesn't pick up the action of
 * 'chat/Log/getNewLogTap getNewLogTap'.
 */
type ActionIn<Name, C extends string> = Name extends `${C} ${infer A}` ? A : never

export type Controller = ControllerIn<CallName>
export type ActionOf<C extends Controller> = ActionIn<CallName, C>
/**
 * The compiler can't prove for generic `C` and `A` that the joined text is a key; the intersection
 * with `CallName` makes it one, and changes nothing for a pair that exists.
 */
export type CallOf<C extends Controller, A extends ActionOf<C>> = Calls[`${C} ${A}` & CallName]
