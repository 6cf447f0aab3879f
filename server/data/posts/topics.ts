import type { Database } from '../database'
import { desc, isNull, sql } from 'drizzle-orm'
import { posts } from '../schema/post'

/** So many of the latest posts tell what people write about now, and so many of each person: nobody fills the list alone. */
const LATEST = 500
const OF_EACH = 3

/** The topics of recent posts, the most used first. */
export async function currentTopics(db: Database, count = 20): Promise<string[]> {
  const latest = db.select({ id: posts.id, userId: posts.userId, tags: posts.tags }).from(posts).where(isNull(posts.hiddenAt)).orderBy(desc(posts.createdAt), desc(posts.id)).limit(LATEST)
  const { rows } = await db.execute(sql`
    select topic from (select tags, row_number() over (partition by user_id order by id desc) as place from ${latest} latest) latest, unnest(tags) topic
    where place <= ${OF_EACH} and topic <> '' group by topic order by count(*) desc, topic limit ${count}`) as unknown as { rows: { topic: string }[] }
  return rows.map(({ topic }) => topic)
}
