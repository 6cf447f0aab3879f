/*
 * Writes the comments and answers on a post, a plan or a feedback, with likes for the comments.
 * `fillTalk` serves one subject and leaves the counters alone; `fillPlanTalks` calls it for plans
 * and then counts what they have. `countCommentLikes` goes over the whole table, so it belongs
 * after the last talk.
 */
import type { Database } from '../data/database'
import type { Talk } from './talks'
import { sql } from 'drizzle-orm'
import { chance } from '../chance'
import { commentLikes, comments } from '../data/schema/comment'
import { plans } from '../data/schema/plan'
import { planTalks } from './talks'

const HOUR = 3_600_000

/** Comments come within the hours after what they are about, answers after their comment. */
export async function fillTalk(db: Database, talk: Talk, subject: { postId: number } | { planId: number } | { feedbackId: number }, people: Map<string, number>, sent: number, now: Date) {
  // The extra share in the division leaves room before `now`. Ten hours and four comments give
  // min(5, 10 / 5) = 2 hours: at a chance of 0.5 the first comment comes 0.55 * 2 = 1.1 hours
  // after the subject, its first answer 6 minutes later.
  const pause = Math.min(5 * HOUR, (now.getTime() - sent) / (talk.length + 1))
  for (const [i, [who, content, answers = []]] of talk.entries()) {
    const said = sent + (i + 0.3 + 0.5 * chance(`${who} ${content}`)) * pause
    const [comment] = await db.insert(comments).values({ ...subject, userId: people.get(who)!, content, createdAt: new Date(said) }).returning({ id: comments.id })
    if (answers.length) {
      await db.insert(comments).values(answers.map(([name, words], n) => ({
        ...subject,
        parentId: comment!.id,
        userId: people.get(name)!,
        content: words,
        createdAt: new Date(said + (n + 1) * pause / 20),
      })))
    }
    const fans = [...people].filter(([name]) => name !== who && chance(`${name} nods ${content}`) < 0.25)
    // Drizzle throws on an insert without rows, hence this check and the one for answers.
    if (fans.length)
      await db.insert(commentLikes).values(fans.map(([, userId]) => ({ userId, commentId: comment!.id })))
  }
}

export async function fillPlanTalks(db: Database, people: Map<string, number>, ids: Map<string, number>, now: Date): Promise<void> {
  const rows = await db.select({ id: plans.id, createdAt: plans.createdAt }).from(plans)
  for (const [name, talk] of Object.entries(planTalks)) {
    // A name in `planTalks` has to be that of a stored plan, or the lookup of its date fails.
    const planId = ids.get(name)!
    await fillTalk(db, talk, { planId }, people, rows.find(({ id }) => id === planId)!.createdAt.getTime(), now)
  }
  await db.update(plans).set({ discussNumber: sql`(select count(*) from ${comments} where ${comments.planId} = ${plans.id})` })
}

/** The counters of comments follow their rows. */
export async function countCommentLikes(db: Database): Promise<void> {
  await db.update(comments).set({ likeNumber: sql`(select count(*) from ${commentLikes} where ${commentLikes.commentId} = ${comments.id})` })
}
