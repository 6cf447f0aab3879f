import { friendCalls } from './friend'

/** Every call between app and server, named "<controller> <action>". */
export const calls = {
  ...friendCalls,
}

export type Calls = typeof calls
export type CallName = keyof Calls
export type Controller = CallName extends infer Name ? Name extends `${infer C} ${string}` ? C : never : never
export type ActionOf<C extends string> = CallName extends infer Name ? Name extends `${C} ${infer A}` ? A : never : never
