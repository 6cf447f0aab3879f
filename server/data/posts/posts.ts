import type { FriendPost, PostCard, PostLogRow } from '@contract/records/post'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { and, desc, eq, ilike, inArray, or, sql } from 'drizzle-orm'
import { authorFields, notBlocked, toAuthor } from '../people/author'
import { comments } from '../schema/comment'
import { feedVisits, postMarks, posts } from '../schema/post'
import { follows, users } from '../schema/user'
import { containingEach } from '../search'
import { timeText } from '../timeText'

const PAGE = 10
const nobody = 0

type Reader = number | undefined
type Kind = typeof postMarks.$inferSelect['kind']

function hasMark(me: Reader, kind: Kind) {
  return sql<boolean>`exists (select 1 from ${postMarks} where ${postMarks.userId} = ${me ?? nobody} and ${postMarks.kind} = ${kind} and ${postMarks.postId} = ${posts.id})`
}

/** Everything that a card shows, for every list of posts. */
function cardQuery(db: Database, me: Reader) {
  return db.select({ post: posts, author: authorFields, liked: hasMark(me, 'like'), collected: hasMark(me, 'collect') })
    .from(posts)
    .innerJoin(users, eq(users.id, posts.userId))
    .$dynamic()
}

type CardRow = Awaited<ReturnType<typeof cardQuery>>[number]

function toCard({ post, author, liked, collected }: CardRow): PostCard {
  return {
    id: post.id,
    type: post.type,
    title: post.title,
    images: post.images,
    video_image: post.videoImage,
    address_name: post.addressName,
    timeStr: timeText(post.createdAt),
    user_id: post.userId,
    userInfo: toAuthor(author),
    is_like: liked ? 1 : 0,
    like_number: post.likeNumber,
    is_collect: collected ? 1 : 0,
    collect_number: post.collectNumber,
    comment_count: post.commentNumber,
  }
}

interface PostQuery { page?: number, search?: string, tag?: string }

function matching({ search = '', tag = '' }: PostQuery): SQL | undefined {
  return and(
    tag ? sql`${tag} = any(${posts.tags})` : undefined,
    ...containingEach(search).map(word => or(ilike(posts.title, word), ilike(posts.content, word), ilike(posts.addressName, word), ilike(posts.city, word), sql`array_to_string(${posts.tags}, ' ') ilike ${word}`)),
  )
}

async function listPosts(db: Database, me: Reader, query: PostQuery, where: SQL | undefined, order: SQL[] = []): Promise<PostCard[]> {
  const rows = await cardQuery(db, me)
    .where(and(where, matching(query), notBlocked(me, posts.userId)))
    .orderBy(...order, desc(posts.createdAt), desc(posts.id))
    .limit(PAGE)
    .offset(((query.page ?? 1) - 1) * PAGE)
  return rows.map(toCard)
}

/** What the square shows first: liked posts, the fresh ones ahead. A week weighs as much as ten likes. */
export function recommendedPosts(db: Database, me: Reader, query: PostQuery) {
  const warmth = sql`${posts.likeNumber} + ${posts.collectNumber} + extract(epoch from ${posts.createdAt}) / 60480 desc`
  return listPosts(db, me, query, undefined, [warmth])
}

export function postsOf(db: Database, me: Reader, userId: number, query: PostQuery) {
  return listPosts(db, me, query, eq(posts.userId, userId))
}

function byFriends(me: number) {
  return sql`exists (select 1 from ${follows} where ${follows.userId} = ${me} and ${follows.toUserId} = ${posts.userId})`
}

/** Posts of everybody whom the reader follows, each with its latest comments. */
export async function friendsPosts(db: Database, me: number, query: PostQuery): Promise<FriendPost[]> {
  const cards = await listPosts(db, me, query, byFriends(me))
  if (!cards.length)
    return []
  const latest = db.$with('latest').as(db.select({
    postId: comments.postId,
    content: comments.content,
    nickname: users.nickname,
    place: sql<number>`row_number() over (partition by ${comments.postId} order by ${comments.createdAt} desc)`.as('place'),
  }).from(comments).innerJoin(users, eq(users.id, comments.userId)).where(and(inArray(comments.postId, cards.map(card => card.id)), notBlocked(me, comments.userId))))
  const talk = await db.with(latest).select().from(latest).where(sql`${latest.place} <= 3`).orderBy(desc(latest.place))
  return cards.map(card => ({
    ...card,
    comment_list: talk.filter(({ postId }) => postId === card.id).map(({ nickname, content }) => ({ userInfo: { nickname }, content })),
  }))
}

export async function countUnseen(db: Database, me: number): Promise<number> {
  const [visit] = await db.select().from(feedVisits).where(eq(feedVisits.userId, me))
  return db.$count(posts, and(byFriends(me), visit && sql`${posts.createdAt} > ${visit.at.toISOString()}`))
}

export async function markSeen(db: Database, me: number): Promise<void> {
  await db.insert(feedVisits).values({ userId: me }).onConflictDoUpdate({ target: feedVisits.userId, set: { at: new Date() } })
}

/** Posts that the user liked or collected, the latest first; a removed one leaves an empty entry. */
export async function markedPosts(db: Database, me: number, kind: Kind, query: PostQuery): Promise<PostLogRow[]> {
  const filter = matching(query)
  const marks = await db.select({ postId: postMarks.postId }).from(postMarks).leftJoin(posts, eq(posts.id, postMarks.postId)).where(and(eq(postMarks.userId, me), eq(postMarks.kind, kind), filter)).orderBy(desc(postMarks.at), desc(postMarks.postId)).limit(PAGE).offset(((query.page ?? 1) - 1) * PAGE)
  if (!marks.length)
    return []
  const rows = await cardQuery(db, me).where(inArray(posts.id, marks.map(mark => mark.postId)))
  const cards = new Map(rows.map(row => [row.post.id, toCard(row)]))
  return marks.map(({ postId }) => ({ data: cards.get(postId) }))
}
