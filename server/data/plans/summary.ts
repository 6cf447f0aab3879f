import type { PlanContent } from '@contract/records/plan'
import { readSubItem } from '@contract/records/plan'
import { shortCityName } from '../../services/gazetteer/cities'

/** What lists of plans show and search, computed once at every save. */
interface PlanSummary {
  day: number
  itemCount: number
  placeCount: number
  cities: string[]
  pictures: string[]
  keywords: string
}

const PICTURES = 8

/** Editors may send anything. */
const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''

/** Cities are compared and shown by their short names. */
export const cityKey = shortCityName

export function summarise(content: PlanContent): PlanSummary {
  const cities = new Set<string>()
  const pictures = new Set<string>()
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
        if (isText(city))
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
  return {
    day: content.list.length,
    itemCount,
    placeCount,
    cities: [...cities],
    pictures: [...pictures].filter(isText).slice(0, PICTURES),
    keywords: [...cities, ...places].join(' '),
  }
}
