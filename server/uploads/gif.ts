import { Buffer } from 'node:buffer'

const [EXTENSION, IMAGE] = [0x21, 0x2C]
const [COMMENT, PROGRAM] = [0xFE, 0xFF]
/** What programs write for those who show the picture: how often it moves, and its colours. All else are notes. */
const needed = ['NETSCAPE2.0', 'ANIMEXTS1.0', 'ICCRGBG1012']

/** The same GIF file without notes. */
export function gifWithoutNotes(gif: Buffer): Buffer {
  const coloursAt = (at: number) => gif[at]! & 0x80 ? 6 << (gif[at]! & 7) : 0
  function endOfParts(at: number): number {
    while (gif[at])
      at += gif[at]! + 1
    return at + 1
  }
  function endOf(at: number): number {
    if (gif[at] === EXTENSION)
      return endOfParts(at + 2)
    return gif[at] === IMAGE ? endOfParts(at + 11 + coloursAt(at + 9)) : gif.length
  }
  const isNote = (at: number) => gif[at] === EXTENSION && (gif[at + 1] === COMMENT || (gif[at + 1] === PROGRAM && !needed.includes(gif.toString('latin1', at + 3, at + 14))))

  const kept: Buffer[] = []
  for (let at = 0, end = 13 + coloursAt(10); at < gif.length; at = end, end = endOf(at)) {
    if (!isNote(at))
      kept.push(gif.subarray(at, end))
  }
  return Buffer.concat(kept)
}
