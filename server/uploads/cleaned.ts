import { readFile, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { fairLine } from '../fairLine'
import { openPicture, shrunkTo } from '../pictures/open'
import { gifWithoutNotes } from './gif'
import { webpWithoutNotes } from './webp'

/** Unpacked, a photo takes hundreds of times its size: more of them at once would leave no memory. */
const inTurn = fairLine({ places: 2 })

/** Phones take up to 50 million of use. Packing twice as many takes many seconds, and shows nobody more. */
const PIXELS = 50_000_000

/** Their pictures stay as they are packed. */
const withoutNotes: Partial<Record<string, (file: Buffer) => Buffer>> = { gif: gifWithoutNotes, webp: webpWithoutNotes }

/**
 * Makes an uploaded picture fit to be shown to everybody: what the camera wrote into it, the place among it,
 * goes, and a phone's HEIC or AVIF becomes a JPEG. False for what can't be decoded. It has arrived whole, so that it is finished
 * also for a sender who has hung up.
 */
export const cleaned = (path: string, userId: number): Promise<boolean> => inTurn({ who: userId }, () => clean(path))

async function clean(path: string): Promise<boolean> {
  let fit: Buffer
  try {
    const picture = await openPicture(path)
    const { format, exif, xmp, iptc, compression, orientation = 1 } = await sharp(path).metadata()
    const strip = orientation === 1 ? withoutNotes[format] : undefined
    if (compression !== 'hevc' && (strip || !(exif || xmp || iptc))) {
      // Small is enough to have read it to its end.
      await picture.resize(64).toBuffer()
      if (!strip)
        return true
      fit = strip(await readFile(path))
    }
    else {
      const shown = await shrunkTo(PIXELS, picture)
      // To pack an AVIF takes a hundred times as long as a JPEG, in which nothing can be transparent.
      const packed = format === 'heif' ? shown.flatten({ background: 'white' }).jpeg({ quality: 90 }) : shown.jpeg({ quality: 90, force: false })
      fit = await packed.webp({ quality: 90, effort: 2, force: false }).toBuffer()
    }
  }
  catch {
    return false
  }
  await writeFile(path, fit)
  return true
}
