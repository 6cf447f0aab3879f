import type { LocationValue, PlaceData, PlanItemRecord, SubItem } from '@contract/records/plan'
import type { ItemRequest } from '@/store/itemRequests'
import { innerItems } from '@contract/records/plan'

type Item = PlanItemRecord | SubItem

interface Around { before: Item[], after: Item[] }

/** What stands around an item, or around the place where a new one will stand; the nearest first. Nothing follows what is appended. */
function aroundIn(list: readonly Item[], id: string | undefined, isNew: boolean): Around {
  const at = list.findIndex(({ temp_id }) => temp_id === id)
  return at < 0
    ? { before: list.toReversed(), after: [] }
    : { before: list.slice(0, at).toReversed(), after: list.slice(isNew ? at : at + 1) }
}

function lookAround({ items, slot, address }: ItemRequest): { near: Around, far: Around, parent?: PlanItemRecord } {
  const parent = items.find(({ temp_id }) => temp_id === (slot ? slot.parent : address?.inner && address.item))
  const isNew = slot !== undefined
  const id = slot ? slot.before : address?.inner ?? address?.item
  if (!parent)
    return { near: aroundIn(items, id, isNew), far: { before: [], after: [] } }
  return { near: aroundIn(innerItems(parent), id, isNew), far: aroundIn(items, parent.temp_id, false), parent }
}

const isPlace = (item: Item): item is PlanItemRecord<'location'> | SubItem<'location'> => item.type === 'location'

/** When a place can begin: the end of the nearest place before it in the same list. */
export function startBefore(request: ItemRequest | undefined): number | undefined {
  const places = request ? lookAround(request).near.before.filter(isPlace) : []
  return places.map(({ value }) => Number(value.endTime)).find(Boolean)
}

/** An end of a journey, as a place of the plan has it. */
export type End = Partial<PlaceData> & { name: string }

function endOf({ value: { name, data, latitude, longitude } }: { value: LocationValue }): End {
  return { latitude, longitude, ...data, name }
}

/** The places between which a journey leads: the nearest before and after it. */
export function endsAround(request: ItemRequest | undefined): { start?: End, end?: End } {
  if (!request)
    return {}
  const { near, far, parent } = lookAround(request)
  const start = near.before.find(isPlace) ?? far.before.find(isPlace)
  const end = near.after.find(isPlace) ?? far.after.find(isPlace) ?? (parent && isPlace(parent) ? parent : undefined)
  return { start: start && endOf(start), end: end && endOf(end) }
}
