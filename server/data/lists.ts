import type { Placeholder, SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Database } from './database'
import type { Search } from './search'
import { desc, sql } from 'drizzle-orm'
import { finds, hasWords } from './search'

interface List {
  where?: SQL
  /** The highest values first; the id decides between equals. */
  order: PgColumn[]
  page?: number
  size: number
  search?: Search
}

export const isOneOf = (id: PgColumn, ids: (number | string)[] | Placeholder) => sql`${id} = any(${Array.isArray(ids) ? sql.param(ids) : ids})`

/** Rows at the head of a list that show how common a word is, and up to which it pays to go on looking through them. A deep page is never filled from the head: there, a few rows tell as much. */
const HEAD = 1000
const FEW = 250
const FAR = 6000

/**
 * The ids of one page of a list. Lists take their ids first and read what the rows show afterwards, for these few alone
 * (`isOneOf` picks them, `inOrder` puts them back in line): so a deep page only walks an index, which has to hold the order,
 * then the id, and best also what `where` looks at. `npm run bench` tells how each list fares in a grown world.
 */
export async function idsOf(db: Database, id: PgColumn, { where = sql`true`, order, page = 1, size, search }: List): Promise<number[]> {
  const from = id.table
  const sorted = sql`order by ${sql.join([...order, id].map(column => desc(column)), sql`, `)}`
  const [start, end] = [(page - 1) * size, page * size]
  async function read(query: SQL) {
    const { rows } = await db.execute(query) as unknown as { rows: { id: number }[] }
    return rows.map(row => row.id)
  }
  const pageOf = (condition: SQL) => read(sql`select ${id} as id from ${from} where ${condition} ${sorted} limit ${size} offset ${start}`)
  if (!search)
    return pageOf(where)

  // A common word fills its pages from the head of the list; all things with a rare one are soon sorted.
  const among = (rows: number) => read(sql`select ${id} as id from (select * from ${from} where ${where} ${sorted} limit ${rows}) ${from} where ${hasWords(search, id)} ${sorted} limit ${end}`)
  const head = end > HEAD / 20 ? FEW : HEAD
  let found = await among(head)
  const share = found.length / head
  const enough = end / share * 1.5
  if (found.length < end && enough < FAR)
    found = await among(Math.ceil(enough))
  if (found.length === end)
    return found.slice(start)
  if (share <= 0.01)
    return pageOf(sql`${where} and ${id} in ${finds(search)}`)
  // In between, the index of the order is walked with all that was found at hand. The planner would take them one by one, and
  // weigh each of them: of a case it knows nothing. They travel as the text that the database makes and reads itself.
  const { rows: [all] } = await db.execute(sql`select array${finds(search)}::text as found`) as unknown as { rows: { found: string }[] }
  return pageOf(sql`${where} and case when ${id} = any(${all!.found}) then true end`)
}

/** Rows in the order of their ids; what is gone meanwhile has none. */
export function inOrder<Row>(ids: number[], rows: Row[], idOf: (row: Row) => number): Row[] {
  const byId = new Map(rows.map(row => [idOf(row), row]))
  return ids.flatMap(id => byId.get(id) ?? [])
}
