import type { CopyGroup, PlanOrigin, PlanType, ShowStatus } from './card'
import type { DelicacyValue, InventoryValue, LocationValue, PartitionValue, PicturesValue, PlanValue, Seconds, SimulatedExpensesValue, TextValue, TrafficValue, WeatherValue } from './values'

export interface TypeGroupValue {
  type: 'type'
  title: string
  /** Two tiles a row instead of three. */
  style: boolean
  list: SubItem[]
}

/** What an item of each type holds. */
export interface ItemValues {
  location: LocationValue
  traffic: TrafficValue
  delicacy: DelicacyValue
  partition: PartitionValue
  inventory: InventoryValue
  type: TypeGroupValue
  bigImg: PicturesValue<'bigImg'>
  smallImg: PicturesValue<'smallImg'>
  text: TextValue
  video: PicturesValue<'video'>
  plan: PlanValue
  weather: WeatherValue
  simulatedExpenses: SimulatedExpensesValue
}

export type PlanItemType = keyof ItemValues
export type ItemValue = ItemValues[PlanItemType]

/** An item linked under a place, or an entry of a type group. */
export type SubItem<Type extends PlanItemType = PlanItemType>
  = Type extends PlanItemType ? { type: Type, value: ItemValues[Type], temp_id: string } : never

/** One item of a day; testing `type` tells what `value` holds. */
export type PlanItemRecord<Type extends PlanItemType = PlanItemType>
  = Type extends PlanItemType ? { type: Type, value: ItemValues[Type], link: SubItem[], temp_id: string } : never

export interface DayStructure {
  /** Names the day while others come, go and change places. */
  temp_id: string
  componentList: PlanItemRecord[]
  mapList: never[]
  /** A title of the day's own, or empty. */
  name: string
  date: Seconds
}

export interface PlanContent {
  list: DayStructure[]
  map: Record<string, never>
}

/** A plan as the editor builds it and sends it whole. */
export interface PlanRecord {
  /** -1 until the first save; text when it came from a page's address. */
  id: number | string
  name: string
  image: string
  note: string
  day: number
  plan_json: PlanContent
  show_status: ShowStatus
  pass: string
  copy_group: CopyGroup
  copy_price: string
  price: string
  plan_type: PlanType
  start_time: Seconds
  comment_show_auth?: string
  get_group?: PlanOrigin
}
