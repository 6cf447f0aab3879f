// @vitest-environment happy-dom
import { beforeAll, expect, it, vi } from 'vitest'
import { coverPages } from '../pages/covers'
import { letKeysTouch } from './keys'

// The listeners sit on window and stay there, so they are added once and outlast each change of
// the body.
beforeAll(letKeysTouch)

it('a wheel is one stop for Tab, at its chosen item, and turns by the arrows', () => {
  document.body.innerHTML = `<ul>${[1, 2, 3].map(day => `<li class="van-picker-column__item ${day === 2 ? 'van-picker-column__item--selected' : ''}" tabindex="0">${day}</li>`).join('')}</ul>`
  const items = [...document.querySelectorAll('li')]
  const clicked: string[] = []
  document.querySelector('ul')!.addEventListener('click', event => clicked.push((event.target as Element).textContent))
  // Sends the key to whatever has the focus now, so each arrow starts from the item that the last
  // one reached.
  const press = (key: string) => (document.activeElement ?? document.body).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  // Tab marks the page as used by keyboard; without that mark, focusing the first item would not
  // lead on to the chosen one.
  press('Tab')
  items[0]!.focus()
  expect(document.activeElement).toBe(items[1])
  expect(items.map(item => item.tabIndex)).toEqual([-1, 0, -1])
  press('ArrowDown')
  press('ArrowDown')
  press('ArrowUp')
  // Down goes from 2 to 3, the next Down finds nothing below, and Up returns to 2.
  expect(clicked).toEqual(['3', '2'])
})

it('what lies on top is closed by Escape, also when the button that had the focus is gone', () => {
  const close = vi.fn()
  const gone = coverPages(close)
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  gone()
  expect(close).toHaveBeenCalledOnce()
})
