import type { SQLWrapper } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Settings } from '../../settings'
import type { Database } from '../database'
import { setTimeout as pause } from 'node:timers/promises'
import { asc, is, sql } from 'drizzle-orm'
import { getTableConfig, PgTable } from 'drizzle-orm/pg-core'
import { dropFile } from '../../uploads/keepFile'
import { isOneOf } from '../lists'
import * as schema from '../schema'

/** Long tables that show no files. */
const { uploads, uploadKeys, planMarks, postMarks, searchTexts, ...others } = schema

interface Source { table: PgTable, key: PgColumn[], texts: PgColumn[] }

/** Which records show files: all that hold a text, so that no table is ever forgotten. */
const sources: Source[] = Object.values(others).filter(table => is(table, PgTable)).flatMap((table) => {
  const { columns, primaryKeys: [several] } = getTableConfig(table)
  const key = several?.columns ?? columns.filter(column => column.primary)
  const texts = columns.filter(column => /^(?:text|jsonb)/.test(column.getSQLType()) && !column.generated)
  return key.length && texts.length ? [{ table, key, texts }] : []
})

const listed = (parts: SQLWrapper[]) => sql.join(parts, sql`, `)

/** The database does nothing else while it reads one part of a table: so long may each of them take, in ms. */
const PART = 10
/** After so long, no further row is begun. */
const LONGEST = 5 * PART
const MOST_ROWS = 2000

/** What a file is known by, however its address is written: the random part of its name. */
const nameOf = (key: string) => key.slice(7, 31)
const names = '(?:%2f)?([0-9a-f]{24})'

/** The oldest transaction that isn't over: whatever is written from here on comes from it or a younger one. */
async function oldestUnderWay(db: Database): Promise<string> {
  const { rows: [row] } = await db.execute(sql`select pg_snapshot_xmin(pg_current_snapshot())::xid::text as id`) as unknown as { rows: [{ id: string }] }
  return row.id
}

/** The names of the files that the rows of a table show, part after part; of all rows, or of those written since a transaction. */
async function* filesIn(db: Database, { table, key, texts }: Source, since?: string): AsyncGenerator<string[]> {
  const isMeant = since ? sql`age(xmin) <= age(${since}::xid)` : sql`true`
  const files = sql`array(select found[1] from regexp_matches(concat_ws(' ', ${listed(texts.map(text => sql`${text}::text`))}), ${names}, 'g') found where ${isMeant})`
  let size = 20
  let last: unknown[] | undefined
  let isOver = false
  do {
    const start = performance.now()
    const after = last && sql`where (${listed(key)}) > (${listed(last.map(value => sql.param(value)))})`
    // Some plans are thousands of times as long as others: what follows them waits for the next part.
    const hasTime = size > 1 ? sql`clock_timestamp() < statement_timestamp() + ${`${LONGEST} ms`}::interval` : sql`true`
    const { rows } = await db.execute(sql`select json_build_array(${listed(key)}) as key, case when ${hasTime} then ${files} end as files from ${table} ${after} order by ${listed(key.map(asc))} limit ${size}`) as unknown as { rows: { key: unknown[], files: string[] | null }[] }
    const left = rows.findIndex(row => !row.files)
    const read = left < 0 ? rows : rows.slice(0, left)
    yield read.flatMap(row => row.files!)
    last = read.at(-1)?.key ?? last
    isOver = left < 0 && rows.length < size
    const took = performance.now() - start
    size = Math.min(MOST_ROWS, Math.max(1, Math.round(size * Math.min(4, PART / took))))
    await pause(took)
  } while (!isOver)
}

/**
 * Takes away the files that no record shows any more, a day after they were first missed, so that somebody who thinks
 * better of it finds his pictures. What was never shown may stand in a draft, and has a month.
 */
export async function removeLeftFiles(db: Database, settings: Settings, signal?: AbortSignal): Promise<void> {
  const known = await db.select({ key: uploads.objectKey, goesAt: uploads.goesAt }).from(uploads)
  const left = new Set(known.map(({ key }) => nameOf(key)))
  async function look(since?: string) {
    for (const source of sources) {
      for await (const files of filesIn(db, source, since)) {
        if (signal?.aborted)
          return
        files.forEach(name => left.delete(name))
      }
    }
  }
  const now = new Date()
  const isDue = ({ key, goesAt }: typeof known[number]) => left.has(nameOf(key)) && goesAt !== null && goesAt <= now

  const start = await oldestUnderWay(db)
  if (known.length)
    await look()
  // Meanwhile an old draft may have been published in a table that was read already.
  if (known.some(isDue))
    await look(start)
  if (signal?.aborted)
    return
  const which = (isMeant: (file: typeof known[number]) => boolean) => isOneOf(uploads.objectKey, known.filter(isMeant).map(({ key }) => key))
  await db.update(uploads).set({ goesAt: null }).where(which(({ key, goesAt }) => goesAt !== null && !left.has(nameOf(key))))
  await db.update(uploads).set({ goesAt: sql`now() + interval '1 day'` }).where(which(({ key, goesAt }) => goesAt === null && left.has(nameOf(key))))
  for (const { key } of known.filter(isDue)) {
    if (signal?.aborted)
      return
    const isGone = await dropFile(settings, key).then(() => true, error => void console.error('A file that nobody needs:', error.message))
    if (isGone)
      await db.delete(uploads).where(isOneOf(uploads.objectKey, [key]))
  }
}
