import { Buffer } from 'node:buffer'

/** What a picture consists of. Whatever else stands in its file was written by a camera or a program. */
const parts = ['VP8X', 'VP8 ', 'VP8L', 'ALPH', 'ANIM', 'ANMF', 'ICCP']
/** The first part tells by these bits that notes come after the picture. */
const NOTES = 0b1100
/** More than a moving one has. A file of nothing but parts would hold up everybody while it is read. */
const MOST_PARTS = 10_000

/** The same WebP file without notes. Its picture stays as it is packed: to pack a large one anew takes seconds. Fails for one of too many parts. */
export function webpWithoutNotes(webp: Buffer): Buffer {
  const kept: Buffer[] = []
  let count = 0
  for (let at = 12; at + 8 <= webp.length;) {
    if (++count > MOST_PARTS)
      throw new Error('Too many parts')
    const name = webp.toString('latin1', at, at + 4)
    const size = webp.readUInt32LE(at + 4)
    const part = Buffer.from(webp.subarray(at, at += 8 + size + size % 2))
    if (name === 'VP8X')
      part[8]! &= ~NOTES
    if (parts.includes(name))
      kept.push(part)
  }
  const picture = Buffer.concat(kept)
  const head = Buffer.from('RIFF\0\0\0\0WEBP', 'latin1')
  head.writeUInt32LE(picture.length + 4, 4)
  return Buffer.concat([head, picture])
}
