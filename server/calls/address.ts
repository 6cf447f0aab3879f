import type { addressCalls, AreaTree } from '@contract/calls/address'
import type { Handlers } from './handler'
import { cities, provinces } from '../services/gazetteer/cities'
import { districts } from '../services/gazetteer/tables'
import { ok } from './handler'

const options = (regions: readonly { name: string, code: string }[]) => regions.map(({ name, code }) => ({ label: name, value: code }))
const citiesOf = provinces.map(({ province }) => cities.filter(city => city.province === province))

const tree: AreaTree = {
  provinceData: options(provinces),
  cityData: citiesOf.map(options),
  areaData: citiesOf.map(list => list.map(city => options(districts.filter(district => district.city_code === city.code)))),
}

export const addressHandlers: Handlers<typeof addressCalls> = {
  'address.area': () => ok(tree),
}
