/** Some widgets hear fingers only: on a computer the mouse plays one. */
export function letMouseTouch() {
  if (!('ontouchstart' in window))
    void import('@vant/touch-emulator')
}
