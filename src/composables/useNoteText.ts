import type { Ref } from 'vue'
import { loading } from '@/kit'
import { api } from '@/utils/core/fun'
import { useBusy } from './useBusy'

/** A field that is typed in and also filled by speech, photos and what was copied: all of it comes on a new line at its end. */
export function useNoteText(text: Ref<string>) {
  function add(more: string) {
    text.value = text.value.trim() ? `${text.value.trimEnd()}\n${more}` : more
  }

  /** Answers whether there was a text to read. */
  const [addPicture] = useBusy(async (url: string | undefined) => {
    if (!url)
      return false
    const done = loading('识别中...')
    const reply = await api.loginPost('ai/Journey', 'getImgText', { url }, true)
    done()
    if (reply.code === 1)
      add((JSON.parse(reply.data) as string[]).join('\n'))
    return reply.code === 1
  })

  return { add, addPicture }
}
