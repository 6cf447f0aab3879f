/*
 * Composes four views of a city: a skyline at the water, a look down from a hill, a bridge and a
 * square. Each is painted from back to front, with x 0 in the middle and y growing downwards, so
 * the order of the calls decides what covers what. In the two water views the shore is drawn
 * inside `canvas.mirrored`; the function this returns must run after `drawWater`, or the water
 * would cover the reflection, and the glitter comes on top of both.
 */
import type { Art } from '../art'
import type { Landmark } from '../city'
import { drawHall } from '../buildings'
import { at, box, polygon } from '../canvas'
import { drawBlocks, drawLandmark } from '../city'
import { darker, lighter } from '../colour'
import { lamp } from '../light'
import { drawGrass, drawTree, drawTrees } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills } from '../terrain'
import { drawSail, drawWater } from '../water'

export function skyline(art: Art, landmark?: Landmark) {
  const { canvas, random } = art
  const shore = 120
  drawSky(art, { horizon: shore, sunY: random.between(-120, 20) })
  // A given landmark saves one random number, so the same seed then goes on differently, for
  // instance with the sail.
  const tower = landmark ?? random.pick<Landmark>(['twist', 'spire', 'needle', 'goblet', 'sail'])
  const reflect = canvas.mirrored(shore, () => {
    // Rows get lower as they come nearer, 210, 170, then 96, so the far ones still show above
    // them.
    drawBlocks(art, { y: shore, height: 210, distance: 0.66, width: 38 })
    drawBlocks(art, { y: shore, height: 170, distance: 0.38, gap: 70 })
    drawLandmark(art, tower, shore, 0.86)
    drawBlocks(art, { y: shore, height: 96, distance: 0.12, width: 52, gap: 60 })
    drawTrees(art, { kind: 'round', size: 22, count: 46, ground: () => shore - 2, colour: '#3a7f72', distance: 0.1 })
  })
  const glitter = drawWater(art, shore, { colour: '#3a86b0' })
  reflect(0.36)
  glitter()
  // The factor of -1 or 1 keeps the sail at least 70 from the middle, on either side.
  if (random.chance(0.6))
    drawSail(art, random.pick([-1, 1]) * random.between(70, 170), 214, 0.75)
}

/** The city from a hill above it. */
export function overlook(art: Art, landmark?: Landmark) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 40, sunY: random.between(-120, -30) })
  drawHills(art, { y: 16, rise: 34, colour: '#6f97b4', distance: 0.6 })
  drawBlocks(art, { y: 90, height: 120, distance: 0.6, width: 26 })
  drawMist(art, 80, 60)
  drawBlocks(art, { y: 140, height: 120, distance: 0.36, width: 32, gap: 50 })
  drawLandmark(art, landmark ?? random.pick<Landmark>(['needle', 'spire', 'twist']), 146, 0.62)
  drawBlocks(art, { y: 176, height: 74, distance: 0.2, width: 36 })
  // `hill` tells the ground's height at each x, which lets the trees below follow its slope.
  const hill = drawHills(art, { y: 196, rise: 18, colour: art.season.leaf, distance: 0.04 })
  drawTrees(art, { kind: 'round', size: 66, count: 18, ground: hill })
  const side = random.pick([-1, 1])
  canvas.path(polygon([[side * 300, 214], [side * 20, 236], [side * 20, 246], [side * 300, 226]]), seen('#e7d9c4'))
  // The posts climb with the path: the first stands at 24 and 236, the ninth at 296 and 215.2.
  // Being 34 high, they end at 202 and 181.2, right where the handrail passes.
  let rail = ''
  for (let i = 0; i < 9; i++)
    rail += `M${at(side * (24 + i * 34), 236 - i * 2.6)}v-34`
  canvas.line(`${rail}M${at(side * 20, 202)}L${at(side * 310, 180)}`, seen('#fff6e6'), 4)
  drawGrass(art, 40)
}

/** A long bridge over a wide river. */
export function bridge(art: Art) {
  const { canvas, random, seen, light } = art
  const shore = 110
  drawSky(art, { horizon: shore, sunY: random.between(-60, 60) })
  const reflect = canvas.mirrored(shore, () => {
    drawBlocks(art, { y: shore, height: 120, distance: 0.6, width: 34 })
    drawHills(art, { y: 100, rise: 8, foot: shore, colour: '#4f8f84', distance: 0.4 })
  })
  const glitter = drawWater(art, shore, { colour: '#3f8cab' })
  reflect(0.3)
  glitter()
  const steel = seen(random.pick(['#d9523c', '#f0f4f8', '#4c7fb0']))
  canvas.path(`${box(-156, -120, 16, 330)}${box(140, -120, 16, 330)}`, canvas.across(lighter(steel, 0.2), darker(steel, 0.25)))
  let cables = ''
  // Nine pairs of cables fan out from each tower. The ninth pair of the left one ends at -301 and
  // -7.6, and the right one's inner cable at -5, so the fans nearly meet in the middle. All end at
  // 122, inside the deck, which is painted later and hides the ends.
  for (let i = 1; i < 10; i++) {
    for (const x of [-148, 148])
      cables += `M${at(x, -112 + i * 5)}L${at(x - i * 17, 122)}M${at(x, -112 + i * 5)}L${at(x + i * 15.6, 122)}`
  }
  // At night the cables skip `seen`, so they glow instead of being dimmed with the rest; the lamps
  // do the same.
  canvas.line(cables, light.night ? '#ffe6b0' : seen('#ffffff'), 1.8, 0.8)
  canvas.path(box(canvas.left, 118, canvas.width, 15), canvas.down(lighter(steel, 0.25), darker(steel, 0.3)))
  let lamps = ''
  for (let x = canvas.left + 10; x < canvas.right; x += 36)
    lamps += `M${at(x, 112)}h0`
  canvas.line(lamps, light.night ? lamp : seen('#ffffff'), 5)
  drawSail(art, random.between(-60, 60), 220, 0.8)
}

/** A city square with its monument hall. */
export function square(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 152 })
  drawBlocks(art, { y: 120, height: 120, distance: 0.62, width: 40 })
  drawTrees(art, { kind: 'round', size: 42, count: 26, ground: () => 130, distance: 0.25 })
  drawHall(art, 0, 152, 250, { roof: '#e6a63c', wall: '#b5453a' })
  canvas.band(150, canvas.bottom, canvas.down(seen('#efe4d2'), seen('#c9b8a8')))
  let flowers = ''
  for (let i = 0; i < 60; i++) {
    // 7 is a little more than a full turn of 6.28, so flowers grow all around. The square root
    // spreads them evenly: 0.25 becomes 0.5 of the radius, while the bare number would crowd them
    // in the middle. Their reach of 150 by 30 stays within the bed of 164 by 36.
    const angle = random() * 7
    const r = Math.sqrt(random())
    flowers += `M${at(Math.cos(angle) * 150 * r, 226 + Math.sin(angle) * 30 * r)}h0`
  }
  canvas.ellipse(0, 228, 164, 36, seen(art.season.leaf))
  canvas.line(flowers, random.pick(['#ff7a6b', '#ff9db8', '#ffcf4d']), 9)
  drawTree(art, -240, 250, 150)
  drawTree(art, 240, 250, 150)
}
