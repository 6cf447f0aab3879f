/*
 * Provides the settings, the tableware and the scattering of places that the dish painters build
 * on. A background, drawCounter or drawTable, fills the whole canvas and so has to come before any
 * dish. Dishes are painted round the origin in layers: shadow, rim, trim and then the hollow. ring
 * and strewn paint nothing but return places for stamping, and sprinkle turns such places into
 * dots. All randomness comes from art.random and nothing is stored between calls.
 */
import type { Art } from '../art'
import type { Place } from '../canvas'
import { at, n } from '../canvas'
import { darker, lighter } from '../colour'

const tables = ['#e9c39a', '#c98d63', '#8fb8b0', '#f1d9b8', '#6f8fa8', '#e7a48c', '#b9c8a0', '#5f6f7c', '#f0c86e', '#d9dde2'] as const

/** A counter before a softly lit wall, for what is seen from the side. */
export function drawCounter({ canvas, random }: Art) {
  const colour = random.pick(tables)
  canvas.band(canvas.top, canvas.bottom, canvas.down(lighter(colour, 0.62), lighter(colour, 0.36)))
  canvas.circle(random.between(-60, 60), -30, 190, lighter(colour, 0.72), 0.75)
  // The leaves start at about y 90 to 96 at both edges and lean inwards. They come before the
  // counter, whose band from y 92 down hides their lower ends.
  canvas.stamped([{ x: canvas.left, y: 96, turn: -74, scale: 2.2 }, { x: canvas.left + 10, y: 90, turn: -44, scale: 2 }, { x: canvas.right, y: 96, turn: -106, scale: 2.2 }, { x: canvas.right - 10, y: 90, turn: -140, scale: 1.9 }], () => {
    canvas.path('M0 0Q26-30 70-10Q40 24 0 0z', canvas.across('#4f9d5d', '#86c06c'))
    canvas.line('M4 0Q30-6 60-9', '#d5ebb4', 2, 0.7)
  })
  canvas.band(92, canvas.bottom, canvas.down('#dba873', '#b97c4e'))
  canvas.band(92, 100, '#f0cb98')
}

/** A set table from above, lit from the upper left: wood, cloth or a round mat. */
export function drawTable(art: Art) {
  const { canvas, random } = art
  const colour = random.pick(tables)
  canvas.band(canvas.top, canvas.bottom, canvas.round(lighter(colour, 0.3), colour, darker(colour, 0.14)))
  const pattern = random.whole(0, 3)
  let lines = ''
  if (pattern === 0) {
    // One long joint every 78, and between joints two short strokes of grain, 20 and 48 below,
    // with random start and length. All go into one string, so the wood takes a single line call.
    for (let y = canvas.top + 40; y < canvas.bottom; y += 78)
      lines += `M${at(canvas.left, y)}H${n(canvas.right)}M${at(random.between(-260, 200), y + 20)}h${n(random.between(40, 130))}M${at(random.between(-260, 200), y + 48)}h${n(random.between(40, 130))}`
    canvas.line(lines, darker(colour, 0.3), 2, 0.35)
  }
  else if (pattern === 1) {
    for (let x = canvas.left; x < canvas.right; x += 60)
      lines += `M${at(x, canvas.top)}V${n(canvas.bottom)}`
    canvas.line(lines, '#ffffff', 26, 0.16)
  }
  else {
    // Any pattern other than 0 or 1 gives the mat. Its colour comes from the same list as the
    // table's and may be the same one; the lightening still sets it apart.
    const mat = random.pick(tables)
    canvas.circle(0, 0, 246, lighter(mat, 0.15), 0.75)
    canvas.line(`M-232 0a232 232 0 1 0 464 0a232 232 0 1 0-464 0M-212 0a212 212 0 1 0 424 0a212 212 0 1 0-424 0`, '#ffffff', 2.5, 0.5)
  }
  drawSides(art)
}

/**
 * Dresses the edges so that the middle stays free for the dish. With side 1, chopsticks may lie at
 * x 212 and a saucer at the lower right, while the cup stands at the upper left and leaves may lie
 * at the lower left; -1 swaps left and right. Only the cup is drawn each time.
 */
function drawSides(art: Art) {
  const { canvas, random } = art
  const side = random.pick([-1, 1])
  if (random.chance(0.7)) {
    const wood = random.pick(['#7a3f33', '#3d3a4a', '#b9814f'])
    canvas.placed(side * 212, 10, { turn: side * random.between(4, 14) }, () => {
      canvas.line('M-5-190L-9 190M9-190L11 190', '#3a2430', 9, 0.14)
      canvas.line('M-9-196L-13 184M5-196L7 184', wood, 7)
      canvas.line('M-9-196L-10-140M5-196L5.500-140', lighter(wood, 0.55), 7)
    })
  }
  drawCup(art, -side * random.between(196, 226), -random.between(186, 226), random.pick(['#b9773c', '#8fae4f', '#d9a441']))
  if (random.chance(0.6))
    drawSaucer(art, side * random.between(170, 210), random.between(210, 250))
  if (random.chance(0.6))
    drawLeaves(art, -side * 224, 214)
}

/**
 * A soft shadow towards the lower right, fading to nothing at its edge. For r = 186 it has radius
 * 205 and moves by 13 and 22, so it stays hidden under the dish at the upper left. It must be
 * painted before its object.
 */
function drawShadow({ canvas }: Art, x: number, y: number, r: number) {
  canvas.circle(x + r * 0.07, y + r * 0.12, r * 1.1, canvas.round(['#3a2430', 0.6], ['#3a2430', 0.45], ['#3a2430', 0]), 0.8)
}

export function drawCup(art: Art, x: number, y: number, tea: string) {
  const { canvas } = art
  drawShadow(art, x, y, 52)
  canvas.circle(x, y, 50, '#fffaf0')
  canvas.circle(x, y, 41, darker(tea, 0.25))
  canvas.circle(x + 1, y + 3, 38, canvas.round(lighter(tea, 0.3), tea))
  canvas.line(`M${at(x - 24, y - 10)}q6-14 20-17`, '#ffffff', 5, 0.6)
}

function drawSaucer(art: Art, x: number, y: number) {
  const { canvas, random } = art
  drawShadow(art, x, y, 46)
  canvas.circle(x, y, 45, '#eaf0f2')
  canvas.circle(x, y, 34, random.pick(['#6b2f26', '#c9402c', '#5d3a2c', '#e2b04a']))
  canvas.line(`M${at(x - 18, y - 8)}q5-10 16-12`, '#ffffff', 4, 0.45)
}

function drawLeaves({ canvas, random }: Art, x: number, y: number) {
  // The three ranges of turn don't overlap, so no two leaves can point the same way.
  canvas.stamped([{ x, y, turn: random.between(0, 90) }, { x: x + 14, y: y + 8, turn: random.between(120, 200) }, { x: x - 4, y: y + 16, turn: random.between(220, 320), scale: 0.8 }], () => {
    canvas.path('M0 0Q26-30 70-10Q40 24 0 0z', canvas.across('#4f9d5d', '#86c06c'))
    canvas.line('M4 0Q30-6 60-9', '#d5ebb4', 2, 0.7)
  })
}

/**
 * Pairs of body colour and trim. Keep the hex digits in lower case, because the filter below
 * compares them as text.
 */
const wares = [['#fffdf7', '#3f72b8'], ['#f6f1e6', '#c9573f'], ['#3f5560', '#8fb0b8'], ['#dfeae6', '#4f9a8a'], ['#fff4e0', '#e0a63c'], ['#4a3a40', '#c98d63']] as const

/**
 * Digits sort before letters, so a colour passes when its first hex digit, the high one of red, is
 * 0 to 9. Here '#3f5560' and '#4a3a40' pass. At least one must, or drawPlate has nothing to pick
 * for pale food.
 */
const darkWares = wares.filter(([ware]) => ware < '#a')

/** A round bowl, filled up to its rim. */
export function drawBowl(art: Art, r: number, filling: string) {
  drawDish(art, r, art.random.pick(wares))
  // The filling ends at 0.8 of the radius, inside the hollow's 0.86, so a ring of the ware stays
  // visible around it.
  art.canvas.circle(0, r * 0.03, r * 0.8, art.canvas.round(lighter(filling, 0.16), filling, darker(filling, 0.12)))
}

/** A round plate, a dark one under pale food. */
export function drawPlate(art: Art, r: number, pale = false) {
  drawDish(art, r, art.random.pick(pale ? darkWares : wares))
}

function drawDish(art: Art, r: number, [ware, trim]: readonly [string, string]) {
  const { canvas } = art
  drawShadow(art, 0, 0, r)
  canvas.circle(0, 0, r, canvas.down(lighter(ware, 0.3), darker(ware, 0.1)))
  // Two half arcs make the circle, since an SVG arc that ends where it starts draws nothing. For r
  // = 100 it begins at x -94, goes 188 right and then 188 back.
  canvas.line(`M${n(-r * 0.94)} 0a${n(r * 0.94)} ${n(r * 0.94)} 0 1 0 ${n(r * 1.88)} 0a${n(r * 0.94)} ${n(r * 0.94)} 0 1 0 ${n(-r * 1.88)} 0`, trim, r * 0.03)
  // The hollow is shaded the other way round from the rim, dark at the top and light below, which
  // makes it look sunken.
  canvas.circle(0, 0, r * 0.86, canvas.down(darker(ware, 0.2), lighter(ware, 0.2)))
}

export function drawOvalPlate(art: Art, wide: number, high: number) {
  const { canvas, random } = art
  const [ware, trim] = random.pick(wares)
  canvas.ellipse(10, 18, wide * 1.08, high * 1.12, canvas.round(['#3a2430', 0.6], ['#3a2430', 0.4], ['#3a2430', 0]), 0.8)
  canvas.ellipse(0, 0, wide, high, canvas.down(lighter(ware, 0.3), darker(ware, 0.08)))
  canvas.ellipse(0, 0, wide * 0.86, high * 0.8, trim, 0.35)
  canvas.ellipse(0, 2, wide * 0.83, high * 0.77, canvas.down(darker(ware, 0.08), lighter(ware, 0.25)))
}

export function drawSteamer(art: Art, r: number) {
  const { canvas } = art
  drawShadow(art, 0, 0, r)
  canvas.circle(0, 0, r, canvas.round('#b9824a', '#b9824a', '#d9a768'))
  canvas.line(`M${n(-r * 0.93)} 0a${n(r * 0.93)} ${n(r * 0.93)} 0 1 0 ${n(r * 1.86)} 0a${n(r * 0.93)} ${n(r * 0.93)} 0 1 0 ${n(-r * 1.86)} 0`, '#f0cc90', r * 0.05)
  canvas.circle(0, 0, r * 0.86, canvas.round('#e0b97e', '#c99657'))
  let slats = ''
  // Seven slats from x -0.66 to 0.66, as fractions of r. The limit of 0.7 leaves room for rounding
  // in the sum, which could otherwise drop the last one. Each slat is a chord of a circle of about
  // 0.82 r, inside the floor's 0.86; beyond that x the root would be NaN.
  for (let x = -0.66; x < 0.7; x += 0.22)
    slats += `M${at(x * r, -r * Math.sqrt(0.68 - x * x))}V${n(r * Math.sqrt(0.68 - x * x))}`
  canvas.line(slats, '#a8743e', 3, 0.6)
}

/** `count` places round the centre, and one more in it if wanted. */
export function ring({ random }: Art, count: number, r: number, centre = false): Place[] {
  const start = random.between(0, 360)
  const places: Place[] = Array.from({ length: count }, (_, i) => {
    const turn = start + i * 360 / count
    // The extra 90 makes the upper side of a stamped shape face outwards. At angle 0 the place is
    // (r, 0) with a turn of 90.
    return { x: r * Math.cos(turn * Math.PI / 180), y: r * Math.sin(turn * Math.PI / 180), turn: turn + 90 }
  })
  // The middle place is extra, so count 6 gives seven, and being last it is painted on top.
  return centre ? [...places, { x: 0, y: 0, turn: start }] : places
}

/** Places strewn over a round dish. */
export function strewn({ random }: Art, count: number, r: number): Place[] {
  return Array.from({ length: count }, (_, i) => {
    // Steps of 2.4 radians, close to the golden angle, keep successive places apart, and the small
    // random shift hides the spiral.
    const angle = i * 2.4 + random.between(-0.3, 0.3)
    // The square root spreads the places evenly over the area instead of crowding the middle. For
    // 9 places and r 108, the first lies about 23 out and the last about 104, so r itself is never
    // reached.
    const reach = r * Math.sqrt((i + 0.4) / count)
    return { x: reach * Math.cos(angle), y: reach * Math.sin(angle), turn: random.between(0, 360), scale: random.between(0.85, 1.12) }
  })
}

/** Chopped greens, chilli or sesame: dots of one colour. */
export function sprinkle(art: Art, colour: string, count: number, r: number, size: number) {
  // Each dot is a line of no length, visible through its round ends. The extra shift of up to 14
  // each way can carry a dot almost 20 beyond r, so choose r smaller than the area to cover.
  art.canvas.line(strewn(art, count, r).map(({ x, y }) => `M${at(x + art.random.between(-14, 14), y + art.random.between(-14, 14))}h0`).join(''), colour, size)
}

/**
 * Three fixed wisps; t mirrors the bend before it, which gives each its S shape. Call it last, as
 * it is a faint white veil over what is already painted.
 */
export function steam({ canvas }: Art) {
  canvas.line('M-40-60q-20-30 0-60t0-60M10-80q-20-30 0-60t0-60M56-56q-16-26 0-52t0-52', '#ffffff', 9, 0.28)
}
