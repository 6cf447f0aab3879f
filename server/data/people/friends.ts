import type { Placeholder, SQL, SQLWrapper } from 'drizzle-orm'
import type { Database } from '../database'
import { sql } from 'drizzle-orm'
import { blocks, follows } from '../schema/user'

type User = number | SQLWrapper

/** With its table's name, which a query of one table leaves out: a column of the inner table would be taken instead. */
const outer = (user: User | Placeholder) => sql`${user}`

/** For queries: whether one user follows another. Nobody follows nobody. The offset has each pair looked up by itself: some are followed by very many. */
export function isFollowing(user: User | undefined, other: User): SQL<boolean> {
  if (user === undefined)
    return sql<boolean>`false`
  return sql<boolean>`exists (select 1 from ${follows} as follow where follow.user_id = ${outer(user)} and follow.to_user_id = ${outer(other)} offset 0)`
}

export function hasBlocked(user: User | undefined, other: User): SQL<boolean> {
  if (user === undefined)
    return sql<boolean>`false`
  return sql<boolean>`exists (select 1 from ${blocks} as block where block.user_id = ${outer(user)} and block.to_user_id = ${outer(other)})`
}

/** Whom the reader blocked and who blocked him; below somebody's thing, also whom its owner has blocked. */
export const partedFrom = (me: User | Placeholder, owner?: SQLWrapper) => sql`(select block.to_user_id from ${blocks} as block where block.user_id = ${outer(me)} union all select block.user_id from ${blocks} as block where block.to_user_id = ${outer(me)}${owner && sql` union all select block.to_user_id from ${blocks} as block where block.user_id = ${outer(owner)} and block.to_user_id <> ${outer(me)}`})`

/** For lists: leaves out all from whom a block parts the reader. */
export function notBlocked(me: number | Placeholder | undefined, author: SQLWrapper): SQL | undefined {
  return me === undefined ? undefined : sql`${author} not in ${partedFrom(me)}`
}

async function isTrue(db: Database, condition: SQL): Promise<boolean> {
  const { rows } = await db.execute(sql`select ${condition} as yes`) as unknown as { rows: { yes: boolean }[] }
  return rows[0]!.yes
}

/** Friends follow each other. */
export const areFriends = (db: Database, a: number, b: number) => isTrue(db, sql`${isFollowing(a, b)} and ${isFollowing(b, a)}`)

export const isBlockedBetween = (db: Database, a: number, b: number) => isTrue(db, sql`${hasBlocked(a, b)} or ${hasBlocked(b, a)}`)
