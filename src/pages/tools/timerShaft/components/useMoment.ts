import type { DiaryPost } from '@contract/calls/plan/diary'
import type { PageQuery } from '@/kit'
import { computed, ref } from 'vue'
import { newKey } from '@/composables/newKey'
import { useAction } from '@/composables/useAction'
import { tellChange } from '@/composables/useChanges'
import { usePick } from '@/composables/usePick'
import { useRecord } from '@/composables/useRecord'
import { back, position, storage, toast } from '@/kit'
import { api, map, project } from '@/utils/core/fun'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The last choice, which new posts begin with. */
    toSquare: 'yes' | 'no'
  }
}

type Fields = Omit<DiaryPost, 'user_id' | 'userInfo' | 'ingWordTime' | 'to_bill' | 'buy_price'> & { to_bill: boolean, to_square: boolean, buy_price: string | number }
type Place = Pick<Fields, 'address' | 'address_name' | 'latitude' | 'longitude' | 'province_name' | 'city_name' | 'area_name'>

const nowhere: Place = { address: '', address_name: '', latitude: '', longitude: '', province_name: '', city_name: '', area_name: '' }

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
  /** The user has chosen a place, or none: what is found later doesn't count any more. */
  let hasPlace = false

  const { frame, reload } = useRecord(() => api.loginPost('plan/Comment', 'getInfo', { id: postId }))

  async function load() {
    if (!postId)
      return addImg ? beginAtPoint() : Promise.all([findPlace(), takePictures()])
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
    return nameplace()
  }

  async function findPlace() {
    const here = await position()
    if (!here.ok || hasPlace)
      return
    change(here.value)
    await nameplace()
  }

  /** What stands at the position; a name that is there already stays. */
  async function nameplace() {
    const found = await map.gpsDecode(Number(post.value.latitude), Number(post.value.longitude))
    if (found.code !== 1 || hasPlace)
      return
    const { province, city, district } = found.data
    change({ province_name: province, city_name: city, area_name: district, address: found.address || found.title, address_name: post.value.address_name || found.title })
  }

  const pick = usePick()
  async function choosePlace() {
    const place = await pick('selectLocation', '/pages/component/continuous', { selectMode: 'single' })
    if (!place)
      return
    hasPlace = true
    const { title = '', province = '', city = '', district = '', location } = place
    change({
      ...{ address_name: title, address: title, province_name: province, city_name: city, area_name: district },
      latitude: Number(location?.lat) || '',
      longitude: Number(location?.lng) || '',
    })
  }

  /** The region stays. */
  function clearPlace() {
    hasPlace = true
    change({ address: '', address_name: '', latitude: '', longitude: '' })
  }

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

  return { post, change, hasTime, isNew: !postId, frame: computed(() => postId ? frame.value : undefined), load, choosePlace, clearPlace, save, sending }
}
