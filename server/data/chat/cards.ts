/*
 * Turns the subjects that chat messages point to into the cards a reader sees. Messages are
 * grouped by type, each type in use is read with one query for all its ids, and the results go
 * into a map by type and then by id. The function handed back looks only into that map and asks
 * the database nothing more. A subject that its query doesn't return has no entry, so the caller
 * gets undefined and must show something else.
 */
import type { ChatContent } from '@contract/records/chat'
import type { Database } from '../database'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { isOneOf } from '../lists'
import { personFields } from '../people/author'
import { notBlocked } from '../people/friends'
import { coverFor } from '../plans/cards'
import { mayRead, maySeeCard } from '../plans/rights'
import { filmCover } from '../posts/filmCover'
import { isPostGuest } from '../posts/rights'
import { bills, transfers } from '../schema/bill'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { users } from '../schema/user'
import { timeText } from '../timeText'

type Found = [id: number, content: ChatContent][]
type Read = (db: Database, me: number, ids: number[]) => Promise<Found>

/**
 * A transfer joins users twice, once for each side, so each join needs a name of its own.
 */
const payers = alias(users, 'payers')
const receivers = alias(users, 'receivers')

async function readNotes(db: Database, me: number, ids: number[]): Promise<Found> {
  const rows = await db.select({ post: posts, author: personFields }).from(posts).innerJoin(users, eq(users.id, posts.userId)).where(and(isOneOf(posts.id, ids), isPostGuest(me)))
  return rows.map(({ post, author: { avatar, nickname } }) =>
    [post.id, { type: 'note', value: { id: post.id, type: post.type, title: post.title, images: post.images[0] ?? '', video_image: filmCover(post), avatar, nickname } }])
}

async function readPlans(db: Database, me: number, ids: number[]): Promise<Found> {
  // The note is blanked in the query itself, apart from whether the card shows: a reader may get
  // the card with an empty note.
  const note = sql<string>`case when ${mayRead(me)} then ${plans.note} else '' end`
  const rows = await db.select({ id: plans.id, name: plans.name, image: coverFor(me), note, plan_count: plans.itemCount, at: plans.updatedAt, isShown: maySeeCard(me) }).from(plans).where(isOneOf(plans.id, ids))
  // A plan that exists but may not be shown still answers, with null and isPrivate; one that is
  // gone has no entry at all. So the app can tell the two apart.
  return rows.map(({ at, isShown, ...plan }) => [plan.id, isShown ? { type: 'plan', value: { ...plan, timeStr: timeText(at) } } : { type: 'plan', value: null, isPrivate: true }])
}

async function readUsers(db: Database, _: number, ids: number[]): Promise<Found> {
  const rows = await db.select({ ...personFields, bio: users.bio }).from(users).where(and(isOneOf(users.id, ids), isNull(users.closedAt)))
  return rows.map(user => [user.id, { type: 'user', value: { ...user, bio: user.bio ?? '' } }])
}

async function readBills(db: Database, _: number, ids: number[]): Promise<Found> {
  const rows = await db.select().from(bills).where(isOneOf(bills.id, ids))
  return rows.map(({ id, category, price, isShared, sharers }) =>
    [id, { type: 'bill', logId: id, group_name: category, money: price, need_aa: isShared ? 1 : 0, aa_count: sharers.length }])
}

async function readTransfers(db: Database, _: number, ids: number[]): Promise<Found> {
  const rows = await db.select({ transfer: transfers, payUserInfo: { avatar: payers.avatar }, toUserInfo: { avatar: receivers.avatar } })
    .from(transfers)
    .innerJoin(payers, eq(payers.id, transfers.payerId))
    .innerJoin(receivers, eq(receivers.id, transfers.receiverId))
    .where(isOneOf(transfers.id, ids))
  return rows.map(({ transfer: { id, planId, price, at, status }, ...people }) => [id, { type: 'transfer', data: { plan_id: planId, price, status, ...people }, timeStr: timeText(at) }])
}

async function readDiary(db: Database, me: number, ids: number[]): Promise<Found> {
  const { id, title, content, userId } = diaryPosts
  // The title comes first, then the content if the title is null or empty. For a blocked pair the
  // words are empty, and the line below puts the general phrase in their place, so the card stays
  // without telling anything.
  const rows = await db.select({ id, words: sql<string>`case when ${notBlocked(me, userId)} then coalesce(nullif(${title}, ''), ${content}) else '' end` }).from(diaryPosts).where(isOneOf(id, ids))
  return rows.map(({ id, words }) => [id, { type: 'travel', value: words || '分享了新的游记' }])
}

/**
 * The keys must be the types as messages store them. A type without a reader, such as text, is
 * never looked up here and shows its own value.
 */
const readers: Record<string, Read> = { note: readNotes, plan: readPlans, user: readUsers, bill: readBills, transfer: readTransfers, travel: readDiary }

/** Reads what messages show, as it stands now, as far as it is there for the reader. Answers the content by type and id. */
export async function readSubjects(db: Database, me: number, messages: { type: string, subjectId: number | null }[]): Promise<(type: string, id: number) => ChatContent | undefined> {
  const found = new Map<string, Map<number, ChatContent>>()
  for (const [type, read] of Object.entries(readers)) {
    // Null ids drop out, as flatMap flattens the empty list away. The same id may come twice when
    // a subject was shared twice; the map holds it once.
    const ids = messages.flatMap(message => message.type === type ? message.subjectId ?? [] : [])
    if (ids.length)
      found.set(type, new Map(await read(db, me, ids)))
  }
  return (type, id) => found.get(type)?.get(id)
}
