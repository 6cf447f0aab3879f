import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'

/** A place as a map service names it. */
export interface Spot {
  id: string | number
  title: string
  address: string
  /** One of `placeLabels`, or 城市. */
  label: string
  province: string
  city: string
  district: string
  location: { lat: number, lng: number }
}

export interface Search {
  text: string
  /** Its places come first. */
  city?: City | null
  province?: string
  size?: number
}

export interface PlaceSearch {
  /** The best matches first; nothing for a text without words. */
  search: (wanted: Search) => Promise<Spot[]>
  /** What there is to see in a city, the best known first. */
  sights: (city: City) => Promise<Spot[]>
  /** Nearest first. */
  near: (point: Point, count?: number) => Promise<Spot[]>
}
