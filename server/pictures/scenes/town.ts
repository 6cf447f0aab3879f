/*
 * Paints town scenes, from streets and shopfronts to canals, a manor gate and a night market, on
 * the canvas that art provides. They are layered from far to near, and random picks vary the
 * sizes, styles and sides within fixed limits. The waterside scenes follow a stricter order:
 * canvas.mirrored paints a group and returns a function for its reflection, drawWater paints the
 * surface and returns the glitter, and the two functions are then called in that order. Measures
 * that belong together hang from one local value such as horizon, kerb, shore or ground, so a
 * scene shifts as a whole when that value changes.
 */
import type { Art } from '../art'
import { drawHall, drawHouses, drawLanterns, drawPagoda, drawStoneBridge, greyTown, timberTown, whiteTown } from '../buildings'
import { at, box, n, polygon } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBranch, drawTree, drawTrees, drawWillow } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawBicycle, drawShop, drawStreetSides, streetLooks } from '../streets'
import { drawHills, drawPeaks } from '../terrain'
import { drawSampan, drawWater } from '../water'

/** Looking down an old street: eaves and lanterns on both sides run towards a tower or the hills. */
export function street(art: Art) {
  const { canvas, random, seen } = art
  const look = random.pick([streetLooks.white, streetLooks.grey, streetLooks.timber, streetLooks.timber, streetLooks.pastel])
  const horizon = random.between(50, 86)
  drawSky(art, { horizon, sunX: random.between(-80, 80), sunY: random.between(-150, -40) })
  drawHills(art, { y: horizon - 36, rise: 26, colour: '#6f97ac', distance: 0.5 })
  if (random.chance(0.6))
    drawPagoda(art, random.between(-12, 12), horizon + 18, random.between(110, 160), { floors: random.whole(3, 6) }, 0.25)
  else drawTrees(art, { kind: 'round', size: 44, count: 14, ground: () => horizon + 16, distance: 0.3 })
  const depth = canvas.bottom - horizon
  // The edges of the road run almost to the point (0, horizon). The half-width is 24 at 14 below
  // the horizon, a ratio of about 1.7, and 1.63 times depth at the bottom. The lower corners are
  // worked out from depth because horizon varies between 50 and 86.
  canvas.path(polygon([[-24, horizon + 14], [24, horizon + 14], [depth * 1.63, canvas.bottom], [depth * -1.63, canvas.bottom]]), canvas.down(seen(lighter('#c9bba8', 0.3), 0.2), seen('#a29184')))
  let slabs = ''
  for (let i = 0; i < 9; i++) {
    // Joints grow in length and distance by 1.42 a step: i = 0 gives y = horizon + 16 and a
    // half-width of 24, i = 8 about horizon + 265 and 397. Half-width stays 1.5 times the drop,
    // inside the road's 1.63.
    const scale = 0.16 * 1.42 ** i
    slabs += `M${at(-150 * scale, horizon + 100 * scale)}H${n(150 * scale)}`
  }
  canvas.line(`${slabs}M-8 ${n(horizon + 16)}L-130 ${n(horizon + 280)}M8 ${n(horizon + 16)}L130 ${n(horizon + 280)}`, seen('#6f6060'), 2, 0.3)
  drawStreetSides(art, horizon, look)
  if (random.chance(0.65)) {
    // The lower, narrower string goes first so that the higher, wider one hangs in front.
    drawLanterns(art, -86, 86, horizon - 90, 8, 15)
    drawLanterns(art, -170, 170, horizon - 184, 14, 26)
  }
}

/** A row of shops seen from across the road. */
export function shopfronts(art: Art) {
  const { canvas, random, seen } = art
  const style = random.pick(['arcade', 'arcade', 'timber', 'brick'] as const)
  const kerb = 168
  drawSky(art, { horizon: kerb, sunY: random.between(-190, -90) })
  drawTrees(art, { kind: 'round', size: 70, count: 10, ground: () => 10, distance: 0.5 })
  // The header has no step because a shop's random width decides where the next one begins.
  // Starting 10 to 70 left of the canvas cuts into the first shop, and the last may run past the
  // right edge, so the row has no visible end.
  for (let x = canvas.left - random.between(10, 70); x < canvas.right;) {
    const width = random.between(120, 158)
    drawShop(art, x, kerb, width, random.between(190, 290), style)
    x += width + (style === 'timber' ? 3 : 0)
  }
  // The bands overlap on purpose: paving from 168, road over it from 214, then a kerb strip from
  // 210 to 217 that hides the join.
  canvas.band(kerb, canvas.bottom, canvas.down(seen('#eadfce'), seen('#bfb0a6')))
  canvas.band(kerb + 46, canvas.bottom, canvas.down(seen('#9ba3b0'), seen('#7b8394')))
  canvas.band(kerb + 42, kerb + 49, seen('#f6efe3'))
  if (style === 'timber' || random.chance(0.4))
    drawLanterns(art, canvas.left, canvas.right, 24, 12, 21)
  const side = random.pick([-1, 1])
  drawTree(art, side * 176, kerb + 44, random.between(200, 250))
  if (random.chance(0.7))
    drawBicycle(art, -side * random.between(10, 130), kerb + 38, random.pick(['#e4573d', '#2f9a8a', '#f0a93a', '#3f72c4']))
}

/** A water town: white walls and black roofs along a canal, with an arched bridge. */
export function canal(art: Art) {
  const { canvas, random, seen } = art
  const shore = random.between(70, 96)
  const middle = random.between(-70, 70)
  const town = random.pick([whiteTown, whiteTown, timberTown])
  drawSky(art, { horizon: shore })
  // The town is painted here and its reflection held back as a function. Reflecting before
  // drawWater would leave the reflection underneath the water, and the glitter belongs on top of
  // both.
  const reflect = canvas.mirrored(shore, () => {
    drawHouses(art, shore - 14, 70, town, { distance: 0.42 })
    drawTrees(art, { kind: 'round', size: 62, count: 9, ground: () => shore, distance: 0.24, gap: 50 })
    // The two rows stop 84 either side of middle, a gap of 168. The bridge is given 232, so it
    // laps over the houses by 32 at each end.
    drawHouses(art, shore, 128, town, { to: middle - 84, distance: 0.06 })
    drawHouses(art, shore, 128, town, { from: middle + 84, distance: 0.06 })
    drawStoneBridge(art, middle, shore, 232, random.between(42, 56))
  })
  const glitter = drawWater(art, shore, { colour: '#4f9a97' })
  reflect(0.36)
  glitter()
  canvas.band(shore - 2, shore + 5, seen('#a39a92'))
  drawSampan(art, random.between(-70, 70), shore + random.between(84, 116), random.between(1.1, 1.4), random.chance(0.5))
  const side = random.pick([-1, 1])
  if (random.chance(0.5))
    drawWillow(art, side)
  else
    drawBranch(art, side, '#ffb9cb')
  if (art.light.night || random.chance(0.4))
    drawLanterns(art, canvas.left, middle - 90, shore - 66, 7, 17)
}

/** A white village before the hills, mirrored in its pond. */
export function village(art: Art) {
  const { canvas, random } = art
  const shore = random.between(92, 116)
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 60, rise: 170, colour: '#6f97b0', distance: 0.56 })
  drawMist(art, 46, 100)
  // The peaks and mist are painted outside this group and so stay out of the reflection.
  const reflect = canvas.mirrored(shore, () => {
    const hill = drawHills(art, { y: 22, rise: 22, foot: shore, colour: art.season.leaf, distance: 0.4 })
    drawTrees(art, { kind: 'round', size: 44, count: 22, ground: hill, distance: 0.34 })
    drawHouses(art, shore - 34, 64, whiteTown, { distance: 0.3 })
    drawHouses(art, shore, 108, whiteTown, { distance: 0.03 })
  })
  const glitter = drawWater(art, shore, { colour: '#5a9fa4' })
  reflect(0.4)
  glitter()
  const bank = drawHills(art, { y: 246, rise: 10, colour: art.season.grass })
  const side = random.pick([-1, 1])
  // The ground is read at 180 although the tree may stand anywhere from 150 to 200; rooting it 10
  // deeper allows for the slope between.
  drawTree(art, side * random.between(150, 200), bank(side * 180) + 10, random.between(190, 240))
}

/** An old bridge over a quiet river. */
export function stoneBridge(art: Art) {
  const { canvas, random } = art
  const shore = random.between(96, 120)
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: shore, sunX: -side * random.between(40, 170) })
  const reflect = canvas.mirrored(shore, () => {
    drawHills(art, { y: shore - 100, rise: 40, foot: shore, colour: '#6d9fb4', distance: 0.6 })
    const wood = drawHills(art, { y: shore - 34, rise: 12, foot: shore, colour: art.season.leaf, distance: 0.54 })
    drawTrees(art, { kind: 'round', size: 56, count: 20, ground: wood, distance: 0.48 })
    drawStoneBridge(art, 0, shore, random.between(380, 440), random.between(66, 84))
  })
  const glitter = drawWater(art, shore, { colour: '#4f9a97' })
  reflect(0.36)
  glitter()
  const bank = drawHills(art, { y: 262, rise: 10, colour: art.season.grass })
  drawTree(art, side * 200, bank(side * 200) + 8, random.between(170, 230))
  drawWillow(art, -side)
}

/** The gate of an old family's house: brick walls, dark roofs and two stone drums. */
export function manor(art: Art) {
  const { canvas, random, seen } = art
  const brick = random.pick(['#b3aaa4', '#bfa994', '#a3abb0'])
  const ground = 184
  drawSky(art, { horizon: 100 })
  drawTrees(art, { kind: 'round', size: 84, count: 14, ground: () => 60, distance: 0.45 })
  drawHouses(art, 110, 96, greyTown, { distance: 0.26 })
  // Hides the feet of the houses behind, which stand at y 110.
  canvas.band(78, ground, canvas.down(seen(lighter(brick, 0.16)), seen(darker(brick, 0.12))))
  let courses = ''
  for (let y = 104; y < ground; y += 16)
    courses += `M${at(canvas.left, y)}H${n(canvas.right)}`
  canvas.line(courses, seen(darker(brick, 0.25)), 1.6, 0.35)
  canvas.path(box(canvas.left, 70, canvas.width, 13), seen('#56616c'))
  canvas.band(ground, canvas.bottom, canvas.down(seen('#e6dccd'), seen('#b9ac9f')))
  drawHall(art, 0, ground + 8, random.between(220, 250), { roof: '#56616c', wall: random.pick(['#8f5a40', '#7a4a3a', '#9c4038']), tiers: 1 })
  canvas.path(polygon([[-30, ground + 8], [30, ground + 8], [110, canvas.bottom], [-110, canvas.bottom]]), '#ffffff', { opacity: 0.3 })
  canvas.line(`M-70 ${ground + 10}h0M70 ${ground + 10}h0`, seen('#cfc8c0'), 26)
  drawLanterns(art, -96, 96, ground - 58, 2, 20)
  const side = random.pick([-1, 1])
  drawTree(art, side * 208, 250, random.between(210, 270))
  if (random.chance(0.5))
    drawBranch(art, -side)
}

/** Old roofs under snow mountains. */
export function highTown(art: Art) {
  const { canvas, random } = art
  drawSky(art, { horizon: 60 })
  drawPeaks(art, { y: 70, rise: 250, colour: '#6384b4', distance: 0.26 }, { snow: 0.42, count: 3 })
  drawMist(art, 60, 90)
  const hill = drawHills(art, { y: 70, rise: 12, colour: art.season.leaf, distance: 0.3 })
  drawTrees(art, { kind: 'round', size: 38, count: 20, ground: hill, distance: 0.26 })
  // Stands on the same line, y 140, as the first row of houses and is painted before them, so
  // their roofs can hide its base. The later rows stand lower and are taller, 62, 92 and then 150,
  // and so read as nearer.
  drawPagoda(art, random.between(-80, 80), 140, 140, { floors: 4, wall: '#a5553f', taper: 0.36 }, 0.12)
  drawHouses(art, 140, 62, greyTown, { distance: 0.26 })
  drawHouses(art, 196, 92, random.pick([timberTown, whiteTown]), { distance: 0.1 })
  drawHouses(art, canvas.bottom, 150, timberTown)
  if (random.chance(0.7))
    drawBranch(art, random.pick([-1, 1]), '#ffb9cb')
}

export function nightMarket(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 100, clouds: 0, sunX: random.pick([-1, 1]) * 140, sunY: -210, sunSize: 24 })
  drawHouses(art, 100, 116, random.pick([greyTown, timberTown]), { distance: 0.26 })
  // The first colour skips seen, as the bulbs and the stall interiors do, so the glow keeps its
  // exact value while the ground below it is adjusted.
  canvas.band(98, canvas.bottom, canvas.down('#f7a95c', seen('#a05a58'), seen('#5d4468')))
  drawLanterns(art, canvas.left, canvas.right, -130, 24, 32)
  drawLanterns(art, canvas.left, canvas.right, -58, 14, 22)
  const cloths = ['#ff6b57', '#ffb43d', '#38b2a3', '#4c7cf0', '#f0679a']
  const shift = random.between(-50, 50)
  // The far row comes first. An awning is 168 wide before scaling, so 0.66 gives 111 in steps of
  // 138 and 1.06 gives 178 in steps of 214, which leaves lanes between the stalls. The = 0
  // defaults are there for the type checker, as both rows supply three numbers.
  for (const [size = 0, y = 0, gap = 0] of [[0.66, 138, 138], [1.06, 216, 214]]) {
    for (let i = -2; i <= 2; i++) {
      const cloth = random.pick(cloths)
      const x = i * gap + shift
      if (Math.abs(x) > canvas.right + 60)
        continue
      canvas.placed(x, y, { scale: size }, () => {
        canvas.path('M-74-78H74V0H-74z', canvas.down('#ffe6a6', '#ffb765'))
        canvas.path('M-84-76L-70-112H70L84-76z', seen(cloth, 0.05))
        // Alternate sixths of the awning: 28 of its 168 along the lower edge, about 23 of its 140
        // along the top.
        canvas.path('M-56-76L-47-112H-23L-28-76zM0-76V-112H24L28-76zM56-76L47-112H70L84-76z', '#fff4dc', { opacity: 0.85 })
        canvas.path('M-80-30H80V14H-80z', canvas.down(seen('#b06a48'), seen('#7a4844')))
        canvas.line('M-52-38h0M-24-38h0M4-38h0M32-38h0', '#ff8a4a', 15)
        canvas.path('M36-30v-22q0-12 10-12t10 12v22zM36-70a10 10 0 1 1 20 0z', seen('#3a4a78'))
      })
    }
  }
  const crowd = ['', '']
  for (let i = 0, x = canvas.left; x < canvas.right; i++) {
    x += random.between(44, 66)
    const s = random.between(0.95, 1.25)
    // A figure is a shoulder arch 52 high and a head centred 64 up with a radius of 14, both times
    // s, so the head dips 2 into the shoulders. Neighbours go to alternate strings and get
    // different colours; steps of 44 to 66 against widths of 49 to 65 let them overlap, and the
    // second string is painted wholly over the first.
    crowd[i % 2] += `M${at(x - 26 * s, canvas.bottom)}q0${n(-50 * s)} ${at(26 * s, -52 * s)}t${at(26 * s, 52 * s)}M${at(x - 13 * s, canvas.bottom - 64 * s)}a${n(13 * s)} ${n(14 * s)} 0 1 0 ${n(26 * s)} 0a${n(13 * s)} ${n(14 * s)} 0 1 0 ${n(-26 * s)} 0`
  }
  canvas.path(crowd[0] ?? '', seen('#4a3a6c'))
  canvas.path(crowd[1] ?? '', seen('#6a3f5e'))
}
