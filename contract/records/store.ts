/** A restaurant, shop, hotel or visitor centre of a city. */
export interface StoreRecord {
  id: number
  name: string
  image: string
  /** The picture for plan items. */
  images: string
  more_images: string[]
  phone: string
  province_name: string
  city_name: string
  area_name: string
  address: string
  latitude: number
  longitude: number
  /** Numbers of the open days, joined by commas: 1 Monday to 7 Sunday. */
  openweeks: string
  openhours: string
  note: string
  /** What it sells of the city's specialties. */
  specialty_list: { name: string, image: string }[]
  is_audit: 0 | 1
  group_info: { name: string }
}

/** Something to do in a city, among its stores. */
export interface Activity {
  view_type: 'huodong'
  image: string
  group: string
  name: string
  note: string
  jump_type: 'plan' | 'path'
  plan_id: number
  path: string
}

/** What the list of a city shows: anything, things to do, where to eat, to sleep, to be helped. */
export type StoreMode = 'suibian' | 'huodong' | 'meishi' | 'zhusu' | 'bendi'

export type HotRecord = Activity | StoreRecord & { view_type: 'store' }
