import { rename } from 'node:fs/promises'
import sharp from 'sharp'
import { openPicture } from '../pictures/open'
import { queue } from '../pictures/queue'

/** Unpacked, a photo takes hundreds of times its size: more of them at once would leave no memory. */
const inTurn = queue(2)

/**
 * Makes an uploaded picture fit to be shown to everybody: what the camera wrote into it, the place among it,
 * goes, and a phone's HEIC becomes a JPEG. False for what can't be decoded.
 */
export const cleaned = (path: string): Promise<boolean> => inTurn(() => clean(path))

async function clean(path: string): Promise<boolean> {
  try {
    const picture = await openPicture(path)
    const { exif, xmp, iptc, compression } = await sharp(path).metadata()
    if (!exif && !xmp && !iptc && compression !== 'hevc') {
      // Small is enough to have read it to its end.
      await picture.resize(64).toBuffer()
      return true
    }
    const upright = `${path}.upright`
    await picture.jpeg({ quality: 90, force: compression === 'hevc' }).webp({ quality: 90, force: false }).toFile(upright)
    await rename(upright, path)
    return true
  }
  catch {
    return false
  }
}
