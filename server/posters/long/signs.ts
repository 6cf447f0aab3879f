import type { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The project brings its own type: a server may have none for Chinese. */
export const type = (name: 'regular' | 'bold') => join(import.meta.dirname, `../type/${name}.otf`)

/** First and last code of each run of characters that a font can draw: the table in its format 4. */
function runsOf(font: Buffer): [number, number][] {
  const tables = Array.from({ length: font.readUInt16BE(4) }, (_, i) => 12 + 16 * i)
  const cmap = font.readUInt32BE(tables.find(at => font.toString('latin1', at, at + 4) === 'cmap')! + 8)
  const parts = Array.from({ length: font.readUInt16BE(cmap + 2) }, (_, i) => cmap + font.readUInt32BE(cmap + 8 + 8 * i))
  const part = parts.find(at => font.readUInt16BE(at) === 4)!
  const size = font.readUInt16BE(part + 6)
  // The last run is the table's own end.
  return Array.from({ length: size / 2 - 1 }, (_, i) => [font.readUInt16BE(part + 16 + size + 2 * i), font.readUInt16BE(part + 14 + 2 * i)])
}

const code = (sign: number) => `\\u{${sign.toString(16)}}`

/** What our type has no signs for, such as ✨ and ✅: it would leave holes. */
export const unknown = new RegExp(`[^\\s${runsOf(readFileSync(type('regular'))).map(([first, last]) => `${code(first)}-${code(last)}`).join('')}]`, 'gu')
