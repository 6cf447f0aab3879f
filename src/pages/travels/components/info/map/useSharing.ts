import type { MemberPosition } from '@contract/calls/plan/gps'
import { onScopeDispose, ref, shallowRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { whyLost } from '@/composables/whyLost'
import { position, toast } from '@/kit'
import { api, isLost } from '@/utils/core/fun'

/** The server forgets a position that isn't told again for some of these, in ms. */
const PAUSE = 4000

/**
 * Lets the members of a plan see each other move. It goes on under other tabs and pages, until it is
 * switched off or the plan closes.
 */
export function useSharing(planId: () => number, isMember: () => boolean, changed: (on: boolean) => void) {
  const sharingMode = ref(false)
  const otherUserLocation = shallowRef<MemberPosition[]>([])
  /** Set while it is switched on. */
  let timer: ReturnType<typeof setInterval> | undefined
  /** The user knows that his phone can't find itself. */
  let isToldLost = false

  const leave = () => void api.post('plan/Gps', 'removeUserGps', { plan_id: planId() })

  const [tellOwn] = useBusy(async () => {
    const here = await position()
    if (!timer)
      return
    if (!here.ok) {
      if (!isToldLost)
        toast(whyLost(here))
      isToldLost = true
      // Whoever has read that it doesn't work isn't seen some minutes later.
      if (here.why === 'refused' || !sharingMode.value)
        stop()
      return
    }
    isToldLost = false
    const reply = await api.post('plan/Gps', 'editUserGps', { plan_id: planId(), ...here.value })
    // It was still on its way when he stopped.
    if (!timer)
      return leave()
    if (isLost(reply)) {
      if (!sharingMode.value) {
        stop()
        toast('网络异常，请稍后再试')
      }
      return
    }
    // Whoever is asked for his position shares nothing before he has answered.
    if (reply.code === 1 && !sharingMode.value)
      turn(true)
    // He may have been taken out of the plan since it was opened.
    if (reply.code !== 1) {
      stop()
      toast(reply.msg ?? '')
    }
  })

  const [readAll] = useBusy(async () => {
    const reply = await api.post('plan/Gps', 'getUserGpsList', { plan_id: planId() })
    if (reply.code === 1 && timer)
      otherUserLocation.value = reply.data
  })

  function beat() {
    void tellOwn()
    void readAll()
  }

  function turn(on: boolean) {
    sharingMode.value = on
    changed(on)
  }

  function stop() {
    if (sharingMode.value)
      leave()
    clearInterval(timer)
    timer = undefined
    otherUserLocation.value = []
    turn(false)
  }
  onScopeDispose(stop)

  function locationSharing() {
    if (timer) {
      stop()
    }
    else if (!isMember()) {
      toast('您不在该计划中')
    }
    else {
      isToldLost = false
      timer = setInterval(beat, PAUSE)
      beat()
    }
  }

  return { sharingMode, otherUserLocation, locationSharing }
}
