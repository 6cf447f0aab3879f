type Ends = readonly [start: number, end: number]

/**
 * The room kept free at both ends of a map's width or height. On a phone that lies on its side it may be more than there
 * is: then it shrinks, but never to where the map is `covered`.
 */
export function roomWithin(size: number, wanted: Ends, covered: Ends): [number, number] {
  const least = wanted.map((end, at) => Math.min(end, covered[at]!)) as [number, number]
  const hidden = least[0] + least[1]
  const more = wanted[0] + wanted[1] - hidden
  const share = more ? Math.min(1, 0.6 * Math.max(0, size - hidden) / more) : 0
  return [0, 1].map(at => least[at]! + share * (wanted[at]! - least[at]!)) as [number, number]
}
