import type { Sharp } from 'sharp'
import { readFile } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'
import sharp from 'sharp'

interface Pixels { width: number, height: number, data: Uint8ClampedArray }

/** Takes a second for a photo, and would hold up everybody else. */
function decodeHeic(photo: Uint8Array): Promise<Pixels> {
  const worker = new Worker(new URL('./heicWorker.mjs', import.meta.url), { workerData: photo, execArgv: [] })
  return new Promise((resolve, reject) => {
    worker.once('message', resolve).once('error', reject).once('exit', () => reject(new Error('No picture came')))
  })
}

/** Those that every phone shows, and HEIC. */
const formats = ['jpeg', 'png', 'gif', 'webp', 'heif']

/** The largest photos of phones; a file of some KB can hold any number. */
const limits = { limitInputPixels: 110_000_000 }

/** An uploaded picture, or its path, as one looks at it: upright and, if it is a moving one, perhaps with all its frames. Fails for what is none. */
export async function openPicture(source: string | Uint8Array, moving = true): Promise<Sharp> {
  const { format, compression } = await sharp(source, limits).metadata()
  if (!formats.includes(format))
    throw new Error(`Nobody uploads ${format}`)
  if (compression !== 'hevc')
    return sharp(source, { ...limits, animated: moving, failOn: 'error' }).autoOrient()
  const { width, height, data } = await decodeHeic(typeof source === 'string' ? await readFile(source) : source)
  return sharp(data, { raw: { width, height, channels: 4 } }).removeAlpha()
}

/** The same picture in no more pixels than that, each frame of a moving one. */
export async function shrunkTo(pixels: number, picture: Sharp): Promise<Sharp> {
  const { autoOrient: { width, height }, pageHeight = height } = await picture.metadata()
  const scale = Math.sqrt(pixels / width / pageHeight)
  return scale < 1 ? picture.resize(Math.ceil(width * scale)) : picture
}
