/*
 * Paints scenes at the water's edge: beaches, an island, a lake, a lighthouse and a wetland. Apart
 * from the beach seen from above, which is built of flat layers, each scene goes from the sky
 * through the water to the foreground. drawWater paints the surface and hands back a function,
 * kept as glitter, whose call is placed by what it has to lie over or under. The lake and the
 * wetland also draw their far shore inside canvas.mirrored and call the resulting reflect between
 * the water and the glitter. The two helpers for sand and lotus serve the beach and the lake, and
 * the list of far shores serves the lake.
 */
import type { Art } from '../art'
import { drawHall, drawPagoda, drawStoneBridge } from '../buildings'
import { at, n, polygon } from '../canvas'
import { drawBlocks } from '../city'
import { darker } from '../colour'
import { drawBranch, drawPalm, drawTrees, drawWillow } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'
import { drawSail, drawSampan, drawWater } from '../water'

function sand({ canvas, random, seen }: Art, y: number) {
  const lean = random.pick([-1, 1])
  // The curve stays open because it is used twice, as a stroke and as the upper edge of the sand.
  // With y 176 and lean 1 it falls from 150 on the right to 202 on the left.
  const edge = `M${at(canvas.left, y + lean * 26)}C${at(-120, y - 26)} ${at(60, y + 46)} ${at(canvas.right, y - lean * 26)}`
  // The stroke is 16 wide and centred on the edge. The sand painted next covers its lower half,
  // which leaves 8 units of surf on the water side.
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
  // Sky and water get the same sunX, so both agree on where the sun stands.
  const glitter = drawWater(art, 40, { colour: '#19a3b8', sunX })
  // Calling this before the sail and the sand keeps the glitter beneath them.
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
  const { random, canvas, seen } = art
  const sunX = random.between(-150, 150)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 50, sunX, sunY: random.between(-130, -20) })
  const glitter = drawWater(art, 50, { colour: random.pick(['#1b94b4', '#2a8fc4', '#23a3a8']), sunX })
  canvas.path(`M${at(-side * 260, 52)}Q${at(-side * 210, 20)} ${at(-side * 150, 34)}T${at(-side * 60, 52)}z`, seen('#4f8f9c', 0.55))
  const reef = random.between(-40, 40)
  const peak = random.between(-20, 30)
  canvas.ellipse(reef, 116, 250, 28, seen('#7fe0d4'), 0.55)
  canvas.ellipse(reef, 110, 200, 16, seen('#ffe6b8'))
  // Each T mirrors the control point before it, so shifting the first Q point bends the whole
  // outline. The ends, at 170 and 176 from the reef's middle, stay on the waterline at y 110.
  canvas.path(`M${at(reef - side * 170, 110)}Q${at(reef - side * 120, peak + 10)} ${at(reef - side * 50, peak)}T${at(reef + side * 60, 50)}T${at(reef + side * 176, 110)}z`, canvas.down(seen('#5fb07a'), seen('#2d7d68')))
  if (random.chance(0.5)) {
    // The ground is a cosine hump: y 66 at the reef's middle and about 101 at 130 to either side.
    // Beyond that the trees are sent to y 900, far below the island, instead of standing on the
    // sea.
    drawTrees(art, { kind: 'round', size: 44, count: 26, ground: x => Math.abs(x - reef) < 130 ? 102 - 36 * Math.cos((x - reef) / 84) : 900, colour: '#3f9a6c' })
    drawPalm(art, reef - side * 80, 108, random.between(110, 150), -side * 34)
    drawPalm(art, reef + side * 104, 110, random.between(90, 120), side * 28)
  }
  else {
    // With a village the trees sit higher, from y 54 to about 82, because the houses take the
    // slope between 110 and 74.
    drawTrees(art, { kind: 'round', size: 40, count: 22, ground: x => Math.abs(x - reef) < 110 ? 84 - 30 * Math.cos((x - reef) / 74) : 900, colour: '#3f9a6c', distance: 0.06 })
    const houses = { walls: '', roofs: '' }
    for (let i = 0; i < 9; i++) {
      // The remainder by 3 spreads nine houses over three rows: the first three stand at y 110, 92
      // and 74, then the pattern repeats while x goes on by 29.
      const [x, y] = [reef - 118 + i * 29, 110 - (i % 3) * 18]
      houses.walls += `M${at(x - 12, y)}v-20h24v20z`
      // The roof sticks out 4 units on each side and begins 1 unit below the wall's top, so no gap
      // shows between them.
      houses.roofs += `M${at(x - 16, y - 19)}l16-14l16 14z`
    }
    canvas.path(houses.walls, canvas.down(seen('#fffaf0'), seen('#e6d6c4')))
    canvas.path(houses.roofs, seen('#e0684a'))
  }
  // Held back until now so that the glitter comes after the island and its reef.
  glitter()
  drawSail(art, reef + side * random.between(110, 170), 186, random.between(0.8, 1.15))
}

/** What stands on the far shore of a lake. */
const farShores: readonly ((art: Art, shore: number, side: number) => void)[] = [
  (art, shore, side) => {
    // drawHills returns the height of its ridge for a given x. Trees and pagoda both ask it for
    // their footing, and the extra 12 sinks the pagoda a little below the ridge line.
    const hill = drawHills(art, { y: shore - 44, rise: 24, foot: shore, colour: '#3f8a7c', distance: 0.3 })
    drawTrees(art, { kind: 'round', size: 40, count: 24, ground: hill, distance: 0.26 })
    drawPagoda(art, side * 60, hill(side * 60) + 12, art.random.between(150, 190), { floors: art.random.whole(5, 7) }, 0.12)
  },
  (art, shore, side) => {
    drawTrees(art, { kind: 'round', size: 74, count: 13, ground: () => shore, distance: 0.3 })
    drawStoneBridge(art, -side * 110, shore, 230, 44)
    drawHall(art, side * 70, shore, 150, { roof: art.random.pick(['#4c6a74', '#e0a23c']), wall: '#b14a3c', tiers: art.random.pick([1, 2]) }, 0.08)
  },
  (art, shore) => {
    drawPeaks(art, { y: shore, rise: 230, foot: shore, colour: '#5f82b0', distance: 0.24 }, { snow: 0.45, count: 3 })
    drawTrees(art, { kind: 'fir', size: 40, count: 34, ground: () => shore, colour: '#2f7a68', distance: 0.2 })
  },
  (art, shore) => {
    // The rear row must be the taller one, 150 against 86, or the nearer row painted after it
    // would hide it.
    drawBlocks(art, { y: shore, height: 150, distance: 0.5, width: 34 })
    drawBlocks(art, { y: shore, height: 86, distance: 0.32, width: 40 })
    drawTrees(art, { kind: 'round', size: 48, count: 22, ground: () => shore, distance: 0.16 })
  },
]

/** At the lake of a town, temples and bridges stand. */
export function lake(art: Art, isTown = false) {
  const { canvas, random, seen } = art
  const shore = random.between(56, 88)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: shore, sunX: -side * random.between(40, 170) })
  const reflect = canvas.mirrored(shore, () => {
    drawHills(art, { y: shore - 76, rise: 40, foot: shore, colour: '#6d9fb4', distance: 0.6 })
    // A town may use only the first two entries, so the order of farShores matters: something new
    // that suits towns has to go there and the slice has to grow. The chosen function runs inside
    // the mirrored callback, so its buildings appear in the water too.
    random.pick(isTown ? farShores.slice(0, 2) : farShores)(art, shore, side)
  })
  const glitter = drawWater(art, shore, { colour: random.pick(['#3f97a8', '#3a8fc0', '#5aa596']) })
  reflect(0.36)
  // The mist lies across the waterline after the reflection, which softens the seam between shore
  // and mirror image.
  drawMist(art, shore + 2, 30, 0.5)
  glitter()
  const front = random.whole(0, 2)
  if (front === 0) {
    drawSampan(art, -side * random.between(10, 80), shore + random.between(90, 120), random.between(1.1, 1.4), side === 1)
  }
  else if (front === 1) {
    drawLotus(art, shore + 90)
  }
  else {
    canvas.path(`M${at(side * 36, 176)}h${n(side * 70)}L${at(side * 190, canvas.bottom)}H${n(side * 10)}z`, canvas.down(seen('#d9b48a'), seen('#94684c')))
    let planks = ''
    for (let i = 0; i < 8; i++) {
      // Squaring i spreads the planks towards the viewer, from y 182 to about 309. The factors
      // 0.19 and 0.62 follow the slanted edges of the jetty: at the last plank the ends are near
      // 11 and 189, against 10 and 190 at the bottom edge. Change the outline and these factors
      // together.
      const y = 182 + i * i * 2.6
      planks += `M${at(side * (36 - (y - 176) * 0.19), y)}H${n(side * (106 + (y - 176) * 0.62))}`
    }
    canvas.line(planks, seen('#6d4a3c'), 2.5, 0.5)
    drawSail(art, -side * random.between(90, 150), shore + 70, 0.8)
  }
  const frame = random.whole(0, 2)
  if (frame === 0)
    drawWillow(art, side)
  else if (frame === 1)
    drawBranch(art, side)
}

/** The beach from high above: surf, sunshades and towels. */
export function beachFromAbove(art: Art) {
  const { canvas, random } = art
  const side = random.pick([-1, 1])
  canvas.placed(0, 0, { flip: side > 0, turn: random.between(-12, 12) }, () => {
    // The square reaches 900 in every direction because the whole scene is turned by up to 12
    // degrees, which would otherwise bare the corners.
    canvas.path('M-900-900H900V900H-900z', canvas.across('#f9dcae', '#fbe6c2', '#f3cf98'))
    // Each shape fills everything left of one wavy line. Painted with falling x, every layer
    // leaves a strip of the one before: from 34 to 14 remain 20 units of wet sand, from 14 to -4
    // remain 18 of foam. Another order would bury the narrower layers.
    const surf = (x: number) => `M${n(x)} -900V-300Q${at(x + 70, -210)} ${at(x + 10, -110)}T${at(x + 26, 60)}T${at(x - 10, 200)}T${at(x + 30, 400)}V900H-900V-900z`
    canvas.path(surf(34), '#e3c08a', { opacity: 0.5 })
    canvas.path(surf(14), '#ffffff', { opacity: 0.9 })
    canvas.path(surf(-4), '#8fe3dc')
    canvas.path(surf(-40), '#ffffff', { opacity: 0.55 })
    canvas.path(surf(-54), '#4fcbd0')
    canvas.path(surf(-120), canvas.across('#1581a8', '#1b93b4', '#2fb4c4'))
    const shades = ['#ff6f61', '#3a9bf0', '#ffb63d', '#f06292', '#2fa58c']
    for (let i = 0; i < 5; i++) {
      // Sunshades alternate between two columns, 118 apart in y. Even if two neighbours shift
      // towards each other by 14 each, 90 remain, more than the 80 of a full shade, so they cannot
      // overlap.
      const [x, y, colour] = [(i % 2 ? 104 : 196) + random.between(-14, 14), -250 + i * 118 + random.between(-14, 14), random.pick(shades)]
      canvas.placed(x, y, { turn: random.between(0, 60) }, () => {
        canvas.circle(10, 14, 40, '#a8794a', 0.28)
        canvas.path('M46-16h34v64h-34z', random.pick(shades))
        canvas.circle(0, 0, 40, '#ffffff')
        // Four wedges of an eighth each lie on the white disc, and the white between them makes
        // the other stripes. The corner value 28 is 40 times the cosine of 45 degrees, rounded.
        canvas.path('M0 0L-40 0A40 40 0 0 1-28-28zM0 0L0-40A40 40 0 0 1 28-28zM0 0L40 0A40 40 0 0 1 28 28zM0 0L0 40A40 40 0 0 1-28 28z', colour)
        canvas.circle(0, 0, 5, '#ffffff')
      })
    }
    canvas.placed(-150, random.between(-120, 120), { turn: random.between(-30, 30), scale: 1.1 }, () => {
      canvas.path('M-14 60Q-26 0 0-70Q26 0 14 60z', '#ffffff')
      canvas.line('M0-50V54', '#ff8a5c', 6)
      canvas.line('M-30 66Q0 90 30 66M-40 84Q0 112 40 84', '#ffffff', 5, 0.6)
    })
  })
}

/** A lighthouse on its rocks. */
export function lighthouse(art: Art) {
  const { canvas, random, seen, light } = art
  const side = random.pick([-1, 1])
  const horizon = random.between(50, 80)
  drawSky(art, { horizon, sunX: -side * random.between(60, 160), sunY: random.between(-90, 20) })
  drawHills(art, { y: horizon - 12, rise: 16, foot: horizon, colour: '#5f8fa8', distance: 0.55 })
  const glitter = drawWater(art, horizon, { colour: '#1f8fb4', sunX: -side * 110 })
  glitter()
  drawSail(art, -side * random.between(90, 160), horizon + 56, 0.7)
  const x = side * 70
  canvas.path(polygon([[x - 14, -130], [x + 14, -130], [x + 24, 150], [x - 24, 150]]), canvas.across(seen('#ffffff'), seen('#f1f3f7'), seen('#b9c4d6')))
  // The bands are a little wider than the tapering shaft, so no white shows beside them. At y -90
  // the shaft is about 15.4 to each side and the band 16.
  canvas.path(polygon([[x - 16, -90], [x + 16, -90], [x + 18, -40], [x - 18, -40]]) + polygon([[x - 20, 20], [x + 20, 20], [x + 22, 74], [x - 22, 74]]), seen('#e4533f'))
  canvas.path(`M${at(x - 22, -130)}h44v-7h-44zM${at(x - 16, -168)}Q${at(x, -196)} ${at(x + 16, -168)}z`, seen('#33415c'))
  canvas.path(`M${at(x - 12, -137)}h24v-31h-24z`, '#ffe9a0')
  if (light.night)
    canvas.path(polygon([[x, -156], [-side * 420, -250], [-side * 420, -120]]), canvas.across(['#fff0b8', side > 0 ? 0 : 0.6], ['#fff0b8', side > 0 ? 0.6 : 0]))
  // Painted after the tower to bury its foot: the shaft ends at y 150, while the ground at that
  // spot lies near 141.
  canvas.path(`M${at(side * -70, 230)}Q${at(side * -20, 150)} ${at(side * 30, 146)}T${at(side * 130, 130)}T${at(side * 320, 110)}V${n(canvas.bottom)}H${n(side * -120)}z`, canvas.down(seen(art.season.grass), seen(darker(art.season.leaf, 0.2))))
  canvas.path(`M${at(side * -120, canvas.bottom)}L${at(side * -70, 226)}L${at(side * -30, 236)}L${at(side * 10, 262)}L${at(side * 60, 256)}L${at(side * 90, canvas.bottom)}z`, canvas.down(seen('#8d8a94'), seen('#4d5266')))
  canvas.line(`M${at(side * -150, 264)}q20-16 40-4t44 0M${at(side * -130, 290)}q24-14 50 0`, '#ffffff', 6, 0.8)
}

function drawLotus({ canvas, random, seen }: Art, from: number) {
  let pads = ''
  for (let i = 0; i < 14; i++) {
    const y = random.between(from, canvas.bottom)
    // Pads grow with their distance below from: 14 at the top, 30 when 100 further down. The
    // caller has to pass a value above the bottom edge of the picture.
    const r = 14 + (y - from) * 0.16
    // The outline goes from the notch to the rim, round the large arc and back, which leaves the
    // slit of a lotus leaf. A vertical radius of 0.36 flattens it on the water.
    pads += `M${at(random.between(canvas.left, canvas.right), y)}l${at(r, -r * 0.2)}a${n(r)} ${n(r * 0.36)} 0 1 1 ${at(-r * 0.5, -r * 0.16)}z`
  }
  canvas.path(pads, canvas.down(seen('#6fb37c'), seen('#3f8a68')))
  // One blossom is drawn and repeated at five places. The places are 96 apart and shift by at most
  // 30, so neighbours keep at least 36 between their middles.
  canvas.stamped(Array.from({ length: 5 }, (_, i) => ({ x: (i - 2) * 96 + random.between(-30, 30), y: random.between(from + 10, canvas.bottom - 10), scale: random.between(0.9, 1.6) })), () => {
    canvas.path('M0 0Q-24-6-22-20Q-8-18 0 0Q-12-18 0-32Q12-18 0 0Q8-18 22-20Q24-6 0 0z', canvas.down(seen('#ffc4d4'), seen('#f57a9c')))
  })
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
    // The exponent crowds the reeds towards the sides. A random value of 0 gives 300, 0.5 about
    // 233 and 1 gives 110, so none is rooted in the middle, where the herons stand.
    const x = random.pick([-1, 1]) * (300 - 190 * random() ** 1.5)
    const height = random.between(90, 190)
    const lean = random.between(-16, 16)
    reeds[i % 2] += `M${at(x, 310)}q${at(0, -height * 0.6)} ${at(lean, -height)}`
    // The head starts exactly where the stalk ends, at x + lean and 310 - height. Both lines share
    // these values and have to change together.
    heads[i % 2] += `M${at(x + lean, 310 - height)}q${at(lean * 0.1, -10)} ${at(lean * 0.3, -24)}`
  }
  canvas.line(reeds[0] ?? '', seen(darker(art.season.leaf, 0.25)), 4)
  canvas.line(reeds[1] ?? '', seen(art.season.grass), 4)
  canvas.line(heads.join(''), seen('#e8c48a'), 9)
}
