/*
 * Finds, creates, changes and reads accounts. A sign-in goes from an identity to an id, adding an
 * account where none has it; binding or signing in with a number also passes through `reward`.
 * Reading has two sides: the owner gets his full record, others get a row whose follow and block
 * marks depend on who reads. `userRowFields` and `toUserRow` belong together, the one selecting
 * what the other turns into a record.
 */
import type { OtherUser, OwnUser, UserRow } from '@contract/records/user'
import type { Database } from '../database'
import { blankOwnUser } from '@contract/records/user'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { users } from '../schema/user'
import { authorFields, toAuthor } from './author'
import { hasBlocked, isFollowing } from './friends'
import { levelOf, nextLevelOf } from './levels'
import { reward } from './tasks'

type User = typeof users.$inferSelect

/** What a sign-in is known by; each belongs to one account. */
export type Identity = 'mobile' | 'wechatId' | 'appleId'

export async function findUser(db: Database, identity: Identity, value: string): Promise<User | undefined> {
  // A closed account isn't found, even if it still holds the value.
  const [user] = await db.select().from(users).where(and(eq(users[identity], value), isNull(users.closedAt)))
  return user
}

/** The number that belongs to an account. */
export async function mobileOf(db: Database, id: number): Promise<string | null> {
  // Unlike `findUser`, this doesn't ask whether the account is closed. Null stands both for no
  // number and for no such account.
  const [user] = await db.select({ mobile: users.mobile }).from(users).where(eq(users.id, id))
  return user?.mobile ?? null
}

export async function userExists(db: Database, id: number): Promise<boolean> {
  return await db.$count(users, and(eq(users.id, id), isNull(users.closedAt))) > 0
}

/** The account of an identity; a new one when there is none yet, nothing when it was closed. */
export async function findOrAddUser(db: Database, identity: Identity, value: string): Promise<number | undefined> {
  // Where a closed account still holds the value, the search finds nothing, the insert meets a
  // conflict and the second search finds nothing either, so the id stays undefined.
  const id = (await findUser(db, identity, value))?.id ?? await addUser(db, identity, value)
  // Also for those who came before this counted.
  if (id && identity === 'mobile')
    await reward(db, id, 'mobile')
  return id
}

function addUser(db: Database, identity: Identity, value: string): Promise<number | undefined> {
  return db.transaction(async (tx) => {
    // Two first sign-ins at once may both get here. The one that comes second conflicts, gets no
    // row back and takes the id of the account that the first one made.
    const [added] = await tx.insert(users).values({ [identity]: value }).onConflictDoNothing().returning({ id: users.id })
    if (!added)
      return (await findUser(tx, identity, value))?.id
    // Name and face are made from the id, which is known only after the insert. Within one
    // transaction nobody sees the account without them.
    await tx.update(users).set({ nickname: `Lumatra用户-${added.id}`, avatar: pictures.face(added.id) }).where(eq(users.id, added.id))
    return added.id
  })
}

/** Binds a number to an account; false when it belongs to another one. */
export async function bindMobile(db: Database, userId: number, mobile: string): Promise<boolean> {
  // The alias keeps the inner table apart from the row being updated. Closed accounts count as
  // holders too, while the user's own row doesn't, so binding the same number again succeeds.
  const taken = sql`exists (select 1 from ${users} as others where others.mobile = ${mobile} and others.id <> ${userId})`
  return db.transaction(async (tx) => {
    // Check and change are one statement. No row comes back when the number is taken, nor when
    // there is no such user.
    const bound = await tx.update(users).set({ mobile }).where(and(eq(users.id, userId), sql`not ${taken}`)).returning({ id: users.id })
    if (bound.length)
      await reward(tx, userId, 'mobile')
    return bound.length > 0
  })
}

export type UserChange = Partial<typeof users.$inferInsert>

export async function changeUser(db: Database, userId: number, change: UserChange): Promise<void> {
  // A field that is undefined stays as it was; null is written.
  await db.update(users).set(change).where(eq(users.id, userId))
}

export async function readOwnUser(db: Database, userId: number): Promise<OwnUser> {
  const [user] = await db.select().from(users).where(eq(users.id, userId))
  // The account must exist, or taking the fields apart throws.
  const { id, nickname, avatar, bio, bgImage, realName, mobile, gender, birthday, province, exp, money } = user!
  return {
    ...blankOwnUser(),
    id,
    nickname,
    avatar,
    bio,
    bg_image: bgImage,
    mobile: mobile ?? '',
    gender,
    birthday,
    real_name_status: realName ? 1 : 0,
    real_name: realName ?? '',
    ip_province: province,
    money: Number(money),
    level_info: { ...levelOf(exp), ...nextLevelOf(exp) },
  }
}

/** What a query selects of a user in a list; `toUserRow` makes the record of it. */
export function userRowFields(me: number | undefined) {
  // The same expression serves for the follow and, together with its opposite, for the friendship.
  // Without a reader there is no id to ask the opposite for, so it stands alone.
  const follows = isFollowing(me, users.id)
  return {
    ...authorFields,
    bio: users.bio,
    is_follow: follows,
    is_friend: me === undefined ? follows : sql<boolean>`${follows} and ${isFollowing(users.id, me)}`,
  }
}

export function toUserRow({ bio, is_follow, is_friend, ...author }: Parameters<typeof toAuthor>[0] & { bio: string | null, is_follow: boolean, is_friend: boolean }): UserRow {
  return { ...toAuthor(author), bio: bio ?? '', is_follow, is_friend }
}

/** Whole days; nothing for somebody who isn't there. */
export async function daysSinceJoining(db: Database, userId: number): Promise<number | undefined> {
  // The difference of two times comes in days and hours, never months, so the day part is the
  // whole count: 36 hours give 1, and the first day gives 0.
  const [user] = await db.select({ days: sql<number>`extract(day from now() - ${users.createdAt})::int` }).from(users).where(and(eq(users.id, userId), isNull(users.closedAt)))
  return user?.days
}

export async function readOtherUser(db: Database, me: number | undefined, userId: number): Promise<OtherUser | undefined> {
  // A block doesn't hide the user here; it is told in two marks, `is_in_you_black` when the reader
  // blocked him and `be_black` when he blocked the reader. Without a reader the latter is plainly
  // false.
  const [row] = await db.select({
    user: userRowFields(me),
    more: {
      bg_image: users.bgImage,
      ip_province: users.province,
      is_in_you_black: hasBlocked(me, users.id),
      be_black: me === undefined ? sql<boolean>`false` : hasBlocked(users.id, me),
    },
  }).from(users).where(and(eq(users.id, userId), isNull(users.closedAt)))
  return row && { ...toUserRow(row.user), ...row.more }
}
