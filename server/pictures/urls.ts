import type { SceneKind } from './scenes'

type Id = number | string

const address = (folder: string, id: Id) => `/pictures/${folder}/${encodeURIComponent(id)}.svg`

export const placePicture = (id: Id) => address('place', id)
export const foodPicture = (id: Id) => address('food', id)
export const facePicture = (n: Id) => address('face', n)
/** A wide one with room for a title at its left, which can stand in the picture. */
export const bannerPicture = (name: string, words?: { title: string, note: string }) => address('banner', name) + (words ? `?${new URLSearchParams(words)}` : '')
export const scenePicture = (seed: Id, kind?: SceneKind) => address('scene', seed) + (kind ? `?kind=${kind}` : '')

export const pictures = { place: placePicture, food: foodPicture, face: facePicture, banner: bannerPicture, scene: scenePicture }
