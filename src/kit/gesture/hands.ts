import { letKeysTouch } from './keys'
import { tellWhatIsCut } from './pasting'
import { guardTaps } from './taps'

/** Fingers, mouse and keyboard reach the same things. */
export function welcomeHands() {
  guardTaps()
  // Phones have no mouse, and their first page needn't wait for what plays one.
  if (matchMedia('(any-pointer: fine)').matches)
    void import('./mouse').then(({ letMouseTouch }) => letMouseTouch())
  letKeysTouch()
  tellWhatIsCut()
}
