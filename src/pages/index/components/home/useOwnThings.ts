import { ref, watch } from 'vue'
import { useNotices } from '@/composables/useNotices'
import { useOwnUser } from '@/composables/useOwnUser'
import { useRecord } from '@/composables/useRecord'
import { useToday } from '@/composables/useToday'
import { storage } from '@/kit'
import { api, whenSignedIn } from '@/utils/core/fun'
import { registerPhone } from './registerPhone'

/** What the home shows of its own user; every look at the home asks anew. */
export function useOwnThings() {
  const isLogin = ref(storage.get('token') !== '')
  const { user: userInfo } = useOwnUser()
  const today = useToday()
  const { record: statistics, reload: loadVisits } = useRecord(() => api.post('map.location.Collect', 'getInfo'))
  const { record: isSignInfo, reload: loadMood } = useRecord(() => api.post('sign/Log', 'getDayIsSign', { day: today.value }))
  const { record: editPlanList, reload: loadEdited } = useRecord(() => api.ownPost('plan/Plan', 'getEditPlanShow'))
  /** Friends' posts that the user hasn't seen. */
  const { record: noSeeCount, reload: countUnseen } = useRecord(() => api.ownPost('square/Friend', 'getNoSee'))
  const { notices: notMsg } = useNotices()

  function load() {
    void loadVisits()
    lookWhoIsHere()
    whenSignedIn(loadPrivate)
  }

  /** Nothing of the last user stays for the next. */
  function lookWhoIsHere() {
    isLogin.value = storage.get('token') !== ''
    if (!isLogin.value)
      userInfo.value = isSignInfo.value = editPlanList.value = noSeeCount.value = undefined
  }

  function loadPrivate() {
    void registerPhone()
    void countUnseen()
    void loadMood()
    // His session may have ended.
    void loadEdited().then(lookWhoIsHere)
  }
  watch(today, () => whenSignedIn(loadMood))

  function seeFriends() {
    if (!noSeeCount.value)
      return
    noSeeCount.value = 0
    void api.loginPost('square/Friend', 'seeTime')
  }

  return { isLogin, userInfo, statistics, isSignInfo, editPlanList, notMsg, noSeeCount, load, seeFriends }
}
