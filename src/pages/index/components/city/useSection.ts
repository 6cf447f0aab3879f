import type { Reply } from '@contract/call'
import type { Ref } from 'vue'
import { ref, watch } from 'vue'
import { lineReturns } from '@/kit'
import { isLost } from '@/utils/core/fun'

/** One part of a page that stays away while it has nothing to show; it asks again when the line is back. */
export function useSection<Row>(load: () => Promise<Reply<Row[]>>) {
  const rows = ref([]) as Ref<Row[]>
  let lost = false

  async function ask() {
    const reply = await load()
    lost = isLost(reply)
    if (reply.code === 1)
      rows.value = reply.data
  }
  void ask()
  watch(lineReturns, () => lost && ask())
  return rows
}
