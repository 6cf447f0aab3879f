import type { GpsAddress } from '@contract/calls/tools'
import type { Point } from '@contract/records/point'
import { distance } from '@contract/records/point'
import { cities } from './gazetteer/cities'
import { nearestSpot } from './gazetteer/search'
import { nameNear } from './unnamed'

interface Address extends GpsAddress { title: string }

export interface Geocoder {
  /** Nothing for a point outside China. */
  addressOf: (point: Point) => Promise<Address | undefined>
}

/** Names a point after the nearest place or city that is on record. */
export const localGeocoder: Geocoder = {
  async addressOf(point) {
    const { spot, metres } = nearestSpot(point)
    const city = cities.reduce((best, other) => distance(point, other) < distance(point, best) ? other : best)
    const toCity = distance(point, city)
    if (Math.min(metres, toCity) > 400_000)
      return undefined

    // A place further off than the next city says nothing of where the point lies.
    if (metres > 30_000 && toCity < metres)
      return { title: city.name, nation: '中国', province: city.province, city: city.name, district: '', address: city.name, address_name: city.name }

    const itself = metres < 200
    const name = itself ? spot.title : nameNear(spot.title)
    return {
      title: name,
      nation: '中国',
      province: spot.province,
      city: spot.city,
      district: spot.district,
      address: itself ? spot.address : name,
      address_name: name,
    }
  },
}
