/*
 * Fetches a picture, from the kept files or over the network, turns a drawing into a photo and
 * hands it to the browser as a download through a link that is clicked by code. A failed fetch and
 * a failed conversion end alike, as no file.
 */
import type { Outcome } from '../outcome'
import { files } from '../files'
import { extensionOf } from '../files/extension'
import { send, usualTimeout } from '../files/http'
import { outcome } from '../outcome'
import { asPhoto } from './asPhoto'

async function fetchFile(url: string): Promise<Blob | undefined> {
  if (url.startsWith('local://'))
    return files.read(url)
  const answer = await send({ method: 'GET', url, headers: {}, timeout: usualTimeout, file: true })
  return answer?.status === 200 && answer.body instanceof Blob ? answer.body : undefined
}

/** Puts a picture among the phone's own files. */
export async function saveImage(url: string): Promise<Outcome<void>> {
  const fetched = await fetchFile(url)
  const file = fetched && await asPhoto(fetched)
  if (!file)
    return outcome.failed('no file')
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  const [address = ''] = url.split(/[?#]/)
  // A converted drawing is a new blob, so its address, perhaps ending in .svg, must not decide the
  // extension.
  link.download = `${Date.now()}.${extensionOf(file.type, file === fetched ? address : '')}`
  link.click()
  // The browser reads the address after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return outcome.done(undefined)
}
