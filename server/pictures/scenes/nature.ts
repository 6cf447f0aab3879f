/*
 * Paints landscapes, from mountains and dunes to a park, by stacking layers from far to near. The
 * distance given to the layers falls as they come closer, and mist or cloud goes between them to
 * part one from the next. drawHills hands back the ground height as a function of x, which places
 * the trees, tents and sheep that follow. drawWater hands back its glitter as a separate step, so
 * that a reflection or mist can be laid on the water first. The order of calls is what puts one
 * thing before another, so moving a line moves its layer in depth.
 */
import type { Art } from '../art'
import { drawHall, drawPagoda } from '../buildings'
import { at, n, polygon } from '../canvas'
import { darker } from '../colour'
import { drawBamboo, drawBranch, drawCliffPine, drawGrass, drawTree, drawTrees } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawCloudSea, drawDune, drawHills, drawKarst, drawPeaks, drawPillars, drawTerraces } from '../terrain'
import { drawSampan, drawWater } from '../water'

/**
 * The base colour of the firs and their hills. Nearer rows use a darker shade of it, so a change
 * here shifts several scenes together.
 */
const pine = '#2f7a68'

export function mountains(art: Art) {
  const { random } = art
  drawSky(art, { horizon: 90 })
  drawPeaks(art, { y: 70, rise: 190, colour: '#6f8fb8', distance: 0.62 }, { count: 4 })
  drawMist(art, 60, 110)
  drawPeaks(art, { y: 130, rise: 170, colour: '#4f7f96', distance: 0.34 }, { count: 4, peak: random.between(-200, 200) })
  drawMist(art, 130, 110, 0.6)
  // The result is kept because the firs on the next line need the height of this very ridge; the
  // front row does the same with its own hill.
  const near = drawHills(art, { y: 160, rise: 26, colour: pine, distance: 0.16 })
  drawTrees(art, { kind: 'fir', size: 46, count: 26, ground: near, colour: pine, distance: 0.14 })
  const front = drawHills(art, { y: 228, rise: 20, colour: darker(pine, 0.3) })
  drawTrees(art, { kind: 'fir', size: 92, count: 11, ground: front, colour: darker(pine, 0.25), gap: 90 })
  if (random.chance(0.4))
    drawPagoda(art, random.pick([-1, 1]) * random.between(60, 120), 168, 84, { floors: 5 }, 0.12)
}

/** Peaks above a sea of cloud, with an old pine at the edge. */
export function cloudSea(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 80, sunX: side * random.between(20, 130), sunY: random.between(-130, -20), sunSize: random.between(34, 52) })
  drawPeaks(art, { y: 60, rise: 120, colour: '#7c97be', distance: 0.62 }, { count: 5 })
  // Each sheet of cloud follows the peaks whose feet it hides and lies a little above their base
  // line: 40 over 60, 108 over 130 and 186 over 190.
  drawCloudSea(art, 40, 16, 0.85)
  drawPeaks(art, { y: 130, rise: 190, colour: '#4f7a94', distance: 0.3 }, { count: 3, peak: -side * 130 })
  drawCloudSea(art, 108, 22, 0.9)
  drawPeaks(art, { y: 190, rise: 110, colour: '#3d6a7c', distance: 0.14 }, { count: 3, peak: side * 190 })
  drawCloudSea(art, 186, 26, 0.92)
  // The signed edge of the picture on the side away from the sun. The cliff's corners are
  // fractions of it, so the rock mirrors with side and widens with the picture. With right = 300
  // and side = 1, x is -300, the ledge breaks at -210 and the foot ends at -72. The factor 1.02
  // takes the rock past the edge.
  const x = -side * canvas.right
  canvas.path(polygon([[x * 1.02, 90], [x * 0.7, 104], [x * 0.5, 140], [x * 0.46, 200], [x * 0.3, 240], [x * 0.24, canvas.bottom], [x * 1.02, canvas.bottom]]), canvas.down(seen('#7f8a8c'), seen('#3d4f5c')))
  // A pale face over the same rock. It shares five corners with the outline above and must change
  // along with it, or it would stick out over the clouds.
  canvas.path(polygon([[x * 0.7, 104], [x * 0.5, 140], [x * 0.46, 200], [x * 0.3, 240], [x * 0.24, canvas.bottom], [x * 0.5, canvas.bottom], [x * 0.62, 220], [x * 0.6, 150]]), seen('#a9b4b0'), { opacity: 0.4 })
  // The ledge is at about 103 here, so a foot at 112 roots the pine in the rock.
  drawCliffPine(art, x * 0.72, 112, random.between(1, 1.25), side)
}

/** Stone pillars standing in the mist. */
export function pillars(art: Art) {
  const { random } = art
  drawSky(art, { horizon: 90 })
  // Three rows come nearer as distance falls from 0.66 to 0.06, and a sheet of cloud after each
  // row covers its lower part.
  drawPillars(art, 150, 200, 34, 0.66)
  drawCloudSea(art, 90, 12, 0.6)
  drawPillars(art, 200, 270, 54, 0.36, random.between(0, 60))
  drawCloudSea(art, 156, 18, 0.75)
  drawPillars(art, 330, 380, 88, 0.06, 130)
  drawCloudSea(art, 236, 24, 0.7)
  // The firs stand 8 below the picture, so their feet are cut off and they read as close by.
  drawTrees(art, { kind: 'fir', size: 84, count: 13, ground: () => art.canvas.bottom + 8, colour: pine })
}

export function snowMountain(art: Art) {
  const { random } = art
  // The sun stays at least 150 from the middle, while the main peak below is within 50 of it, so
  // the peak is less likely to hide it.
  drawSky(art, { horizon: 60, sunX: random.pick([-1, 1]) * random.between(150, 230) })
  drawPeaks(art, { y: 80, rise: 200, colour: '#7f9cc6', distance: 0.5 }, { snow: 0.6, count: 4 })
  drawPeaks(art, { y: 100, rise: 290, colour: '#5d7fae', distance: 0.16 }, { snow: 0.52, count: 3, peak: random.between(-50, 50) })
  drawMist(art, 96, 90, 0.75)
  const far = drawHills(art, { y: 120, rise: 12, colour: pine, distance: 0.3 })
  drawTrees(art, { kind: 'fir', size: 36, count: 36, ground: far, colour: pine, distance: 0.26 })
  if (random.chance(0.55)) {
    const glitter = drawWater(art, 150, { colour: '#3c8fc0' })
    // Nothing is mirrored in this lake, so the glitter can follow the water at once.
    glitter()
    const bank = drawHills(art, { y: 262, rise: 16, colour: art.season.grass })
    drawTrees(art, { kind: 'fir', size: 110, count: 9, ground: bank, colour: darker(pine, 0.2), gap: 130 })
  }
  else {
    const meadow = drawHills(art, { y: 172, rise: 16, colour: art.season.grass, distance: 0.1 })
    drawTrees(art, { kind: 'fir', size: 62, count: 10, ground: meadow, colour: pine, gap: 80 })
    drawGrass(art, 46)
  }
}

export function karst(art: Art) {
  const { canvas, random } = art
  const shore = 96
  drawSky(art, { horizon: shore })
  // All three rows of rock stand on the shore line, which is also the line they are mirrored at,
  // so each rock meets its own reflection.
  const reflect = canvas.mirrored(shore, () => {
    drawKarst(art, { y: shore, rise: 220, colour: '#7fa6b8', distance: 0.66 })
    drawKarst(art, { y: shore, rise: 190, colour: '#4f8f96', distance: 0.4 }, 90)
    drawKarst(art, { y: shore, rise: 130, colour: '#35786f', distance: 0.14 }, 150)
  })
  const glitter = drawWater(art, shore, { colour: '#3b8f96' })
  reflect(0.32)
  // Mist goes over the reflection and under the glitter, which softens the line where rock and
  // water meet but leaves the sparkle clear.
  drawMist(art, shore, 56, 0.8)
  glitter()
  drawSampan(art, random.between(-90, 70), random.between(150, 185), random.between(0.85, 1.15), random.chance(0.5))
  if (random.chance(0.6))
    drawSampan(art, random.between(90, 180), 122, 0.42)
  const bank = drawHills(art, { y: 272, rise: 12, colour: art.season.leaf })
  drawTrees(art, { kind: 'round', size: 62, count: 12, ground: bank, gap: 120 })
}

/** Who or what is met among the dunes, standing at the foot of the great one. */
const desertSights: readonly ((art: Art, side: number) => void)[] = [
  function caravan({ canvas, seen, random }, side) {
    // The camels walk outwards from the middle, 42 apart, each 2 higher than the one before. For
    // side = -1 the third, i = 2, stands at -110, 174. One shape is stamped at all these points.
    const camels = Array.from({ length: random.whole(3, 6) }, (_, i) => ({ x: side * (26 + i * 42), y: 178 - i * 2 }))
    canvas.stamped(camels, () => canvas.path('M-15 0l2-16q-2-13 5-14q3-9 7-1q4-9 8 0q5 1 6 5l5-8q1-4 7-2l1 3l-5 1l-4 13q-2 4-6 4l2 15h-3l-4-14h-10l-4 14z', seen('#4a2c3c')))
  },
  function oasis(art, side) {
    const { canvas, seen, light } = art
    // The upper colour of the pool is taken from the sky's own colours, so the water follows the
    // hour.
    canvas.path(`M${at(-side * 110, 196)}Q${at(side * 40, 150)} ${at(side * 200, 190)}Q${at(side * 60, 250)} ${at(-side * 110, 196)}z`, canvas.down(light.sky[1], seen('#2f9aa8')))
    drawHall(art, side * 62, 172, 96, { roof: '#5f5a64', wall: '#a65a42', steps: false })
    canvas.line(`M${at(-side * 60, 196)}h24M${at(side * 60, 204)}h40M${at(side * 10, 214)}h26`, '#ffffff', 2.5, 0.6)
    for (const x of [-84, -20, 120, 164])
      canvas.path(`M${at(side * x, 118)}q16 40 0 70q-16-30 0-70`, seen('#5f9a62'))
  },
  function beacon({ canvas, seen }, side) {
    const x = side * 60
    canvas.path(polygon([[x - 46, 190], [x - 34, 62], [x - 20, 70], [x - 8, 58], [x + 8, 68], [x + 30, 60], [x + 44, 190]]), canvas.across(seen('#f0c48c'), seen('#c98a5c'), seen('#8f5a48')))
    // A ruined wall runs from the tower across the middle. With side = 1 the tower is at 60 and
    // the wall goes from -240 to 20, which overlaps the tower's foot at 14 and leaves no gap.
    canvas.path(polygon([[x - 300 * side, 190], [x - 250 * side, 160], [x - 180 * side, 168], [x - 120 * side, 152], [x - 40 * side, 190]]), canvas.down(seen('#e0ac74', 0.1), seen('#b07850', 0.1)))
    canvas.line(`M${at(x - 40, 92)}h70M${at(x - 42, 124)}h78M${at(x - 44, 156)}h84`, seen('#8f5a48'), 2.5, 0.35)
  },
]

export function desert(art: Art) {
  const { canvas, random } = art
  const side = random.pick([-1, 1])
  // Widens the dunes with the picture so that they still reach across it. A width of 1040 gives 2
  // and turns 330 into 660; at 520 or less the factor stays 1, so the dunes do not shrink.
  const spread = Math.max(1, canvas.width / 520)
  drawSky(art, { horizon: 70, clouds: 0, sunX: side * random.between(50, 170), sunY: random.between(-130, -50), sunSize: random.between(30, 48) })
  drawDune(art, -side * 150, 92, 330 * spread, random.between(70, 110), 0.6)
  drawDune(art, side * 190, 116, 320 * spread, random.between(90, 140), 0.42)
  drawDune(art, -side * random.between(20, 130), 176, 400 * spread, random.between(130, 190), 0.2)
  drawDune(art, side * 120, 214, 430 * spread, 62, 0.06)
  // The sight comes between the fourth dune and the last, which is then drawn in front of it.
  random.pick(desertSights)(art, side)
  drawDune(art, -side * random.between(180, 260), 300, 580 * spread, 84, 0)
}

export function grassland(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 90, clouds: 4, birds: true })
  drawHills(art, { y: 46, rise: 30, colour: '#7fa9b8', distance: 0.5 })
  drawHills(art, { y: 84, rise: 16, colour: art.season.grass, distance: 0.32 })
  drawHills(art, { y: 124, rise: 18, colour: art.season.leaf, distance: 0.2 })
  const field = drawHills(art, { y: 172, rise: 14, colour: art.season.grass, distance: 0.04 })
  // Three tents shrink from left to right, 1.15, 0.85 and 0.62, as if standing further away each
  // time. Their x ranges do not overlap, and each is set 4 below the ridge so that its floor does
  // not hover.
  for (const [x = 0, size = 0] of [[random.between(-80, -20), 1.15], [random.between(50, 90), 0.85], [random.between(130, 190), 0.62]]) {
    canvas.placed(x, field(x) + 4, { scale: size }, () => {
      canvas.path('M-44 0V-30Q0-74 44-30V0z', canvas.across(seen('#ffffff'), seen('#f1ece4'), seen('#c4c3d0')))
      canvas.path('M-50-28Q0-82 50-28Q0-44-50-28z', seen('#e8e1d6'))
      canvas.path('M-9 0v-24h18V0z', seen('#d9583f'))
      canvas.line('M-44-13H-12M12-13H44', seen('#3a7bb8'), 4)
    })
  }
  let sheep = ''
  for (let i = 0; i < 16; i++) {
    const x = random.between(-260, 260)
    // A sheep is a stroke 7 long and 11 thick. It is placed 26 to 66 below the ridge at its own x,
    // so none ends up in the sky.
    sheep += `M${at(x, field(x) + random.between(26, 66))}h7`
  }
  canvas.line(sheep, seen('#ffffff'), 11)
  drawGrass(art, 52)
}

export function terraces(art: Art) {
  const { random } = art
  drawSky(art, { horizon: 30 })
  drawHills(art, { y: -30, rise: 50, colour: '#6f97ac', distance: 0.6 })
  drawMist(art, 10, 90)
  const slope = drawHills(art, { y: 14, rise: 34, colour: art.season.leaf, distance: 0.42 })
  drawTrees(art, { kind: 'round', size: 30, count: 24, ground: slope, distance: 0.36 })
  drawTerraces(art, 52)
  // The hamlet hangs on this one x: a hall there, a smaller one 50 to the right and a tree 46 to
  // the left. These offsets do not mirror.
  const x = random.pick([-1, 1]) * random.between(60, 150)
  drawHall(art, x, 128, 62, { roof: '#5f5a64', wall: '#a56a45', steps: false, tiers: 1 })
  drawHall(art, x + 50, 140, 50, { roof: '#5f5a64', wall: '#a56a45', steps: false, tiers: 1 })
  drawTree(art, x - 46, 142, 56)
}

export function waterfall(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 0 })
  drawHills(art, { y: -70, rise: 40, colour: '#6a9fa8', distance: 0.55 })
  drawMist(art, -30, 120)
  const rock = canvas.down(seen('#5f8f86', 0.15), seen('#2c5f66'))
  // Half the width of the falls. Rocks, trees and foam are all measured from it, so the gorge
  // opens and closes with the water.
  const width = random.between(46, 76)
  canvas.path(`M${at(-width, -70)}Q-20-82 20-80T${at(width, -70)}V170H${n(-width)}z`, canvas.down(seen('#ffffff'), seen('#d8f0f4'), '#ffffff'))
  let strands = ''
  // The strands start 8 inside the left edge and follow at uneven steps of 8 to 15, so they do not
  // look ruled.
  for (let x = -width + 8; x < width; x += random.between(8, 15))
    strands += `M${at(x, random.between(-66, 0))}v${n(random.between(60, 170))}`
  canvas.line(strands, seen('#7fbfd4'), 3.5, 0.55)
  for (const side of [-1, 1]) {
    // Turns a distance from the edge of the falls into an x on the current side; a negative reach
    // goes into the water. With width 60 and side -1, a reach of 30 gives -90 and a reach of -10
    // gives -50. The rock thus overlaps the falls and hides their straight edge.
    const x = (reach: number) => side * (width + reach)
    canvas.path(polygon([[x(-10), -74], [x(30), -104], [x(90), -92], [x(170), -140], [x(400), -150], [x(400), 220], [x(-16), 200], [x(6), 120], [x(-14), 60], [x(4), -10]]), rock)
    canvas.path(polygon([[x(4), -60], [x(38), -86], [x(30), 20], [x(56), 120], [x(14), 160], [x(24), 40]]), seen('#9cc4ae', 0.1), { opacity: 0.4 })
  }
  // Gives the height at which trees stand on the rocks. Up to 90 beyond the falls it is -86, then
  // it climbs by half the extra distance: with width 60, x = 200 is 50 further out and gives -111.
  // Within the falls it returns 400, far below the pool at 166, so nothing stands in the water.
  const ledge = (x: number) => Math.abs(x) < width ? 400 : -86 - Math.max(0, Math.abs(x) - width - 90) * 0.5
  drawTrees(art, { kind: random.pick(['fir', 'round']), size: 66, count: 17, ground: ledge, colour: pine, distance: 0.1, gap: width + 16 })
  const glitter = drawWater(art, 166, { colour: '#2f9aa0' })
  glitter()
  // The foam hides the seam where the falls meet the pool, and fades to clear at its rim.
  canvas.ellipse(0, 170, width * 1.7, 20, canvas.round(['#ffffff', 0.95], ['#ffffff', 0]))
  const bank = drawHills(art, { y: 262, rise: 18, colour: art.season.leaf })
  drawTrees(art, { kind: 'round', size: 78, count: 9, ground: bank, gap: 110 })
}

export function bamboo(art: Art) {
  const { canvas, random, seen, light } = art
  canvas.band(canvas.top, canvas.bottom, canvas.down(seen('#cfe8b4', 0.35), '#fbfbe2', seen('#9ccb8c', 0.2)))
  canvas.circle(0, -60, 260, canvas.round([light.sun, 0.95], [light.sun, 0.3], [light.sun, 0]))
  // Each row is distance, stem width and count, from the thin far stems to the thick near ones.
  for (const [distance = 0, width = 0, count = 0] of [[0.7, 9, 12], [0.42, 14, 9], [0.1, 23, 7]]) {
    for (let i = 0, x = canvas.left; x < canvas.right; i++) {
      // Each stem falls at random within its own cell, 50 wide for a count of 12, which prevents
      // large bare patches. The count is per 600 units: a wider picture runs on into more cells
      // until x passes the right edge.
      x = canvas.left + 600 * (i + random()) / count
      // Keeps an aisle free for the path. Half of it is 28 wide in the far row, about 45 in the
      // middle one and 64 in the near one, so it opens towards the viewer.
      if (Math.abs(x) > 70 - distance * 60)
        drawBamboo(art, x, width * random.between(0.75, 1.2), distance)
    }
    // Holds for the far row alone, at 0.7, so the mist lies behind the two nearer rows.
    if (distance > 0.6)
      drawMist(art, 120, 200, 0.5)
  }
  canvas.path(polygon([[-26, 92], [26, 92], [190, canvas.bottom], [-190, canvas.bottom]]), canvas.down(seen('#efe3c0', 0.3), seen('#c9b184')))
  let steps = ''
  for (let i = 0; i < 9; i++) {
    // The power spreads the steps out as they come closer: i = 0 gives 100, i = 4 about 171 and i
    // = 8 gives 300. The first gap is about 9, the last about 36.
    const y = 100 + 200 * (i / 8) ** 1.5
    // Follows the edges of the path, so each step spans it: 34 to either side at height 100 and
    // 190 at 300.
    const half = 28 + (y - 92) * 0.78
    steps += `M${at(-half, y)}H${n(half)}`
  }
  canvas.line(steps, seen('#9a8560'), 2.5, 0.55)
  const leaves = ['', '']
  for (let i = 0; i < 32; i++) {
    // A power above 1 draws the leaves towards the top: a random value of 0.5 lands about 66 below
    // it instead of 100.
    const [x, y] = [random.between(canvas.left, canvas.right), canvas.top + 200 * random() ** 1.6]
    leaves[i % 2] += `M${at(x, y)}q${at(16, 4)} ${at(random.between(18, 34), random.between(18, 34))}q${at(-20, -6)} ${at(-random.between(18, 34), -24)}z`
  }
  canvas.path(leaves[0] ?? '', seen('#3f8a55'))
  canvas.path(leaves[1] ?? '', seen('#7dbb5f'))
}

export function park(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 80 })
  const back = drawHills(art, { y: 40, rise: 18, colour: art.season.leaf, distance: 0.45 })
  drawTrees(art, { kind: 'round', size: 60, count: 20, ground: back, distance: 0.4 })
  const lawn = drawHills(art, { y: 92, rise: 10, colour: art.season.grass, distance: 0.12 })
  drawTrees(art, { kind: 'poplar', size: 74, count: 12, ground: lawn, distance: 0.14, gap: 80 })
  const bend = random.pick([-1, 1])
  // The path begins 9 wide at the lawn's height of 92 and ends 170 wide at the lower edge.
  // Multiplying by bend mirrors its curves, and the trees below use bend as well, so they keep
  // their places beside it.
  canvas.path(`M${at(-bend * 8, 92)}C${at(bend * 150, 130)} ${at(-bend * 180, 180)} ${at(-bend * 60, canvas.bottom)}h${n(170)}C${at(-bend * 20 + 60, 190)} ${at(bend * 200 + 30, 130)} ${at(-bend * 8 + 9, 92)}z`, canvas.down(seen('#f7ecd2', 0.2), seen('#ecd9b4')))
  drawTree(art, bend * 170, 216, 210)
  drawTree(art, -bend * 196, 172, 130, darker(art.season.leaf, 0.12))
  drawTree(art, bend * 40, 130, 62)
  let flowers = ''
  for (let i = 0; i < 40; i++)
    flowers += `M${at(random.between(-290, 290), random.between(236, 296))}h0`
  // Under snow the dots are white; otherwise all 40 flowers share one picked colour.
  canvas.line(flowers, art.season.snow ? '#ffffff' : random.pick(['#ff8fa8', '#ffd35c', '#ffffff', '#c99cf0']), 8)
  if (random.chance(0.4))
    drawBranch(art, -bend)
}
