import type { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The project brings its own type: a server may have none for Chinese. */
const files = ['regular.otf', 'bold.otf', 'emoji.ttf'].map(name => join(import.meta.dirname, '../type', name))
export const type = { loadSystemFonts: false, fontFiles: files, defaultFontFamily: 'Noto Sans CJK SC' }

/** First and last code of each run of characters that a font can draw: the table in its format 12, or 4 where it has none. */
function runsOf(font: Buffer): [number, number][] {
  const tables = Array.from({ length: font.readUInt16BE(4) }, (_, i) => 12 + 16 * i)
  const cmap = font.readUInt32BE(tables.find(at => font.toString('latin1', at, at + 4) === 'cmap')! + 8)
  const parts = Array.from({ length: font.readUInt16BE(cmap + 2) }, (_, i) => cmap + font.readUInt32BE(cmap + 8 + 8 * i))
  const whole = parts.find(at => font.readUInt16BE(at) === 12)
  if (whole)
    return Array.from({ length: font.readUInt32BE(whole + 12) }, (_, i) => [font.readUInt32BE(whole + 16 + 12 * i), font.readUInt32BE(whole + 20 + 12 * i)])
  const part = parts.find(at => font.readUInt16BE(at) === 4)!
  const size = font.readUInt16BE(part + 6)
  // The last run is the table's own end.
  return Array.from({ length: size / 2 - 1 }, (_, i) => [font.readUInt16BE(part + 16 + size + 2 * i), font.readUInt16BE(part + 14 + 2 * i)])
}

const code = (sign: number) => `\\u{${sign.toString(16)}}`

/** What our type has no signs for, such as what joins emoji or colours them: it would leave holes. */
export const unknown = new RegExp(`[^\\s${files.flatMap(file => runsOf(readFileSync(file))).map(([first, last]) => `${code(first)}-${code(last)}`).join('')}]`, 'gu')
