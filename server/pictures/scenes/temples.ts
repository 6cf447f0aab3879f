/*
 * Paints landscape scenes around temples and pagodas onto the canvas carried by art. A scene goes
 * down back to front, from sky and distant hills to the buildings and trees nearest the viewer;
 * later shapes cover earlier ones, so the order of calls is part of the picture. drawHills hands
 * back a function from x to ground height, which drawTrees takes as its ground. A random side of
 * -1 or 1 multiplies x positions around the centre, x = 0, to swap left and right, and y grows
 * downwards.
 */
import type { Art } from '../art'
import type { PagodaLook } from '../buildings'
import { drawHall, drawPagoda, roofPath } from '../buildings'
import { at, box, n, polygon } from '../canvas'
import { darker } from '../colour'
import { lamp } from '../light'
import { drawBranch, drawTree, drawTrees } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'

export function temple(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 70, rise: 150, colour: '#6d94ab', distance: 0.6 })
  drawMist(art, 60, 90)
  const wood = drawHills(art, { y: 84, rise: 18, colour: art.season.leaf, distance: 0.34 })
  drawTrees(art, { kind: random.pick(['fir', 'round']), size: 70, count: 24, ground: wood, distance: 0.28 })
  drawHills(art, { y: 164, rise: 5, colour: '#dccdb6', distance: 0.05 })
  // One sign places the whole composition: with side = 1 the optional pagoda stands at 142 and the
  // big tree at -206.
  const side = random.pick([-1, 1])
  if (random.chance(0.5))
    drawPagoda(art, side * 142, 160, 220, { floors: 7 }, 0.14)
  drawHall(art, 0, 182, random.between(210, 246), { roof: random.pick(['#e2a23a', '#56707a', '#4f7a6a']), wall: '#b5453a' })
  canvas.path('M-26 232h52l-6 24h-40zM-32 222h64v10h-64zM-20 256h6v12h-6zM14 256h6v12h-6z', seen('#6c5a4a'))
  canvas.line('M-10 222v-14M0 222v-20M10 222v-12', seen('#e0663c'), 3)
  canvas.line('M-8 198q-14-20 0-38t-4-40M4 194q12-18 0-36t6-30', '#ffffff', 5, 0.4)
  drawTree(art, -side * 206, 260, 250)
  if (random.chance(0.5))
    drawBranch(art, side)
}

/** Steps that climb through the wood to a temple in the mist. */
export function mountainTemple(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 20, sunY: random.between(-190, -110) })
  drawPeaks(art, { y: 20, rise: 170, colour: '#6d94ab', distance: 0.6 })
  drawMist(art, 10, 110, 0.8)
  const wood = drawHills(art, { y: 24, rise: 14, colour: art.season.leaf, distance: 0.36 })
  drawTrees(art, { kind: 'fir', size: 70, count: 20, ground: wood, distance: 0.3 })
  drawHall(art, 0, 66, random.between(190, 220), { roof: random.pick(['#e2a23a', '#56707a', '#4f7a6a']), wall: '#b5453a', steps: false }, 0.06)
  const slope = canvas.down(seen(art.season.leaf, 0.16), seen(darker(art.season.leaf, 0.28)))
  // The banks reach in to 40 at the top and 110 at the bottom, just inside the path's 42 and 132,
  // so the path painted next hides the seam.
  for (const side of [-1, 1])
    canvas.path(`M${at(side * 40, 64)}Q${at(side * 130, 44)} ${at(side * 400, 20)}V${n(canvas.bottom)}H${n(side * 110)}z`, slope)
  canvas.path(polygon([[-42, 64], [42, 64], [132, canvas.bottom], [-132, canvas.bottom]]), canvas.down(seen('#f3eadb', 0.1), seen('#b9aca0')))
  let steps = ''
  for (let i = 0; i < 17; i++) {
    // The power 1.5 packs the treads together at the top and spreads them towards the viewer: i =
    // 8 lies about 35% of the way down. half follows the edges of the path, from 42 at y 64 to 42
    // + 90 = 132 at the bottom, so change the polygon and this sum together.
    const y = 66 + (canvas.bottom - 66) * (i / 16) ** 1.5
    const half = 42 + (y - 64) * 90 / (canvas.bottom - 64)
    steps += `M${at(-half, y)}H${n(half)}`
  }
  canvas.line(steps, seen('#8c7f78'), 2.4, 0.55)
  drawTrees(art, { kind: random.pick(['fir', 'round']), size: 92, count: 12, ground: x => 60 + Math.abs(x) * 0.5, distance: 0.08, gap: 84 })
  drawTrees(art, { kind: 'fir', size: 150, count: 8, ground: () => canvas.bottom + 10, colour: darker(art.season.leaf, 0.3), gap: 150 })
  canvas.line(`M-62 96v-26M62 96v-26M-84 160v-34M84 160v-34M-112 250v-44M112 250v-44`, seen('#d8cfc4'), 9)
  // A zero-length h0 stroke shows as a dot only with round or square line caps. The dots sit on
  // the tops of the posts, as in 96 - 26 = 70.
  canvas.line(`M-62 70h0M62 70h0M-84 126h0M84 126h0M-112 206h0M112 206h0`, art.light.night ? lamp : seen('#f0b860'), 17)
}

/** A white stupa behind the temple's red wall, and one great tree. */
export function templeWall(art: Art) {
  const { canvas, random, seen, light } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 120, sunX: side * random.between(60, 170) })
  drawHills(art, { y: 60, rise: 26, colour: '#7199b0', distance: 0.56 })
  drawTrees(art, { kind: 'round', size: 74, count: 13, ground: () => 110, distance: 0.36 })
  const x = -side * random.between(0, 40)
  const white = canvas.across(seen('#ffffff'), seen('#f0eee8'), seen('#b8bccb'))
  canvas.path(`M${at(x - 62, 130)}Q${at(x - 84, 10)} ${at(x - 26, 0)}H${n(x + 26)}Q${at(x + 84, 10)} ${at(x + 62, 130)}z${polygon([[x - 20, 0], [x - 8, -120], [x + 8, -120], [x + 20, 0]])}`, white)
  // The rings keep just within the tapering spire: at y -40 its half-width is 20 - 12 * 40 / 120 =
  // 16 and the ring's is 15.
  canvas.line(`M${at(x - 17, -18)}h34M${at(x - 15, -40)}h30M${at(x - 13, -62)}h26M${at(x - 11, -84)}h22`, seen('#c9ccd8'), 3)
  canvas.path(`M${at(x - 30, -120)}Q${at(x, -142)} ${at(x + 30, -120)}zM${at(x - 6, -134)}q6-34 12 0z`, seen('#e8b040'))
  // Painted after the stupa so that the wall covers the dome's base at y 130.
  canvas.band(96, 196, canvas.down(seen('#cf5540'), seen('#a33d36')))
  canvas.path(box(canvas.left, 86, canvas.width, 15), canvas.down(seen('#f0b850'), seen('#b9823c')))
  let tiles = ''
  for (let i = canvas.left + 6; i < canvas.right; i += 15)
    tiles += `M${at(i, 101)}h0`
  canvas.line(tiles, seen('#d9983c'), 9)
  canvas.path(`M${at(side * 104 - 44, 196)}v-70h88v70z`, seen('#7d2f30'))
  canvas.path(roofPath(side * 104, 128, 142, 44, 0.7), canvas.down(seen('#f0b850'), seen('#a8743a')))
  canvas.path(box(side * 104 - 27, 140, 54, 56), light.night ? lamp : seen('#4f2a30'))
  canvas.band(196, canvas.bottom, canvas.down(seen('#eadfcf'), seen('#bfae9f')))
  // Listing one gold twice gives it two chances in four; snow skips the pick and keeps the
  // season's leaf. The fallen leaves reuse the result and so match the tree.
  const leaf = art.season.snow ? art.season.leaf : random.pick(['#f2b632', '#f2b632', art.season.leaf, '#ffb3c4'])
  drawTree(art, -side * 206, 240, random.between(270, 320), leaf)
  canvas.line(Array.from({ length: 44 }, () => `M${at(-side * 190 + random.between(-150, 150), random.between(214, 290))}h0`).join(''), seen(leaf), 7)
}

export function pagoda(art: Art) {
  const { random } = art
  drawSky(art, { horizon: 60, sunX: random.pick([-1, 1]) * random.between(60, 110), sunY: random.between(-150, -60), sunSize: 54 })
  drawHills(art, { y: 50, rise: 30, colour: '#7199b0', distance: 0.6 })
  drawMist(art, 70, 80)
  const hill = drawHills(art, { y: 124, rise: 16, colour: art.season.leaf, distance: 0.24 })
  drawTrees(art, { kind: 'round', size: 56, count: 22, ground: hill, distance: 0.2 })
  drawPagoda(art, 0, 196, random.between(330, 370), random.pick<PagodaLook>([
    { floors: 7 },
    { floors: 9, wall: '#d9b98c', roof: '#8a6a52' },
    { floors: 6, wall: '#b5453a', roof: '#3c6a62' },
    { floors: 8, wall: '#ece3d2', roof: '#6b7480', taper: 0.4 },
  ]))
  // Comes after the pagoda so that the near ridge and its trees stand in front of it. The 30 added
  // to front(x) roots those trees below the ridge line.
  const front = drawHills(art, { y: 214, rise: 12, colour: art.season.leaf, distance: 0.05 })
  drawTrees(art, { kind: 'round', size: 96, count: 9, ground: x => front(x) + 30, gap: 60 })
  drawBranch(art, random.pick([-1, 1]))
}
