/*
 * Asks the server for food advice about a city and holds the answer, with changing texts while it
 * is awaited. `advise` sets the state to waiting, which starts the texts; a reply ends it as come
 * or failed. `adopted` gives the advice only once it has come and while the user keeps it.
 */
import type { City } from '@contract/records/city'
import { computed, ref, watch } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { api } from '@/utils/core/fun'

/**
 * Each time counts from the start of the wait: after 7 s the text of 6000 stands.
 */
const waitingTexts: [ms: number, text: string][] = [
  [0, '😁 LumatraAi思考中，请稍等...'],
  [2000, '😌 正在采集数据中,请稍等...'],
  [6000, '💪🏻 加油，努力，网速要给力...'],
  [10000, '🙄 马上就好了....'],
  [13000, '🤐 额...稍等...让我再想一会'],
  [17000, '🤓 任务有点棘手，但是我会做好的'],
  [22000, '🤔 相信我，马上就好了...'],
  [25000, '🤥 祝你旅途愉快，我马上就好...'],
  [28000, '👀 会不会是你的网络不好，我还在思考...'],
  [30000, '😩 如果你看到这里，联系客服领成就，我可能bug了...'],
]

/** What stands in for the dishes of a city that has none on record. */
export function useFoodAdvice() {
  const advice = ref<{ text: string, state: 'waiting' | 'come' | 'failed' }>()
  const isAdopted = ref(true)
  const waitingText = ref('')

  // Asking again while still waiting doesn't change the state, so the texts run on instead of
  // starting over. Once it changes, the cleanup stops those still to come.
  watch(() => advice.value?.state, (state, _, onCleanup) => {
    if (state !== 'waiting')
      return
    const timers = waitingTexts.map(([ms, text]) => setTimeout(() => { waitingText.value = text }, ms))
    onCleanup(() => timers.forEach(clearTimeout))
  })

  const askAdvice = useLatest((fields: { province_name: string, city_name: string }) => api.loginPost('ai/Plan', 'foodHot', fields))

  async function advise({ province, city_name }: Pick<City, 'province' | 'city_name'>) {
    advice.value = { text: '', state: 'waiting' }
    isAdopted.value = true
    const reply = await askAdvice({ province_name: province, city_name })
    if (reply && advice.value)
      advice.value = reply.code === 1 ? { text: reply.data, state: 'come' } : { text: reply.msg ?? '', state: 'failed' }
  }

  /** The user's choice of it; empty while there is none. */
  const adopted = computed(() => isAdopted.value && advice.value?.state === 'come' ? advice.value.text : '')

  return { advice, isAdopted, waitingText, advise, adopted }
}
