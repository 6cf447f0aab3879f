import type { BillEntry } from '@contract/calls/plan/bill'
import type { BillCategory } from '@contract/calls/plan/billCategories'
import type { TripPlace } from '@contract/records/place'
import type { Person } from '@contract/records/user'
import type { BillModel } from '@/store/entryDrafts'
import { isSame } from '@contract/records/plan'
import { ref } from 'vue'
import { useEntrySending } from '@/composables/useEntrySending'
import { useEntryTime } from '@/composables/useEntryTime'
import { useKept } from '@/composables/useKept'
import { useLost } from '@/composables/useLost'
import { nowhere, useTripPlace } from '@/composables/useTripPlace'
import { onShow, storage, toast, usePage } from '@/kit'
import { readEntryDrafts } from '@/store/entryDrafts'
import { api, isLost, project, time } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'
import { useSharers } from './useSharers'

type Fields = Pick<BillEntry, 'images' | 'group_icon' | 'group_name' | 'note' | 'pay_time' | 'need_aa'> & TripPlace & { price: string }

function blank(): Fields {
  return {
    ...{ images: [], group_icon: 'vuesax-linear-emoji-happy', group_name: '其他', note: '', price: '0.00', need_aa: 0 },
    pay_time: time.clockNow(),
    ...nowhere,
  }
}

const placeFields = Object.keys(nowhere) as (keyof TripPlace)[]
/** Fields that together say one thing go together. */
const things: (keyof BillModel)[][] = [['price'], ['note'], ['images'], ['pay_time'], ['pay_user_id'], ['group_icon', 'group_name'], ['need_aa', 'aa_user_ids'], placeFields]

interface Opened {
  /** Of the expense to change; 0 for a new one. */
  id: number
  planId: number
  /** A new one that was typed before and never reached the server. */
  draft?: string
}

/** One expense while it is typed: loaded, changed, and saved once. */
export function useEntry({ id, planId, draft }: Opened) {
  const page = usePage()
  const key = draft ?? newKey()
  const entry = ref(blank())
  const payer = ref<Person>()
  /** As it came: members see it there even when it is no longer offered. */
  const category = ref<BillCategory>()
  const state = ref<'loading' | 'lost' | 'gone' | 'ready'>(!planId ? 'gone' : id || draft ? 'loading' : 'ready')
  const isWritten = () => Number(entry.value.price) > 0 || entry.value.note !== '' || entry.value.images.length > 0
  const hasTime = useEntryTime(id > 0 || !!draft, isWritten, () => change({ pay_time: time.clockNow() }))
  const { people, isAbsent, sharing, ticked, sharers, loadMembers, begin: share } = useSharers(planId)
  /** Its writer was told who has left the plan: what he sends from then on is his decision. */
  let isTold = false

  function change(fields: Partial<Fields>) {
    entry.value = { ...entry.value, ...fields }
  }
  const place = useTripPlace(() => entry.value, change, { precise: true })

  function toModel(): BillModel {
    return {
      ...entry.value,
      id: id || -1,
      plan_id: planId,
      pay_user_id: payer.value?.id,
      aa_user_ids: entry.value.need_aa ? sharers.value : undefined,
      with_absent: isTold ? 1 : undefined,
    }
  }

  /** As the server has it. Somebody may change it elsewhere meanwhile: only what is changed here is sent. */
  let stored: BillModel | undefined
  function changed(model = toModel()) {
    return stored ? things.filter(fields => fields.some(field => !isSame(model[field], stored?.[field]))) : []
  }
  function toChange(): BillModel {
    const model = toModel()
    if (!stored)
      return model
    const { plan_id, with_absent } = model
    return { ...Object.fromEntries(changed(model).flat().map(field => [field, model[field]])), id, plan_id, with_absent }
  }

  const lost = useLost(loadStored)

  async function loadStored() {
    state.value = 'loading'
    const reply = await api.loginPost('plan/bill/Log', 'getInfo', { id })
    lost.value = isLost(reply)
    if (reply.code !== 1) {
      state.value = lost.value ? 'lost' : 'gone'
      return
    }
    const { price, pay_user_info, aa_user_list, images, group_icon, group_name, note, pay_time, need_aa, province_name, city_name, area_name, address, address_name, latitude, longitude } = reply.data
    entry.value = { price: String(price), images, group_icon, group_name, note, pay_time, need_aa, province_name, city_name, area_name, address, address_name, latitude, longitude }
    payer.value = pay_user_info
    begin([pay_user_info, ...aa_user_list], need_aa ? aa_user_list.map(person => person.id) : undefined)
    stored = toModel()
    changeAgain()
  }

  async function loadDraft() {
    const found = (await readEntryDrafts()).find(one => one.key === draft)
    if (!found || found.kind === 'diary') {
      state.value = 'gone'
      return
    }
    const { id: _, plan_id: __, pay_user_id: ___, with_absent: ____, aa_user_ids, ...fields } = found.model
    entry.value = { ...blank(), ...fields as Partial<Fields> }
    payer.value = found.payer
    isTold = !!found.refusal
    const ids = aa_user_ids?.map(Number)
    begin((found.people ?? []).filter(person => ids?.includes(person.id)), ids)
  }

  /** Without sharers all members share it; those who are ticked may also be none. */
  function begin(persons: Person[], ids?: number[]) {
    category.value = { icon_code: entry.value.group_icon, name: entry.value.group_name }
    share(persons, ids)
    state.value = 'ready'
  }

  // Somebody may have been added to the plan from here.
  onShow(loadMembers)

  async function load() {
    if (!planId)
      return
    if (id)
      return loadStored()
    if (draft)
      return loadDraft()
    void place.find()
    const me = storage.get('userInfo') || await project.getUserInfo()
    payer.value ??= me
  }

  const { send, sending: saving } = useEntrySending(key, () => ({ key, model: toChange(), payer: payer.value, people: people.value }))

  /** What the phone keeps of it, and of a stored one what was changed from what. */
  const begun = () => ({
    ...{ entry: entry.value, payer: payer.value, ids: sharing.value === 'some' ? ticked.value : undefined },
    persons: people.value.filter(person => ticked.value.includes(person.id)),
    ...{ from: stored, changed: changed() },
  })
  /** Changes to a stored one that were kept, until it is there. */
  let waiting: ReturnType<typeof begun> | undefined

  /** Leaves alone what somebody has changed elsewhere meanwhile. */
  function changeAgain() {
    const kept = waiting
    if (!kept || !stored)
      return
    waiting = undefined
    const mine = kept.changed.filter(fields => fields.every(field => isSame(kept.from?.[field], stored?.[field]))).flat()
    change(Object.fromEntries(Object.entries(kept.entry).filter(([field]) => mine.includes(field as keyof Fields))))
    if (mine.includes('pay_user_id'))
      payer.value = kept.payer
    if (mine.includes('need_aa'))
      share(kept.persons, kept.ids)
  }

  const { drop } = useKept(`bill ${planId} ${draft ?? id}`, {
    written: () => {
      const now = begun()
      if (id)
        return waiting ?? (now.changed.length ? now : undefined)
      // What is being sent waits elsewhere.
      return !draft && !saving.value && isWritten() ? now : undefined
    },
    restore: (kept) => {
      if (id) {
        waiting = kept
        return changeAgain()
      }
      entry.value = kept.entry
      payer.value = kept.payer
      hasTime.value = true
      begin(kept.persons, kept.ids)
    },
    question: '账单还没有保存，确定离开吗？',
    isSending: () => saving.value,
  })

  async function save() {
    if (!entry.value.group_icon)
      return toast('请选择分类')
    if (!(Number(entry.value.price) > 0))
      return toast('金额不得为0')
    const [named, ids = []] = [people.value, sharers.value]
    if (await send()) {
      drop()
      return page.leave()
    }
    await loadMembers()
    isTold = [payer.value?.id ?? 0, ...ids].some(isAbsent)
    if (entry.value.need_aa && ids.some(isAbsent))
      share(named.filter(person => ids.includes(person.id)), ids)
  }

  return { entry, change, payer, category, state, hasTime, people, isAbsent, sharing, ticked, choosePlace: place.choose, load, save, saving }
}
