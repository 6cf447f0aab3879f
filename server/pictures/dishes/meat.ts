/*
 * Paints meat dishes seen from above, centred on the origin. Each function lays a plate first,
 * then stamps its pieces at places from ring or a computed grid; all but the bird end with
 * sprinkle. Later calls cover earlier ones, so the order inside a stamp is the layering: shadow,
 * body, gloss. Nothing is kept between calls, as colours and places come from art.random.
 */
import type { Art } from '../art'
import { darker, lighter } from '../colour'
import { drawOvalPlate, drawPlate, ring, sprinkle } from './table'

/** Pork belly in cubes, glazed: skin above, fat and lean in front. */
export function porkCubes(art: Art) {
  const { canvas } = art
  drawPlate(art, 186)
  canvas.circle(0, 4, 136, canvas.round('#c9742f', '#eab468'), 0.9)
  canvas.stamped(ring(art, 9, 138), () => {
    canvas.path('M-8 34Q-20 4-30-14Q-22-42 0-34Q24-42 30-14Q18 4 8 34z', canvas.down('#3f9a55', '#b9e09a'))
  })
  // Four places, back row first: y is -66 and 54, x is -53 and 53. The cube's own middle lies
  // about 4 below its origin, which the y - 6 roughly evens out.
  canvas.stamped([-60, 60].flatMap(y => [-53, 53].map(x => ({ x, y: y - 6, scale: 1.06 }))), () => {
    canvas.path('M-38-26H46V52Q46 58 38 58H-30Q-38 58-38 52z', '#4a1f1c', { opacity: 0.3 })
    canvas.path('M-40 0H40V42Q40 50 32 50H-32Q-40 50-40 42z', '#8f4328')
    canvas.line('M-36 21H36', '#ffe9c4', 11)
    canvas.line('M-36 38H36', '#e0a878', 4)
    // The skin reaches down to y 14 and must follow the front, whose top edge at y 0 it hides. The
    // fat stripe, 11 wide at y 21, starts at 15.5 and so stays clear of it.
    canvas.path('M-32-42H32Q42-42 42-32V4Q42 14 32 14H-32Q-42 14-42 4V-32Q-42-42-32-42z', canvas.down('#d95a34', '#8a241a'))
    canvas.line('M-30-30Q-20-34 10-33', '#ffffff', 7, 0.7)
    canvas.line('M24-22h0M30-10h0', '#ffffff', 6, 0.5)
  })
  sprinkle(art, '#fff0c8', 22, 92, 5)
}

/** A whole bird from above, its legs to the right; pale when it was boiled. */
export function bird(art: Art, isPale = false) {
  const { canvas, random } = art
  const [light, dark] = isPale ? random.pick([['#fff0c4', '#e0b060'], ['#fbe4b0', '#d9a258']] as const) : random.pick([['#e8843c', '#9c3f22'], ['#d9662f', '#8a2f1e'], ['#f0a04c', '#a85428']] as const)
  drawOvalPlate(art, 234, 170)
  // Only the angles of this ring matter, hence the radius of 1. Dividing by 57.3 turns degrees
  // into radians, and the same turn sets both position and rotation, so the long axis of a leaf
  // points away from the centre: turn 0 puts it flat at (176, 0).
  canvas.stamped(ring(art, 10, 1).map(({ turn = 0 }) => ({ x: 176 * Math.cos(turn / 57.3), y: 114 * Math.sin(turn / 57.3), turn })), () => {
    canvas.path('M-28 0Q-14-24 0-8Q14-26 28 0Q12 20 0 6Q-12 20-28 0z', canvas.down('#8fcf72', '#4a9a58'))
  })
  canvas.placed(-14, 0, { turn: random.between(-14, 14), flip: random.chance(0.5) }, () => {
    canvas.path('M-150 14Q-146-84-40-88Q70-92 112-40Q136 6 112 56Q70 108-40 104Q-146 100-150 14z', '#3a1f1c', { opacity: 0.25 })
    const body = canvas.round(lighter(light, 0.3), light, dark)
    canvas.stamped([{ x: -96, y: -62, turn: -24 }, { x: -96, y: 62, turn: 24 }], () => canvas.ellipse(0, 0, 50, 26, body))
    canvas.path('M-156 0Q-150-88-44-92Q66-94 108-44Q128 0 108 44Q66 94-44 92Q-150 88-156 0z', body)
    canvas.line('M-140 0Q-40 10 70 0', darker(dark, 0.1), 5, 0.4)
    canvas.line('M-112-38Q-82-68-34-70', '#ffffff', 10, 0.55)
    // The two legs mirror each other at y -52 and 52. Their turns of 8 and -8 have opposite signs,
    // which draws the bone ends together behind the body.
    for (const side of [-1, 1]) {
      canvas.placed(56, side * 52, { turn: side * -8 }, () => {
        canvas.line('M80 0H136M138-7h0M138 7h0', '#fff6e2', 17)
        canvas.path('M-72 4Q-66-42-12-42Q42-40 96-11V11Q42 40-12 44Q-66 46-72 4z', darker(dark, 0.15), { opacity: 0.5 })
        canvas.path('M-68 0Q-62-40-10-40Q42-38 94-11V11Q42 36-10 38Q-62 40-68 0z', canvas.down(lighter(light, 0.15), dark))
        canvas.line('M-40-18Q-10-28 26-20', '#ffffff', 7, 0.5)
      })
    }
  })
}

/** Ribs and chops, their bones outwards. */
export function chops(art: Art) {
  const { canvas, random } = art
  const [light, dark] = random.pick([['#d98a58', '#8f4630'], ['#e0985c', '#9c5230'], ['#c9744c', '#7a3628']] as const)
  drawPlate(art, 186)
  canvas.stamped(ring(art, 6, 74), () => {
    canvas.line('M0-10V-84M-7-86h0M7-86h0', '#5a3a3a', 18, 0.2)
    canvas.line('M-3-14V-88M-10-90h0M4-90h0', '#fff3dc', 17)
    canvas.path('M-38-14Q-36-48 0-46Q38-46 40-12Q42 34 4 50Q-36 34-38-14z', '#4a1f1c', { opacity: 0.3 })
    // A pale outline of fat first, then the smaller lean part over it, so that the fat shows as a
    // rim. The bone comes before both and its inner end is hidden.
    canvas.path('M-42-18Q-40-52-3-50Q34-50 36-16Q38 30 0 46Q-40 30-42-18z', canvas.down(lighter(light, 0.5), light))
    canvas.path('M-32-14Q-30-40-3-38Q26-38 26-12Q26 20 0 34Q-30 22-32-14z', canvas.down(light, dark))
    canvas.line('M-20-20Q-10-30 8-28', '#ffffff', 5, 0.55)
  })
  sprinkle(art, '#5fb04f', 20, 120, 8)
  sprinkle(art, '#d93a26', 9, 100, 8)
}

/** Slices, or white rolls, side by side. */
export function platter(art: Art, isWhite = false) {
  const { canvas, random } = art
  const [light, dark] = isWhite ? ['#fffaf0', '#dcc8a4'] : random.pick([['#e0873c', '#9c4526'], ['#c9502f', '#7a2a22'], ['#d96a4a', '#983a32']] as const)
  drawOvalPlate(art, 228, 160)
  canvas.stamped(Array.from({ length: 5 }, (_, i) => ({ x: -140 + i * 70, y: i % 2 ? 104 : -104, turn: i * 50 })), () => {
    canvas.path('M-28 0Q-14-24 0-8Q14-26 28 0Q12 20 0 6Q-12 20-28 0z', canvas.down('#8fcf72', '#4a9a58'))
  })
  // Two rows of eight, with x from -126 to 126. The sine lifts the middle of a row by nearly 10,
  // and turn runs from -8 to 6. A slice is about 50 wide but the step is 36, so each overlaps the
  // one before it.
  const rows = [-40, 34].flatMap(y => Array.from({ length: 8 }, (_, i) => ({ x: -126 + i * 36, y: y - 10 * Math.sin(i / 7 * 3.14), turn: -8 + i * 2 })))
  canvas.stamped(rows, () => {
    canvas.path('M-18-34Q10-46 28-32L32 34Q8 46-14 36z', '#5a2a26', { opacity: 0.25 })
    canvas.path('M-22-38Q6-48 24-36L28 30Q4 42-18 32z', canvas.across(dark, light, lighter(light, 0.2)))
    canvas.path('M10-40Q18-40 24-36L28 30Q22 34 14 35z', '#fbe3c4', { opacity: 0.85 })
    canvas.line('M-12-28Q-10 0-8 20', '#ffffff', 4, 0.35)
  })
  sprinkle(art, '#5fb04f', 15, 84, 8)
}

/**
 * Sliced rounds in two rings, 11 outside and 5 inside. Neighbours in the outer ring are about 62
 * apart and 76 wide, so they overlap, and the inner ring comes later and lies on top.
 */
export function sausages(art: Art) {
  const { canvas } = art
  drawPlate(art, 186)
  canvas.stamped([...ring(art, 11, 110), ...ring(art, 5, 48)], () => {
    canvas.circle(4, 9, 38, '#4a1f1c', 0.28)
    canvas.circle(0, 0, 38, '#8a2a22')
    canvas.circle(-1, -2, 32, canvas.round('#f08a6c', '#d0503c'))
    canvas.line('M-14-14h0M8-18h0M18 2h0M-4 2h0M-18 8h0M6 18h0', '#ffe0cc', 8, 0.85)
  })
  sprinkle(art, '#5fb04f', 16, 130, 8)
}
