import { ref, watch } from 'vue'
import { useAwake } from './useAwake'
import { useToday } from './useToday'

/**
 * For the form of an expense or diary post: whether its time is known, or it simply tells of now. What was begun on a day
 * keeps its time when that day ends, also over a night in which the phone slept; an empty form begins with the new one, and
 * whenever its phone wakes: it may have been opened hours ago, and somewhere else.
 */
export function useEntryTime(isKnown: boolean, isBegun: () => boolean, startAnew: () => unknown) {
  const hasTime = ref(isKnown)
  watch(useToday(), () => {
    if (hasTime.value)
      return
    if (isBegun())
      hasTime.value = true
    else
      startAnew()
  })
  watch(useAwake(), (awake) => {
    if (awake && !hasTime.value && !isBegun())
      startAnew()
  })
  return hasTime
}
