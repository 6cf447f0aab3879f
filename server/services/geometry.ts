import type { Point } from '@contract/records/point'
import { radians } from '@contract/records/point'

/** How closely a line passes a point, in metres, and where: 2.5 is the middle of its third part. A long part has no points on its way. */
export function passing(line: Point[], point: Point): { metres: number, at: number } {
  const narrowing = Math.cos(radians(point.latitude))
  const [xs, ys] = [line.map(({ longitude }) => (longitude - point.longitude) * narrowing), line.map(({ latitude }) => latitude - point.latitude)]
  let best = { away: Infinity, at: 0 }
  for (let i = 0; i < line.length - 1; i++) {
    const [x, y] = [xs[i]!, ys[i]!]
    const [dx, dy] = [xs[i + 1]! - x, ys[i + 1]! - y]
    const share = Math.min(Math.max(-(x * dx + y * dy) / (dx * dx + dy * dy || 1), 0), 1)
    const away = Math.hypot(x + share * dx, y + share * dy)
    if (away < best.away)
      best = { away, at: i + share }
  }
  return { metres: radians(best.away) * 6371000, at: best.at }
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
