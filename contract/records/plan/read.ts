import type { DayStructure, PlanContent, PlanItemRecord, PlanItemType, PlanRecord, SubItem } from './model'
import type { FoodEntry, RouteStep, RouteStop, Seconds, TrafficLeg } from './values'
import { blankDay, blankFood, blankLeg, blankPlan, blankValue, isItemType } from './blank'
import { getRandomFourteen } from './tempId'

type Loose = Record<string, unknown>

/** Empty records were once stored as lists or as an empty text. */
function record(value: unknown): Loose {
  return value && typeof value === 'object' && !Array.isArray(value) ? value as Loose : {}
}

/** Empty lists were once stored as records. */
function list(value: unknown): unknown[] {
  return Array.isArray(value) ? value : []
}

/** Whatever an editor may have sent: a record can refuse to become a text. */
function text(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}

function seconds(value: unknown): Seconds {
  return Number(text(value)) || ''
}

const isMissing = (value: unknown) => value === null || value === undefined

function hasNulls(value: unknown): boolean {
  return value === null || (typeof value === 'object' && Object.values(value).some(hasNulls))
}

/** Other editors may write null for what is missing: in a value it is left out, at any depth. */
function withoutNulls(value: unknown): unknown {
  if (!hasNulls(value))
    return value
  if (Array.isArray(value))
    return value.filter(entry => !isMissing(entry)).map(withoutNulls)
  return Object.fromEntries(Object.entries(record(value)).filter(([, field]) => !isMissing(field)).map(([name, field]) => [name, withoutNulls(field)]))
}

function readFood(raw: unknown): FoodEntry {
  const food = record(raw)
  return { ...blankFood(), img: '', ...food, address: record(food.address) }
}

function readStop(raw: unknown): RouteStop {
  const stop = record(raw)
  return { title: text(stop.title), location: { lat: 0, lng: 0, ...record(stop.location) } }
}

/** Ways on foot between two lines have no stops. */
function readStep(raw: unknown): RouteStep {
  const step = record(raw)
  return { vehicle: '', vehicle_str: '', title: '', time: '', distanceStr: '', price: 0, ...step, geton: readStop(step.geton), getoff: readStop(step.getoff) }
}

function readLeg(raw: unknown): TrafficLeg {
  const leg = record(raw)
  return { ...blankLeg(), ...leg, timePosition: list(leg.timePosition) as number[], ...leg.step_line !== undefined && { step_line: list(leg.step_line).map(readStep) } }
}

/** What a stored value needs beside its missing fields. */
const repairs: { [Type in PlanItemType]?: (value: Loose, id: string) => Loose } = {
  location: value => ({ img: '', label: '', ...value, data: record(value.data), images: list(value.images) }),
  traffic: value => ({
    ...value,
    startData: record(value.startData),
    endData: record(value.endData),
    images: list(value.images),
    list: list(value.list).map(readLeg),
  }),
  delicacy: value => ({ ...value, list: list(value.list).map(readFood) }),
  type: (value, id) => ({ ...value, list: readInner(value.list, id) }),
  plan: value => ({ ...value, value: record(value.value) }),
  inventory: withList,
  bigImg: withList,
  smallImg: withList,
  video: withList,
  simulatedExpenses: withList,
}

function withList(value: Loose): Loose {
  return { ...value, list: list(value.list) }
}

/** A linked item or group entry as it may be stored, old forms included. */
export function readSubItem(raw: unknown, place: string = getRandomFourteen()): SubItem {
  const item = record(raw)
  const stored = record(item.value)
  const type = item.type || stored.type
  const temp_id = text(item.temp_id) || place
  // A kind that this version doesn't know stays as it is: nobody draws it, and a save keeps it.
  if (!isItemType(type))
    return { ...item, value: stored, temp_id } as unknown as SubItem
  const value = record(withoutNulls(stored))
  const repaired = repairs[type]?.(value, temp_id) ?? value
  return { ...item, type, value: { ...blankValue(type), ...repaired, type }, temp_id } as SubItem
}

/** An item of a day as it may be stored, old forms included. */
export function readItem(raw: unknown, place?: string): PlanItemRecord {
  const item = readSubItem(raw, place)
  return { ...item, link: readInner(record(raw).link, item.temp_id) } as PlanItemRecord
}

/** The oldest plans have no ids: each place in them gives one, so that whoever reads them names the same thing the same. */
function placeIn(holder: string, at: number): string {
  return `${holder}.${at + 1}`
}

function readInner(raw: unknown, holder: string): SubItem[] {
  return list(raw).map((item, at) => readSubItem(item, placeIn(holder, at)))
}

function readDay(raw: unknown, at: number): DayStructure {
  const day = record(raw)
  const temp_id = text(day.temp_id) || placeIn('day', at)
  return {
    ...blankDay(seconds(day.date)),
    temp_id,
    name: text(day.name),
    componentList: list(day.componentList).map((item, at) => readItem(item, placeIn(temp_id, at))),
  }
}

export function readContent(raw: unknown): PlanContent {
  return { list: list(record(raw).list).map(readDay), map: {} }
}

/** A plan from the server or a draft, made whole; what else it carries stays with it. */
export function readPlan<Raw extends object>(raw: Raw): Omit<Raw, keyof PlanRecord> & PlanRecord {
  const given: Loose = Object.fromEntries(Object.entries(raw).filter(([, value]) => !isMissing(value)))
  const { comment_show_auth: _, ...blank } = blankPlan()
  return {
    ...blank,
    ...given,
    plan_type: String(given.plan_type ?? blank.plan_type),
    start_time: seconds(given.start_time),
    plan_json: readContent(given.plan_json),
  } as Omit<Raw, keyof PlanRecord> & PlanRecord
}
