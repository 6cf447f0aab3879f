import { computed, ref } from 'vue'
import { position, toast } from '@/kit'
import { map } from '@/utils/core/fun'

/** The city where the reader is. His phone is asked when he wants to see what is near, and not before. */
export function useHere(byNetwork: () => string) {
  const found = ref('')
  const looking = ref(false)
  const city = computed(() => found.value || byNetwork())

  async function look() {
    if (city.value || looking.value)
      return
    looking.value = true
    const here = await position()
    const { data } = here.ok ? await map.gpsDecode(here.value.latitude, here.value.longitude) : {}
    found.value = data?.city ?? ''
    looking.value = false
    if (!found.value)
      toast('没有找到您所在的城市，先看看全国的')
  }

  return { city, looking, look }
}
