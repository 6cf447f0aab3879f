import type { Ref } from 'vue'
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { files, isLocal, lineReturns, seenPictures } from '@/kit'
import { cos } from '@/utils/core/fun'
import { useLater } from './useLater'

const pause = 8000

interface WithFiles { images: string[], video?: string, video_image?: string }

/**
 * The files of a post, which stand in it from the moment they are picked: sent one after the other while it is written,
 * and again when the line is back, also after a reload. Then their addresses take their place.
 */
export function useUploads(post: Ref<WithFiles>) {
  const waiting = computed(() => [...post.value.images, post.value.video, post.value.video_image].filter((path): path is string => !!path && isLocal(path)))
  const failed = reactive(new Set<string>())
  /** What is on its way now, and how much of it has gone, in per cent. */
  const sending = reactive({ path: '', progress: 0 })
  let ending: AbortController | undefined
  let running: Promise<void> | undefined
  /** The store doesn't want a file: waiting doesn't help. */
  const refused = ref(false)
  const closed = ref(false)

  const tryLater = useLater(() => retry(), pause, { covered: true })
  const next = () => closed.value ? undefined : waiting.value.find(path => !failed.has(path))

  /** An empty address takes the file out. */
  function put(path: string, url: string) {
    const { images, video, video_image } = post.value
    seenPictures.set(url, files.url(path))
    if (images.includes(path))
      post.value.images = images.map(image => image === path ? url : image).filter(Boolean)
    if (video === path)
      post.value.video = url
    if (video_image === path)
      post.value.video_image = url
  }

  async function sendOne(path: string) {
    // The phone may have cleared it away.
    if (await files.isGone(path))
      return put(path, '')
    Object.assign(sending, { path, progress: 0 })
    ending = new AbortController()
    const attempt = await cos.attempt(path, (progress) => { sending.progress = progress }, ending.signal)
    sending.path = ''
    if (attempt.url !== undefined)
      return put(path, attempt.url)
    if (closed.value || !waiting.value.includes(path))
      return
    failed.add(path)
    refused.value ||= attempt.refused
    tryLater()
  }

  async function sendAll() {
    for (let path = next(); path; path = next())
      await sendOne(path)
  }

  function send() {
    running ??= sendAll().finally(() => { running = undefined })
  }

  function retry() {
    failed.clear()
    refused.value = false
    send()
  }

  /** Waits until all have arrived, however often the line breaks; false when one is refused, nothing once the page has closed. */
  async function arrive(): Promise<boolean | undefined> {
    retry()
    const isOver = () => closed.value || refused.value || !waiting.value.length
    if (!isOver())
      await new Promise<unknown>(resolve => watch(isOver, resolve, { once: true }))
    return closed.value ? undefined : !waiting.value.length
  }

  watch(waiting, (paths) => {
    // Nobody waits for what was taken out.
    if (sending.path && !paths.includes(sending.path))
      ending?.abort()
    if (paths.length)
      send()
  }, { immediate: true })
  watch(lineReturns, () => failed.size && retry())
  onScopeDispose(() => {
    closed.value = true
    ending?.abort()
  })

  return { failed, sending, retry, arrive }
}
