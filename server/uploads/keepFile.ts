/*
 * Writes and removes single files by key: in the local upload folder when no bucket is set,
 * otherwise by signed requests to the bucket. A failure on either way is thrown, so callers have
 * to expect it.
 */
import type { Settings } from '../settings'
import { mkdir, rm, writeFile } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import { roomForUpload } from '../data/uploads/diskRoom'
import { dropSizes } from '../pictures/gallery'
import { storePrefix } from '../services/bucket'
import { uploadFolder } from './folder'
import { signFor } from './signature'
import { fileTypes } from './types'

/** Puts a file of the server's own into the object store and answers its address there. */
export async function keepFile(settings: Settings, key: string, file: Buffer): Promise<string> {
  const url = storePrefix(settings) + key
  if (!settings.bucket) {
    const path = join(uploadFolder(settings), key)
    await mkdir(dirname(path), { recursive: true })
    await roomForUpload(dirname(path))
    // With flush, the data is on the disk before anybody learns the address.
    await writeFile(path, file, { flush: true })
    return url
  }
  const { bucketSecretId: secretId, bucketSecretKey: secretKey } = settings
  // The signature covers method, path and host, but not the content type, which is empty for an
  // unknown suffix. After ten seconds the request is given up and throws.
  const reply = await fetch(url, {
    method: 'PUT',
    headers: { 'authorization': signFor('put', new URL(url), { secretId, secretKey }), 'content-type': fileTypes[extname(key)] ?? '' },
    body: new Uint8Array(file),
    signal: AbortSignal.timeout(10_000),
  })
  if (!reply.ok)
    throw new Error(`The object store refused a file with ${reply.status}`)
  return url
}

/** Takes a file out of the object store, where it may be gone already. */
export async function dropFile(settings: Settings, key: string): Promise<void> {
  if (!settings.bucket) {
    const path = join(uploadFolder(settings), key)
    await rm(path, { force: true })
    return dropSizes(settings, path)
  }
  const url = storePrefix(settings) + key
  const { bucketSecretId: secretId, bucketSecretKey: secretKey } = settings
  const reply = await fetch(url, { method: 'DELETE', headers: { authorization: signFor('delete', new URL(url), { secretId, secretKey }) }, signal: AbortSignal.timeout(10_000) })
  // A 404 counts as done, as force does for a local file, so dropping a key twice succeeds.
  if (!reply.ok && reply.status !== 404)
    throw new Error(`The object store kept a file with ${reply.status}`)
}
