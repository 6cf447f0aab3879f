/*
 * Fails when a schema table that points at a user has no entry in the leaving map, or when the map
 * has an entry for one that does not.
 */
import { is } from 'drizzle-orm'
import { getTableConfig, PgTable } from 'drizzle-orm/pg-core'
import { expect, it } from 'vitest'
import * as schema from '../schema'
import { leaving } from './leaving'

/** By a reference, or in a column such as userId, payerId or addedBy. */
function namesUser(table: PgTable) {
  const { columns, foreignKeys } = getTableConfig(table)
  return foreignKeys.some(key => key.reference().foreignTable === schema.users)
    || columns.some(({ name }) => /user_?id$|^added_?by$/i.test(name))
}

it('says of every table that names a user what becomes of it when he leaves', () => {
  const naming = Object.entries(schema).filter(([, table]) => is(table, PgTable) && namesUser(table as PgTable)).map(([name]) => name)
  // Sorted on both sides, since the order of the map is the order of work.
  expect(Object.keys(leaving).sort()).toEqual([...naming, 'users'].sort())
})
