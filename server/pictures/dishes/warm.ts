/*
 * Paints the hot dishes, one function for each kind, as layers of shapes around the middle of the
 * dish at 0, 0. A function first lays down its bowl, plate, steamer or pot, then the food and what
 * garnishes it; what is painted later covers what came before, so the order of calls is part of
 * the picture. Many pieces are one shape stamped at a list of places, each with x, y and often a
 * turn. Colours and variants are drawn from `art.random`, whose sequence the steps share, so a
 * draw added or moved changes the choices that follow it.
 */
import type { Art } from '../art'
import { at, dot, n } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBowl, drawPlate, drawSteamer, ring, sprinkle, steam, strewn } from './table'

const broths = ['#d9883c', '#e8b968', '#c9502c', '#efdcb0'] as const

export function noodles(art: Art) {
  const { canvas, random } = art
  const broth = random.pick(broths)
  const noodle = random.pick(['#f8e0a0', '#fff3d6', '#f0c878'])
  drawBowl(art, 178, broth)
  // Strands fall by turns into two groups, one path string each, so that each group can have its
  // own tone and bend.
  const strands = ['', '']
  for (let i = 0; i < 22; i++) {
    // 6.3 is a hair more than a full turn of 6.283 radians, so a strand may run in any direction.
    const angle = random.between(0, 6.3)
    const [x, y] = [Math.cos(angle) * random.between(20, 76), Math.sin(angle) * random.between(20, 76)]
    const r = random.between(26, 64)
    // An arc of radius r that starts r behind the strand's point and heads across the angle,
    // flattened to 0.7 in height. At angle 0 and r 50 it starts 50 to the left and ends 70 higher.
    // Its ends are never more than 2r apart, the widest that an arc of this radius can span, and
    // `i % 2` as the sweep flag bends the two groups opposite ways.
    strands[i % 2] += `M${at(x - r * Math.cos(angle), y - r * Math.sin(angle))}a${n(r)} ${n(r)} 0 0 ${i % 2} ${at(2 * r * Math.sin(angle), -2 * r * Math.cos(angle) * 0.7)}`
  }
  // Both groups go down first in a darker tone at width 13; the strands of 9 and 8 on top leave 2
  // units or a little more of it as an edge on either side.
  canvas.line(strands.join(''), darker(noodle, 0.32), 13, 0.75)
  canvas.line(strands[0] ?? '', noodle, 9)
  canvas.line(strands[1] ?? '', lighter(noodle, 0.35), 8)
  // Drawn before the egg is decided: egg and greens take this side and the meat the other, whether
  // there is an egg or not.
  const side = random.pick([-1, 1])
  if (random.chance(0.55)) {
    canvas.placed(side * 56, -40, { turn: random.between(-30, 30) }, () => {
      canvas.ellipse(0, 0, 42, 32, '#ffffff')
      canvas.ellipse(2, 1, 22, 19, canvas.round('#ffb52e', '#f78f1e'))
    })
  }
  // With side 1 the slices lie at x -74, -58 and -42, y -1, 26 and 53, turned by -28, -20 and -12.
  // For side -1 the middle one moves to 58 while the steps of 16 and 27 stay, so the fan is no
  // mirror image.
  canvas.stamped([-1, 0, 1].map(i => ({ x: -side * 58 + i * 16, y: 26 + i * 27, turn: -side * 20 + i * 8 })), () => {
    canvas.path('M-46-14Q-10-30 44-16Q52 4 40 18Q0 4-42 16Q-54 2-46-14z', canvas.down('#c9744c', '#8f4632'))
    canvas.line('M-36-6Q0-18 38-6', '#f3c4a0', 5, 0.8)
  })
  canvas.stamped([{ x: side * 60, y: 58, turn: 20 }, { x: side * 84, y: 34, turn: -20 }], () => {
    canvas.path('M0 30Q-8 0-30-16Q-18-40 4-28Q30-38 32-12Q10 0 8 30z', canvas.down('#4fa45c', '#a8d890'))
  })
  sprinkle(art, '#5fb04f', 22, 116, 9)
  if (random.chance(0.5))
    sprinkle(art, '#d93a26', 12, 110, 7)
}

export function hotpot(art: Art) {
  const { canvas, random } = art
  canvas.circle(10, 20, 206, '#3a2430', 0.2)
  // The handles reach in to x 186 while the rim has a radius of 194, so the rim, painted next,
  // hides the joint.
  canvas.path('M-226-26h40v52h-40zM186-26h40v52h-40z', '#8f6a3c')
  canvas.circle(0, 0, 194, canvas.down('#f3cf8a', '#a8743c'))
  canvas.circle(0, 0, 176, '#6d4630')
  const red = canvas.round('#f2663a', '#c92f20')
  if (random.chance(0.6)) {
    canvas.circle(0, 0, 170, canvas.round('#fff0cc', '#f0d498'))
    // The red half is bounded by the right side of the circle and by an S of two arcs of 85, half
    // of the 170. The line below follows the same S from the other end, where each arc needs the
    // opposite sweep flag; change one with the other.
    canvas.path('M0-170A170 170 0 0 1 0 170A85 85 0 0 1 0 0A85 85 0 0 0 0-170z', red)
    canvas.line('M0-170A85 85 0 0 1 0 0A85 85 0 0 0 0 170', '#b98a52', 9)
    sprinkle(art, '#6fb85c', 9, 150, 10)
  }
  else {
    canvas.circle(0, 0, 170, red)
    canvas.circle(0, 0, 48, canvas.down('#f3cf8a', '#a8743c'))
    canvas.circle(0, 0, 34, canvas.round('#ffb52e', '#5d2a26'))
  }
  // Places within 64 of the middle are dropped, which keeps them off the round opening there, so
  // fewer than nine pieces may show: (60, 20) is 63 away and goes, (60, 30) is 67 away and stays.
  // The split pot gets the same gap.
  canvas.stamped(strewn(art, 9, 138).filter(({ x, y }) => Math.hypot(x, y) > 64), () => {
    canvas.path('M-30-12Q-14-28 0-14T30-14Q34 6 22 16Q4 2-10 14T-32 8z', canvas.across('#f7b5a2', '#e07a68'))
    canvas.line('M-22-4Q-10-14 2-3T24-6', '#fff0e6', 4, 0.85)
  })
  // Negating x mirrors a place, so it stays as far from the middle as before: (40, 10) becomes
  // (-40, 10).
  canvas.stamped(strewn(art, 6, 120).map(place => ({ ...place, x: place.x * -1 })), () => {
    canvas.path('M-22 2Q0-6 24-10Q8 12-22 2z', '#b3211c')
    canvas.line('M24-10l8-5', '#4f9d5d', 4)
  })
  canvas.stamped(ring(art, 3, 116), () => {
    canvas.path('M-22 4Q-26-24 0-26T22 4Q0 14-22 4z', canvas.down('#b98158', '#835038'))
    canvas.line('M-9-8l18-4M0-18v16', '#f3dcae', 4)
  })
  canvas.line(strewn(art, 16, 150).map(({ x, y }) => dot(x, y, 5)).join(''), '#ffffff', 1.8, 0.5)
  steam(art)
}

export function dumplings(art: Art) {
  const { canvas, random } = art
  // A light and a dark tone for each dough; `as const` keeps them as pairs, so the type checker
  // knows that both entries are there.
  const skin = random.pick([['#fff8e8', '#ead3a8'], ['#fff1d0', '#e0b878'], ['#eef6dc', '#bcd49a']] as const)
  if (random.chance(0.5))
    drawSteamer(art, 182)
  else drawPlate(art, 182, true)
  canvas.stamped(ring(art, 7, 106, true), () => {
    canvas.path('M-46 16Q-50-26 0-32Q50-26 46 16Q24 30 0 30T-46 16z', '#5a3a3a', { opacity: 0.22 })
    canvas.path('M-46 8Q-48-32 0-36Q48-32 46 8Q24 22 0 22T-46 8z', canvas.down(skin[0], skin[1]))
    canvas.line('M-44 6Q-20 14 0 12T44 6M-30-14q4 10 2 20M-14-22q3 14 1 28M2-24q2 14 0 30M18-21q0 12-2 26M32-12q0 8-3 16', darker(skin[1], 0.16), 2.6, 0.8)
  })
}

export function buns(art: Art) {
  const { canvas, random } = art
  // One draw settles three things together: plate or steamer, the brown or pale third tone of the
  // dough, and whether anything is sprinkled at the end.
  const crisp = random.chance(0.4)
  if (crisp)
    drawPlate(art, 180, true)
  else drawSteamer(art, 182)
  canvas.stamped(ring(art, 6, 108, true), () => {
    canvas.circle(3, 7, 48, '#5a3a3a', 0.22)
    canvas.circle(0, 0, 47, canvas.round('#fffdf6', '#fbf0dc', crisp ? '#d99c50' : '#e6cfa8'))
    canvas.line('M0-4Q14-16 10-36M2-2Q22-8 34-24M3 2Q24 8 40 0M0 4Q16 18 28 28M-2 4Q2 24 0 40M-4 2Q-14 18-30 28M-4-1Q-24 2-40-4M-3-4Q-18-14-26-30', '#cfae80', 2.6, 0.7)
    // Covers the inner ends of the eight folds, which start no more than 5 units from the middle.
    canvas.circle(0, 0, 5, '#cfae80')
  })
  if (crisp) {
    sprinkle(art, '#4a3a40', 26, 140, 5)
    sprinkle(art, '#5fb04f', 18, 140, 7)
  }
}

/**
 * Without a filling the pieces are bean curd or meat by chance, 'curd' fixes bean curd, and a pair
 * of colours gives five round balls instead.
 */
export function soup(art: Art, filling?: 'curd' | readonly [light: string, dark: string]) {
  const { canvas, random } = art
  const broth = random.pick(['#f0d498', '#e8a04c', '#fff0d4', '#c98a4a', '#d9532f'])
  drawBowl(art, 176, broth)
  const beanCurd = () => {
    canvas.path('M-30-20L24-26L32 18L-24 26z', darker(broth, 0.3), { opacity: 0.5 })
    canvas.path('M-30-24L24-30L30 12L-26 20z', canvas.down('#fffdf4', '#efdcba'))
  }
  const meat = () => {
    canvas.path('M-34-12Q-6-30 30-16Q42 6 26 20Q-4 12-30 20Q-44 4-34-12z', canvas.down('#c9805c', '#8f4c38'))
    canvas.line('M-26-4Q0-14 28-4', '#f0c4a4', 4, 0.8)
  }
  if (filling && filling !== 'curd') {
    canvas.stamped(ring(art, 5, 82, true), () => {
      canvas.circle(3, 8, 38, darker(broth, 0.35), 0.5)
      // The spread adds the pair to a lighter tone of its first colour, which makes three tones.
      canvas.circle(0, 0, 38, canvas.round(lighter(filling[0], 0.3), ...filling))
      canvas.line('M-19-10q6-13 18-14', '#ffffff', 6, 0.8)
    })
  }
  else {
    // The shape is picked once for the whole bowl, so curd and meat don't mix.
    canvas.stamped(strewn(art, random.whole(7, 10), 112), filling ? beanCurd : random.pick([beanCurd, meat]))
  }
  canvas.stamped(strewn(art, 4, 90).map(({ x, y, turn }) => ({ x: -x, y, turn })), () => canvas.path('M-26 0Q-8-20 26-8Q12 16-26 0z', '#5fae5a'))
  // The drop size comes from the place itself, without another draw: x = -37 gives 4 + 37 % 5 = 6,
  // and the result stays from 4 to just under 9.
  canvas.line(strewn(art, 14, 124).map(({ x, y }) => dot(x, y, 4 + Math.abs(x) % 5)).join(''), '#fff3c4', 2, 0.65)
  sprinkle(art, random.pick(['#5fb04f', '#d93a26', '#6fb85c']), 20, 118, 7)
  canvas.placed(150, -96, { turn: 36 }, () => {
    // The handle goes first: the spoon's bowl reaches from x -32 to 52 and covers the handle's
    // start at 40.
    canvas.line('M40-10H150', '#e8eef0', 13)
    canvas.ellipse(10, -10, 42, 26, canvas.down('#ffffff', '#c3d0d6'))
  })
}

export function rice(art: Art) {
  const { canvas, random } = art
  drawBowl(art, 178, '#fff9ea')
  // The grains share one path and so one colour, each a stroke 7 units long; a place without a
  // turn gets one that points straight right.
  canvas.line(strewn(art, 70, 128).map(({ x, y, turn = 0 }) => `M${at(x, y)}l${at(7 * Math.cos(turn), 7 * Math.sin(turn))}`).join(''), random.chance(0.4) ? '#f0c060' : '#efe2c8', 6)
  const meat = random.pick([['#d9803c', '#93452c'], ['#b9402c', '#7a2a26'], ['#e8b060', '#b0703c']] as const)
  // The slices run from (-78, -34) to (47, 1). They are about 42 wide but only 25 apart, so
  // neighbours overlap.
  canvas.stamped(Array.from({ length: 6 }, (_, i) => ({ x: -78 + i * 25, y: -34 + i * 7, turn: 14 })), () => {
    canvas.path('M-18-52Q6-60 20-48L24 46Q4 58-16 48z', canvas.across(meat[1], meat[0], lighter(meat[0], 0.2)))
    canvas.line('M14-44L18 40', lighter(meat[0], 0.6), 5, 0.7)
  })
  canvas.stamped([{ x: 60, y: 78, turn: -20 }, { x: 22, y: 92, turn: 10 }, { x: -24, y: 94, turn: 30 }], () => {
    canvas.path('M0 34Q-8 4-28-12Q-18-38 4-28Q28-36 30-12Q10 4 8 34z', canvas.down('#3f9a55', '#b9e09a'))
  })
  canvas.circle(86, -56, 38, '#ffffff')
  canvas.circle(88, -55, 19, canvas.round('#ffc23d', '#f5931e'))
  sprinkle(art, '#5fb04f', 14, 110, 7)
}

export function skewers(art: Art) {
  const { canvas, random } = art
  const turn = random.between(-24, 24)
  canvas.placed(0, 0, { turn }, () => {
    canvas.path('M-206-142H206Q226-142 226-122V130Q226 150 206 150H-206Q-226 150-226 130V-122Q-226-142-206-142z', '#3a2430', { opacity: 0.22 })
    canvas.path('M-212-152H212Q230-152 230-134V118Q230 136 212 136H-212Q-230 136-230 118V-134Q-230-152-212-152z', canvas.down('#56626e', '#39424e'))
    canvas.path('M-196-134H196V118H-196z', '#ffffff', { opacity: 0.08 })
  })
  const meat = random.pick([['#d98048', '#8f3f28'], ['#e8a25c', '#b3592c'], ['#f0b8a0', '#d07058']] as const)
  const green = random.chance(0.5)
  // The sticks follow the tray's turn: each is moved sideways by 52 times its sine. At 24 degrees
  // the last one, i = 4, goes to x = 2 × -52 × 0.41, about -42, and y = 92, while at 0 the five
  // lie straight below each other. Sine takes radians, hence the conversion.
  canvas.stamped(Array.from({ length: 5 }, (_, i) => ({ x: (i - 2) * -52 * Math.sin(turn * Math.PI / 180), y: (i - 2) * 50 - 8, turn: turn + random.between(-3, 3) })), () => {
    canvas.line('M-214 0H236', '#e8c48a', 6)
    for (let x = -150; x < 150; x += 52) {
      // x runs through -150, -98, -46, 6, 58 and 110, which divided by 52 and rounded give -3 to
      // 2. With `green` the pieces at -98, 6 and 110 are vegetables; -2 % 2 is -0, which still
      // equals 0.
      const vegetable = green && Math.round(x / 52) % 2 === 0
      canvas.path(`M${x - 22}-15Q${x}-25 ${x + 21}-15Q${x + 28} 2 ${x + 20} 16Q${x} 24 ${x - 21} 15Q${x - 29} 0 ${x - 22}-15z`, vegetable ? canvas.down('#8fcf5f', '#4a9a48') : canvas.down(meat[0], meat[1]))
    }
    // One glint for each of the six pieces, starting 10 left of its centre; another spacing in the
    // loop needs other numbers here.
    canvas.line('M-160-8h14M-108-9h14M-56-8h14M-4-9h14M48-8h14M100-9h14', '#ffffff', 4, 0.45)
  })
  sprinkle(art, '#d93a26', 20, 150, 6)
  sprinkle(art, '#f6e6b8', 26, 150, 5)
}

/** Cubes, slices and strips in sauce: what comes hot from the wok. */
export function wok(art: Art, isTofu = false) {
  const { canvas, random } = art
  drawBowl(art, 180, random.pick(isTofu ? ['#c9402a', '#b33a28'] : ['#b8683a', '#d98a3c', '#c9502c']))
  // Tofu has a single pair of tones and takes no draw here.
  const food = isTofu ? ['#fff6e2', '#f0d6a4'] as const : random.pick([['#f0b070', '#b0602f'], ['#e89a60', '#9c4a2e'], ['#f3bc7c', '#c9743c']] as const)
  canvas.stamped(strewn(art, 15, 116), () => {
    canvas.path('M-25-19Q2-29 26-20Q34 2 25 23Q0 31-23 22Q-33 2-25-19z', '#4a1f1c', { opacity: 0.3 })
    canvas.path('M-26-24Q0-32 24-24Q31-4 22 15Q0 23-24 15Q-32-4-26-24z', canvas.down(food[0], food[1]))
    canvas.line('M-14-16q10-5 22-2', '#ffffff', 4, 0.55)
  })
  // Swapping x and y mirrors a place over the diagonal, (40, -10) to (-10, 40), so it keeps its
  // distance from the middle.
  canvas.stamped(strewn(art, 6, 104).map(({ x, y, turn }) => ({ x: y, y: x, turn })), () => {
    canvas.path('M-24 2Q0-8 26-10Q8 14-24 2z', '#d3261e')
    canvas.line('M26-10l7-4', '#4f9d5d', 4)
  })
  sprinkle(art, '#6fc05c', 26, 122, 9)
}

export function greens(art: Art) {
  const { canvas } = art
  drawPlate(art, 184)
  canvas.stamped(strewn(art, 18, 104), () => {
    // The stalk is painted before the leaf, which begins at x -6 and covers the stalk's end at 10.
    canvas.line('M-54 4Q-20-6 10 0', '#d3e8a8', 13)
    canvas.path('M-6 0Q10-34 56-22Q74 0 52 24Q8 30-6 0z', canvas.across('#6fb85c', '#2f8a48'))
    canvas.line('M0 0Q24-6 48 0', '#cfe8a0', 4, 0.8)
  })
  sprinkle(art, '#fff6e2', 14, 110, 11)
  sprinkle(art, '#e0402c', 8, 110, 9)
}

/** A lidded clay pot with something slowly cooked. */
export function stew(art: Art) {
  const { canvas, random } = art
  const clay = random.pick(['#8f5a40', '#4a4650', '#a8734c'])
  canvas.circle(10, 20, 200, '#3a2430', 0.2)
  canvas.path('M-224-30Q-230 0-224 30H-170V-30zM224-30Q230 0 224 30H170V-30z', darker(clay, 0.2))
  canvas.circle(0, 0, 188, canvas.down(lighter(clay, 0.25), darker(clay, 0.2)))
  const broth = random.pick(['#e8b968', '#c98242', '#d9682f'])
  canvas.circle(0, 0, 166, darker(clay, 0.45))
  // The broth is 6 smaller than the opening and sits 4 lower, so the dark inner wall shows 10 wide
  // at the top and 2 at the bottom, which gives depth.
  canvas.circle(0, 4, 160, canvas.round(lighter(broth, 0.25), broth, darker(broth, 0.2)))
  canvas.stamped(strewn(art, 8, 110), () => {
    canvas.path('M-38-14Q-10-36 32-20Q50 4 30 26Q-6 36-34 20Q-50 4-38-14z', canvas.down('#f0b47c', '#b0683c'))
    canvas.line('M-24-10Q0-22 26-10', '#fff0d4', 5, 0.6)
  })
  canvas.stamped(ring(art, 3, 78), () => {
    canvas.circle(0, 0, 24, '#d98038')
    canvas.circle(0, 0, 18, '#f29a4a')
  })
  sprinkle(art, '#6fb85c', 18, 120, 9)
  sprinkle(art, '#c9302c', 6, 110, 12)
  steam(art)
}
