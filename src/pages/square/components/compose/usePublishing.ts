import type { Reply } from '@contract/call'
import type { PostDraft } from '@contract/records/post'
import type { Ref } from 'vue'
import type { useUploads } from '@/composables/useUploads'
import { computed, ref, watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { doubtLine, lineIsBack, loading, toast, usePage } from '@/kit'
import { isLost, tools, uploads } from '@/utils/core/fun'

function missing({ type, images, video, title }: PostDraft): string | undefined {
  if (type === 'image' && !images.length)
    return '请至少上传一张图片'
  if (type === 'video' && !video)
    return '请上传视频'
  return title.trim() ? undefined : '请输入标题'
}

/** Sends a post once its files have arrived, and goes on by itself after a lost line; `call` sends it, and `done` hears its id and the server's word. */
export function usePublishing(post: Ref<PostDraft>, { arrive, failures }: ReturnType<typeof useUploads>, call: () => Promise<Reply<number, 6>>, done: (id: number, msg: string) => unknown) {
  const { visible } = usePage()
  const lost = ref(false)

  const [publish, publishing] = useBusy(async () => {
    while (await sendOnce()) {
      // Each try masks the form: none is made before the server can be reached.
      doubtLine()
      await lineIsBack()
    }
    lost.value = false
  })

  /** Answers whether the line was lost on the way. The server knows by the key what it has already. */
  async function sendOnce(): Promise<boolean> {
    const arrived = await arrive()
    if (arrived === undefined)
      return false
    // A file that was lost is left out.
    const word = arrived ? missing(post.value) : '有文件未能上传，请重试或移除'
    if (word) {
      toast(word)
      return false
    }
    // The writer may be looking for a place meanwhile.
    if (!visible.value)
      await new Promise<unknown>(resolve => watch(visible, resolve, { once: true }))
    const close = loading('发布中...')
    const reply = await call()
    close()
    lost.value = isLost(reply)
    if (reply.code === 1)
      await done(reply.data, reply.msg)
    else if (!lost.value && reply.code !== 401 && reply.code !== 488)
      void tools.msgbox(reply.msg || '网络异常，请稍后再试')
    return lost.value
  }

  /** Sending has begun, and the line is gone. */
  const held = computed(() => publishing.value && (lost.value || failures.value.length > 0))

  function send() {
    const word = missing(post.value) ?? (publishing.value ? '发送中,请稍等' : undefined)
    if (held.value)
      uploads.retry(uploads.within(post.value))
    return word ? toast(word) : publish()
  }

  return { send, publishing, held }
}
