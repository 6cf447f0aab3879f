/*
 * Picks a short label for a plan item by its type: its own name, title or text, a count of its
 * list, or a fixed word. A list of three in `bigImg` reads "3大图".
 */
import type { PlanItemRecord, SubItem } from '@contract/records/plan'

/** What tells an item from its neighbours in a few words. */
export function summaryOf(item: PlanItemRecord | SubItem): string {
  switch (item.type) {
    case 'location': return item.value.name
    case 'traffic': return `${item.value.start}到${item.value.end}`
    case 'delicacy':
    case 'partition':
    case 'inventory': return item.value.title
    case 'bigImg': return `${item.value.list.length}大图`
    case 'smallImg': return `${item.value.list.length}小图`
    case 'video': return `${item.value.list.length}视频`
    case 'weather': return '天气'
    case 'text': return item.value.value
    case 'type': return `共${item.value.list.length}个行程`
    case 'plan': return item.value.value.name ?? ''
    case 'simulatedExpenses': return '模拟花费'
    // A type added to the union without a case here fails to compile.
    default:
      item satisfies never
      return ''
  }
}
