import type { SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import { and, or, sql } from 'drizzle-orm'
import { searchTexts } from './schema/search'

/** For `ilike`: texts that hold this one, with its own % and _ taken as they are. */
export function containing(text: string): string {
  return `%${text.trim().replace(/[\\%_]/g, '\\$&')}%`
}

/** What somebody looks for: things whose text holds every word, or the one thing of that number. */
export interface Search {
  kind: typeof searchTexts.$inferSelect['kind']
  words: string[]
  code?: number
}

/** Nothing for a text without words: everything is found by that. */
export function searchFor(kind: Search['kind'], text = ''): Search | undefined {
  const words = text.trim().split(/\s+/).filter(Boolean)
  return words.length ? { kind, words } : undefined
}

const { kind, id, text } = searchTexts

const holds = (word: string) => sql`strpos(${text}, lower(${word})) > 0`

const orHas = (code: number | undefined, found: SQL | undefined) => code === undefined ? found : or(found, sql`${id} = ${code}`)

/** Whether the thing with this id is found: for few things, one after the other. */
export function hasWords(search: Search, thing: PgColumn): SQL {
  return sql`(select ${orHas(search.code, and(...search.words.map(holds)))} from ${searchTexts} where ${kind} = ${search.kind} and ${id} = ${thing})`
}

/** The pairs of neighbours in a word; a single character stands for itself. */
function piecesOf(word: string): string[] {
  const characters = [...word]
  return characters.length === 1 ? characters : characters.slice(1).map((character, i) => characters[i]! + character)
}

/** The ids of everything that is found, by the index of texts. */
export function finds(search: Search): SQL {
  const pieces = [...new Set(search.words.flatMap(piecesOf))].map(piece => sql`lower(${piece})`)
  // The pieces of a longer word may stand apart.
  const longer = search.words.filter(word => piecesOf(word).length > 1).map(holds)
  const found = and(sql`text_pieces(${text}) @> array[${sql.join(pieces, sql`, `)}]`, ...longer)
  // The kind stands in the text of the query: its index is known by that.
  return sql`(select ${id} from ${searchTexts} where ${kind} = ${sql.raw(`'${search.kind}'`)} and ${orHas(search.code, found)})`
}
