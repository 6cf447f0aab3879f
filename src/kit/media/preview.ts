import { files } from '../files'
import { coverPages } from '../pages/covers'
import { sized } from './sized'

/** There is one viewer: a second call changes its pictures. */
let uncoverPages = () => {}

/** People zoom in, to twice the screen's width and more; a drawing is sharp at any size. */
async function large(url: string) {
  const address = await files.load(url)
  return /\.svg\b/.test(address) ? address : sized(address, 2 * innerWidth)
}

/** Full-screen pictures to swipe and zoom, beginning with the one named by place or by address. */
export async function previewImages(urls: string[], current: number | string = 0): Promise<void> {
  if (!urls.length)
    return
  const start = typeof current === 'number' ? current : urls.indexOf(current)
  const [{ showImagePreview }, images] = await Promise.all([
    import('vant/es/image-preview'),
    Promise.all(urls.map(large)),
    import('vant/es/image-preview/style'),
  ])
  const viewer = showImagePreview({
    images,
    startPosition: Math.max(start, 0),
    loop: false,
    showIndex: images.length > 1,
    overlayStyle: { background: '#000' },
    // The page stack has its own say on the phone's back.
    closeOnPopstate: false,
    onClose: () => uncoverPages(),
  })
  uncoverPages()
  uncoverPages = coverPages(() => viewer?.close())
}

/** A video over the whole screen, which plays at once. */
export async function previewVideo(url: string): Promise<void> {
  const [{ showVideo }, address] = await Promise.all([import('./showVideo'), files.load(url)])
  showVideo(address)
}
