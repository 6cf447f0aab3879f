/*
 * Reads a video's size and length from the metadata a detached element loads.
 */
import { files } from '../files'

const patience = 5000

interface Size { width: number, height: number }

/** Size and length in seconds; undefined when the browser can't read the video. */
export async function videoSize(url: string): Promise<Size & { duration: number } | undefined> {
  const video = document.createElement('video')
  video.preload = 'metadata'
  video.src = await files.load(url)
  // A promise settles once: metadata, an error or five seconds without either, whichever comes
  // first.
  const known = await new Promise<boolean>((resolve) => {
    video.onloadedmetadata = () => resolve(true)
    video.onerror = () => resolve(false)
    setTimeout(resolve, patience, false)
  })
  const { videoWidth: width, videoHeight: height, duration } = video
  video.removeAttribute('src')
  // A length that is not finite, as with a live stream, becomes 0.
  return known ? { width, height, duration: Number.isFinite(duration) ? duration : 0 } : undefined
}
