/** Degrees of GCJ-02. */
export interface Point { latitude: number, longitude: number }

const degrees = (value: unknown) => typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : Number.NaN

/** Where something lies. Nothing when nobody knows, which is stored as empty texts or zeros, or when the numbers lie nowhere on earth. */
export function pointOf(stored: { latitude?: unknown, longitude?: unknown }): Point | undefined {
  const latitude = degrees(stored.latitude)
  const longitude = degrees(stored.longitude)
  const isSomewhere = Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 && (latitude !== 0 || longitude !== 0)
  return isSomewhere ? { latitude, longitude } : undefined
}

export const radians = (degrees: number) => degrees * Math.PI / 180

/** Metres along the great circle. */
export function distance(a: Point, b: Point): number {
  const dLat = radians(b.latitude - a.latitude)
  const dLng = radians(b.longitude - a.longitude)
  const h = Math.sin(dLat / 2) ** 2 + Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(dLng / 2) ** 2
  return 2 * 6371000 * Math.asin(Math.sqrt(h))
}
