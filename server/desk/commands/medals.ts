import type { Command } from '../command'
import { judgeSuggestion, openSuggestions } from '../../data/people/medalSuggestions'
import { table } from '../command'

const states = { accept: 1, refuse: 2 } as const

export const medalsCommand: Command = {
  usage: {
    'medals': 'lists the medals that users have suggested and nobody has judged yet',
    'medals accept 7': 'accepts suggestion 7; "refuse" doesn\'t',
  },
  async run({ db }, deed, id) {
    if (!deed)
      return table((await openSuggestions(db)).map(row => [row.id, row.name, row.keywords, row.nickname, row.note]), 'No open suggestions.')
    const state = deed in states ? states[deed as keyof typeof states] : undefined
    return state && Number(id) ? (await judgeSuggestion(db, Number(id), state) ? `Suggestion ${id}: done.` : `There is no suggestion ${id}.`) : undefined
  },
}
