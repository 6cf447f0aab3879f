import type { DayStructure } from '@contract/records/plan'
import { ref, watch } from 'vue'

/** Which day is read, -1 for all: it stays the same one when others come, go or change places before it. */
export function useDay(days: () => readonly DayStructure[]) {
  const current = ref(-1)
  watch(days, (now, before) => {
    const read = before[current.value]?.temp_id
    if (now[current.value]?.temp_id === read)
      return
    const at = now.findIndex(({ temp_id }) => temp_id === read)
    if (at >= 0 || !now[current.value])
      current.value = at
  })
  return current
}
