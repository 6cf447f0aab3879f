/*
 * Paints six scenes of walls, temples, rock and monuments on art.canvas. They build up from far to
 * near, and repeated parts such as windows, flags or caves are gathered into path strings first,
 * so that each group is painted in one go with one colour or gradient. Most colours pass through
 * art.seen, often with a distance that is larger for things farther away. Where something stands
 * on a slope, the height function returned by drawHills gives its footing. The cavern has no sky
 * and uses its raw colours, and its rock is drawn inside canvas.mirrored for the pool.
 */
import type { Art } from '../art'
import type { Point } from '../canvas'
import { at, box, n, polygon } from '../canvas'
import { darker, lighter, mix } from '../colour'
import { lamp } from '../light'
import { drawGrass, drawTrees } from '../plants'
import { drawMist, drawSky } from '../sky'
import { drawHills, drawPeaks } from '../terrain'

/** The long wall climbing from ridge to ridge. */
export function greatWall(art: Art) {
  const { canvas, random, seen } = art
  const flip = random.chance(0.5) ? -1 : 1
  drawSky(art, { horizon: 30 })
  drawPeaks(art, { y: 40, rise: 150, colour: '#7f9cbc', distance: 0.66 })
  drawMist(art, 30, 100)
  drawHills(art, { y: 30, rise: 46, colour: art.season.leaf, distance: 0.5 })
  drawHills(art, { y: 110, rise: 50, colour: art.season.leaf, distance: 0.3 })
  // Each entry holds x, y and the width of the wall there, listed from far to near. The widths,
  // from 5 to 150, carry the whole perspective, since wall and towers are sized from them.
  const spine: [number, number, number][] = [[-300, -22, 5], [-220, -8, 7], [-150, -34, 9], [-70, 6, 12], [10, 20, 16], [80, 62, 22], [40, 120, 32], [-60, 170, 46], [-120, 240, 66], [-90, 320, 90], [-20, 430, 120], [90, 580, 150]]
  const line = spine.map(([x, y, w]): [number, number, number] => [x * flip, y, w])
  const hill = canvas.down(seen(art.season.leaf, 0.3), seen(darker(art.season.leaf, 0.2)))
  canvas.path(`M${at(canvas.left, 120)}Q${at(-60 * flip, 20)} ${at(90 * flip, 60)}T${at(canvas.right, 130)}V${n(canvas.bottom)}H${n(canvas.left)}z`, hill)
  const sideOf = (offset: number) => line.map(([x, y, w]): Point => [x, y + w * offset])
  for (let i = 0; i < line.length - 1; i++) {
    const distance = 0.45 * (1 - i / 8)
    const [[x, y, w] = [0, 0, 0], [X, Y, W] = [0, 0, 0]] = [line[i], line[i + 1]]
    // Pieces are painted in the order of the spine, so nearer ones cover the ends of farther ones.
    // At width 10 the wall reaches from 7 above the spine to 5 below, and the lit strip painted
    // next takes the upper 4.
    canvas.path(polygon([[x, y - w * 0.7], [X, Y - W * 0.7], [X, Y + W * 0.5], [x, y + w * 0.5]]), seen('#a98f7c', distance))
    canvas.path(polygon([[x, y - w * 0.7], [X, Y - W * 0.7], [X, Y - W * 0.3], [x, y - w * 0.3]]), seen('#ecdcc0', distance))
  }
  // The offset of -0.75 puts this line just above the wall's top at -0.7, so it reads as a
  // parapet.
  canvas.line(`M${sideOf(-0.75).map(([x, y]) => at(x, y)).join('L')}`, seen('#e0ccae', 0.1), 3)
  // Three points of the spine carry towers. Their widths 9, 16 and 32 give sizes of about 17, 30
  // and 61, and only the last counts as near. The filter merely rules out missing entries for the
  // type checker.
  for (const [x, y, w] of [line[2], line[4], line[6]].filter(spot => !!spot)) {
    const size = w * 1.9
    const distance = w > 25 ? 0 : 0.25
    let teeth = ''
    // The teeth reach down to 1.22 sizes above the spine while the tower begins at 1.25, so they
    // overlap it slightly and no gap opens.
    for (let i = 0; i < 4; i++)
      teeth += box(x - size * 0.6 + i * size * 0.34, y - size * 1.42, size * 0.2, size * 0.2)
    canvas.path(teeth + box(x - size * 0.6, y - size * 1.25, size * 1.2, size * 1.5), canvas.across(seen('#e0ccae', distance), seen('#a98b76', distance)))
    canvas.path(box(x - size * 0.36, y - size * 0.9, size * 0.2, size * 0.34) + box(x + size * 0.14, y - size * 0.9, size * 0.2, size * 0.34), seen('#5d4644', distance))
  }
  drawTrees(art, { kind: 'round', size: 60, count: 12, ground: () => canvas.bottom + 6, gap: 140 })
}

/** A many-storeyed fortress monastery on its hill, in the high mountains. */
export function fortress(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 120, clouds: 3 })
  drawPeaks(art, { y: 90, rise: 220, colour: '#6f8fbe', distance: 0.45 }, { snow: 0.4, count: 4 })
  drawMist(art, 90, 80)
  canvas.path(`M${at(canvas.left, 170)}Q-180 90-110 70H120Q190 100 ${at(canvas.right, 176)}V${n(canvas.bottom)}H${n(canvas.left)}z`, canvas.down(seen('#c9a67c', 0.2), seen('#8f7a5c')))
  const white = canvas.down(seen('#ffffff'), seen('#e4dccf'))
  const red = canvas.down(seen('#a5483a'), seen('#7f3530'))
  canvas.path(`${polygon([[-190, 150], [-176, 30], [-96, 30], [-92, 150]])}${polygon([[92, 150], [96, 16], [184, 16], [200, 150]])}${polygon([[-130, 176], [-116, -10], [116, -10], [130, 176]])}`, white)
  canvas.path(polygon([[-66, 90], [-60, -74], [60, -74], [66, 90]]), red)
  let windows = ''
  for (let row = 0; row < 6; row++) {
    // Outer columns and the two lowest rows use the grid of the white block. The three middle
    // columns of the first four rows move up to the red block: row 0 starts at y -56 there, row 4
    // at 108, below the red block's foot at 90.
    for (let i = -4; i <= 4; i++)
      windows += (Math.abs(i) > 1 || row > 3) ? box(i * 25 - 4, 8 + row * 25, 8, 12) : box(i * 30 - 4, -56 + row * 25, 8, 12)
  }
  // The remainder by 2 picks the column and half of i the row, which makes two columns of four
  // windows on each wing.
  for (let i = 0; i < 8; i++)
    windows += box(i % 2 ? -160 : -130, 50 + Math.floor(i / 2) * 24, 7, 11) + box(i % 2 ? 118 : 150, 36 + Math.floor(i / 2) * 26, 7, 11)
  canvas.path(windows, light.night ? lamp : seen('#4b3038'))
  canvas.path(`${box(-122, -18, 244, 9)}${box(-64, -82, 128, 10)}${box(-180, 24, 86, 8)}${box(94, 10, 92, 8)}`, seen('#7f3530'))
  canvas.path('M-40-82l10-16h24l10 16zM8-82l8-14h20l8 14z', seen('#e8b040'))
  canvas.line(`M-130 200L-40 176L60 206L-60 236L90 262`, seen('#fbf3e4'), 8, 0.9)
  const lines = [[-300, -150, -130, -18], [300, -160, 130, -18]]
  for (const [x = 0, y = 0, X = 0, Y = 0] of lines) {
    const flags = ['', '', '']
    for (let i = 1; i < 13; i++) {
      const t = i / 13
      // The term 120 * t * (1 - t) lets the line sag: nothing at the ends and nearly 30 in the
      // middle. Flags go in turn to three strings, four for each colour, and i leaves out both
      // ends of the line.
      flags[i % 3] += `M${at(x + (X - x) * t, y + (Y - y) * t + 120 * t * (1 - t))}h9v12h-9z`
    }
    canvas.path(flags[0] ?? '', '#3a7bd8')
    canvas.path(flags[1] ?? '', '#f7c53d')
    canvas.path(flags[2] ?? '', '#e4533f')
  }
  drawTrees(art, { kind: 'poplar', size: random.between(70, 96), count: 13, ground: () => canvas.bottom + 6 })
}

/** Cave temples in a cliff. */
export function grotto(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 0, clouds: 1, sunX: random.pick([-1, 1]) * 200, sunY: -190 })
  const rock = random.pick(['#d9a56c', '#c98f6a', '#b8a58c'])
  canvas.path(`M${at(canvas.left, -70)}L-220-110L-150-96L-90-140L10-126L90-150L170-112L230-124L${at(canvas.right, -80)}V210H${n(canvas.left)}z`, canvas.down(seen(lighter(rock, 0.22), 0.15), seen(darker(rock, 0.14))))
  canvas.line(`M${at(canvas.left, -20)}Q-100-50 40-24T${at(canvas.right, -30)}M${at(canvas.left, 56)}Q-60 30 90 56T${at(canvas.right, 44)}M${at(canvas.left, 132)}Q-100 110 60 134T${at(canvas.right, 124)}`, seen(darker(rock, 0.35)), 5, 0.3)
  const caves = { dark: '', glow: '' }
  for (const [row = 0, y = 0] of [[0, -40], [1, 38], [2, 114]]) {
    for (let x = -270 + row * 22; x < 290; x += 62) {
      // The two lower rows keep the middle free for the great niche, which reaches 74 to each
      // side. The nearest cave is centred at -102 and at most 38 wide, so it ends at -83.
      if (Math.abs(x) > 84 || row === 0) {
        const [w, h] = [random.between(24, 38), random.between(34, 46)]
        caves.dark += `M${at(x - w / 2, y)}v${n(-h * 0.5)}a${n(w / 2)} ${n(h * 0.5)} 0 0 1 ${n(w)} 0v${n(h * 0.5)}z`
        // A line of no length shows as a dot only when drawn with round or square caps, so these
        // lights depend on how canvas.line ends its strokes.
        caves.glow += random.chance(0.5) ? `M${at(x, y - 8)}h0` : ''
      }
    }
  }
  canvas.path(caves.dark, canvas.down(seen('#4d3036'), seen('#7f5346')))
  canvas.line(caves.glow, '#ffc772', 9, 0.9)
  canvas.path('M-74 190V20A74 82 0 0 1 74 20V190z', canvas.down(seen('#53343a'), seen('#8a5c48')))
  const stone = canvas.across(seen('#f3d7a8'), seen('#d3a273'), seen('#96695a'))
  canvas.path('M-58 190Q-62 140-34 116Q-46 92-22 80H22Q46 92 34 116Q62 140 58 190z', stone)
  canvas.path('M-22 50Q-24 12 0 10T22 50Q20 82 0 84T-22 50zM-11 14Q-10-6 0-6T11 14z', stone)
  canvas.line('M-13 44q5 4 9 0M4 44q5 4 9 0M-6 64q6 4 12 0M-26 130Q0 150 26 130M-34 150Q0 176 34 150', seen('#6d4640'), 2.4, 0.75)
  canvas.band(188, canvas.bottom, canvas.down(seen('#ecd0a0'), seen('#cfa77a')))
  drawTrees(art, { kind: 'poplar', size: 104, count: 9, ground: () => 262, colour: light.night ? art.season.leaf : '#d8b04a', gap: 110 })
}

/** A cavern with its lamps, mirrored in the water on its floor. */
export function cave({ canvas, random }: Art) {
  const shore = 170
  // With as const the pairs stay tuples, so rock and glow are known to be strings. They are picked
  // as a pair, never mixed across pairs.
  const [rock, glow] = random.pick([['#5a4a78', '#ffb87a'], ['#33586e', '#8fe6d8'], ['#6a4450', '#ffd08a'], ['#3f4a80', '#f09ac0']] as const)
  canvas.band(canvas.top, canvas.bottom, darker(rock, 0.2))
  canvas.ellipse(0, 30, 330, 250, canvas.round([glow, 0.95], [glow, 0.4], [glow, 0]))
  const reflect = canvas.mirrored(shore, () => {
    // Three layers of rock go from back to front, each darker, broader and longer than the last,
    // so the nearest frames the others.
    for (const [shade = 0, width = 0, reach = 0] of [[0.1, 26, 150], [0.34, 40, 190], [0.58, 60, 220]]) {
      let stones = ''
      for (let x = canvas.left - 20; x < canvas.right + width; x += width * random.between(0.9, 1.5)) {
        // Stones are short in the middle and long at the sides, which keeps the glow in view: the
        // factor is 0.3 at x 0, 0.65 at 115 and 1 from 230 outwards.
        const edge = 0.3 + 0.7 * Math.min(1, Math.abs(x) / 230)
        const [hang, rise] = [canvas.top + 60 + reach * edge * random.between(0.7, 1.2), shore - reach * 0.5 * edge * random.between(0.3, 1)]
        // Every step adds a pair of spikes, one hanging from the top edge and one rising from the
        // waterline. Both begin and end on their edge, so the row looks joined to roof and floor.
        stones += `M${at(x - width, canvas.top)}Q${at(x - width * 0.2, (canvas.top + hang) / 2)} ${at(x, hang)}Q${at(x + width * 0.2, (canvas.top + hang) / 2)} ${at(x + width, canvas.top)}zM${at(x - width * 0.9, shore)}Q${at(x - width * 0.2, (shore + rise) / 2)} ${at(x, rise)}Q${at(x + width * 0.2, (shore + rise) / 2)} ${at(x + width * 0.9, shore)}z`
      }
      // The share of glow falls as the rock gets nearer: 0.35, 0.23 and 0.11 for the three shades.
      canvas.path(stones, canvas.down(darker(rock, shade), mix(darker(rock, shade), glow, 0.4 - shade * 0.5), darker(rock, shade)))
    }
  })
  // This band is the pool. It has to come before reflect, or it would cover the mirror image.
  canvas.band(shore, canvas.bottom, canvas.down(mix(rock, glow, 0.5), darker(rock, 0.5)))
  reflect(0.4)
  canvas.line('M-60 186h120M-110 206h70M40 214h100M-30 236h90', glow, 3, 0.5)
}

/** What is left of old walls of earth, with grass about them. */
export function ruins(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  const earth = random.pick(['#d9ac78', '#c99f7a', '#d4b48c'])
  drawSky(art, { horizon: 90, sunX: side * random.between(60, 170), birds: true })
  drawHills(art, { y: 66, rise: 20, colour: '#8fa3ac', distance: 0.56 })
  const field = drawHills(art, { y: 112, rise: 8, colour: art.season.grass, distance: 0.2 })
  for (const [x = 0, wide = 0, tall = 0, distance = 0] of [[190, 150, 66, 0.34], [-40, 200, 96, 0.2], [-214, 150, 150, 0.06]]) {
    // The foot takes the height of the field and moves lower for nearer walls: a distance of 0.34
    // adds about 20, one of 0.06 about 36.
    const [middle, foot] = [side * x, field(side * x) + 40 - distance * 60]
    // Each of the seven crest points keeps 55 to 100 percent of the full height, so a wall of 150
    // crumbles to between 82.5 and 150.
    const crest = [-0.44, -0.3, -0.16, 0, 0.14, 0.3, 0.42].map((part): Point => [middle + part * wide, foot - tall * random.between(0.55, 1)])
    canvas.path(polygon([[middle - wide * 0.54, foot], ...crest, [middle + wide * 0.54, foot]]), canvas.across(seen(lighter(earth, 0.24), distance), seen(earth, distance), seen(darker(earth, 0.26), distance)))
    // The highest layer line lies at 0.48 of the height, below the lowest possible crest at 0.55,
    // so none floats above the broken top.
    canvas.line([0.16, 0.32, 0.48].map(part => `M${at(middle - wide * 0.46, foot - tall * part)}h${n(wide * 0.9)}`).join(''), seen(darker(earth, 0.3), distance), 2.5, 0.4)
  }
  drawHills(art, { y: 196, rise: 10, colour: art.season.grass })
  drawGrass(art, 60)
}

/** A stone tablet at the end of an avenue of old trees. */
export function stele(art: Art) {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 80 })
  drawHills(art, { y: 40, rise: 30, colour: '#7199b0', distance: 0.56 })
  const wood = drawHills(art, { y: 90, rise: 14, colour: art.season.leaf, distance: 0.34 })
  drawTrees(art, { kind: 'fir', size: 64, count: 24, ground: wood, colour: '#2f7a68', distance: 0.3 })
  canvas.band(148, canvas.bottom, canvas.down(seen(art.season.grass, 0.1), seen(art.season.leaf)))
  canvas.path(polygon([[-46, 150], [46, 150], [150, canvas.bottom], [-150, canvas.bottom]]), canvas.down(seen('#f3ecdf'), seen('#cfc2b2')))
  const stone = canvas.across(seen('#ffffff'), seen('#e6e2da'), seen('#b3b5bd'))
  // The three steps overlap by 2 units each, which hides the seams between them.
  canvas.path(`${box(-96, 148, 192, 18)}${box(-74, 130, 148, 20)}${box(-50, 104, 100, 28)}`, stone)
  // Either outline, pointed pillar or rounded slab, stands at y 104, the top of the upper step. A
  // new shape needs the same foot.
  canvas.path(random.pick([polygon([[-24, 104], [-17, -110], [0, -136], [17, -110], [24, 104]]), 'M-38 104V-60Q-38-98 0-98T38-60V104z']), stone)
  canvas.line('M0-66V70', seen('#a98a5c'), 7, 0.7)
  // Pairs are listed from far to near, larger and farther out each time, so the nearer trees cover
  // the ones behind. Only their place is mirrored; the outline itself is the same on both sides.
  for (const [x = 0, y = 0, size = 0] of [[118, 180, 150], [168, 226, 210], [236, 290, 290]]) {
    for (const side of [-1, 1])
      canvas.path(`M${at(side * x, y - size)}q${at(size * 0.2, size * 0.6)} ${at(size * 0.05, size)}h${n(size * -0.1)}q${at(size * -0.15, size * -0.4)} ${at(size * 0.05, -size)}z`, canvas.across(seen('#4a8f70'), seen('#235a50')))
  }
}
