import type { PlanFilter } from './filters'
import { ref } from 'vue'
import { onShow, storage } from '@/kit'
import { resolveCity } from '@/utils/core/fun/city'

const wholeCountry = '全国'

/** The plan feed's city and filters; `apply` sends them. Until one is chosen, the feed asks for everything. */
export function usePlanFilter(apply: (fields: object) => void) {
  const selectPost = ref<PlanFilter>({ is_recommend: 1, day: '', show_status: '', copy_group: '', copy_price: '' })
  const selectCity = ref(wholeCountry)

  function send() {
    apply({ address_key: selectCity.value === wholeCountry ? '' : selectCity.value, ...selectPost.value })
  }

  function changeSelect(filter: PlanFilter) {
    selectPost.value = filter
    send()
  }

  /** The city picker leaves the user's choice in the storage. */
  onShow(async () => {
    const chosen = storage.get('selectCity')
    if (!chosen)
      return
    storage.remove('selectCity')
    selectCity.value = chosen.name
    send()
    // Whoever reads it needs the whole record.
    const city = chosen.name === wholeCountry ? { name: wholeCountry } : await resolveCity(chosen)
    if (city)
      storage.set('indexCity', city)
  })

  return { selectCity, changeSelect }
}
