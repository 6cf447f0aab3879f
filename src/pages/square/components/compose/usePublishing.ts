import type { PostDraft } from '@contract/records/post'
import type { Ref } from 'vue'
import type { useUploads } from './useUploads'
import { watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { loading, toast, usePage } from '@/kit'
import { api } from '@/utils/core/fun'

function missing({ type, images, video, title }: PostDraft): string | undefined {
  if (type === 'image' && !images.length)
    return '请至少上传一张图片'
  if (type === 'video' && !video)
    return '请上传视频'
  return title.trim() ? undefined : '请输入标题'
}

/** Sends a post once its files have arrived; `done` hears its id and the server's word. */
export function usePublishing(post: Ref<PostDraft>, { retry }: ReturnType<typeof useUploads>, key: () => string | undefined, done: (id: number, msg: string) => unknown) {
  const { visible } = usePage()

  const [publish, publishing] = useBusy(async () => {
    const arrived = await retry()
    if (!arrived)
      return arrived === false ? toast('有文件未能上传，请检查网络后重试') : undefined
    // A file that was lost is left out.
    const word = missing(post.value)
    if (word)
      return toast(word)
    // The writer may be looking for a place meanwhile.
    if (!visible.value)
      await new Promise<unknown>(resolve => watch(visible, resolve, { once: true }))
    const close = loading('发布中...')
    const reply = await api.loginPost('square/Publish', 'addData', { model: { ...post.value }, key: key() }, true)
    close()
    if (reply.code === 1)
      await done(reply.data, reply.msg)
  })

  function send() {
    const word = missing(post.value) ?? (publishing.value ? '发送中,请稍等' : undefined)
    return word ? toast(word) : publish()
  }

  return { send, publishing }
}
