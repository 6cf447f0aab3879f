import type { CheckInSummary } from '@contract/records/place'
import type { OwnUser } from '@contract/records/user'
import { ref, watch } from 'vue'
import { useToday } from '@/composables/useToday'
import { storage } from '@/kit'
import { api, project, whenSignedIn } from '@/utils/core/fun'
import { registerPhone } from './registerPhone'

export interface Mood { is_sign: boolean, mood_name: string, mood_image: string }

/** What the home shows of its own user; every look at the home asks anew. */
export function useOwnThings() {
  const isLogin = ref(storage.get('token') !== '')
  const userInfo = ref<OwnUser>()
  const statistics = ref<Partial<CheckInSummary>>({})
  const isSignInfo = ref<Mood>()
  const editPlanList = ref<{ id: number, name: string, image: string }[]>([])
  /** Unread notices. */
  const notMsg = ref(0)
  /** Friends' posts that the user hasn't seen. */
  const noSeeCount = ref(0)
  const today = useToday()

  function load() {
    lookWhoIsHere()
    void api.post('map.location.Collect', 'getInfo').then((reply) => {
      if (reply.code === 1)
        statistics.value = reply.data
    })
    void project.getNewMsg().then((unread) => { notMsg.value = unread.notices })
    whenSignedIn(loadPrivate)
  }

  /** Nothing of the last user stays for the next. */
  function lookWhoIsHere() {
    isLogin.value = storage.get('token') !== ''
    if (isLogin.value)
      return
    userInfo.value = isSignInfo.value = undefined
    editPlanList.value = []
    noSeeCount.value = 0
  }

  function loadPrivate() {
    userInfo.value ??= storage.get('userInfo') || undefined
    void registerPhone()
    void project.getUserInfo(true).then((user) => { userInfo.value = user ?? userInfo.value })
    void api.ownPost('square/Friend', 'getNoSee').then((reply) => {
      if (reply.code === 1)
        noSeeCount.value = reply.data
    })
    void loadMood()
    void api.ownPost('plan/Plan', 'getEditPlanShow').then((reply) => {
      if (reply.code === 1)
        editPlanList.value = reply.data
      else if (reply.code === 401)
        lookWhoIsHere()
    })
  }

  async function loadMood() {
    const reply = await api.post('sign/Log', 'getDayIsSign', { day: today.value })
    if (reply.code === 1)
      isSignInfo.value = reply.data
  }
  watch(today, () => whenSignedIn(loadMood))

  function seeFriends() {
    if (noSeeCount.value === 0)
      return
    noSeeCount.value = 0
    void api.loginPost('square/Friend', 'seeTime')
  }

  return { isLogin, userInfo, statistics, isSignInfo, editPlanList, notMsg, noSeeCount, load, seeFriends }
}
