import type { Ref } from 'vue'
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { isLost, uploads } from '@/utils/core/fun'

/** Picked files go up as long as they stand in this record. */
export function useWantedFiles(record: () => unknown) {
  const wanted = new Map<string, () => void>()
  function want(paths: string[]) {
    for (const path of paths.filter(path => !wanted.has(path)))
      wanted.set(path, uploads.want(path))
    for (const [path, leave] of wanted) {
      if (!paths.includes(path) && wanted.delete(path))
        leave()
    }
  }
  watch(() => uploads.within(record()), want, { immediate: true })
  onScopeDispose(() => want([]))
}

/** The files of something that is kept while it is written: they go up meanwhile, also after a reload, and their addresses take their place. */
export function useUploads<Kept extends object>(kept: Ref<Kept>) {
  const waiting = computed(() => uploads.within(kept.value))
  const closed = ref(false)
  onScopeDispose(() => { closed.value = true })
  useWantedFiles(() => kept.value)

  // Its own fields change: whoever types meanwhile has the same record.
  watch(() => waiting.value.filter(uploads.hasArrived), arrived => arrived.length && Object.assign(kept.value, uploads.filled({ ...kept.value })), { immediate: true })

  const picked = reactive(new Set<string>())
  watch(waiting, paths => paths.forEach(path => picked.add(path)), { immediate: true })
  /** Of all that was picked and not taken out, how much has gone up, in per cent. */
  const progress = computed(() => uploads.progressOf([...picked].filter(path => waiting.value.includes(path) || uploads.hasArrived(path))))

  const failures = computed(() => waiting.value.map(path => uploads.of(path)?.failure).filter(failure => failure !== undefined))

  /**
   * Waits until all have arrived, however often the line breaks, unless it isn't worth the wait.
   * False when one is refused, nothing once the page has closed.
   */
  async function arrive({ patient = true } = {}): Promise<boolean | undefined> {
    uploads.retry(waiting.value)
    const isOver = () => closed.value || !waiting.value.length || failures.value.some(failure => !patient || !isLost(failure))
    if (!isOver())
      await new Promise<unknown>(resolve => watch(isOver, resolve, { once: true }))
    return closed.value ? undefined : !waiting.value.length
  }

  return { waiting, failures, progress, arrive }
}
