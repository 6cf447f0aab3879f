import type { PostDraft } from '@contract/records/post'
import type { Ref } from 'vue'
import { computed, onScopeDispose, reactive, watch } from 'vue'
import { useLater } from '@/composables/useLater'
import { files, isLocal, lineReturns } from '@/kit'
import { cos } from '@/utils/core/fun'

const pause = 8000

/**
 * The files of a post, which stand in it from the moment they are picked: sent one after the other while it is written,
 * and again when the line is back, also after a reload. Then their addresses take their place.
 */
export function useUploads(post: Ref<PostDraft>) {
  const waiting = computed(() => [...post.value.images, post.value.video, post.value.video_image].filter(isLocal))
  const failed = reactive(new Set<string>())
  /** What is on its way now, and how much of it has gone, in per cent. */
  const sending = reactive({ path: '', progress: 0 })
  let ending: AbortController | undefined
  let running: Promise<void> | undefined
  let closed = false

  const tryLater = useLater(() => retry(), pause, { covered: true })
  const next = () => closed ? undefined : waiting.value.find(path => !failed.has(path))

  /** An empty address takes the file out. */
  function put(path: string, url: string) {
    const { images, video, video_image } = post.value
    if (images.includes(path))
      post.value.images = images.map(image => image === path ? url : image).filter(Boolean)
    if (video === path)
      post.value.video = url
    if (video_image === path)
      post.value.video_image = url
  }

  async function sendOne(path: string) {
    // The phone may have cleared it away.
    if (!await files.read(path))
      return put(path, '')
    Object.assign(sending, { path, progress: 0 })
    ending = new AbortController()
    const { url } = await cos.attempt(path, (progress) => { sending.progress = progress }, ending.signal)
    sending.path = ''
    if (url !== undefined)
      return put(path, url)
    if (closed || !waiting.value.includes(path))
      return
    failed.add(path)
    tryLater()
  }

  async function sendAll() {
    for (let path = next(); path; path = next())
      await sendOne(path)
  }

  /** Answers whether all have arrived; nothing once the page has closed. */
  async function send(): Promise<boolean | undefined> {
    running ??= sendAll().finally(() => { running = undefined })
    await running
    return closed ? undefined : waiting.value.length === 0
  }

  function retry() {
    failed.clear()
    return send()
  }

  watch(waiting, (paths) => {
    // Nobody waits for what was taken out.
    if (sending.path && !paths.includes(sending.path))
      ending?.abort()
    if (paths.length)
      void send()
  }, { immediate: true })
  watch(lineReturns, () => failed.size && retry())
  onScopeDispose(() => {
    closed = true
    ending?.abort()
  })

  return { waiting, failed, sending, retry }
}
