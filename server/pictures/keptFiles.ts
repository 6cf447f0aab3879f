import type { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Files that take their time to make: each is made once, however many ask for it, and kept in the folder. */
export function keptFiles(folder: string) {
  const making = new Map<string, Promise<Buffer>>()

  async function keep(name: string, make: () => Promise<Buffer>) {
    const content = await make()
    const unfinished = join(folder, `.${randomUUID()}`)
    await mkdir(folder, { recursive: true })
    await writeFile(unfinished, content)
    await rename(unfinished, join(folder, name))
    return content
  }

  return async (name: string, make: () => Promise<Buffer>): Promise<Buffer> => {
    const before = await readFile(join(folder, name)).catch(() => undefined)
    if (before)
      return before
    const coming = making.get(name) ?? keep(name, make).finally(() => making.delete(name))
    making.set(name, coming)
    return coming
  }
}
