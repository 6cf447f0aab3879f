/*
 * Paints water and the boats on it. `drawWater` lays down the band at once but returns the glitter
 * as a function, so a scene can put reflections or mist in between before calling it. The boats
 * are drawn around their own origin and then placed, scaled and perhaps flipped.
 */
import type { Art } from './art'
import { at, n } from './canvas'
import { mix } from './colour'

/** Open water from the shore line down, mirroring the sky, with light glittering on it. */
export function drawWater({ canvas, random, light, seen }: Art, shore: number, { colour = '#3fa0b8', bottom = canvas.bottom, sunX = 0 } = {}) {
  const [, middle, low] = light.sky
  // The sky's lowest colour comes first, at the shore, as a reflection turns the sky upside down;
  // the water's own colour takes over further down.
  canvas.band(shore, bottom, canvas.down(mix(low, seen(colour), 0.22), mix(middle, seen(colour), 0.6), seen(colour)))
  return () => {
    let glints = ''
    let ripples = ''
    for (let i = 0; i < 26; i++) {
      // The power gathers the strokes near the shore: a random 0.5 becomes 0.38. Strokes also grow
      // with depth, from 6 to at most about 61.
      const depth = random() ** 1.4
      const y = shore + 4 + (bottom - shore - 8) * depth
      const length = 6 + 46 * depth * random.between(0.5, 1.2)
      // Odd turns make glints, even ones ripples, 13 of each. Glints keep within 16 of `sunX` at
      // the shore and 86 at the bottom, a path that widens towards us.
      glints += i % 2 ? `M${at(sunX + random.between(-1, 1) * (16 + 70 * depth) - length / 2, y)}h${n(length)}` : ''
      ripples += i % 2 ? '' : `M${at(random.between(canvas.left, canvas.right), y)}h${n(length * 1.6)}`
    }
    canvas.line(ripples, '#ffffff', 1.8, 0.28)
    canvas.line(glints, light.sun, 2.6, 0.7)
  }
}

export function drawSampan({ canvas, seen }: Art, x: number, y: number, scale: number, flip = false) {
  canvas.placed(x, y, { scale, flip }, () => {
    canvas.ellipse(0, 9, 62, 4, seen('#14333f'), 0.25)
    canvas.path('M-26-4Q-24-27-2-27T24-4z', seen('#c9a26b'))
    canvas.path('M-26-4Q-24-27-12-26Q-16-18-15-4zM6-26Q24-24 24-4H12Q13-17 6-26z', seen('#9c7548'))
    // The hull spans -66 to 66 and reaches 9 below the given `y`, where the shadow lies.
    canvas.path('M-66-12Q-50-3-30-3H36Q54-4 66-14Q56 8 40 9H-36Q-56 7-66-12z', seen('#4e3440'))
    canvas.path('M43-4v-20q0-6 5-6t5 6V-4z', seen('#335c7a'))
    canvas.path('M36-30L48-41L60-30z', seen('#e9c98c'))
    canvas.line('M57-46L76 10', seen('#4e3440'), 2)
  })
}

export function drawSail({ canvas, seen, random }: Art, x: number, y: number, scale: number) {
  const cloth = random.pick(['#ffffff', '#ff8a5c', '#f7c948', '#f25f5c'])
  canvas.placed(x, y, { scale, flip: random.chance(0.5) }, () => {
    canvas.path('M-3-8V-84Q-44-40-40-8z', seen(cloth))
    // The second sail mixes the same cloth with a grey blue, so the two stay related whatever
    // colour was picked.
    canvas.path('M3-8V-74Q34-38 30-8z', seen(mix(cloth, '#8fa6c4', 0.35)))
    canvas.path('M-44-4H40Q32 12 20 12H-28Q-40 8-44-4z', seen('#33415c'))
  })
}
