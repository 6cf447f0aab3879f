import { call } from '../../call'

/** Where a user has been, by his check-ins: each province and each city once. */
export interface LifeMap {
  provinceList: { province_name: string }[]
  cityList: { city_name: string, latitude: number, longitude: number }[]
}

export const mapLifeCalls = {
  'map/Life getLifeInfo': call({}).answers<LifeMap>(),
}
