import type { SceneKind } from './scenes'

type Id = number | string

const address = (folder: string, id: Id) => `/pictures/${folder}/${encodeURIComponent(id)}.svg`

/** Addresses of drawn pictures. */
export const pictures = {
  place: (id: Id) => address('place', id),
  food: (id: Id) => address('food', id),
  face: (n: Id) => address('face', n),
  /** Of what a few words say; grey until it is earned. */
  medal: (words: string, isEarned: boolean) => address('medal', words) + (isEarned ? '' : '?off'),
  /** A wide one with room for a title at its left, which can stand in the picture. */
  banner: (name: string, words?: { title: string, note: string }) => address('banner', name) + (words ? `?${new URLSearchParams(words)}` : ''),
  scene: (seed: Id, kind?: SceneKind) => address('scene', seed) + (kind ? `?kind=${kind}` : ''),
}
