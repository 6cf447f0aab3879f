import type { Mention } from '../names'
import type { Draft } from './draft'
import { ownSigns } from './keys'
import { linesOf } from './lines'

/** Signs that say no, whatever the others say. */
const no = '[❌❎✖✗✘☒⛔🚫👎🙅🔴🆖💣🤮💩]|×(?!\\s?\\d)'
const yes = '[✅✔✓√☑👍🟢🙆⭕]|\\[x\\]|【x】'
/** An empty box says no where others are ticked, and so does a minus beside a plus. */
const open = '[☐⬜□◻]|\\[\\s?\\]|【\\s?】'

/** How a vote ended: 兰亭7票通过，柯岩2票没过. */
const won = '(?<=票[^\\n]{0,8}?)(?:(?<![没未不])通过|当选|入选|胜出)'
const lost = '(?<=票[^\\n]{0,8}?)(?:没过|[没未不]通过|(?<!其[余他]|剩下的?|别的|另外的?)(?:落选|淘汰|出局|否决))|(?<!\\d)0\\s?票'

const signsWith = (own: readonly string[]) => new RegExp(`(?<no>${[no, lost, ...own.map(sign => sign.replace('*', '\\*'))].join('|')})|(?<yes>${yes}|${won})|(?<open>${open})`, 'giu')
const changes = /^\s*(?<sign>[+-])\s*(?=[^\d\s+-])/

/** Whether a vote is told, in which a tick names those who won. */
const votes = /\d\s?票|投票/

/** Names that follow each other share their sign. */
const link = /^[、，,/和与跟及\s]*$/

interface Item { places: Mention[], /** A line whose stop has no name on record. */ line?: { start: number, end: number }, sign?: 'yes' | 'no' | 'open', isVote: boolean }

function itemsOf(draft: Draft): Item[] {
  const signs = signsWith(ownSigns(draft))
  return linesOf(draft).flatMap(({ text: line, start, end, places }): Item[] => {
    if (!places.length) {
      const [first] = line.matchAll(signs)
      return first && !/\p{L}/u.test(line.slice(0, first.index)) ? [{ places, line: { start, end }, isVote: false, sign: first.groups!.no ? 'no' : first.groups!.yes ? 'yes' : 'open' }] : []
    }
    const isVote = votes.test(line)
    const diff = line.match(changes)?.groups!.sign
    const found = [...line.matchAll(signs)].filter(({ index, 0: sign }) => draft.stands({ start: start + index, end: start + index + sign.length })).map(({ index, groups }) => ({ at: start + index, sign: groups!.no ? 'no' as const : groups!.yes ? 'yes' as const : 'open' as const }))
    if (!found.length)
      return [{ places, isVote, sign: diff ? diff === '+' ? 'yes' : 'open' : undefined }]
    // In 锦里✓ 武侯祠✗ they stand behind their places, in ✓锦里 ✗武侯祠 before.
    const isBehind = isVote || found.at(-1)!.at > places.at(-1)!.start
    const signOf = (i: number): Item['sign'] => {
      const [from, to] = isBehind ? [places[i]!, places[i + 1]] : [places[i - 1], places[i]!]
      const own = found.find(({ at }) => at >= (from?.end ?? start) && at < (to?.start ?? Infinity))
      const isLinked = from && to && link.test(draft.text.slice(from.end, to.start))
      return own?.sign ?? (isLinked ? signOf(isBehind ? i + 1 : i - 1) : undefined)
    }
    return places.map((place, i) => ({ places: [place], isVote, sign: signOf(i) }))
  })
}

/** A list whose signs tell where one goes, and where not. */
export function readTicks(draft: Draft): void {
  const items = itemsOf(draft)
  const hasYes = items.some(({ sign, places }) => sign === 'yes' && places.length)
  const isMixed = hasYes && items.some(({ sign }) => sign === 'no' || sign === 'open')
  for (const { places, line, sign, isVote } of items) {
    if (sign === 'no' || (hasYes && (sign === 'open' || (!sign && isVote))))
      draft.drop(line ? [line] : places)
    else if (sign === 'yes' && isMixed)
      places.forEach(place => draft.confirm(place))
  }
}
