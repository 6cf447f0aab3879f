import type { squareReportCalls } from '@contract/calls/square/reports'
import type { Handlers } from '../handler'
import { giveReasons, takeReport } from '../feedback'
import { signedIn } from '../handler'
import { sentOnce } from '../sentOnce'

export const squareReportHandlers: Handlers<typeof squareReportCalls> = {
  'square/Report getConfig': giveReasons,
  'square/Report addData': signedIn(sentOnce('report', (context, { model }) => takeReport(context, model))),
}
