import type { Editor } from './editor'
import { shallowRef, watch } from 'vue'
import { useLater } from '@/composables/useLater'
import { useWantedFiles } from '@/composables/useUploads'
import { uploads } from '@/utils/core/fun'

/** Who changes one item after the other isn't held up by a look through the whole plan. */
const PAUSE = 500

const withFiles = ({ head, days }: Editor) => [head.value.image, days.value]

/** What has gone up is named by its address from then on. */
function settle({ head, edit, changeHead }: Editor) {
  edit(uploads.filled)
  const image = uploads.filled(head.value.image)
  if (image !== head.value.image)
    changeHead({ image })
}

/** Picked pictures and films go up while the plan is edited, also those of other days and of pages that have closed. */
export function usePlanFiles(editor: Editor) {
  const picked = shallowRef<string[]>([])
  const look = useLater(() => { picked.value = uploads.within(withFiles(editor)) }, PAUSE, { covered: true })
  watch([editor.head, editor.days], () => look())
  useWantedFiles(() => picked.value)
  watch(() => picked.value.filter(uploads.hasArrived).length, arrived => arrived && settle(editor))
}

/** A save waits for them; answers why they didn't go up. */
export async function sendPlanFiles(editor: Editor) {
  const { failure } = await uploads.sent(withFiles(editor))
  settle(editor)
  return failure
}
