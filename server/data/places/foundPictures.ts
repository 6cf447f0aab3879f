import type { Database } from '../database'
import { and, eq } from 'drizzle-orm'
import { foundPictures } from '../schema/place'

export async function copyOf(db: Database, webImage: string): Promise<string | undefined> {
  const [row] = await db.select().from(foundPictures).where(eq(foundPictures.webImage, webImage))
  return row?.ownImage || undefined
}

/** Only a picture that was handed out here may get a copy. */
export async function rememberWebPicture(db: Database, webImage: string): Promise<void> {
  await db.insert(foundPictures).values({ webImage }).onConflictDoNothing()
}

/** Keeps the address of the first copy in our store; false for a picture that was never found or has one. */
export async function keepCopy(db: Database, webImage: string, ownImage: string): Promise<boolean> {
  const kept = await db.update(foundPictures).set({ ownImage }).where(and(eq(foundPictures.webImage, webImage), eq(foundPictures.ownImage, ''))).returning()
  return kept.length > 0
}

/** For a copy that the server made itself. */
export async function rememberCopy(db: Database, copy: typeof foundPictures.$inferInsert): Promise<void> {
  await db.insert(foundPictures).values(copy).onConflictDoUpdate({ target: foundPictures.webImage, set: copy })
}
