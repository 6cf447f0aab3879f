import type { MaterialRecord } from '@contract/calls/plan/material'
import type { ItemValue, PlanItemType } from '@contract/records/plan'
import type { ItemRequest } from '@/store/itemRequests'
import { takesAlong } from '@/composables/takesAlong'
import { choose, push, toast, usePage } from '@/kit'
import { addToAnswer, takesType } from '@/store/itemRequests'

const hasTickets = ({ value }: { value: ItemValue }) => value.type === 'traffic' && value.images.length > 0
const withoutTickets = <Item extends { value: ItemValue }>(item: Item): Item => hasTickets(item) ? { ...item, value: { ...item.value, images: [] } } : item

/** What the library's two pages share: materials go into the plan that is being edited, and new ones are made on item pages. */
export function useMaterials(leave: () => unknown) {
  const { query } = usePage()
  const request = query.request as ItemRequest | undefined
  const isAdd = query.isAdd !== undefined && request !== undefined

  async function addPlan({ components_json: item }: MaterialRecord) {
    if (!takesType(request!, item.value.type))
      return toast('行程位只能放入地点、美食和大图')
    const isWhole = !request!.isOpen || ![item, ...item.link].some(hasTickets) || await takesAlong()
    if (isWhole === undefined)
      return
    addToAnswer(request!, [isWhole ? item : { ...withoutTickets(item), link: item.link.map(withoutTickets) }])
    if (await choose({ title: '添加成功', content: '是否继续添加？', choices: ['返回计划', '继续添加'] }) === 0)
      await leave()
  }

  const make = (type: PlanItemType | 'continuous', store: object) => push(`/pages/component/${type}`, { ...store })

  return { request, isAdd, addPlan, make }
}
