import { onMounted, ref } from 'vue'
import { afterPaint } from '@/kit'

/** What lies below the first screen is built once that is painted, and keeps nobody waiting. */
export function usePainted() {
  const painted = ref(false)
  onMounted(() => afterPaint(() => { painted.value = true }))
  return painted
}
