import { fetchPart } from '../files/part'
import { letKeysTouch } from './keys'
import { tellWhatIsCut } from './pasting'
import { guardTaps } from './taps'

/** Fingers, mouse and keyboard reach the same things. */
export function welcomeHands() {
  guardTaps()
  // Phones have no mouse, and their first page needn't wait for what plays one.
  if (matchMedia('(any-pointer: fine)').matches)
    void fetchPart(() => import('./mouse')).then(mouse => mouse?.letMouseTouch())
  letKeysTouch()
  tellWhatIsCut()
}
