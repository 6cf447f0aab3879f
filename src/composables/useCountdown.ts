import { onScopeDispose, ref } from 'vue'

/** A minute until the next code may be asked for. */
export function useCountdown() {
  const seconds = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    seconds.value = 0
  }
  function countDown() {
    stop()
    seconds.value = 60
    timer = setInterval(() => {
      if (--seconds.value <= 0)
        stop()
    }, 1000)
  }
  onScopeDispose(stop)

  return { seconds, countDown, stop }
}
