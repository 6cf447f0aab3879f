import type { Ref } from 'vue'
import type { WorkingPlace } from './usePlaceCollection'
import type { Library } from '@/components/addMaterial/addMaterial'
import type { ItemRequest } from '@/store/itemRequests'
import { newItem } from '@contract/records/plan'
import { addMaterial } from '@/components/addMaterial/addMaterial'
import { pictureAt, soon } from '@/composables/findPicture'
import { useBusy } from '@/composables/useBusy'
import { alert, back, loading, toast, usePage } from '@/kit'
import { answerRequest } from '@/store/itemRequests'
import { valueOf } from './usePlaceCollection'

/** Takes the chosen places to whoever the page was opened for: the plan editor, or a material library. `drop` hears that they are there. */
export function useHandOver(places: Ref<WorkingPlace[]>, drop: () => void) {
  const { request, ...library } = usePage().query as Library & { request?: ItemRequest }

  async function saveAll() {
    const done = loading('添加中', { mask: true })
    await soon(Promise.all(places.value.map(place => pictureAt(place.location))))
    const replies = await Promise.all(places.value.map(place => addMaterial(library, { ...newItem(valueOf(place)), temp_id: '' })))
    done()
    // What failed stays chosen, to be tried again.
    places.value = places.value.filter((_, at) => replies[at]?.code !== 1)
    return places.value.length
  }

  return useBusy(async () => {
    if (!places.value.length)
      return toast('至少选择一项地址')
    if (library.groupId !== undefined || library.planId !== undefined) {
      const failed = await saveAll()
      if (failed)
        return alert(`${failed}个地点添加失败，请重试`)
    }
    else if (request) {
      answerRequest(request, places.value.map(place => ({ value: valueOf(place) })))
    }
    drop()
    toast('添加成功')
    await back()
  })
}
