import type { Reply } from '@contract/call'
import type { PlanCardRecord } from '@contract/records/plan'
import { computed, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { confirm, loading, toast, useBackToClose } from '@/kit'
import { deletion, filing } from './planActions'

const deeds = {
  删除: deletion,
  归档: { ...filing(1), question: { content: '是否归档计划？', confirmText: '归档' } },
}

/** Several plans of a list are marked and dealt with at once. */
export function useBatch(plans: () => readonly PlanCardRecord[], changed: () => void) {
  const batchMode = ref(false)
  const marks = ref(new Set<number>())
  /** Nothing happens to a plan that doesn't show its mark: those that left the list don't count. */
  const batchList = computed(() => plans().flatMap(({ id }) => marks.value.has(id) ? id : []))

  function toggle({ id }: PlanCardRecord) {
    if (!marks.value.delete(id))
      marks.value.add(id)
  }

  function leave() {
    batchMode.value = false
    marks.value.clear()
  }
  useBackToClose(() => batchMode.value, leave)

  const [run] = useBusy(async (deed: keyof typeof deeds) => {
    const { question, send } = deeds[deed]
    if (!await confirm(question))
      return
    const done = loading()
    const answers = await Promise.all(batchList.value.map(async (id): Promise<[number, Reply<unknown>]> => [id, await send(id)]))
    done()
    const refused = answers.filter(([, { code }]) => code !== 1).map(([id]) => id)
    toast(refused.length ? `${refused.length}个计划${deed}失败` : `${deed}成功`)
    changed()
    if (!refused.length)
      return leave()
    // What was refused can be tried again.
    marks.value = new Set(refused)
  })

  return { batchMode, batchList, toggle, leave, run }
}
