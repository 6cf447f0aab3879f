import type { DayStructure, ItemValue, PlanItemRecord } from '@contract/records/plan'
import type { PlanProposal, ProposalItem, ProposedPlace } from '@contract/records/proposal'
import { blankDay, blankFood, blankValue, newItem, newSubItem } from '@contract/records/plan'

/** A proposed trip as the days of a plan, each item with an id of its own. */
export function toDays({ journey, titles }: Pick<PlanProposal, 'journey' | 'titles'>): DayStructure[] {
  // Titles belong to days by position: with three days and two titles, the third day is named ''.
  return journey.map((items, i) => ({ ...blankDay(), name: titles?.[i] ?? '', componentList: items.map(toItem) }))
}

const checklist = (names: readonly { name: string }[]): ItemValue => ({ ...blankValue('inventory'), list: names.map(({ name }) => ({ name, isOk: false })) })

function toItem(item: ProposalItem): PlanItemRecord {
  switch (item.type) {
    case 'text':
      return newItem({ ...blankValue('text'), value: item.note })
    case 'money':
      return newItem({ ...blankValue('simulatedExpenses'), list: item.list.map(({ name, price }) => ({ name, price })) })
    case 'food':
      // Without an image the spread adds nothing, so `img` stays as blankFood left it.
      return newItem({ ...blankValue('delicacy'), title: item.title || '美食', list: item.list.map(({ name, price, image }) => ({ ...blankFood(), name, price: price || '', ...image && { img: image } })) })
    case 'todo':
      return newItem(checklist(item.list))
    case 'location':
      return { ...newItem(placeValue(item)), link: item.todo?.length ? [newSubItem(checklist(item.todo))] : [] }
    default:
      return newItem({ ...blankValue('text'), value: wordsOf(item) })
  }
}

function placeValue({ province, city, district, name, latitude, longitude, image, note, group }: ProposedPlace) {
  // join counts a missing part as empty: 浙江省, 杭州市, undefined and 断桥 become 浙江省杭州市断桥.
  const data = { address: [province, city, district, name].join(''), city, district, latitude, longitude, name, province }
  // The word 'null' is a truthy string, so it has to be ruled out by name.
  const picture = image && image !== 'null' ? { img: image } : {}
  return { ...blankValue('location'), data, ...picture, label: group, latitude, longitude, name, note: note || '' }
}

/** What a newer planner says in an entry of a kind that this app doesn't know. */
function wordsOf(item: object): string {
  const { name, note, list } = item as { name?: unknown, note?: unknown, list?: unknown }
  // A row may be an object with a name or a bare word; whatever else comes out of it is dropped by
  // the filter below.
  const rows = Array.isArray(list) ? list.map(row => typeof row === 'object' && row ? (row as { name?: unknown }).name : row) : []
  return [name, note, ...rows].filter(word => typeof word === 'string' && word).join('\n')
}
