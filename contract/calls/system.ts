import { call } from '../call'

export const systemCalls = {
  /** The address of a cover for a plan that has none. */
  'system/Image randPlanImg': call({}).answers<string>(),
}
