/** A city as every list, picker and stored choice holds it. */
export interface City {
  city_code: string
  code: string
  name: string
  city_name: string
  province: string
  latitude: number
  longitude: number
}

/** The cities of one letter, for the city index. */
export interface CityGroup {
  initial: string
  list: City[]
}

/** A city that has places, foods and a page of its own. */
export interface OpenCity extends City {
  province_name: string
  page_top_image: string
  scenic_note: string
  /** How much the city is looked at. */
  views: number
  location_count: number
  shop_count: number
  food_count: number
  snacks_count: number
}

/** What the page of a city begins with. */
export interface CityPage extends City {
  id: number
  province_name: string
  page_top_image: string
  top_font_color: string
  city_color: string
}

export interface CityIcon {
  name: string
  icon_image: string
  /** "mini" is a mini program, which is looked for by its name. */
  jump_type: 'mini' | 'path'
  path: string
  /** What a mini program is for. */
  note: string | null
}

/** A coloured card that leads to a page. */
export interface HotGroup {
  name: string
  note: string
  icon_image: string
  path: string
  bg_color: string
  font_color: string
}

/** What people say of a city in a word. */
export interface CityTag { id: number, name: string, like_number: number }

/** 恩施州 is 恩施土家族苗族自治州. */
export const isPrefecture = ({ name }: City, text: string) => name.endsWith('自治州') && /..州$/.test(text) && name.startsWith(text.slice(0, -1))

/**
 * The full record of what a page or stored data holds of a city: a record, a name with or without 市, or a code.
 * Null for no city: 全国, 不限, a province, an unknown name.
 */
export function findCity(cities: readonly City[], value: unknown): City | null {
  const text = cityKey(value)
  if (text.length < 2)
    return null
  const exact = cities.find(city => city.code === text || city.name === text || city.name === `${text}市` || isPrefecture(city, text))
  if (exact)
    return exact
  // 延边 means 延边朝鲜族自治州, but 海南 is the province and not 海南藏族自治州.
  const isProvince = cities.some(city => city.province.startsWith(text))
  return cities.find(city => city.name.startsWith(text) && (!isProvince || city.name === city.province)) ?? null
}

function cityKey(value: unknown): string {
  if (typeof value === 'string' || typeof value === 'number')
    return String(value).trim()
  if (!value || typeof value !== 'object')
    return ''
  const record = value as Partial<City>
  return cityKey(record.city_code || record.code || record.city_name || record.name)
}
