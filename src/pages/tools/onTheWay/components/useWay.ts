import type { RouteHistory, RouteLeg, RouteStop } from '@contract/records/route'
import { toRouteHistory } from '@contract/records/route'
import { computed, ref, shallowRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/kit'
import { api, isLost, map, whenSignedIn } from '@/utils/core/fun'

const MOST_STOPS = 18

export const isChosen = ({ latitude }: RouteStop) => latitude !== undefined && latitude !== ''
const pairOf = ({ latitude, longitude }: RouteStop) => `${latitude},${longitude}`

/** A way from stop to stop: its stops are picked and sorted, each leg is asked for, and what was found is kept for another time. */
export function useWay(found: () => unknown) {
  const searchList = shallowRef<RouteStop[]>([{}, {}])
  /** The stops that the legs lead through; those above may have changed since. */
  const route = shallowRef<RouteStop[]>([])
  const passingList = shallowRef<RouteLeg[]>([])
  const polylineList = computed(() => passingList.value.map(leg => leg.lineItem).filter(({ points }) => points.length > 1))
  const room = computed(() => MOST_STOPS - searchList.value.length)
  /** The kept copy of this way. */
  const kept = ref<number>()

  function addPassing() {
    if (room.value > 0)
      searchList.value = searchList.value.toSpliced(-1, 0, {})
  }
  const delPassing = (index: number) => { searchList.value = searchList.value.toSpliced(index, 1) }
  const setStop = (index: number, stop: RouteStop) => { searchList.value = searchList.value.with(index, stop) }

  const askLeg = (from: RouteStop, to: RouteStop) => api.post('plan/Area', 'pathPlanning', { from: pairOf(from), to: pairOf(to), group: 'driving', showPolyline: 1 })

  /** One that the server has no answer for is named all the same, so that it can be asked for again. */
  function toLeg(from: RouteStop, to: RouteStop, reply: Awaited<ReturnType<typeof askLeg>>): RouteLeg {
    const names = { start: from.name ?? '', end: to.name ?? '' }
    if (reply.code !== 1)
      return { ...names, cities: [], time: 0, time_str: '', distance: 0, distanceStr: '', is_missing: true, lineItem: map.processingLink([]) }
    const { polyline, ...leg } = reply.data
    return { ...names, ...leg, lineItem: map.processingLink(map.mapDecode(polyline)) }
  }

  /** The newer copy takes the place of the one before. */
  const keep = () => whenSignedIn(async () => {
    if (passingList.value.every(leg => leg.is_missing))
      return
    const older = kept.value
    const stops = route.value
    const reply = await api.post('Cache', 'addData', { mode: 'passing', data_json: encodeURIComponent(JSON.stringify(toRouteHistory(route.value, passingList.value))) })
    if (reply.code !== 1)
      return
    if (route.value === stops)
      kept.value = reply.data
    if (older)
      await api.post('Cache', 'delData', { id: older })
  })

  const [search, searching] = useBusy(async () => {
    const lack = !isChosen(searchList.value[0]!) ? '请选择起点地址' : !isChosen(searchList.value.at(-1)!) ? '请选择终点地址' : ''
    if (lack)
      return toast(lack)
    const stops = searchList.value.filter(isChosen)
    searchList.value = stops
    const shown = route.value
    const replies = await Promise.all(stops.slice(1).map((to, i) => askLeg(stops[i]!, to)))
    // A saved way was opened meanwhile.
    if (route.value !== shown)
      return
    if (replies.every(isLost))
      return toast('网络异常，请稍后再试')
    route.value = stops
    passingList.value = replies.map((reply, i) => toLeg(stops[i]!, stops[i + 1]!, reply))
    kept.value = undefined
    void keep()
    found()
  })

  const [askAgain, asking] = useBusy(async (index: number) => {
    const stops = route.value
    const [from, to] = [stops[index]!, stops[index + 1]!]
    const reply = await askLeg(from, to)
    if (route.value !== stops)
      return
    if (isLost(reply))
      return toast('网络异常，请稍后再试')
    const leg = toLeg(from, to, reply)
    if (leg.is_missing)
      return toast('这段路暂时没有查到，请稍后再试')
    if (leg.is_estimate && !passingList.value[index]!.is_missing)
      return toast('暂时只有估算的路线')
    passingList.value = passingList.value.with(index, leg)
    void keep()
  })

  function setData(history: RouteHistory, id: number) {
    searchList.value = route.value = history.searchList
    passingList.value = history.passingList
    kept.value = id
    found()
  }

  return { searchList, route, passingList, polylineList, room, addPassing, delPassing, setStop, search, searching, askAgain, asking, setData }
}
