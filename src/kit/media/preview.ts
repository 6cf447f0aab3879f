import { shallowReactive, watch } from 'vue'
import { toast } from '../dialogs'
import { files } from '../files'
import { lineReturns } from '../files/line'
import { coverPages } from '../pages/covers'
import { topPage } from '../pages/stack'
import { afterPaint } from '../ui/afterPaint'
import { nextLayer } from '../ui/layers'
import { seenPictures } from '../ui/seenPictures'
import { sized } from './sized'

/** There is one viewer: a second call changes its pictures. */
let uncoverPages = () => {}

/** The viewers' own code may have to come first. Whoever has gone on to another page by then sees nothing of them. */
async function fetched<Parts>(parts: Promise<Parts>): Promise<Parts | undefined> {
  const page = topPage.value
  const came = await parts.catch(() => toast('网络异常，请稍后再试'))
  return topPage.value === page && came ? came : undefined
}

/** People zoom in, to twice the screen's width and more; a drawing is sharp at any size. */
async function large(url: string) {
  const address = await files.load(url)
  return /\.svg\b/.test(address) ? address : sized(address, 2 * innerWidth)
}

/**
 * Until the line is back, what pages have shown takes the place of large pictures that don't come, or else the turning wheel.
 * Answers how to end it.
 */
function standIn(images: string[], urls: string[]) {
  const wanted = [...images]
  const replace = ({ target }: Event) => {
    const index = target instanceof HTMLImageElement ? images.indexOf(target.getAttribute('src')!) : -1
    // The viewer hears of the error after this, and would take it for one of the new picture.
    if (index >= 0)
      setTimeout(() => images[index] = images[index] === wanted[index] ? seenPictures.get(files.url(urls[index])) ?? '' : '')
  }
  // Pictures tell of their errors on the way down alone.
  document.addEventListener('error', replace, true)
  const stop = watch(lineReturns, () => Object.assign(images, wanted))
  return () => {
    document.removeEventListener('error', replace, true)
    stop()
  }
}

/** Keys reach nothing behind the viewer. Answers how to give them back what they had. */
function takeKeys() {
  const page = topPage.value
  const layer = nextLayer()
  const opener = document.activeElement
  page?.masks.add(layer)
  return () => {
    page?.masks.delete(layer)
    // By then the page can be reached again. A text field would bring the keyboard up.
    afterPaint(() => opener instanceof HTMLElement && !opener.matches('input, textarea') && opener.focus({ preventScroll: true }))
  }
}

/** Full-screen pictures to swipe and zoom, beginning with the one named by place or by address. */
export async function previewImages(urls: string[], current: number | string = 0): Promise<void> {
  if (!urls.length)
    return
  const start = typeof current === 'number' ? current : urls.indexOf(current)
  const parts = await fetched(Promise.all([
    import('vant/es/image-preview'),
    Promise.all(urls.map(large)),
    import('vant/es/image-preview/style'),
  ]))
  if (!parts)
    return
  const [{ showImagePreview }, addresses] = parts
  const images = shallowReactive(addresses)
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
  const uncover = coverPages(() => viewer?.close())
  const leaveOut = standIn(images, urls)
  const giveBack = takeKeys()
  uncoverPages = () => {
    uncover()
    leaveOut()
    giveBack()
    uncoverPages = () => {}
  }
}

/** A video over the whole screen, which plays at once. */
export async function previewVideo(url: string): Promise<void> {
  const parts = await fetched(Promise.all([import('./showVideo'), files.load(url)]))
  parts?.[0].showVideo(parts[1])
}
