/*
 * Packs one flat colour into a picture in memory, by default a PNG of 40 by 30 pixels.
 */
import sharp from 'sharp'

interface Look { width?: number, height?: number, colour?: string, format?: 'jpeg' | 'png' | 'webp' | 'gif' }

/** A real picture to upload. */
export function photo({ width = 40, height = 30, colour = '#3a7bfd', format = 'png' }: Look = {}) {
  return sharp({ create: { width, height, channels: 3, background: colour } }).toFormat(format).toBuffer()
}
