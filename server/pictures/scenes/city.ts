import type { Art } from '../art'
import type { Landmark } from '../city'
import { drawHall } from '../buildings'
import { at, box, dot, n, polygon } from '../canvas'
import { drawBlocks, drawLandmark, drawPlane, drawWheel } from '../city'
import { darker, lighter } from '../colour'
import { drawBranch, drawGrass, drawTree, drawTrees } from '../plants'
import { drawCloud, drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'
import { drawSail, drawWater } from '../water'

const lamp = '#ffd27a'

export function skyline(art: Art, landmark?: Landmark) {
  const { canvas, random } = art
  const shore = 120
  drawSky(art, { horizon: shore, sunY: random.between(-120, 20) })
  const tower = landmark ?? random.pick<Landmark>(['twist', 'spire', 'needle', 'goblet', 'sail'])
  const reflect = canvas.mirrored(shore, () => {
    drawBlocks(art, { y: shore, height: 210, distance: 0.66, width: 38 })
    drawBlocks(art, { y: shore, height: 170, distance: 0.38, gap: 70 })
    drawLandmark(art, tower, shore, 0.86)
    drawBlocks(art, { y: shore, height: 96, distance: 0.12, width: 52, gap: 60 })
    drawTrees(art, { kind: 'round', size: 22, count: 46, ground: () => shore - 2, colour: '#3a7f72', distance: 0.1 })
  })
  const glitter = drawWater(art, shore, { colour: '#3a86b0' })
  reflect(0.36)
  glitter()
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
  const hill = drawHills(art, { y: 196, rise: 18, colour: art.season.leaf, distance: 0.04 })
  drawTrees(art, { kind: 'round', size: 66, count: 18, ground: hill })
  const side = random.pick([-1, 1])
  canvas.path(polygon([[side * 300, 214], [side * 20, 236], [side * 20, 246], [side * 300, 226]]), seen('#e7d9c4'))
  let rail = ''
  for (let i = 0; i < 9; i++)
    rail += `M${at(side * (24 + i * 34), 236 - i * 2.6)}v-34`
  canvas.line(`${rail}M${at(side * 20, 202)}L${at(side * 310, 180)}`, seen('#fff6e6'), 4)
  drawGrass(art, 300, 40)
}

export function themePark(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 120 })
  drawHills(art, { y: 100, rise: 14, colour: '#7fa9bc', distance: 0.5 })
  const castle = canvas.down(seen('#fff4fb'), seen('#e3c4ea'))
  canvas.placed(side * 118, 184, { scale: 1.05 }, () => {
    canvas.path(`${box(-62, -86, 124, 86)}${box(-70, -130, 28, 130)}${box(42, -130, 28, 130)}${box(-18, -168, 36, 168)}`, castle)
    canvas.path('M-76-130L-56-186L-36-130zM36-130L56-186L76-130zM-26-168L0-236L26-168z', canvas.down(seen('#6c8cf5'), seen('#4257b8')))
    canvas.path('M-15 0v-30a15 15 0 0 1 30 0V0zM-6-130a6 9 0 0 1 12 0v14h-12zM-60-104a4 7 0 0 1 8 0v10h-8zM52-104a4 7 0 0 1 8 0v10h-8z', art.light.night ? lamp : seen('#7a5a8f'))
    canvas.path('M0-236v-18l18 6l-18 7M-56-186v-14l14 5l-14 6M56-186v-14l14 5l-14 6', '#ff7a6b')
  })
  drawWheel(art, -side * 84, 40, random.between(112, 130))
  drawTrees(art, { kind: 'round', size: 52, count: 19, ground: () => 196 })
  canvas.band(192, canvas.bottom, canvas.down(seen('#ffe9c8'), seen('#f3c8a4')))
  const balloons = ['#ff7a6b', '#ffc94d', '#5bb8f5', '#c48bf0', '#58cfa5'] as const
  for (let i = 0; i < 5; i++) {
    const [x, y] = [random.between(-250, 250), random.between(-230, -90)]
    canvas.line(`M${at(x, y + 20)}q-5 14 0 30`, '#ffffff', 1.5, 0.7)
    canvas.ellipse(x, y, 14, 18, balloons[i] ?? balloons[0], 0.95)
  }
  for (const x of [-170, -20, 140]) {
    canvas.placed(x + random.between(-14, 14), 258, { scale: 0.9 }, () => {
      canvas.path('M-52 0V-46H52V0z', seen('#fff8ee'))
      canvas.path('M-60-42Q-30-58 0-92Q30-58 60-42z', seen(random.pick(balloons)))
      canvas.path('M-22-42Q-12-62 0-92Q12-62 22-42z', '#ffffff', { opacity: 0.7 })
    })
  }
}

export function station(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 110 })
  drawBlocks(art, { y: 120, height: 130, distance: 0.6, width: 36 })
  const glass = light.night ? canvas.down('#ffe9b8', '#f4b16c') : canvas.down(seen('#d6ecf6'), seen('#8dbbd4'))
  const style = random.whole(0, 2)
  if (style === 0) {
    canvas.path('M-250 140V40Q0-90 250 40V140z', glass)
    canvas.path('M-280 46Q0-116 280 46L250 46Q0-74-250 46z', seen('#f5f7fb'))
  }
  else if (style === 1) {
    canvas.path(`${box(-240, 30, 480, 110)}${box(-70, -50, 140, 190)}`, canvas.down(seen('#f6ead6'), seen('#d9c3a6')))
    canvas.path('M-84-48L0-96L84-48zM-250 32H-70V18H-244zM250 32H70V18H244z', seen('#6d86a4'))
    canvas.path('M-44 140V50a44 44 0 0 1 88 0v90z', glass)
  }
  else {
    canvas.path(polygon([[-250, 140], [-230, 20], [230, 20], [250, 140]]), glass)
    canvas.path('M-290 26L-200-24Q0-60 200-24L290 26z', canvas.down(seen('#f3f6fb'), seen('#b4c4da')))
  }
  let frames = ''
  for (let x = -220; x <= 220; x += 40)
    frames += Math.abs(x) > (style === 1 ? 80 : 0) ? `M${at(x, 44)}V138` : ''
  canvas.line(frames, seen('#ffffff'), 4, 0.75)
  canvas.circle(0, style === 1 ? -20 : -6, 23, '#ffffff')
  canvas.line(style === 1 ? 'M0-20V-34M0-20h10' : 'M0-6V-20M0-6h10', '#33507c', 3.5)
  canvas.band(138, canvas.bottom, canvas.down(seen('#cfd6de'), seen('#8e9bb0')))
  canvas.line(`M${at(canvas.left, 246)}H${n(canvas.right)}M${at(canvas.left, 262)}H${n(canvas.right)}`, seen('#5b6780'), 4)
  const stripe = random.pick(['#3a7bfd', '#e4533f', '#2fa58c', '#f2a33c'])
  canvas.placed(random.between(-20, 20), 240, { flip: random.chance(0.5), scale: 1.05 }, () => {
    canvas.path(`M-400-64H96Q176-62 216-14Q222 2 200 4H-400z`, canvas.down('#ffffff', seen('#dfe6f0')))
    canvas.path('M-400-18H212Q222 2 200 4H-400z', seen(stripe))
    canvas.path('M112-54Q160-46 186-26H128Q112-28 112-54z', seen('#26395c'))
    let windows = ''
    for (let x = -370; x < 90; x += 40)
      windows += box(x, -50, 28, 20)
    canvas.path(windows, light.night ? lamp : seen('#33507c'))
  })
}

export function airport(art: Art) {
  const { canvas, random, seen, light } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 130, clouds: 0, sunX: -side * random.between(60, 160), sunY: random.between(-20, 60), sunSize: 46 })
  for (const [x = 0, y = 0, scale = 0] of [[-150, -150, 1.2], [170, -60, 1.5], [-210, 10, 0.9]])
    drawCloud(art, x * side + random.between(-30, 30), y, scale)
  drawHills(art, { y: 116, rise: 18, colour: '#6f93b4', distance: 0.5 })
  const glass = light.night ? canvas.down('#ffe9b8', '#f0a868') : canvas.down(seen('#cfe6f4'), seen('#7fa9c6'))
  canvas.path('M-300 170V128Q-170 84-40 118T210 112T320 126V170z', glass)
  canvas.path('M-310 132Q-170 74-40 110T210 104T330 122V112Q240 92 130 92T-60 96T-310 112z', seen('#ffffff'))
  canvas.path(`${polygon([[side * 190 - 11, 170], [side * 190 - 7, 36], [side * 190 + 7, 36], [side * 190 + 11, 170]])}`, seen('#e4eaf2'))
  canvas.path(polygon([[side * 190 - 30, 6], [side * 190 + 30, 6], [side * 190 + 20, 38], [side * 190 - 20, 38]]), light.night ? lamp : seen('#3f6a96'))
  canvas.path(box(side * 190 - 32, -2, 64, 9), seen('#ffffff'))
  canvas.band(168, canvas.bottom, canvas.down(seen(art.season.grass, 0.1), seen(art.season.leaf)))
  canvas.path(polygon([[-60, 176], [0, 176], [190, canvas.bottom], [-230, canvas.bottom]]), canvas.down(seen('#9aa6b8'), seen('#65718a')))
  canvas.line('M-29 184L-28 196M-27 208L-25 226M-24 240L-21 268', '#ffffff', 6, 0.85)
  drawPlane(art, -side * random.between(0, 30), random.between(-60, -20), random.between(1.15, 1.4), -side * random.between(8, 15) * (side === 1 ? 1 : 1))
}

export function museum(art: Art) {
  const { canvas, random, seen, light } = art
  const shore = 158
  drawSky(art, { horizon: shore })
  drawTrees(art, { kind: 'round', size: 76, count: 18, ground: () => 120, distance: 0.46 })
  const style = random.whole(0, 2)
  const wall = random.pick(['#f4eee2', '#e6c9a2', '#d98c6a', '#dfe6ee'])
  const reflect = canvas.mirrored(shore, () => {
    if (style === 0) {
      canvas.path(polygon([[-226, shore], [-226, 30], [-60, 6], [-60, shore]]), canvas.down(seen(wall), seen(darker(wall, 0.14))))
      canvas.path(polygon([[-80, shore], [-80, -40], [130, -78], [130, shore]]), canvas.down(seen(lighter(wall, 0.3)), seen(wall)))
      canvas.path(polygon([[130, shore], [130, -78], [226, -30], [226, shore]]), seen(darker(wall, 0.3)))
      canvas.path(`${polygon([[-50, shore], [-50, 70], [96, 60], [96, shore]])}${box(-206, 70, 12, 60)}${box(-176, 66, 12, 64)}${box(-146, 62, 12, 68)}${box(-116, 58, 12, 72)}`, light.night ? canvas.down('#ffe9b8', '#f4b16c') : seen('#5f86a6'))
    }
    else if (style === 1) {
      canvas.path(`${box(-230, 134, 460, 24)}${box(-210, 118, 420, 18)}`, seen('#e8e0d4'))
      canvas.path(box(-190, 16, 380, 104), light.night ? canvas.down('#ffe2a4', '#ef9f5e') : seen(darker(wall, 0.4)))
      let columns = ''
      for (let i = 0; i < 9; i++)
        columns += box(-194 + i * 46, 14, 20, 106)
      canvas.path(columns, canvas.down(seen('#ffffff'), seen(wall)))
      canvas.path('M-214 16V-8H214V16zM-200-8L0-74L200-8z', canvas.down(seen('#ffffff'), seen(wall)))
      canvas.path('M-132-14L0-58L132-14z', seen(darker(wall, 0.2)))
    }
    else {
      canvas.path(polygon([[-150, shore], [-120, 60], [120, 60], [150, shore]]), canvas.down(seen(wall), seen(darker(wall, 0.22))))
      canvas.path(polygon([[-180, 64], [-214, 10], [214, 10], [180, 64]]), canvas.down(seen(lighter(wall, 0.2)), seen(darker(wall, 0.1))))
      canvas.path(polygon([[-200, 4], [-236, -52], [236, -52], [200, 4]]), canvas.down(seen(lighter(wall, 0.36)), seen(wall)))
      canvas.path(`M-36 ${shore}V96H36V${shore}z`, light.night ? lamp : seen('#4f6f8f'))
      canvas.line('M-206-24H206M-196 36H196', seen(darker(wall, 0.3)), 3, 0.5)
    }
  })
  const glitter = drawWater(art, shore, { colour: '#5a9cb4' })
  reflect(0.36)
  glitter()
  const side = random.pick([-1, 1])
  canvas.path(polygon([[canvas.left, 262], [canvas.right, 250], [canvas.right, canvas.bottom], [canvas.left, canvas.bottom]]), canvas.down(seen('#f3ecdf'), seen('#d6c9ba')))
  drawTree(art, side * 224, 274, 196)
  if (random.chance(0.35))
    drawBranch(art, -side as -1 | 1)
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
  for (let i = 1; i < 10; i++) {
    for (const x of [-148, 148])
      cables += `M${at(x, -112 + i * 5)}L${at(x - i * 17, 122)}M${at(x, -112 + i * 5)}L${at(x + i * 15.6, 122)}`
  }
  canvas.line(cables, light.night ? '#ffe6b0' : seen('#ffffff'), 1.8, 0.8)
  canvas.path(box(canvas.left, 118, canvas.width, 15), canvas.down(lighter(steel, 0.25), darker(steel, 0.3)))
  let lamps = ''
  for (let x = canvas.left + 10; x < canvas.right; x += 36)
    lamps += `M${at(x, 112)}h0`
  canvas.line(lamps, light.night ? lamp : seen('#ffffff'), 5)
  drawSail(art, random.between(-60, 60), 220, 0.8)
}

/** A church or a domed prayer hall on its square. */
export function dome(art: Art, style: 'church' | 'mosque' | 'onion') {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 130 })
  drawTrees(art, { kind: 'round', size: 60, count: 18, ground: () => 136, distance: 0.45 })
  const glow = light.night ? lamp : seen('#5b4a5c')
  if (style === 'church') {
    const wall = canvas.across(seen('#f6ead4'), seen('#dcc09c'), seen('#a98774'))
    canvas.path(`${box(-66, -20, 132, 200)}${box(-108, -70, 48, 250)}${box(60, -70, 48, 250)}M-66-18L0-84L66-18z`, wall)
    canvas.path('M-114-68L-84-190L-54-68zM54-68L84-190L114-68z', canvas.across(seen('#7f9cae'), seen('#4a637c')))
    canvas.line('M-84-190v-20M-91-202h14M84-190v-20M77-202h14', seen('#e8c25a'), 3.5)
    canvas.path(`M-24 180v-52q4-26 24-34q20 8 24 34v52zM-92-8v-26q8-14 16 0v26zM76-8v-26q8-14 16 0v26zM-92 76V44q8-14 16 0v32zM76 76V44q8-14 16 0v32z`, glow)
    canvas.circle(0, 24, 25, glow)
    canvas.line('M0-1V49M-25 24H25M-17 7L17 41M17 7L-17 41', seen('#f6ead4'), 3)
  }
  else {
    const onion = style === 'onion'
    const wall = canvas.across(seen(onion ? '#d9785a' : '#fbf7ec'), seen(onion ? '#a94f42' : '#d5dcdc'))
    const cap = canvas.across(seen(onion ? '#5fb59a' : '#4fb3a5'), seen(onion ? '#2c7568' : '#256f78'))
    canvas.path(`${box(-150, 60, 300, 120)}${box(-62, 0, 124, 180)}`, wall)
    canvas.path(onion
      ? `M-66 2Q-90-60-34-92Q-10-110 0-146Q10-110 34-92Q90-60 66 2z`
      : `M-66 2Q-78-72 0-104Q78-72 66 2z`, cap)
    for (const x of onion ? [-116, 116] : [-186, 186]) {
      canvas.path(onion ? box(x - 26, 0, 52, 180) : box(x - 13, -80, 26, 260), wall)
      canvas.path(onion ? `M${x - 30} 2L${x}-76L${x + 30} 2z` : `M${x - 17}-78Q${x - 18}-104 ${x}-118Q${x + 18}-104 ${x + 17}-78z`, cap)
    }
    canvas.line(`M0-${onion ? 146 : 104}v-22M-186-118v-12M186-118v-12`.replace(/M-186.*/, onion ? '' : '$&'), seen('#f0c454'), 4)
    canvas.path(`M-26 180v-62a26 30 0 0 1 52 0v62zM-128 180v-42a14 18 0 0 1 28 0v42zM100 180v-42a14 18 0 0 1 28 0v42zM-84 180v-42a14 18 0 0 1 28 0v42zM56 180v-42a14 18 0 0 1 28 0v42z${dot(0, 44, 15)}`, glow)
    canvas.line('M-150 64H150M-62 4H62', seen('#ffffff'), 5, 0.8)
  }
  canvas.band(178, canvas.bottom, canvas.down(seen('#f2e6d2'), seen('#cbb6a4')))
  const side = random.pick([-1, 1])
  drawTree(art, side * 222, 250, 190)
  drawTree(art, -side * 246, 222, 110)
}

/** Gondolas over the mountains. */
export function cableCar(art: Art) {
  const { canvas, random, seen } = art
  const flip = random.chance(0.5)
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 90, rise: 240, colour: '#6d8db6', distance: 0.44 }, { snow: random.chance(0.5) ? 0.4 : 0, count: 4 })
  drawMist(art, 90, 100)
  const hill = drawHills(art, { y: 170, rise: 36, colour: '#3a7f72', distance: 0.18 })
  drawTrees(art, { kind: 'fir', size: 66, count: 24, ground: hill, colour: '#3a7f72', distance: 0.1 })
  const colour = random.pick(['#f0583e', '#ffb43d', '#3a7bfd'])
  canvas.placed(0, 0, { flip }, () => {
    canvas.line(`M${at(canvas.left, 40)}L${at(canvas.right, -190)}`, seen('#33415c'), 3)
    for (const [x = 0, scale = 0] of [[-20, 1.35], [150, 0.8], [250, 0.55]]) {
      canvas.placed(x, -75 - x * 0.383, { scale }, () => {
        canvas.line('M0 0V34', seen('#33415c'), 4)
        canvas.path('M-36 40Q-36 32-26 32H26Q36 32 36 40V82Q34 98 20 98H-20Q-34 98-36 82z', canvas.down(seen(lighter(colour, 0.15)), seen(darker(colour, 0.12))))
        canvas.path('M-28 44H-3V70H-28zM3 44H28V70H3z', seen('#d9f0fa'))
      })
    }
  })
  drawTrees(art, { kind: 'fir', size: 124, count: 9, ground: () => 316, colour: '#245c58', gap: 70 })
}

/** Animals in a green valley. */
export function zoo(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 60 })
  const back = drawHills(art, { y: 50, rise: 22, colour: art.season.leaf, distance: 0.45 })
  drawTrees(art, { kind: 'round', size: 62, count: 20, ground: back, distance: 0.38 })
  drawHills(art, { y: 130, rise: 12, colour: art.season.grass, distance: 0.08 })
  canvas.placed(random.between(-20, 20), 214, { scale: 1.25, flip: random.chance(0.5) }, () => {
    if (random.chance(0.5)) {
      canvas.path(`${dot(-36, -116, 15)}${dot(36, -116, 15)}M-70 0Q-86-60-44-62H44Q86-60 70 0z`, seen('#2c2b3c'))
      canvas.ellipse(0, -26, 46, 36, seen('#ffffff'))
      canvas.ellipse(0, -84, 52, 44, canvas.down('#ffffff', seen('#e2e4ee')))
      canvas.path('M-34-86Q-36-104-20-102Q-8-98-14-82Q-26-70-34-86zM34-86Q36-104 20-102Q8-98 14-82Q26-70 34-86zM-8-72H8L0-64z', seen('#2c2b3c'))
      canvas.line('M-20-90h0M20-90h0', '#ffffff', 5)
      canvas.path(`${dot(-40, -6, 18)}${dot(40, -6, 18)}`, seen('#2c2b3c'))
      canvas.line('M-4-30L40-78M24-60l16-2', seen('#4f9d5d'), 6)
    }
    else {
      canvas.path('M-66 0V-60Q-66-92-30-92H4L34-190Q38-204 56-202L84-190Q88-182 78-178L56-176L44-70V0H30V-50H-50V0z', canvas.down(seen('#ffcf70'), seen('#eda548')))
      canvas.line('M44-204v-14M54-204v-14', seen('#8a5638'), 5)
      canvas.line('M-48-74h0M-24-66h0M2-76h0M24-60h0M30-96h0M40-126h0M48-154h0M-40-48h0M-4-46h0', seen('#c77a3c'), 15)
      canvas.line('M60-190h0', '#2c2b3c', 6)
    }
  })
  const front = drawHills(art, { y: 232, rise: 10, colour: art.season.leaf })
  drawTree(art, -214, front(-214) + 6, 190)
  drawTree(art, 236, front(236) + 6, 140)
  drawGrass(art, 300, 50)
}

/** Ships and sea beasts: the aquarium's blue hall. */
export function aquarium(art: Art) {
  const { canvas, random } = art
  canvas.band(canvas.top, canvas.bottom, canvas.down('#7fe3ea', '#2fa4d0', '#1c5fa6', '#16336f'))
  canvas.path('M-160-400L-60-400L60 400H-260zM60-400L120-400L330 400H170z', '#ffffff', { opacity: 0.1 })
  const shoal = ['', '']
  for (let i = 0; i < 26; i++) {
    const [x, y, s] = [random.between(-280, 280), random.between(-220, 130), random.between(0.7, 1.3)]
    shoal[i % 2] += `M${at(x, y)}q${at(12 * s, -10 * s)} ${at(26 * s, 0)}l${at(9 * s, -6 * s)}v${n(12 * s)}l${at(-9 * s, -6 * s)}q${at(-14 * s, 10 * s)} ${at(-26 * s, 0)}z`
  }
  canvas.path(shoal[0] ?? '', '#ffd166')
  canvas.path(shoal[1] ?? '', '#ff8f7a')
  canvas.placed(0, -10, { scale: random.between(1.1, 1.3), flip: random.chance(0.5), turn: random.between(-10, 6) }, () => {
    canvas.path('M-140 10Q-110-50-20-52Q70-54 112-8Q134-6 160-40Q168-22 156-4Q170 8 172 24Q138 18 112 18Q40 60-40 52Q-120 48-140 10z', canvas.down('#6f9fe0', '#2d5cae'))
    canvas.path('M-138 16Q-70 34 20 26Q70 22 100 22Q40 58-40 52Q-116 46-138 16z', '#e6f4ff')
    canvas.path('M-40 30Q-30 76 14 84Q10 50-2 28z', '#2d5cae')
    canvas.line('M-96-2h0', '#13264f', 9)
  })
  const coral = ['#ff8fa3', '#ffb86b', '#c98bf0'] as const
  for (let i = 0; i < 9; i++) {
    const [x, s] = [-270 + i * 66, random.between(0.8, 1.5)]
    canvas.line(`M${at(x, 310)}v${n(-60 * s)}M${at(x, 290)}q${at(-24 * s, -10)} ${at(-22 * s, -44 * s)}M${at(x, 284)}q${at(22 * s, -8)} ${at(22 * s, -36 * s)}`, random.pick(coral), 11)
  }
  canvas.path(`M${at(canvas.left, 292)}Q0 262 ${at(canvas.right, 290)}V${n(canvas.bottom)}H${n(canvas.left)}z`, '#f3d9a4')
}

/** A city square with its monument hall. */
export function square(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 110 })
  drawBlocks(art, { y: 120, height: 120, distance: 0.62, width: 40 })
  drawTrees(art, { kind: 'round', size: 42, count: 26, ground: () => 130, distance: 0.25 })
  drawHall(art, 0, 152, 250, { roof: '#e6a63c', wall: '#b5453a' })
  canvas.band(150, canvas.bottom, canvas.down(seen('#efe4d2'), seen('#c9b8a8')))
  let flowers = ''
  for (let i = 0; i < 60; i++) {
    const angle = random() * 7
    const r = Math.sqrt(random())
    flowers += `M${at(Math.cos(angle) * 150 * r, 226 + Math.sin(angle) * 30 * r)}h0`
  }
  canvas.ellipse(0, 228, 164, 36, seen(art.season.leaf))
  canvas.line(flowers, random.pick(['#ff7a6b', '#ff9db8', '#ffcf4d']), 9)
  drawTree(art, -240, 250, 150)
  drawTree(art, 240, 250, 150)
}
