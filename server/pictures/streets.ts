/*
 * Draws streets in two ways: a pair of house rows in perspective, and single house fronts seen
 * straight on, with a bicycle to stand before them. `drawStreetSides` projects each corner from a
 * scale and a height, while `drawShop` lays out its parts as shares of its width and height. Both
 * gather shapes of one colour into a single path and paint walls before the details on them. At
 * night windows and shop fronts take lamp colours that skip `seen`, so distance does not dull
 * them.
 */
import type { Art } from './art'
import type { Point } from './canvas'
import { at, box, n, polygon } from './canvas'
import { darker, lighter } from './colour'
import { lamp } from './light'

interface StreetLook {
  walls: readonly string[]
  roof: string
  wood: string
}

/**
 * `satisfies` checks each look but keeps the exact keys, so `streetLooks.timber` stays known to
 * the type checker.
 */
export const streetLooks = {
  white: { walls: ['#fbf6ec', '#f3ecdf'], roof: '#4a5563', wood: '#7a4a3a' },
  grey: { walls: ['#b9aea4', '#a89c94'], roof: '#56616c', wood: '#9c4038' },
  timber: { walls: ['#b9774c', '#a5653f', '#c98a5b'], roof: '#4f4c58', wood: '#6d3d30' },
  pastel: { walls: ['#f7d9a8', '#f2b8a0', '#cfe0d4', '#f5ecd8', '#b8d3e0'], roof: '#c9694a', wood: '#5f7f86' },
} satisfies Record<string, StreetLook>

/** Both sides of a street that runs away from us, house by house from the far end. */
export function drawStreetSides({ canvas, random, seen, light }: Art, horizon: number, look: StreetLook) {
  // Scales at the boundaries between houses, from far to near; each neighbouring pair bounds one
  // house on either side.
  const near = [0.15, 0.23, 0.36, 0.58, 0.95, 1.6]
  // Adds nearer houses until the walls, at 150 times the scale, reach past the wider half of the
  // canvas. For a half of 600, 1.6 gives only 240, so 2.72 (408) and 4.62 (694) are added.
  for (let last = 1.6; last * 150 < Math.max(canvas.right, -canvas.left);)
    near.push(last *= 1.7)

  let lanterns = ''
  for (let i = 0; i < near.length - 1; i++) {
    const [back = 1, front = 1] = [near[i], near[i + 1]]
    // Haze thins from 0.42 at the farthest house to 0.084 at the fifth, and stays 0 for the nearer
    // ones.
    const distance = 0.42 * Math.max(0, 1 - i / 5)
    const paths = { wall: '', shop: '', panes: '', posts: '', eaves: '', roof: '' }
    for (const side of [-1, 1]) {
      // A point `height` above the pavement, where things look `scale` times their size.
      const p = (scale: number, height: number, out = 0): Point => [side * (150 + out) * scale, horizon + (100 - height) * scale]
      // Perspective spaces 1/scale evenly, not the scale itself. Halfway between 0.58 and 0.95
      // this gives 0.72 instead of 0.765, so the middle of a wall lies closer to its far end.
      const along = (part: number) => 1 / ((1 - part) / back + part / front)
      const panel = (from: number, to: number, low: number, high: number) => polygon([p(along(from), low), p(along(from), high), p(along(to), high), p(along(to), low)])
      // The lowest roof edge is 225 - 14 = 211, which keeps the roof clear of the windows, whose
      // tops are at 200.
      const tall = random.between(225, 285)
      paths.wall += panel(0, 1, 0, tall)
      paths.shop += panel(0.08, 0.92, 0, 92)
      paths.panes += panel(0.12, 0.44, 142, 200) + panel(0.56, 0.88, 142, 200)
      paths.posts += panel(0.3, 0.34, 0, 92) + panel(0.62, 0.66, 0, 92)
      paths.eaves += polygon([p(back, 98, -30), p(back, 126), p(front, 126), p(front, 98, -30)])
      paths.roof += polygon([p(back, tall - 14, -36), p(back, tall + 46, 40), p(front, tall + 46, 40), p(front, tall - 14, -36)])
      const [x, y] = p(along(0.5), 82, -26)
      // Only the five basic houses get lanterns, not those added for a wide canvas. They are
      // painted after the loop, so no nearer house hides one.
      lanterns += i < 5 ? `M${at(x, y)}v${n(along(0.5) * 8)}` : ''
    }
    // One pick serves both sides, so houses facing each other share a wall colour though their
    // heights differ.
    const wall = random.pick(look.walls)
    canvas.path(paths.wall, canvas.down(seen(wall, distance), seen(darker(wall, 0.24), distance)))
    canvas.path(paths.shop, light.night ? canvas.down('#ffe2a0', '#f09a4c') : seen(look.wood, distance))
    canvas.path(paths.panes, light.night ? lamp : seen(darker(look.wood, 0.15), distance))
    canvas.path(paths.posts, seen(darker(look.wood, 0.35), distance))
    canvas.path(paths.eaves, seen(look.roof, distance))
    canvas.path(paths.roof, canvas.down(seen(lighter(look.roof, 0.2), distance), seen(darker(look.roof, 0.16), distance)))
  }
  canvas.line(lanterns, light.night ? '#ff7a3d' : '#e0483a', 13)
}

type ShopStyle = 'arcade' | 'timber' | 'brick'

/** A shop house seen from the front. */
export function drawShop({ canvas, random, seen, light }: Art, x: number, y: number, width: number, height: number, style: ShopStyle) {
  const look = { arcade: streetLooks.pastel, timber: streetLooks.timber, brick: { walls: ['#b5654f', '#a8584a', '#c98a6a'], roof: '#6d5560', wood: '#f3e8d6' } }[style]
  const wall = random.pick(look.walls)
  const top = y - height
  const glass = light.night ? lamp : seen('#4f6878')
  const trim = seen(style === 'timber' ? darker(wall, 0.3) : lighter(wall, 0.55))
  canvas.path(box(x, top, width, height), canvas.down(seen(wall), seen(darker(wall, 0.14))))
  if (style === 'timber') {
    canvas.path(`M${at(x - 14, top + 8)}Q${at(x, top + 4)} ${at(x + 14, top - 34)}H${n(x + width - 14)}Q${at(x + width, top + 4)} ${at(x + width + 14, top + 8)}z`, canvas.down(seen(lighter(look.roof, 0.2)), seen(look.roof)))
  }
  else {
    // Both gables rise 22 above the wall: a quadratic curve reaches only half the height of its
    // control point, here 44.
    const crest = random.chance(0.5) ? `M${at(x + width * 0.2, top)}q${at(width * 0.3, -44)} ${at(width * 0.6, 0)}` : box(x + width * 0.3, top - 22, width * 0.4, 24)
    canvas.path(`${box(x - 4, top - 6, width + 8, 12)}${crest}`, trim)
  }
  const floors = height > 230 ? 2 : 1
  const shop = 84
  const paths = { panes: '', frames: '', sills: '' }
  for (let floor = 0; floor < floors; floor++) {
    // `height` must exceed 84, or nothing is left for the upper floors. A height of 264 gives two
    // storeys of 90, with the first sill 102 above the ground and windows 48.6 high.
    const storey = (height - shop) / floors
    const sill = y - shop - floor * storey - storey * 0.2
    for (let i = 0; i < 3; i++) {
      const [left, w, h] = [x + width * (0.11 + i * 0.28), width * 0.2, storey * 0.54]
      // The arch is a half circle of radius `w / 2` on straight sides, so `h` must be at least
      // half of `w`. For 40 by 48.6 the sides are 28.6 and the arch adds 20.
      paths.panes += style === 'timber' ? box(left, sill - h, w, h) : `M${at(left, sill)}v${n(-h + w / 2)}a${n(w / 2)} ${n(w / 2)} 0 0 1 ${n(w)} 0v${n(h - w / 2)}`
      paths.frames += `M${at(left + w / 2, sill)}v${n(-h)}M${at(left, sill - h * 0.5)}h${n(w)}`
    }
    paths.sills += box(x + width * 0.06, sill, width * 0.88, 6)
  }
  canvas.path(paths.panes, glass)
  canvas.line(paths.frames, trim, 2.4)
  canvas.path(paths.sills, trim)
  canvas.path(box(x + width * 0.08, y - shop + 20, width * 0.84, shop - 20), light.night ? canvas.down('#ffe9b0', '#f4a45a') : canvas.down(seen('#7d5848'), seen('#4a3640')))
  canvas.path(box(x + width * 0.4, y - shop + 30, width * 0.2, shop - 30), seen(look.wood))
  const cloth = random.pick(['#e4573d', '#2f9a8a', '#f0a93a', '#3f72c4', '#d9607c'])
  // The awning widens from 6 inside the walls at its top to 2 outside them at its lower edge, 24
  // further down.
  canvas.path(`M${at(x + 6, y - shop + 4)}H${n(x + width - 6)}l8 24H${n(x - 2)}z`, seen(cloth))
  let stripes = ''
  for (let i = 0; i < 4; i++)
    stripes += `M${at(x + 6 + width * (0.1 + i * 0.24), y - shop + 4)}h${n(width * 0.1)}v24h${n(-width * 0.1)}`
  canvas.path(stripes, '#fff6e6', { opacity: 0.85 })
}

/**
 * Both wheels have radius 20 and their centres at -20, so they touch the ground at the given `y`.
 * The frame comes second, to lie over the wheels.
 */
export function drawBicycle({ canvas, seen }: Art, x: number, y: number, colour: string) {
  canvas.placed(x, y, {}, () => {
    canvas.line('M-46-20a20 20 0 1 0 40 0a20 20 0 1 0-40 0M28-20a20 20 0 1 0 40 0a20 20 0 1 0-40 0', seen('#3a3644'), 4)
    canvas.line('M-26-20L-10-52H32L48-20M-10-52L8-20L32-52M8-20H-26M-14-60h-12M-10-52l-3-8M32-52l-4-14h12', seen(colour), 5)
  })
}
