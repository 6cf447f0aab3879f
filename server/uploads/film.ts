import type { FileHandle } from 'node:fs/promises'
import { Buffer } from 'node:buffer'
import { open } from 'node:fs/promises'
import { notesIn } from './filmTrack'

/** Boxes in which others stand, and those in which a camera notes the place, its owner's name and more. */
const [holders, notes] = [['moov', 'trak'], ['udta', 'meta', 'uuid']]

const blank = Buffer.alloc(65_536)

/** More than a film has before its notes end: nobody waits for a file of nothing but boxes, or notes. */
const [MOST_BOXES, MOST_NOTES] = [10_000, 100_000]

/** In bytes: the tables of a track of notes stay far below. */
const MOST_TABLES = 1_000_000

/** A film, and what may still be looked at in it. */
interface Film { file: FileHandle, size: number, boxes: number, notes: number, bytes: number }

/**
 * Wipes out what a camera wrote into a film. Players skip a box that is called free, and everything else stays where it
 * is. So does all of a file that is no film, and what nobody can read of a broken one.
 */
export async function wipeNotes(path: string): Promise<void> {
  const file = await open(path, 'r+')
  try {
    const { size } = await file.stat()
    await wipeBetween({ file, size, boxes: MOST_BOXES, notes: MOST_NOTES, bytes: size }, 0, size)
  }
  finally {
    await file.close()
  }
}

async function wipe({ file }: Film, at: number, end: number): Promise<void> {
  for (; at < end; at += blank.length)
    await file.write(blank, 0, Math.min(blank.length, end - at), at)
}

/** Wipes out what a track notes, wherever it lies. False for picture and sound. */
async function wipeTrack(film: Film, start: number, end: number): Promise<boolean> {
  const tables = Buffer.alloc(Math.min(end - start, MOST_TABLES))
  await film.file.read(tables, 0, tables.length, start)
  const notes = notesIn(tables)
  for (const [from, to] of notes ?? []) {
    film.bytes -= to - from
    // No two notes lie in the same place: whoever says so only wants this to take long.
    if (to <= film.size && film.bytes >= 0 && film.notes-- > 0)
      await wipe(film, from, to)
  }
  return Boolean(notes)
}

async function wipeBetween(film: Film, start: number, end: number): Promise<void> {
  const head = Buffer.alloc(16)
  for (let at = start, size; at + 8 <= end && film.boxes-- > 0; at += size) {
    await film.file.read(head, 0, 16, at)
    const short = head.readUInt32BE(0)
    const name = head.toString('latin1', 4, 8)
    const own = short === 1 ? 16 : 8
    // The last one can leave its size open.
    size = short === 1 ? Number(head.readBigUInt64BE(8)) : short || end - at
    if (size < own)
      return
    const inside = [at + own, Math.min(at + size, end)] as const
    if (notes.includes(name) || (name === 'trak' && await wipeTrack(film, ...inside))) {
      await film.file.write('free', at + 4, 'latin1')
      await wipe(film, ...inside)
    }
    else if (holders.includes(name)) {
      await wipeBetween(film, ...inside)
    }
  }
}
