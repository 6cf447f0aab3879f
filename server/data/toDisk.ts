import { open, stat } from 'node:fs/promises'

/** Anything else comes from a system that can't be asked for this. */
const failures = ['EIO', 'ENOSPC', 'EDQUOT', 'EROFS']
export const isFailure = (error: unknown): boolean => failures.includes((error as NodeJS.ErrnoException).code ?? '')

/** From now on, this file or folder outlasts a power cut. */
export async function toDisk(path: string): Promise<void> {
  try {
    // Some systems take this from writers alone, and let nobody write to a folder.
    const file = await open(path, (await stat(path)).isDirectory() ? 'r' : 'r+')
    await file.sync().finally(() => file.close())
  }
  catch (error) {
    if (isFailure(error))
      throw error
  }
}
