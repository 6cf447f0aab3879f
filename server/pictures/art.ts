import type { Frame } from './canvas'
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

interface Start extends Frame {
  seed: string
  hours?: readonly Hour[]
  /** Whether snow and autumn come there. */
  cold?: boolean
}

export function startArt({ seed, hours = ['noon'], cold = false, ...frame }: Start): Art {
  const random = seeded(seed)
  const light = lights[random.pick(hours)]
  return {
    canvas: new Canvas(frame),
    random,
    light,
    season: seasonFor(random, cold),
    seen: (colour, distance = 0) => seen(light, colour, distance),
  }
}
