import type { MapPlace } from '@contract/records/place'
import type { Point } from '@contract/records/point'
import { computed, ref, shallowRef, watch } from 'vue'
import { useLater } from '@/composables/useLater'
import { useLatest } from '@/composables/useLatest'
import { useLost } from '@/composables/useLost'
import { usePick } from '@/composables/usePick'
import { storage } from '@/kit'
import { api, isLost } from '@/utils/core/fun'
import { resolveCity } from '@/utils/core/fun/city'

/** The city in which places are searched, with its position. */
export type SearchRegion = [province: string, city: string, latitude: number, longitude: number]

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Absent for the whole country. */
    selectRegion: SearchRegion
  }
}

/** Places by their name, in a city or everywhere; an answer to words that were changed meanwhile is dropped. */
export function usePlaceSearch() {
  const region = ref<SearchRegion | undefined>(storage.get('selectRegion') || undefined)
  const search = ref('')
  const searchList = ref<MapPlace[]>([])
  /** Where the words lead, if they name a city or a district and no place was found by them. */
  const around = shallowRef<Point>()
  /** The last search found no connection. */
  const lost = useLost(searchLocation)
  const words = computed(() => search.value.trim())
  /** The last search that has come to its end, and whether it was answered. */
  const ended = ref({ words: '', isAnswered: false })
  const searching = computed(() => ended.value.words !== words.value)
  /** What is typed, once a search for it has answered with nothing. */
  const unfound = computed(() => ended.value.isAnswered && !searching.value && !searchList.value.length ? words.value : '')

  const ask = useLatest(() => api.loginPost('task/Map', 'getMapList', {
    region: region.value ? region.value.slice(0, 2).join(',') : '全国',
    keyword: encodeURIComponent(search.value),
  }))

  async function searchLocation(): Promise<boolean> {
    const asked = words.value
    if (!asked)
      searchList.value = []
    const reply = await ask()
    if (!reply)
      return false
    lost.value = isLost(reply)
    ended.value = { words: asked, isAnswered: reply.code === 1 }
    if (reply.code !== 1)
      return false
    searchList.value = words.value ? reply.data.data : []
    around.value = reply.data.around
    return searchList.value.length > 0
  }

  const isInRegion = ({ city }: MapPlace) => city === region.value?.[1]
  /** What lies in the chosen city; everything where that has nothing, or none is chosen. */
  const nearHits = computed(() => searchList.value.some(isInRegion) ? searchList.value.filter(isInRegion) : searchList.value)
  /** Places elsewhere come last, under a heading of their own. */
  const firstElsewhere = computed(() => region.value ? searchList.value.find(place => !isInRegion(place)) : undefined)
  /** Places elsewhere name their city first. */
  const addressOf = (place: MapPlace) => isInRegion(place) || place.address.includes(place.city) ? place.address : `${place.city} ${place.address}`

  /** Lets the user pick another city; 全国 and cities without a position mean everywhere. */
  const selectRegion = usePick('selectCity', '/pages/travels/tools/citySelect', async (chosen) => {
    const city = await resolveCity(chosen)
    const name = typeof chosen === 'string' ? chosen : chosen.name
    // Typed among the cities and none of them: a place to look for.
    if (!city && name && !['全国', '不限'].includes(name)) {
      search.value = name
      return true
    }
    region.value = city ? [city.province, city.name, city.latitude, city.longitude] : undefined
    return true
  })

  return { region, regionName: computed(() => region.value?.[1] ?? '全国'), search, searchList, searching, unfound, around, nearHits, firstElsewhere, addressOf, lost, searchLocation, selectRegion }
}

/** Searches once the typing has paused. */
export function searchWhileTyping({ search, searchLocation }: Pick<ReturnType<typeof usePlaceSearch>, 'search' | 'searchLocation'>, found?: (any: boolean) => void) {
  const later = useLater(async () => {
    const any = await searchLocation()
    found?.(any)
  }, 300, { covered: true })
  watch(search, () => later())
}
