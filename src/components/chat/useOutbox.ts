import type { Unsent, unsentIn } from './unsent'
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useWantedFiles } from '@/composables/useUploads'
import { isLost, uploads } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'

type New = Omit<Unsent, 'key'>

/** What was said and hasn't arrived: it waits on the phone, for all pages of its conversation, and goes out one by one, in order. */
export function useOutbox(deliver: (message: Unsent) => void) {
  const store = shallowRef<ReturnType<typeof unsentIn>>()
  /** Said before its writer was known. */
  const early = ref<Unsent[]>([])
  const waiting = computed(() => store.value?.messages() ?? early.value)
  /** Their files go up meanwhile, and again by themselves when the line breaks. */
  const files = computed(() => waiting.value.flatMap(({ value, file }) => value === undefined && file ? [file] : []))
  useWantedFiles(() => files.value)

  let isOpen = false
  let onItsWay: string | undefined

  onScopeDispose(pause)

  function change(edit: (messages: Unsent[]) => Unsent[]) {
    if (store.value)
      store.value.changeMessages(edit)
    else
      early.value = edit(early.value)
  }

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

  // One that the phone has cleared away is gone for good.
  watch(() => files.value.filter(file => uploads.hasArrived(file) && uploads.filled(file)), (arrived) => {
    if (!arrived.length)
      return
    change(messages => messages.map(message => message.value === undefined && message.file && arrived.includes(message.file) ? { ...message, value: uploads.filled(message.file) } : message))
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
    change(messages => [...messages, { ...message, key: newKey() }])
    next()
  }

  /** It has arrived, was refused, or isn't wanted any more. Answers what it was. */
  function remove(key: string): Unsent | undefined {
    const message = waiting.value.find(message => message.key === key)
    if (message)
      change(messages => messages.filter(other => other.key !== key))
    if (onItsWay === key) {
      onItsWay = undefined
      next()
    }
    return message
  }

  /** Goes on with what this phone still holds. */
  function open(kept: ReturnType<typeof unsentIn>) {
    store.value = kept
    change(messages => [...messages, ...early.value])
    early.value = []
  }

  return { waiting, isStuck, open, add, remove, resume, pause }
}
