/*
 * Draws stored and served foods from above, centred on the origin. Each function sets down a bowl,
 * plate or round board first, then builds the food from shadow to highlight, as later shapes cover
 * earlier ones. Repeated pieces are drawn once and stamped at several places, so they share one
 * look and differ only in position, turn or scale.
 */
import type { Art } from '../art'
import { at, dot, n } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBowl, drawOvalPlate, drawPlate, ring, sprinkle, strewn } from './table'

/** Rice, millet or beans in a bowl, as they are sold. */
export function grain(art: Art, colours: readonly string[]) {
  const { canvas, random } = art
  const colour = random.pick(colours)
  drawBowl(art, 182, colour)
  // From dark to light, with new places for each shade, so pale grains lie on top and dark ones
  // show between them.
  for (const shade of [darker(colour, 0.2), colour, lighter(colour, 0.45)])
    canvas.line(strewn(art, 64, 138).map(({ x, y, turn = 0 }) => `M${at(x + random.between(-9, 9), y + random.between(-9, 9))}l${at(6 * Math.cos(turn), 6 * Math.sin(turn))}`).join(''), shade, 10)
  // The scoop's handle comes first so that its bowl hides the near end. Turned by 40 degrees, the
  // far end lands near x = 243, right at the edge of the picture.
  canvas.placed(126, -84, { turn: 40 }, () => {
    canvas.line('M30-4H150', '#c98d55', 16)
    canvas.ellipse(0, -4, 50, 34, canvas.down('#e6b57c', '#b0743f'))
    canvas.ellipse(-2, -6, 38, 23, lighter(colour, 0.2))
  })
}

export function mushrooms(art: Art) {
  const { canvas, random } = art
  const cap = random.pick(['#a8734c', '#8f6248', '#6a4f4a', '#d9a86c'])
  // This compares text: of the four caps only '#6a4f4a' sorts before '#7', so the darkest one
  // alone passes true. A new cap colour is sorted by its first digit too.
  drawPlate(art, 184, cap < '#7')
  canvas.stamped(ring(art, 7, 108, true).map(place => ({ ...place, scale: 0.78 })), () => {
    canvas.path('M-13 2Q-17 40-10 56H12Q18 40 13 2z', canvas.across('#fff6e6', '#d9c3a4'))
    canvas.path('M-52 10Q-50-44 0-46T52 10Q26 24 0 22T-52 10z', canvas.down(lighter(cap, 0.25), darker(cap, 0.16)))
    canvas.line('M-24-18l14 8M6-32l2 14M26-12l-12 6', lighter(cap, 0.55), 4, 0.7)
  })
  sprinkle(art, '#5fb04f', 14, 120, 7)
}

/** Salted eggs, cut open. */
export function eggs(art: Art) {
  const { canvas } = art
  drawPlate(art, 182, true)
  canvas.stamped(ring(art, 6, 106, true), () => {
    canvas.ellipse(4, 8, 38, 50, '#3a2430', 0.24)
    canvas.ellipse(0, 0, 38, 50, canvas.down('#ffffff', '#e4e8e6'))
    canvas.circle(0, 7, 25, canvas.round('#ffb03a', '#ef7a24', '#d95f1c'))
    canvas.line('M-9-2q4-7 10-8', '#fff0cc', 5, 0.8)
  })
}

/** Sticks of fried dough, twisted. */
export function twists(art: Art) {
  const { canvas, random } = art
  // Chosen as a pair, so the strands always match the dough beneath them.
  const [light, dark] = random.pick([['#f3be6a', '#b0702f'], ['#eab060', '#9c5a28']] as const)
  drawOvalPlate(art, 226, 168)
  canvas.stamped(Array.from({ length: 5 }, (_, i) => ({ x: random.between(-8, 8), y: -88 + i * 44, turn: random.between(-9, 9) })), () => {
    canvas.line('M-124 7H130', '#4a1f1c', 38, 0.22)
    canvas.line('M-128 0H128', dark, 38)
    // Eight slanted strokes, 33 apart from -116 to 115, lie across the dark stick and make it look
    // twisted. They end at 127, just within its length.
    canvas.line(Array.from({ length: 8 }, (_, i) => `M${-116 + i * 33} 9l12-18`).join(''), light, 22)
    canvas.line(Array.from({ length: 8 }, (_, i) => `M${-114 + i * 33}-4l5-7`).join(''), lighter(light, 0.5), 5, 0.8)
  })
  sprinkle(art, '#fff6dc', 22, 130, 5)
}

/** Many small bowls, as a feast begins. */
export function feast(art: Art) {
  const { canvas, random } = art
  canvas.circle(8, 14, 214, '#3a2430', 0.2)
  canvas.circle(0, 0, 210, canvas.down('#c98d55', '#8f5a38'))
  canvas.line(`${dot(0, 0, 198)}${dot(0, 0, 62)}`, '#e9bd84', 4, 0.6)
  const foods = ['#c9502f', '#6fb85c', '#f0c060', '#fff3dc', '#a8683f', '#e89a60', '#8f4030', '#e8d49c']
  const first = random.whole(0, 7)
  for (const [i, { x, y }] of ring(art, 7, 132, true).entries()) {
    // Steps of 3 through 8 colours meet each one once before repeating, so up to eight bowls all
    // differ: from first = 2 they go 2, 5, 0, 3, 6, 1, 4, 7.
    const food = foods[(first + i * 3) % 8] ?? '#c9502f'
    const r = i === 7 ? 66 : 54
    canvas.circle(x + 4, y + 8, r, '#3a2430', 0.25)
    canvas.circle(x, y, r, canvas.down('#ffffff', '#dfe3e4'))
    canvas.circle(x, y, r * 0.8, canvas.round(lighter(food, 0.25), food, darker(food, 0.15)))
    canvas.line(strewn(art, 9, r * 0.56).map(place => `M${at(x + place.x, y + place.y)}h${n(r * 0.16)}`).join(''), random.pick([lighter(food, 0.45), darker(food, 0.25)]), r * 0.2, 0.8)
  }
}

/** A bowl under its lid: what is in it, the name says. */
export function covered(art: Art) {
  const { canvas, random } = art
  const [ware, trim] = random.pick([['#f6f1e6', '#3f72b8'], ['#3f6a72', '#e8c27a'], ['#c9573f', '#ffe0a4'], ['#8fb8b0', '#ffffff'], ['#5a4a58', '#e0a63c'], ['#e9c39a', '#a8583c']] as const)
  drawBowl(art, 186, darker(ware, 0.3))
  canvas.circle(0, 4, 156, '#3a2430', 0.3)
  canvas.circle(0, 0, 154, canvas.round(lighter(ware, 0.4), ware, darker(ware, 0.2)))
  canvas.line(`${dot(0, 0, 136)}${dot(0, 0, 66)}`, trim, 6, 0.85)
  const petals = random.whole(6, 10)
  // The petals turn about the centre of the lid, 8 of them by 45 degrees each. They reach from 80
  // to 124, which keeps them clear of the rings at 66 and 136.
  canvas.stamped(Array.from({ length: petals }, (_, i) => ({ x: 0, y: 0, turn: i * 360 / petals })), () => canvas.path('M0-80Q20-100 0-124Q-20-100 0-80z', trim, { opacity: 0.7 }))
  canvas.circle(4, 8, 38, '#3a2430', 0.28)
  canvas.circle(0, 0, 36, canvas.round(lighter(ware, 0.6), ware, darker(ware, 0.3)))
  canvas.line('M-108-58q26-44 66-62', '#ffffff', 11, 0.5)
}
