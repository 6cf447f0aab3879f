import type { TripPlace } from '@contract/records/place'
import type { Point } from '@contract/records/point'
import { api } from './api'

/** The sum without the binary tail that degrees would gather along a line. */
const numAdd = (a: number, b: number) => Number((a + b).toFixed(6))

/** Opens a line as the server sends it: the first point, then steps in millionths of a degree. */
function mapDecode(line: number[]): Point[] {
  const points: Point[] = []
  for (let at = 0; at + 1 < line.length; at += 2) {
    const [latitude, longitude] = [line[at]!, line[at + 1]!]
    const last = points.at(-1)
    points.push(last
      ? { latitude: numAdd(last.latitude, latitude / 1_000_000), longitude: numAdd(last.longitude, longitude / 1_000_000) }
      : { latitude, longitude })
  }
  return points
}

export const map = {
  async gpsDecode(lat: number, lng: number) {
    const reply = await api.post('tools/Map', 'decodeGps', { lat, lng })
    return reply.code === 1 ? reply.data : { code: 0 as const }
  },
  /** What stands at a point, as diary and expenses have it; nothing where nobody knows. */
  async placeAt({ latitude, longitude }: Pick<TripPlace, 'latitude' | 'longitude'>): Promise<Partial<TripPlace>> {
    const found = await map.gpsDecode(Number(latitude), Number(longitude))
    if (found.code !== 1)
      return {}
    const { province, city, district } = found.data
    return { province_name: province, city_name: city, area_name: district, address: found.address || found.title, address_name: found.title }
  },
  mapDecode,
  processingLink: (points: Point[], color = '#3A7BFD', width = 6) => ({
    points: points.map(({ latitude, longitude }) => ({ latitude, longitude })),
    color,
    width,
    arrowLine: false,
  }),
  numAdd,
}
