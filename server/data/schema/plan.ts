import type { CopyGroup, PlanOrigin, PlanType, ShowStatus } from '@contract/records/plan'
import type { SQLWrapper } from 'drizzle-orm'
import { Buffer } from 'node:buffer'
import { sql } from 'drizzle-orm'
import { bigint, boolean, customType, doublePrecision, index, integer, numeric, pgTable, primaryKey, text, timestamp, uniqueIndex } from 'drizzle-orm/pg-core'
import { now } from './columns'
import { users } from './user'

/** JSON text that is read and written as bytes, which takes a fraction of the time of long strings. */
const jsonBytes = customType<{ data: Buffer, driverData: string | Buffer }>({
  dataType: () => 'text',
  toDriver: bytes => bytes,
  fromDriver: text => Buffer.from(text as string),
})

const none = sql`'{}'::text[]`
const userId = () => integer().notNull().references(() => users.id, { onDelete: 'cascade' })

export const planGroups = pgTable('plan_groups', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  name: text().notNull().default(''),
  note: text().notNull().default(''),
  image: text().notNull().default(''),
}, table => [index('plan_groups_of_user').on(table.userId)])

/** Drafts and private plans stay out of what others browse. The indexes of the feeds hold the rest alone. */
export const isPublished = (plan: { planType: SQLWrapper, showStatus: SQLWrapper }) => sql`${plan.planType} <> '1' and ${plan.showStatus} <> 'self'`

/** What a copy costs; a price may still stand in a plan that is free by now. */
export const priceOf = (plan: { copyPrice: SQLWrapper }) => sql`(nullif(${plan.copyPrice}, '')::numeric)`

export const plans = pgTable('plans', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  userId: userId(),
  name: text().notNull().default(''),
  image: text().notNull().default(''),
  note: text().notNull().default(''),
  showStatus: text().$type<ShowStatus>().notNull().default('all'),
  pass: text().notNull().default(''),
  copyGroup: text().$type<CopyGroup>().notNull().default('all'),
  copyPrice: text().notNull().default(''),
  price: text().notNull().default(''),
  /** What its travellers mean to spend; 0 when they haven't said. */
  budget: numeric({ precision: 12, scale: 2, mode: 'number' }).notNull().default(0),
  planType: text().$type<PlanType>().notNull().default('5'),
  startTime: bigint({ mode: 'number' }),
  commentShowAuth: text().notNull().default('all'),
  getGroup: text().$type<PlanOrigin>().notNull().default('user'),
  /** Days and items as JSON, handed to readers as it is. */
  content: jsonBytes().notNull(),
  /** Grows with every save. */
  version: integer().notNull().default(1),
  /** The editing that made the plan, and the one that saved it last. */
  madeBy: text(),
  savedBy: text(),

  // Computed from the content at every save.
  day: integer().notNull(),
  itemCount: integer().notNull(),
  placeCount: integer().notNull(),
  cities: text().array().notNull().default(none),
  pictures: text().array().notNull().default(none),
  keywords: text().notNull().default(''),

  /** The original of a copy; empty for a plan that is none. */
  writerPlanId: integer(),
  writerUserId: integer(),
  isRecommend: integer().notNull().default(0),
  isTop: boolean().notNull().default(false),
  isFinish: boolean().notNull().default(false),
  groupId: integer().references(() => planGroups.id, { onDelete: 'set null' }),
  likeNumber: integer().notNull().default(0),
  collectNumber: integer().notNull().default(0),
  viewNumber: integer().notNull().default(0),
  discussNumber: integer().notNull().default(0),
  copyNumber: integer().notNull().default(0),
  /** Likes and collections together, by which feeds sort. */
  warmth: integer().notNull().generatedAlwaysAs(sql`like_number + collect_number`),
  createdAt: now(),
  updatedAt: now(),
}, table => [
  index('plans_of_user').on(table.userId),
  uniqueIndex('plans_made_once').on(table.userId, table.madeBy),
  // The feeds walk these, and find in them what readers narrow a feed to.
  index('plans_by_grade').on(table.isRecommend, table.warmth, table.createdAt, table.id, table.userId, table.showStatus, table.copyGroup, table.day, table.planType).where(isPublished(table)),
  index('plans_by_age').on(table.createdAt, table.id, table.userId, table.showStatus, table.copyGroup, table.day, table.planType).where(isPublished(table)),
  index('plans_by_price').on(priceOf(table)),
  index('plans_by_city').using('gin', table.cities),
])

const planId = () => integer().notNull().references(() => plans.id, { onDelete: 'cascade' })

/** What a user did with a plan: liked, collected, viewed it, travels it, paid for a copy, edits it. The last lapses when it isn't renewed. */
export const planMarks = pgTable('plan_marks', {
  userId: userId(),
  kind: text().$type<'like' | 'collect' | 'view' | 'ing' | 'paid' | 'edit'>().notNull(),
  planId: planId(),
  at: now(),
}, table => [
  primaryKey({ columns: [table.userId, table.kind, table.planId] }),
  index('plan_marks_by_age').on(table.userId, table.kind, table.at, table.planId),
  index('plan_marks_of_plan').on(table.planId),
])

/** Everybody who plans and travels together, the author included. */
export const planMembers = pgTable('plan_members', {
  planId: planId(),
  userId: userId(),
  at: now(),
}, table => [
  primaryKey({ columns: [table.planId, table.userId] }),
  index('plan_members_of_user').on(table.userId, table.planId),
])

/** Whoever has left, and when: what was paid until then may name him. */
export const planLeavers = pgTable('plan_leavers', {
  planId: planId(),
  userId: userId(),
  at: now(),
}, table => [primaryKey({ columns: [table.planId, table.userId] })])

/** The one invitation of a plan: a new one changes it, and links sent before follow. */
export const planInvites = pgTable('plan_invites', {
  planId: planId().primaryKey(),
  id: text().notNull().unique(),
  shareGroup: text().$type<'all' | 'pass'>().notNull(),
  pass: text().notNull(),
  endsAt: timestamp({ withTimezone: true }).notNull(),
})

/** The password that a reader gave last: the plan is open to him while it is still the plan's. */
export const planPasses = pgTable('plan_passes', {
  planId: planId(),
  userId: userId(),
  pass: text().notNull(),
}, table => [primaryKey({ columns: [table.planId, table.userId] })])

/** Where each member was last, while he shares it. */
export const planPositions = pgTable('plan_positions', {
  planId: planId(),
  userId: userId(),
  latitude: doublePrecision().notNull(),
  longitude: doublePrecision().notNull(),
  at: now(),
}, table => [primaryKey({ columns: [table.planId, table.userId] })])

/** One row a ticked entry, so that two taps never overwrite each other. */
export const planTicks = pgTable('plan_ticks', {
  planId: planId(),
  userId: userId(),
  tempId: text().notNull(),
  position: integer().notNull(),
  name: text().notNull(),
  at: now(),
}, table => [primaryKey({ columns: [table.planId, table.userId, table.tempId, table.position, table.name] })])

/** Plans that the editors have chosen as excellent, each with their reason. */
export const planPicks = pgTable('plan_picks', {
  id: integer().primaryKey().generatedByDefaultAsIdentity(),
  planId: planId(),
  note: text().notNull().default(''),
  at: now(),
}, table => [
  index('plan_picks_by_age').on(table.at, table.id),
  index('plan_picks_of_plan').on(table.planId, table.at),
])
