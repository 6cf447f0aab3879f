import type { Settings } from '../../settings'
import type { Database } from '../database'
import { and, eq, ne, sum } from 'drizzle-orm'
import { storePrefix } from '../../services/bucket'
import { keyBelow } from '../../uploads/folder'
import { uploads } from '../schema/upload'
import { freeRoom } from './diskRoom'

/** Photos and films of many journeys. */
const MOST = 20_000_000_000

/** Puts on record whose an uploaded file is. */
export async function rememberFile(db: Database, userId: number, objectKey: string, size = 0): Promise<void> {
  await db.insert(uploads).values({ userId, objectKey, size })
}

/** Whether what a user has uploaded, and what is on its way, leaves room for more. */
export async function hasRoom(db: Database, { bucket, dataFolder }: Settings, userId: number, coming = 0): Promise<boolean> {
  const [all] = await db.select({ size: sum(uploads.size).mapWith(Number) }).from(uploads).where(eq(uploads.userId, userId))
  return (all?.size ?? 0) + coming < (bucket ? MOST : Math.min(MOST, await freeRoom(dataFolder) - coming))
}

/** Whether somebody else has uploaded a picture: whoever sees it in her trip doesn't show it to everybody. */
export async function isOfAnother(db: Database, settings: Settings, userId: number, address: string): Promise<boolean> {
  const key = keyBelow(storePrefix(settings), address)
  return key !== undefined && await db.$count(uploads, and(eq(uploads.objectKey, key), ne(uploads.userId, userId))) > 0
}
