import { Buffer } from 'node:buffer'
import { hash } from '../chance'
import { drawDish } from './dishes'
import { drawFace } from './faces'
import { drawMedal } from './medal'
import { drawFood, drawPlace } from './places'
import { drawBanner, drawScene, drawUnknownPlace } from './scene'
import { isSceneKind, kindsAnywhere } from './scenes'

/** What each folder of `/pictures` draws for an id. Any id has its picture, so nothing on screen is ever broken. */
const folders: Record<string, (id: string, query: URLSearchParams) => string> = {
  place: drawPlace,
  food: drawFood,
  face: drawFace,
  medal: (words, query) => drawMedal(words, !query.has('off')),
  banner: (name, query) => drawBanner(name, query.get('title') ?? '', query.get('note') ?? ''),
  scene: (seed, query) => drawScene(seed, kindOf(seed, query.get('kind'))),
}

function kindOf(seed: string, kind: string | null) {
  return isSceneKind(kind) ? kind : kindsAnywhere[hash(seed) % kindsAnywhere.length] ?? 'lake'
}

/** Pictures that have no id. */
const singles: Record<string, () => string> = {
  '/pictures/default.svg': drawUnknownPlace,
  '/pictures/default/place': drawUnknownPlace,
  '/pictures/default/food': () => drawDish('default', 'rice'),
}

/** The drawing at an address below `/pictures`. */
export function drawingAt({ pathname, searchParams }: URL): string | undefined {
  if (Object.hasOwn(singles, pathname))
    return singles[pathname]!()
  const [, folder = '', file = ''] = /^\/pictures\/(\w+)\/([^/]+)$/.exec(pathname) ?? []
  return Object.hasOwn(folders, folder) ? folders[folder]!(decodeURIComponent(file).replace(/\.svg$/, ''), searchParams) : undefined
}

/** The same for an address as records hold it, as a file; nothing for pictures from elsewhere. */
export function drawnFile(address: string): Buffer | undefined {
  const own = 'http://own'
  const url = new URL(address, own)
  const drawing = url.origin === own ? drawingAt(url) : undefined
  return drawing ? Buffer.from(drawing) : undefined
}
