import { ref, shallowRef, watch } from 'vue'
import { lineReturns } from '../files/line'

/** Tells whether a film can be seen: `heed` are the events of its player. What a lost line has stopped comes when that is back. */
export function useFilm() {
  const isBroken = ref(false)
  const player = shallowRef<HTMLVideoElement>()

  function judge({ target, type }: Event) {
    player.value = target as HTMLVideoElement
    // Of a film whose pictures they can't read, browsers play the sound alone.
    isBroken.value = type === 'error' || !player.value.videoWidth
  }
  watch(lineReturns, () => isBroken.value && player.value?.load())

  return { isBroken, heed: { error: judge, loadedmetadata: judge } }
}
