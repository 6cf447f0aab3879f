/**
 * The size and kind in which a picture is wanted. It is asked for in the words of the object store's
 * own picture processing, so that pages ask a real bucket and this server alike.
 */
export interface PictureForm {
  /** In pixels, both at least; 0 when it doesn't matter. */
  width: number
  height: number
  format: 'webp' | 'jpeg'
}

const processing = 'imageMogr2/'

/** `imageMogr2/thumbnail/!400x300r/format/webp` covers a box, `thumbnail/750x` is so wide. Undefined for the picture as it is. */
export function readForm(query: unknown): PictureForm | undefined {
  const steps = Object.keys(query ?? {}).find(key => key.startsWith(processing))?.split('/') ?? []
  const valueOf = (name: string) => steps.includes(name) ? steps[steps.indexOf(name) + 1] ?? '' : ''
  const [, width, height] = /^!?(\d{0,4})x(\d{0,4})r?$/.exec(valueOf('thumbnail')) ?? []
  if (!width && !height)
    return undefined
  return { width: Number(width), height: Number(height), format: valueOf('format') === 'jpg' ? 'jpeg' : 'webp' }
}

/** The same as a query. */
export function writeForm({ width, height, format }: PictureForm): string {
  return `${processing}thumbnail/${height ? `!${width}x${height}r` : `${width}x`}/format/${format === 'jpeg' ? 'jpg' : format}`
}
