import type { Settings } from '../settings'
import { Buffer } from 'node:buffer'
import { readFile, stat } from 'node:fs/promises'
import { resolve } from 'node:path'
import { storePrefix } from '../services/bucket'

/** As the store names its objects: a month, then digits. */
const objectKey = /^\d{6}\/[\da-f]{24}\.\w{2,5}$/

/** The file behind an address of our own store; nothing for any other address, for lost files and for larger ones than asked for. */
export async function readUpload(settings: Settings, address: string, most: number): Promise<Buffer | undefined> {
  const prefix = storePrefix(settings)
  const key = address.startsWith(prefix) ? address.slice(prefix.length).split('?')[0]! : ''
  if (!objectKey.test(key))
    return undefined
  try {
    if (settings.bucket) {
      const reply = await fetch(prefix + key, { redirect: 'error', signal: AbortSignal.timeout(20_000) })
      return reply.ok && Number(reply.headers.get('content-length')) <= most ? Buffer.from(await reply.arrayBuffer()) : undefined
    }
    const path = resolve(settings.dataFolder, 'store', key)
    return (await stat(path)).size <= most ? await readFile(path) : undefined
  }
  catch {
    return undefined
  }
}
