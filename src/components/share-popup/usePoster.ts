import type { FieldsOf } from '@contract/call'
import type { Calls } from '@contract/calls'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { api } from '@/utils/core/fun'

type Group = FieldsOf<Calls['share/Poster getPoster']>['group']

/** A poster of what is shared: the one that the page brings, else one that is asked for when somebody wants it. */
export function usePoster(group: () => Group, brought: () => string | undefined, sharedId: () => number | undefined) {
  const wanted = ref(false)
  /** With the id that it was made for: the poster of the thing shared before doesn't count. */
  const poster = shallowRef({ id: sharedId(), url: brought() })
  watch(brought, (url) => {
    poster.value = { id: sharedId(), url }
  })
  const url = computed(() => {
    const { id, url } = poster.value
    return id === undefined || id === sharedId() ? url : undefined
  })

  async function want() {
    wanted.value = true
    const id = sharedId()
    if (url.value || !id)
      return
    const reply = await api.post('share/Poster', 'getPoster', { group: group(), id }, true)
    if (reply.code === 1)
      poster.value = { id, url: reply.data }
    else
      wanted.value = false
  }

  return reactive({ wanted, url, want })
}
