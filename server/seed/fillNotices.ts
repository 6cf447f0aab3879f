/*
 * Reads back what was done with the plans and posts of each account that has a mobile number, and
 * who follows it, and stores this as notices. Marks, comments and follows must therefore be in the
 * database already. Each query takes the newest rows up to a limit, and the notices are then
 * sorted the other way, so that they are inserted from oldest to newest.
 */
import type { Database } from '../data/database'
import type { Notice } from '../data/people/notices'
import { desc, eq, or } from 'drizzle-orm'
import { toNoticeRow } from '../data/people/notices'
import { comments } from '../data/schema/comment'
import { notices } from '../data/schema/notice'
import { planMarks, plans } from '../data/schema/plan'
import { postMarks, posts } from '../data/schema/post'
import { follows } from '../data/schema/user'
import { people } from './people'

/** Tells the ready accounts what the others did with their plans and posts lately; the newest are unread. */
export async function fillNotices(db: Database, ids: Map<string, number>): Promise<void> {
  for (const { nickname, mobile } of people) {
    const me = ids.get(nickname)!
    if (!mobile)
      continue
    // Comments are left joined to both posts and plans, since a comment may belong to either; the
    // condition then keeps those where one of the two is this account's.
    const [likedPlans, likedPosts, said, followers] = [
      await db.select({ from: planMarks.userId, at: planMarks.at, kind: planMarks.kind, plan: plans }).from(planMarks).innerJoin(plans, eq(plans.id, planMarks.planId)).where(eq(plans.userId, me)).orderBy(desc(planMarks.at)).limit(40),
      await db.select({ from: postMarks.userId, at: postMarks.at, kind: postMarks.kind, post: posts }).from(postMarks).innerJoin(posts, eq(posts.id, postMarks.postId)).where(eq(posts.userId, me)).orderBy(desc(postMarks.at)).limit(12),
      await db.select({ comment: comments, post: posts, plan: plans }).from(comments).leftJoin(posts, eq(posts.id, comments.postId)).leftJoin(plans, eq(plans.id, comments.planId)).where(or(eq(posts.userId, me), eq(plans.userId, me))).orderBy(desc(comments.createdAt)).limit(16),
      await db.select({ from: follows.userId, at: follows.createdAt }).from(follows).where(eq(follows.toUserId, me)).orderBy(desc(follows.createdAt)).limit(6),
    ]
    // Marks on plans of a kind other than 'like' and 'collect' are dropped. A comment is told as
    // one on a plan if it has a plan, and as one on a post otherwise.
    const told: (Omit<Notice, 'to'> & { at: Date })[] = [
      ...likedPlans.flatMap(({ from, at, kind, plan }) => kind === 'like' || kind === 'collect'
        ? [{ from, at, group: `${kind}_plan` as const, data: { plan_id: plan.id } }]
        : []),
      ...likedPosts.map(({ from, at, kind, post }) => ({ from, at, group: `${kind}_square` as const, data: { square_id: post.id } })),
      ...said.map(({ comment: { id, userId, createdAt }, post, plan }) => ({
        ...{ from: userId, at: createdAt, comment: id },
        ...plan ? { group: 'comment_plan' as const, data: { plan_id: plan.id } } : { group: 'comment_square' as const, data: { square_id: post!.id } },
      })),
    ]
    const byAge = (a: { at: Date }, b: { at: Date }) => a.at.getTime() - b.at.getTime()
    // What the account did itself is left out before the cut, so it doesn't use up any of the 24
    // newest. Followers are added after the cut: busy plans can't crowd them out, and there are at
    // most 24 + 6 = 30 notices.
    const rows = [
      ...told.filter(({ from }) => from !== me).sort(byAge).slice(-24),
      ...followers.map(({ from, at }) => ({ from, at, group: 'follow_you' as const })),
    ].sort(byAge)
    // The last four are unread: of 30 rows, 0 to 25 are seen and 26 to 29 are not. With four rows
    // or fewer, none is seen.
    await db.insert(notices).values(rows.map(({ at, ...notice }, i) => ({ ...toNoticeRow({ ...notice, to: me }), createdAt: at, seen: i < rows.length - 4 })))
  }
}
