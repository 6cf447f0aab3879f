import type { PlaceRecord } from '@contract/records/place'
import type { Point } from '@contract/records/point'
import type { Stop } from '@/components/plan-map/stops'
import { computed, ref, shallowRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { alert, position, toast } from '@/kit'
import { store } from '@/store'
import { api, tools } from '@/utils/core/fun'

/** Where places are looked for by name; all of it empty means everywhere. */
interface Region { province_name: string, city_name: string, area_name: string }

/** Around a point, or in a region. */
export type Mode = 0 | 1

export const regionOf = ({ data: { province = '', city = '', district = '' } }: Stop): Region => ({ province_name: province, city_name: city, area_name: district })

/** Places to go to: around one of the plan's own, around the user, or in a region. */
export function useNearby(outerLocation: readonly Stop[], start: { mode?: Mode, region?: Region } = {}) {
  const modeCurrent = ref<Mode>(start.mode ?? 0)
  const locationPost = shallowRef(start.region)
  const userSelect = ref(0)
  /** The user's own position takes the place of the chosen one. */
  const self = shallowRef<Point>()

  const chosen = computed(() => outerLocation[userSelect.value])
  const centre = computed(() => self.value ?? chosen.value?.point)

  const vicinity = usePagedList<PlaceRecord>(async page => centre.value
    ? api.post('map/Location', 'getNearbyGpsLocation', { page, ...centre.value })
    : { code: 1, msg: '', data: [] })
  const region = usePagedList<PlaceRecord>(page => api.post('map/Location', 'searchLocation', { page, search: '', ...locationPost.value }))
  const list = computed(() => modeCurrent.value ? region : vicinity)

  /** What stood there belongs to the last search. */
  function search() {
    void list.value.reload()
    list.value.rows.value = []
  }

  function modeChange(mode: Mode) {
    modeCurrent.value = mode
    search()
  }

  function select(index: number) {
    userSelect.value = index
    self.value = undefined
    locationPost.value = regionOf(chosen.value!)
    search()
  }

  async function selectSelf() {
    const found = await position()
    if (!found.ok)
      return toast('无法获取您的位置')
    self.value = found.value
    search()
  }

  function selectRegion(wanted: Region) {
    locationPost.value = wanted
    search()
  }

  const isEverywhere = computed(() => modeCurrent.value === 1 && !Object.values(locationPost.value ?? {}).some(Boolean))

  /** What is searched now, in words. */
  const label = computed(() => {
    if (modeCurrent.value) {
      // 北京市 is a province and its only city.
      const names = new Set(Object.values(locationPost.value ?? {}).filter(Boolean))
      return locationPost.value ? `当前按${[...names].join('-') || '全国'}搜索` : '请选择地点'
    }
    return self.value ? '当前按您的位置附近搜索' : chosen.value ? `当前按${chosen.value.name}附近搜索` : '请选择地点'
  })

  function calcDistanceLine({ latitude, longitude }: PlaceRecord): string {
    const from = centre.value
    return from ? `${(tools.calcDistanceLine(from.latitude, from.longitude, latitude, longitude) / 1000).toFixed(2)}km` : ''
  }

  const [cui] = useBusy(async () => {
    const reply = await api.loginPost('map/Location', 'addWish', modeCurrent.value ? { ...locationPost.value } : { ...centre.value }, true)
    const contact = store.state.vendel.config.service_contact
    if (reply.code === 1)
      await alert({ content: `地区权重+1，\n${contact ? `加微信：${contact} ` : ''}更快开放！`, confirmText: '确定' })
  })

  return { modeCurrent, locationPost, userSelect, self, centre, isEverywhere, list, label, search, modeChange, select, selectSelf, selectRegion, calcDistanceLine, cui }
}

export type Nearby = ReturnType<typeof useNearby>
