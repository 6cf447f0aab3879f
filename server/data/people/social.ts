import type { Author, FriendRow, UserRow } from '@contract/records/user'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, asc, desc, eq, ilike, isNull, or } from 'drizzle-orm'
import { notices } from '../schema/notice'
import { blocks, follows, users } from '../schema/user'
import { containing } from '../search'
import { authorFields, toAuthor } from './author'
import { isFollowing, notBlocked } from './friends'
import { tell } from './notices'
import { toUserRow, userRowFields } from './users'

export interface Search { page?: number, search?: string }

const PAGE = 20
const offsetOf = (page = 1) => (page - 1) * PAGE

function named(search = ''): SQL | undefined {
  return search.trim() ? ilike(users.nickname, containing(search)) : undefined
}

/** Starts or ends a follow; who is followed anew gets a notice. */
export async function setFollow(db: Database, me: number, other: number, on: boolean): Promise<void> {
  if (!on) {
    await db.delete(follows).where(and(eq(follows.userId, me), eq(follows.toUserId, other)))
    return
  }
  await db.transaction(async (tx) => {
    const added = await tx.insert(follows).values({ userId: me, toUserId: other }).onConflictDoNothing().returning({ userId: follows.userId })
    if (added.length)
      await tell(tx, { to: other, from: me, group: 'follow_you' })
  })
}

/** Blocking ends the follows in both directions. */
export async function setBlock(db: Database, me: number, other: number, on: boolean): Promise<void> {
  if (!on) {
    await db.delete(blocks).where(and(eq(blocks.userId, me), eq(blocks.toUserId, other)))
    return
  }
  await db.transaction(async (tx) => {
    await tx.insert(blocks).values({ userId: me, toUserId: other }).onConflictDoNothing()
    await tx.delete(follows).where(or(
      and(eq(follows.userId, me), eq(follows.toUserId, other)),
      and(eq(follows.userId, other), eq(follows.toUserId, me)),
    ))
  })
}

/** Whom a user follows, who follows him, or both; the latest first. */
export async function listFollows(db: Database, me: number, kind: 'following' | 'followers' | 'friends', { page, search }: Search): Promise<FriendRow[]> {
  const [from, to] = kind === 'followers' ? [follows.toUserId, follows.userId] : [follows.userId, follows.toUserId]
  const rows = await db.select(userRowFields(me)).from(follows).innerJoin(users, eq(users.id, to)).where(and(eq(from, me), isNull(users.closedAt), named(search), kind === 'friends' ? isFollowing(users.id, me) : undefined)).orderBy(desc(follows.createdAt), asc(users.id)).limit(PAGE).offset(offsetOf(page))
  return rows.map(row => ({ to_user_id: row.id, userInfo: toUserRow(row) }))
}

export async function listBlocked(db: Database, me: number, { page, search }: Search): Promise<Author[]> {
  const rows = await db.select(authorFields).from(blocks).innerJoin(users, eq(users.id, blocks.toUserId)).where(and(eq(blocks.userId, me), named(search))).orderBy(desc(blocks.createdAt), asc(users.id)).limit(PAGE).offset(offsetOf(page))
  return rows.map(toAuthor)
}

export async function searchUsers(db: Database, me: number | undefined, { page, search }: Search): Promise<UserRow[]> {
  const rows = await db.select(userRowFields(me)).from(users).where(and(isNull(users.closedAt), named(search), notBlocked(me, users.id))).orderBy(desc(users.exp), asc(users.id)).limit(PAGE).offset(offsetOf(page))
  return rows.map(toUserRow)
}

export async function countUnseenNotices(db: Database, me: number): Promise<number> {
  return db.$count(notices, and(eq(notices.userId, me), eq(notices.seen, false)))
}
