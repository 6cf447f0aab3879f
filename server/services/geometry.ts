export interface Point { latitude: number, longitude: number }

const radians = (degrees: number) => degrees * Math.PI / 180

/** Metres along the great circle. */
export function distance(a: Point, b: Point): number {
  const dLat = radians(b.latitude - a.latitude)
  const dLng = radians(b.longitude - a.longitude)
  const h = Math.sin(dLat / 2) ** 2 + Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(dLng / 2) ** 2
  return 2 * 6371000 * Math.asin(Math.sqrt(h))
}

export function distanceText(metres: number): string {
  return metres > 1000 ? `${(metres / 1000).toFixed(2)}km` : `${Math.round(metres)}m`
}

/** "<latitude>,<longitude>" */
export function parsePair(text: string): Point {
  const [latitude = 0, longitude = 0] = text.split(',').map(Number)
  return { latitude, longitude }
}

/** The short form of a line: the first point in degrees, then each step in millionths of a degree. */
export function packLine(points: Point[]): number[] {
  const millionths = points.map(point => [Math.round(point.latitude * 1e6), Math.round(point.longitude * 1e6)] as const)
  return millionths.flatMap(([lat, lng], i) => {
    const before = millionths[i - 1]
    return before ? [lat - before[0], lng - before[1]] : [lat / 1e6, lng / 1e6]
  })
}

/** A repeatable number from 0 to 1 for a text: the same question gets the same answer, on every machine. */
export function chance(text: string): number {
  let hash = 2166136261
  for (let i = 0; i < text.length; i++)
    hash = Math.imul(hash ^ text.charCodeAt(i), 16777619)
  hash = Math.imul(hash ^ hash >>> 15, 2246822507)
  hash = Math.imul(hash ^ hash >>> 13, 3266489909)
  return ((hash ^ hash >>> 16) >>> 0) / 2 ** 32
}
