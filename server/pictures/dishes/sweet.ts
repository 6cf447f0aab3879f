/*
 * Paints sweets, fruit, drinks and presents in two kinds of view. Plates, bowls, the tea tray and
 * flat boxes are seen from above and centred on the origin; glasses and jars are seen from the
 * side, with their foot at the local origin and negative y going up. Side views draw a small item
 * behind and then a larger one in front. In both, the order of calls is the layering, and colours
 * picked before a stamp or loop are shared by everything in it. Round tableware, garnish and steam
 * come from the table helpers.
 */
import type { Art } from '../art'
import { at, dot, n } from '../canvas'
import { darker, lighter } from '../colour'
import { drawBowl, drawCup, drawOvalPlate, drawPlate, ring, sprinkle, steam, strewn } from './table'

/**
 * Seven pastries of one kind: shape and colours are picked once, before the stamp, so a plate
 * never mixes them. In the ring they lie 104 apart and the round ones are 92 wide, which leaves a
 * small gap.
 */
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
      // Eight discs at steps of 0.785 radians, about 45 degrees, form the petals. Their centres
      // are some 23 apart and each is 32 wide, so they overlap without gaps and reach 46 out, like
      // the round shape above. Being one path, they share one gradient.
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
  // The third bread lies over the first two. All carry the same marks, and the turns of 10, 100
  // and 200 keep that from showing.
  canvas.stamped([{ x: -74, y: -36, turn: 10 }, { x: 76, y: -30, turn: 100 }, { x: 0, y: 34, turn: 200 }], () => {
    canvas.circle(4, 10, 100, '#5a3a3a', 0.22)
    canvas.circle(0, 0, 100, canvas.round(lighter(light, 0.25), light, dark))
    canvas.line(`${dot(0, 0, 78)}M-40-40q40 20 80 0M-52 0q50 22 104 0M-40 38q40 18 80 0`, dark, 5, 0.45)
    canvas.line('M-50-20h0M10-56h0M44 10h0M-10 24h0M-30 58h0M30 52h0M60-30h0M-62 26h0', darker(dark, 0.1), 13, 0.4)
    canvas.line('M-30-62h5M20-20h5M-14-10h5M54 34h5M-44 8h5M4 66h5M-8-40h5M36-44h5', '#fff3d4', 6)
  })
}

/**
 * A tray with pot, two cups and loose leaves. The pieces are layered by call order: tray, slats,
 * shadow of the pot, spout and handle, and then the pot's body, which covers the ends of both.
 */
export function tea(art: Art) {
  const { canvas, random } = art
  const leaf = random.pick(['#a8bf4f', '#c98a3c', '#b9502c', '#d9b04a'])
  const pot = random.pick(['#9c4f38', '#3f6a72', '#f6f1e6', '#5a4a58'])
  canvas.ellipse(-20, 34, 190, 150, '#3a2430', 0.16)
  canvas.path('M-190-150H190Q214-150 214-126V130Q214 154 190 154H-190Q-214 154-214 130V-126Q-214-150-190-150z', canvas.down('#b98052', '#8a5638'))
  // Eight slats, 34 apart, from y -116 to 122, all in one path.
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
  // The loose leaves are strewn around (-120, 112), with y halved to make a low, wide heap on the
  // tray.
  canvas.line(strewn(art, 20, 44).map(({ x, y, turn = 0 }) => `M${at(-120 + x, 112 + y * 0.5)}l${at(11 * Math.cos(turn), 8 * Math.sin(turn))}`).join(''), '#4f7a3c', 6)
}

/**
 * Light and dark shade for each kind of fruit. The keys are also the type of fruit's colour
 * parameter, so a new entry here becomes a valid argument at once.
 */
const fruits = {
  gold: ['#ffcf4d', '#f08a2c'],
  red: ['#ff8a72', '#d3322c'],
  plum: ['#a878c4', '#4f3078'],
  green: ['#dfe88f', '#8fb248'],
  brown: ['#c98d5c', '#7a4630'],
} as const

/**
 * Many small fruits are strewn at random, while large ones take fixed places, seven round and one
 * in the middle. Large ones reach 92 + 50 = 142 from the centre, just inside the bowl's filling,
 * which ends at 182 * 0.8 = 145.6.
 */
export function fruit(art: Art, colour: keyof typeof fruits, small = false) {
  const { canvas } = art
  const [light, dark] = fruits[colour]
  drawBowl(art, 182, '#efe3cc')
  canvas.stamped(small ? strewn(art, 30, 130) : ring(art, 7, 92, true), () => {
    const r = small ? 25 : 50
    canvas.circle(3, r * 0.16, r, '#4a1f2c', 0.28)
    canvas.circle(0, 0, r, canvas.round(lighter(light, 0.35), light, dark))
    // The gloss scales with the fruit: for r = 50 it starts at (-23, -15) and bends by (8, -15) to
    // end (21, -18) further on. The curve of the stem below has a fixed size and only its start
    // and width scale.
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
    // The gradient stops carry an opacity, 0.95 falling to 0.7, so the filling shows faintly
    // through the cubes.
    canvas.path('M-22-22H22V22H-22z', canvas.down(['#ffffff', 0.95], ['#bfe4ea', 0.7]))
    canvas.line('M-14-14h14', '#ffffff', 4)
  })
  const toppings = ['#f0514a', '#ffb02e', '#8a4fb0', '#7fc45c', '#7a3a30'] as const
  // Three rounds of toppings with dots of 20, 16 and 12. The smaller ones come later and so aren't
  // buried under the larger. The colours are picked independently, and one may come up twice.
  for (let i = 0; i < 3; i++)
    sprinkle(art, random.pick(toppings), 7, 112, 20 - i * 4)
  canvas.line(strewn(art, 10, 100).map(({ x, y }) => `M${at(x - 4, y - 5)}h0`).join(''), '#ffffff', 5, 0.75)
  canvas.stamped([{ x: 10, y: -10, turn: -50 }, { x: 16, y: -14, turn: 20 }], () => canvas.path('M0 0Q16-26 52-16Q36 16 0 0z', canvas.across('#3f9a5d', '#9bd07c')))
}

/** Milky tea or coffee, hot, in a cup on its saucer. */
export function hotDrink(art: Art) {
  const { canvas, random } = art
  const drink = random.pick(['#c98f5c', '#d9a878', '#a86a40'])
  drawPlate(art, 180)
  // The handle starts at x 96, inside the cup's radius of 120, and is painted first so that the
  // cup hides its inner end. Only the handle turns.
  canvas.placed(0, 0, { turn: random.between(-40, 40) }, () => {
    canvas.line('M96 8H168', '#3a2430', 34, 0.18)
    canvas.line('M96 0H164', '#f3eadb', 30)
  })
  canvas.circle(6, 12, 124, '#3a2430', 0.2)
  canvas.circle(0, 0, 120, canvas.down('#ffffff', '#e6dccb'))
  canvas.circle(0, 0, 104, darker(drink, 0.3))
  // The drink is 5 smaller than the dark disc below it and sits 5 lower. At the bottom both end at
  // y 104, while at the top 10 of the dark disc stays visible, as the shadow of the rim.
  canvas.circle(0, 5, 99, canvas.round(lighter(drink, 0.3), drink))
  canvas.line('M-52 20Q-30 62 20 52Q66 36 52-8Q34-40-2-30Q-30-16-16 10Q0 26 16 10', lighter(drink, 0.6), 12, 0.8)
  canvas.line('M-76-30q14-34 44-44', '#ffffff', 8, 0.55)
  steam(art)
}

/** Drinks in tall glasses, from the side. */
export function drink({ canvas }: Art, kind: 'milk' | 'white' | 'juice' | 'berries' | 'beer' | 'wine') {
  const colours = { juice: ['#ffd27a', '#ec8f3a'], milk: ['#f3cfa4', '#b97a4c'], white: ['#ffffff', '#f3e8d0'], berries: ['#a878c4', '#5a3480'], beer: ['#ffd45c', '#eb9a24'], wine: ['#a83a52', '#641f38'] } as const
  const [light, dark] = colours[kind]
  // The back glass comes first, smaller and higher, then the larger one in front. Their feet at y
  // 96 and 140 lie below 92, where drawCounter starts its counter. Each row has three numbers, so
  // the defaults of 0 never apply.
  for (const [x = 0, y = 0, scale = 0] of [[-86, 96, 0.84], [64, 140, 1.12]]) {
    canvas.placed(x, y, { scale }, () => {
      canvas.ellipse(8, 2, 90, 16, '#3a2430', 0.22)
      if (kind === 'wine') {
        canvas.path('M-52 0Q0-14 52 0Q0 12-52 0zM-5-90H5V-4H-5z', '#ffffff', { opacity: 0.85 })
        canvas.path('M-62-250Q-80-88 0-84Q80-88 62-250z', '#ffffff', { opacity: 0.4 })
        canvas.path('M-68-178Q-66-92 0-90T68-178z', canvas.down(light, dark))
        canvas.ellipse(0, -178, 68, 10, lighter(light, 0.25))
        canvas.line('M-44-232Q-52-180-44-150', '#ffffff', 7, 0.7)
        // Leaves only the callback for this glass; the loop goes on to the second. It keeps the
        // stemmed glass from getting the tumbler drawn below.
        return
      }
      // The beer handle goes before the glass, which covers both its ends.
      if (kind === 'beer')
        canvas.line('M66-170Q124-170 118-100T62-44', '#ffffff', 18, 0.75)
      canvas.path('M-72-236H72L62-8Q60 4 48 4H-48Q-60 4-62-8z', '#ffffff', { opacity: 0.55 })
      // The contents are inset from the glass and start 40 below its rim, at y -196. For beer, the
      // foam then covers that gap and spills over the rim.
      canvas.path('M-63-196H63L55-12Q54-6 46-6H-46Q-54-6-55-12z', canvas.down(light, dark))
      if (kind === 'beer') {
        canvas.path('M-76-236Q-84-262-54-264Q-40-288-10-276Q22-292 42-268Q84-266 74-230Q70-196 52-192Q34-176 14-194Q-10-176-30-194Q-72-190-76-236z', canvas.down('#ffffff', '#fbeccc'))
        canvas.line('M-30-60h0M10-100h0M30-40h0M-14-130h0M22-150h0M-38-110h0', '#fff6d4', 8, 0.8)
      }
      else {
        if (kind === 'milk')
          canvas.line('M-32-26h0M-10-20h0M14-24h0M36-28h0M-22-44h0M4-42h0M26-46h0', '#3a2430', 17)
        // The straw is painted over the contents so that its lower part stays visible, and the
        // surface ellipse then crosses it at y -196.
        canvas.line('M14-60L34-300', '#ff7a6b', 11)
        canvas.ellipse(0, -196, 63, 10, lighter(light, 0.5))
      }
      canvas.line('M-50-176L-44-50', '#ffffff', 8, 0.5)
    })
  }
}

/**
 * Three ices on sticks, 104 apart, turned by 12, 16 and 20 degrees. The colour is picked inside
 * the loop, so they can differ or repeat. The stick starts at y 70 and the ice ends at 86, hiding
 * the joint.
 */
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

/** Rice wine in its clay jars, closed with red cloth. */
export function riceWine({ canvas, random }: Art) {
  const clay = random.pick(['#8f5a40', '#6f4a3a', '#a06a48'])
  for (const [x = 0, y = 0, scale = 0] of [[-96, 104, 0.82], [62, 144, 1.1]]) {
    canvas.placed(x, y, { scale }, () => {
      canvas.ellipse(10, 0, 100, 18, '#3a2430', 0.24)
      canvas.path('M-58-196Q-112-170-106-100Q-100-20-62 4H62Q100-20 106-100Q112-170 58-196z', canvas.across(lighter(clay, 0.3), clay, darker(clay, 0.35)))
      // The cloth must follow the jar: its lower edge hangs to y -178 and covers the jar's top
      // edge at -196.
      canvas.path('M-62-232Q0-262 62-232L74-178Q40-190 0-178Q-40-190-74-178z', canvas.down('#e8503c', '#b32a22'))
      canvas.line('M-62-206Q0-192 62-206', '#f3cf8a', 8)
      canvas.path('M0-152L56-92L0-32L-56-92z', '#d9382a')
      canvas.line('M0-132L38-92L0-52L-38-92zM-14-92H14M0-108V-76', '#f7d58a', 5)
      canvas.line('M-84-140Q-88-80-70-36', '#ffffff', 9, 0.3)
    })
  }
}

/** A present in its paper, for what can't be eaten. */
export function present(art: Art) {
  const { canvas, random } = art
  const paper = random.pick(['#c9402f', '#2f7a72', '#3f5f9c', '#d96a7c'])
  canvas.placed(0, 0, { turn: random.between(-12, 12) }, () => {
    // The shadow is the paper's rectangle moved about 12 right and 20 down. It lies inside the
    // placed group, so it turns together with the present.
    canvas.path('M-146-126H172V166H-146z', '#3a2430', { opacity: 0.22 })
    canvas.path('M-160-146H160V146H-160z', canvas.down(lighter(paper, 0.2), darker(paper, 0.12)))
    canvas.line('M0-140V140M-154 0H154', '#f3cf8a', 34)
    // One path holds the bow's two loops and its tails, all meeting at the origin. The knot is
    // painted last to cover that point.
    canvas.path('M0 0Q-96-92-104-30Q-104 24 0 0Q96-92 104-30Q104 24 0 0L64 92L26 84L0 0L-26 84L-64 92z', canvas.down('#ffe6ae', '#e0a850'))
    canvas.circle(0, 0, 24, '#f7d58a')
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
    // Ends the jar case here; everything below draws the box, seen from above.
    return
  }
  canvas.placed(0, 0, { turn: random.between(-10, 10) }, () => {
    canvas.path('M-176-126H196V164H-176z', '#3a2430', { opacity: 0.22 })
    canvas.path('M-190-146H190V146H-190z', canvas.down(lighter(colour, 0.15), darker(colour, 0.12)))
    canvas.path('M-168-124H168V124H-168z', '#fff3da')
    // Three columns of two cakes. A compartment is 100 wide and 104 high, which leaves gaps of 12
    // between columns and 20 between rows.
    const places = [-112, 0, 112].flatMap(x => [-62, 62].map(y => ({ x, y, turn: 0 })))
    canvas.stamped(places, () => {
      canvas.path('M-50-52H50V52H-50z', darker(colour, 0.05), { opacity: 0.16 })
      canvas.circle(0, 4, 42, '#5a3a3a', 0.2)
      canvas.circle(0, 0, 42, canvas.round('#fbe0a4', '#f0b860', '#c98038'))
      canvas.line(`${dot(0, 0, 30)}M0-20Q12-10 0 0Q-12-10 0-20M0 20Q12 10 0 0Q-12 10 0 20M-20 0Q-10 12 0 0Q-10-12-20 0M20 0Q10 12 0 0Q10-12 20 0`, '#a8642c', 3, 0.7)
    })
  })
}
