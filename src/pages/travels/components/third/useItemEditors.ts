import type { ItemAddress, ItemValue, PlanItemType, Slot } from '@contract/records/plan'
import type { Editor } from './editor'
import type { ItemFlow } from './useItemFlow'
import type { ChooserMode, Entry, EntryType } from '@/components/component-popup/entries'
import type { ItemRequest } from '@/store/itemRequests'
import { blankValue, deepCopy, findItem } from '@contract/records/plan'
import { shallowRef } from 'vue'
import { push, toast } from '@/kit'

/** What rises over the editor: adders ask for one thing, the others change an item's value. */
export type SheetName = 'addLocation' | 'addWeather' | 'addPlan' | 'upload' | 'location' | 'traffic' | 'text' | 'partition'

export interface OpenSheet {
  name: SheetName
  request: ItemRequest
  /** What an upload is for. */
  upload?: 'smallImg' | 'bigImg' | 'video'
}

/** Pages that make items of a type, with what they are told beside the request. */
const pages: { [Type in EntryType]?: [path: string, query?: Record<string, unknown>] } = {
  continuous: ['/pages/component/continuous', { selectMode: 'multiple' }],
  xiaohongshu: ['/pages/component/xiaohongshu'],
  hongai: ['/pages/component/xiaohongshu', { type: 1 }],
  hongtext: ['/pages/component/xiaohongshu', { type: 2 }],
  traffic: ['/pages/component/traffic'],
  delicacy: ['/pages/component/delicacy'],
  inventory: ['/pages/component/inventory'],
  suggestion: ['/pages/travels/suggestion'],
  material: ['/pages/tools/draft/list', { isAdd: 1 }],
  travelsAdd: ['/pages/component/travelsAdd'],
  nearbyAttractions: ['/pages/travels/periphery', { isAdd: 1 }],
}

const sheets: { [Type in EntryType]?: SheetName } = { location: 'addLocation', weather: 'addWeather', plan: 'addPlan' }

/** Added at once, to be filled in the plan. */
function isReady(type: EntryType): type is 'partition' | 'type' | 'simulatedExpenses' | 'text' {
  return ['partition', 'type', 'simulatedExpenses', 'text'].includes(type)
}

const isUpload = (type: EntryType): type is 'smallImg' | 'bigImg' | 'video' => ['smallImg', 'bigImg', 'video'].includes(type)

/** Types whose value is changed on a sheet of the editor. */
function changedHere(type: PlanItemType): type is 'location' | 'traffic' | 'text' | 'partition' {
  return ['location', 'traffic', 'text', 'partition'].includes(type)
}

const changedOnPage = (type: PlanItemType): type is 'delicacy' | 'inventory' => type === 'delicacy' || type === 'inventory'

/** Opens what makes or changes an item: a sheet of the editor, or a page on top of it. */
export function useItemEditors({ id, head, days }: Editor, flow: ItemFlow) {
  const sheet = shallowRef<OpenSheet>()
  /** What the user chooses a kind of item for. */
  const chooser = shallowRef<{ mode: ChooserMode, request: ItemRequest }>()

  /** Asks what to add to a place in the plan. */
  function choose(mode: ChooserMode, slot?: Partial<Slot>) {
    chooser.value = { mode, request: flow.toAdd(slot) }
  }

  /** Some pages also read the plan, or all of its days. */
  function contextOf(type: EntryType) {
    if (type === 'material' && id.value > 0)
      return { planId: id.value }
    if (type === 'travelsAdd') {
      const { show_status, comment_show_auth: readers = 'all' } = head.value
      return { id: id.value, ...!['all', show_status].includes(readers) && show_status !== 'self' && { isForFew: 1 } }
    }
    return type === 'nearbyAttractions' ? { days: deepCopy(days.value) } : {}
  }

  function add({ type, name }: Pick<Entry, 'type'> & { name?: string }, request = flow.toAdd(), query: Record<string, unknown> = {}) {
    const sheetName = sheets[type]
    const page = pages[type]
    if (isReady(type)) {
      const value: ItemValue = type === 'type' ? { ...blankValue(type), style: name !== '样式一' } : blankValue(type)
      const added = flow.apply(request, [{ value }])
      if (added && type === 'text')
        openNewest(request)
    }
    else if (isUpload(type)) {
      sheet.value = { name: 'upload', request, upload: type }
    }
    else if (sheetName) {
      sheet.value = { name: sheetName, request }
    }
    else if (type === 'travelsAdd' && id.value <= 0) {
      toast('新建的组件无法从游记中添加呦~')
    }
    else if (page) {
      void push(page[0], { ...page[1], ...contextOf(type), ...query, request })
    }
  }

  /** A text is written as soon as it stands in the plan. */
  function openNewest({ slot, day }: ItemRequest) {
    if (!slot)
      return
    const items = days.value.find(({ temp_id }) => temp_id === day)?.componentList ?? []
    const parent = slot.parent ? findItem(days.value, { item: slot.parent })?.item : undefined
    const list = parent ? parent.link : items
    const at = list.findIndex(({ temp_id }) => temp_id === slot.before)
    const newest = at > 0 ? list[at - 1] : list.at(-1)
    if (newest)
      change(parent ? { item: parent.temp_id, inner: newest.temp_id } : { item: newest.temp_id })
  }

  const canChange = (type: PlanItemType) => changedHere(type) || changedOnPage(type)

  /** Opens what changes an item's value; types that are changed on their card have nothing to open. */
  function change(address: ItemAddress) {
    const request = flow.toChange(address)
    const type = request?.value?.type
    if (!request || !type)
      return
    if (changedHere(type))
      sheet.value = { name: type, request }
    else if (changedOnPage(type))
      void push(pages[type]![0], { request })
  }

  /** An entry of a group is chosen anew, in the way in which it was added. */
  function changeEntry(address: ItemAddress) {
    const request = flow.toChange(address)
    if (request?.value)
      add({ type: request.value.type }, request)
  }

  return { sheet, chooser, choose, add, canChange, change, changeEntry }
}

export type ItemEditors = ReturnType<typeof useItemEditors>
