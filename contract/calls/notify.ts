import { call } from '../call'

export const notifyCalls = {
  /** How many notices the reader hasn't seen. */
  'notify/Log getNotMsg': call({}).answers<number>(),
}
