import { writeFileSync } from 'node:fs'
import { generateDrizzleJson, generateMigration } from 'drizzle-kit/api'
import * as schema from '../server/data/schema'

// No database is in use before the first release: until then the baseline is simply written anew.
const tables = generateDrizzleJson(schema, undefined, undefined, 'snake_case')
const statements = await generateMigration(generateDrizzleJson({}), tables)
writeFileSync('server/data/migrations/0000_baseline.sql', `${statements.join('\n')}\n`)
