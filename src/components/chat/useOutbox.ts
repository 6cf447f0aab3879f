import type { Unsent, unsentIn } from './unsent'
import { onScopeDispose, reactive, ref } from 'vue'
import { cos } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

type New = Omit<Unsent, 'key'>

/** How much of each file has gone up, in percent. */
const progress = reactive<Record<string, number>>({})
/** Where files lie that went up, or will: an upload outlives the page that has begun it. */
const uploads = new Map<string, Promise<string>>()

async function upload({ key, file }: Unsent): Promise<string> {
  progress[key] = 0
  let address = ''
  const stored = ({ content }: { content: string }) => {
    address = content
  }
  await cos.upLoadApi(file!, stored, () => {}, (percent) => {
    progress[key] = percent
  })
  delete progress[key]
  if (!address)
    uploads.delete(key)
  return address
}

/** What was said and hasn't arrived: it waits here, over restarts too, and goes out one by one, in order. */
export function useOutbox(deliver: (message: Unsent) => void) {
  const waiting = ref<Unsent[]>([])
  /** Files that didn't go up. They are tried again with the next connection. */
  const failed = reactive(new Set<string>())

  let keep: (messages: Unsent[]) => unknown = () => {}
  let isOpen = false
  let onItsWay: string | undefined

  onScopeDispose(() => {
    pause()
    keep = () => {}
  })

  function next() {
    const message = isOpen && !onItsWay && waiting.value.find(({ value }) => value !== undefined)
    if (!message)
      return
    onItsWay = message.key
    deliver(message)
  }

  async function uploadFile(unsent: Unsent) {
    const { key } = unsent
    failed.delete(key)
    if (!uploads.has(key))
      uploads.set(key, upload(unsent))
    const address = await uploads.get(key)
    const message = waiting.value.find(message => message.key === key)
    if (!message)
      return
    if (address)
      message.value = address
    else
      failed.add(key)
    keep(waiting.value)
    next()
  }

  const uploadFiles = () => waiting.value.filter(({ value }) => value === undefined).forEach(uploadFile)

  /** The server can be reached. */
  function resume() {
    isOpen = true
    uploadFiles()
    next()
  }

  function pause() {
    isOpen = false
    onItsWay = undefined
  }

  function add(message: New) {
    const added = { ...message, key: newKey() }
    waiting.value.push(added)
    keep(waiting.value)
    if (!isOpen)
      return
    if (added.value === undefined)
      void uploadFile(added)
    next()
  }

  /** It has arrived, was refused, or isn't wanted any more. Answers what it was. */
  function remove(key: string): Unsent | undefined {
    const message = waiting.value.find(message => message.key === key)
    if (!message)
      return undefined
    waiting.value = waiting.value.filter(other => other !== message)
    keep(waiting.value)
    if (onItsWay === key) {
      onItsWay = undefined
      next()
    }
    return message
  }

  /** Goes on with what this phone still holds. */
  function open(store: ReturnType<typeof unsentIn>) {
    keep = store.keepMessages
    const kept = store.messages()
    waiting.value = [...kept, ...waiting.value.filter(({ key }) => !kept.some(message => message.key === key))]
    keep(waiting.value)
  }

  return { waiting, progress, failed, open, add, remove, resume, pause }
}
