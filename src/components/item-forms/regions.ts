import type { PlaceData, PlanItemRecord } from '@contract/records/plan'

export const regionText = ({ province, city, district }: Partial<PlaceData>) => [province, city, district].filter(Boolean).join('-')

/** The regions of a day's places and of what is linked to them, each once, in their order. */
export function regionsOf(items: readonly PlanItemRecord[]): Partial<PlaceData>[] {
  const regions = new Map<string, Partial<PlaceData>>()
  const places = items.flatMap(item => item.type === 'location' && item.value.data.province ? [item, ...item.link] : [])
  for (const { type, value } of places) {
    if (type === 'location' && value.data.province && !regions.has(regionText(value.data)))
      regions.set(regionText(value.data), value.data)
  }
  return [...regions.values()]
}
