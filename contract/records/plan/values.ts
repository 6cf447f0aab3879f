import type { PlanCardRecord } from './card'

/** A yuan amount as the price check leaves it: a number, or text with decimals; empty when unset. */
type Price = number | string
/** Unix seconds, or seconds of the day; empty when unset. */
export type Seconds = number | ''
export type Align = 'left' | 'center' | 'right'
/** Where a picture comes from: a default one, an upload of the user, the picture lookup. */
type PictureOrigin = 'system' | 'user' | 'web'

/** The geographic record of a picked place; reverse geocoding adds further fields. */
export interface PlaceData {
  latitude: number | string
  longitude: number | string
  name: string
  address: string
  province: string
  city: string
  district: string
  address_name?: string
  nation?: string
  street?: string
}

/** The shop that a place or a dish was taken from. */
export interface StoreInfo {
  id: number
  name: string
  image: string
  address: string
  specialty_list: { name: string }[]
}

export interface LocationValue {
  type: 'location'
  name: string
  note: string
  img: string
  upType: PictureOrigin
  latitude: number | ''
  longitude: number | ''
  data: Partial<PlaceData>
  label: string
  showMode: 'image' | 'map'
  /** Seconds of the day. */
  startTime: Seconds
  endTime: Seconds
  price: Price
  images: string[]
  /** The place's id in the place database; -1 once another place was picked. */
  locationId?: number
  storeInfo?: Partial<StoreInfo>
  /** The diary entry that it was taken from: what that tells of its cost stands in the expense book. */
  diaryId?: number
  /** Set by the plan viewer on its own copy. */
  is_comment?: boolean
}

export interface RouteStop {
  title: string
  location: { lat: number, lng: number }
}

/** One step of public transport, as the route service returns it. */
export interface RouteStep {
  vehicle: string
  vehicle_str: string
  title: string
  geton: RouteStop
  getoff: RouteStop
  time: string
  distanceStr: string
  price: number
}

interface TrafficLabel {
  name: string
  icon: string
  code?: string
}

/** One way of travelling between the two ends of a journey. */
export interface TrafficLeg {
  name: string
  /** Stays empty: the label has it. */
  icon: string
  /** The route service's mode; a leg that has one can be calculated. */
  code?: string
  /** The label it was made from: the system's record, or the user's own word. */
  data: TrafficLabel | string
  /** The duration as shown. */
  time: string
  timeSecond: Seconds
  /** The duration as days, hours and minutes; empty when unset. */
  timePosition: number[]
  startTime: Seconds
  endTime: Seconds
  price: Price
  distance: number | string
  distanceStr: string
  step_line?: RouteStep[]
}

export interface TrafficValue {
  type: 'traffic'
  start: string
  startLatitude: number | string
  startLongitude: number | string
  startData: Partial<PlaceData>
  end: string
  endLatitude: number | string
  endLongitude: number | string
  endData: Partial<PlaceData>
  distance: string
  note: string
  images: string[]
  list: TrafficLeg[]
}

export interface FoodEntry {
  name: string
  img: string
  upType: PictureOrigin
  price: Price
  note: string
  /** Where to eat; an empty record when no place was picked. */
  address: Partial<PlaceData>
  foodInfo?: { id: number, cityCode: number | string }
  storeInfo?: Partial<StoreInfo>
}

export interface DelicacyValue {
  type: 'delicacy'
  title: string
  showMode: 'image' | 'text'
  list: FoodEntry[]
}

export interface PartitionValue {
  type: 'partition'
  title: string
  note: string
  noteAlign: Align
  titleColor: string
  noteColor: string
  lineColor: string
  backgroundColor: string
}

export interface InventoryEntry {
  name: string
  isOk: boolean
}

export interface InventoryValue {
  type: 'inventory'
  title: string
  list: InventoryEntry[]
}

export interface PicturesValue<Type extends 'bigImg' | 'smallImg' | 'video'> {
  type: Type
  list: string[]
}

export interface TextValue {
  type: 'text'
  value: string
  align: Align
  background: string
  color: string
}

/** Another plan: its card as it was when it was picked. */
export interface PlanValue {
  type: 'plan'
  value: Partial<PlanCardRecord>
}

/** A weather card, looked up by region alone. */
export interface WeatherValue {
  type: 'weather'
  latitude: number
  longitude: number
  province: string
  city: string
  district: string
  name: string
}

export interface SimulatedExpense {
  name: string
  price: Price
}

export interface SimulatedExpensesValue {
  type: 'simulatedExpenses'
  title: string
  list: SimulatedExpense[]
  value: Record<string, unknown>
}
