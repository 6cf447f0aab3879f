/*
 * Declares two calls: one fetches the reasons, the other sends a report.
 */
import type { Reason } from '../feedback'
import { call } from '../../call'
import { report } from '../feedback'

export const squareReportCalls = {
  'square/Report getConfig': call({}).answers<Reason[]>(),
  'square/Report addData': call({ model: report }).answers<boolean>(),
}
