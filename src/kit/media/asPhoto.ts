/** Drawn pictures have no pixels of their own: enough for a large screen. */
const width = 1500

/** Albums take photos, no drawings: an SVG becomes a PNG. Everything else stays as it is. */
export async function asPhoto(picture: Blob): Promise<Blob | undefined> {
  if (!picture.type.startsWith('image/svg'))
    return picture
  const image = new Image()
  image.src = URL.createObjectURL(picture)
  try {
    await image.decode()
    const canvas = document.createElement('canvas')
    canvas.width = width
    canvas.height = Math.round(width * image.naturalHeight / image.naturalWidth)
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    return await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/png')) ?? undefined
  }
  catch {
    return undefined
  }
  finally {
    URL.revokeObjectURL(image.src)
  }
}
