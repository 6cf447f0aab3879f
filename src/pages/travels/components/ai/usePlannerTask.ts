import type { AiTaskDetail } from '@contract/calls/ai'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { api } from '@/utils/core/fun'

/** Nobody waits longer; the task goes on and stands among the records. */
const LONGEST = 300
/** Most answers come within seconds; later ones are asked for less often. */
const EAGER = 10

/** Watches a task of the planner until it has come to its end, however often the connection breaks meanwhile. */
export function usePlannerTask() {
  const task = shallowRef<AiTaskDetail>()
  /** Seconds waited. */
  const countdown = ref(0)
  const tooLong = ref(false)
  let id = 0
  let timer: ReturnType<typeof setInterval> | undefined
  let asking = false

  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  async function ask() {
    if (asking)
      return
    asking = true
    const reply = await api.loginPost('ai/Journey', 'getLogInfo', { id })
    asking = false
    if (reply.code === 1)
      task.value = reply.data
    if (reply.code === 1 && reply.data.status !== 0)
      stop()
    return reply
  }

  function tick() {
    if (countdown.value >= LONGEST) {
      tooLong.value = true
      return stop()
    }
    countdown.value++
    if (id && (countdown.value <= EAGER || countdown.value % 3 === 0))
      void ask()
  }

  /** Counts from the moment in which the task is sent. */
  function wait() {
    stop()
    countdown.value = 0
    tooLong.value = false
    timer = setInterval(tick, 1000)
  }

  /** Looks at once, and goes on looking while the task runs. */
  function watchTask(task: number) {
    id = task
    return ask()
  }

  const waiting = computed(() => !tooLong.value && (!task.value || task.value.status === 0))
  return { task, countdown, tooLong, waiting, wait, watchTask, stop }
}
