import type { Hour, Light, Season } from './light'
import type { Random } from './random'
import { Canvas } from './canvas'
import { lights, seasonFor, seen } from './light'
import { seeded } from './random'

/** All that a drawing function needs: where to draw, by which light, and the picture's own chance. */
export interface Art {
  canvas: Canvas
  random: Random
  light: Light
  season: Season
  /** A thing's own colour in this light, `distance` from 0 (near) to 1 (lost in the haze). */
  seen: (colour: string, distance?: number) => string
}

interface Start {
  seed: string
  /** Width by height. */
  aspect: number
  /** Units kept free at the left, for a title. */
  room?: number
  hours?: readonly Hour[]
  /** Whether snow and autumn come there. */
  cold?: boolean
}

export function startArt({ seed, aspect, room, hours = ['noon'], cold = false }: Start): Art {
  const random = seeded(seed)
  const light = lights[random.pick(hours)]
  return {
    canvas: new Canvas(aspect, room),
    random,
    light,
    season: seasonFor(random, cold),
    seen: (colour, distance = 0) => seen(light, colour, distance),
  }
}
