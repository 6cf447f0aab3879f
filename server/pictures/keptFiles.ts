import type { Buffer } from 'node:buffer'
import type { Asker, FairLine } from '../fairLine'
import { randomUUID } from 'node:crypto'
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { freeRoom } from '../data/uploads/diskRoom'

/** Anybody may ask for drawings without end. */
const CAPACITY = 2_000_000_000

/** Removes the oldest files of a folder that holds more bytes than it may. */
async function dropOldest(folder: string, capacity: number) {
  const paths = (await readdir(folder)).map(name => join(folder, name))
  const files = await Promise.all(paths.map(async path => ({ path, facts: await stat(path).catch(() => undefined) })))
  let size = 0
  for (const { path, facts } of files.sort((a, b) => (b.facts?.mtimeMs ?? 0) - (a.facts?.mtimeMs ?? 0))) {
    size += facts?.size ?? 0
    if (size > capacity)
      await rm(path, { force: true })
  }
}

/** Files that take their time to make: each is made once, in its asker's turn, and kept in the folder while there is room. */
export function keptFiles(folder: string, inTurn: FairLine, capacity = CAPACITY) {
  /** Bytes since the last look at the folder, whose content nobody knows at first. */
  let written = capacity

  async function keep(name: string, make: () => Promise<Buffer>) {
    const content = await make()
    const unfinished = join(folder, `.${randomUUID()}`)
    await mkdir(folder, { recursive: true })
    await writeFile(unfinished, content)
    await rename(unfinished, join(folder, name))
    written += content.length
    const most = Math.min(capacity, await freeRoom(folder))
    if (written > most / 10) {
      written = 0
      await dropOldest(folder, most)
    }
    return content
  }

  return async (name: string, asker: Asker, make: () => Promise<Buffer>): Promise<Buffer> => {
    const before = await readFile(join(folder, name)).catch(() => undefined)
    // A power cut leaves those empty that were made just before.
    return before?.length ? before : inTurn({ ...asker, same: name }, () => keep(name, make))
  }
}
