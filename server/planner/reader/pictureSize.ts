/*
 * Reads width and height from the header fields of PNG, JPEG, WebP and BMP files. The signature
 * picks the layout; a JPEG has to be walked through, segment by segment, up to its frame header.
 */
import type { Buffer } from 'node:buffer'

interface Size { width: number, height: number }

/**
 * These three lie among the frame headers' markers but carry no size.
 */
const isStart = (marker: number) => marker >= 0xC0 && marker <= 0xCF && ![0xC4, 0xC8, 0xCC].includes(marker)

function jpegSize(file: Buffer): Size | undefined {
  // A segment's length counts its own two bytes but not the marker's, hence the 2.
  for (let at = 2; at + 9 < file.length && file[at] === 0xFF; at += 2 + file.readUInt16BE(at + 2)) {
    if (isStart(file[at + 1]!))
      return { height: file.readUInt16BE(at + 5), width: file.readUInt16BE(at + 7) }
  }
  return undefined
}

function webpSize(file: Buffer): Size | undefined {
  switch (file.toString('latin1', 12, 16)) {
    // VP8X and VP8L store each side less one, so 0 means 1 pixel.
    case 'VP8X': return { width: 1 + file.readUIntLE(24, 3), height: 1 + file.readUIntLE(27, 3) }
    case 'VP8L': return { width: 1 + (file.readUInt32LE(21) & 0x3FFF), height: 1 + ((file.readUInt32LE(21) >> 14) & 0x3FFF) }
    case 'VP8 ': return { width: file.readUInt16LE(26) & 0x3FFF, height: file.readUInt16LE(28) & 0x3FFF }
  }
  return undefined
}

/** As the file's own head tells it, without unpacking the picture; nothing for kinds that can't be read. */
export function pictureSize(file: Buffer): Size | undefined {
  if (file.length < 32)
    return undefined
  if (file.toString('latin1', 1, 4) === 'PNG')
    return { width: file.readUInt32BE(16), height: file.readUInt32BE(20) }
  if (file[0] === 0xFF && file[1] === 0xD8)
    return jpegSize(file)
  if (file.toString('latin1', 8, 12) === 'WEBP')
    return webpSize(file)
  // The height is negative when the rows run from the top down.
  if (file.toString('latin1', 0, 2) === 'BM')
    return { width: Math.abs(file.readInt32LE(18)), height: Math.abs(file.readInt32LE(22)) }
  return undefined
}
