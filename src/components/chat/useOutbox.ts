import type { Unsent, unsentIn } from './unsent'
import { computed, onScopeDispose, ref, watch } from 'vue'
import { useWantedFiles } from '@/composables/useUploads'
import { isLost, uploads } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

type New = Omit<Unsent, 'key'>

/** What was said and hasn't arrived: it waits here, over restarts too, and goes out one by one, in order. */
export function useOutbox(deliver: (message: Unsent) => void) {
  const waiting = ref<Unsent[]>([])
  /** Their files go up meanwhile, and again by themselves when the line breaks. */
  const files = computed(() => waiting.value.flatMap(({ value, file }) => value === undefined && file ? [file] : []))
  useWantedFiles(() => files.value)

  let keep: (messages: Unsent[]) => unknown = () => {}
  let isOpen = false
  let onItsWay: string | undefined

  onScopeDispose(() => {
    pause()
    keep = () => {}
  })

  /** What was said after a picture waits for it, unless that one won't go up. */
  const first = computed(() => waiting.value.find(message => !isStuck(message)))

  function next() {
    const message = first.value
    if (!isOpen || onItsWay || message?.value === undefined)
      return
    onItsWay = message.key
    deliver(message)
  }
  watch(first, next)

  watch(() => files.value.filter(uploads.hasArrived), (arrived) => {
    if (!arrived.length)
      return
    for (const message of waiting.value) {
      // One that the phone has cleared away is gone for good.
      if (message.value === undefined && message.file && arrived.includes(message.file))
        message.value = uploads.filled(message.file) || undefined
    }
    keep(waiting.value)
    next()
  })

  /** Its file won't go up by itself. */
  function isStuck({ value, file = '' }: Unsent): boolean {
    const failure = uploads.of(file)?.failure
    return value === undefined && (!uploads.filled(file) || (!!failure && !isLost(failure)))
  }

  /** The server can be reached. */
  function resume() {
    isOpen = true
    uploads.retry(files.value)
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

  return { waiting, isStuck, open, add, remove, resume, pause }
}
