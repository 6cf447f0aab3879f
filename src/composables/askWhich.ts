import { isSame } from '@contract/records/plan'
import { choose } from '@/kit'

const MOST = 60

const textsIn = (value: unknown): string[] => typeof value === 'string' ? [value] : value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : []
/** Icons and files. */
const isAddress = (text: string) => /^[\w:/.-]+$/.test(text) && /[-/:]/.test(text)

/** What stands in one alone, from where it begins to differ. */
function wordsOf(one: object, other: object): string {
  const others = textsIn(other)
  const [words, rest] = [textsIn(one).filter(text => !others.includes(text) && !isAddress(text)), others.filter(text => !textsIn(one).includes(text))].map(texts => texts.join('，')) as [string, string]
  const start = Math.max(0, [...words].findIndex((letter, at) => letter !== rest[at]) - 10)
  return (start ? '…' : '') + words.slice(start, start + MOST) + (words.length > start + MOST ? '…' : '')
}

/** Two have changed the same: nobody's words go without a word. Answers the one that is to stay; nothing where none was chosen. */
export async function askWhich<Value extends object>(mine: Value, theirs: Value): Promise<Value | undefined> {
  if (isSame(mine, theirs))
    return mine
  const sides = [['我写的', wordsOf(mine, theirs)], ['别处写的', wordsOf(theirs, mine)]] as const
  const told = sides.filter(([, words]) => words).map(side => side.join('：'))
  const choice = await choose({ content: ['这里已在别处修改过，要保留哪一个？', ...told].join('\n'), choices: sides.map(([side]) => side) })
  return [mine, theirs][choice]
}
