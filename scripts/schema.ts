import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { generateDrizzleJson, generateMigration } from 'drizzle-kit/api'
import * as schema from '../server/data/schema'

// npm run schema -- <name> writes what has changed in the tables since the last migration as the next one.
// Migrations that have been released stay as they are: databases in use remember them.

const folder = 'server/data/database/migrations'
const snapshot = join(folder, 'snapshot.json')

const before = existsSync(snapshot) ? JSON.parse(readFileSync(snapshot, 'utf8')) : generateDrizzleJson({})
const now = generateDrizzleJson(schema, before.id, undefined, 'snake_case')
const statements = await generateMigration(before, now)

if (statements.length) {
  const last = readdirSync(folder).filter(name => name.endsWith('.sql')).sort().at(-1)
  const number = last ? Number.parseInt(last) + 1 : 0
  const name = `${String(number).padStart(4, '0')}_${process.argv[2] ?? 'changes'}.sql`
  writeFileSync(join(folder, name), `${statements.join('\n')}\n`)
  writeFileSync(snapshot, `${JSON.stringify(now)}\n`)
  console.log(`${name}: ${statements.length} statements`)
}
else {
  console.log('The tables have not changed.')
}
