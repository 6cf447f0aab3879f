import type { BilledItem } from '@contract/calls/plan/bill'
import type { DayStructure, DelicacyValue, LocationValue, PlaceData, SubItem, TrafficValue } from '@contract/records/plan'

/** A priced thing of a plan, as the expense that it can become. */
export interface BudgetRow {
  /** As it is written in the plan. */
  price: number | string
  /** Where in the plan it stands. */
  source: string
  address?: Partial<PlaceData>
  group_icon: string
  group_name: string
  item: BilledItem
}

/** Where an item stands: by itself in its day, in a group, or linked under a place. */
const spots = { own: '', group: '行程位中', link: '地点二级' }
type Spot = keyof typeof spots

const costs = (price: number | string) => Number(price) > 0

/** All that has a price, day by day. */
export function budgetRows(days: readonly DayStructure[]): BudgetRow[][] {
  return days.map((day, index) => day.componentList.flatMap((item) => {
    const at = `第${index + 1}天`
    if (item.type === 'type')
      return item.value.list.filter(({ type }) => type !== 'traffic').flatMap(inner => rowsOf(inner, at, 'group'))
    const own = rowsOf(item, at, 'own')
    return item.type === 'location' ? [...own, ...item.link.flatMap(inner => rowsOf(inner, at, 'link'))] : own
  }))
}

function rowsOf({ type, value, temp_id }: Pick<SubItem, 'temp_id'> & { type: string, value: object }, at: string, spot: Spot): BudgetRow[] {
  const source = (kind: string, name: string) => `来自：${at}-${spots[spot]}${kind}组件-${name}`
  if (type === 'location') {
    const { name, price, data, diaryId } = value as LocationValue
    const item = { temp_id, index: 0, name, at: `${Number(data.latitude)},${Number(data.longitude)}`, diary_id: diaryId }
    return costs(price) ? [{ price, source: source('地点', name), address: data, group_icon: 'vuesax-linear-location', group_name: '地点', item }] : []
  }
  if (type === 'traffic') {
    const { start, end, startData, list: [leg] } = value as TrafficValue
    const name = `${start}-${end}`
    return leg && costs(leg.price) ? [{ price: leg.price, source: source('交通', name), address: startData, group_icon: 'vuesax-linear-car', group_name: '交通', item: { temp_id, index: 0, name } }] : []
  }
  if (type === 'delicacy') {
    return (value as DelicacyValue).list.flatMap(({ name, price, address }, index) =>
      costs(price) ? [{ price, source: source('美食', name), address, group_icon: 'vuesax-linear-reserve', group_name: '美食', item: { temp_id, index, name } }] : [])
  }
  return []
}

/** The rows that aren't in the book yet. Dishes keep their names when their list is sorted or shortened, and not their places. */
export function notBilled(rows: BudgetRow[], billed: BilledItem[]): BudgetRow[] {
  const left = [...billed]
  function isBilled({ temp_id, index, name }: BilledItem, isInPlace: boolean) {
    const at = left.findIndex(known => known.temp_id === temp_id && known.name === name && (!isInPlace || known.index === index))
    return at >= 0 && left.splice(at, 1).length > 0
  }
  const isKnown = ({ temp_id, at, diary_id: id }: BilledItem) => billed.some(known => (at && known.at === at && known.temp_id === temp_id) || (id && known.diary_id === id))
  return rows.filter(({ item }) => !isKnown(item) && !isBilled(item, true)).filter(({ item }) => !isBilled(item, false))
}
