const START = 0xFFD8
/** Where the picture itself begins. */
const SCAN = 0xFFDA
/** What the camera wrote (Exif, XMP), and what picture programs did. */
const FACTS = 0xFFE1
const CAPTIONS = 0xFFED

const ORIENTATION = 0x0112

/** How the photo has to be turned, as its Exif block says; the block begins at `at`. */
function orientationIn(bytes: DataView, at: number): number | undefined {
  const table = at + 10
  const little = bytes.getUint16(table) === 0x4949
  const first = table + bytes.getUint32(table + 4, little)
  for (let entry = first + 2, end = entry + 12 * bytes.getUint16(first, little); entry < end; entry += 12) {
    if (bytes.getUint16(entry, little) === ORIENTATION)
      return bytes.getUint16(entry + 8, little)
  }
  return undefined
}

function exif(orientation: number) {
  return new Uint8Array([
    ...[0xFF, 0xE1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4D, 0x4D, 0, 42, 0, 0, 0, 8],
    ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])
}

/** A photo tells where and when it was taken: that stays on the phone. Its pixels and the way it is held are untouched. */
export async function withoutPlace(photo: Blob): Promise<Blob> {
  if (photo.type !== 'image/jpeg')
    return photo
  try {
    const bytes = new DataView(await photo.arrayBuffer())
    if (bytes.getUint16(0) !== START)
      return photo
    const kept: Blob[] = []
    let orientation = 1
    let at = 2
    for (let mark = bytes.getUint16(at); mark !== SCAN; mark = bytes.getUint16(at)) {
      const end = at + 2 + bytes.getUint16(at + 2)
      if (mark === FACTS && bytes.getUint32(at + 4) === 0x45786966)
        orientation = orientationIn(bytes, at) ?? orientation
      else if (mark !== FACTS && mark !== CAPTIONS)
        kept.push(photo.slice(at, end))
      at = end
    }
    return new Blob([photo.slice(0, 2), ...orientation > 1 ? [exif(orientation)] : [], ...kept, photo.slice(at)], { type: photo.type })
  }
  catch {
    // No JPEG after all; the store will say so.
    return photo
  }
}
