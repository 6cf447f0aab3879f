import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { examplesIn, learn } from '../server/planner/sense/learn'
import { spots } from '../server/planner/sense/wording'

// npm run learn: from the marked texts of the planner, what wordings say of a place. Run it after a change of these texts.

const folder = 'server/planner/sense'
/** Nothing turns on less. */
const LEAST = 0.3

for (const texts of ['notes', 'wishes']) {
  const lines = readFileSync(join(folder, `${texts}.txt`), 'utf8').trimEnd().split('\n')
  const rows = new Map<string, string[]>()
  for (const { bit, spot, weight } of learn(lines.flatMap(examplesIn))) {
    if (bit && Math.abs(weight) < LEAST)
      continue
    const row = rows.get(bit) ?? spots.map(() => '')
    row[spots.indexOf(spot)] = weight.toFixed(1)
    rows.set(bit, row)
  }
  writeFileSync(join(folder, `${texts}.tsv`), [...rows].sort(([a], [b]) => a < b ? -1 : 1).map(([bit, row]) => `${[bit, ...row].join('\t').trimEnd()}\n`).join(''))
  console.log(`${texts}: ${lines.length} texts, ${rows.size} wordings`)
}
