import type { Connection } from '.'
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { sql } from 'drizzle-orm'

const folder = join(import.meta.dirname, 'migrations')

function readMigrations() {
  return readdirSync(folder).filter(name => name.endsWith('.sql')).sort().map((name) => {
    const script = readFileSync(join(folder, name), 'utf8')
    return { name, script, hash: createHash('sha256').update(script).digest('hex') }
  })
}

/** Brings the tables up to date. Processes that start together wait for each other. */
export async function migrate({ db }: Pick<Connection, 'db'>): Promise<void> {
  await db.transaction(async (tx) => {
    await tx.execute(sql`select pg_advisory_xact_lock(71530)`)
    await tx.execute(sql`create table if not exists migrations (name text primary key, hash text not null)`)
    const { rows } = await tx.execute(sql`select name, hash from migrations`) as unknown as { rows: { name: string, hash: string }[] }
    const done = new Map(rows.map(row => [row.name, row.hash]))
    for (const { name, script, hash } of readMigrations()) {
      if (done.get(name) === hash)
        continue
      if (done.has(name))
        throw new Error('This database was made by another version of the app. Remove its folder (DATA_DIR), or use an empty database.')
      for (const statement of script.split(/;\n/)) {
        if (statement.trim())
          await tx.execute(sql.raw(statement))
      }
      await tx.execute(sql`insert into migrations values (${name}, ${hash})`)
    }
  })
}
