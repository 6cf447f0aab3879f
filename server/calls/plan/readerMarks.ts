import type { PlanContent, TickRecord } from '@contract/records/plan'

/** Pages write check-ins and ticks of their reader into their copy of a plan. Those are his, not the plan's: a save leaves them out. */
export async function dropReaderMarks({ list }: PlanContent, readTicks: () => Promise<TickRecord>): Promise<void> {
  const items = list.flatMap(day => day.componentList).flatMap(item => Array.isArray(item.link) ? [item, ...item.link] : [item]).filter(item => item?.value)
  const ticked = []
  for (const item of items) {
    if (item.type === 'location')
      delete item.value.is_comment
    else if (item.type === 'inventory' && Array.isArray(item.value.list) && item.value.list.some(entry => entry?.isOk))
      ticked.push(item)
  }
  if (!ticked.length)
    return

  const ticks = await readTicks()
  for (const { temp_id, value } of ticked) {
    for (const { index, name } of ticks[temp_id] ?? []) {
      const entry = value.list[index]
      if (entry?.name === name)
        entry.isOk = false
    }
  }
}
