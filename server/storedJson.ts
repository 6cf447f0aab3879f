import { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'

const mark = randomUUID()
const marked = new RegExp(`"${mark}(\\d+)"`)
let found: Buffer[] | undefined

/** JSON from the database that goes into a reply as it is, without being parsed and written again. */
export class StoredJson {
  constructor(readonly bytes: Buffer) {}

  toJSON(): unknown {
    return found ? `${mark}${found.push(this.bytes) - 1}` : JSON.parse(this.bytes.toString())
  }
}

/** JSON.stringify that puts stored JSON in its places. */
export function stringify(value: unknown): string | Buffer {
  const stored: Buffer[] = found = []
  try {
    const text = JSON.stringify(value)
    if (!stored.length)
      return text
    // Every second piece is the number of a stored one.
    return Buffer.concat(text.split(marked).map((piece, i) => i % 2 ? stored[Number(piece)]! : Buffer.from(piece)))
  }
  finally {
    found = undefined
  }
}
