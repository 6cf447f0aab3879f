import type { PlanDetail } from '@contract/records/plan'
import { pickImages, push, storage, toast } from '@/kit'
import { api, cos } from '@/utils/core/fun'

/** A new cover for the plan, and pictures for a new entry of its diary. */
export function usePictureUploads(plan: () => PlanDetail, changed: (cover: string) => void) {
  async function upCover() {
    const picked = await pickImages({ count: 1 })
    const [image] = picked.ok ? await cos.upLoadAll(picked.value.map(file => file.path)) ?? [] : []
    if (!image)
      return
    const reply = await api.loginPost('plan/Plan', 'editImage', { plan_id: plan().id, image })
    if (reply.msg)
      toast(reply.msg)
    if (reply.code === 1)
      changed(image)
  }

  /** The page that opens takes the pictures from the store and uploads them. */
  async function transmissionOfImages() {
    const picked = await pickImages({ count: 99 })
    if (!picked.ok)
      return
    storage.set('imagesCache', picked.value.map(({ path, size }) => ({ path, size })))
    void push(`/pages/tools/timerShaft/send?plan_id=${plan().id}`)
  }

  return { upCover, transmissionOfImages }
}
