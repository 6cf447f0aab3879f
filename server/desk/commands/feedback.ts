import type { Command } from '../command'
import { openFeedback, settleFeedback } from '../../data/feedbackDesk'
import { table } from '../command'

const states = { accept: 'pending', work: 'ing', done: 'over' } as const

export const feedbackCommand: Command = {
  usage: {
    'feedback': 'lists what nobody has settled yet',
    'feedback accept 7': 'accepts feedback 7; "work" says that it is being built, "done" that it is there',
    'feedback close 7': 'ends it as it stands',
  },
  async run({ db }, deed, id) {
    if (!deed)
      return table((await openFeedback(db)).map(row => [row.id, row.group, row.isAccepted ? `(${row.status})` : '', row.nickname, row.content]), 'No open feedback.')
    const change = deed === 'close' ? { isClosed: true } : deed in states ? { isAccepted: true, status: states[deed as keyof typeof states], isClosed: deed === 'done' } : undefined
    return change && Number(id) ? (await settleFeedback(db, Number(id), change) ? `Feedback ${id}: done.` : `There is no feedback ${id}.`) : undefined
  },
}
