import type { DayStructure } from '@contract/records/plan'
import { time } from '@/utils/core/fun'

/** What stands below a day's title: its date, or its number where the title is a name. */
export function dayLine({ date, name }: Pick<DayStructure, 'name' | 'date'>, index: number): string {
  return date ? time.dayOf(date) : name && `第${index + 1}天`
}
