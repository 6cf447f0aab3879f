import type { PlanContent } from './model'
import { DEFAULT_PLACE_IMAGE } from './blank'

/** Pictures that nobody chose have this beginning. */
export const CHANCE_COVER = '/pictures/scene/'

type IsShown = (address: string) => boolean

/** The picture of the first place that has one of its own, which pages can show. */
export function firstPicture({ list }: Pick<PlanContent, 'list'>, isShown: IsShown = () => true): string | undefined {
  for (const { componentList } of list) {
    for (const item of componentList.flatMap(item => [item, ...Array.isArray(item.link) ? item.link : []])) {
      // Editors may send anything, and old plans have the type within.
      const { type, img }: { type?: string, img?: unknown } = item?.value ?? {}
      if ((item?.type || type) === 'location' && typeof img === 'string' && img !== '' && img.length <= 1000 && img !== DEFAULT_PLACE_IMAGE && isShown(img))
        return img
    }
  }
}

/** A cover that nobody chose gives way to the picture of the plan's first place, as soon as there is one. */
export function coverOf(image = '', content: Pick<PlanContent, 'list'>, isShown?: IsShown): string {
  const isChosen = image !== '' && !image.startsWith(CHANCE_COVER)
  return isChosen ? image : firstPicture(content, isShown) ?? image
}
