// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { letKeysTouch } from './keys'

it('a wheel is one stop for Tab, at its chosen item, and turns by the arrows', () => {
  letKeysTouch()
  document.body.innerHTML = `<ul>${[1, 2, 3].map(day => `<li class="van-picker-column__item ${day === 2 ? 'van-picker-column__item--selected' : ''}" tabindex="0">${day}</li>`).join('')}</ul>`
  const items = [...document.querySelectorAll('li')]
  const clicked: string[] = []
  document.querySelector('ul')!.addEventListener('click', event => clicked.push((event.target as Element).textContent))
  const press = (key: string) => (document.activeElement ?? document.body).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  press('Tab')
  items[0]!.focus()
  expect(document.activeElement).toBe(items[1])
  expect(items.map(item => item.tabIndex)).toEqual([-1, 0, -1])
  press('ArrowDown')
  press('ArrowDown')
  press('ArrowUp')
  expect(clicked).toEqual(['3', '2'])
})
