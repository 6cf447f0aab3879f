import type { Art } from '../art'
import { drawHall, drawPagoda, drawStoneBridge } from '../buildings'
import { at, n } from '../canvas'
import { darker } from '../colour'
import { drawBranch, drawPalm, drawTrees, drawWillow } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills } from '../terrain'
import { drawSail, drawSampan, drawWater } from '../water'

function sand({ canvas, random, seen }: Art, y: number) {
  const lean = random.pick([-1, 1])
  const edge = `M${at(canvas.left, y + lean * 26)}C${at(-120, y - 26)} ${at(60, y + 46)} ${at(canvas.right, y - lean * 26)}`
  canvas.line(edge, '#ffffff', 16, 0.75)
  canvas.path(`${edge}V${n(canvas.bottom)}H${n(canvas.left)}z`, canvas.down(seen('#ffe6b8'), seen('#f4c98c')))
}

export function beach(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  const sunX = -side * random.between(20, 130)
  drawSky(art, { horizon: 40, sunX, sunY: random.between(-70, 0) })
  if (random.chance(0.7))
    drawHills(art, { y: 30, rise: 26, foot: 42, colour: '#4f8f9c', distance: 0.5 })
  const glitter = drawWater(art, 40, { colour: '#19a3b8', sunX })
  glitter()
  drawSail(art, -side * random.between(40, 150), 74, random.between(0.45, 0.7))
  sand(art, 176)
  const parasol = random.pick(['#ff6f61', '#3a9bf0', '#ffb63d', '#f06292'])
  canvas.placed(-side * random.between(50, 110), 236, { scale: 0.95 }, () => {
    canvas.ellipse(10, 12, 74, 9, seen('#9a6a52'), 0.25)
    canvas.line('M0 8L-12-74', seen('#ffffff'), 5)
    canvas.path('M-76-44Q-62-104-14-100Q40-98 54-58z', seen(parasol))
    canvas.path('M-44-48Q-38-92-14-100Q8-86 18-56z', seen('#ffffff'))
    canvas.path('M22 8h46l20-22', 'none', { stroke: seen(parasol), width: 6 })
  })
  drawPalm(art, side * 236, 300, random.between(330, 390), -side * random.between(50, 96))
  drawPalm(art, side * 276, 290, random.between(220, 280), -side * random.between(16, 50))
}

export function island(art: Art) {
  const { random, canvas } = art
  const sunX = random.between(-150, 150)
  drawSky(art, { horizon: 50, sunX, sunY: random.between(-120, -20) })
  const glitter = drawWater(art, 50, { colour: '#1b94b4', sunX })
  canvas.path(`M-260 52Q-210 20-150 34T-60 52z`, art.seen('#4f8f9c', 0.55))
  const reef = random.between(-30, 30)
  canvas.ellipse(reef, 112, 240, 26, art.seen('#7fe0d4'), 0.55)
  canvas.ellipse(reef, 106, 190, 15, art.seen('#ffe6b8'))
  canvas.path(`M${at(reef - 150, 106)}Q${at(reef - 110, 30)} ${at(reef - 50, 20)}T${at(reef + 50, 44)}T${at(reef + 160, 106)}z`, canvas.down(art.seen('#5fb07a'), art.seen('#2d7d68')))
  drawTrees(art, { kind: 'round', size: 44, count: 26, ground: x => Math.abs(x - reef) < 120 ? 98 - 36 * Math.cos((x - reef) / 80) : 900, colour: '#3f9a6c' })
  drawPalm(art, reef - 70, 104, 120, -30)
  drawPalm(art, reef + 96, 106, 96, 26)
  glitter()
  drawSail(art, reef + random.pick([-1, 1]) * random.between(130, 170), 186, random.between(0.7, 1))
}

export function lake(art: Art) {
  const { canvas, random } = art
  const shore = 74
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: shore, sunX: -side * random.between(40, 170) })
  const motif = random.pick(['pagoda', 'pavilion', 'hills'])
  const reflect = canvas.mirrored(shore, () => {
    drawHills(art, { y: 10, rise: 52, foot: shore, colour: '#6d9fb4', distance: 0.6 })
    const ridge = drawHills(art, { y: 40, rise: 24, foot: shore, colour: '#3f8a7c', distance: 0.34 })
    if (motif === 'pagoda')
      drawPagoda(art, side * 70, ridge(side * 70) + 8, 128, { floors: 6 }, 0.14)
    drawTrees(art, { kind: 'round', size: 30, count: 34, ground: () => shore - 3, distance: 0.2 })
  })
  const glitter = drawWater(art, shore, { colour: '#3f97a8' })
  reflect(0.34)
  drawMist(art, shore + 2, 34, 0.6)
  glitter()
  if (motif === 'pavilion') {
    drawStoneBridge(art, side * 170, 136, 250, 24)
    drawHall(art, side * 34, 138, 84, { roof: '#4c6a74', wall: '#b14a3c', steps: true, tiers: 1 })
  }
  drawSampan(art, -side * random.between(20, 100), random.between(166, 200), random.between(0.8, 1.1), side === 1)
  if (random.chance(0.5))
    drawWillow(art, side as -1 | 1)
  else
    drawBranch(art, side as -1 | 1)
}

/** Reeds, still water and herons. */
export function wetland(art: Art) {
  const { canvas, random, seen } = art
  const shore = 60
  drawSky(art, { horizon: shore, birds: true })
  const reflect = canvas.mirrored(shore, () => {
    drawHills(art, { y: 24, rise: 20, foot: shore, colour: '#6f9fa4', distance: 0.55 })
    drawTrees(art, { kind: 'poplar', size: 58, count: 26, ground: () => shore, distance: 0.34 })
  })
  const glitter = drawWater(art, shore, { colour: '#5a9c96' })
  reflect(0.3)
  glitter()
  for (const [x = 0, scale = 0] of [[random.between(-60, -10), 1], [random.between(40, 90), 0.74]]) {
    canvas.placed(x, 176, { scale, flip: random.chance(0.4) }, () => {
      canvas.line('M-4 0V36M8-2V36', seen('#4a4450'), 2.5)
      canvas.path('M-46 8Q-20-22 12-18Q24-22 22-44Q20-62 32-64L52-58L36-54Q36-30 30-14Q18 8-8 6Q-26 6-46 8z', seen('#ffffff'))
      canvas.path('M-46 8Q-26-8-4-4Q-16 8-46 8z', seen('#8c9ab4'))
    })
  }
  const reeds = ['', '']
  const heads = ['', '']
  for (let i = 0; i < 44; i++) {
    const x = random.pick([-1, 1]) * (300 - 190 * random() ** 1.5)
    const height = random.between(90, 190)
    const lean = random.between(-16, 16)
    reeds[i % 2] += `M${at(x, 310)}q${at(0, -height * 0.6)} ${at(lean, -height)}`
    heads[i % 2] += `M${at(x + lean, 310 - height)}q${at(lean * 0.1, -10)} ${at(lean * 0.3, -24)}`
  }
  canvas.line(reeds[0] ?? '', seen(darker(art.season.leaf, 0.25)), 4)
  canvas.line(reeds[1] ?? '', seen(art.season.grass), 4)
  canvas.line(heads.join(''), seen('#e8c48a'), 9)
}
