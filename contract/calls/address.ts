import { call } from '../call'

export interface AreaOption { label: string, value: string }

export interface AreaTree {
  provinceData: AreaOption[]
  /** For each province its cities, and for each of these its districts. */
  cityData: AreaOption[][]
  areaData: AreaOption[][][]
}

export const addressCalls = {
  'address.area': call({}).answers<AreaTree>(),
}
