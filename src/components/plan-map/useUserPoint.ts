import type { ShallowRef } from 'vue'
import type { MapPoint } from '@/kit/map'
import { shallowRef } from 'vue'
import { whyLost } from '@/composables/whyLost'
import { position, toast } from '@/kit'

interface View { moveTo: (point: MapPoint, zoom?: number) => void }

/** Where the user is, and the ways of a map to there. */
export function useUserPoint(view: Readonly<ShallowRef<View | null>>) {
  const here = shallowRef<MapPoint>()

  async function openAtUser(zoom?: number, isWanted = () => true) {
    const found = await position()
    if (found.ok) {
      here.value = found.value
      if (isWanted())
        view.value?.moveTo(found.value, zoom)
    }
    return found
  }

  /** For whoever asks for it, and so hears why it fails. */
  async function goToUser(zoom?: number) {
    const found = await openAtUser(zoom)
    if (!found.ok)
      toast(whyLost(found))
  }

  return { here, openAtUser, goToUser }
}
