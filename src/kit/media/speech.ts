/*
 * Wraps the browser's speech recognition so that one `start` and one `stop` give one outcome.
 * `start` creates the machine and the promise `heard`, which its end event settles; `stop` only
 * asks the machine to finish and hands out that promise. Without a `start` before it, `stop`
 * answers cancelled.
 */
import type { Outcome } from '../outcome'
import { getCurrentScope, onScopeDispose, ref } from 'vue'
import { outcome } from '../outcome'

/** The part of the browser's own speech recognition that is used here; its types don't know it yet. */
interface Recognition {
  lang: string
  continuous: boolean
  interimResults: boolean
  onresult: ((event: { results: ArrayLike<Iterable<{ transcript: string }>> }) => void) | null
  onerror: ((event: { error: string }) => void) | null
  onend: (() => void) | null
  start: () => void
  stop: () => void
  abort: () => void
}

function recognition(): Recognition | undefined {
  const { SpeechRecognition, webkitSpeechRecognition } = window as { SpeechRecognition?: new () => Recognition, webkitSpeechRecognition?: new () => Recognition }
  const Known = SpeechRecognition ?? webkitSpeechRecognition
  return Known && new Known()
}

const refusals = ['not-allowed', 'service-not-allowed', 'audio-capture']

/** Writes down what the user says between `start` and `stop`; `stop` answers the text, or why there is none. */
export function speech() {
  const listening = ref(false)
  let machine: Recognition | undefined
  let heard: Promise<Outcome<string>> = Promise.resolve(outcome.cancelled())

  function start() {
    // The machine stands until its end event, and until then another start does nothing.
    if (machine)
      return
    const mine = machine = recognition()
    if (!mine) {
      heard = Promise.resolve(outcome.failed('unsupported'))
      return
    }
    Object.assign(mine, { lang: 'zh-CN', continuous: true, interimResults: false })
    heard = new Promise((resolve) => {
      let text = ''
      let trouble: Outcome<string> | undefined
      // Each event carries the whole list of results so far, so the text is built anew; appending
      // would repeat earlier sentences. Of each result the first alternative counts.
      mine.onresult = ({ results }) => { text = Array.from(results, ([best]) => best!.transcript).join('') }
      mine.onerror = ({ error }) => { trouble = refusals.includes(error) ? outcome.refused(error) : outcome.failed(error) }
      mine.onend = () => {
        listening.value = false
        machine = undefined
        // Words win over trouble: if the line fails after a sentence was heard, that sentence is
        // still the answer.
        resolve(text ? outcome.done(text) : trouble ?? outcome.failed('no-speech'))
      }
    })
    try {
      mine.start()
      listening.value = true
    }
    catch (reason) {
      machine = undefined
      heard = Promise.resolve(outcome.thrown(reason))
    }
  }

  function stop(): Promise<Outcome<string>> {
    machine?.stop()
    return heard
  }

  function cancel() {
    machine?.abort()
    // Replaced here because the aborted machine's own promise would settle with whatever it had
    // heard.
    heard = Promise.resolve(outcome.cancelled())
  }

  if (getCurrentScope())
    onScopeDispose(cancel)

  return { listening, start, stop, cancel }
}
