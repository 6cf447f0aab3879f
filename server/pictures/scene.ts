import type { SceneKind } from './scenes'
import { startArt } from './art'
import { hash } from './random'
import { isSceneKind, scenes } from './scenes'

/** A landscape of this kind; the same seed always gives the same one. `aspect` is width by height. */
export function drawScene(seed: string, kind: SceneKind, aspect = 0.8) {
  const art = startArt({ seed: `${kind} ${seed}`, aspect, reach: 262, ...scenes[kind] })
  scenes[kind].draw(art)
  return art.canvas.toString()
}

const bannerKinds = ['mountains', 'lake', 'beach', 'karst', 'snow', 'skyline', 'grassland', 'canal', 'island', 'desert'] as const

/** A wide scene whose motif stands at the right; a veil at the left carries a white title. */
export function drawBanner(name: string, aspect = 2.34) {
  const kind = isSceneKind(name) ? name : bannerKinds[hash(name) % bannerKinds.length] ?? 'lake'
  const art = startArt({ seed: `banner ${name}`, aspect, reach: 200, room: 330, ...scenes[kind] })
  scenes[kind].draw(art)
  const { canvas, light } = art
  canvas.band(canvas.top, canvas.bottom, canvas.across([light.shade, 0.62], [light.shade, 0.3], [light.shade, 0], [light.shade, 0]))
  return canvas.toString()
}
