/*
 * Draws the parts of a modern skyline: rows of random towers, a single landmark, a big wheel and a
 * plane. Towers and wheel collect path strings in a loop and paint them afterwards, so shapes of
 * one kind share one fill and later layers cover earlier ones. Landmark and plane are fixed
 * outlines in their own coordinates, which Canvas.placed moves, scales and turns. Colours mostly
 * pass through the Art's `seen`, while lit windows and some bright details are given directly.
 */
import type { Art } from './art'
import { at, box, dot, n, polygon } from './canvas'
import { darker, lighter } from './colour'

interface Blocks {
  y: number
  height: number
  distance: number
  colour?: string
  width?: number
  /** Half the width left lower in the middle, for a landmark. */
  gap?: number
}

/** A row of towers, with some of their windows lit. */
export function drawBlocks({ canvas, random, seen, light }: Art, { y, height, distance, colour = '#6f8fb5', width = 44, gap = 0 }: Blocks) {
  const paths = { towers: '', sides: '', windows: '' }
  for (let x = canvas.left - 10; x < canvas.right;) {
    const w = width * random.between(0.6, 1.2)
    const middle = Math.abs(x + w / 2)
    // Towers whose centre lies within `gap` of x = 0 shrink to 0.45, which keeps the view to a
    // landmark open. At height 200 they are about 38 to 90 high there, elsewhere 84 to 200.
    const h = height * random.between(0.42, 1) * (middle < gap ? 0.45 : 1)
    const top = y - h
    // 0 gives a slanted top, 1 a block with a mast, 2 a rounded cap; any other value leaves the
    // roof flat.
    const crown = random.whole(0, 3)
    paths.towers += crown === 0 ? polygon([[x, y], [x, top + w * 0.4], [x + w, top], [x + w, y]]) : box(x, top, w, h)
    if (crown === 1)
      paths.towers += box(x + w * 0.25, top - w * 0.35, w * 0.5, w * 0.36) + box(x + w * 0.47, top - w * 0.9, w * 0.06, w * 0.6)
    if (crown === 2)
      paths.towers += `M${at(x, top + 1)}a${n(w / 2)} ${n(w * 0.36)} 0 0 1 ${n(w)} 0z`
    // Under a slanted top the shaded side starts 0.2 * w lower, because the roof edge has dropped
    // 0.152 * w at this place and the shade would otherwise stick out into the sky.
    paths.sides += box(x + w * 0.62, top + (crown === 0 ? w * 0.2 : 0), w * 0.38, h)
    // One dash at most per 16 units of height. The longest starts at 0.18 of the width and ends at
    // 0.8, so it stays within the tower.
    for (let row = top + w * 0.5; row < y - 8; row += 16) {
      if (random.chance(light.night ? 0.75 : 0.5))
        paths.windows += `M${at(x + w * 0.18, row)}h${n(w * random.pick([0.2, 0.42, 0.62]))}`
    }
    x += w + random.between(1, width * 0.35)
  }
  // The foot is hazier than the top by 0.25, held at 1: a row at distance 0.9 fades out completely
  // at the ground.
  canvas.path(paths.towers, canvas.down(seen(lighter(colour, 0.2), distance), seen(colour, Math.min(1, distance + 0.25))))
  canvas.path(paths.sides, seen(darker(colour, 0.3), distance), { opacity: 0.35 })
  canvas.line(paths.windows, light.night ? '#ffdc94' : '#ffffff', 3, light.night ? 0.85 * (1 - distance * 0.6) : 0.4)
}

export type Landmark = 'pearl' | 'waist' | 'spire' | 'twist' | 'needle' | 'goblet' | 'sail'

/** A tower everybody knows its city by; 320 high at scale 1. */
export function drawLandmark({ canvas, seen, light }: Art, kind: Landmark, y: number, scale = 1) {
  const glow = light.night
  // The origin is moved to the foot of the tower, so the outlines count upwards in negative y.
  // Their tips lie 300 to 335 above it before `scale` is applied.
  canvas.placed(0, y, { scale }, () => {
    if (kind === 'pearl') {
      const rose = canvas.across(seen('#ff9db0'), seen('#d94f74'), seen('#8f3460'))
      const steel = canvas.across(seen('#e8edf5'), seen('#a4b0c8'))
      canvas.path(`${polygon([[-44, 0], [-36, 0], [-12, -70], [-18, -70]])}${polygon([[44, 0], [36, 0], [12, -70], [18, -70]])}${box(-15, -215, 7, 215)}${box(-3.5, -215, 7, 215)}${box(8, -215, 7, 215)}${polygon([[-5, -215], [5, -215], [1.5, -335], [-1.5, -335]])}`, steel)
      canvas.path(dot(0, -84, 32) + dot(0, -206, 24) + dot(0, -252, 10) + dot(-26, -24, 8) + dot(26, -24, 8) + dot(0, -130, 6) + dot(0, -158, 6), rose)
      canvas.line('M-30-84h60M-23-206h46', glow ? '#ffe3a0' : '#ffffff', 3, 0.8)
    }
    else if (kind === 'waist') {
      canvas.path('M-34 0Q-2-130-22-262L22-250Q2-130 34 0z', canvas.down(seen('#ff8fb0'), seen('#8f7be8'), seen('#42b8d8')), { opacity: 0.9 })
      canvas.line('M-30-20L22-66M-22-60L14-108M-16-100L9-150M-12-140L12-196M-14-186L18-240M30-20L-22-66M22-60L-14-108M16-100L-10-150M11-140L-14-196M13-186L-20-240', '#ffffff', 1.6, 0.65)
      canvas.line('M0-256V-335', seen('#e8edf5'), 4)
    }
    else if (kind === 'twist') {
      canvas.path('M-42 0Q-44-150-22-300L16-318Q42-140 42 0z', canvas.across(seen('#d8ecf8'), seen('#7fb2d6'), seen('#44719f')))
      canvas.path('M-6 0Q18-140-4-309L16-318Q42-140 42 0z', seen('#2f5a8a'), { opacity: 0.45 })
      canvas.line('M-41-40H42M-40-90H40M-38-140H37M-34-190H33M-30-240H27', '#ffffff', 2, 0.5)
    }
    else if (kind === 'goblet') {
      canvas.path('M-30 0Q-20-150-34-300H34Q20-150 30 0z', canvas.across(seen('#e9d3b4'), seen('#b98f6a'), seen('#6d5060')))
      canvas.line('M-14-4Q-8-150-17-292M0-4V-292M14-4Q8-150 17-292', '#ffffff', 2, 0.45)
    }
    else if (kind === 'sail') {
      canvas.path('M-40 0Q-44-200 18-310Q44-140 40 0z', canvas.across(seen('#f4fbff'), seen('#8fc4de'), seen('#4a86b0')))
      canvas.line('M-39-50H40M-36-100H38M-30-150H34M-20-200H29M-6-250H23', '#ffffff', 2, 0.6)
    }
    else {
      // Spire and needle share this last branch. A new kind without a branch of its own would be
      // drawn as the needle.
      const wide = kind === 'spire'
      const body = canvas.across(seen('#e6f0f8'), seen('#93b4d2'), seen('#4b6d96'))
      if (wide) {
        canvas.path(polygon([[-36, 0], [-36, -190], [-24, -236], [-10, -262], [0, -335], [10, -262], [24, -236], [36, -190], [36, 0]]), body)
        canvas.line('M-20-4V-230M0-4V-262M20-4V-230', '#ffffff', 2, 0.5)
      }
      else {
        canvas.path(`${polygon([[-20, 0], [-6, -60], [-5, -200], [5, -200], [6, -60], [20, 0]])}M-26-200Q-30-226-14-236H14Q30-226 26-200Q14-186 0-186T-26-200z${polygon([[-4, -236], [4, -236], [1, -335], [-1, -335]])}`, body)
        canvas.line('M-26-212h52', glow ? '#ffe3a0' : '#ffffff', 4, 0.8)
      }
    }
  })
}

export function drawWheel({ canvas, seen, random }: Art, x: number, y: number, r: number) {
  // The number must be even, since cabins take their colour by turns and an odd number would put
  // two of the same colour side by side.
  const cabins = 14
  const paths = { spokes: '', odd: '', even: '' }
  // In radians. Cabins are 2π / 14, about 0.45, apart, so a turn of up to 0.4 is enough to vary
  // where they stand.
  const turn = random() * 0.4
  for (let i = 0; i < cabins; i++) {
    const angle = turn + i * 2 * Math.PI / cabins
    const [dx, dy] = [Math.cos(angle) * r, Math.sin(angle) * r]
    paths.spokes += `M${at(x, y)}l${at(dx, dy)}`
    paths[i % 2 ? 'odd' : 'even'] += dot(x + dx, y + dy + 5, r * 0.085)
  }
  const steel = seen('#ffffff')
  canvas.line(`M${at(x - r * 0.5, y + r * 1.25)}L${at(x, y)}L${at(x + r * 0.5, y + r * 1.25)}`, seen('#5a6c9a'), r * 0.07)
  canvas.line(paths.spokes, steel, 1.6, 0.7)
  canvas.line(dot(x, y, r) + dot(x, y, r * 0.82), steel, 4, 0.95)
  canvas.path(paths.odd, '#ff7a6b')
  canvas.path(paths.even, '#ffc94d')
  canvas.circle(x, y, r * 0.1, '#ff7a6b')
}

export function drawPlane({ canvas, seen }: Art, x: number, y: number, scale: number, turn: number) {
  // The nose points right and a positive turn is clockwise, so a negative `turn` makes the plane
  // climb. The far wing and tail come before the body and the near wing after it, which gives the
  // depth.
  canvas.placed(x, y, { scale, turn }, () => {
    canvas.path('M-18-6L-62-62H-44L18-8z', seen('#b9c9de'))
    canvas.path('M-96-8L-118-46H-100L-72-10z', seen('#3a7bfd'))
    canvas.path('M-112-2Q-104-16-70-16H76Q112-14 122 2Q108 14 70 14H-64Q-104 14-112-2z', canvas.down('#ffffff', seen('#c3d2e6')))
    canvas.path('M-8 4L-54 56H-34L34 6z', canvas.down(seen('#e8eff8'), seen('#93a8c6')))
    canvas.path('M92-9Q108-6 113 0H90z', seen('#33507c'))
    canvas.line('M-60-4H78', seen('#5d7cab'), 3.5, 0.7)
  })
}
