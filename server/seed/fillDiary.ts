import type { Database } from '../data/database'
import { and, eq, sql } from 'drizzle-orm'
import { diaryPosts } from '../data/schema/diary'
import { posts } from '../data/schema/post'

/** Who shows pictures of a trip to everybody has them in the trip's diary too. */
export async function fillDiary(db: Database): Promise<void> {
  const shown = await db.select().from(posts).where(and(eq(posts.type, 'image'), sql`cardinality(${posts.planIds}) > 0`))
  const rows = shown.flatMap(({ planIds, createdAt, id: _, ...post }) => planIds.map(planId => ({ ...post, planId, happenedAt: createdAt })))
  await db.insert(diaryPosts).values(rows)
}
