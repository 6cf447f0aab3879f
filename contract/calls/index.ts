import { aiCalls } from './ai'
import { appCalls } from './app'
import { chatCalls } from './chat'
import { cityCalls } from './city'
import { cosCalls } from './cos'
import { friendCalls } from './friend'
import { homeCalls } from './home'
import { mapCalls } from './map'
import { materialCalls } from './material'
import { medalCalls } from './medal'
import { notifyCalls } from './notify'
import { planCalls } from './plan'
import { planDiaryCalls } from './planDiary'
import { planMarkCalls } from './planMarks'
import { planGroupCalls, planMemberCalls } from './planMembers'
import { serviceCalls } from './services'
import { shareCalls } from './share'
import { squareCalls } from './square'
import { toolCalls } from './tools'
import { userCalls } from './user'

/** Every call between app and server: "<controller> <action>", or one dotted name for a named request. */
export const calls = {
  ...aiCalls,
  ...appCalls,
  ...chatCalls,
  ...cityCalls,
  ...cosCalls,
  ...friendCalls,
  ...homeCalls,
  ...mapCalls,
  ...materialCalls,
  ...medalCalls,
  ...notifyCalls,
  ...planCalls,
  ...planDiaryCalls,
  ...planMarkCalls,
  ...planGroupCalls,
  ...planMemberCalls,
  ...serviceCalls,
  ...shareCalls,
  ...squareCalls,
  ...toolCalls,
  ...userCalls,
}

export type Calls = typeof calls
export type CallName = keyof Calls
export type RequestName = Exclude<CallName, `${string} ${string}`>

type ControllerIn<Name> = Name extends `${infer C} ${string}` ? C : never
type ActionIn<Name, C extends string> = Name extends `${C} ${infer A}` ? A : never

export type Controller = ControllerIn<CallName>
export type ActionOf<C extends Controller> = ActionIn<CallName, C>
export type CallOf<C extends Controller, A extends ActionOf<C>> = Calls[`${C} ${A}` & CallName]
