import type { Art } from '../art'
import { at, dot, n } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBowl, drawCup, drawOvalPlate, drawPlate, ring, sprinkle, strewn } from './table'

export function pastry(art: Art) {
  const { canvas, random } = art
  const [light, dark] = random.pick([['#f6c470', '#c47a34'], ['#fbe3b0', '#d9a055'], ['#f5b8c0', '#d97a90'], ['#cfe0a0', '#8aa856'], ['#fff6e6', '#e0c498']] as const)
  drawPlate(art, 182)
  const shape = random.whole(0, 2)
  canvas.stamped(ring(art, 6, 104, true), () => {
    if (shape === 0) {
      canvas.circle(3, 8, 46, '#5a3a3a', 0.22)
      canvas.circle(0, 0, 46, canvas.round(lighter(light, 0.3), light, dark))
      canvas.line(`${dot(0, 0, 34)}M0-24Q14-12 0 0Q-14-12 0-24M0 24Q14 12 0 0Q-14 12 0 24M-24 0Q-12 14 0 0Q-12-14-24 0M24 0Q12 14 0 0Q12-14 24 0`, dark, 3, 0.75)
    }
    else if (shape === 1) {
      canvas.path('M-36-26H40V44H-36z', '#5a3a3a', { opacity: 0.2 })
      canvas.path('M-40-34H38V36H-40z', canvas.down(lighter(light, 0.25), light))
      canvas.path('M-40 14H38V36H-40z', dark, { opacity: 0.6 })
      canvas.line('M-26-20H24M-26-8H24', '#ffffff', 3, 0.6)
      canvas.circle(-1, -14, 9, '#d9432f')
    }
    else {
      canvas.path(Array.from({ length: 8 }, (_, i) => dot(30 * Math.cos(i * 0.785), 30 * Math.sin(i * 0.785), 16)).join(''), canvas.round(lighter(light, 0.3), light, dark))
      canvas.circle(0, 0, 26, lighter(light, 0.2))
      canvas.circle(0, 0, 11, '#e0603c')
    }
  })
  sprinkle(art, '#fff6dc', 24, 140, 5)
}

/** Flat breads and pancakes. */
export function bread(art: Art) {
  const { canvas, random } = art
  const [light, dark] = random.pick([['#f0c27a', '#b9743a'], ['#f6d79c', '#c98a48'], ['#e0a058', '#9c5a2c']] as const)
  drawOvalPlate(art, 226, 172)
  canvas.stamped([{ x: -74, y: -36, turn: 10 }, { x: 76, y: -30, turn: 100 }, { x: 0, y: 34, turn: 200 }], () => {
    canvas.circle(4, 10, 100, '#5a3a3a', 0.22)
    canvas.circle(0, 0, 100, canvas.round(lighter(light, 0.25), light, dark))
    canvas.line(`${dot(0, 0, 78)}M-40-40q40 20 80 0M-52 0q50 22 104 0M-40 38q40 18 80 0`, dark, 5, 0.45)
    canvas.line('M-50-20h0M10-56h0M44 10h0M-10 24h0M-30 58h0M30 52h0M60-30h0M-62 26h0', darker(dark, 0.1), 13, 0.4)
    canvas.line('M-30-62h5M20-20h5M-14-10h5M54 34h5M-44 8h5M4 66h5M-8-40h5M36-44h5', '#fff3d4', 6)
  })
}

export function tea(art: Art) {
  const { canvas, random } = art
  const leaf = random.pick(['#a8bf4f', '#c98a3c', '#b9502c', '#d9b04a'])
  const pot = random.pick(['#9c4f38', '#3f6a72', '#f6f1e6', '#5a4a58'])
  canvas.ellipse(-20, 34, 190, 150, '#3a2430', 0.16)
  canvas.path('M-190-150H190Q214-150 214-126V130Q214 154 190 154H-190Q-214 154-214 130V-126Q-214-150-190-150z', canvas.down('#b98052', '#8a5638'))
  canvas.line(Array.from({ length: 8 }, (_, i) => `M-190 ${-116 + i * 34}H190`).join(''), '#5f3828', 3, 0.35)
  canvas.circle(-52, -26, 106, '#2f1c20', 0.25)
  canvas.path('M34-44Q84-60 108-104L124-92Q110-30 44-6z', darker(pot, 0.12))
  canvas.line('M-146-40Q-206-60-196-8T-140 14', darker(pot, 0.2), 17)
  canvas.circle(-58, -34, 100, canvas.round(lighter(pot, 0.35), pot, darker(pot, 0.22)))
  canvas.circle(-58, -34, 58, canvas.down(lighter(pot, 0.25), darker(pot, 0.1)))
  canvas.circle(-58, -36, 17, darker(pot, 0.25))
  canvas.circle(-60, -40, 11, lighter(pot, 0.3))
  canvas.line('M-126-66q14-34 44-44', '#ffffff', 8, 0.45)
  drawCup(art, 124, 20, leaf)
  drawCup(art, 66, 104, leaf)
  canvas.line(strewn(art, 20, 44).map(({ x, y, turn = 0 }) => `M${at(-120 + x, 112 + y * 0.5)}l${at(11 * Math.cos(turn), 8 * Math.sin(turn))}`).join(''), '#4f7a3c', 6)
}

export function fruit(art: Art) {
  const { canvas, random } = art
  const [light, dark] = random.pick([['#ffcf4d', '#f08a2c'], ['#ff8a72', '#d3322c'], ['#ffb46a', '#e86a34'], ['#b98ad9', '#5d3a8f'], ['#f58aa0', '#b92c50']] as const)
  const small = random.chance(0.4)
  drawBowl(art, 182, '#efe3cc')
  canvas.stamped(small ? strewn(art, 30, 130) : ring(art, 7, 92, true), () => {
    const r = small ? 25 : 50
    canvas.circle(3, r * 0.16, r, '#4a1f2c', 0.28)
    canvas.circle(0, 0, r, canvas.round(lighter(light, 0.35), light, dark))
    canvas.line(`M${n(-r * 0.46)} ${n(-r * 0.3)}q${n(r * 0.16)} ${n(-r * 0.3)} ${n(r * 0.42)} ${n(-r * 0.36)}`, '#ffffff', r * 0.13, 0.7)
    canvas.line(`M0 ${n(-r * 0.1)}q4-8 10-12`, '#6d4630', r * 0.1)
  })
  canvas.stamped(strewn(art, 5, 120), () => canvas.path('M0 0Q18-30 58-18Q40 18 0 0z', canvas.across('#4f9d5d', '#9bd07c')))
}

/** Cold bowls: jelly, sweet soup, yoghurt, ice. */
export function dessert(art: Art) {
  const { canvas, random } = art
  const base = random.pick(['#fff8ee', '#f6d9e0', '#e9d0f0', '#fbe6b4', '#8f5a48'])
  drawBowl(art, 172, base)
  canvas.stamped(strewn(art, 9, 108), () => {
    canvas.path('M-22-22H22V22H-22z', canvas.down(['#ffffff', 0.95], ['#bfe4ea', 0.7]))
    canvas.line('M-14-14h14', '#ffffff', 4)
  })
  const toppings = ['#f0514a', '#ffb02e', '#8a4fb0', '#7fc45c', '#7a3a30'] as const
  for (let i = 0; i < 3; i++)
    sprinkle(art, random.pick(toppings), 7, 112, 20 - i * 4)
  canvas.line(strewn(art, 10, 100).map(({ x, y }) => `M${at(x - 4, y - 5)}h0`).join(''), '#ffffff', 5, 0.75)
  canvas.stamped([{ x: 10, y: -10, turn: -50 }, { x: 16, y: -14, turn: 20 }], () => canvas.path('M0 0Q16-26 52-16Q36 16 0 0z', canvas.across('#3f9a5d', '#9bd07c')))
}

/** Drinks in tall glasses, from the side. */
export function drink({ canvas }: Art, kind: 'milk' | 'beer' | 'wine') {
  const colours = { milk: ['#f3cfa4', '#b97a4c'], beer: ['#ffd45c', '#eb9a24'], wine: ['#a83a52', '#641f38'] } as const
  const [light, dark] = colours[kind]
  for (const [x = 0, y = 0, scale = 0] of [[-86, 96, 0.84], [64, 140, 1.12]]) {
    canvas.placed(x, y, { scale }, () => {
      canvas.ellipse(8, 2, 90, 16, '#3a2430', 0.22)
      if (kind === 'wine') {
        canvas.path('M-52 0Q0-14 52 0Q0 12-52 0zM-5-90H5V-4H-5z', '#ffffff', { opacity: 0.85 })
        canvas.path('M-62-250Q-80-88 0-84Q80-88 62-250z', '#ffffff', { opacity: 0.4 })
        canvas.path('M-68-178Q-66-92 0-90T68-178z', canvas.down(light, dark))
        canvas.ellipse(0, -178, 68, 10, lighter(light, 0.25))
        canvas.line('M-44-232Q-52-180-44-150', '#ffffff', 7, 0.7)
        return
      }
      if (kind === 'beer')
        canvas.line('M66-170Q124-170 118-100T62-44', '#ffffff', 18, 0.75)
      canvas.path('M-72-236H72L62-8Q60 4 48 4H-48Q-60 4-62-8z', '#ffffff', { opacity: 0.55 })
      canvas.path('M-63-196H63L55-12Q54-6 46-6H-46Q-54-6-55-12z', canvas.down(light, dark))
      if (kind === 'beer') {
        canvas.path('M-76-236Q-84-262-54-264Q-40-288-10-276Q22-292 42-268Q84-266 74-230Q70-196 52-192Q34-176 14-194Q-10-176-30-194Q-72-190-76-236z', canvas.down('#ffffff', '#fbeccc'))
        canvas.line('M-30-60h0M10-100h0M30-40h0M-14-130h0M22-150h0M-38-110h0', '#fff6d4', 8, 0.8)
      }
      else {
        canvas.line('M-32-26h0M-10-20h0M14-24h0M36-28h0M-22-44h0M4-42h0M26-46h0', '#3a2430', 17)
        canvas.line('M14-60L34-300', '#ff7a6b', 11)
        canvas.ellipse(0, -196, 63, 10, lighter(light, 0.5))
      }
      canvas.line('M-50-176L-44-50', '#ffffff', 8, 0.5)
    })
  }
}

export function iceCream(art: Art) {
  const { canvas, random } = art
  const colours = ['#fff3d6', '#f7b5c0', '#8f5a48', '#bfe0a8', '#f6c35c'] as const
  drawOvalPlate(art, 226, 168)
  for (const [i, x] of [-104, 0, 104].entries()) {
    const colour = random.pick(colours)
    canvas.placed(x, 0, { turn: 12 + i * 4 }, () => {
      canvas.path('M-8 70H12V136H-8z', '#d9a768')
      canvas.path('M-36 86V-74Q-36-112 4-112T44-74V86z', '#3a2430', { opacity: 0.18 })
      canvas.path('M-42 78V-80Q-42-120 0-120T42-80V78Q42 86 34 86H-34Q-42 86-42 78z', canvas.across(lighter(colour, 0.35), colour, darker(colour, 0.12)))
      canvas.line('M-16-84V50M14-84V50', darker(colour, 0.2), 7, 0.25)
      canvas.line('M-30-78q4-20 16-26', '#ffffff', 7, 0.8)
    })
  }
}

/** Crabs, shells and prawns. */
export function seafood(art: Art) {
  const { canvas, random } = art
  const crab = random.chance(0.5)
  drawOvalPlate(art, 232, 168)
  canvas.stamped(ring(art, 4, 122), () => canvas.path('M-30 0Q-14-24 0-8Q14-26 30 0Q12 20 0 6Q-12 20-30 0z', canvas.down('#8fcf72', '#4a9a58')))
  if (crab) {
    canvas.stamped([{ x: -76, y: 6, turn: -14, scale: 0.92 }, { x: 84, y: 0, turn: 16, scale: 0.92 }], () => {
      canvas.line('M-60-4L-96-16L-104 14M-58 14L-90 18L-92 46M-46 30L-72 46L-68 70M60-4L96-16L104 14M58 14L90 18L92 46M46 30L72 46L68 70M-46-28L-70-60M46-28L70-60', '#c9402a', 12)
      canvas.path('M-70-60Q-104-84-74-112Q-70-94-58-92Q-50-104-54-116Q-26-96-52-62zM70-60Q104-84 74-112Q70-94 58-92Q50-104 54-116Q26-96 52-62z', '#e0502f')
      canvas.path('M-68 0Q-66-48 0-50T68 0Q60 46 0 48T-68 0z', canvas.down('#ff8a52', '#cc3a26'))
      canvas.line('M-36-18Q0-34 36-18M-16 10q16 10 32 0', '#ffd0a4', 6, 0.7)
      canvas.line('M-16-50v-12M16-50v-12', '#2c2b3c', 7)
    })
  }
  else {
    canvas.stamped(strewn(art, 9, 112).map(({ x, y, turn }) => ({ x: x * 1.25, y: y * 0.85, turn })), () => {
      canvas.line('M-30 18Q-44-30 4-32T34 16', '#5a2a26', 30, 0.18)
      canvas.line('M-30 12Q-42-34 4-36T34 10', '#e8603a', 27)
      canvas.line('M-34-4l14-4M-22-28l8 12M4-42v15M28-26l-10 11M40-2l-14 0', '#ffc09a', 5)
      canvas.path('M24 14L52 18L44 36L30 26L18 36z', '#cc3f28')
    })
  }
  canvas.stamped([{ x: -4, y: 84 }, { x: 34, y: 92, turn: 40 }], () => {
    canvas.circle(0, 0, 27, '#f7d23c')
    canvas.circle(0, 0, 22, '#fff3a8')
    canvas.line('M-18 0H18M-9-16L9 16M9-16L-9 16', '#f0c030', 3)
  })
}

/** Gifts to take home: a box or a jar with its ribbon. */
export function gift(art: Art, kind: 'box' | 'jar') {
  const { canvas, random } = art
  const colour = random.pick(['#c9402f', '#2f7a72', '#e0a03c', '#3f5f9c', '#d96a7c'])
  if (kind === 'jar') {
    for (const [x = 0, y = 0, s = 0] of [[-92, 110, 0.86], [62, 146, 1.1]]) {
      canvas.placed(x, y, { scale: s }, () => {
        canvas.ellipse(10, 0, 106, 18, '#3a2430', 0.24)
        canvas.path('M-86-180Q-96-170-94-130V-20Q-94 6-68 6H68Q94 6 94-20V-130Q96-170 86-180z', canvas.across(lighter(colour, 0.25), colour, darker(colour, 0.3)))
        canvas.path('M-76-226H76Q84-226 84-218V-184H-84V-218Q-84-226-76-226z', canvas.across('#f7d58a', '#c98f3c'))
        canvas.path('M-94-130H94V-36H-94z', '#fff6e2')
        canvas.path('M0-116Q30-100 0-50Q-30-100 0-116zM-44-96Q-14-84-16-54Q-40-58-44-96zM44-96Q14-84 16-54Q40-58 44-96z', colour)
        canvas.line('M-74-160Q-78-80-74-20', '#ffffff', 9, 0.35)
      })
    }
    return
  }
  canvas.placed(0, 0, { turn: random.between(-10, 10) }, () => {
    canvas.path('M-176-126H196V164H-176z', '#3a2430', { opacity: 0.22 })
    canvas.path('M-190-146H190V146H-190z', canvas.down(lighter(colour, 0.15), darker(colour, 0.12)))
    canvas.path('M-168-124H168V124H-168z', '#fff3da')
    const places = [-112, 0, 112].flatMap(x => [-62, 62].map(y => ({ x, y, turn: 0 })))
    canvas.stamped(places, () => {
      canvas.path('M-50-52H50V52H-50z', darker(colour, 0.05), { opacity: 0.16 })
      canvas.circle(0, 4, 42, '#5a3a3a', 0.2)
      canvas.circle(0, 0, 42, canvas.round('#fbe0a4', '#f0b860', '#c98038'))
      canvas.line(`${dot(0, 0, 30)}M0-20Q12-10 0 0Q-12-10 0-20M0 20Q12 10 0 0Q-12 10 0 20M-20 0Q-10 12 0 0Q-10-12-20 0M20 0Q10 12 0 0Q10-12 20 0`, '#a8642c', 3, 0.7)
    })
  })
}
