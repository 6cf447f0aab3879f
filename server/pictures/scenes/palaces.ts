/*
 * Paints four scenes of palace and gate buildings straight onto art.canvas, so nothing is
 * returned. Each function works from back to front, from the sky to whatever stands nearest,
 * because later shapes cover earlier ones. Choices come from art.random, and x is measured from
 * the middle of the picture, so a side of -1 or 1 swaps left and right. Where there is water, the
 * building is drawn inside canvas.mirrored, and the function this returns is called once the water
 * is there.
 */
import type { Art } from '../art'
import { drawCityGate, drawHall, drawLanterns } from '../buildings'
import { at, box, n, polygon } from '../canvas'
import { lamp } from '../light'
import { drawBranch, drawTree, drawTrees, drawWillow } from '../plants'
import { drawSky } from '../sky'
import { drawPeaks } from '../terrain'
import { drawWater } from '../water'

export function palace(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 126 })
  drawTrees(art, { kind: 'round', size: 60, count: 20, ground: () => 100, distance: 0.45 })
  for (const side of [-1, 1]) {
    drawHall(art, side * 226, 122, 150, { tiers: 1 }, 0.2)
    // Both stretches of wall are canvas.right - 250 wide. The left one ends at -250 only while
    // canvas.left is the negative of canvas.right, and the picture must reach beyond 250 for the
    // width to stay positive.
    canvas.path(box(side > 0 ? 250 : canvas.left, 90, canvas.right - 250, 40), seen('#b5453a', 0.2))
  }
  canvas.path(polygon([[canvas.left, 124], [canvas.right, 124], [canvas.right, canvas.bottom], [canvas.left, canvas.bottom]]), canvas.down(seen('#e9dcc6', 0.2), seen('#c6b3a2')))
  drawHall(art, 0, 168, random.between(280, 310))
  let slabs = ''
  // The power of 1.25 widens the rows of slabs towards the viewer: they lie at 186, 204 and about
  // 229, the sixth near 321.
  for (let i = 0; i < 6; i++)
    slabs += `M${at(canvas.left, 186 + 18 * i ** 1.25)}H${n(canvas.right)}`
  // Eleven joints fan out from y 176, 30 apart there and 96 apart at the bottom edge, so the
  // outermost runs from 150 to 480.
  for (let x = -5; x <= 5; x++)
    slabs += `M${at(x * 30, 176)}L${at(x * 96, canvas.bottom)}`
  canvas.line(slabs, seen('#8c7a74'), 1.6, 0.25)
  if (random.chance(0.55))
    drawBranch(art, random.pick([-1, 1]), art.season.leaf)
}

/** A corner tower over the palace wall, mirrored in the moat. */
export function moat(art: Art) {
  const { canvas, random, seen } = art
  const shore = random.between(108, 130)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: shore, sunX: -side * random.between(60, 170) })
  const reflect = canvas.mirrored(shore, () => {
    drawTrees(art, { kind: 'round', size: 60, count: 13, ground: () => shore - 40, distance: 0.4 })
    const brick = canvas.down(seen('#a8a2a4'), seen('#7f7a84'))
    // The two walls meet at side * 10, where both are 76 high, so the corner has no step. The
    // tower is set at shore - 70, 6 below that top.
    canvas.path(polygon([[side * 10, shore - 76], [side * -600, shore - 50], [side * -600, shore], [side * 10, shore]]), brick)
    canvas.path(polygon([[side * 10, shore - 76], [side * 600, shore - 60], [side * 600, shore], [side * 10, shore]]), canvas.down(seen('#c3bcba'), seen('#97909a')))
    drawHall(art, side * 24, shore - 70, random.between(200, 236), { roof: '#e6a63c', wall: '#b5453a', steps: false })
  })
  const glitter = drawWater(art, shore, { colour: '#5a9aa6' })
  reflect(0.4)
  glitter()
  if (random.chance(0.6))
    drawWillow(art, side)
  else drawBranch(art, side)
  drawTrees(art, { kind: 'round', size: 70, count: 10, ground: () => canvas.bottom + 18, gap: 110 })
}

/** The round hall of prayer with its three blue roofs. */
export function roundHall(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 190, sunX: random.pick([-1, 1]) * random.between(90, 170) })
  drawTrees(art, { kind: 'round', size: 76, count: 15, ground: () => 136, distance: 0.4 })
  const marble = canvas.down('#ffffff', seen('#ddd3c8'))
  canvas.path('M-230 190L-214 164H214L230 190zM-186 164L-172 140H172L186 164zM-142 140L-130 118H130L142 140z', marble)
  canvas.line('M-214 164H214M-172 140H172M-130 118H130', seen('#c3b6ac'), 3)
  canvas.path('M-26 118H26L44 190H-44z', seen('#e8dfd3'))
  const red = canvas.across(seen('#c94f42'), seen('#a83a36'), seen('#6f2a32'))
  // The three storeys leave gaps at y 26 to 52 and -36 to -14. The roofs painted further down
  // cover them, so moving a roof can open a hole.
  canvas.path(`${box(-96, 52, 192, 66)}${box(-74, -14, 148, 40)}${box(-52, -70, 104, 34)}`, red)
  canvas.path([-78, -44, -10, 24, 58].map(x => box(x, 70, 20, 48)).join(''), light.night ? lamp : seen('#5d2a30'))
  canvas.line('M-92 60H92M-70-6H70M-48-62H48', seen('#e8b850'), 5)
  canvas.path('M-134 58Q-80 40-72-2H72Q80 40 134 58Q0 74-134 58zM-106-12Q-62-28-52-62H52Q62-28 106-12Q0 2-106-12zM-82-66Q-24-92-10-142H10Q24-92 82-66Q0-52-82-66z', canvas.across(seen('#5b83c9'), seen('#335a9e'), seen('#243f78')))
  canvas.circle(0, -150, 12, seen('#f0bc48'))
  canvas.band(188, canvas.bottom, canvas.down(seen('#ece2d4'), seen('#c3b4a6')))
  // The pale way starts at y 190 with the stair's own foot width, 44 to each side, so the two join
  // without a step.
  canvas.path(polygon([[-44, 190], [44, 190], [96, canvas.bottom], [-96, canvas.bottom]]), '#ffffff', { opacity: 0.3 })
  if (random.chance(0.6))
    drawBranch(art, random.pick([-1, 1]))
}

export function gate(art: Art) {
  const { canvas, random, seen } = art
  const ground = random.between(150, 184)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 100 })
  if (random.chance(0.5))
    drawPeaks(art, { y: 80, rise: 190, colour: '#6d94ab', distance: 0.6 })
  drawTrees(art, { kind: 'round', size: 50, count: 22, ground: () => 90, distance: 0.5 })
  // The gate stands either behind water with a causeway or on dry ground. The first case returns
  // early, so trees and lanterns belong to the second alone.
  if (random.chance(0.4)) {
    const reflect = canvas.mirrored(ground, () => drawCityGate(art, ground, random.between(84, 110)))
    const glitter = drawWater(art, ground, { colour: '#5a9aa6' })
    reflect(0.36)
    glitter()
    canvas.path(polygon([[-34, ground], [34, ground], [104, canvas.bottom], [-104, canvas.bottom]]), canvas.down(seen('#f1e6d2'), seen('#c9b8a8')))
    canvas.line(`M-36 ${n(ground - 6)}L-106 ${n(canvas.bottom)}M36 ${n(ground - 6)}L106 ${n(canvas.bottom)}`, seen('#ffffff'), 7)
    drawWillow(art, side)
    return
  }
  drawCityGate(art, ground, random.between(94, 124))
  canvas.band(ground, canvas.bottom, canvas.down(seen('#e2d3bc', 0.1), seen('#b9a595')))
  canvas.path(polygon([[-34, ground], [34, ground], [120, canvas.bottom], [-120, canvas.bottom]]), seen('#f1e6d2'), { opacity: 0.6 })
  drawTree(art, side * 206, 250, 190)
  drawTree(art, -side * 240, 230, 130)
  if (random.chance(0.5))
    drawLanterns(art, -130, 130, ground - 102, 4, 18)
}
