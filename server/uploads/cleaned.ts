import { readFile, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { fairLine } from '../fairLine'
import { openPicture, shrunkTo } from '../pictures/open'
import { withoutNotes } from './webp'

/** Unpacked, a photo takes hundreds of times its size: more of them at once would leave no memory. */
const inTurn = fairLine({ places: 2 })

/** Phones take up to 50 million of use. Packing twice as many takes many seconds, and shows nobody more. */
const PIXELS = 50_000_000

/**
 * Makes an uploaded picture fit to be shown to everybody: what the camera wrote into it, the place among it,
 * goes, and a phone's HEIC becomes a JPEG. False for what can't be decoded. It has arrived whole, so that it is finished
 * also for a sender who has hung up.
 */
export const cleaned = (path: string, userId: number): Promise<boolean> => inTurn({ who: userId }, () => clean(path))

async function clean(path: string): Promise<boolean> {
  let fit: Buffer
  try {
    const picture = await openPicture(path)
    const { format, exif, xmp, iptc, compression, orientation = 1 } = await sharp(path).metadata()
    const hasNotes = exif || xmp || iptc
    if (compression !== 'hevc' && (!hasNotes || (format === 'webp' && orientation === 1))) {
      // Small is enough to have read it to its end.
      await picture.resize(64).toBuffer()
      if (!hasNotes)
        return true
      fit = withoutNotes(await readFile(path))
    }
    else {
      const shown = await shrunkTo(PIXELS, picture)
      fit = await shown.jpeg({ quality: 90, force: compression === 'hevc' }).webp({ quality: 90, effort: 2, force: false }).toBuffer()
    }
  }
  catch {
    return false
  }
  await writeFile(path, fit)
  return true
}
