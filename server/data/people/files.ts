import type { Settings } from '../../settings'
import type { Database } from '../database'
import { and, eq } from 'drizzle-orm'
import { storePrefix } from '../../services/bucket'
import { keyBelow } from '../../uploads/folder'
import { uploads } from '../schema/upload'

/** Puts on record whose an uploaded file is. */
export async function rememberFile(db: Database, userId: number, objectKey: string): Promise<void> {
  await db.insert(uploads).values({ userId, objectKey })
}

/** Whether the user has uploaded the file of this address himself. */
export async function hasUploaded(db: Database, settings: Settings, userId: number, address: string): Promise<boolean> {
  const objectKey = keyBelow(storePrefix(settings), address)
  return objectKey !== undefined && await db.$count(uploads, and(eq(uploads.objectKey, objectKey), eq(uploads.userId, userId))) > 0
}

/** The addresses of all files that a user has uploaded. */
export async function filesOf(db: Database, settings: Settings, userId: number): Promise<string[]> {
  const rows = await db.select({ objectKey: uploads.objectKey }).from(uploads).where(eq(uploads.userId, userId))
  return rows.map(({ objectKey }) => storePrefix(settings) + objectKey)
}
