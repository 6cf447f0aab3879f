import type { Point } from '@contract/records/point'
import { shallowRef } from 'vue'
import { position } from '@/kit'
import { tools } from '@/utils/core/fun'

/** How far things are from the user; no word of it while his position isn't known. */
export function useDistance() {
  const own = shallowRef<Point>()

  async function locate(): Promise<Point | undefined> {
    const found = await position()
    if (found.ok)
      own.value = found.value
    return own.value
  }

  const distanceTo = ({ latitude, longitude }: Point) =>
    own.value ? tools.distanceToStr(tools.calcDistanceLine(own.value.latitude, own.value.longitude, latitude, longitude)) : ''

  return { own, locate, distanceTo }
}
