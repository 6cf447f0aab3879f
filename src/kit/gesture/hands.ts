import { letKeysTouch } from './keys'
import { letMouseTouch } from './mouse'
import { guardTaps } from './taps'

/** Fingers, mouse and keyboard reach the same things. */
export function welcomeHands() {
  guardTaps()
  letMouseTouch()
  letKeysTouch()
}
