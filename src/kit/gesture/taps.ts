import { isMasked } from '../dialogs/state'

/** A click this soon after a long press or a drag belongs to it. */
const echoTime = 300
/** Two taps this close in time and place are one double tap. */
const doubleTapTime = 350
const doubleTapReach = 24

const controls = 'button, a, input, textarea, select, label, [role=button], [role=link], [role=checkbox], [role=radio], [role=switch], [role=tab], [role=option]'

function drop(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** A finger that pressed long or dragged clicks nothing where it leaves, not even what has appeared under it. */
export function dropClickOf(pointer: number) {
  function stop() {
    window.removeEventListener('click', drop, true)
    window.removeEventListener('pointerdown', stop, true)
  }
  function left(event: PointerEvent) {
    if (event.pointerId !== pointer)
      return
    window.removeEventListener('pointerup', left, true)
    window.removeEventListener('pointercancel', left, true)
    window.addEventListener('click', drop, true)
    window.addEventListener('pointerdown', stop, true)
    setTimeout(stop, echoTime)
  }
  window.addEventListener('pointerup', left, true)
  window.addEventListener('pointercancel', left, true)
}

/** What a tap means: a control, and what it says apart from its figures. */
function meaningOf(target: Element) {
  const hit = target.closest(controls)
  // A tapped label clicks its field as well.
  const control = (hit instanceof HTMLInputElement && hit.labels?.[0]) || hit
  return { element: control ?? target, words: control && `${control.getAttribute('aria-label')}${control.textContent}`.replace(/\d/g, '') }
}

const ticked = ['checkbox', 'radio']

let second = false
/** Whether the second tap of a double tap is being answered: it steps a number once more, and sends nothing again. */
export const isSecondTap = () => second

/**
 * The second tap of a double tap counts only for what the first one hit, never for what has just
 * appeared in its place: the next row of a list, a button of the next step. The keyboard passes,
 * and so does a list marked `data-quick-taps`, whose rows are meant to move up beneath the finger.
 */
export function guardTaps() {
  let last: ReturnType<typeof meaningOf> & { time: number, x: number, y: number } | undefined
  window.addEventListener('click', (event) => {
    if (!(event.target instanceof Element))
      return
    // A mask stops fingers by itself, but neither keys nor screen readers.
    if (event.isTrusted && isMasked() && !event.target.closest('#dialogs'))
      return drop(event)
    if (!event.detail)
      return
    const { timeStamp: time, clientX: x, clientY: y } = event
    const tapped = meaningOf(event.target)
    // A tapped label clicks its field in the same moment.
    const isSecond = last && time !== last.time && time - last.time < doubleTapTime && Math.hypot(x - last.x, y - last.y) < doubleTapReach && !event.target.closest('[data-quick-taps]')
    if (isSecond && !(last!.element.contains(tapped.element) && last!.words === tapped.words))
      return drop(event)
    if (isSecond) {
      second = true
      setTimeout(() => { second = false })
    }
    last = { ...tapped, time, x, y }
  }, true)
  // Whoever has typed since then taps anew.
  window.addEventListener('input', ({ target }) => {
    if (!(target instanceof HTMLInputElement && ticked.includes(target.type)))
      last = undefined
  }, true)
}
