import type { Database } from '../data/database'
import { desc, eq } from 'drizzle-orm'
import { noticeTitles } from '../data/people/notices'
import { toSubject } from '../data/posts/posts'
import { planMarks, plans } from '../data/schema/plan'
import { postComments, postMarks, posts } from '../data/schema/post'
import { follows, notices } from '../data/schema/user'
import { people } from './people'

/** Tells the ready accounts what the others did with their plans and posts lately; the newest are unread. */
export async function fillNotices(db: Database, ids: Map<string, number>): Promise<void> {
  for (const { nickname, mobile } of people) {
    const me = ids.get(nickname)!
    if (!mobile)
      continue
    const [likedPlans, likedPosts, comments, followers] = [
      await db.select({ from: planMarks.userId, at: planMarks.at, kind: planMarks.kind, plan: plans }).from(planMarks).innerJoin(plans, eq(plans.id, planMarks.planId)).where(eq(plans.userId, me)).orderBy(desc(planMarks.at)).limit(40),
      await db.select({ from: postMarks.userId, at: postMarks.at, kind: postMarks.kind, post: posts }).from(postMarks).innerJoin(posts, eq(posts.id, postMarks.postId)).where(eq(posts.userId, me)).orderBy(desc(postMarks.at)).limit(12),
      await db.select({ from: postComments.userId, at: postComments.createdAt, content: postComments.content, post: posts }).from(postComments).innerJoin(posts, eq(posts.id, postComments.postId)).where(eq(posts.userId, me)).orderBy(desc(postComments.createdAt)).limit(12),
      await db.select({ from: follows.userId, at: follows.createdAt }).from(follows).where(eq(follows.toUserId, me)).orderBy(desc(follows.createdAt)).limit(6),
    ]
    const rows = [
      ...likedPlans.flatMap(({ from, at, kind, plan }) => kind === 'like' || kind === 'collect'
        ? [{ from, at, group: `${kind}_plan` as const, note: plan.name, data: { plan_id: plan.id, image: plan.image } }]
        : []),
      ...likedPosts.map(({ from, at, kind, post }) => ({ from, at, group: `${kind}_square` as const, note: post.title, data: toSubject(post) })),
      ...comments.map(({ from, at, content, post }) => ({ from, at, group: 'comment_square' as const, note: content, data: toSubject(post) })),
      ...followers.map(({ from, at }) => ({ from, at, group: 'follow_you' as const, note: '', data: {} })),
    ].filter(({ from }) => from !== me).sort((a, b) => a.at.getTime() - b.at.getTime()).slice(-24)
    await db.insert(notices).values(rows.map(({ from, at, group, note, data }, i) => ({
      group,
      note,
      title: noticeTitles[group],
      data: JSON.stringify(data),
      userId: me,
      fromUserId: from,
      createdAt: at,
      seen: i < rows.length - 4,
    })))
  }
}
