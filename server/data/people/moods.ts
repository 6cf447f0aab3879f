import type { Database } from '../database'
import { and, eq } from 'drizzle-orm'
import { moods } from '../schema/mood'
import { dateText } from '../timeText'

/** How the user felt on the day. */
export async function readMood(db: Database, userId: number, at = new Date()) {
  const [mood] = await db.select().from(moods).where(and(eq(moods.userId, userId), eq(moods.day, dateText(at))))
  return mood
}
