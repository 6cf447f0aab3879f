import type { PgTable } from 'drizzle-orm/pg-core'
import type { Database } from '../data/database'
import { createHash } from 'node:crypto'
import { getTableColumns, getTableName, sql } from 'drizzle-orm'
import { brought } from '../data/schema/brought'

/** Whether the rows that come with the app differ from those that came last. */
export async function isNews(db: Database, table: PgTable, rows: object[]): Promise<boolean> {
  const mark = createHash('sha256').update(JSON.stringify(rows)).digest('base64')
  const noted = await db.insert(brought).values({ name: getTableName(table), mark }).onConflictDoUpdate({ target: brought.name, set: { mark }, setWhere: sql`${brought.mark} <> ${mark}` }).returning({ name: brought.name })
  return noted.length > 0
}

const inTable = (name: string) => name.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)

/** Stores rows, however many, and brings those up to date that differ. */
export async function store<Table extends PgTable>(db: Database, table: Table, rows: Table['$inferInsert'][], { known, kept = [] }: {
  /** The column by which a row is known: the primary key, where it isn't told. */
  known?: string & keyof Table['$inferInsert']
  /** What a row that is there keeps of its own. */
  kept?: (string & keyof Table['$inferInsert'])[]
} = {}): Promise<void> {
  const columns = getTableColumns(table)
  const primary = Object.keys(columns).find(name => columns[name]!.primary)!
  const given = Object.keys(rows[0]!)
  const changing = given.filter(name => ![primary, known, ...kept].includes(name)).map(inTable)
  const list = (names: string[], of?: string) => sql.join(names.map(name => of ? sql`${sql.identifier(of)}.${sql.identifier(name)}` : sql.identifier(name)), sql`, `)
  const all = list(given.map(inTable))
  const json = JSON.stringify(rows.map(row => Object.fromEntries(Object.entries(row).map(([name, value]) => [inTable(name), value]))))
  await db.execute(sql`
    insert into ${table} (${all}) select ${all} from json_populate_recordset(null::${table}, ${json}::json)
    on conflict (${sql.identifier(inTable(known ?? primary))}) do update set (${list(changing)}) = row(${list(changing, 'excluded')})
    where (${list(changing, getTableName(table))}) is distinct from (${list(changing, 'excluded')})`)
}

export async function bring<Table extends PgTable>(db: Database, table: Table, rows: Table['$inferInsert'][]): Promise<void> {
  if (await isNews(db, table, rows))
    await store(db, table, rows)
}
