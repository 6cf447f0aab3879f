import type { Database } from '../database'
import { desc, sql } from 'drizzle-orm'
import { posts } from '../schema/post'

/** So many of the latest posts tell what people write about now. */
const LATEST = 500

/** The topics of recent posts, the most used first. */
export async function currentTopics(db: Database, count = 20): Promise<string[]> {
  const latest = db.select({ tags: posts.tags }).from(posts).orderBy(desc(posts.createdAt), desc(posts.id)).limit(LATEST)
  const { rows } = await db.execute(sql`select topic from ${latest} latest, unnest(latest.tags) topic where topic <> '' group by topic order by count(*) desc, topic limit ${count}`) as unknown as { rows: { topic: string }[] }
  return rows.map(({ topic }) => topic)
}
