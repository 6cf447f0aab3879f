/*
 * Keeps who follows and who blocks whom, and lists people by these ties or by search. A follow and
 * a block between the same two users take the same lock inside their transactions, so a block
 * can't slip in between the check for one and the insert of a follow. The lists work in two steps:
 * a query finds one page of ids, then `readRows` fetches the users behind them as the reader sees
 * them.
 */
import type { Author, FriendRow, UserRow } from '@contract/records/user'
import type { Database } from '../database'
import { and, eq, isNull, or, sql } from 'drizzle-orm'
import { idsOf, inOrder, isOneOf } from '../lists'
import { lock } from '../lock'
import { blocks, follows, users } from '../schema/user'
import { searchFor } from '../search'
import { isBlockedBetween, isFollowing, notBlocked } from './friends'
import { tell } from './notices'
import { toUserRow, userRowFields } from './users'

interface PeopleQuery { page?: number, search?: string }

const PAGE = 20

/** The users with these ids, in their order, as lists show them. */
export async function readRows(db: Database, me: number | undefined, ids: number[]): Promise<UserRow[]> {
  // An empty page is answered without a query.
  const rows = ids.length ? await db.select(userRowFields(me)).from(users).where(isOneOf(users.id, ids)) : []
  // The database gives the rows back in no promised order, so they are put back into that of the
  // ids.
  return inOrder(ids, rows.map(toUserRow), row => row.id)
}

/** Two users are followed and blocked one after the other, from whichever side. */
const lockPair = (tx: Database, one: number, other: number) => lock(tx, `between ${Math.min(one, other)} and ${Math.max(one, other)}`)

/** Starts or ends a follow; who is followed anew gets a notice. False when one of the two has blocked the other. */
export async function setFollow(db: Database, me: number, other: number, on: boolean): Promise<boolean> {
  if (!on) {
    // A single delete needs no lock, and ending a follow that never was counts as done too.
    await db.delete(follows).where(and(eq(follows.userId, me), eq(follows.toUserId, other)))
    return true
  }
  return db.transaction(async (tx) => {
    await lockPair(tx, me, other)
    if (await isBlockedBetween(tx, me, other))
      return false
    // A follow that is there already conflicts and returns no row, so following twice still gives
    // true but sends no second notice.
    const added = await tx.insert(follows).values({ userId: me, toUserId: other }).onConflictDoNothing().returning({ userId: follows.userId })
    if (added.length)
      await tell(tx, { to: other, from: me, group: 'follow_you' })
    return true
  })
}

/** Blocking ends the follows in both directions. */
export async function setBlock(db: Database, me: number, other: number, on: boolean): Promise<void> {
  if (!on) {
    // Only the own block goes: one that the other user set stays, and the follows that it ended
    // don't come back.
    await db.delete(blocks).where(and(eq(blocks.userId, me), eq(blocks.toUserId, other)))
    return
  }
  await db.transaction(async (tx) => {
    await lockPair(tx, me, other)
    await tx.insert(blocks).values({ userId: me, toUserId: other }).onConflictDoNothing()
    await tx.delete(follows).where(or(
      and(eq(follows.userId, me), eq(follows.toUserId, other)),
      and(eq(follows.userId, other), eq(follows.toUserId, me)),
    ))
  })
}

/** Whom a user follows, who follows him, or both; the latest first. */
export async function listFollows(db: Database, me: number, kind: 'following' | 'followers' | 'friends', { page, search }: PeopleQuery): Promise<FriendRow[]> {
  // `from` is the column in which the user himself stands, `to` the one of the people listed. For
  // the followers of user 7 these are the rows with `toUserId` 7, read for their `userId`.
  const [from, to] = kind === 'followers' ? [follows.toUserId, follows.userId] : [follows.userId, follows.toUserId]
  const isThere = sql`exists (select 1 from ${users} where ${users.id} = ${to} and ${users.closedAt} is null)`
  // Friends start from those whom the user follows and keep the ones who follow him back. Closed
  // accounts fall out in the same query that cuts the page, not afterwards, which would leave
  // pages short.
  const where = and(eq(from, me), isThere, kind === 'friends' ? isFollowing(to, me) : undefined)
  const ids = await idsOf(db, to, { where, order: [follows.createdAt], page, size: PAGE, search: searchFor('user', search) })
  return (await readRows(db, me, ids)).map(row => ({ to_user_id: row.id, userInfo: row }))
}

export async function listBlocked(db: Database, me: number, { page, search }: PeopleQuery): Promise<Author[]> {
  const ids = await idsOf(db, blocks.toUserId, { where: eq(blocks.userId, me), order: [blocks.createdAt], page, size: PAGE, search: searchFor('user', search) })
  return readRows(db, me, ids)
}

export async function searchUsers(db: Database, me: number | undefined, { page, search }: PeopleQuery): Promise<UserRow[]> {
  // Leaves out closed accounts and, by `notBlocked`, people whom a block parts from the reader.
  const where = and(isNull(users.closedAt), notBlocked(me, users.id))
  return readRows(db, me, await idsOf(db, users.id, { where, order: [users.exp], page, size: PAGE, search: searchFor('user', search) }))
}
