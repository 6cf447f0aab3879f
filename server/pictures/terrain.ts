/*
 * Builds land as filled outlines: hills, peaks, limestone towers, pillars, dunes, cloud and
 * terraces. Each painter varies its points through `random` where it needs to, closes the shape at
 * a foot or below the canvas, and fills it with a gradient. Most colours go through `seen` with a
 * distance, so far land pales, often more so towards its foot. Shapes are painted at once, so
 * callers go from far to near. `drawHills` also hands back its ridge function for placing things
 * on the slope.
 */
import type { Art } from './art'
import type { Point } from './canvas'
import { at, curve, polygon } from './canvas'
import { lighter, mix } from './colour'

interface Land {
  /** The height of the ridge line, and how far it rises and falls. */
  y: number
  /**
   * Hills swing this far both above and below `y`; for peaks and towers it is the rough height
   * above `y`.
   */
  rise: number
  /** Where the land ends below; to the picture's end when left out. */
  foot?: number
  colour: string
  /** From 0 (near) to 1 (lost in the haze). */
  distance?: number
}

/** Soft hills; the answer tells the ridge's height at any x, to plant something on it. */
export function drawHills({ canvas, random, seen }: Art, { y, rise, foot = canvas.bottom, colour, distance = 0 }: Land) {
  const [a, b, c] = [random.between(0, 7), random.between(0, 7), random.between(150, 230)]
  // The two weights add up to 1, so the ridge stays within `rise` of `y`: y 256 with rise 14 gives
  // 242 to 270. The second wave is 2.3 times as fast and keeps the hills from looking regular.
  const heightAt = (x: number) => y - rise * (0.62 * Math.sin(x / c + a) + 0.38 * Math.sin(x / c * 2.3 + b))
  const points: Point[] = []
  // Samples start 30 outside the left edge, and the last lies more than 15 past the right one, so
  // the closing sides stay out of sight.
  for (let x = canvas.left - 30; x <= canvas.right + 60; x += 45)
    points.push([x, heightAt(x)])
  const [[x, top] = [0, 0]] = points
  canvas.path(`M${at(x, top)}${curve(points)}V${Math.round(foot)}H${Math.round(x)}z`, canvas.down(seen(colour, distance), seen(colour, Math.min(1, distance + 0.3))))
  // This is the same function that shaped the ridge, with its random phases fixed, so it also
  // answers for an x between the samples.
  return heightAt
}

/** A range of rocky peaks with a lit and a shaded side, and snow on them if wanted. */
export function drawPeaks({ canvas, random, seen }: Art, { y, rise, foot = canvas.bottom, colour, distance = 0 }: Land, { snow = 0, count = 5, peak = random.between(-90, 90) } = {}) {
  const light = canvas.down(seen(lighter(colour, 0.24), distance), seen(colour, Math.min(1, distance + 0.42)))
  const dark = canvas.down(seen(colour, distance * 0.85), seen(colour, Math.min(1, distance + 0.36)))
  const white = seen('#ffffff', distance * 0.5)
  const whiteShade = seen('#bdd0ea', distance * 0.6)
  // `count` is the number of peaks per 630 units, not in all. With 3 the step is 210, so a canvas
  // 1200 wide gets 6.
  const step = 630 / count
  const places = Array.from({ length: Math.round(canvas.width * 1.05 / step) }, (_, i) => {
    const x = canvas.left + step * (i + random.between(0.1, 0.8))
    // 1 at `peak`, falling to 0 at 300 to either side. With rise 230 a summit there is about 218
    // high, and a distant one about 103, before the random part.
    const closeness = Math.max(0, 1 - Math.abs(x - peak) / 300)
    return { x, height: rise * (0.45 + 0.5 * closeness + random.between(-0.08, 0.12)) }
  }).sort((one, other) => one.height - other.height)

  for (const { x, height } of places) {
    const top = y - height
    const half = height * random.between(0.95, 1.25) + 24
    const edge = (side: number) => [0.25, 0.5, 0.75].map((part): Point => [x + side * half * (part + random.between(-0.06, 0.05)), top + (height) * part])
    // Reversed so that the outline climbs from the left foot to the summit, then goes down the
    // right side.
    const left = edge(-1).reverse()
    const right = edge(1)
    // A crooked line down from the summit that parts light from shade. The dark shape follows the
    // right slope down and returns along this line in reverse.
    const fold = [0.3, 0.55, 0.8].map((part, i): Point => [x + (i % 2 ? -0.05 : 0.16) * half, top + height * part])
    canvas.path(polygon([[x - half, y], ...left, [x, top], ...right, [x + half, y], [x + half, foot], [x - half, foot]]), light)
    canvas.path(polygon([[x, top], ...right, [x + half, y], [x + half, foot], [x + half * 0.08, foot], ...fold.toReversed()]), dark)
    if (snow) {
      const line = snow * random.between(0.8, 1.15)
      // At the share `line` of the way down a slope is about `half * line` wide, so the snow ends
      // near the mountain's edge. Snow 0.45 ends between 36% and 52% down.
      const [l, r] = [half * line, half * line]
      const low = top + height * line
      canvas.path(polygon([[x, top], [x + r, low], [x + r * 0.62, low - height * line * 0.22], [x + r * 0.34, low + 4], [x + r * 0.08, low - height * line * 0.3], [x - l * 0.26, low + 6], [x - l * 0.55, low - height * line * 0.2], [x - l, low]]), white)
      // The first four corners repeat those of the white shape, so the shade follows the right
      // edge of the snow; change both together.
      canvas.path(polygon([[x, top], [x + r, low], [x + r * 0.62, low - height * line * 0.22], [x + r * 0.34, low + 4], [x + r * 0.16, low - height * line * 0.4]]), whiteShade)
    }
  }
}

/** Steep round-headed limestone towers. */
export function drawKarst({ canvas, random, seen }: Art, { y, rise, foot = y, colour, distance = 0 }: Land, gap = 0) {
  let d = ''
  for (let x = canvas.left - 20; x < canvas.right + 40;) {
    const width = random.between(34, 74)
    // Towers whose middle is within `gap` of the centre shrink to a quarter, which opens a view.
    // With the default 0 none does.
    const open = Math.abs(x) < gap
    const height = rise * random.between(0.45, 1) * (open ? 0.25 : 1)
    const lean = random.between(-0.14, 0.14) * width
    d += `M${at(x - width, foot)}C${at(x - width * 0.62, y - height * 0.2)} ${at(x - width * 0.62 + lean, y - height)} ${at(x + lean, y - height)}S${at(x + width * 0.66, y - height * 0.25)} ${at(x + width, foot)}z`
    // The next tower starts at most 1.5 widths on, while a foot is two widths across, so
    // neighbours tend to merge below. All go into one path and share a single gradient.
    x += width * random.between(0.75, 1.5)
  }
  canvas.path(d, canvas.down(seen(colour, distance), seen(colour, Math.min(1, distance + 0.45))))
}

/** Sandstone pillars that rise out of the mist, with trees on their heads. */
export function drawPillars({ canvas, random, seen, season }: Art, y: number, rise: number, width: number, distance: number, gap = 0) {
  const paths = { rock: '', shade: '', trees: '' }
  for (let x = canvas.left - 10; x < canvas.right + 20; x += width * random.between(1.05, 2.1)) {
    const w = width * random.between(0.7, 1.1)
    const top = y - rise * random.between(0.5, 1) * (Math.abs(x) < gap ? 0.4 : 1)
    // Ledges sit at one and two steps below the top. Two steps are at most 0.8 of the height, so
    // they stay above `y`, while the rock itself runs on to the canvas bottom.
    const step = random.between(0.2, 0.4) * (y - top)
    paths.rock += polygon([[x - w * 0.62, canvas.bottom], [x - w * 0.5, top + step * 2], [x - w * 0.56, top + step], [x - w * 0.4, top], [x + w * 0.4, top - 6], [x + w * 0.52, top + step * 1.2], [x + w * 0.44, top + step * 2], [x + w * 0.62, canvas.bottom]])
    paths.shade += polygon([[x + w * 0.12, top], [x + w * 0.4, top - 6], [x + w * 0.52, top + step * 1.2], [x + w * 0.44, top + step * 2], [x + w * 0.62, canvas.bottom], [x + w * 0.24, canvas.bottom], [x + w * 0.06, top + step * 2], [x + w * 0.2, top + step]])
    // Trees are short thick strokes: a wide one on the head, a small one above it, and a tuft on
    // the left ledge.
    paths.trees += `M${at(x - w * 0.3, top)}h${Math.round(w * 0.56)}M${at(x - w * 0.1, top - w * 0.18)}h${Math.round(w * 0.2)}M${at(x - w * 0.46, top + step * 1.1)}h${Math.round(w * 0.1)}`
  }
  canvas.path(paths.rock, canvas.down(seen('#d3a888', distance), seen('#a9a08c', Math.min(1, distance + 0.55))))
  canvas.path(paths.shade, seen('#7a6468', distance), { opacity: 0.45 })
  canvas.line(paths.trees, seen(season.snow ? '#dfe9ee' : '#3f8a62', distance), width * 0.3)
}

/** One dune: a lit slope, and a shaded one behind the sharp winding crest. */
export function drawDune({ canvas, seen }: Art, x: number, y: number, width: number, height: number, distance: number) {
  const lit = canvas.down(seen('#ffd08a', distance), seen('#eda860', distance))
  const shaded = canvas.down(seen('#b9704a', distance), seen('#d99258', distance))
  const top = y - height
  // `width` is half the dune's base: it reaches that far to each side of the crest.
  const [left, right] = [x - width, x + width]
  canvas.path(`M${at(left, y)}C${at(x - width * 0.5, y - height * 0.1)} ${at(x - width * 0.25, top)} ${at(x, top)}C${at(x + width * 0.3, top + height * 0.1)} ${at(x + width * 0.6, y - height * 0.2)} ${at(right, y)}V${Math.round(canvas.bottom)}H${Math.round(left)}z`, lit)
  // Starts with the same curve as the right half of the lit slope, so both must change together.
  // The rest winds from the bottom back up to the crest.
  canvas.path(`M${at(x, top)}C${at(x + width * 0.3, top + height * 0.1)} ${at(x + width * 0.6, y - height * 0.2)} ${at(right, y)}V${Math.round(canvas.bottom)}H${Math.round(x + width * 0.3)}C${at(x + width * 0.55, y + height * 0.8)} ${at(x - width * 0.22, y - height * 0.05)} ${at(x + width * 0.04, y - height * 0.45)}Q${at(x + width * 0.14, y - height * 0.75)} ${at(x, top)}z`, shaded)
}

/** A sea of cloud with soft crests. */
export function drawCloudSea({ canvas, random, light }: Art, y: number, rise: number, strength: number) {
  let d = `M${at(canvas.left - 40, y)}`
  for (let x = canvas.left - 40; x < canvas.right + 40;) {
    const width = random.between(50, 120)
    // Each puff ends at the height where it began, so the crests never drift. They rise to half
    // their control point, 0.3 to 0.8 of `rise`.
    d += `q${at(width / 2, -rise * random.between(0.6, 1.6))} ${at(width, 0)}`
    x += width
  }
  canvas.path(`${d}V${Math.round(canvas.bottom)}H${Math.round(canvas.left - 40)}z`, canvas.down([mix(light.sun, light.haze, 0.25), strength], [light.haze, strength], [light.haze, Math.min(1, strength + 0.04)]))
}

/** Rice terraces: shelf below shelf round the flank of a hill, each with a bright edge; some stand under water. */
export function drawTerraces({ canvas, random, seen, light, season }: Art, from: number) {
  const [a, b] = [random.between(0, 7), random.between(0, 7)]
  const steps = 12
  const flooded = random.chance(0.6)
  for (let i = 0; i < steps; i++) {
    const depth = i / (steps - 1)
    // The power packs the upper shelves closer, as if farther away: the first step takes about 4%
    // of the drop, the last about 12%. The final shelf starts around 20 below the canvas.
    const y = from + (canvas.bottom + 20 - from) * depth ** 1.3
    const points: Point[] = []
    for (let x = canvas.left - 30; x <= canvas.right + 80; x += 70)
      points.push([x, y + (14 + 30 * depth) * Math.sin(x / (80 + 50 * depth) + a + i * 0.4) + (8 + 16 * depth) * Math.sin(x / 52 + b - i * 0.25)])
    const [[x, top] = [0, 0]] = points
    // When flooded, shelves 1, 4, 7 and 10 stay dry and the other eight hold water.
    const pool = flooded && i % 3 !== 1
    const shelf = pool ? seen(light.sky[i % 2 ? 1 : 2], 0.1) : seen(i % 2 ? season.grass : lighter(season.grass, 0.22), 0.4 * (1 - depth))
    // Each shelf is filled down to below the canvas and the next one covers its lower part, so
    // they must be painted from top to bottom.
    canvas.path(`M${at(x, top)}${curve(points)}V${Math.round(canvas.bottom + 20)}H${Math.round(x)}z`, canvas.down(shelf, pool ? seen(light.sky[1], 0.1) : seen(season.leaf, 0.3 * (1 - depth))), { stroke: seen(pool ? season.leaf : lighter(season.grass, 0.62), 0.25 * (1 - depth)), width: pool ? 3 + 5 * depth : 1.5 + 2 * depth })
  }
}
