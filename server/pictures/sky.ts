/*
 * Paints what hangs above the land: the sky band with stars, sun, clouds and birds, and the haze
 * that scenes lay between ranges. `drawSky` works from back to front and covers everything from
 * the canvas top to the horizon, so a scene calls it before its land. What the caller leaves out
 * is drawn from `art.random`, and `light` decides the colours and whether it is night.
 */
import type { Art } from './art'
import { at } from './canvas'

/**
 * Only `undefined` leaves a choice to chance: `clouds: 0` gives a sky without clouds, and `birds:
 * true` brings birds even at night.
 */
interface SkyLook {
  /** Where the sky ends. */
  horizon: number
  sunX?: number
  sunY?: number
  sunSize?: number
  clouds?: number
  birds?: boolean
}

export function drawSky(art: Art, look: SkyLook) {
  const { canvas, random, light } = art
  const { horizon, clouds = random.whole(1, 3) } = look
  const [zenith, middle, low] = light.sky
  // The band reaches 2 past the horizon, so that no gap shows where land or water begins.
  canvas.band(canvas.top, horizon + 2, canvas.down(zenith, middle, low))

  if (light.night)
    drawStars(art, horizon)
  const x = look.sunX ?? random.pick([-1, 1]) * random.between(40, 190)
  const y = look.sunY ?? horizon - random.between(90, 210)
  const size = look.sunSize ?? random.between(26, 44)
  canvas.circle(x, y, size * 5, canvas.round([light.sun, 0.55], [light.sun, 0.16], [light.sun, 0]))
  canvas.circle(x, y, size, light.sun, light.night ? 0.95 : 0.9)

  for (let i = 0; i < clouds; i++) {
    const side = i % 2 ? 1 : -1
    drawCloud(art, side * random.between(70, 260), horizon - random.between(130, 280), random.between(0.6, 1.25))
  }
  if (look.birds ?? (!light.night && random.chance(0.6)))
    drawBirds(art, random.between(-140, 140), horizon - random.between(120, 200))
}

function drawStars({ canvas, random }: Art, horizon: number) {
  const sprinkle = (count: number) => Array.from({ length: count }, () =>
    `M${Math.round(random.between(canvas.left, canvas.right))} ${Math.round(canvas.top + (horizon - canvas.top) * random() ** 1.5 * 0.8)}h0`).join('')
  canvas.line(sprinkle(42), '#fff', 1.8, 0.55)
  canvas.line(sprinkle(12), '#fff', 3.2, 0.85)
}

/**
 * Outlines around x 0 with their base at or near y 0, so `drawCloud` can place, scale and flip
 * them all alike.
 */
const clouds = [
  'M-82 0a15 15 0 0 1 2-30h12a27 27 0 0 1 43-17a36 36 0 0 1 62 9a22 22 0 0 1 30 12h16a13 13 0 0 1 0 26z',
  'M-120 0a12 12 0 0 1 0-24h34a24 24 0 0 1 40-10a20 20 0 0 1 34 10h30a17 17 0 0 1 32 4h60a10 10 0 0 1 0 20z',
  'M-60 0a19 19 0 0 1-4-38a24 24 0 0 1 32-22a40 40 0 0 1 70 12a24 24 0 0 1 30 20a14 14 0 0 1-4 28z',
  'M-150-6a6 6 0 0 1 0-12h90a6 6 0 0 1 0-12h120a6 6 0 0 1 0 12h70a6 6 0 0 1 0 12h-110a6 6 0 0 1 0 12h-90a6 6 0 0 1 0-12z',
] as const

export function drawCloud({ canvas, light, random }: Art, x: number, y: number, scale: number) {
  const white = light.night ? light.haze : '#ffffff'
  canvas.placed(x, y, { scale, flip: random.chance(0.5) }, () => {
    canvas.path(random.pick(clouds), canvas.down([white, light.night ? 0.5 : 0.92], [white, 0.12]))
  })
}

function drawBirds({ canvas, random, light }: Art, x: number, y: number) {
  let flock = ''
  // `count` is drawn once, before the loop; in the condition it would give a new limit at each
  // turn.
  for (let i = 0, count = random.whole(3, 6); i < count; i++) {
    const wing = random.between(5, 9)
    flock += `M${at(x + i * random.between(12, 24), y + random.between(-22, 22))}q${at(wing * 0.6, -wing * 0.7)} ${at(wing, 0)}q${at(wing * 0.4, -wing * 0.7)} ${at(wing, 0)}`
  }
  canvas.line(flock, light.shade, 2, 0.55)
}

/** A bank of haze lying across the land: what sets one range apart from the next. */
export function drawMist({ canvas, light }: Art, y: number, height: number, strength = 0.7) {
  // `y` is the middle of the bank, which fades to nothing at both edges: y 30 with height 80 spans
  // -10 to 70.
  canvas.band(y - height / 2, y + height / 2, canvas.down([light.haze, 0], [light.haze, strength], [light.haze, 0]))
}
