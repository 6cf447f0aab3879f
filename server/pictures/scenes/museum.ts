/*
 * Paints a museum in one of six building styles, with water or a lawn before it. The table holds
 * one function for each style; museum picks one and hands it the art, the height of the ground and
 * a wall colour, from which the lighter and darker faces are worked out. That ground height is
 * random and serves as horizon, foot of the building and mirror line at once, so the styles
 * measure their feet from y while their roofs keep fixed heights.
 */
import type { Art } from '../art'
import { roofPath } from '../buildings'
import { box, n, polygon } from '../canvas'
import { drawBlocks } from '../city'
import { darker, lighter } from '../colour'
import { lamp } from '../light'
import { drawBranch, drawTree, drawTrees } from '../plants'
import { drawSky } from '../sky'
import { drawHills } from '../terrain'
import { drawWater } from '../water'

/** Fronts of museums, 460 wide, standing on `y`. */
const houses: readonly ((art: Art, y: number, wall: string) => void)[] = [
  // Two plain blocks, one behind the other.
  ({ canvas, seen, light }, y, wall) => {
    canvas.path(polygon([[-226, y], [-226, 30], [-60, 6], [-60, y]]), canvas.down(seen(wall), seen(darker(wall, 0.14))))
    // The front block starts at -80 and overlaps the rear one, which ends at -60, so no sky shows
    // between them. Its right edge at 130 is also the edge of the dark side face drawn next.
    canvas.path(polygon([[-80, y], [-80, -40], [130, -78], [130, y]]), canvas.down(seen(lighter(wall, 0.3)), seen(wall)))
    canvas.path(polygon([[130, y], [130, -78], [226, -30], [226, y]]), seen(darker(wall, 0.3)))
    // The four slits all end at 130, and their tops climb by 4 from one to the next, roughly along
    // the slanting roof. At night the openings take a lit gradient that does not pass through
    // seen, so the hour does not dim it.
    canvas.path(`${polygon([[-50, y], [-50, 70], [96, 60], [96, y]])}${box(-206, 70, 12, 60)}${box(-176, 66, 12, 64)}${box(-146, 62, 12, 68)}${box(-116, 58, 12, 72)}`, light.night ? canvas.down('#ffe9b8', '#f4b16c') : seen('#5f86a6'))
  },
  // Columns and a gable.
  ({ canvas, seen, light }, y, wall) => {
    canvas.path(`${box(-230, y - 24, 460, 24)}${box(-210, y - 40, 420, 18)}`, seen('#e8e0d4'))
    canvas.path(box(-190, 16, 380, y - 54), light.night ? canvas.down('#ffe2a4', '#ef9f5e') : seen(darker(wall, 0.4)))
    // Nine columns, 20 wide and 46 apart, run from -194 to 194. They end at y - 38, which is 2
    // below the top of the steps, so no gap opens.
    canvas.path(Array.from({ length: 9 }, (_, i) => box(-194 + i * 46, 14, 20, y - 52)).join(''), canvas.down(seen('#ffffff'), seen(wall)))
    canvas.path('M-214 16V-8H214V16zM-200-8L0-74L200-8z', canvas.down(seen('#ffffff'), seen(wall)))
    canvas.path('M-132-14L0-58L132-14z', seen(darker(wall, 0.2)))
  },
  // A bronze vessel of stone: wider with each storey.
  ({ canvas, seen, light }, y, wall) => {
    canvas.path(polygon([[-150, y], [-120, 60], [120, 60], [150, y]]), canvas.down(seen(wall), seen(darker(wall, 0.22))))
    // The foot narrows upwards from 300 to 240, while this storey widens from 360 to 428 and the
    // one above from 400 to 472.
    canvas.path(polygon([[-180, 64], [-214, 10], [214, 10], [180, 64]]), canvas.down(seen(lighter(wall, 0.2)), seen(darker(wall, 0.1))))
    canvas.path(polygon([[-200, 4], [-236, -52], [236, -52], [200, 4]]), canvas.down(seen(lighter(wall, 0.36)), seen(wall)))
    canvas.path(`M-36 ${n(y)}V96H36V${n(y)}z`, light.night ? lamp : seen('#4f6f8f'))
    canvas.line('M-206-24H206M-196 36H196', seen(darker(wall, 0.3)), 3, 0.5)
  },
  // A great roof over glass.
  ({ canvas, seen, light }, y, wall) => {
    const glass = light.night ? canvas.down('#ffe9b8', '#f4a862') : canvas.down(seen('#bcdcec'), seen('#6f9cba'))
    canvas.path(box(-196, 20, 392, y - 20), glass)
    canvas.path(`${box(-236, y - 52, 76, 52)}${box(160, y - 52, 76, 52)}${box(-110, 20, 10, y - 20)}${box(-46, 20, 10, y - 20)}${box(36, 20, 10, y - 20)}${box(100, 20, 10, y - 20)}`, seen(wall))
    // The roofs come after glass and pillars and cover their upper ends, so those need not fit the
    // curve.
    canvas.path(roofPath(0, 28, 500, 96, 0.56), canvas.down(seen('#7d8b99'), seen('#3f4c5c')))
    canvas.path(`${box(-100, -92, 200, 26)}${roofPath(0, -84, 270, 62, 0.5)}`, canvas.down(seen('#8d9ba8'), seen('#4a5868')))
  },
  // White waves.
  ({ canvas, seen, light }, y, wall) => {
    const shell = canvas.down(seen('#ffffff'), seen(lighter(wall, 0.2)))
    canvas.path(`M-250 ${n(y)}Q-190-40-40-70Q20 10 40 ${n(y)}z`, shell)
    canvas.path(`M-90 ${n(y)}Q0-110 150-90Q220 0 250 ${n(y)}z`, canvas.down(seen('#ffffff'), seen(darker(wall, 0.06))))
    canvas.path(`M-52 ${n(y)}Q30-40 142-60Q196 30 214 ${n(y)}z`, light.night ? canvas.down('#ffe9b8', '#f4a862') : canvas.down(seen('#a9cfe2'), seen('#5f8fb0')))
    canvas.line(`M0 ${n(y)}Q70 0 142-58M70 ${n(y)}Q120 30 142-58M140 ${n(y)}Q160 40 142-58`, seen('#ffffff'), 4)
  },
  // A round hall with a lantern on top.
  ({ canvas, seen, light }, y, wall) => {
    // T mirrors the last control point about the top of the dome: -150, -74 becomes 150, -90. A
    // change to the left half therefore bends the right half too.
    canvas.path(`M-160 34Q-150-74 0-82T160 34z`, canvas.across(seen(lighter(wall, 0.45)), seen(wall), seen(darker(wall, 0.3))))
    canvas.path(`${box(-236, 70, 472, y - 70)}${box(-170, 30, 340, 46)}`, canvas.across(seen(lighter(wall, 0.4)), seen(wall), seen(darker(wall, 0.16))))
    canvas.path(`${box(-22, -112, 44, 34)}M-28-110Q0-146 28-110z`, seen(lighter(wall, 0.3)))
    // The fifth of the nine openings, i = 4, is the door, 48 wide and reaching down to y. The
    // others are windows that end 14 above the ground.
    canvas.path(Array.from({ length: 9 }, (_, i) => i === 4 ? `M-24 ${n(y)}v-56a24 24 0 0 1 48 0v56z` : `M${-222 + i * 50} ${n(y - 14)}v-36a11 11 0 0 1 22 0v36z`).join(''), light.night ? lamp : seen('#5a6f86'))
    canvas.line('M-240 70H240M-174 30H174', seen('#ffffff'), 6)
  },
]

export function museum(art: Art) {
  const { canvas, random, seen } = art
  // The range matters to the styles, which subtract up to 54 from y to get heights and have some
  // parts fixed at 130.
  const shore = random.between(140, 166)
  const wall = random.pick(['#f4eee2', '#e6c9a2', '#d98c6a', '#dfe6ee', '#c9b8a6'])
  drawSky(art, { horizon: shore })
  if (random.chance(0.4))
    drawBlocks(art, { y: 130, height: 170, distance: 0.64, width: 40 })
  else drawHills(art, { y: 30, rise: 40, colour: '#6f97b0', distance: 0.56 })
  drawTrees(art, { kind: random.pick(['round', 'poplar']), size: 80, count: 16, ground: () => 126, distance: 0.42 })
  // The building is drawn here whichever ground follows. The returned function paints its
  // reflection and is called in the water branch alone.
  const reflect = canvas.mirrored(shore, () => random.pick(houses)(art, shore, wall))
  if (random.chance(0.6)) {
    const glitter = drawWater(art, shore, { colour: '#5a9cb4' })
    reflect(0.36)
    glitter()
    // The near bank slopes from 250 on the left to 238 on the right and covers the lower part of
    // the water, so it comes after the glitter.
    canvas.path(polygon([[canvas.left, 250], [canvas.right, 238], [canvas.right, canvas.bottom], [canvas.left, canvas.bottom]]), canvas.down(seen('#f3ecdf'), seen('#d6c9ba')))
  }
  else {
    canvas.band(shore, canvas.bottom, canvas.down(seen(art.season.grass), seen(art.season.leaf)))
    // The path widens from 68 at the building to 260 at the lower edge, which makes the lawn look
    // flat and deep.
    canvas.path(polygon([[-34, shore], [34, shore], [130, canvas.bottom], [-130, canvas.bottom]]), canvas.down(seen('#f3ecdf'), seen('#d6c9ba')))
  }
  const side = random.pick([-1, 1])
  drawTree(art, side * 206, 262, random.between(180, 240))
  if (random.chance(0.35))
    drawBranch(art, -side)
}
