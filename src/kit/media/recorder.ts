import type { Outcome } from '../outcome'
import type { PickedFile } from './pick'
import { getCurrentScope, onScopeDispose, ref } from 'vue'
import { files } from '../files'
import { extensionOf } from '../files/extension'
import { outcome } from '../outcome'

/**
 * Records the voice. `start` asks for the microphone, `stop` hands over the sound file, `cancel` drops it.
 * The component that made the recorder takes it along when it goes.
 */
export function recorder({ longest = 60_000 } = {}) {
  const recording = ref(false)
  let machine: MediaRecorder | undefined
  let sound: Promise<Blob> | undefined
  let startedAt = 0
  /** Rises with every start and end, so that a microphone granted too late is turned off again. */
  let turn = 0

  async function start(): Promise<Outcome<void>> {
    if (machine)
      return outcome.failed('already recording')
    const mine = ++turn
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      if (mine !== turn) {
        stream.getTracks().forEach(track => track.stop())
        return outcome.cancelled()
      }
      machine = new MediaRecorder(stream)
      sound = collect(machine)
      machine.start()
    }
    catch (reason) {
      machine = undefined
      return outcome.thrown(reason)
    }
    startedAt = Date.now()
    recording.value = true
    setTimeout(() => mine === turn && end(), longest)
    return outcome.done(undefined)
  }

  /** Turns the microphone off; what was said stays in `sound`. */
  function end() {
    if (machine?.state === 'recording')
      machine.stop()
    machine?.stream.getTracks().forEach(track => track.stop())
    recording.value = false
  }

  async function stop(): Promise<Outcome<PickedFile>> {
    turn++
    if (!machine || !sound)
      return outcome.cancelled()
    const duration = Math.min(Date.now() - startedAt, longest) / 1000
    end()
    const file = await sound
    machine = sound = undefined
    const path = await files.keep(file, extensionOf(file.type))
    return outcome.done({ path, size: file.size, duration })
  }

  function cancel() {
    turn++
    end()
    machine = sound = undefined
  }

  if (getCurrentScope())
    onScopeDispose(cancel)
  return { recording, start, stop, cancel }
}

function collect(machine: MediaRecorder): Promise<Blob> {
  const parts: Blob[] = []
  machine.addEventListener('dataavailable', ({ data }) => parts.push(data))
  return new Promise((resolve) => {
    machine.addEventListener('stop', () => resolve(new Blob(parts, { type: machine.mimeType })))
  })
}
