/*
 * Hands a signed-in user's report to the shared feedback code, where mode becomes the group and
 * name the text, and lets anybody read the target.
 */
import type { userReportCalls } from '@contract/calls/user/reports'
import type { Handlers } from '../handler'
import { readTarget } from '../../data/people/target'
import { takeReport } from '../feedback'
import { ok, signedIn } from '../handler'

export const userReportHandlers: Handlers<typeof userReportCalls> = {
  'user/Examine addLog': signedIn((context, { pid, mode, name, note, images }) => takeReport(context, { pid, group: mode, report_text: name, note, images })),
  'user/Target getSysConfig': async ({ db }) => ok(await readTarget(db)),
}
