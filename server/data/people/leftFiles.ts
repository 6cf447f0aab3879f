/*
 * Finds files still in use by searching the text of whole rows, so no list of image columns is
 * needed. All keys of the user start in one set, each table strikes out those it shows, and the
 * rest are deleted.
 */
import type { Settings } from '../../settings'
import type { Database } from '../database'
import { eq, inArray, is, sql } from 'drizzle-orm'
import { PgTable } from 'drizzle-orm/pg-core'
import { dropFile } from '../../uploads/keepFile'
import * as schema from '../schema'

/**
 * uploads holds each key itself, so searching it would spare every file.
 */
const { uploads, uploadKeys, ...others } = schema
const tables = Object.values(others).filter(table => is(table, PgTable))

/** Removes what a user has uploaded, but for the files that some record still shows. */
export async function removeLeftFiles(db: Database, settings: Settings, userId: number): Promise<void> {
  const rows = await db.select({ key: uploads.objectKey }).from(uploads).where(eq(uploads.userId, userId))
  const left = new Set(rows.map(({ key }) => key))
  for (const table of tables) {
    if (!left.size)
      return
    // A key that this pattern misses would count as unused and be deleted.
    const { rows: shown } = await db.execute(sql`
      select distinct found[1] as key from ${table} as shown, regexp_matches(shown::text, '\\d{6}/[0-9a-f]{24}\\.\\w{2,5}', 'g') as found
      where found[1] = any(${sql.param([...left])})`) as unknown as { rows: { key: string }[] }
    shown.forEach(({ key }) => left.delete(key))
  }
  await Promise.all([...left].map(key => dropFile(settings, key)))
  // Rows go after the files: if a drop rejects, they remain for another try.
  await db.delete(uploads).where(inArray(uploads.objectKey, [...left]))
}
