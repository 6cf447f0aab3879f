import type { DiaryPost } from '@contract/calls/plan/diary'
import type { PageQuery } from '@/kit'
import { computed, ref } from 'vue'
import { newKey } from '@/composables/newKey'
import { useAction } from '@/composables/useAction'
import { tellChange } from '@/composables/useChanges'
import { useRecord } from '@/composables/useRecord'
import { nowhere, useTripPlace } from '@/composables/useTripPlace'
import { back, storage, toast } from '@/kit'
import { api, project } from '@/utils/core/fun'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The last choice, which new posts begin with. */
    toSquare: 'yes' | 'no'
  }
}

type Fields = Omit<DiaryPost, 'user_id' | 'userInfo' | 'ingWordTime' | 'to_bill' | 'buy_price'> & { to_bill: boolean, to_square: boolean, buy_price: string | number }
function blank(plan_id: number): Fields {
  return {
    ...{ id: -1, plan_id, title: '', content: '', images: [], ...nowhere },
    ...{ to_square: storage.get('toSquare') !== 'no', to_bill: false, buy_price: '', buy_name: '', group_icon: 'vuesax-linear-emoji-happy', group_name: '其他' },
    user_ing_time: Math.round(Date.now() / 1000),
  }
}

/** A diary post while it is written: begun with what the phone knows of the moment, or loaded to be changed; sent once. */
export function useMoment({ id, plan_id, addImg }: PageQuery) {
  const planId = Number(plan_id) || 0
  const postId = Number(id) || 0
  const key = newKey()
  const post = ref(blank(planId))
  const change = (fields: Partial<Fields>) => { post.value = { ...post.value, ...fields } }
  /** A new one tells of now, until a time is chosen. */
  const hasTime = ref(postId > 0)
  const place = useTripPlace(() => post.value, change)

  const { frame, reload } = useRecord(() => api.loginPost('plan/Comment', 'getInfo', { id: postId }))

  async function load() {
    if (!postId)
      return addImg ? beginAtPoint() : Promise.all([place.find(), takePictures()])
    const stored = await reload()
    if (stored)
      post.value = { ...stored, to_bill: stored.to_bill === 1, to_square: false }
  }

  /** Pictures that were picked for this plan before the page opened. */
  async function takePictures() {
    if (storage.get('imagesFor') !== planId)
      return
    const images = await project.upImagesCache()
    if (images)
      change({ images: [...images, ...post.value.images] })
  }

  function beginAtPoint() {
    const point = storage.get('timeImgCache')
    if (!point || point.plan_id !== planId)
      return
    const { title, upImg: images, data: { latitude, longitude, name } } = point
    change({ title: title.slice(0, 30), images, latitude: Number(latitude), longitude: Number(longitude), address_name: name || title })
    return place.name()
  }

  /** The region stays. */
  const clearPlace = () => place.clear({ address: '', address_name: '', latitude: '', longitude: '' })

  const [send, sending] = useAction(() => api.loginPost('plan/Comment', 'addData', { model: post.value, key }), {
    done() {
      tellChange('diary')
      if (post.value.to_square && !postId)
        tellChange('post')
      return back()
    },
  })

  function save() {
    if (sending.value)
      return toast('记录中,请稍等')
    return post.value.images.length ? send() : toast('请至少上传一张图片')
  }

  return { post, change, hasTime, isNew: !postId, frame: computed(() => postId ? frame.value : undefined), load, choosePlace: place.choose, clearPlace, save, sending }
}
