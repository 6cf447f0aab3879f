/*
 * Lists open feedback or moves one entry on. The deed picks both the change to the record and the
 * title, which go to settleFeedback together with the words typed behind the number.
 */
import type { Command } from '../command'
import { openFeedback, settleFeedback } from '../../data/feedbackDesk'
import { numberOf, table } from '../command'

/**
 * "close" names isClosed alone; the others set all three fields, so "work" also opens again what
 * was closed.
 */
const deeds = {
  accept: { change: { isAccepted: true, status: 'pending', isClosed: false }, title: '您的反馈已被采纳' },
  work: { change: { isAccepted: true, status: 'ing', isClosed: false }, title: '您的反馈正在实现' },
  done: { change: { isAccepted: true, status: 'over', isClosed: true }, title: '您的反馈已经实现' },
  close: { change: { isClosed: true }, title: '您的反馈已结束跟进' },
} as const

export const feedbackCommand: Command = {
  usage: {
    'feedback': 'lists what nobody has settled yet',
    'feedback accept 7': 'accepts feedback 7; "work" says that it is being built, "done" that it is there',
    'feedback close 7 "已在新版本修复"': 'ends it as it stands; its writer reads these words, as with the others',
  },
  async run({ db }, deed, id, ...words) {
    if (!deed)
      return table((await openFeedback(db)).map(row => [row.id, row.group, row.isAccepted ? `(${row.status})` : '', row.nickname, row.content]), 'No open feedback.')
    // Own keys only, so that "constructor" is no deed and the cast below holds. numberOf gives 0
    // for what is no id.
    if (!Object.hasOwn(deeds, deed) || !numberOf(id))
      return undefined
    const { change, title } = deeds[deed as keyof typeof deeds]
    return await settleFeedback(db, numberOf(id), change, title, words.join(' ')) ? `Feedback ${id}: done.` : `There is no feedback ${id}.`
  },
}
