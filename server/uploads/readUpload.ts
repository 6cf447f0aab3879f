import type { Settings } from '../settings'
import { Buffer } from 'node:buffer'
import { readFile, stat } from 'node:fs/promises'
import { storePrefix } from '../services/bucket'
import { keyBelow, uploadAt } from './folder'

/** The file behind an address of our own store; nothing for any other address, for lost files and for larger ones than asked for. */
export async function readUpload(settings: Settings, address: string, most: number): Promise<Buffer | undefined> {
  const prefix = storePrefix(settings)
  const key = settings.bucket && keyBelow(prefix, address)
  const path = uploadAt(settings, address)
  try {
    if (key) {
      const reply = await fetch(prefix + key, { redirect: 'error', signal: AbortSignal.timeout(20_000) })
      return reply.ok && Number(reply.headers.get('content-length')) <= most ? Buffer.from(await reply.arrayBuffer()) : undefined
    }
    return path && (await stat(path)).size <= most ? await readFile(path) : undefined
  }
  catch {
    return undefined
  }
}
