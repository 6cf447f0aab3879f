/*
 * Lists suggested medals, and accepts or refuses one. Accepting needs a condition, which
 * readCondition makes of the words behind the number; when it can't, nothing is accepted and the
 * answer is undefined.
 */
import type { Condition } from '../../data/people/medalSuggestions'
import type { Command, Desk } from '../command'
import { knownPlace } from '../../data/people/deeds'
import { isDeed } from '../../data/people/medals'
import { acceptSuggestion, openSuggestions, refuseSuggestion } from '../../data/people/medalSuggestions'
import { numberOf, table } from '../command'

/** "cities 5" or "visits 西湖". */
async function readCondition({ db }: Desk, deed = '', measure = ''): Promise<Condition | undefined> {
  if (!isDeed(deed))
    return undefined
  // Digits are a count and never a place: "cities 5" needs 5, while "cities 0" is no condition.
  if (/^\d+$/.test(measure))
    return numberOf(measure) > 0 ? { deed, needed: numberOf(measure) } : undefined
  // Only visits can be tied to a place, and to one that knownPlace finds: "plans 西湖" gives
  // undefined.
  const place = deed === 'visits' && measure ? await knownPlace(db, measure) : undefined
  return place ? { deed, needed: 1, place } : undefined
}

export const medalsCommand: Command = {
  usage: {
    'medals': 'lists the medals that users have suggested and nobody has judged yet',
    'medals accept 7 cities 5': 'makes a medal of suggestion 7, here for check-ins in 5 cities; others count plans, visits, posts, pictures, likes, friends, wishes or dishes',
    'medals accept 7 visits 西湖': 'the same for a check-in at one place or city',
    'medals refuse 7': 'refuses suggestion 7',
  },
  async run(desk, verdict, id, ...words) {
    const { db } = desk
    if (!verdict)
      return table((await openSuggestions(db)).map(row => [row.id, row.name, row.keywords, row.nickname, row.note]), 'No open suggestions.')
    if (!numberOf(id))
      return undefined
    // Refusing takes no condition, so it is over before any further words are read.
    if (verdict === 'refuse')
      return await refuseSuggestion(db, numberOf(id)) ? `Suggestion ${id} is refused.` : `There is no open suggestion ${id}.`
    const condition = verdict === 'accept' ? await readCondition(desk, ...words) : undefined
    // An unknown verdict has no condition either, and passes through here as undefined.
    return condition && (await acceptSuggestion(db, numberOf(id), condition) ? `Suggestion ${id} is a medal now.` : `There is no suggestion ${id}, or it is a medal already.`)
  },
}
