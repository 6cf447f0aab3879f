import type { Comment, CommentThread } from '@contract/records/comment'
import type { SQL, SQLWrapper } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Subject } from './commentSubjects'
import type { Database } from './database'
import type { Notice } from './people/notices'
import { and, desc, eq, exists, inArray, isNull, not, or, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/pg-core'
import { isForReader } from './commentFigure'
import { kindOf, subjectOf } from './commentSubjects'
import { hold } from './lock'
import { personFields } from './people/author'
import { isFollowing, partedFrom } from './people/friends'
import { tell } from './people/notices'
import { commentLikes, comments } from './schema/comment'
import { plans } from './schema/plan'
import { users } from './schema/user'
import { timeText } from './timeText'

const PAGE = 10
/** So many replies come along with their comment. */
const FIRST_REPLIES = 2

const isAbout = (subject: Subject) => eq(kindOf(subject).column, subject.id)

/** Leaves out the words of people from whom a block parts the reader, of those whom the thing's owner has blocked, and what was said among travellers alone. */
export function isHeard(me: number | undefined, { about, id }: Pick<Subject, 'about'> & { id: number | SQLWrapper }, comment: Record<'userId' | 'planId' | 'isInner', PgColumn> = comments): SQL {
  const owner = sql`(select thing.user_id from ${kindOf({ about }).things} as thing where thing.id = ${id})`
  return sql`(${comment.userId} not in ${partedFrom(me ?? 0, owner)} and ${isForReader(me ?? 0, comment)})`
}

const above = alias(comments, 'above')

/** What the reader has answered to somebody whom he no longer hears stands by itself: others read it, and he can take it back. */
function isTop(db: Database, me: number | undefined, subject: Subject) {
  const hidden = db.select().from(above).where(and(eq(above.id, comments.parentId), not(isHeard(me, subject, above))))
  return or(isNull(comments.parentId), and(eq(comments.userId, me ?? 0), exists(hidden)))
}

function read(db: Database, me: number | undefined) {
  const liked = sql<boolean>`exists (select 1 from ${commentLikes} where ${commentLikes.commentId} = ${comments.id} and ${commentLikes.userId} = ${me ?? 0})`
  return db.select({ comment: comments, author: personFields, liked })
    .from(comments)
    .innerJoin(users, eq(users.id, comments.userId))
    .$dynamic()
}

type Found = Awaited<ReturnType<typeof read>>[number]

/** Comments as readers get them, with the names of the users named in them, but for whom a block parts from the writer. */
async function toComments(db: Database, found: Found[]): Promise<Comment[]> {
  const ids = [...new Set(found.flatMap(({ comment }) => comment.mentions))]
  const named = ids.length ? await db.select({ id: users.id, nickname: users.nickname, parted: sql<number[]>`array${partedFrom(users.id)}` }).from(users).where(inArray(users.id, ids)) : []
  const nameOf = (id: number, writer: number) => named.flatMap(({ parted, ...user }) => user.id === id && !parted.includes(writer) ? user : [])
  return found.map(({ comment, author, liked }) => ({
    id: comment.id,
    user_id: comment.userId,
    userInfo: author,
    content: comment.content,
    images: comment.images,
    link_user_list: comment.mentions.flatMap(id => nameOf(id, comment.userId)),
    wordTime: timeText(comment.createdAt),
    like_number: comment.likeNumber,
    is_like: liked,
  }))
}

/** What was said about something, the latest first, each with the first replies below it. */
export async function listComments(db: Database, me: number | undefined, subject: Subject, page = 1): Promise<CommentThread[]> {
  const tops = await read(db, me)
    .where(and(isAbout(subject), isTop(db, me, subject), isHeard(me, subject)))
    .orderBy(desc(comments.createdAt), desc(comments.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  if (!tops.length)
    return []
  const below = db.$with('below').as(db.select({
    id: comments.id,
    place: sql<number>`row_number() over (partition by ${comments.parentId} order by ${comments.createdAt}, ${comments.id})`.as('place'),
    all: sql<number>`count(*) over (partition by ${comments.parentId})::int`.as('all_below'),
  }).from(comments).where(and(inArray(comments.parentId, tops.map(({ comment }) => comment.id)), isHeard(me, subject))))
  const first = await db.with(below).select().from(below).where(sql`${below.place} <= ${FIRST_REPLIES}`)
  const replies = first.length ? await repliesWhere(db, me, and(inArray(comments.id, first.map(({ id }) => id)), isHeard(me, subject))) : []
  const written = await toComments(db, [...tops, ...replies])
  const recordOf = new Map(written.map(comment => [comment.id, comment]))
  return tops.map(({ comment: { id } }) => {
    const list = replies.flatMap(({ comment }) => comment.parentId === id ? recordOf.get(comment.id)! : [])
    return { ...recordOf.get(id)!, comment: { list, allNumber: first.find(reply => reply.id === list[0]?.id)?.all ?? 0 } }
  })
}

/** All that a user has said about something, the latest first, each by itself. */
export async function ownComments(db: Database, me: number, subject: Subject, page = 1): Promise<CommentThread[]> {
  const said = await read(db, me)
    .where(and(isAbout(subject), eq(comments.userId, me)))
    .orderBy(desc(comments.createdAt), desc(comments.id))
    .limit(PAGE)
    .offset((page - 1) * PAGE)
  return (await toComments(db, said)).map(comment => ({ ...comment, comment: { list: [], allNumber: 0 } }))
}

function repliesWhere(db: Database, me: number | undefined, which: SQL | undefined) {
  return read(db, me).where(which).orderBy(comments.createdAt, comments.id)
}

export async function listReplies(db: Database, me: number | undefined, commentId: number): Promise<Comment[]> {
  const subject = await subjectOfComment(db, commentId)
  return subject ? toComments(db, await repliesWhere(db, me, and(eq(comments.parentId, commentId), isHeard(me, subject)))) : []
}

/** What a comment is about; nothing when it is gone. */
export async function subjectOfComment(db: Database, commentId: number): Promise<Subject | undefined> {
  const [comment] = await db.select().from(comments).where(eq(comments.id, commentId))
  return comment && subjectOf(comment)
}

interface NewComment {
  content: string
  images: string[]
  mentions: number[]
  /** The comment that it stands below, and the reply there that it answers. */
  parentId?: number
  answerId?: number
}

/** Stores a comment, or a reply below one; nothing when what it answers is gone. Who is answered, whose thing it is about and who is named in it gets a notice: one, for the nearest of these reasons. */
export async function addComment(db: Database, me: number, subject: Subject, { content, images, mentions, parentId, answerId }: NewComment): Promise<number | undefined> {
  const { things, key, notices, count } = kindOf(subject)
  return db.transaction(async (tx) => {
    if (!await hold(tx, things, subject.id))
      return undefined
    const named = mentions.length ? await followedReaders(tx, me, subject, mentions) : []
    const answered = parentId ? await findAnswered(tx, subject, parentId, answerId) : undefined
    if (parentId && !answered)
      return undefined
    const isInner = sql`exists (select 1 from ${plans} where ${subject.about} = 'plan' and ${plans.id} = ${subject.id} and ${plans.showStatus} = 'self')
      or exists (select 1 from ${comments} as above where above.id = ${parentId ?? null} and above.is_inner)`
    const [comment] = await tx.insert(comments).values({ [key]: subject.id, parentId, userId: me, content, images, mentions: named, isInner }).returning({ id: comments.id })
    const { owner, data } = (await count(tx, subject.id, 1))!
    const about = { from: me, data, comment: comment!.id }
    const told = new Map<number, Pick<Notice, 'group' | 'title'>>([
      ...named.map(to => [to, { group: notices.comment, title: '在评论中提到了你' }] as const),
      [owner, { group: notices.comment }] as const,
      ...answered ? [[answered, { group: notices.reply }] as const] : [],
    ])
    for (const [to, reason] of told)
      await tell(tx, { to, ...reason, ...about })
    return comment!.id
  })
}

/** Gives an own comment other words; nothing when it doesn't stand there. */
export async function changeComment(db: Database, me: number, id: number, subject: Subject, { content, images, mentions, parentId }: NewComment): Promise<number | undefined> {
  const isIt = and(eq(comments.id, id), eq(comments.userId, me), isAbout(subject), parentId ? eq(comments.parentId, parentId) : isNull(comments.parentId))
  const named = mentions.length ? await followedReaders(db, me, subject, mentions) : []
  const [changed] = await db.update(comments).set({ content, images, mentions: named }).where(isIt).returning({ id: comments.id })
  return changed?.id
}

/** The author of the comment, or of the reply below it, that is answered. */
async function findAnswered(db: Database, subject: Subject, parentId: number, answerId = parentId) {
  const rows = await db.select().from(comments).where(and(isAbout(subject), inArray(comments.id, [parentId, answerId])))
  const top = rows.find(({ id }) => id === parentId)
  return top && (!top.parentId || kindOf(subject).flat) ? (rows.find(({ id, parentId: above }) => id === answerId && above === parentId) ?? top).userId : undefined
}

/** One names whom one follows, and nobody hears of what is closed to him. */
async function followedReaders(db: Database, me: number, subject: Subject, ids: number[]): Promise<number[]> {
  const rows = await db.select({ id: users.id }).from(users).where(and(inArray(users.id, ids), isFollowing(me, users.id), kindOf(subject).isReader?.(subject.id)))
  return ids.filter(id => rows.some(row => row.id === id))
}

/** Takes an own comment away, with its replies; answers how many of those he saw are gone. */
export async function removeComment(db: Database, me: number, commentId: number): Promise<number> {
  return db.transaction(async (tx) => {
    const isOwn = and(eq(comments.id, commentId), eq(comments.userId, me))
    const [comment] = await tx.select().from(comments).where(isOwn)
    if (!comment)
      return 0
    const subject = subjectOf(comment)
    const { things, count } = kindOf(subject)
    await hold(tx, things, subject.id)
    const isBelow = eq(comments.parentId, commentId)
    const replies = await tx.$count(comments, isBelow)
    const seen = await tx.$count(comments, and(isBelow, isHeard(me, subject)))
    const removed = await tx.delete(comments).where(isOwn).returning({ id: comments.id })
    if (!removed.length)
      return 0
    await count(tx, subject.id, -1 - replies)
    return 1 + seen
  })
}
