import type { PlanModel } from '@contract/calls/plan/plans'
import type { PlanContent } from '@contract/records/plan'
import type { SQLWrapper } from 'drizzle-orm'
import type { Database } from '../database'
import { Buffer } from 'node:buffer'
import { randomInt } from 'node:crypto'
import { CHANCE_COVER, coverOf } from '@contract/records/plan'
import { and, eq, getTableColumns, or, sql } from 'drizzle-orm'
import { pictures } from '../../pictures/urls'
import { isOwnPicture } from '../../services/bucket'
import { settings } from '../../settings'
import { commentFigure } from '../commentFigure'
import { prepared } from '../database'
import { hold } from '../lock'
import { personFields } from '../people/author'
import { isFollowing, partedFrom } from '../people/friends'
import { reward } from '../people/tasks'
import { comments } from '../schema/comment'
import { diaryPosts } from '../schema/diary'
import { planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { isFromDays } from './cards'
import { readContent } from './content'
import { abandonPlan, leavePlan, passOn } from './departures'
import { showEmbedded } from './embedded'
import { hasNewMessages } from './news'
import { allowed, isAuthor, isMember, isOpenTo, marksOf, mayEdit, mayRead } from './rights'
import { hasRoomFor } from './room'
import { summarise } from './summary'

/** What a new plan may bring beside what its author types. */
type PlanHistory = Partial<Pick<typeof plans.$inferInsert, 'createdAt' | 'updatedAt' | 'isRecommend' | 'madeBy' | 'savedBy' | 'viewNumber' | 'writerPlanId' | 'writerUserId'>>

type PlanFields = Omit<PlanModel, 'id' | 'version'>

/** Pages show no pictures of other servers: a plan with such a cover gets the one that it would have without. */
const isShown = (address: string) => isOwnPicture(settings, address)

const usualCover = (content: PlanContent = { list: [], map: {} }) => coverOf('', content, isShown) || pictures.scene(randomInt(1_000_000))

/** The cover that a save brings; nothing where the stored one stays. One that came from the days goes when its photo is taken out there. */
function savedCover({ image, plan_json }: PlanFields, photos?: string[]) {
  if (image && !isShown(image))
    return usualCover(plan_json)
  const cover = plan_json && coverOf(image, plan_json, isShown)
  if (!photos || (image && cover === image))
    return image || undefined
  const isFree = sql`${Boolean(cover)} and (${plans.image} = '' or starts_with(${plans.image}, ${CHANCE_COVER}))`
  const isGone = sql`${isFromDays} and ${plans.image} <> all(${sql.param(photos)}::text[])`
  return sql`case when ${isFree} or ${isGone} then ${cover || usualCover()} else ${plans.image} end`
}

/** The columns for the fields that are there; absent fields have none, so that their stored values stay. */
function toColumns(model: PlanFields) {
  const { plan_json: content, start_time: start } = model
  return {
    name: model.name,
    image: model.image,
    note: model.note,
    showStatus: model.show_status,
    pass: model.pass,
    copyGroup: model.copy_group,
    copyPrice: model.copy_price,
    price: model.price,
    planType: model.plan_type,
    commentShowAuth: model.comment_show_auth,
    getGroup: model.get_group,
    startTime: start === '' ? null : start,
    ...content && { content: toBytes(content), ...summarise(content) },
  }
}

/** The content as JSON, written day by day: one long text would take several times as long. */
function toBytes({ list }: PlanContent): Buffer {
  const days = list.map((day, i) => Buffer.from(`${i ? ',' : ''}${JSON.stringify(day)}`))
  return Buffer.concat([Buffer.from('{"list":['), ...days, Buffer.from('],"map":{}}')])
}

async function insertPlan(db: Database, authorId: number, model: PlanFields, history: PlanHistory): Promise<number | undefined> {
  const fields = { plan_json: { list: [], map: {} }, ...model }
  const chosen = model.image && isShown(model.image) ? coverOf(model.image, fields.plan_json, isShown) : undefined
  const image = chosen ?? usualCover(fields.plan_json)
  return db.transaction(async (tx) => {
    const [plan] = await tx.insert(plans)
      .values({ ...toColumns(fields) as typeof plans.$inferInsert, ...history, image, userId: authorId })
      .onConflictDoNothing({ target: [plans.userId, plans.madeBy] })
      .returning({ id: plans.id })
    if (plan)
      await tx.insert(planMembers).values({ planId: plan.id, userId: authorId })
    return plan?.id
  })
}

/** Stores a plan whose author is its first member, and answers its id. */
export async function createPlan(db: Database, authorId: number, model: PlanFields, history: Omit<PlanHistory, 'madeBy'> = {}): Promise<number> {
  return (await insertPlan(db, authorId, model, history))!
}

/** A plan in which somebody else has written meanwhile. */
interface Newer { newer: number }

/** Stores the plan that an editing has begun. Sent again, it stays one; what stands there already is never replaced by other days, nor what was saved since. */
export async function beginPlan(db: Database, authorId: number, model: PlanFields, key?: string): Promise<number | Newer> {
  const made = await db.transaction(async (tx) => {
    const id = await insertPlan(tx, authorId, model, { madeBy: key, savedBy: key })
    if (id)
      await reward(tx, authorId, 'plan')
    return id
  })
  if (made)
    return made
  const { plan_json: content, ...head } = model
  const isSame = content ? sql<boolean>`${plans.content} = ${toBytes(content)}` : sql<boolean>`true`
  const [known] = await db.select({ id: plans.id, isSame }).from(plans).where(and(eq(plans.userId, authorId), eq(plans.madeBy, key!)))
  if (!known!.isSame)
    return { newer: known!.id }
  const saved = await savePlan(db, authorId, known!.id, head, { version: 1, key })
  return typeof saved === 'object' ? saved : known!.id
}

/** The plan that an editing has begun, or 0. */
export async function findBegun(db: Database, authorId: number, key = ''): Promise<number> {
  const [begun] = await db.select({ id: plans.id }).from(plans).where(and(eq(plans.userId, authorId), eq(plans.madeBy, key)))
  return begun?.id ?? 0
}

/** What a save was made from, and the editing that sends it. */
interface Origin { version?: number, key?: string }

/** Replaces what the model holds. Nothing changes and it answers false when the reader may not edit the plan, the newer plan when it was saved elsewhere meanwhile, or "full" when its author has no room for them. */
export function savePlan(db: Database, me: number, planId: number, model: PlanFields, { version, key }: Origin = {}): Promise<boolean | Newer | 'full'> {
  const right = and(eq(plans.id, planId), mayEdit(me))
  // A slow line may bring it after what was saved since, such as that nobody else reads the plan any more.
  const isNext = version !== undefined ? or(eq(plans.version, version), key ? eq(plans.savedBy, key) : undefined) : undefined
  const columns = toColumns(model)
  // For the author to say; whoever plans with him sends back what stands there.
  const byAuthor = (field: 'copyGroup' | 'copyPrice' | 'commentShowAuth', stays: SQLWrapper = plans[field]) =>
    columns[field] === undefined ? undefined : sql`case when ${isAuthor(me)} then ${columns[field]} else ${stays} end`
  // What was written for some stays theirs when a plan is opened to more, until its author opens the diary too. Who had the password is known no more: it stays among the travellers.
  const { showStatus } = columns
  const diaryReaders = showStatus && showStatus !== 'self'
    ? sql`case when ${plans.showStatus} in ('all', ${showStatus}) or not exists (select 1 from ${diaryPosts} where ${diaryPosts.planId} = ${plans.id}) then ${plans.commentShowAuth}
        when ${plans.showStatus} <> 'follow' then 'in_user'
        when ${plans.commentShowAuth} = 'all' then 'follow' else ${plans.commentShowAuth} end`
    : undefined
  const hasRoom = columns.content && hasRoomFor(columns.content.length)
  return db.transaction(async (tx) => {
    const saved = await tx.update(plans)
      .set({
        ...columns,
        image: savedCover(model, columns.pictures),
        copyGroup: byAuthor('copyGroup'),
        copyPrice: byAuthor('copyPrice'),
        commentShowAuth: byAuthor('commentShowAuth', diaryReaders) ?? diaryReaders,
        version: sql`${plans.version} + 1`,
        savedBy: key ?? null,
        updatedAt: new Date(),
      })
      .where(and(right, isNext, hasRoom))
      .returning({ id: plans.id })
    if (saved.length || !(isNext || hasRoom))
      return saved.length > 0
    const [stored] = await tx.select({ isNext: isNext ? sql<boolean>`${isNext}` : sql<boolean>`true` }).from(plans).where(right)
    return stored ? stored.isNext ? 'full' : { newer: planId } : false
  })
}

/** Takes a plan away from its author; false when it isn't his. As long as others travel in it, it goes on with them, and what others have there stays theirs; nobody else sees it. */
export function removePlan(db: Database, me: number, planId: number): Promise<boolean> {
  const own = and(eq(plans.id, planId), isAuthor(me))!
  return db.transaction(async (tx) => {
    await hold(tx, plans, planId)
    if (await passOn(tx, own))
      return leavePlan(tx, planId, me)
    if (!await tx.$count(plans, own))
      return false
    await abandonPlan(tx, planId, me)
    return true
  })
}

/** Whether a plan is stored, whoever may read it. */
export async function exists(db: Database, planId: number): Promise<boolean> {
  return await db.$count(plans, eq(plans.id, planId)) > 0
}

/** Whether a plan of this id was ever stored. */
export async function everExisted(db: Database, planId: number): Promise<boolean> {
  const [row] = await db.select({ reached: sql<boolean>`${planId} between 1 and last_value and is_called` }).from(sql`plans_id_seq`)
  return Boolean(row?.reached)
}

const { content: _, keywords: __, ...columns } = getTableColumns(plans)

/** A plan with its author and everything that decides what the reader may do with it. */
const planRead = prepared((db) => {
  const me = sql.placeholder('me')
  return db
    .select({
      plan: columns,
      author: { ...personFields, is_follow: isFollowing(me, plans.userId) },
      mayRead: mayRead(me),
      isMember: isMember(me),
      hasNewMessages: hasNewMessages(me),
      marks: marksOf(me),
      hidesWords: sql<boolean>`(exists ${partedFrom(me, plans.userId)} or exists (select 1 from ${comments} where ${comments.planId} = ${plans.id} and ${comments.isInner}))`,
    })
    .from(plans)
    .innerJoin(users, eq(users.id, plans.userId))
    .where(eq(plans.id, sql.placeholder('planId')))
    .prepare('read_plan')
})

/** The original of a copy, whose terms hold for copies of the copy too. The join makes the subqueries' columns carry their tables' names. */
async function readOriginal(db: Database, me: number | undefined, planId: number) {
  const [original] = await db
    .select({ id: plans.id, name: plans.name, image: plans.image, copyPrice: plans.copyPrice, copyGroup: plans.copyGroup, userId: plans.userId, copyNumber: plans.copyNumber, isFollowed: isFollowing(me, plans.userId), isOpen: isOpenTo(me), marks: marksOf(me) })
    .from(plans)
    .innerJoin(users, eq(users.id, plans.userId))
    .where(eq(plans.id, planId))
  return original
}

async function countSaid(db: Database, me: number, planId: number): Promise<number> {
  const [plan] = await db.select({ said: commentFigure('plan', me) }).from(plans).innerJoin(users, eq(users.id, plans.userId)).where(eq(plans.id, planId))
  return plan?.said ?? 0
}

export async function readPlan(db: Database, me: number | undefined, planId: number) {
  const [row] = await planRead(db).execute({ me: me ?? 0, planId })
  // Who has paid may read the days alone.
  const isSilent = row?.marks.includes('paid') && !await allowed(db, planId, isOpenTo(me))
  return row && {
    ...row,
    original: row.plan.writerPlanId ? await readOriginal(db, me, row.plan.writerPlanId) : undefined,
    // Plans are read all the time, and few have words that some don't find.
    said: isSilent ? 0 : row.hidesWords ? await countSaid(db, me ?? 0, planId) : row.plan.discussNumber,
  }
}

export type StoredPlan = NonNullable<Awaited<ReturnType<typeof readPlan>>>

/** Which cities and words a plan is about. */
export async function readSubjects(db: Database, planId: number) {
  const [plan] = await db.select({ cities: plans.cities, keywords: plans.keywords }).from(plans).where(eq(plans.id, planId))
  return plan ?? { cities: [], keywords: '' }
}

/** Gives the user a plan of his own with the same days; what the source keeps to some readers starts private. Nothing when the source has just gone. */
export async function copyPlan(db: Database, userId: number, { plan }: StoredPlan, name: string): Promise<number | undefined> {
  const { image, note, price, startTime, day, itemCount, placeCount, cities, pictures } = plan
  const originalId = plan.writerPlanId ?? plan.id
  const isOpen = plan.showStatus === 'all' && plan.copyGroup === 'all'
  // Other plans that stand there may have been closed since.
  const content = await showEmbedded(db, userId, await readContent(db, plan.id, plan.version))
  return db.transaction(async (tx) => {
    if (!await hold(tx, plans, plan.id))
      return undefined
    const [copy] = await tx.insert(plans).values({
      ...{ userId, image, note, price, startTime, day, itemCount, placeCount, cities, pictures },
      name: name || plan.name,
      content,
      keywords: sql`(select ${plans.keywords} from ${plans} where ${plans.id} = ${plan.id})`,
      showStatus: isOpen ? 'all' : 'self',
      getGroup: 'copy',
      writerPlanId: originalId,
      writerUserId: plan.writerUserId ?? plan.userId,
    }).returning({ id: plans.id })
    await tx.insert(planMembers).values({ planId: copy!.id, userId })
    await tx.update(plans).set({ copyNumber: sql`${plans.copyNumber} + 1` }).where(eq(plans.id, originalId))
    return copy!.id
  })
}

/** Changes what an author keeps about his own plan: pinned, archived. */
export async function sortPlan(db: Database, planId: number, place: { isTop?: boolean, isFinish?: boolean }): Promise<void> {
  await db.update(plans).set(place).where(eq(plans.id, planId))
}
