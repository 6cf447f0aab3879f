/**
 * Where pictures are handed out in any size: by this app's own server, and by the object store.
 * Banners carry words, and only the reader's phone is sure to have letters for them: they stay drawings.
 */
const sizing = /^\/(?:pictures\/(?!banner\/)|store\/)|^https:\/\/[\w.-]+\.myqcloud\.com\//
const processing = /[?&]imageMogr2\/[^&]*/

export const hasSizes = (address: string) => sizing.test(address)

/** Nobody tells more from a smaller phone's pixels. */
const densest = 3
/** Boxes that differ by a hair ask for the same picture. */
const step = 50

const pixels = (points: number) => Math.ceil(points * Math.min(devicePixelRatio, densest) / step) * step

/**
 * The address of a picture that fills a box on this screen, and is no larger than that; sides in points.
 * It is asked for in the words of the object store's picture processing, which our own server understands.
 */
export function sized(address: string, width: number, height = 0): string {
  if (!hasSizes(address))
    return address
  const plain = address.replace(processing, '')
  const box = height ? `!${pixels(width)}x${pixels(height)}r` : `${pixels(width)}x`
  return `${plain}${plain.includes('?') ? '&' : '?'}imageMogr2/thumbnail/${box}/format/webp`
}
