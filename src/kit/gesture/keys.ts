import { topCover } from '../pages/covers'
import { turnFrom, wheelItem } from './wheels'

/** What has the role of a button or link, and not the keys of one. */
const playedControl = ':is([role=button], [role=link], [role=checkbox])[tabindex="0"]:not(button, a, input)'

/** The key itself: one that only ends a word which is being composed, or takes it back, has the code 229, in every browser. */
const pressed = (name: string) => ({ key, keyCode }: KeyboardEvent) => key === name && keyCode !== 229
export const isEnter = pressed('Enter')
export const isEscape = pressed('Escape')

/** Of a wheel, Tab reaches one item alone. */
function reach(item: HTMLElement) {
  for (const other of item.parentElement!.querySelectorAll<HTMLElement>(wheelItem))
    other.tabIndex = other === item ? 0 : -1
  if (document.activeElement !== item)
    item.focus({ preventScroll: true })
}

/** What a keyboard needs: a ring around what it has reached, which no finger wants to see, and wheels that the arrows turn, and cards whose title opens them. */
export function letKeysTouch() {
  const { classList } = document.documentElement
  const itemOf = (target: EventTarget | null) => target instanceof Element ? target.closest<HTMLElement>(wheelItem) : null
  let turning = false

  window.addEventListener('pointerdown', () => classList.remove('by-keyboard'), true)
  window.addEventListener('keydown', (event) => {
    if (event.key === 'Tab')
      classList.add('by-keyboard')
    // What had the focus in a sheet may be gone, and the sheet no longer hears the key itself. The viewer of pictures never does.
    if (event.key === 'Escape' && event.target instanceof Element && (event.target === document.body || event.target.closest('[class*=van-image-preview]')))
      topCover()?.()
    if ((event.key === 'Enter' || event.key === ' ') && event.target instanceof HTMLElement && event.target.matches(playedControl)) {
      event.preventDefault()
      return event.target.click()
    }
    const item = itemOf(event.target)
    if (!item || !['ArrowUp', 'ArrowDown'].includes(event.key))
      return
    event.preventDefault()
    turning = true
    const next = turnFrom(item, event.key === 'ArrowDown')
    if (next)
      reach(next)
    turning = false
  }, true)
  window.addEventListener('focusin', ({ target }) => {
    const chosen = itemOf(target)?.parentElement?.querySelector<HTMLElement>(`${wheelItem}--selected`)
    if (chosen && !turning && classList.contains('by-keyboard'))
      reach(chosen)
  })
}
