import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { breathsOf, examplesIn, wishesOf } from './texts'
import { learn } from './weights'

// npm run learn: from the marked texts of the planner, and the ways in which people say things, what wordings mean. Run it after a change of these texts.

const folder = 'server/planner/sense'
/** Nothing turns on less. */
const LEAST = { notes: 0.5, wishes: 1 }
const [WISHES, BREATHS] = [22_000, 24_000]

const textsIn = (name: string) => readFileSync(join(folder, name), 'utf8').trimEnd()
const ways = textsIn('ways.txt')
const notes = examplesIn(textsIn('notes.txt').split('\n'), ['place'])
const told = textsIn('wishes.txt').split('\n')
// What somebody really wrote weighs more than what is put together.
const wishes = examplesIn([...told, ...told, ...wishesOf(ways, WISHES)], ['place', 'length', 'time', 'day'])

for (const [name, examples] of [['notes', notes], ['wishes', { ...wishes, breath: breathsOf(ways, told, BREATHS) }]] as const) {
  const least = LEAST[name]
  const rows = Object.entries(examples).filter(([, all]) => all.length).flatMap(([topic, all]) => {
    const count = all.reduce((most, { meaning }) => Math.max(most, meaning), 0) + 1
    const own = [...learn(all, count)].flatMap(([bit, weights]) => {
      const compared = [...weights.slice(1)].map(weight => weight - weights[0]!)
      return bit && compared.every(weight => Math.abs(weight) < least) ? [] : [`${bit}\t${compared.map(weight => bit && Math.abs(weight) < least / 3 ? '' : weight.toFixed(1)).join('\t')}`.trimEnd()]
    })
    return [topic, ...own.sort()]
  })
  writeFileSync(join(folder, `${name}.tsv`), `${rows.join('\n')}\n`)
  console.log(`${name}: ${rows.length} wordings of ${Object.entries(examples).map(([topic, all]) => `${all.length} for each ${topic}`)}`)
}
