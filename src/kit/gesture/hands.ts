import { letKeysTouch } from './keys'
import { letMouseTouch } from './mouse'
import { tellWhatIsCut } from './pasting'
import { guardTaps } from './taps'

/** Fingers, mouse and keyboard reach the same things. */
export function welcomeHands() {
  guardTaps()
  letMouseTouch()
  letKeysTouch()
  tellWhatIsCut()
}
