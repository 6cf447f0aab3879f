import type { Settings } from '../../settings'
import fs from 'node:fs/promises'

/** In bytes: uploads leave the disk's last room to the embedded database, which leaves itself enough to go on being read. */
const RESERVE = { upload: 100_000_000, database: 50_000_000 }

/** What is left of the disk. Nobody, and nothing that can be made again, takes more than it leaves to all others. */
export async function freeRoom(folder: string): Promise<number> {
  const { bavail, bsize } = await fs.statfs(folder)
  return bavail * bsize
}

async function leave(folder: string, reserve: number) {
  if (await freeRoom(folder) < reserve)
    throw Object.assign(new Error(`The disk of ${folder} is full: what is left belongs to the database`), { code: 'ENOSPC' })
}

/** Fails when the disk has no room for another upload. */
export const roomForUpload = (folder: string): Promise<void> => leave(folder, RESERVE.upload)

/** Fails when the disk has no room for anything new. The embedded database doesn't get over a full one: it would answer nobody until it is started again. */
export async function roomForRecords({ databaseUrl, dataFolder }: Pick<Settings, 'databaseUrl' | 'dataFolder'>): Promise<void> {
  if (!databaseUrl)
    await leave(dataFolder, RESERVE.database)
}
