/*
 * Composes whole landscapes by calling shared painters from back to front: sky first, then far
 * land, then near, so that later shapes cover earlier ones. Sides, colours and sizes come from
 * `art.random`, which the painters share, so adding or moving a random call changes what follows
 * it. Heights count downwards: a smaller y stands higher in the picture.
 */
import type { Art } from '../art'
import type { Point } from '../canvas'
import { at, n, polygon } from '../canvas'
import { darker, lighter } from '../colour'
import { drawGrass, drawTree, drawTrees } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'
import { drawWater } from '../water'

const pine = '#2f7a68'

/** Soft ridges under a wide sky and nothing else, for a place of which nobody knows what it looks like. */
export function ridges(art: Art) {
  const { random } = art
  const colour = random.pick(['#5f8fa6', '#6f8fb8', '#7f8f9c', '#6a9a92', '#8f86a8'])
  drawSky(art, { horizon: 130, birds: true })
  for (const [i, distance] of [0.78, 0.62, 0.46, 0.28, 0.12].entries()) {
    drawHills(art, { y: 40 + i * 50, rise: 34 - i * 3, colour, distance })
    // The haze is centred 44 below its ridge's mean line, and the next ridge, 50 lower, then
    // covers part of it. The first bank spans 59 to 109, while the second ridge winds around 90.
    drawMist(art, 84 + i * 50, 50, 0.4)
  }
}

/** A lake at which nobody has built anything, below snow mountains or wooded hills. */
export function wildLake(art: Art, isHigh = false) {
  const { canvas, random } = art
  const shore = random.between(64, 96)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: shore, sunX: -side * random.between(40, 170) })
  // The land is drawn inside the callback so that `reflect` can repeat it below the shore. Call
  // `reflect` only after `drawWater`, which paints its band at once, and `glitter` last, so that
  // the light lies over reflection and mist.
  const reflect = canvas.mirrored(shore, () => {
    if (isHigh) {
      drawPeaks(art, { y: shore, rise: 230, foot: shore, colour: '#5f82b0', distance: 0.3 }, { snow: 0.45, count: 3 })
      drawHills(art, { y: shore - 16, rise: 8, foot: shore, colour: art.season.grass, distance: 0.2 })
    }
    else {
      drawHills(art, { y: shore - 110, rise: 46, foot: shore, colour: '#6d9fb4', distance: 0.6 })
      const wood = drawHills(art, { y: shore - 50, rise: 34, foot: shore, colour: art.season.leaf, distance: 0.3 })
      drawTrees(art, { kind: 'round', size: 34, count: 30, ground: wood, distance: 0.26 })
    }
  })
  const glitter = drawWater(art, shore, { colour: isHigh ? '#2f86c4' : '#3f97a8' })
  reflect(0.36)
  drawMist(art, shore + 2, 30, 0.5)
  glitter()
  const bank = drawHills(art, { y: 256, rise: 14, colour: art.season.grass })
  if (isHigh)
    drawGrass(art, 44)
  else drawTree(art, side * random.between(170, 210), bank(side * 190) + 8, random.between(170, 230))
}

/** A river that winds towards us through its valley. */
export function river(art: Art) {
  const { canvas, random, light, seen } = art
  const bend = random.pick([-1, 1])
  drawSky(art, { horizon: 40 })
  drawPeaks(art, { y: 40, rise: 130, colour: '#6f8fb0', distance: 0.58 }, { count: 5 })
  drawMist(art, 30, 80)
  const far = drawHills(art, { y: 44, rise: 12, colour: art.season.leaf, distance: 0.36 })
  drawTrees(art, { kind: 'round', size: 30, count: 30, ground: far, distance: 0.32 })
  drawHills(art, { y: 76, rise: 5, colour: art.season.grass, distance: 0.14 })
  const [x, foot] = [(value: number) => bend * value, canvas.bottom]
  // One bank runs from 30 at the far end down to the foot, the other returns from 230 to 44, so
  // the river widens from 14 to 200. `S` mirrors the previous control point, so moving one point
  // also bends the next curve.
  canvas.path(`M${at(x(30), 74)}C${at(x(150), 92)} ${at(x(170), 112)} ${at(x(20), 128)}S${at(x(-230), 168)} ${at(x(-60), 206)}S${at(x(120), 250)} ${at(x(30), foot)}H${n(x(230))}C${at(x(280), 236)} ${at(x(130), 206)} ${at(x(20), 186)}S${at(x(-110), 156)} ${at(x(60), 142)}S${at(x(240), 92)} ${at(x(44), 74)}z`, canvas.down(light.sky[2], seen('#5fb0cc'), seen('#2f86b0')), { stroke: seen('#f0e2bc', 0.1), width: 4 })
  drawTrees(art, { kind: 'fir', size: 56, count: 9, ground: () => 172, colour: pine, distance: 0.06, gap: 160 })
  drawTrees(art, { kind: 'round', size: 90, count: 8, ground: () => foot + 6, colour: darker(art.season.leaf, 0.1), gap: 150 })
}

/** Rocks at the sea, with the surf about their feet. */
export function coast(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  const rock = random.pick(['#a9836c', '#8f8f98', '#b98a62'])
  drawSky(art, { horizon: 40, sunX: -side * random.between(30, 150), birds: true })
  const glitter = drawWater(art, 40, { colour: '#1f8fb4', sunX: -side * 90 })
  glitter()
  for (const [x = 0, foot = 0, wide = 0, tall = 0, distance = 0] of [[60, 74, 150, 60, 0.5], [200, 150, 290, 190, 0.2], [-30, 172, 70, 60, 0.14], [250, 262, 330, 150, 0]]) {
    const middle = side * x
    // The factor climbs from 0.35 to 1, so the rock rises towards `side`: with `tall` 150 the
    // first point is 52.5 high and the last 150, before the random variation.
    const crest = [-0.42, -0.34, -0.14, 0.06, 0.3, 0.44].map((part, i): Point => [middle + part * wide * side, foot - tall * (0.35 + i * 0.13) * random.between(0.85, 1.1)])
    canvas.path(polygon([[middle - wide * 0.5 * side, foot], ...crest, [middle + wide * 0.6 * side, foot]]), canvas.down(seen(lighter(rock, 0.25), distance), seen(darker(rock, 0.25), distance)))
    canvas.path(polygon([...crest.slice(2, 5), [middle + wide * 0.16 * side, foot], [middle - wide * 0.04 * side, foot]]), seen(lighter(rock, 0.4), distance), { opacity: 0.35 })
    // Four arcs of 0.3 `wide` run from -0.6 to 0.6 of it, just past both ends of the rock's foot.
    // `t` flips the curve each time, which makes the wave.
    canvas.line(`M${at(middle - wide * 0.6, foot + 2)}q${at(wide * 0.15, -7)} ${at(wide * 0.3, 0)}t${at(wide * 0.3, 0)}t${at(wide * 0.3, 0)}t${at(wide * 0.3, 0)}`, '#ffffff', 3 + 5 * (1 - distance), 0.75)
  }
}
