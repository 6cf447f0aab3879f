import type { Mood } from '@contract/calls/sign'
import { ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { api } from '@/utils/core/fun'

type OwnMood = Mood & { id: number }

/** The moods to choose from: everybody's, and those that the user has made. */
export function useMoods() {
  const systemMoodList = shallowRef<Mood[]>([])
  const userMoodList = shallowRef<OwnMood[]>([])
  /** What own ones can look like. */
  const moodList = shallowRef<{ image: string }[]>([])
  const addTitle = ref('')
  const addMood = ref('')

  async function loadOwn() {
    const reply = await api.ownPost('sign/Mood', 'getUserList')
    userMoodList.value = reply.data ?? userMoodList.value
  }

  /** Until all of them are there, each opening asks again. */
  async function load() {
    if (systemMoodList.value.length && moodList.value.length)
      return
    const [system, images] = await Promise.all([api.post('sign/Mood', 'getConfig'), api.post('sign/Mood', 'getImgList'), loadOwn()])
    systemMoodList.value = system.data ?? []
    moodList.value = images.data ?? []
  }

  const [add, adding] = useAction(() => api.loginPost('sign/Mood', 'userAdd', { image: addMood.value, name: addTitle.value }), {
    done() {
      addTitle.value = addMood.value = ''
      return loadOwn()
    },
  })

  const [remove] = useAction((mood: OwnMood) => api.loginPost('sign/Mood', 'userRemove', { id: mood.id }), {
    ask: '是否移除该心情？',
    done: (_, mood) => { userMoodList.value = userMoodList.value.filter(other => other !== mood) },
  })

  return { systemMoodList, userMoodList, moodList, addTitle, addMood, load, add, adding, remove }
}
