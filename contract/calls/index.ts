import { appCalls } from './app'
import { friendCalls } from './friend'
import { planCalls } from './plan'
import { planMarkCalls } from './planMarks'
import { planGroupCalls, planMemberCalls } from './planMembers'
import { serviceCalls } from './services'

/** Every call between app and server: "<controller> <action>", or one dotted name for a named request. */
export const calls = {
  ...appCalls,
  ...friendCalls,
  ...planCalls,
  ...planMarkCalls,
  ...planMemberCalls,
  ...planGroupCalls,
  ...serviceCalls,
}

export type Calls = typeof calls
export type CallName = keyof Calls
export type RequestName = Exclude<CallName, `${string} ${string}`>

type ControllerIn<Name> = Name extends `${infer C} ${string}` ? C : never
type ActionIn<Name, C extends string> = Name extends `${C} ${infer A}` ? A : never

export type Controller = ControllerIn<CallName>
export type ActionOf<C extends Controller> = ActionIn<CallName, C>
export type CallOf<C extends Controller, A extends ActionOf<C>> = Calls[`${C} ${A}` & CallName]
