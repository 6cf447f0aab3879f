import type { MoodEntry } from '@contract/calls/sign'
import { computed, ref } from 'vue'
import { newKey } from '@/composables/newKey'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import { position } from '@/kit'
import { api, map, time } from '@/utils/core/fun'

type Place = Omit<MoodEntry, 'mood_image' | 'mood_name' | 'user_images' | 'user_note'>

const nowhere: Place = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '', longitude: '' }

/** What the user says of today, until it is kept; the next day begins anew, where he is. */
export function useDay(kept: () => unknown) {
  const model = ref<MoodEntry>({ mood_image: '', mood_name: '', user_images: [], user_note: '', ...nowhere })
  const change = (fields: Partial<MoodEntry>) => { model.value = { ...model.value, ...fields } }
  let key = newKey()
  /** He has chosen a place, or none: what the phone finds later doesn't count. */
  let hasPlace = false

  const place = computed(() => {
    const { province_name, city_name, area_name, address, longitude } = model.value
    return longitude === '' ? '' : `${province_name}${city_name}${area_name}${address}`
  })

  async function findPlace() {
    if (hasPlace || model.value.longitude !== '')
      return
    const here = await position()
    if (!here.ok || hasPlace)
      return
    change(here.value)
    const found = await map.gpsDecode(here.value.latitude, here.value.longitude)
    if (found.code !== 1 || hasPlace)
      return
    const { province, city, district } = found.data
    change({ province_name: province, city_name: city, area_name: district, address: found.address || found.title, address_name: found.title })
  }

  const pick = usePick()
  async function choosePlace() {
    const picked = await pick('selectLocation', '/pages/component/continuous', { selectMode: 'single' })
    if (!picked)
      return
    hasPlace = true
    const { title = '', province = '', city = '', district = '', location } = picked
    change({
      ...{ address_name: title, address: title, province_name: province, city_name: city, area_name: district },
      latitude: Number(location?.lat) || '',
      longitude: Number(location?.lng) || '',
    })
  }

  function clearPlace() {
    hasPlace = true
    change(nowhere)
  }

  const [sign, signing] = useAction(() => api.loginPost('sign/Log', 'userSign', { ...model.value, day: time.today(), key }), {
    done() {
      change({ mood_image: '', mood_name: '', user_images: [], user_note: '', ...nowhere })
      key = newKey()
      hasPlace = false
      return kept()
    },
  })

  return { model, change, place, findPlace, choosePlace, clearPlace, sign, signing }
}
