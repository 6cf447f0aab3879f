import type { PlanContent } from '@contract/records/plan'
import { firstPicture, readSubItem } from '@contract/records/plan'
import { provinceByCity, shortCityName } from '../../services/gazetteer/cities'

/** What lists of plans show and search, computed once at every save. */
interface PlanSummary {
  day: number
  itemCount: number
  placeCount: number
  cities: string[]
  pictures: string[]
  keywords: string
}

/** Lists carry the cities to all their readers, and the search has to go through the words: both stay small, whatever a plan holds. */
const CITIES = 50
const LONGEST_CITY = 30
const WORDS = 20_000
const PICTURES = 8

/** Editors may send anything. */
const isText = (value: unknown, longest = 1000): value is string => typeof value === 'string' && value !== '' && value.length <= longest

/** Cities are compared and shown by their short names. */
export const cityKey = shortCityName

export function summarise(content: PlanContent): PlanSummary {
  const cities = new Set<string>()
  // The cover, unless somebody chose another one: it may stand below a place, or after many others.
  const photo = firstPicture(content, address => !address.startsWith('/pictures/'))
  const pictures = new Set(photo ? [photo] : [])
  const places = new Set<string>()
  let itemCount = 0
  let placeCount = 0

  for (const day of content.list) {
    for (const stored of day.componentList ?? []) {
      itemCount++
      if (stored?.type !== 'location' && stored?.type !== 'bigImg' && stored?.type !== 'smallImg')
        continue
      const { type, value } = readSubItem(stored)
      if (type === 'location') {
        placeCount++
        if (isText(value.name))
          places.add(value.name)
        const city = value.data.city || value.data.province
        if (isText(city, LONGEST_CITY) && cities.size < CITIES)
          cities.add(cityKey(city))
        if (value.upType !== 'system')
          pictures.add(value.img)
        value.images.forEach(image => pictures.add(image))
      }
      else if (type === 'bigImg' || type === 'smallImg') {
        value.list.forEach(image => pictures.add(image))
      }
    }
  }
  const provinces = new Set([...cities].flatMap(city => provinceByCity.get(city) ?? []))
  return {
    day: content.list.length,
    itemCount,
    placeCount,
    cities: [...cities],
    pictures: [...pictures].filter(picture => isText(picture)).slice(0, PICTURES),
    keywords: [...cities, ...provinces, ...places].join(' ').slice(0, WORDS),
  }
}
