import type { Scene, SceneKind } from './scenes'
import { hash } from '../chance'
import { startArt } from './art'
import { isSceneKind, scenes } from './scenes'

interface View {
  /** Width by height. */
  aspect?: number
  /** No snow falls there. */
  warm?: boolean
}

/** A landscape of this kind; the same seed always gives the same one. */
export function drawScene(seed: string, kind: SceneKind, { aspect = 0.8, warm = false }: View = {}) {
  const scene: Scene = scenes[kind]
  const art = startArt({ seed: `${kind} ${seed}`, aspect, reach: 262, hours: scene.hours, cold: scene.cold && !warm })
  scenes[kind].draw(art)
  return art.canvas.toString()
}

/** Dark enough for white words, also over a bright beach. */
const veil = '#2c1d4d'
const bannerKinds = ['mountains', 'lake', 'beach', 'karst', 'snow', 'skyline', 'grassland', 'canal', 'island', 'desert'] as const

/** A wide scene whose motif stands at the right; a veil at the left carries a white title, with a smaller line below it. */
export function drawBanner(name: string, title = '', note = '') {
  const kind = isSceneKind(name) ? name : bannerKinds[hash(name) % bannerKinds.length] ?? 'lake'
  const art = startArt({ seed: `banner ${name}`, aspect: 2.34, reach: 200, room: 330, ...scenes[kind] })
  scenes[kind].draw(art)
  const { canvas } = art
  canvas.band(canvas.top, canvas.bottom, canvas.across([veil, 0.62], [veil, 0.46], [veil, 0.1], [veil, 0]))
  canvas.words(canvas.left + 48, note ? -6 : 14, 50, title.slice(0, 12), 700)
  canvas.words(canvas.left + 48, 42, 27, note.slice(0, 20))
  return canvas.toString()
}

/** For a place without a picture of its own: a quiet landscape with a pin in it. */
export function drawUnknownPlace() {
  const art = startArt({ seed: 'unknown place', aspect: 0.8, reach: 262, hours: ['morning'] })
  scenes.mountains.draw(art)
  const { canvas } = art
  canvas.band(canvas.top, canvas.bottom, '#eaf3f8', 0.35)
  canvas.ellipse(0, 104, 56, 13, '#1f5a74', 0.22)
  canvas.path('M0 100Q-78 10-78-38A78 78 0 0 1 78-38Q78 10 0 100z', canvas.down('#6aa0ff', '#3a7bfd'))
  canvas.circle(0, -38, 33, '#ffffff')
  return canvas.toString()
}
