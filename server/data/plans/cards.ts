import type { PlanCardRecord } from '@contract/records/plan'
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import type { Reader } from './rights'
import { and, desc, eq, ilike, sql } from 'drizzle-orm'
import { planMarks, planMembers, plans } from '../schema/plan'
import { users } from '../schema/user'
import { containing } from '../search'
import { timeText } from '../timeText'
import { hasMark, isMember, mayRead, maySeeCard } from './rights'

export const PAGE_SIZE = 10

interface CardQuery {
  where?: SQL
  order?: SQL[]
  page?: number
  size?: number
}

const memberCount = sql<number>`(select count(*)::int from ${planMembers} where ${planMembers.planId} = ${plans.id})`
const memberFaces = sql<{ avatar: string }[]>`(
  select coalesce(json_agg(json_build_object('avatar', faces.avatar)), '[]') from (
    select ${users.avatar} as avatar from ${planMembers} join ${users} on ${users.id} = ${planMembers.userId}
    where ${planMembers.planId} = ${plans.id} order by ${planMembers.at} limit 4
  ) faces
)`

/** Everything that a card shows, for every list of plans. */
function cardFields(me: Reader) {
  return {
    id: plans.id,
    name: plans.name,
    image: plans.image,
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
    joinUserInfoListMini: memberFaces,
    joinUserInfoListCount: memberCount,
    user_id: plans.userId,
    userInfo: { id: users.id, avatar: users.avatar, nickname: users.nickname },
    writerPlanId: plans.writerPlanId,
    is_recommend: plans.isRecommend,
    city_list: plans.cities,
    is_like: hasMark(me, 'like'),
    is_collect: hasMark(me, 'collect'),
  }
}

function cardQuery(db: Database, me: Reader) {
  return db.select(cardFields(me)).from(plans).innerJoin(users, eq(users.id, plans.userId)).$dynamic()
}

type CardRow = Awaited<ReturnType<typeof cardQuery>>[number]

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

/** One page of plan cards as the reader may see them. */
export async function listCards(db: Database, me: Reader, { where, order = [desc(plans.updatedAt)], page = 1, size = PAGE_SIZE }: CardQuery): Promise<PlanCardRecord[]> {
  const rows = await cardQuery(db, me)
    .where(and(maySeeCard(me), where))
    .orderBy(...order, desc(plans.id))
    .limit(size)
    .offset((page - 1) * size)
  return rows.map(toCard)
}

/** The plans that the reader liked, collected, viewed or travels, the latest first. */
export async function listMarked(db: Database, me: number, kind: typeof planMarks.$inferSelect['kind'], { page = 1, search = '' }: { page?: number, search?: string }): Promise<PlanCardRecord[]> {
  const rows = await cardQuery(db, me)
    .innerJoin(planMarks, and(eq(planMarks.planId, plans.id), eq(planMarks.userId, me), eq(planMarks.kind, kind)))
    .where(and(maySeeCard(me), named(search)))
    .orderBy(desc(planMarks.at), desc(plans.id))
    .limit(PAGE_SIZE)
    .offset((page - 1) * PAGE_SIZE)
  return rows.map(toCard)
}

/** Plans whose name holds the words; all of them without words. */
export function named(search = ''): SQL | undefined {
  return search.trim() ? ilike(plans.name, containing(search)) : undefined
}
