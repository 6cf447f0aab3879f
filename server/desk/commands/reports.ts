/*
 * Lists the waiting reports or settles one of them, by the first word after the command's name.
 * The answer is text, or undefined for words that don't fit, and then the desk's route prints the
 * help.
 */
import type { Command } from '../command'
import { settleReport, waitingReports } from '../../data/feedbackDesk'
import { numberOf, table } from '../command'

/** Where one sees what is reported. */
const pages = { square: '/pages/square/info', user: '/pages/public/userPage', feedback: '/pages/feedback/info' }

export const reportsCommand: Command = {
  usage: {
    'reports': 'lists what users have reported',
    'reports hide 7': 'takes down the post or feedback of report 7',
    'reports drop 7': 'leaves it as it is',
  },
  async run({ db }, deed, id) {
    if (!deed)
      return table((await waitingReports(db)).map(row => [row.id, `${pages[row.group]}?id=${row.targetId}`, row.reason, row.note, row.images.join(' ')]), 'No reports are waiting.')
    if ((deed !== 'hide' && deed !== 'drop') || !numberOf(id))
      return undefined
    const settled = await settleReport(db, numberOf(id), deed === 'hide')
    // 'user' counts as true as well, so it has to be caught before the yes or no below: that would
    // say "done".
    if (settled === 'user')
      return `Report ${id} is about a user: "users close" ends an account, "reports drop ${id}" settles this.`
    return settled ? `Report ${id}: done.` : `There is no report ${id} waiting.`
  },
}
