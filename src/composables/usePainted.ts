import { onMounted, ref } from 'vue'

/** Runs once what is drawn now is on its way to the eye. */
export function afterPaint(run: () => unknown) {
  requestAnimationFrame(() => setTimeout(run))
}

/** What lies below the first screen is built once that is painted, and keeps nobody waiting. */
export function usePainted() {
  const painted = ref(false)
  onMounted(() => afterPaint(() => { painted.value = true }))
  return painted
}
