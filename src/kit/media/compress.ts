const longestSide = 2560
const quality = 0.85
const smallEnough = 600_000

/** Kinds that hardly any browser shows to everybody. */
const strange = ['image/heic', 'image/heif', 'image/bmp', 'image/tiff']
export const isStrange = ({ type }: Blob) => strange.includes(type)

const gains = (photo: Blob) => isStrange(photo) || (photo.size > smallEnough && ['image/jpeg', 'image/webp'].includes(photo.type))

/** A photo as a phone sends it: a JPEG no larger than any screen shows. What can't be read or gains nothing stays as it is. */
export async function compress(photo: File): Promise<Blob> {
  if (!gains(photo))
    return photo
  try {
    const picture = await createImageBitmap(photo)
    const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(picture.width * scale)
    canvas.height = Math.round(picture.height * scale)
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
    picture.close()
    const smaller = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))
    return smaller && (smaller.size < photo.size || isStrange(photo)) ? smaller : photo
  }
  catch {
    return photo
  }
}
