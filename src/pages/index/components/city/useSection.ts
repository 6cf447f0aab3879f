import type { Reply } from '@contract/call'
import type { InjectionKey, Ref } from 'vue'
import { computed, inject, provide, ref } from 'vue'
import { useLater } from '@/composables/useLater'
import { useRecord } from '@/composables/useRecord'

const awaited: InjectionKey<Ref<number>> = Symbol('awaited')
/** So many ms, and a part that is still on its way holds up the others no more. */
const PATIENCE = 3000

/** For the page of such parts: whether all are there. Shown one by one, each would push away what somebody is about to tap. */
export function useSections() {
  const onTheirWay = ref(0)
  provide(awaited, onTheirWay)
  const isLate = ref(false)
  useLater(() => { isLate.value = true }, PATIENCE, { covered: true })()
  return computed(() => !onTheirWay.value || isLate.value)
}

/** One part of a page that stays away while it has nothing to show. */
export function useSection<Row>(load: () => Promise<Reply<Row[]>>) {
  const onTheirWay = inject(awaited)!
  const { record, reload } = useRecord(load)
  onTheirWay.value++
  void reload().then(() => onTheirWay.value--)
  return computed(() => record.value ?? [])
}
