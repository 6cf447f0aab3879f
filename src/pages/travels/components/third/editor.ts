import type { DayStructure, PlanRecord } from '@contract/records/plan'
import type { PlanHead } from '@/store/planDrafts'
import { appendDays, blankPlan, coverOf, keepUnchanged, newDays, removeDay as withoutDay } from '@contract/records/plan'
import { computed, ref, shallowRef } from 'vue'
import { newKey } from '@/utils/core/fun/newKey'

function headOf({ id: _, day: __, plan_json: ___, ...head }: PlanRecord): PlanHead {
  return head
}

/** What was changed of a plan's head, once its days have come together with others': its start goes with their dates. */
export function headWith(changed: Partial<PlanHead>, own: readonly DayStructure[], merged: readonly DayStructure[]): Partial<PlanHead> {
  const { start_time, ...rest } = changed
  return start_time === undefined || merged[0]?.date === own[0]?.date ? changed : rest
}

export const notesOf = (heads: Partial<PlanHead>[]) => heads.flatMap(({ note }) => note ?? [])

/**
 * The plan that is being edited. Every change of it passes `edit` or `changeHead`, which answer new
 * records and leave the old ones alone: what didn't change isn't drawn again, and what the server has
 * differs from what stands here exactly where something was changed.
 */
export function createEditor() {
  /** -1 until the first save. */
  const id = ref(-1)
  /** Names this editing, so that the server knows a save that is sent again. */
  const key = ref<string>(newKey())
  /** Who edits. */
  const user = ref(0)
  const head = shallowRef(headOf(blankPlan()))
  const days = shallowRef<DayStructure[]>([])
  /** As the server has it; a new plan has nothing there yet. */
  const saved = shallowRef<{ head: Partial<PlanHead>, days?: DayStructure[] }>({ head: {} })
  /** What was sent without an answer so far, the first one first: the server may have any of it. */
  const sent = shallowRef<{ heads: Partial<PlanHead>[], days: DayStructure[][] }>({ heads: [], days: [] })
  /** Of the stored plan that this was made from. */
  const version = ref<number>()

  const shownId = ref('')
  const shownIndex = computed(() => Math.max(0, days.value.findIndex(day => day.temp_id === shownId.value)))
  const shown = computed<DayStructure | undefined>(() => days.value[shownIndex.value])

  const cover = computed(() => coverOf(head.value.image, { list: days.value }))

  /** To take back what may have arrived is a change as well. */
  const changedHead = computed<Partial<PlanHead>>(() => Object.fromEntries(
    Object.entries(head.value).filter(([field, value]) => sent.value.heads.some(head => field in head) || saved.value.head[field as keyof PlanHead] !== value),
  ))
  const daysChanged = computed(() => days.value !== saved.value.days)
  /** Days or introduction, in which people write together, or who may read them, hold something that isn't saved. */
  const isWritten = computed(() => daysChanged.value || changedHead.value.note !== undefined || changedHead.value.show_status !== undefined)
  const unsaved = computed(() => daysChanged.value || Object.keys(changedHead.value).length > 0)

  /** Takes a plan as the server has it. */
  function open(plan: PlanRecord & { version?: number }) {
    id.value = Number(plan.id)
    days.value = plan.plan_json.list
    const { version: stored, ...rest } = plan
    head.value = headOf(rest)
    version.value = stored
    sent.value = { heads: [], days: [] }
    saved.value = id.value > 0 ? { head: head.value, days: days.value } : { head: {} }
  }

  /** What was changed here of a head as the server has it by now. What was taken back counts where it had arrived. */
  function changedFrom(now: PlanRecord): Partial<PlanHead> {
    // A new plan may be there without an answer: what nobody chose here is no change, but others may have chosen it there.
    const known = { ...headOf(blankPlan()), ...saved.value.head }
    return Object.fromEntries(Object.entries(changedHead.value).filter(([name, value]) => {
      const field = name as keyof PlanHead
      return known[field] !== value || sent.value.heads.some(head => head[field] === now[field])
    }))
  }

  /** What was sent without an answer and hasn't reached the server as it is now: a slow line may still bring it. */
  function comingTo(now: PlanHead): Partial<PlanHead>[] {
    const { head: known } = saved.value
    return sent.value.heads.map(head => Object.fromEntries(Object.keys(head).map(field => field as keyof PlanHead).filter(field => now[field] === known[field]).map(field => [field, head[field]])))
  }

  /** Goes on with a plan that somebody else has saved meanwhile: with what is given, and the fields that were changed here. */
  function goOnFrom(plan: PlanRecord & { version?: number }, merged: { days: DayStructure[], note: string }) {
    const mine = headWith(changedFrom(plan), days.value, merged.days)
    // Once the plan is a newer one, the server takes no days that were made from the old one.
    const coming = { heads: comingTo(plan), days: plan.version === version.value ? sent.value.days : [] }
    open(plan)
    sent.value = coming
    changeHead({ ...mine, note: merged.note })
    days.value = merged.days
  }

  /** Takes over the plan as somebody else has saved it. Whoever looks at a day stays there, or by its place when it is gone. */
  function follow(plan: PlanRecord & { version?: number }) {
    const at = shownIndex.value
    const id = shown.value?.temp_id
    const list = keepUnchanged(days.value, plan.plan_json.list)
    goOnFrom({ ...plan, plan_json: { ...plan.plan_json, list } }, { days: list, note: plan.note })
    shownId.value = (list.find(({ temp_id }) => temp_id === id) ?? list[Math.min(at, list.length - 1)])?.temp_id ?? ''
  }

  /** Takes over what somebody else has changed of the plan's head alone. Its introduction comes with the days. */
  function followHead(plan: PlanRecord & { version?: number }) {
    const { version: _, ...rest } = plan
    const stored = { ...headOf(rest), note: saved.value.head.note ?? plan.note }
    head.value = { ...stored, ...changedFrom(plan) }
    sent.value = { ...sent.value, heads: comingTo(stored) }
    saved.value = { ...saved.value, head: stored }
  }

  /** The server knows the plan by an id now. From here on each window edits it for itself, also when two have begun it together. */
  function becomes(planId: number) {
    if (id.value === planId)
      return
    id.value = planId
    key.value = newKey()
    // Older than any that is stored: until these are known, nothing is saved over them.
    version.value ??= 0
  }

  /** Puts new days in place of the old ones; false when the step changed nothing. */
  function edit(step: (days: DayStructure[]) => DayStructure[]): boolean {
    const next = step(days.value)
    if (next === days.value)
      return false
    days.value = next
    return true
  }

  function changeHead(change: Partial<PlanHead>) {
    head.value = { ...head.value, ...change }
  }

  /** At the end, the day after the last one; the first day of a trip is its start. */
  function addDay() {
    const { start_time } = head.value
    edit(all => start_time && all.length ? appendDays(all) : [...all, ...newDays(1, start_time)])
  }

  /** The day after it is shown then, or the one before it when it was the last. */
  function removeDay(day: string) {
    if (shown.value?.temp_id === day)
      shownId.value = (days.value[shownIndex.value + 1] ?? days.value[shownIndex.value - 1])?.temp_id ?? ''
    edit(all => withoutDay(all, day))
  }

  return { id, key, user, head, days, saved, sent, version, shown, shownId, shownIndex, cover, changedHead, daysChanged, isWritten, unsaved, open, goOnFrom, follow, followHead, becomes, edit, changeHead, addDay, removeDay }
}

export type Editor = ReturnType<typeof createEditor>
