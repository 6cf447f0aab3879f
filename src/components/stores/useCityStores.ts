import type { Specialty } from '@contract/calls/city'
import type { StoreRecord } from '@contract/records/store'
import { computed, ref } from 'vue'
import { useDistance } from '@/composables/useDistance'
import { usePagedList } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

/** As many tiles as stand there until all are asked for. */
type Fold = 5 | 10

/** A city's specialties, and the stores that sell those that are ticked. */
export function useCityStores(fold: Fold, given: { city_code?: string, specialty_ids?: number[] } = {}) {
  const city_code = ref(given.city_code ?? '')
  const specialty_ids = ref(given.specialty_ids ?? [])
  const storeSearch = ref('')
  const showAll = ref(false)

  const city = useRecord(() => api.post('city/Config', 'cityConfig', { code: city_code.value }))
  const stores = usePagedList<StoreRecord>(page =>
    api.post('city/Store', 'getStoreList', { page, city_code: city_code.value, specialty_ids: specialty_ids.value, search: storeSearch.value }))
  const useSpecialties = (group: 'food' | 'snacks') => useRecord(() => api.post('city/Specialty', 'getList', { city_code: city_code.value, group }))
  const foods = useSpecialties('food')
  const snacks = useSpecialties('snacks')
  const foodList = computed(() => foods.record.value ?? [])
  /** Whether the tiles are there, or won't come: below them nothing moves any more. */
  const isTiled = computed(() => foods.frame.value.state !== 'loading')
  const snackList = computed(() => snacks.record.value ?? [])
  const { own, locate, distanceTo } = useDistance()

  async function open() {
    void city.reload()
    void stores.reload()
    void locate()
    await Promise.all([foods.reload(), snacks.reload()])
  }

  /** Another city begins anew. */
  function changeCity(code: string) {
    city_code.value = code
    specialty_ids.value = []
    storeSearch.value = ''
    city.record.value = foods.record.value = snacks.record.value = undefined
    stores.rows.value = []
    return open()
  }

  function choose(ids: number[]) {
    specialty_ids.value = ids
    void stores.reload()
  }

  function selectFood({ id }: Specialty) {
    const ticked = specialty_ids.value.includes(id)
    choose(foodList.value.filter(food => food.id === id ? !ticked : specialty_ids.value.includes(food.id)).map(food => food.id))
  }

  const allStore = computed(() => !specialty_ids.value.length)
  /** Of these it is told what they are: of those that are ticked, or of all where no store is known. */
  const told = computed(() => {
    const isBare = allStore.value && !storeSearch.value && stores.ended.value && !stores.rows.value.length
    return [...foodList.value, ...snackList.value].filter(({ id }) => isBare || specialty_ids.value.includes(id))
  })
  const tiles = computed(() => showAll.value ? foodList.value : foodList.value.slice(0, fold))

  return {
    city_code,
    specialty_ids,
    storeSearch,
    showAll,
    foodList,
    isTiled,
    snackList,
    told,
    city,
    stores,
    own,
    locate,
    distanceTo,
    allStore,
    tiles,
    open,
    changeCity,
    selectFood,
    editShowStore: () => allStore.value || choose([]),
  }
}

/** Puts what a city is known for into a plan's food list. */
export interface FoodPicker {
  addFood: (specialty: Specialty) => unknown
  addStore: (store: StoreRecord) => unknown
}

export type CityStores = ReturnType<typeof useCityStores>
