import { onScopeDispose, ref } from 'vue'

/** Whether the app is in front on this phone: others cover it, and phones go to sleep. */
export function useAwake() {
  const awake = ref(!document.hidden)
  const look = () => { awake.value = !document.hidden }
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => document.removeEventListener('visibilitychange', look))
  return awake
}
