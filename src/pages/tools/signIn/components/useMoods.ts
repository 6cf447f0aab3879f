import type { Mood } from '@contract/calls/sign'
import { ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

type OwnMood = Mood & { id: number }

/** The moods to choose from: everybody's, and those that the user has made. */
export function useMoods() {
  const { record: systemMoodList, reload: loadSystem } = useRecord(() => api.post('sign/Mood', 'getConfig'))
  const { record: userMoodList, reload: loadOwn } = useRecord(() => api.ownPost('sign/Mood', 'getUserList'))
  /** What own ones can look like. */
  const { record: moodList, reload: loadImages } = useRecord(() => api.post('sign/Mood', 'getImgList'))
  const addTitle = ref('')
  const addMood = ref('')

  async function load() {
    if (!systemMoodList.value || !moodList.value)
      await Promise.all([loadSystem(), loadImages(), loadOwn()])
  }

  const [add, adding] = useAction(() => api.loginPost('sign/Mood', 'userAdd', { image: addMood.value, name: addTitle.value }), {
    done() {
      addTitle.value = addMood.value = ''
      return loadOwn()
    },
  })

  const [remove] = useAction((mood: OwnMood) => api.loginPost('sign/Mood', 'userRemove', { id: mood.id }), {
    ask: '是否移除该心情？',
    done: (_, mood) => { userMoodList.value = userMoodList.value?.filter(other => other !== mood) },
  })

  return { systemMoodList, userMoodList, moodList, addTitle, addMood, load, add, adding, remove }
}
