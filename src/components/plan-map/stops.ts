import type { DayStructure, LocationValue, PlaceData, PlanItemRecord, Seconds, StoreInfo, SubItem } from '@contract/records/plan'
import type { Point } from '@contract/records/point'
import { pointOf } from '@contract/records/point'

/** A place or a dish of a plan, as maps and the lists beside them show it. */
export interface Stop {
  /** Its item's; a dish has its position in the list behind it. */
  id: string
  /** One of the day's own places, a place inside another item, or something to eat. */
  kind: 'place' | 'linked' | 'food'
  name: string
  note: string
  img: string
  label: string
  price: LocationValue['price']
  /** Nothing when nobody has said where it lies: such a stop is in the lists alone. */
  point?: Point
  data: Partial<PlaceData>
  storeInfo?: Partial<StoreInfo>
  /** Seconds of the day. */
  startTime: Seconds
  endTime: Seconds
  /** The reader has checked in there. */
  isVisited?: boolean
  /** The places linked under it. */
  inner: Stop[]
}

interface Stops { places: Stop[], linked: Stop[], food: Stop[] }

type PlaceItem = PlanItemRecord<'location'>

const isPlace = (item: PlanItemRecord): item is PlaceItem => item.type === 'location'

type LinkedPlace = SubItem<'location'>

function placeStop({ temp_id: id, value }: PlaceItem | LinkedPlace, kind: Stop['kind'], inner: Stop[] = []): Stop {
  const { name, note, img, label, price, data, storeInfo, startTime, endTime, is_comment: isVisited } = value
  return { id, kind, name, note, img, label, price, data, storeInfo, startTime, endTime, isVisited, inner, point: pointOf(value) ?? pointOf(data) }
}

const linkedStops = (items: readonly SubItem[]) => items.flatMap(item => item.type === 'location' ? placeStop(item, 'linked') : [])

function foodStops({ temp_id, value }: PlanItemRecord<'delicacy'> | SubItem<'delicacy'>): Stop[] {
  return value.list.map(({ address: data, ...food }, at) =>
    ({ ...food, id: `${temp_id}/${at}`, kind: 'food', label: '', data, startTime: '', endTime: '', inner: [], point: pointOf(data) }))
}

/** Everything in these items that one can go to. */
export function gatherStops(items: readonly PlanItemRecord[]): Stops {
  const places = items.flatMap(item => isPlace(item) ? placeStop(item, 'place', linkedStops(item.link)) : [])
  return {
    places,
    linked: [...places.flatMap(place => place.inner), ...items.flatMap(item => item.type === 'type' ? linkedStops(item.value.list) : [])],
    food: items.flatMap(item => [item, ...item.link]).flatMap(item => item.type === 'delicacy' ? foodStops(item) : []),
  }
}

const isSame = (a?: Point, b?: Point) => a !== undefined && a.latitude === b?.latitude && a.longitude === b.longitude

/** The places of all days, then the food lists. A hotel that ends one day and begins the next stands there once. */
export function itemsOfAllDays(days: readonly DayStructure[]): PlanItemRecord[] {
  const items = days.flatMap(day => day.componentList)
  let before: Point | undefined
  const places = items.filter(isPlace).filter((item) => {
    const point = pointOf(item.value) ?? pointOf(item.value.data)
    const isRepeated = isSame(point, before)
    before = point
    return !isRepeated
  })
  return [...places, ...items.filter(item => item.type === 'delicacy')]
}
