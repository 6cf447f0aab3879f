/*
 * Says for each table that names a user what is done with those rows when he closes his account.
 * An entry deletes them, blanks the private columns, lowers the counts that his marks had raised,
 * or leaves them alone; larger jobs are handed to functions of other modules. All take the same
 * transaction and user id. Order matters, because several entries find their rows through rows
 * that a later entry deletes. The account's own row comes last and is emptied instead of deleted,
 * so what stays still has an account to point at.
 */
import type { PgColumn, PgTable } from 'drizzle-orm/pg-core'
import type { Database } from '../database'
import type * as schema from '../schema'
import { and, eq, inArray, isNull, like, or, sql } from 'drizzle-orm'
import { takeBackPlaces } from '../places/places'
import { endMemberships } from '../plans/departures'
import { memberOf } from '../plans/news'
import { billCategories } from '../schema/bill'
import { cityTagLikes, cityTags, stores } from '../schema/city'
import { commentLikes, comments } from '../schema/comment'
import { feedback, feedbackLikes } from '../schema/feedback'
import { carOrders, journeys } from '../schema/journey'
import { expLog, withdrawals } from '../schema/ledger'
import { checklists, materialGroups, materials } from '../schema/material'
import { medalSuggestions, userMedals } from '../schema/medal'
import { moods, ownMoods } from '../schema/mood'
import { notices } from '../schema/notice'
import { checkInLikes, checkIns, pickedPlaces, placeCollects, regionWishes } from '../schema/place'
import { planGroups, planMarks, planMembers, planPasses, planPositions, plans, planTicks } from '../schema/plan'
import { feedVisits, postMarks, posts } from '../schema/post'
import { savedRoutes } from '../schema/route'
import { afterSales, coupons, shopOrders } from '../schema/shop'
import { plannerTasks } from '../schema/task'
import { uploadKeys, uploads } from '../schema/upload'
import { follows, smsCodes, tokens, userLabels, users } from '../schema/user'
import { leaveAddresses } from '../shop/addresses'
import { leavePlans } from './leftPlans'

/**
 * One table's share of the work. The result is not used, so a bare drizzle query fits as well as
 * an async function.
 */
type Leave = (tx: Database, userId: number) => Promise<unknown>

/** All rows that name him in one of these columns. */
const goes = (...columns: PgColumn[]): Leave => (tx, userId) => tx.delete(columns[0]!.table).where(or(...columns.map(column => eq(column, userId))))

/**
 * Tables whose likes have a table of their own. Plans and posts keep likes and collects together
 * in one marks table, so they lower their counts in their own entries below.
 */
type Liked = typeof comments | typeof feedback | typeof checkIns | typeof cityTags

/** His likes go, and what he liked has one less. */
function unlikes(liked: Liked, likes: PgTable & { userId: PgColumn }, likedId: PgColumn): Leave {
  // The count has to change first: the update finds the liked rows through the very likes that are
  // deleted after it. The other way round it would match nothing, and the numbers would stay too
  // high.
  return async (tx, userId) => {
    // A comment with 7 likes, one of them his, goes to 6. The cast only serves the type checker;
    // the table updated is the one passed in.
    await tx.update(liked as typeof comments).set({ likeNumber: sql`${liked.likeNumber} - 1` }).where(inArray(liked.id, tx.select({ id: likedId }).from(likes).where(eq(likes.userId, userId))))
    await goes(likes.userId)(tx, userId)
  }
}

/** Others need it. It names the emptied account. */
const stays: Leave = async () => {}

/** What is left of his own record. */
const emptied = {
  nickname: '已注销用户',
  avatar: '/static/images/avatar.svg',
  bio: null,
  bgImage: '',
  gender: null,
  birthday: null,
  realName: null,
  province: '',
  exp: 0,
  passwordHash: null,
  pushId: null,
  closedAt: sql`coalesce(${users.closedAt}, now())`,
}

/** What becomes of each record that names a user when he closes his account, in this order. The notice on closing says the same. */
export const leaving = {
  plans: leavePlans,
  // Has to follow plans: leavePlans finds the trips to lock through these membership rows, among
  // others.
  planMembers: (tx, userId) => endMemberships(tx, eq(planMembers.userId, userId)),
  planLeavers: stays,
  planPositions: goes(planPositions.userId),
  planTicks: goes(planTicks.userId),
  planPasses: goes(planPasses.userId),
  planGroups: goes(planGroups.userId),
  // Works as unlikes does, but for two counts. A plan that he both liked and collected loses one
  // in each. The delete at the end takes all his marks, whatever their kind, so both updates must
  // run before it.
  async planMarks(tx, userId) {
    const marked = (kind: 'like' | 'collect') => inArray(plans.id, tx.select({ id: planMarks.planId }).from(planMarks).where(and(eq(planMarks.userId, userId), eq(planMarks.kind, kind))))
    await tx.update(plans).set({ likeNumber: sql`${plans.likeNumber} - 1` }).where(marked('like'))
    await tx.update(plans).set({ collectNumber: sql`${plans.collectNumber} - 1` }).where(marked('collect'))
    await goes(planMarks.userId)(tx, userId)
  },
  planOrders: stays,
  plannerTasks: goes(plannerTasks.userId),

  // Those of plans that went are gone by now.
  bills: stays,
  transfers: stays,
  diaryPosts: stays,
  billCategories: goes(billCategories.userId),
  // Only materials outside a plan go here. One that still has a planId is part of a trip that
  // outlives his account.
  materials: (tx, userId) => tx.delete(materials).where(and(eq(materials.userId, userId), isNull(materials.planId))),
  materialGroups: goes(materialGroups.userId),
  checklists: goes(checklists.userId),

  posts: goes(posts.userId),
  // His own posts went in the entry before, so the updates only reach posts of others. As with
  // plans, both counts are lowered before the marks that lead to them are deleted.
  async postMarks(tx, userId) {
    const marked = (kind: 'like' | 'collect') => inArray(posts.id, tx.select({ id: postMarks.postId }).from(postMarks).where(and(eq(postMarks.userId, userId), eq(postMarks.kind, kind))))
    await tx.update(posts).set({ likeNumber: sql`${posts.likeNumber} - 1` }).where(marked('like'))
    await tx.update(posts).set({ collectNumber: sql`${posts.collectNumber} - 1` }).where(marked('collect'))
    await goes(postMarks.userId)(tx, userId)
  },
  feedVisits: goes(feedVisits.userId),
  // Others have answered them.
  comments: stays,
  commentLikes: unlikes(comments, commentLikes, commentLikes.commentId),

  // The feedback itself stays; only the ways to reach him are blanked.
  feedback: (tx, userId) => tx.update(feedback).set({ wechat: '', phone: '', qq: '' }).where(eq(feedback.userId, userId)),
  feedbackLikes: unlikes(feedback, feedbackLikes, feedbackLikes.feedbackId),
  reports: stays,

  chats: stays,
  chatSides: stays,
  messages: stays,
  // Everything sent to him goes. Of what he caused for others, only notices of likes, collects and
  // follows go, and those whose topic is his membership; the rest stay with their receivers. In
  // LIKE an underscore stands for any one character, so the first pattern takes each group that
  // starts with "like" and has at least one character more.
  notices: (tx, userId) => tx.delete(notices).where(or(
    eq(notices.userId, userId),
    and(eq(notices.fromUserId, userId), or(like(notices.group, 'like_%'), like(notices.group, 'collect_%'), eq(notices.group, 'follow_you'), eq(notices.topic, memberOf(userId)))),
  )),

  checkIns: goes(checkIns.userId),
  checkInLikes: unlikes(checkIns, checkInLikes, checkInLikes.checkInId),
  placeCollects: goes(placeCollects.userId),
  regionWishes: goes(regionWishes.userId),
  pickedPlaces: goes(pickedPlaces.userId),
  places: takeBackPlaces,
  introductions: stays,
  cityTags: stays,
  cityTagLikes: unlikes(cityTags, cityTagLikes, cityTagLikes.tagId),
  // Their pages no longer tell everybody his own number, however he has typed it.
  async stores(tx, userId) {
    // Builds a pattern from his mobile in which blanks and hyphens may follow each digit, with an
    // optional 86 or +86 in front. A mobile of 123 becomes 1[ -]*2[ -]*3[ -]*, which also finds
    // "+86 1-23".
    const own = sql`'([+]?86[ -]*)?' || (select regexp_replace(mobile, '(.)', '\\1[ -]*', 'g') from ${users} where id = ${userId})`
    // Cuts out only the part that matches, so another number in the same field stays. Without a
    // mobile the pattern is null and so is the replacement; coalesce then keeps the phone as it
    // was, instead of writing null.
    await tx.update(stores).set({ realname: '', phone: sql`coalesce(regexp_replace(${stores.phone}, ${own}, ''), ${stores.phone})` }).where(eq(stores.addedBy, userId))
  },

  journeys: goes(journeys.userId),
  carOrders: goes(carOrders.userId),
  moods: goes(moods.userId),
  ownMoods: goes(ownMoods.userId),
  userMedals: goes(userMedals.userId),
  medals: stays,
  medalSuggestions: goes(medalSuggestions.userId),
  savedRoutes: goes(savedRoutes.userId),
  expLog: goes(expLog.userId),
  // What was paid stays on the books, with the balance that it makes.
  moneyLog: stays,
  // The row stays for the books, without the account and the name it was paid to.
  withdrawals: (tx, userId) => tx.update(withdrawals).set({ account: '', holder: '' }).where(eq(withdrawals.userId, userId)),

  // The shop's books need them; where things were sent to is nobody's business any more.
  shopOrders: (tx, userId) => tx.update(shopOrders).set({ consignee: '', phone: '', address: '', remark: '' }).where(eq(shopOrders.userId, userId)),
  // As with orders, the case stays and only the number to call goes.
  afterSales: (tx, userId) => tx.update(afterSales).set({ phone: '' }).where(eq(afterSales.userId, userId)),
  addresses: leaveAddresses,
  coupons: goes(coupons.userId),

  // They go last, by themselves.
  sentKeys: stays,
  uploadKeys: goes(uploadKeys.userId),
  // Those that no record shows any more are taken away next time.
  uploads: (tx, userId) => tx.update(uploads).set({ goesAt: sql`now()` }).where(eq(uploads.userId, userId)),
  blocks: stays,
  follows: goes(follows.userId, follows.toUserId),
  userLabels: goes(userLabels.userId),
  tokens: goes(tokens.userId),
  closings: stays,
  // Runs after all other entries, as some of them still read this row: stores takes the mobile
  // from it.
  async users(tx, userId) {
    // Codes are stored by mobile and not by user, so they are found through the account's row.
    // That is also why smsCodes has no entry of its own in this map.
    await tx.delete(smsCodes).where(inArray(smsCodes.mobile, tx.select({ mobile: users.mobile }).from(users).where(eq(users.id, userId))))
    // closedAt is set through coalesce, so an account that already has a closing time keeps it.
    await tx.update(users).set(emptied).where(eq(users.id, userId))
  },
} satisfies { [Table in keyof typeof schema]?: Leave }
