/*
 * Lists the feedback that is still open and the reports that wait, and settles one at a time. Each
 * settling is one transaction: the change to a feedback goes with the notice to its writer, and
 * hiding a thing goes with settling its reports. An id that isn't found changes nothing and gives
 * false.
 */
import type { Database } from './database'
import { and, desc, eq, isNull } from 'drizzle-orm'
import { tell } from './people/notices'
import { feedback, reports } from './schema/feedback'
import { posts } from './schema/post'
import { users } from './schema/user'

const SHOWN = 50

export function openFeedback(db: Database) {
  return db.select({ id: feedback.id, group: feedback.group, content: feedback.content, isAccepted: feedback.isAccepted, status: feedback.status, nickname: users.nickname })
    .from(feedback)
    .innerJoin(users, eq(users.id, feedback.userId))
    .where(eq(feedback.isClosed, false))
    .orderBy(desc(feedback.likeNumber), desc(feedback.createdAt))
    .limit(SHOWN)
}

type Settled = Partial<Pick<typeof feedback.$inferInsert, 'isAccepted' | 'status' | 'isClosed'>>

/** Its writer hears of it, with what the people behind the app have to say. */
export function settleFeedback(db: Database, id: number, change: Settled, title: string, words?: string): Promise<boolean> {
  return db.transaction(async (tx) => {
    const [changed] = await tx.update(feedback).set(change).where(eq(feedback.id, id)).returning()
    // Empty words count as none: the notice then quotes the first 60 characters of the feedback
    // itself.
    if (changed)
      await tell(tx, { to: changed.userId, group: 'other', title, note: words || changed.content.slice(0, 60), path: `/pages/feedback/info?id=${id}` })
    return changed !== undefined
  })
}

export function waitingReports(db: Database) {
  return db.select().from(reports).where(isNull(reports.settledAt)).orderBy(reports.createdAt).limit(SHOWN)
}

/**
 * The keys are values of a report's `group`, so they decide in which table its `targetId` is
 * looked up.
 */
const hidden = { square: posts, feedback }

/** Settles a report, and all others of the same thing when that is taken down. A user can't be: the report stays, and "user" says why. */
export async function settleReport(db: Database, id: number, hide: boolean): Promise<boolean | 'user'> {
  return db.transaction(async (tx) => {
    // The lock makes a second call for the same report wait; once the first commits, `settledAt`
    // is set, the row no longer matches, and the second gets false.
    const [report] = await tx.select().from(reports).where(and(eq(reports.id, id), isNull(reports.settledAt))).for('update')
    if (!report)
      return false
    if (hide && report.group === 'user')
      return 'user'
    if (hide) {
      const table = hidden[report.group as keyof typeof hidden]
      await tx.update(table).set({ hiddenAt: new Date() }).where(eq(table.id, report.targetId))
    }
    // With three reports of one post, hiding it settles all three; without hiding, only the report
    // asked for is settled and the other two go on waiting.
    const same = hide ? and(eq(reports.group, report.group), eq(reports.targetId, report.targetId)) : eq(reports.id, id)
    await tx.update(reports).set({ settledAt: new Date() }).where(same)
    return true
  })
}
