import type { Label } from '@contract/calls/tag'
import type { TravelRecord } from '@contract/records/journey'
import type { PlaceData, TrafficLeg, TrafficValue } from '@contract/records/plan'
import type { Ref } from 'vue'
import type { Side } from './booking'
import type { End } from './neighbours'
import type { ItemRequest } from '@/store/itemRequests'
import { splitMinutes } from '@contract/duration'
import { blankLeg, deepCopy } from '@contract/records/plan'
import { useFields } from '@/composables/useFields'
import { alert, loading, toast } from '@/kit'
import { api } from '@/utils/core/fun'
import { endOf, legOf, noteOf } from './booking'
import { endsAround } from './neighbours'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** A booked journey that was just picked for a plan. */
    selectFrom: TravelRecord
  }
}

/** Public transport's steps as far as they belong to a leg of this name. */
function stepsFor(name: string, steps: NonNullable<TrafficLeg['step_line']>) {
  const wanted = { 地铁: 'SUBWAY', 高铁: 'RAIL' }[name] ?? ''
  return name === '公交' ? steps : steps.filter(({ vehicle }) => wanted ? vehicle === wanted : !vehicle)
}

function sideFields(side: Side, { latitude = '', longitude = '', name = '', ...more }: Partial<PlaceData>): Partial<TrafficValue> {
  return { [side]: name, [`${side}Latitude`]: latitude, [`${side}Longitude`]: longitude, [`${side}Data`]: deepCopy({ ...more, latitude, longitude, name }) }
}

/** A journey between the places that stand around it. */
export function betweenNeighbours(given: TrafficValue, request: ItemRequest | undefined): TrafficValue {
  const { start, end } = endsAround(request)
  return { ...given, ...start && sideFields('start', start), ...end && sideFields('end', end) }
}

/** What can be done with a journey: its ends, its legs with their times and prices, and what a booking knows of it. */
export function useTraffic(model: Ref<TrafficValue>) {
  const { value, change } = useFields(model)

  function sideOf(side: Side) {
    const { value: now } = value
    return { name: now[side], latitude: now[`${side}Latitude`], longitude: now[`${side}Longitude`], data: now[`${side}Data`] }
  }

  function setSide(side: Side, { name, latitude, longitude, data }: ReturnType<typeof sideOf>) {
    change({ [side]: name, [`${side}Latitude`]: latitude, [`${side}Longitude`]: longitude, [`${side}Data`]: deepCopy(data) })
  }

  const setEnd = (side: Side, place: Partial<PlaceData>) => change(sideFields(side, place))

  function setShortcut(side: Side, place: End) {
    setEnd(side, place)
    toast('设置成功')
  }

  /** A leg is known by itself: the list may have changed when an answer comes. */
  function changeLeg(leg: TrafficLeg, fields: Partial<TrafficLeg>): TrafficLeg | undefined {
    const at = value.value.list.indexOf(leg)
    if (at < 0)
      return undefined
    const changed = { ...leg, ...fields }
    change({ list: value.value.list.with(at, changed) })
    return changed
  }

  function addLeg(mode: Label | string) {
    const leg = typeof mode === 'string' ? { name: mode } : { name: mode.name, ...mode.code && { code: mode.code } }
    change({ list: [...value.value.list, { ...blankLeg(), ...leg, data: mode }] })
  }

  const removeLeg = (leg: TrafficLeg) => change({ list: value.value.list.filter(other => other !== leg) })

  function setDuration(leg: TrafficLeg, seconds: number) {
    const { list, str } = splitMinutes(Math.floor(seconds / 60))
    changeLeg(leg, { timeSecond: seconds, timePosition: list, time: str })
  }

  /** Asks the route service for one leg; the answer is dropped when the ends or the leg have changed meanwhile. */
  async function aiTime(leg: TrafficLeg) {
    const { startData, endData } = value.value
    const lack = !leg.code ? '该方式无法自动计算时间' : !startData.latitude ? '请设置起点' : !endData.latitude ? '请设置终点' : ''
    if (lack)
      return alert(lack)
    const done = loading('计算中..')
    const reply = await api.loginPost('task/Map', 'aiFileTime', { from: `${startData.latitude},${startData.longitude}`, to: `${endData.latitude},${endData.longitude}`, group: leg.code! }, true)
    done()
    const isAsked = value.value.startData === startData && value.value.endData === endData
    const now = value.value.list.find(({ code, data }) => code === leg.code && data === leg.data)
    if (reply.code !== 1 || !isAsked || !now)
      return
    const { time: minutes, price, distance, distanceStr, step_line } = reply.data
    const { list, str } = splitMinutes(minutes)
    changeLeg(value.value.list.includes(leg) ? leg : now, {
      ...price > 0 && { price },
      ...leg.startTime && { endTime: leg.startTime + Math.round(minutes) * 60 },
      ...{ timePosition: list, time: str, distance, distanceStr },
      ...step_line && { step_line: stepsFor(leg.name, step_line) },
    })
  }

  function exchange() {
    const [start, end] = [sideOf('start'), sideOf('end')]
    if (!start.name && !end.name)
      return toast('请先选择地址再进行互换')
    setSide('start', end)
    setSide('end', start)
    toast('已互换')
    for (const leg of value.value.list) {
      if (leg.code && value.value.startData.latitude && value.value.endData.latitude)
        void aiTime(leg)
    }
  }

  /** Takes over a booking. Pictures and note that were there stay. */
  function importRecord(record: TravelRecord) {
    for (const side of ['start', 'end'] as const)
      setEnd(side, endOf(record, side))
    const { note, images, list } = value.value
    change({ note: [note, noteOf(record)].filter(Boolean).join('\n'), images: [...images, ...record.images], list: [...list, legOf(record)] })
  }

  /** What a journey lacks: an end without a position can't be shown on a map. */
  const lackOf = () => value.value.startLatitude === '' ? '请选择起点' : value.value.endLatitude === '' ? '请选择终点' : ''

  return { value, change, setEnd, setShortcut, addLeg, changeLeg, removeLeg, setDuration, aiTime, exchange, importRecord, lackOf }
}
