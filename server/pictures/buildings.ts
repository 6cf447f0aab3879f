/*
 * Draws halls, tiered towers, a city wall, house rows, lanterns and a bridge as SVG paths on the
 * canvas of the given Art. For the buildings y is the ground line and heights are subtracted from
 * it, since y grows downwards. Shapes of one colour are mostly gathered in one string and painted
 * together, so a gradient spans the whole group and the order of the paint calls decides what
 * covers what. roofPath serves halls, pagodas and plain houses, and drawCityGate sets a drawHall
 * on its wall. Chance comes from the Art's own random, so an added or moved draw changes the
 * pictures of existing seeds.
 */
import type { Art } from './art'
import { at, box, n, polygon } from './canvas'
import { darker, lighter } from './colour'
import { lamp } from './light'

/** A roof with upturned eaves; `ridge` is the ridge's share of the width. */
export function roofPath(x: number, y: number, width: number, height: number, ridge = 0.5) {
  // y is the flat underside of the eaves; the tips curl up by `tip` and the ridge lies `height`
  // above. With width 100, height 20 and ridge 0.5 the flat part runs from x - 33 to x + 33, the
  // tips stand at x ± 50 and 6.8 higher, and the ridge spans x - 25 to x + 25.
  const [half, tip, top] = [width / 2, height * 0.34, width * ridge / 2]
  return `M${at(x - half, y - tip)}Q${at(x - half * 0.86, y)} ${at(x - half * 0.66, y)}H${n(x + half * 0.66)}Q${at(x + half * 0.86, y)} ${at(x + half, y - tip)}Q${at(x + top + (half - top) * 0.28, y - height * 0.36)} ${at(x + top, y - height)}H${n(x - top)}Q${at(x - top - (half - top) * 0.28, y - height * 0.36)} ${at(x - half, y - tip)}z`
}

interface HallLook {
  roof?: string
  wall?: string
  tiers?: 1 | 2
  steps?: boolean
}

/** A timber hall on its stone terrace. */
export function drawHall({ canvas, seen, light }: Art, x: number, y: number, width: number, { roof = '#e6a63c', wall = '#b8413a', tiers = 2, steps = true }: HallLook = {}, distance = 0) {
  const tall = width * 0.17
  const stone = seen('#f3ead9', distance)
  const base = steps ? width * 0.1 : width * 0.03
  const floor = y - base
  if (steps) {
    canvas.path(box(x - width * 0.56, y - base / 2, width * 1.12, base / 2), stone)
    canvas.path(box(x - width * 0.49, floor, width * 0.98, base / 2), seen('#ffffff', distance))
    canvas.path(polygon([[x - width * 0.07, floor], [x + width * 0.07, floor], [x + width * 0.12, y], [x - width * 0.12, y]]), seen('#d9cfc2', distance))
  }
  const roofFill = canvas.down(seen(lighter(roof, 0.28), distance), seen(darker(roof, 0.18), distance))
  // The lower tier must come first, because the upper wall is painted over the lower ridge. At
  // width 200 the upper floor lies 54 above the lower one, while the lower roof reaches up to
  // about 68.
  const levels = tiers === 2 ? [{ w: width, y: floor }, { w: width * 0.72, y: floor - tall - width * 0.1 }] : [{ w: width, y: floor }]
  for (const level of levels) {
    const body = level.w * 0.78
    canvas.path(box(x - body / 2, level.y - tall, body, tall), seen(wall, distance))
    // The roof comes down to 0.82 of the wall's height, so of this dark strip only the part from
    // 0.72 to 0.82 shows, as shade under the eaves.
    canvas.path(box(x - body / 2, level.y - tall, body, tall * 0.28), seen(darker(wall, 0.4), distance))
    const bays = 5
    let openings = ''
    for (let i = 0; i < bays; i++)
      openings += box(x - body / 2 + body * (i + 0.2) / bays, level.y - tall * 0.66, body * 0.6 / bays, tall * 0.66)
    canvas.path(openings, light.night ? lamp : seen(darker(wall, 0.5), distance))
    canvas.path(roofPath(x, level.y - tall * 0.82, level.w * 1.14, width * 0.2, 0.62), roofFill)
  }
  const top = (levels.at(-1)?.y ?? y) - tall * 0.82 - width * 0.2
  // Half the ridge of the top roof is 1.14 * 0.62 / 2, about 0.353 of the tier's width, so 0.36
  // lets the ridge beam stand out a little at both ends. Change it together with the roofPath call
  // above.
  const ridge = (levels.at(-1)?.w ?? width) * 0.36
  canvas.line(`M${at(x - ridge, top - 2)}q${at(3, 2)} ${at(7, 2)}H${n(x + ridge - 7)}q${at(4, 0)} ${at(7, -2)}`, seen(darker(roof, 0.35), distance), width * 0.02)
}

export interface PagodaLook {
  floors?: number
  wall?: string
  roof?: string
  /** How much narrower the top is, from 0 to 1. */
  taper?: number
}

export function drawPagoda({ canvas, seen, light }: Art, x: number, y: number, height: number, { floors = 7, wall = '#c9573f', roof = '#3f5560', taper = 0.5 }: PagodaLook = {}, distance = 0) {
  const step = height * 0.86 / floors
  const base = height * 0.3
  const paths = { body: '', roofs: '', windows: '' }
  for (let i = 0; i < floors; i++) {
    // The share is taken from i / floors, so the top storey stays a little wider than `taper`
    // suggests: with 7 floors and 0.5 it has 0.57 of the base width. Even a taper of 1 leaves it 1
    // / floors.
    const width = base * (1 - taper * i / floors)
    const floor = y - i * step
    paths.body += box(x - width * 0.33, floor - step, width * 0.66, step)
    paths.windows += box(x - width * 0.2, floor - step * 0.55, width * 0.1, step * 0.5) + box(x - width * 0.05, floor - step * 0.6, width * 0.1, step * 0.55) + box(x + width * 0.1, floor - step * 0.55, width * 0.1, step * 0.5)
    // A roof ends 1.2 steps above its floor, so it overlaps the foot of the next storey and hides
    // the joint. The last one has a short ridge and looks pointed.
    paths.roofs += roofPath(x, floor - step * 0.7, width * 1.16, step * 0.5, i === floors - 1 ? 0.1 : 0.62)
  }
  const shaded = seen(darker(wall, 0.28), distance)
  canvas.path(paths.body, canvas.across(seen(lighter(wall, 0.18), distance), seen(wall, distance), shaded))
  canvas.path(paths.windows, light.night ? lamp : seen(darker(wall, 0.55), distance))
  canvas.path(paths.roofs, canvas.across(seen(lighter(roof, 0.18), distance), seen(roof, distance), seen(darker(roof, 0.25), distance)))
  // This is the ridge of the last roof, where the mast starts. For height 140 and 7 floors the
  // storeys take 120.4, the overhang 3.4 and the mast 15.4, together about the height asked for.
  const top = y - floors * step - step * 0.2
  canvas.line(`M${at(x, top)}v${n(-height * 0.11)}M${at(x - 4, top - height * 0.03)}h8M${at(x - 2.5, top - height * 0.06)}h5`, seen('#d8a441', distance), Math.max(2, height * 0.011))
}

/** A brick city wall across the picture with a gate, and a tower on top. */
export function drawCityGate(art: Art, y: number, height: number, distance = 0) {
  const { canvas, random, seen, light } = art
  const brick = random.pick(['#a08a82', '#a08a82', '#8f969c', '#b98f72'])
  let teeth = ''
  // Teeth are 12 wide with gaps of 10, and 11 high from 10 above the wall, so they sink 1 into it
  // and leave no seam.
  for (let x = canvas.left; x < canvas.right; x += 22)
    teeth += box(x, y - height - 10, 12, 11)
  canvas.path(`${teeth}${box(canvas.left, y - height, canvas.width, height)}`, canvas.down(seen(lighter(brick, 0.12), distance), seen(darker(brick, 0.25), distance)))
  const front = 130
  canvas.path(polygon([[-front, y - height - 12], [front, y - height - 12], [front + 16, y], [-front - 16, y]]), canvas.down(seen(lighter(brick, 0.3), distance), seen(brick, distance)))
  let courses = ''
  // Each course is 3 longer at both ends than the one above, which keeps it just inside the
  // slanted sides of the gate front: these spread from 130 to 146.
  for (let row = 1; row < 5; row++)
    courses += `M${at(-front - row * 3, y - height + row * height / 5)}h${n(front * 2 + row * 6)}`
  canvas.line(courses, seen(darker(brick, 0.2), distance), 1.5, 0.35)
  canvas.path(`M-34 ${n(y)}v${n(-height * 0.42)}a34 34 0 0 1 68 0V${n(y)}z`, light.night ? lamp : seen('#47343c', distance))
  // The arguments are drawn from random in the order written: width, roof, wall, tiers. Swapping
  // them would give other halls for the same seed.
  drawHall(art, 0, y - height - 10, random.between(200, 250), { roof: random.pick(['#4b6470', '#4b6470', '#5f7a5c', '#d99a3c', '#6b5a58']), wall: random.pick(['#a63e38', '#8f5a40']), tiers: random.pick([1, 2, 2]), steps: false }, distance)
}

interface TownLook {
  wall: string
  roof: string
  /** Stepped gables that rise above the roofs. */
  gables: boolean
}

export const whiteTown: TownLook = { wall: '#fbf6ec', roof: '#4a5563', gables: true }
export const greyTown: TownLook = { wall: '#b9aea4', roof: '#56616c', gables: false }
export const timberTown: TownLook = { wall: '#c58a5b', roof: '#5a5560', gables: false }

/** A row of old houses with their eaves towards us. */
export function drawHouses({ canvas, random, seen, light }: Art, y: number, size: number, look: TownLook, { from = canvas.left - 10, to = canvas.right + 10, distance = 0 } = {}) {
  const paths = { walls: '', roofs: '', windows: '', doors: '' }
  // A row that ends inside the picture starts no house within 0.4 of `size` before `to`, though
  // the last one may still reach past it. A row that leaves the picture goes on to `to`, so the
  // edge stays filled.
  for (let x = from; x < (to < canvas.right ? to - size * 0.4 : to);) {
    const width = size * random.between(0.8, 1.35)
    const height = size * random.between(0.55, 1.05)
    const top = y - height
    paths.walls += box(x, top, width, height)
    // Chance is asked only in a town with gables, so switching `gables` also shifts the draws of
    // the houses after it.
    if (look.gables && random.chance(0.6)) {
      const step = size * 0.13
      paths.walls += box(x + width * 0.2, top - step * 2, width * 0.6, step * 2) + box(x + width * 0.36, top - step * 3, width * 0.28, step)
      paths.roofs += box(x - 3, top - 4, width * 0.23, 7) + box(x + width * 0.8, top - 4, width * 0.2 + 3, 7) + box(x + width * 0.17, top - step * 2 - 4, width * 0.22, 7) + box(x + width * 0.61, top - step * 2 - 4, width * 0.22, 7) + box(x + width * 0.33, top - step * 3 - 5, width * 0.34, 8)
    }
    else {
      paths.roofs += roofPath(x + width / 2, top + 3, width * 1.16, size * 0.34, 0.8)
    }
    const panes = width > size ? 3 : 2
    for (let i = 0; i < panes; i++)
      paths[i === 1 && height < size * 0.8 ? 'doors' : 'windows'] += box(x + width * (i + 0.3) / panes, y - height * 0.72, width * 0.4 / panes, height * 0.24)
    // Neighbours overlap by 1 to 4 so that no sky shows between them. The narrowest house is 0.8
    // of `size`, so a size of 5 or less could keep x from moving on.
    x += width - random.between(1, 4)
  }
  canvas.path(paths.walls, canvas.down(seen(look.wall, distance), seen(darker(look.wall, 0.16), distance)))
  canvas.path(paths.doors, seen('#6d4638', distance))
  canvas.path(paths.windows, light.night ? lamp : seen('#5b4a4c', distance))
  canvas.path(paths.roofs, canvas.down(seen(lighter(look.roof, 0.16), distance), seen(darker(look.roof, 0.2), distance)))
}

/** Red lanterns on strings, sagging between the given ends. */
export function drawLanterns({ canvas, seen, light }: Art, left: number, right: number, y: number, sag: number, size: number) {
  const count = Math.max(3, Math.round((right - left) / (size * 2.6)))
  const paths = { cord: `M${at(left, y)}Q${at((left + right) / 2, y + sag * 2)} ${at(right, y)}`, lamps: '', ends: '' }
  for (let i = 0; i < count; i++) {
    const part = (i + 0.5) / count
    const x = left + (right - left) * part
    // The cord's control point hangs 2 * sag below its ends, so the curve itself drops by 4 * sag
    // * part * (1 - part), which is `sag` in the middle. Using the same formula here keeps the
    // lamps under the cord.
    const hang = y + 4 * sag * part * (1 - part) + size * 0.6
    paths.lamps += `M${at(x - size * 0.5, hang)}a${n(size * 0.5)} ${n(size * 0.42)} 0 1 0 ${n(size)} 0a${n(size * 0.5)} ${n(size * 0.42)} 0 1 0 ${n(-size)} 0`
    paths.ends += `M${at(x - size * 0.18, hang - size * 0.44)}h${n(size * 0.36)}M${at(x - size * 0.18, hang + size * 0.44)}h${n(size * 0.36)}M${at(x, hang + size * 0.5)}v${n(size * 0.4)}`
  }
  canvas.line(paths.cord, seen('#5a3a3a'), 1.5, 0.8)
  canvas.path(paths.lamps, light.night ? canvas.down('#ff9a4d', '#f0432f') : canvas.down('#f0604a', '#c9302c'))
  canvas.line(paths.ends, light.night ? lamp : '#f2b84b', size * 0.12)
}

export function drawStoneBridge({ canvas, seen }: Art, x: number, y: number, width: number, rise: number) {
  const stone = '#d8cfc4'
  const half = width / 2
  // The opening is a half circle of radius 0.42 * half, and the deck peaks at 1.05 * rise. At
  // width 200 the opening is 42 high, so `rise` must be above 40 or it cuts through the deck.
  canvas.path(`M${at(x - half, y)}Q${at(x, y - rise * 2.1)} ${at(x + half, y)}H${n(x + half * 0.42)}A${n(half * 0.42)} ${n(half * 0.42)} 0 0 0 ${at(x - half * 0.42, y)}z`, canvas.down(seen(lighter(stone, 0.3)), seen(darker(stone, 0.22))))
  canvas.line(`M${at(x - half, y - 8)}Q${at(x, y - rise * 2.1 - 10)} ${at(x + half, y - 8)}`, seen(darker(stone, 0.12)), 4)
  let posts = ''
  // The posts follow the deck's curve, 4 * t * (1 - t) * 1.05 * rise, and leave out both ends. At
  // 13 high they stand above the rail, which runs 8 to 9 over the deck.
  for (let i = 1; i < 9; i++) {
    const t = i / 9
    posts += `M${at(x - half + width * t, y - 4 * t * (1 - t) * rise * 1.05)}v-13`
  }
  canvas.line(posts, seen(darker(stone, 0.12)), 3)
}
