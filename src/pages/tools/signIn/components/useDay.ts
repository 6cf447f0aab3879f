import type { MoodEntry } from '@contract/calls/sign'
import { fullAddress } from '@contract/address'
import { computed, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useKept } from '@/composables/useKept'
import { nowhere, useTripPlace } from '@/composables/useTripPlace'
import { api, time } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

/** What the user says of today, until it is kept; the next day begins anew, where he is. */
export function useDay(kept: () => unknown) {
  const model = ref<MoodEntry>({ mood_image: '', mood_name: '', user_images: [], user_note: '', ...nowhere })
  const change = (fields: Partial<MoodEntry>) => { model.value = { ...model.value, ...fields } }
  let key = newKey()

  const place = computed(() => model.value.longitude === '' ? '' : fullAddress(model.value))

  const { find: findPlace, choose: choosePlace, clear: clearPlace, begin } = useTripPlace(() => model.value, change)

  const [sign, signing] = useAction(() => api.loginPost('sign/Log', 'userSign', { ...model.value, day: time.today(), key }), {
    done() {
      startAnew()
      return kept()
    },
  })

  useKept('mood', {
    written: () => model.value.user_note || model.value.user_images.length ? { model: model.value, key, day: time.today() } : undefined,
    restore: (kept) => {
      if (kept.day === time.today())
        ({ model: model.value, key } = kept)
    },
  })

  function startAnew() {
    change({ mood_image: '', mood_name: '', user_images: [], user_note: '', ...nowhere })
    key = newKey()
    begin()
  }

  return { model, change, place, findPlace, choosePlace, clearPlace, sign, signing, startAnew }
}
