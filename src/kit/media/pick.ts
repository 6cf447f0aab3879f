import type { Outcome } from '../outcome'
import { loading, toast } from '../dialogs'
import { files } from '../files'
import { extensionOf } from '../files/extension'
import { outcome } from '../outcome'
import { chooseFiles } from './choose'
import { compress, isStrange } from './compress'
import { videoSize } from './measure'
import { withoutPlace } from './withoutPlace'

export interface PickedFile {
  /** `local://…`, for `files.url`, `upload` and the previews. */
  path: string
  size: number
  width?: number
  height?: number
  /** In seconds. */
  duration?: number
}

type Source = 'album' | 'camera'

async function keep(file: Blob, name: string): Promise<PickedFile> {
  return { path: await files.keep(file, extensionOf(file.type, name)), size: file.size }
}

const pictureName = /\.(?:jpe?g|png|gif|webp|bmp|avif|hei[cf])$/i
const isPicture = ({ type, name }: File) => type ? type.startsWith('image/') : pictureName.test(name)

export interface PickImagesOptions {
  count?: number
  from?: Source
  /** Makes large photos smaller before they are kept. */
  compressed?: boolean
}

/** Pictures in the order in which they were picked, `count` at most. */
export async function pickImages({ count = 9, from, compressed = false }: PickImagesOptions = {}): Promise<Outcome<PickedFile[]>> {
  const chosen = await chooseFiles({ accept: 'image/*', multiple: count > 1, camera: from === 'camera' })
  if (!chosen.length)
    return outcome.cancelled()
  const pictures = chosen.filter(isPicture)
  if (!pictures.length)
    return outcome.failed('no picture')
  if (pictures.length > count)
    toast(`最多选择${count}张`)
  // A form that is sent before they stand in it would go without them.
  const done = loading('处理中...')
  return outcome.done(await Promise.all(pictures.slice(0, count).map(picture => keepPicture(picture, compressed))).finally(done))
}

/** For pictures that come another way than by being picked, such as pasted ones. */
export async function keepPicture(picture: File, compressed = false): Promise<PickedFile> {
  const kept = await withoutPlace(compressed || isStrange(picture) ? await compress(picture) : picture)
  // A photo that was changed is a JPEG now, whatever its name says.
  return keep(kept, kept === picture ? picture.name : '')
}

export async function pickVideo({ from }: { from?: Source } = {}): Promise<Outcome<PickedFile>> {
  const [video] = await chooseFiles({ accept: 'video/*', camera: from === 'camera' })
  if (!video)
    return outcome.cancelled()
  const file = await keep(video, video.name)
  return outcome.done({ ...file, ...await videoSize(file.path) })
}
