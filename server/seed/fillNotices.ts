import type { Database } from '../data/database'
import { desc, eq } from 'drizzle-orm'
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
    const ofPost = (post: typeof posts.$inferSelect) => JSON.stringify({ square_id: post.id, images: post.images, video_image: post.videoImage })
    const rows = [
      ...likedPlans.filter(({ kind }) => kind === 'like' || kind === 'collect').map(({ from, at, kind, plan }) => ({ from, at, group: `${kind}_plan`, title: plan.name, note: '', data: JSON.stringify({ plan_id: plan.id, image: plan.image }) })),
      ...likedPosts.map(({ from, at, kind, post }) => ({ from, at, group: `${kind}_square`, title: post.title, note: '', data: ofPost(post) })),
      ...comments.map(({ from, at, content, post }) => ({ from, at, group: 'comment_square', title: post.title, note: content, data: ofPost(post) })),
      ...followers.map(({ from, at }) => ({ from, at, group: 'follow_you', title: '', note: '', data: '{}' })),
    ].filter(({ from }) => from !== me).sort((a, b) => a.at.getTime() - b.at.getTime()).slice(-24)
    await db.insert(notices).values(rows.map(({ from, at, ...notice }, i) => ({ ...notice, userId: me, fromUserId: from, createdAt: at, seen: i < rows.length - 4 })))
  }
}
