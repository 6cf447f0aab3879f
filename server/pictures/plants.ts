/*
 * Adds plants to a picture: whole woods, single trees, palms, bamboo, and the branches, twigs and
 * grass that frame a view. The functions take the canvas and the random numbers from the shared
 * `Art`, so an extra call to `random` changes whatever is drawn after it. Shapes of one colour are
 * gathered into one path string and painted together, which keeps the SVG short. Each colour
 * passes through `seen`, so that the plants fit the hour.
 */
import type { Art } from './art'
import { at, dot, n } from './canvas'
import { darker, lighter } from './colour'

type Tree = 'fir' | 'round' | 'poplar'

/** The outline of a slim tree; round ones are drawn as dots of a thick line, which is much shorter. */
function treePath(kind: Tree, x: number, y: number, size: number) {
  // The outline starts at the tip and isn't closed, since a fill closes it by itself. At size 100
  // the tip is 100 above `y` and the lower edge 8 above it.
  if (kind === 'fir')
    return `M${at(x, y - size)}l${at(size * 0.2, size * 0.42)}h${n(-size * 0.08)}l${at(size * 0.17, size * 0.5)}h${n(-size * 0.58)}l${at(size * 0.17, -size * 0.5)}h${n(-size * 0.08)}`
  if (kind === 'poplar')
    return `M${at(x, y - size)}q${at(size * 0.26, size * 0.6)} 0 ${n(size)}q${at(-size * 0.26, -size * 0.4)} 0 ${n(-size)}`
  // A crown is a dot above a short bar. `h0` has no length and shows only because of the line's
  // round ends.
  return `M${at(x, y - size * 0.66)}h0M${at(x - size * 0.2, y - size * 0.36)}h${n(size * 0.4)}`
}

interface Wood {
  kind: Tree
  size: number
  /**
   * Trees per 600 units of width, not per picture: 18 puts one in every 33.3 units, and a wider
   * canvas gets more. Must be above 0.
   */
  count: number
  /** The ground's height at each x. */
  ground: (x: number) => number
  distance?: number
  colour?: string
  /** Half the width of a clearing in the middle. */
  gap?: number
}

export function drawTrees({ canvas, random, seen, season }: Art, { kind, size, count, ground, distance = 0, colour = season.leaf, gap = 0 }: Wood) {
  const trees = { dark: '', bright: '' }
  const step = 600 / count
  // Each tree stands at a random spot in its own slot, so there are neither rows nor big holes.
  // The condition sees the x of the tree before, so the last one may stand beyond the right edge,
  // which leaves no bare strip there.
  for (let i = 0, x = canvas.left; x < canvas.right; i++) {
    x = canvas.left + step * (i + random())
    // One tree in three is bright. All the bright ones are painted after the dark ones, whatever
    // their place in the row.
    if (Math.abs(x) > gap)
      trees[i % 3 ? 'dark' : 'bright'] += treePath(kind, x, ground(x) + 3, size * random.between(0.65, 1.15))
  }
  for (const [path, leaf] of [[trees.dark, seen(darker(colour, 0.22), distance)], [trees.bright, seen(colour, distance)]] as const) {
    // All round trees of one colour are a single line, so they share a thickness taken from the
    // unvaried `size`; the random factor only moves their dots apart.
    if (kind === 'round')
      canvas.line(path, leaf, size * 0.56)
    else canvas.path(path, leaf)
  }
}

/** One round tree with light on its crown, to stand in the foreground. */
export function drawTree({ canvas, random, seen, season }: Art, x: number, y: number, size: number, colour = season.leaf) {
  const r = size * 0.3
  canvas.line(`M${at(x, y)}v${n(-size * 0.6)}M${at(x, y - size * 0.3)}l${at(size * 0.14, -size * 0.14)}`, seen('#6b4a3c'), size * 0.06)
  // Each row is a ball of the crown: sideways and upwards as shares of `size`, then a share of
  // `r`. At size 150 the first is centred 102 above the foot with 45 for `r`, so the tree ends at
  // 147, close to its size.
  const crown = [[0, 0.68, 1], [-0.26, 0.5, 0.8], [0.27, 0.52, 0.84], [0.04, 0.42, 0.75]]
  canvas.path(crown.map(([dx = 0, dy = 0, s = 1]) => dot(x + dx * size, y - dy * size, r * s)).join(''), canvas.down(seen(colour), seen(darker(colour, 0.3))))
  const shine = random.between(-0.05, 0.05)
  canvas.path(dot(x - size * (0.08 + shine), y - size * 0.78, r * 0.5) + dot(x - size * 0.32, y - size * 0.56, r * 0.38), seen(lighter(colour, 0.35)), { opacity: 0.5 })
}

/** An old pine that leans out over the valley, with flat tiers of needles. */
export function drawCliffPine({ canvas, seen }: Art, x: number, y: number, size: number, side: number) {
  // `size` is a factor here, not a height: at 1 the needles reach about 185 units above the foot.
  // The pine is drawn leaning right, and a negative `side` mirrors it.
  canvas.placed(x, y, { scale: size, flip: side < 0 }, () => {
    canvas.path('M-14 6Q-4-50 18-92Q36-130 78-150L80-144Q44-120 30-84Q14-44 12 6z', seen('#5b4040'))
    canvas.line('M22-96Q60-96 96-104M12-62Q-20-70-44-90', seen('#5b4040'), 6)
    const needles = 'M10-152Q40-190 96-184Q150-182 166-156Q120-140 76-146Q36-138 10-152zM52-104Q84-132 130-126Q170-124 178-104Q140-92 104-98Q70-92 52-104zM-96-92Q-66-120-30-112Q4-108 8-90Q-24-80-48-86Q-76-82-96-92z'
    canvas.path(needles, canvas.down(seen('#4a9a78'), seen('#1f5d56')))
  })
}

export function drawPalm({ canvas, random, seen }: Art, x: number, y: number, height: number, lean: number) {
  const [topX, topY] = [x + lean, y - height]
  canvas.path(`M${at(x - 6, y)}Q${at(x - 2, y - height * 0.55)} ${at(topX - 2, topY)}h5Q${at(x + 8, y - height * 0.5)} ${at(x + 7, y)}z`, seen('#7a5444'))
  // Angles are in radians with y pointing down, so -1.6 is almost straight up, and both -3.5 and
  // 0.35 start a little below level. The drop of 0.42 of the length then bends every tip down.
  const leaf = (angle: number, length: number) => {
    const [dx, dy] = [Math.cos(angle) * length, Math.sin(angle) * length * 0.62]
    const drop = length * 0.42
    return `M${at(topX, topY)}Q${at(topX + dx * 0.5, topY + dy - drop * 0.4)} ${at(topX + dx, topY + dy + drop)}Q${at(topX + dx * 0.42, topY + dy * 0.55 + drop * 0.12)} ${at(topX, topY)}z`
  }
  const spread = height * 0.44
  const leaves = [-3.5, -2.9, -2.3, -1.6, -0.9, -0.3, 0.35].map(angle => leaf(angle + random.between(-0.12, 0.12), spread * random.between(0.85, 1.1)))
  // The three darker leaves come first, so the four bright ones lie over them.
  canvas.path(leaves.filter((_, i) => i % 2).join(''), seen('#1f7a5c'))
  canvas.path(leaves.filter((_, i) => i % 2 === 0).join(''), seen('#36a06e'))
}

/** A branch that reaches in from an upper corner and frames the view. */
export function drawBranch({ canvas, random, seen, season }: Art, side: number, bloom = season.bloom) {
  // Drawn as growing from the left edge and flipped for the right one, so `side` must be 1 or -1.
  // On a very tall canvas the branch hangs from -250 instead of the top, nearer to the view.
  canvas.placed(side > 0 ? canvas.right : canvas.left, Math.max(-250, canvas.top) + 66, { flip: side === 1 }, () => {
    canvas.line('M-30-40Q50-20 90 10T190 24M60-14Q100-30 150-26M100 14Q120 40 150 56', seen('#5b3f40'), 5)
    const flowers = { pale: '', deep: '' }
    for (let i = 0; i < 46; i++) {
      const along = random()
      // Blossoms take turns among the three twigs, each strung along a straight line close to its
      // curve and then scattered. As the colours alternate by twos and the twigs by threes, every
      // twig gets both colours.
      const [x, y] = i % 3 === 0 ? [60 + 95 * along, -14 - 14 * along] : i % 3 === 1 ? [200 * along - 10, -26 + 52 * along] : [95 + 58 * along, 10 + 48 * along]
      flowers[i % 2 ? 'pale' : 'deep'] += `M${Math.round(x + random.between(-14, 14))} ${Math.round(y + random.between(-13, 13))}h0`
    }
    canvas.line(flowers.deep, seen(darker(bloom, 0.12)), 15)
    canvas.line(flowers.pale, seen(lighter(bloom, 0.25)), 12)
  })
}

/** Hanging willow twigs in an upper corner. */
export function drawWillow({ canvas, random, seen }: Art, side: number) {
  const twigs = ['', '']
  for (let i = 0; i < 14; i++) {
    const x = (side > 0 ? canvas.right : canvas.left) - side * (i * 13 + random.between(0, 8))
    // Twigs get shorter away from the edge: the first keeps its full length, the last 1 - 13/22,
    // about 0.41 of it.
    const length = random.between(150, 300) * (1 - i / 22)
    twigs[i % 2] += `M${at(x, canvas.top)}q${at(-side * 3, length * 0.6)} ${at(-side * random.between(4, 18), length)}`
  }
  canvas.line(twigs[0] ?? '', seen('#6da45c'), 5, 0.85)
  canvas.line(twigs[1] ?? '', seen('#a3cc72'), 4, 0.85)
}

/** A fringe of grass along the lower edge. */
export function drawGrass({ canvas, random, seen, season }: Art, height: number, colour = season.grass) {
  const y = canvas.bottom
  let d = ''
  for (let x = canvas.left; x < canvas.right; x += random.between(9, 20)) {
    const tall = height * random.between(0.4, 1)
    // Blades start 10 below the edge, so their feet are never seen.
    d += `M${at(x, y + 10)}q${at(0, -tall * 0.6)} ${at(random.between(-8, 8), -tall)}q${at(1, tall * 0.6)} ${at(7, tall)}z`
  }
  canvas.path(d, seen(darker(colour, 0.35)))
}

export function drawBamboo({ canvas, random, seen }: Art, x: number, width: number, distance: number) {
  const colour = seen(random.pick(['#4f9d5d', '#6fb266', '#3f8758']), distance)
  const lean = random.between(-14, 14)
  canvas.path(`M${at(x, canvas.bottom)}L${at(x + lean, canvas.top)}h${n(width)}L${at(x + width, canvas.bottom)}z`, canvas.across(colour, seen('#cfe39a', distance), colour))
  let joints = ''
  // Joints are 5 to 7 widths apart, 50 to 70 for a stem of 10. `width` must be above 0, or the
  // loop would never climb. Each joint moves along the lean by the share of the height it has
  // reached, counting the canvas as twice `bottom` high.
  for (let y = canvas.bottom - random.between(0, 80); y > canvas.top; y -= width * random.between(5, 7))
    joints += `M${at(x + lean * (canvas.bottom - y) / (canvas.bottom * 2) - 1, y)}h${n(width + 2)}`
  canvas.line(joints, seen('#2c6b48', distance), Math.max(1.5, width * 0.14), 0.7)
}
