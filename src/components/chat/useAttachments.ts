/*
 * Turns what is picked on the phone into messages and hands them to `add` without sending anything
 * itself. Pictures and videos go as a `file` without a `value`, since their upload is still to
 * come, while a place is complete at once and goes as a `value`.
 */
import type { MapCard } from '@contract/records/chat'
import type { Unsent } from './unsent'
import { usePlacePick } from '@/composables/usePick'
import { pickImages, pickVideo, toast } from '@/kit'

const LARGEST_VIDEO = 200 * 1024 * 1024

/** What a phone can add to a conversation beside words, each handed over as soon as it was picked. */
export function useAttachments(add: (message: Omit<Unsent, 'key'>) => void) {
  async function selectImage() {
    const picked = await pickImages({ count: 1, compressed: true })
    if (picked.ok)
      picked.value.forEach(({ path }) => add({ type: 'image', file: path }))
  }

  async function selectVideo() {
    const picked = await pickVideo()
    if (!picked.ok)
      return
    if (picked.value.size > LARGEST_VIDEO)
      toast('不得大于200MB', 'error')
    else
      add({ type: 'video', file: picked.value.path })
  }

  const pickPlace = usePlacePick(({ title = '', address = '', province = '', city = '', district = '', location }) => {
    const point = { latitude: location?.lat ?? '', longitude: location?.lng ?? '' }
    // A place without a title is shown by its address: title '' and address 'East Gate' give the
    // name 'East Gate', while `data.name` stays ''.
    const value: MapCard = { name: title || address, ...point, data: { ...point, name: title, address, province, city, district } }
    add({ type: 'map', value })
  })

  return { selectImage, selectVideo, positioning: () => pickPlace() }
}
