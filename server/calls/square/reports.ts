/*
 * Connects the post report calls to the shared feedback handlers, asking for sign-in before a
 * report is taken.
 */
import type { squareReportCalls } from '@contract/calls/square/reports'
import type { Handlers } from '../handler'
import { giveReasons, takeReport } from '../feedback'
import { signedIn } from '../handler'

export const squareReportHandlers: Handlers<typeof squareReportCalls> = {
  'square/Report getConfig': giveReasons,
  'square/Report addData': signedIn((context, { model }) => takeReport(context, model)),
}
