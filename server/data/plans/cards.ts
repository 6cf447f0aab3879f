import type { PlanCardRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { Database } from '../database'
import type { Search } from '../search'
import type { Reader } from './rights'
import { CHANCE_COVER } from '@contract/records/plan'
import { and, eq, ilike, sql } from 'drizzle-orm'
import { prepared } from '../database'
import { idsOf, inOrder, isOneOf } from '../lists'
import { personFields } from '../people/author'
import { partedFrom } from '../people/friends'
import { planMarks, planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { containing, searchFor } from '../search'
import { timeText } from '../timeText'
import { hasMark, isMember, isOpenTo, mayRead, maySeeCard } from './rights'

export const PAGE_SIZE = 10

interface CardQuery {
  where?: SQL
  order?: PgColumn[]
  page?: number
  size?: number
  search?: Search
}

const memberCount = sql<number>`(select count(*)::int from ${planMembers} where ${planMembers.planId} = ${plans.id})`
/** Who travels there is for those alone who may know it. */
function memberFaces(me: Reader) {
  return sql<{ avatar: string }[]>`(
  select coalesce(json_agg(json_build_object('avatar', faces.avatar)), '[]') from (
    select ${users.avatar} as avatar from ${planMembers} join ${users} on ${users.id} = ${planMembers.userId}
    where ${planMembers.planId} = ${plans.id} and ${isOpenTo(me)} and ${users.id} not in ${partedFrom(me ?? 0)} order by ${planMembers.at} limit 4
  ) faces
)`
}

/** The cover is a photo from the days: nobody has chosen it. What the server has drawn may stand in both. */
export const isFromDays = sql<boolean>`(${plans.image} = any(${plans.pictures}) and not starts_with(${plans.image}, '/pictures/'))`

/** The landscape that a plan has where its cover isn't for others. */
export const landscape = sql<string>`${CHANCE_COVER}::text || ${plans.id} || '.svg'`

/** What stands in a plan's days is for its readers, also where a photo of them has become its cover. So is all of a private plan: who has left it still hears of his money. */
export function coverFor(me: Reader) {
  return sql<string>`case when (${plans.showStatus} <> 'self' and not ${isFromDays}) or ${mayRead(me)} then ${plans.image} else ${landscape} end`
}

/** Everything that a card shows, for every list of plans. */
function cardFields(me: Reader) {
  return {
    id: plans.id,
    name: plans.name,
    image: coverFor(me),
    // What an author says of a locked plan is for its readers.
    note: sql<string>`case when ${mayRead(me)} then ${plans.note} else '' end`,
    day: plans.day,
    plan_count: plans.itemCount,
    map_count: plans.placeCount,
    plan_type: plans.planType,
    like_number: plans.likeNumber,
    collect_number: plans.collectNumber,
    view_number: plans.viewNumber,
    updatedAt: plans.updatedAt,
    is_ing: hasMark(me, 'ing'),
    show_status: plans.showStatus,
    copy_group: plans.copyGroup,
    copy_price: plans.copyPrice,
    get_group: plans.getGroup,
    is_top: plans.isTop,
    in_plan: isMember(me),
    joinUserInfoListMini: memberFaces(me),
    joinUserInfoListCount: memberCount,
    user_id: plans.userId,
    userInfo: personFields,
    writerPlanId: plans.writerPlanId,
    is_recommend: plans.isRecommend,
    city_list: plans.cities,
    is_like: hasMark(me, 'like'),
    is_collect: hasMark(me, 'collect'),
  }
}

const cardsRead = prepared(db => db.select(cardFields(sql.placeholder('me')))
  .from(plans)
  .innerJoin(users, eq(users.id, plans.userId))
  .where(isOneOf(plans.id, sql.placeholder('ids')))
  .prepare('read_plan_cards'))

type CardRow = Awaited<ReturnType<ReturnType<typeof cardsRead>['execute']>>[number]

function toCard({ updatedAt, writerPlanId, ...row }: CardRow): PlanCardRecord {
  return {
    ...row,
    timeStr: timeText(updatedAt),
    writer_plan_id: writerPlanId ?? row.id,
    is_ing: row.is_ing ? 1 : 0,
    is_top: row.is_top ? 1 : 0,
    in_plan: row.in_plan ? 1 : 0,
    is_like: row.is_like ? 1 : 0,
    is_collect: row.is_collect ? 1 : 0,
    status: 1,
  }
}

async function readCards(db: Database, me: number | undefined, ids: number[]): Promise<PlanCardRecord[]> {
  const rows = ids.length ? await cardsRead(db).execute({ me: me ?? 0, ids }) : []
  return inOrder(ids, rows.map(toCard), card => card.id)
}

/** One page of plan cards as the reader may see them. */
export async function listCards(db: Database, me: number | undefined, { where, order = [plans.updatedAt], page, size = PAGE_SIZE, search }: CardQuery): Promise<PlanCardRecord[]> {
  return readCards(db, me, await idsOf(db, plans.id, { where: and(maySeeCard(me), where), order, page, size, search }))
}

/** The card of one plan, as far as the reader may see it. */
export async function readCard(db: Database, me: number | undefined, planId: number): Promise<PlanCardRecord | undefined> {
  const [card] = await listCards(db, me, { where: eq(plans.id, planId) })
  return card
}

type MarkKind = typeof planMarks.$inferSelect['kind']

/** The reader's marks of one kind, on plans that he still sees. */
function marked(me: number, kind: MarkKind): SQL | undefined {
  const seen = sql`exists (select 1 from ${plans} where ${plans.id} = ${planMarks.planId} and ${maySeeCard(me)})`
  return and(eq(planMarks.userId, me), eq(planMarks.kind, kind), seen)
}

/** The plans that the reader liked, collected, viewed or travels, the latest first. */
export async function listMarked(db: Database, me: number, kind: MarkKind, { page, search }: { page?: number, search?: string }): Promise<PlanCardRecord[]> {
  return readCards(db, me, await idsOf(db, planMarks.planId, { where: marked(me, kind), order: [planMarks.at], page, size: PAGE_SIZE, search: searchFor('plan', search) }))
}

/** How many that list has. */
export const countMarked = (db: Database, me: number, kind: MarkKind) => db.$count(planMarks, marked(me, kind))

/** Plans whose name holds the words; all of them without words. */
export function named(search = ''): SQL | undefined {
  return search.trim() ? ilike(plans.name, containing(search)) : undefined
}
