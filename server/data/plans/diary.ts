import type { DiaryPin, DiaryPost, PlayInfo } from '@contract/calls/plan/diary'
import type { Database } from '../database'
import type { Reader } from './rights'
import { systemCategories } from '@contract/billCategories'
import { MOST_PINS } from '@contract/records/diary'
import { and, count, desc, eq, inArray, isNotNull, not, or, sql } from 'drizzle-orm'
import { idsOf, inOrder, isOneOf } from '../lists'
import { hold } from '../lock'
import { personFields } from '../people/author'
import { isFollowing, notBlocked } from '../people/friends'
import { bills } from '../schema/bill'
import { diaryPosts } from '../schema/diary'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { users } from '../schema/user'
import { timeText } from '../timeText'
import { changeBook } from './billTransfers'
import { isHisAlone, isMember, isOpenTo } from './rights'
import { toTripPlace } from './tripPlace'

const PAGE = 20
/** So many letters of a text show beside a pin. */
const LINE = 60

const secondsOf = (time: Date) => Math.floor(time.getTime() / 1000)

/** Who may read what the travellers of a plan wrote: its members, and whom the author lets. */
export function mayReadDiary(me: Reader) {
  return sql<boolean>`(${and(isOpenTo(me), or(
    eq(plans.commentShowAuth, 'all'),
    isMember(me),
    and(eq(plans.commentShowAuth, 'follow'), isFollowing(me, plans.userId)),
    and(eq(plans.commentShowAuth, 'friend'), isFollowing(me, plans.userId), me === undefined ? undefined : isFollowing(plans.userId, me)),
  ))})`
}

/** What somebody reads of a diary that is open to him: nothing of people from whom a block parts him, whoever's plan it is. */
const isSeen = (me: number | undefined) => notBlocked(me, diaryPosts.userId)

async function readDiaryPosts(db: Database, ids: number[]): Promise<DiaryPost[]> {
  const rows = await db.select({ post: diaryPosts, author: personFields, bill: bills, shownId: posts.id, isOpen: sql<boolean>`${plans.showStatus} = 'all' and ${plans.commentShowAuth} = 'all'` })
    .from(diaryPosts)
    .innerJoin(users, eq(users.id, diaryPosts.userId))
    .innerJoin(plans, eq(plans.id, diaryPosts.planId))
    .leftJoin(bills, eq(bills.diaryPostId, diaryPosts.id))
    .leftJoin(posts, and(eq(posts.id, diaryPosts.postId), eq(posts.userId, diaryPosts.userId)))
    .where(isOneOf(diaryPosts.id, ids))
  return inOrder(ids, rows, ({ post }) => post.id).map(({ post, author, bill, shownId, isOpen }) => ({
    id: post.id,
    plan_id: post.planId,
    user_id: post.userId,
    userInfo: author,
    title: post.title,
    content: post.content,
    images: post.images,
    ...toTripPlace(post),
    user_ing_time: secondsOf(post.happenedAt),
    ingWordTime: timeText(post.happenedAt),
    to_bill: bill ? 1 : 0,
    buy_price: bill?.price ?? '',
    buy_name: bill?.note ?? '',
    group_icon: bill?.icon ?? systemCategories.其他,
    group_name: bill?.category ?? '其他',
    in_square: shownId ? 1 : 0,
    to_square: shownId && isOpen ? 1 : 0,
  }))
}

/** An entry as somebody reads it: the note of its expense belongs to the book, and here to its writer alone. */
export const asReadBy = (me: number | undefined) => (post: DiaryPost): DiaryPost => post.user_id === me ? post : { ...post, buy_name: '' }

/** The newest moments first. */
export async function listDiary(db: Database, planId: number, me: number | undefined, page?: number): Promise<DiaryPost[]> {
  const ids = await idsOf(db, diaryPosts.id, { where: and(eq(diaryPosts.planId, planId), isSeen(me)), order: [diaryPosts.happenedAt], page, size: PAGE })
  return (await readDiaryPosts(db, ids)).map(asReadBy(me))
}

/** The newest moments that have a place, as they followed each other. */
export async function listDiaryPins(db: Database, planId: number, me: number | undefined): Promise<DiaryPin[]> {
  const { id, title, content, images, happenedAt, province, city, district, address, addressName, latitude, longitude } = diaryPosts
  const rows = await db.select({
    ...{ id, title, happenedAt, province, city, district, address, addressName, latitude, longitude },
    // Of a long text only its beginning is unpacked.
    beginning: sql<string>`substr(${content}, 1, ${LINE})`,
    image: sql<string | null>`${images}[1]`,
  })
    .from(diaryPosts)
    .where(and(eq(diaryPosts.planId, planId), isNotNull(latitude), isNotNull(longitude), isSeen(me)))
    .orderBy(desc(happenedAt), desc(id))
    .limit(MOST_PINS)
  return rows.reverse().map(({ beginning, image, ...post }) => ({
    id: post.id,
    title: post.title,
    content: beginning.trim().split('\n', 1)[0]!,
    images: image ? [image] : [],
    user_ing_time: secondsOf(post.happenedAt),
    ...toTripPlace(post),
  }))
}

/** What a user wrote into the diaries of all plans. */
export async function listOwnDiary(db: Database, me: number, page?: number): Promise<DiaryPost[]> {
  return readDiaryPosts(db, await idsOf(db, diaryPosts.id, { where: eq(diaryPosts.userId, me), order: [diaryPosts.happenedAt], page, size: PAGE }))
}

export async function readDiaryPost(db: Database, id: number): Promise<DiaryPost | undefined> {
  const [post] = await readDiaryPosts(db, [id])
  return post
}

/** How many posts each of these plans shows the reader; plans without any are missing. */
export async function countDiaries(db: Database, planIds: number[], me: number | undefined): Promise<Map<number, number>> {
  const rows = await db.select({ id: diaryPosts.planId, posts: count() })
    .from(diaryPosts)
    .innerJoin(plans, eq(plans.id, diaryPosts.planId))
    .where(and(inArray(diaryPosts.planId, planIds), mayReadDiary(me), isSeen(me)))
    .groupBy(diaryPosts.planId)
  return new Map(rows.map(({ id, posts }) => [id, posts]))
}

const dayOf = sql`${diaryPosts.happenedAt} at time zone 'Asia/Shanghai'`

/** The trip in figures. Members know all it has cost, others what the diary tells of. */
export async function readPlayInfo(db: Database, planId: number, me: number | undefined): Promise<PlayInfo | undefined> {
  const posted = and(eq(diaryPosts.planId, planId), isSeen(me))
  const told = inArray(bills.diaryPostId, db.select({ id: diaryPosts.id }).from(diaryPosts).where(posted))
  // The join is there for the subqueries: only with one do their columns carry the names of their tables.
  const [[plan], [diary]] = await Promise.all([
    db.select({
      title: plans.name,
      price_all: sql<number>`(select coalesce(sum(${bills.price}), 0)::float from ${bills} where ${and(eq(bills.planId, planId), or(told, isMember(me)))})`,
    }).from(plans).innerJoin(users, eq(users.id, plans.userId)).where(and(eq(plans.id, planId), mayReadDiary(me))),
    db.select({
      log_count: sql<number>`count(*)::int`,
      address_count: sql<number>`count(distinct nullif(${diaryPosts.addressName}, ''))::int`,
      day: sql<number>`coalesce(max(${dayOf})::date - min(${dayOf})::date + 1, 0)`,
    }).from(diaryPosts).where(posted),
  ])
  return plan && { ...plan, ...diary! }
}

/** Who wrote a post may take it away, with the expense that it tells of. What others have a part in stays in the book, and all of it once he has left the plan. */
export async function removeDiaryPost(db: Database, me: number, postId: number): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [post] = await tx.select({ planId: diaryPosts.planId, isMember: isMember(me) }).from(diaryPosts).innerJoin(plans, eq(plans.id, diaryPosts.planId)).where(and(eq(diaryPosts.id, postId), eq(diaryPosts.userId, me)))
    if (!post)
      return false
    await hold(tx, plans, post.planId)
    await tx.update(bills).set({ diaryPostId: null }).where(and(eq(bills.diaryPostId, postId), post.isMember ? not(isHisAlone(me)) : undefined))
    await changeBook(tx, post.planId, () => tx.delete(diaryPosts).where(eq(diaryPosts.id, postId)))
    return true
  })
}
