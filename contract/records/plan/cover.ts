import type { PlanContent } from './model'
import { DEFAULT_PLACE_IMAGE } from './blank'
import { readSubItem } from './read'

/** The picture of the first place that has one of its own: the cover of a plan for which nobody chose any. */
export function firstPicture({ list }: PlanContent): string | undefined {
  for (const item of list.flatMap(day => day.componentList).flatMap(item => [item, ...Array.isArray(item.link) ? item.link : []])) {
    // Only places are read: an item may have hundreds of words.
    if (![item?.type, item?.value?.type].includes('location'))
      continue
    const { type, value } = readSubItem(item)
    if (type === 'location' && typeof value.img === 'string' && value.img !== '' && value.img.length <= 1000 && value.img !== DEFAULT_PLACE_IMAGE)
      return value.img
  }
}
