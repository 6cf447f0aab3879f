/*
 * Reads posts for the app's lists in two steps: one query picks the ids of a page by filter, order
 * and search, then readCards loads the cards for these ids and puts them back in that order. The
 * square, a user's page, mentions and the friends' feed differ in the condition or order they hand
 * to listPosts; the list of marked posts takes its ids from the marks instead. The number of
 * unseen posts hangs on the time of the last visit, which markSeen moves forward.
 */
import type { FriendPost, PostCard, PostLogRow } from '@contract/records/post'
import type { Placeholder, SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Database } from '../database'
import { and, arrayContains, desc, eq, gt, inArray, isNull, sql } from 'drizzle-orm'
import { commentFigure } from '../commentFigure'
import { isHeard } from '../comments'
import { prepared } from '../database'
import { inWords } from '../inWords'
import { idsOf, inOrder, isOneOf } from '../lists'
import { authorFields, toAuthor } from '../people/author'
import { comments } from '../schema/comment'
import { feedVisits, postMarks, posts } from '../schema/post'
import { follows, users } from '../schema/user'
import { searchFor } from '../search'
import { timeText } from '../timeText'
import { filmCover } from './filmCover'
import { isPostGuest } from './rights'

const PAGE = 10
/**
 * Stands in the prepared query for a reader who isn't logged in, so no real user may have this id.
 */
const nobody = 0

type Reader = number | undefined
type Kind = typeof postMarks.$inferSelect['kind']

/**
 * The offset 0 doesn't change the answer. In Postgres it keeps the planner from rewriting the
 * subquery, which stays a lookup for each post.
 */
function hasMark(me: Placeholder, kind: Kind) {
  return sql<boolean>`exists (select 1 from ${postMarks} where ${postMarks.userId} = ${me} and ${postMarks.kind} = ${kind} and ${postMarks.postId} = ${posts.id} offset 0)`
}

/** Everything that a card shows, for every list of posts. */
const cardsRead = prepared((db) => {
  // One placeholder serves both marks, the comment figure and the right to read, so a single value
  // at execution sets the reader for all of them.
  const me = sql.placeholder('me')
  return db.select({ post: posts, author: authorFields, liked: hasMark(me, 'like'), collected: hasMark(me, 'collect'), said: commentFigure('post', me) })
    .from(posts)
    .innerJoin(users, eq(users.id, posts.userId))
    .where(and(isOneOf(posts.id, sql.placeholder('ids')), isPostGuest(me)))
    .prepare('read_post_cards')
})

/**
 * Taken from the query itself, so a column changed there shows up as a type error in toCard.
 */
type CardRow = Awaited<ReturnType<ReturnType<typeof cardsRead>['execute']>>[number]

function toCard({ post, author, liked, collected, said }: CardRow): PostCard {
  return {
    id: post.id,
    type: post.type,
    title: post.title,
    images: post.images,
    video_image: filmCover(post),
    address_name: post.addressName,
    timeStr: timeText(post.createdAt),
    user_id: post.userId,
    userInfo: toAuthor(author),
    is_like: liked ? 1 : 0,
    like_number: post.likeNumber,
    is_collect: collected ? 1 : 0,
    collect_number: post.collectNumber,
    comment_count: said,
  }
}

interface PostQuery { page?: number, search?: string, tag?: string }

/** The posts with these ids, in their order, as lists show them. */
export async function readCards(db: Database, me: Reader, ids: number[]): Promise<PostCard[]> {
  // The query checks the reader's right once more: an id whose post is gone or closed to him
  // yields no row.
  const rows = ids.length ? await cardsRead(db).execute({ me: me ?? nobody, ids }) : []
  return inOrder(ids, rows.map(toCard), card => card.id)
}

async function listPosts(db: Database, me: Reader, { tag, search, page }: PostQuery, where?: SQL, order: PgColumn = posts.createdAt): Promise<PostCard[]> {
  const tagged = tag ? arrayContains(posts.tags, [tag]) : undefined
  // The right is applied while the ids are picked, not just in readCards; otherwise closed posts
  // would take up places and a page of 10 would come out short.
  return readCards(db, me, await idsOf(db, posts.id, { where: and(where, tagged, isPostGuest(me)), order: [order], page, size: PAGE, search: searchFor('post', search) }))
}

/** What the square shows first: liked posts, the fresh ones ahead. One that was taken down isn't there for its author either. */
export function recommendedPosts(db: Database, me: Reader, query: PostQuery) {
  return listPosts(db, me, query, isNull(posts.hiddenAt), posts.warmth)
}

/**
 * An author also finds his own posts here that were taken down, since isPostGuest lets him
 * through.
 */
export function postsOf(db: Database, me: Reader, userId: number, query: PostQuery) {
  return listPosts(db, me, query, eq(posts.userId, userId))
}

/** Posts in which the reader is named. */
export function postsNaming(db: Database, me: number, query: PostQuery) {
  return listPosts(db, me, query, arrayContains(posts.mentions, [me]))
}

/**
 * One direction is enough: the author needn't follow the reader back.
 */
function byFriends(me: number) {
  return sql`exists (select 1 from ${follows} where ${follows.userId} = ${me} and ${follows.toUserId} = ${posts.userId})`
}

/** Posts of everybody whom the reader follows, each with its latest comments. */
export async function friendsPosts(db: Database, me: number, query: PostQuery): Promise<FriendPost[]> {
  const cards = await listPosts(db, me, query, byFriends(me))
  if (!cards.length)
    return []
  // Numbers the comments of each post from the newest, which gets 1. isHeard filters before the
  // numbering, so a comment that the reader doesn't get uses up no place.
  const latest = db.$with('latest').as(db.select({
    postId: comments.postId,
    content: comments.content,
    nickname: users.nickname,
    place: sql<number>`row_number() over (partition by ${comments.postId} order by ${comments.createdAt} desc)`.as('place'),
  }).from(comments).innerJoin(users, eq(users.id, comments.userId)).where(and(inArray(comments.postId, cards.map(card => card.id)), isHeard(me, { about: 'post', id: comments.postId }))))
  // The limit sits outside the subquery because a window function can't be used in its own where.
  // Comments from 9:00, 9:05, 9:10 and 9:20 have the places 4, 3, 2 and 1: the first is dropped
  // and the rest come out as 9:05, 9:10, 9:20, oldest first.
  const talk = await db.with(latest).select().from(latest).where(sql`${latest.place} <= 3`).orderBy(desc(latest.place))
  return cards.map(card => ({
    ...card,
    comment_list: talk.filter(({ postId }) => postId === card.id).map(({ nickname, content }) => ({ userInfo: { nickname }, content: inWords(content) })),
  }))
}

/** The app shows no more than "99". */
const MOST_UNSEEN = 99

/** New posts of everybody whom the reader follows. Each one's are looked up by themselves, until there are enough. */
export async function countUnseen(db: Database, me: number): Promise<number> {
  const [visit] = await db.select().from(feedVisits).where(eq(feedVisits.userId, me))
  // Without a recorded visit the last condition is undefined and drops out, so all posts that
  // aren't taken down count as new.
  const isNew = and(eq(posts.userId, follows.toUserId), isNull(posts.hiddenAt), visit && gt(posts.createdAt, visit.at))
  // Refers to the follows row outside it, so it works only in the lateral join below.
  const own = db.select({ id: posts.id }).from(posts).where(isNew).limit(MOST_UNSEEN).as('own')
  // With 80 new posts by one followed user and 300 by another, the inner limit offers 80 and at
  // most 99, and the outer one stops at 99 in all.
  return db.$count(db.select({ id: own.id }).from(follows).crossJoinLateral(own).where(eq(follows.userId, me)).limit(MOST_UNSEEN).as('new_posts'))
}

/**
 * One row per user, moved at each visit; countUnseen then counts only what was posted later.
 */
export async function markSeen(db: Database, me: number): Promise<void> {
  await db.insert(feedVisits).values({ userId: me }).onConflictDoUpdate({ target: feedVisits.userId, set: { at: new Date() } })
}

/** Posts that the user liked or collected, the latest first; one that is gone, or closed to him by a block, leaves an empty entry. */
export async function markedPosts(db: Database, me: number, kind: Kind, { tag, search, page }: PostQuery): Promise<PostLogRow[]> {
  // The list runs over marks, not posts, so the tag has to be looked up in the post behind each
  // mark.
  const tagged = tag ? sql`exists (select 1 from ${posts} where ${posts.id} = ${postMarks.postId} and ${arrayContains(posts.tags, [tag])})` : undefined
  // The reader's right isn't asked here on purpose of the page: a closed post keeps its place and
  // becomes an empty entry below.
  const ids = await idsOf(db, postMarks.postId, { where: and(eq(postMarks.userId, me), eq(postMarks.kind, kind), tagged), order: [postMarks.at], page, size: PAGE, search: searchFor('post', search) })
  const [cards, more] = await Promise.all([
    readCards(db, me, ids),
    db.select({ id: posts.id, note: sql<string>`left(${posts.content}, 60)`, plan_count: sql<number>`cardinality(${posts.planIds})` }).from(posts).where(isOneOf(posts.id, ids)),
  ])
  const byId = new Map(more.map(row => [row.id, row]))
  // Built from the cards, so a post that readCards withheld gives away neither its note nor its
  // plan count, though the second query found them.
  const rows = new Map(cards.map(card => [card.id, { ...card, ...byId.get(card.id)! }]))
  return ids.map(id => ({ data: rows.get(id) }))
}
