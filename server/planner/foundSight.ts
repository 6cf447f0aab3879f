import type { Sight } from '../services/gazetteer/tables'
import type { Spot } from '../services/places'
import { hash } from '../chance'
import { resolveCity } from '../services/gazetteer/cities'

/** Minutes of a usual visit, by the kind of place. */
const visits: Record<string, number> = { 乐园: 240, 古镇: 180, 博物馆: 120, 公园: 100, 美食: 60, 观景: 60, 寺庙: 60 }

/** A place of the map among those on record: nobody knows its price, its hours or what to say of it. */
export function foundSight({ title, city, district, address, label, location }: Spot, hot = 0): Sight {
  return {
    id: hash(`${city} ${title}`),
    name: title,
    city_code: resolveCity(city)!.code,
    district,
    address,
    latitude: location.lat,
    longitude: location.lng,
    label,
    price: 0,
    minutes: visits[label] ?? 90,
    open: '',
    hot,
    note: '',
  }
}
