import type { Database } from './database'
import { eq } from 'drizzle-orm'
import { foundPictures } from './schema/place'

export async function copyOf(db: Database, webImage: string): Promise<string | undefined> {
  const [row] = await db.select().from(foundPictures).where(eq(foundPictures.webImage, webImage))
  return row?.ownImage || undefined
}

/** Only a picture that was handed out here may get a copy. */
export async function rememberWebPicture(db: Database, webImage: string): Promise<void> {
  await db.insert(foundPictures).values({ webImage }).onConflictDoNothing()
}

/** Keeps the address of the copy in our own store; false for an address elsewhere or a picture never found. */
export async function keepCopy(db: Database, webImage: string, ownImage: string): Promise<boolean> {
  if (!/^\/store\/[\w./-]+$/.test(ownImage))
    return false
  const kept = await db.update(foundPictures).set({ ownImage }).where(eq(foundPictures.webImage, webImage)).returning()
  return kept.length > 0
}
