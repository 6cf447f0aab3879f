import { isSame } from '@contract/records/plan'
import { choose } from '@/kit'
import { time } from '@/utils/core/fun'

const MOST = 60

/** Numbers from here on are times. */
const EARLIEST = 1e9

/** Names and kinds that are the app's own. */
const codes = ['temp_id', 'type', 'upType', 'showMode', 'align', 'noteAlign']

/** What a person reads of it: of numbers the times and prices, of the cards of people and plans their names. */
function textsIn(value: unknown, name = ''): string[] {
  if (typeof value === 'number')
    return value > EARLIEST ? [time.clockText(value)] : name.endsWith('price') ? [String(value)] : []
  if (!value || typeof value !== 'object')
    return typeof value === 'string' ? [value] : []
  const said = 'nickname' in value ? { nickname: value.nickname } : 'plan_count' in value && 'name' in value ? { name: value.name } : value
  return Object.entries(said).flatMap(([name, part]) => codes.includes(name) ? [] : textsIn(part, name))
}

/** Icons, files and colours. */
const isAddress = (text: string) => /^(?:#[\da-f]+|rgba?\(.*)$/i.test(text) || (/^[\w:/.-]+$/.test(text) && /[-/:]/.test(text) && /[a-z]/i.test(text))

/** What stands in one alone, from where it begins to differ. */
function wordsOf(one: object, other: object): string {
  const [own, others] = [one, other].map(side => new Set(textsIn(side).filter(text => !isAddress(text)))) as [Set<string>, Set<string>]
  const [words, rest] = [[...own].filter(text => !others.has(text)), [...others].filter(text => !own.has(text))].map(texts => texts.join('，')) as [string, string]
  const start = Math.max(0, [...words].findIndex((letter, at) => letter !== rest[at]) - 10)
  return (start ? '…' : '') + words.slice(start, start + MOST) + (words.length > start + MOST ? '…' : '')
}

/** What each of two has said that the other hasn't: whoever chooses knows what he loses. */
export function tellBoth(mine: object, theirs: object): string[] {
  const sides = [['我写的', wordsOf(mine, theirs)], ['别处写的', wordsOf(theirs, mine)]] as const
  return sides.filter(([, words]) => words).map(side => side.join('：'))
}

/** Two have changed the same: nobody's words go without a word. Answers the one that is to stay; nothing where none was chosen. */
export async function askWhich<Value extends object>(mine: Value, theirs: Value): Promise<Value | undefined> {
  if (isSame(mine, theirs))
    return mine
  const choice = await choose({ content: ['这里已在别处修改过，要保留哪一个？', ...tellBoth(mine, theirs)].join('\n'), choices: ['我写的', '别处写的'] })
  return [mine, theirs][choice]
}
