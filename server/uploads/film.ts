import type { FileHandle } from 'node:fs/promises'
import { Buffer } from 'node:buffer'
import { open } from 'node:fs/promises'

/** Boxes in which others stand, and those in which a camera notes the place, its owner's name and more. */
const [holders, notes] = [['moov', 'trak'], ['udta', 'meta']]

const blank = Buffer.alloc(65_536)

/** More than a film has before its notes end: nobody waits for a file of nothing but boxes. */
const MOST_BOXES = 10_000

/**
 * Wipes out what a camera wrote into a film. Players skip a box that is called free, and everything else stays where it
 * is. So does all of a file that is no film, and what nobody can read of a broken one.
 */
export async function wipeNotes(path: string): Promise<void> {
  const film = await open(path, 'r+')
  try {
    await wipeBetween(film, 0, (await film.stat()).size, { boxes: MOST_BOXES })
  }
  finally {
    await film.close()
  }
}

async function wipe(film: FileHandle, at: number, end: number): Promise<void> {
  for (; at < end; at += blank.length)
    await film.write(blank, 0, Math.min(blank.length, end - at), at)
}

async function wipeBetween(film: FileHandle, start: number, end: number, left: { boxes: number }): Promise<void> {
  const head = Buffer.alloc(16)
  for (let at = start, size; at + 8 <= end && left.boxes-- > 0; at += size) {
    await film.read(head, 0, 16, at)
    const short = head.readUInt32BE(0)
    const name = head.toString('latin1', 4, 8)
    const own = short === 1 ? 16 : 8
    // The last one can leave its size open.
    size = short === 1 ? Number(head.readBigUInt64BE(8)) : short || end - at
    if (size < own)
      return
    const inside = [at + own, Math.min(at + size, end)] as const
    if (notes.includes(name)) {
      await film.write('free', at + 4, 'latin1')
      await wipe(film, ...inside)
    }
    else if (holders.includes(name)) {
      await wipeBetween(film, ...inside, left)
    }
  }
}
