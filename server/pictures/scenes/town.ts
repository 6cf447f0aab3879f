import type { Art } from '../art'
import type { PagodaLook, TownLook } from '../buildings'
import type { Point } from '../canvas'
import { drawCityGate, drawHall, drawHouses, drawLanterns, drawPagoda, drawStoneBridge, greyTown, timberTown, whiteTown } from '../buildings'
import { at, box, n, polygon } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBranch, drawTree, drawTrees, drawWillow } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'
import { drawSampan, drawWater } from '../water'

const lamp = '#ffd27a'

/** Looking down an old street: eaves and lanterns on both sides run towards a tower or the hills. */
export function street(art: Art) {
  const { canvas, random, seen, light } = art
  const look = random.pick<TownLook>([whiteTown, greyTown, timberTown, timberTown])
  const vanish = 70
  drawSky(art, { horizon: vanish, clouds: 2, sunX: random.between(-60, 60) })
  drawHills(art, { y: 30, rise: 26, colour: '#6f97ac', distance: 0.5 })
  if (random.chance(0.6))
    drawPagoda(art, random.between(-14, 14), 92, random.between(110, 150), { floors: 5 }, 0.25)
  canvas.path(polygon([[-30, 88], [30, 88], [canvas.right, canvas.bottom], [canvas.left, canvas.bottom]]), canvas.down(seen(lighter('#bcae9e', 0.3), 0.2), seen('#a08f84')))
  let slabs = ''
  for (let i = 0; i < 8; i++) {
    const depth = (i / 7) ** 1.7
    const y = 94 + 190 * depth
    slabs += `M${at(-30 - 250 * depth, y)}H${n(30 + 250 * depth)}`
  }
  canvas.line(`${slabs}M-10 90L-90 ${n(canvas.bottom)}M10 90L90 ${n(canvas.bottom)}`, seen('#6f6060'), 2, 0.3)

  // Houses from the far end to the near one; a point's distance from the middle scales with its nearness.
  const near = [0.13, 0.2, 0.31, 0.48, 0.74, 1.16]
  for (let i = 0; i < near.length - 1; i++) {
    const distance = 0.36 * (1 - i / 4)
    for (const side of [-1, 1]) {
      const [back = 0, front = 0] = [near[i], near[i + 1]]
      const tall = random.between(200, 270)
      const p = (scale: number, height: number, out = 0): Point => [side * (230 + out) * scale, vanish + (170 - height) * scale]
      canvas.path(polygon([p(back, 0), p(back, tall), p(front, tall), p(front, 0)]), canvas.down(seen(look.wall, distance), seen(darker(look.wall, 0.24), distance)))
      const mid = back + (front - back) * 0.45
      const late = back + (front - back) * 0.85
      const early = back + (front - back) * 0.12
      canvas.path(polygon([p(early, 0), p(early, 96), p(late, 96), p(late, 0)]), light.night ? canvas.down('#ffe2a0', '#f7a04c') : seen('#6b4238', distance))
      canvas.path(polygon([p(early, 126), p(early, 178), p(mid, 178), p(mid, 126)]) + polygon([p(mid + 0.02, 126), p(mid + 0.02, 178), p(late, 178), p(late, 126)]), light.night ? lamp : seen('#7a5142', distance))
      canvas.path(polygon([p(back, 104, -34), p(back, 124), p(front, 124), p(front, 104, -40)]), seen(look.roof, distance))
      const upturn = front * 1.03
      canvas.path(polygon([p(back, tall - 10, -52), p(back, tall + 44, 40), p(front, tall + 44, 40), p(upturn, tall + 2, -62), p(front, tall - 12, -52)]), canvas.down(seen(lighter(look.roof, 0.2), distance), seen(darker(look.roof, 0.18), distance)))
    }
  }
  drawLanterns(art, -78, 78, 22, 7, 13)
  drawLanterns(art, -150, 150, -52, 14, 25)
}

/** A water town: white walls and black roofs along a canal, with an arched bridge. */
export function canal(art: Art) {
  const { canvas, random, seen } = art
  const shore = 92
  drawSky(art, { horizon: shore })
  const reflect = canvas.mirrored(shore, () => {
    drawHouses(art, shore - 10, 62, whiteTown, { distance: 0.4 })
    drawTrees(art, { kind: 'round', size: 56, count: 9, ground: () => shore, distance: 0.24, gap: 60 })
    drawHouses(art, shore, 104, whiteTown, { to: -96, distance: 0.08 })
    drawHouses(art, shore, 104, whiteTown, { from: 96, distance: 0.08 })
    drawStoneBridge(art, 0, shore, 236, 46)
  })
  const glitter = drawWater(art, shore, { colour: '#4f9a97' })
  reflect(0.36)
  glitter()
  canvas.band(shore - 2, shore + 5, seen('#a39a92'))
  drawSampan(art, random.between(-70, 70), random.between(170, 200), random.between(0.95, 1.2), random.chance(0.5))
  if (random.chance(0.5))
    drawWillow(art, random.pick([-1, 1]))
  else
    drawBranch(art, random.pick([-1, 1]), '#ffb9cb')
  if (art.light.night || random.chance(0.4))
    drawLanterns(art, -280, -120, 30, 6, 15)
}

/** A white village before the hills, mirrored in its pond. */
export function village(art: Art) {
  const { canvas, random } = art
  const shore = 108
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 60, rise: 150, colour: '#6f97b0', distance: 0.6 })
  drawMist(art, 50, 90)
  const reflect = canvas.mirrored(shore, () => {
    const hill = drawHills(art, { y: 30, rise: 22, foot: shore, colour: art.season.leaf, distance: 0.4 })
    drawTrees(art, { kind: 'round', size: 40, count: 26, ground: hill, distance: 0.34 })
    drawHouses(art, shore - 36, 52, whiteTown, { distance: 0.3 })
    drawHouses(art, shore - 16, 68, whiteTown, { distance: 0.16 })
    drawHouses(art, shore, 84, whiteTown, { distance: 0.02 })
  })
  const glitter = drawWater(art, shore, { colour: '#5a9fa4' })
  reflect(0.4)
  glitter()
  const bank = drawHills(art, { y: 270, rise: 10, colour: art.season.grass })
  drawTree(art, random.pick([-1, 1]) * 210, bank(200) + 10, 190)
}

/** A walled old town under snow mountains or hills. */
export function highTown(art: Art) {
  const { random } = art
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 70, rise: 240, colour: '#6384b4', distance: 0.3 }, { snow: 0.42, count: 3 })
  drawMist(art, 66, 90)
  const hill = drawHills(art, { y: 76, rise: 12, colour: art.season.leaf, distance: 0.3 })
  drawTrees(art, { kind: 'round', size: 34, count: 22, ground: hill, distance: 0.26 })
  drawPagoda(art, random.between(-60, 60), 150, 120, { floors: 4, wall: '#a5553f', taper: 0.36 }, 0.12)
  drawHouses(art, 150, 58, greyTown, { distance: 0.24 })
  drawHouses(art, 204, 84, timberTown, { distance: 0.1 })
  drawHouses(art, 300, 128, greyTown)
  drawBranch(art, random.pick([-1, 1]), '#ffb9cb')
}

export function temple(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 70, rise: 150, colour: '#6d94ab', distance: 0.6 })
  drawMist(art, 60, 90)
  const wood = drawHills(art, { y: 84, rise: 18, colour: art.season.leaf, distance: 0.34 })
  drawTrees(art, { kind: random.pick(['fir', 'round']), size: 70, count: 24, ground: wood, distance: 0.28 })
  drawHills(art, { y: 164, rise: 5, colour: '#dccdb6', distance: 0.05 })
  const side = random.pick([-1, 1])
  if (random.chance(0.5))
    drawPagoda(art, side * 142, 160, 220, { floors: 7 }, 0.14)
  drawHall(art, 0, 182, random.between(210, 246), { roof: random.pick(['#e2a23a', '#56707a', '#4f7a6a']), wall: '#b5453a' })
  canvas.path('M-26 232h52l-6 24h-40zM-32 222h64v10h-64zM-20 256h6v12h-6zM14 256h6v12h-6z', seen('#6c5a4a'))
  canvas.line('M-10 222v-14M0 222v-20M10 222v-12', seen('#e0663c'), 3)
  canvas.line('M-8 198q-14-20 0-38t-4-40M4 194q12-18 0-36t6-30', '#ffffff', 5, 0.4)
  drawTree(art, -side * 206, 260, 250)
  if (random.chance(0.5))
    drawBranch(art, side as -1 | 1)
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
  const front = drawHills(art, { y: 214, rise: 12, colour: art.season.leaf, distance: 0.05 })
  drawTrees(art, { kind: 'round', size: 96, count: 9, ground: x => front(x) + 30, gap: 60 })
  drawBranch(art, random.pick([-1, 1]))
}

export function palace(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 90 })
  drawTrees(art, { kind: 'round', size: 60, count: 20, ground: () => 100, distance: 0.45 })
  for (const side of [-1, 1]) {
    drawHall(art, side * 226, 122, 150, { tiers: 1 }, 0.2)
    canvas.path(box(side > 0 ? 250 : canvas.left, 90, canvas.right - 250, 40), seen('#b5453a', 0.2))
  }
  canvas.path(polygon([[canvas.left, 124], [canvas.right, 124], [canvas.right, canvas.bottom], [canvas.left, canvas.bottom]]), canvas.down(seen('#e9dcc6', 0.2), seen('#c6b3a2')))
  drawHall(art, 0, 168, random.between(280, 310))
  let slabs = ''
  for (let i = 0; i < 6; i++)
    slabs += `M${at(canvas.left, 186 + 18 * i ** 1.25)}H${n(canvas.right)}`
  for (let x = -5; x <= 5; x++)
    slabs += `M${at(x * 30, 176)}L${at(x * 96, canvas.bottom)}`
  canvas.line(slabs, seen('#8c7a74'), 1.6, 0.25)
  if (random.chance(0.55))
    drawBranch(art, random.pick([-1, 1]), art.season.leaf)
}

export function gate(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 100 })
  drawTrees(art, { kind: 'round', size: 50, count: 22, ground: () => 90, distance: 0.5 })
  drawCityGate(art, 176, 108)
  canvas.band(176, canvas.bottom, canvas.down(seen('#e2d3bc', 0.1), seen('#b9a595')))
  canvas.path(polygon([[-34, 176], [34, 176], [120, canvas.bottom], [-120, canvas.bottom]]), seen('#f1e6d2'), { opacity: 0.6 })
  const side = random.pick([-1, 1])
  drawTree(art, side * 216, 250, 180)
  drawTree(art, -side * 250, 230, 120)
  if (random.chance(0.5))
    drawLanterns(art, -130, 130, 74, 4, 18)
}

/** The long wall climbing from ridge to ridge. */
export function greatWall(art: Art) {
  const { canvas, random, seen } = art
  const flip = random.chance(0.5) ? -1 : 1
  drawSky(art, { horizon: 30 })
  drawPeaks(art, { y: 40, rise: 150, colour: '#7f9cbc', distance: 0.66 })
  drawMist(art, 30, 100)
  drawHills(art, { y: 30, rise: 46, colour: art.season.leaf, distance: 0.5 })
  drawHills(art, { y: 110, rise: 50, colour: art.season.leaf, distance: 0.3 })
  const spine: [number, number, number][] = [[-300, -22, 5], [-220, -8, 7], [-150, -34, 9], [-70, 6, 12], [10, 20, 16], [80, 62, 22], [40, 120, 32], [-60, 170, 46], [-120, 240, 66], [-90, 320, 90]]
  const line = spine.map(([x, y, w]): [number, number, number] => [x * flip, y, w])
  const hill = canvas.down(seen(art.season.leaf, 0.3), seen(darker(art.season.leaf, 0.2)))
  canvas.path(`M${at(canvas.left, 120)}Q${at(-60 * flip, 20)} ${at(90 * flip, 60)}T${at(canvas.right, 130)}V${n(canvas.bottom)}H${n(canvas.left)}z`, hill)
  const sideOf = (offset: number) => line.map(([x, y, w]): Point => [x, y + w * offset])
  for (let i = 0; i < line.length - 1; i++) {
    const distance = 0.45 * (1 - i / 8)
    const [[x, y, w] = [0, 0, 0], [X, Y, W] = [0, 0, 0]] = [line[i], line[i + 1]]
    canvas.path(polygon([[x, y - w * 0.7], [X, Y - W * 0.7], [X, Y + W * 0.5], [x, y + w * 0.5]]), seen('#a98f7c', distance))
    canvas.path(polygon([[x, y - w * 0.7], [X, Y - W * 0.7], [X, Y - W * 0.3], [x, y - w * 0.3]]), seen('#ecdcc0', distance))
  }
  canvas.line(`M${sideOf(-0.75).map(([x, y]) => at(x, y)).join('L')}`, seen('#e0ccae', 0.1), 3)
  for (const [x, y, w] of [line[2], line[4], line[6]].filter(spot => !!spot)) {
    const size = w * 1.9
    const distance = w > 25 ? 0 : 0.25
    let teeth = ''
    for (let i = 0; i < 4; i++)
      teeth += box(x - size * 0.6 + i * size * 0.34, y - size * 1.42, size * 0.2, size * 0.2)
    canvas.path(teeth + box(x - size * 0.6, y - size * 1.25, size * 1.2, size * 1.5), canvas.across(seen('#e0ccae', distance), seen('#a98b76', distance)))
    canvas.path(box(x - size * 0.36, y - size * 0.9, size * 0.2, size * 0.34) + box(x + size * 0.14, y - size * 0.9, size * 0.2, size * 0.34), seen('#5d4644', distance))
  }
  drawTrees(art, { kind: 'round', size: 60, count: 12, ground: () => 306, gap: 140 })
}

export function garden(art: Art) {
  const { canvas, random, seen } = art
  const shore = 120
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 70 })
  drawTrees(art, { kind: 'round', size: 80, count: 16, ground: () => 90, distance: 0.4 })
  const reflect = canvas.mirrored(shore, () => {
    canvas.band(54, shore, seen('#fbf6ec', 0.1))
    canvas.band(48, 58, seen('#4a5563', 0.1))
    canvas.path(`M${at(-side * 150 - 42, 88)}a42 42 0 1 0 84 0a42 42 0 1 0-84 0`, seen(art.season.leaf, 0.3))
    drawTree(art, -side * 60, shore, 110, '#5f9a68')
    drawHall(art, side * 96, shore, 128, { roof: '#4a5866', wall: '#9c5a42', tiers: 1 })
  })
  const glitter = drawWater(art, shore, { colour: '#6aa596' })
  reflect(0.34)
  glitter()
  let pads = ''
  for (let i = 0; i < 13; i++) {
    const [x, r] = [random.between(-280, 280), random.between(12, 26)]
    pads += `M${at(x, random.between(190, 286))}l${at(r, -r * 0.2)}a${n(r)} ${n(r * 0.36)} 0 1 1 ${at(-r * 0.5, -r * 0.16)}z`
  }
  canvas.path(pads, canvas.down(seen('#6fb37c'), seen('#3f8a68')))
  for (let i = 0; i < 4; i++) {
    canvas.placed(random.between(-220, 220), random.between(190, 270), { scale: random.between(0.8, 1.3) }, () => {
      canvas.path('M0 0Q-22-6-20-20Q-8-18 0 0Q-12-18 0-30Q12-18 0 0Q8-18 20-20Q22-6 0 0z', seen('#ff9db8'))
    })
  }
  canvas.path(`M${at(side * -300, 300)}q${at(side * 20, -70)} ${at(side * 54, -66)}t${at(side * 40, 20)}t${at(side * 50, 46)}z`, canvas.down(seen('#a8adb4'), seen('#6d7482')))
  drawWillow(art, -side as -1 | 1)
}

/** A many-storeyed fortress monastery on its hill, in the high mountains. */
export function fortress(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 60, clouds: 3 })
  drawPeaks(art, { y: 90, rise: 220, colour: '#6f8fbe', distance: 0.45 }, { snow: 0.4, count: 4 })
  drawMist(art, 90, 80)
  canvas.path(`M${at(canvas.left, 170)}Q-180 90-110 70H120Q190 100 ${at(canvas.right, 176)}V${n(canvas.bottom)}H${n(canvas.left)}z`, canvas.down(seen('#c9a67c', 0.2), seen('#8f7a5c')))
  const white = canvas.down(seen('#ffffff'), seen('#e4dccf'))
  const red = canvas.down(seen('#a5483a'), seen('#7f3530'))
  canvas.path(`${polygon([[-190, 150], [-176, 30], [-96, 30], [-92, 150]])}${polygon([[92, 150], [96, 16], [184, 16], [200, 150]])}${polygon([[-130, 176], [-116, -10], [116, -10], [130, 176]])}`, white)
  canvas.path(polygon([[-66, 90], [-60, -74], [60, -74], [66, 90]]), red)
  let windows = ''
  for (let row = 0; row < 6; row++) {
    for (let i = -4; i <= 4; i++)
      windows += (Math.abs(i) > 1 || row > 3) ? box(i * 25 - 4, 8 + row * 25, 8, 12) : box(i * 30 - 4, -56 + row * 25, 8, 12)
  }
  for (let i = 0; i < 8; i++)
    windows += box(i % 2 ? -160 : -130, 50 + Math.floor(i / 2) * 24, 7, 11) + box(i % 2 ? 118 : 150, 36 + Math.floor(i / 2) * 26, 7, 11)
  canvas.path(windows, light.night ? lamp : seen('#4b3038'))
  canvas.path(`${box(-122, -18, 244, 9)}${box(-64, -82, 128, 10)}${box(-180, 24, 86, 8)}${box(94, 10, 92, 8)}`, seen('#7f3530'))
  canvas.path('M-40-82l10-16h24l10 16zM8-82l8-14h20l8 14z', seen('#e8b040'))
  canvas.line(`M-130 200L-40 176L60 206L-60 236L90 262`, seen('#fbf3e4'), 8, 0.9)
  const lines = [[-300, -150, -130, -18], [300, -160, 130, -18]]
  for (const [x = 0, y = 0, X = 0, Y = 0] of lines) {
    const flags = ['', '', '']
    for (let i = 1; i < 13; i++) {
      const t = i / 13
      flags[i % 3] += `M${at(x + (X - x) * t, y + (Y - y) * t + 120 * t * (1 - t))}h9v12h-9z`
    }
    canvas.path(flags[0] ?? '', '#3a7bd8')
    canvas.path(flags[1] ?? '', '#f7c53d')
    canvas.path(flags[2] ?? '', '#e4533f')
  }
  drawTrees(art, { kind: 'poplar', size: random.between(70, 96), count: 13, ground: () => 306 })
}

/** Cave temples in a cliff. */
export function grotto(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 0, clouds: 1, sunX: random.pick([-1, 1]) * 200, sunY: -190 })
  const rock = random.pick(['#d9a56c', '#c98f6a', '#b8a58c'])
  canvas.path(`M${at(canvas.left, -70)}L-220-110L-150-96L-90-140L10-126L90-150L170-112L230-124L${at(canvas.right, -80)}V210H${n(canvas.left)}z`, canvas.down(seen(lighter(rock, 0.22), 0.15), seen(darker(rock, 0.14))))
  canvas.line(`M${at(canvas.left, -20)}Q-100-50 40-24T${at(canvas.right, -30)}M${at(canvas.left, 56)}Q-60 30 90 56T${at(canvas.right, 44)}M${at(canvas.left, 132)}Q-100 110 60 134T${at(canvas.right, 124)}`, seen(darker(rock, 0.35)), 5, 0.3)
  const caves = { dark: '', glow: '' }
  for (const [row = 0, y = 0] of [[0, -40], [1, 38], [2, 114]]) {
    for (let x = -270 + row * 22; x < 290; x += 62) {
      if (Math.abs(x) > 84 || row === 0) {
        const [w, h] = [random.between(24, 38), random.between(34, 46)]
        caves.dark += `M${at(x - w / 2, y)}v${n(-h * 0.5)}a${n(w / 2)} ${n(h * 0.5)} 0 0 1 ${n(w)} 0v${n(h * 0.5)}z`
        caves.glow += random.chance(0.5) ? `M${at(x, y - 8)}h0` : ''
      }
    }
  }
  canvas.path(caves.dark, canvas.down(seen('#4d3036'), seen('#7f5346')))
  canvas.line(caves.glow, '#ffc772', 9, 0.9)
  canvas.path('M-74 190V20A74 82 0 0 1 74 20V190z', canvas.down(seen('#53343a'), seen('#8a5c48')))
  const stone = canvas.across(seen('#f3d7a8'), seen('#d3a273'), seen('#96695a'))
  canvas.path('M-58 190Q-62 140-34 116Q-46 92-22 80H22Q46 92 34 116Q62 140 58 190z', stone)
  canvas.path('M-22 50Q-24 12 0 10T22 50Q20 82 0 84T-22 50zM-11 14Q-10-6 0-6T11 14z', stone)
  canvas.line('M-13 44q5 4 9 0M4 44q5 4 9 0M-6 64q6 4 12 0M-26 130Q0 150 26 130M-34 150Q0 176 34 150', seen('#6d4640'), 2.4, 0.75)
  canvas.band(188, canvas.bottom, canvas.down(seen('#ecd0a0'), seen('#cfa77a')))
  drawTrees(art, { kind: 'poplar', size: 104, count: 9, ground: () => 262, colour: light.night ? art.season.leaf : '#d8b04a', gap: 110 })
}

export function nightMarket(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 60, clouds: 0, sunX: random.pick([-1, 1]) * 180, sunY: -200, sunSize: 24 })
  drawHouses(art, 110, 96, random.pick([greyTown, timberTown]), { distance: 0.3 })
  canvas.band(108, canvas.bottom, canvas.down('#f7a95c', seen('#a05a58'), seen('#5d4468')))
  drawLanterns(art, canvas.left, canvas.right, -110, 22, 30)
  drawLanterns(art, canvas.left, canvas.right, -46, 14, 21)
  const cloths = ['#ff6b57', '#ffb43d', '#38b2a3', '#4c7cf0', '#f0679a'] as const
  for (const [row = 0, size = 0, y = 0] of [[0, 0.62, 140], [1, 1, 212]]) {
    for (let i = 0; i < (row ? 3 : 5); i++) {
      const x = row ? (i - 1) * 206 + random.between(-8, 8) : (i - 2) * 132
      const cloth = random.pick(cloths)
      canvas.placed(x, y, { scale: size }, () => {
        canvas.path('M-74-78H74V0H-74z', canvas.down('#ffe6a6', '#ffb765'))
        canvas.path('M-84-76L-70-112H70L84-76z', seen(cloth, 0.05))
        canvas.path('M-56-76L-47-112H-23L-28-76zM0-76V-112H24L28-76zM56-76L47-112H70L84-76z', '#fff4dc', { opacity: 0.85 })
        canvas.path('M-80-30H80V14H-80z', canvas.down(seen('#b06a48'), seen('#7a4844')))
        canvas.line('M-52-38h0M-24-38h0M4-38h0M32-38h0', '#ff8a4a', 15)
        canvas.path('M36-30v-22q0-12 10-12t10 12v22zM36-70a10 10 0 1 1 20 0z', seen('#3a4a78'))
      })
    }
  }
  const crowd = ['', '']
  for (let i = 0; i < 11; i++) {
    const x = -280 + i * 56 + random.between(-14, 14)
    const s = random.between(0.85, 1.15)
    crowd[i % 2] += `M${at(x - 26 * s, 310)}q0${n(-50 * s)} ${at(26 * s, -52 * s)}t${at(26 * s, 52 * s)}zM${at(x - 13 * s, 310 - 66 * s)}a${n(13 * s)} ${n(14 * s)} 0 1 0 ${n(26 * s)} 0a${n(13 * s)} ${n(14 * s)} 0 1 0 ${n(-26 * s)} 0`
  }
  canvas.path(crowd[0] ?? '', seen('#4a3a6c'))
  canvas.path(crowd[1] ?? '', seen('#6a3f5e'))
}
