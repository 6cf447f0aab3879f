import type { Buffer } from 'node:buffer'

const [EXTENSION, IMAGE] = [0x21, 0x2C]
const [COMMENT, PROGRAM] = [0xFE, 0xFF]
/** What programs write for those who show the picture: how often it moves, and its colours. All else are notes. */
const needed = ['NETSCAPE2.0', 'ANIMEXTS1.0', 'ICCRGBG1012']

/** More than the largest file has when its lines are full. One of tiny lines would hold up everybody while it is read. */
const MOST_LINES = 1_000_000

/** Takes the notes out of a GIF file, in its own memory. Fails for one of too many lines. */
export function gifWithoutNotes(gif: Buffer): Buffer {
  const coloursAt = (at: number) => gif[at]! & 0x80 ? 6 << (gif[at]! & 7) : 0
  let lines = 0
  function endOfParts(at: number): number {
    for (; gif[at] && lines <= MOST_LINES; at += gif[at]! + 1)
      lines++
    if (++lines > MOST_LINES)
      throw new Error('Too many lines')
    return Math.min(at + 1, gif.length)
  }
  function endOf(at: number): number {
    if (gif[at] === EXTENSION)
      return endOfParts(at + 2)
    return gif[at] === IMAGE ? endOfParts(at + 11 + coloursAt(at + 9)) : gif.length
  }
  const isNote = (at: number) => gif[at] === EXTENSION && (gif[at + 1] === COMMENT || (gif[at + 1] === PROGRAM && !needed.includes(gif.toString('latin1', at + 3, at + 14))))

  let length = 0
  for (let at = 0, end = 13 + coloursAt(10); at < gif.length; at = end, end = endOf(at)) {
    if (!isNote(at)) {
      gif.copyWithin(length, at, end)
      length += end - at
    }
  }
  return gif.subarray(0, length)
}
