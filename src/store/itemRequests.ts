import type { DayStructure, ItemAddress, ItemValue, PlanItemRecord, PlanItemType, Seconds, Slot, SubItem } from '@contract/records/plan'
import { inGroups } from '@contract/records/plan'
import { createStorage } from '@/kit'

/**
 * What the plan editor asks of whatever makes or changes an item, be it a sheet of its own or a page
 * on top of it. Pages get it as `request` in their query, so that it survives a reload.
 */
export interface ItemRequest {
  /** -1 for a plan that was never saved. */
  planId: number
  /** The day that it is for, by its id, and its date. */
  day: string
  date: Seconds
  /** The day's items as they stand, for shortcuts to neighbours. */
  items: PlanItemRecord[]
  /** Whether others than its travellers read the plan. */
  isOpen?: boolean
  /** New items go here … */
  slot?: Slot
  /** … or this one gets a new value; `value` is a copy of what it has. */
  address?: ItemAddress
  value?: ItemValue
}

/** What something is written for: a place in a plan, a plan's library, or a group of the user's own. */
interface Purpose {
  request?: ItemRequest
  planId?: string
  groupId?: string
}

/**
 * Names what is written for one purpose, so that it doesn't turn up at another. Days and items are known by their ids from
 * their first moment on: what was begun before their plan had a number is found by the further names, and so is what
 * earlier versions have kept.
 */
export function namesOfWriting({ request, planId, groupId }: Purpose, nameOf: (holder: number | string, place?: object) => string): [string, ...string[]] {
  if (!request)
    return planId === undefined ? [nameOf(`group ${groupId}`)] : [nameOf(`library ${planId}`), nameOf(planId)]
  const { planId: plan, day, address, slot } = request
  const item = address ?? (slot?.parent || slot?.before ? { parent: slot.parent, before: slot.before } : undefined)
  const place = item ?? { day }
  return [nameOf(plan, place), nameOf(-1, place), nameOf(plan, item)]
}

/** Whether what is asked for may be an item of this type. */
export function takesType({ items, slot, address }: ItemRequest, type: PlanItemType): boolean {
  const parent = slot?.parent ?? (address?.inner && address.item)
  const isGroup = items.some(item => item.temp_id === parent && item.type === 'type')
  return !isGroup || inGroups.includes(type)
}

export interface ItemResult {
  value: ItemValue
  /** What comes along under a place; ids are given anew. */
  link?: SubItem[]
}

interface Circumstances {
  /** Places that somebody else has put together: the editor offers to order the day. */
  suggested?: boolean
  /** The key of what stays kept on the phone until the editor has taken this. */
  writing?: string
}

/** What comes back to the editor that is open for this plan. */
type Answer = { planId: number, day: string } & (
  | {
    request: ItemRequest
    results: ItemResult[]
  } & Circumstances
  /** Items of the day in a new order. */
  | { order: string[] }
)

declare module '@/kit/storage/keys' {
  interface Stored {
    itemAnswer: Answer
  }
}

/** Answers last as long as the window, like the pages that they travel between. */
const kept = createStorage(() => sessionStorage)

/** Hands items to the editor that asked for them; it takes them when it shows again. Said again, the later answer counts. */
export function answerRequest(request: ItemRequest, results: ItemResult[], circumstances: Circumstances = {}) {
  const { planId, day } = request
  kept.set('itemAnswer', { planId, day, request, results, ...circumstances })
}

/** Hands over one more item, beside those that the same request was answered with just before. */
export function addToAnswer(request: ItemRequest, results: ItemResult[]) {
  const answer = kept.get('itemAnswer')
  const before = answer && 'results' in answer && answer.planId === request.planId && answer.day === request.day ? answer.results : []
  answerRequest(request, [...before, ...results])
}

export function answerOrder(planId: number, day: string, order: string[]) {
  kept.set('itemAnswer', { planId, day, order })
}

type TakeDays = (planId: number, days: DayStructure[], /** What they were arranged from. */ lent: DayStructure[]) => boolean
const editors = new Set<TakeDays>()

/** For an editor: takes its days at once when they were arranged on a page that covers it. Answers how to end that. */
export function hearDays(take: TakeDays) {
  editors.add(take)
  return () => void editors.delete(take)
}

/** Hands arranged days to the editor that has lent them. False when there is none any more, as after a reload. */
export const answerDays: TakeDays = (...answer) => [...editors].some(take => take(...answer))

/** What was answered for this very plan; another editor's is left to it. */
export function takeAnswer(planId: number, days: readonly DayStructure[]): Answer | undefined {
  const answer = kept.get('itemAnswer')
  if (!answer)
    return undefined
  // A plan may have been saved for the first time meanwhile; its days are known by their ids.
  const isOurs = answer.planId > 0 ? answer.planId === planId : days.some(day => day.temp_id === answer.day)
  if (!isOurs)
    return undefined
  kept.remove('itemAnswer')
  return answer
}
