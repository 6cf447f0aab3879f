import type { DayStructure, ItemValue, ItemValues, PlanItemRecord, PlanItemType, PlanRecord, SubItem } from './model'
import type { FoodEntry, Seconds, TrafficLeg } from './values'
import { getRandomFourteen } from './tempId'

/** The picture of a place that has none of its own; rules compare with it by exact text. */
export const DEFAULT_PLACE_IMAGE = '/pictures/default/place'
const DEFAULT_FOOD_IMAGE = '/pictures/default/food'

const blanks: { [Type in PlanItemType]: () => ItemValues[Type] } = {
  location: () => ({
    name: '',
    note: '',
    img: DEFAULT_PLACE_IMAGE,
    latitude: '',
    longitude: '',
    data: {},
    label: '景点',
    type: 'location',
    showMode: 'image',
    upType: 'system',
    startTime: '',
    endTime: '',
    price: '',
    images: [],
  }),
  traffic: () => ({
    start: '',
    startLatitude: '',
    startLongitude: '',
    startData: {},
    end: '',
    endLatitude: '',
    endLongitude: '',
    endData: {},
    distance: '',
    note: '',
    list: [],
    type: 'traffic',
    images: [],
  }),
  delicacy: () => ({ title: '', showMode: 'image', list: [], type: 'delicacy' }),
  partition: () => ({
    title: '',
    note: '',
    noteAlign: 'left',
    titleColor: 'rgba(48,49,51,1)',
    noteColor: 'rgba(144,147,153,1)',
    lineColor: 'rgba(245, 245, 245, 1)',
    backgroundColor: 'rgba(255,255,255,0)',
    type: 'partition',
  }),
  inventory: () => ({ title: '', list: [], type: 'inventory' }),
  type: () => ({ list: [], type: 'type', style: false, title: '' }),
  bigImg: () => ({ list: [], type: 'bigImg' }),
  smallImg: () => ({ list: [], type: 'smallImg' }),
  text: () => ({ value: '', align: 'left', background: 'rgba(255,255,255,0)', color: 'rgba(48,49,51,1)', type: 'text' }),
  video: () => ({ list: [], type: 'video' }),
  plan: () => ({ value: {}, type: 'plan' }),
  weather: () => ({ latitude: 0, longitude: 0, province: '', city: '', district: '', name: '', type: 'weather' }),
  simulatedExpenses: () => ({ type: 'simulatedExpenses', list: [], title: '', value: {} }),
}

export function isItemType(type: unknown): type is PlanItemType {
  return typeof type === 'string' && Object.hasOwn(blanks, type)
}

export function blankValue<Type extends PlanItemType>(type: Type): ItemValues[Type] {
  return blanks[type]()
}

export function blankLeg(): TrafficLeg {
  return { icon: '', name: '', data: '', time: '', price: '', startTime: '', endTime: '', timeSecond: '', timePosition: [], distance: '', distanceStr: '' }
}

export function blankFood(): FoodEntry {
  return { name: '', img: DEFAULT_FOOD_IMAGE, upType: 'system', price: '', note: '', address: {} }
}

/** An item for a value: it takes its type from it. */
export function newItem<Value extends ItemValue>(value: Value): PlanItemRecord<Value['type']> {
  return { ...newSubItem(value), link: [] } as unknown as PlanItemRecord<Value['type']> // a union isn't followed through a type parameter
}

export function newSubItem<Value extends ItemValue>(value: Value): SubItem<Value['type']> {
  return { type: value.type, value, temp_id: getRandomFourteen() } as unknown as SubItem<Value['type']>
}

export function blankDay(date: Seconds = ''): DayStructure {
  return { componentList: [], mapList: [], name: '', date, temp_id: getRandomFourteen() }
}

export function blankPlan(): PlanRecord {
  return {
    id: -1,
    name: '',
    image: '',
    note: '',
    day: 1,
    plan_json: { list: [], map: {} },
    show_status: 'all',
    copy_group: 'all',
    price: '',
    pass: '',
    plan_type: '5',
    copy_price: '',
    start_time: '',
    comment_show_auth: 'all',
  }
}
