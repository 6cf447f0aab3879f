/** A place that everybody sees: its page, lists and searches deliver this record. */
export interface PlaceRecord {
  id: number
  name: string
  /** One picture, although the name says more. */
  images: string
  province_name: string
  city_name: string
  area_name: string
  address: string
  /** Follows the address where more is known. */
  address_name: string
  latitude: number
  longitude: number
  /** Stars out of five, 0 without a rating. */
  score: number
  hot_note: string
  /** Above 0 for places worth a detour. */
  is_hot: number
}

export interface PlaceDetail extends PlaceRecord {
  mobile: string
  tickets_info: string
  need_time_str: string
  /** Other names it goes by. */
  log_name: string[]
  /** Introduction as HTML. */
  content: string
  is_collect: 0 | 1
}

/** What a user has seen of the places he wants to see. */
export interface CheckInSummary {
  /** Percent. */
  scaleNum: number
  commentCount: number
  collectCount: number
  collectCommentCount: number
  finishImage: string
}

/** A place as a search of the map finds it. */
export interface MapPlace {
  id: number | string
  title: string
  address: string
  location: { lat: number, lng: number }
  province: string
  city: string
  district: string
}

/** Where an expense or a moment of a trip was; empty where nobody said. */
export interface TripPlace {
  province_name: string
  city_name: string
  area_name: string
  address: string
  address_name: string
  latitude: number | ''
  longitude: number | ''
}
