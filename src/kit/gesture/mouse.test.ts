// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { letMouseTouch } from './mouse'

it('a mouse drags the row under it, and opens nothing by it', () => {
  // Called once for the whole file: its listeners on window serve the tests below as well.
  letMouseTouch()
  document.body.innerHTML = '<div style="overflow-x: auto"><button>泉州</button></div>'
  const [row, button] = [document.querySelector('div')!, document.querySelector('button')!]
  // happy-dom lays nothing out, so the widths are given by hand: 900 in 300 makes it a row that
  // scrolls.
  Object.defineProperties(row, { scrollWidth: { value: 900 }, clientWidth: { value: 300 } })
  let left = 0
  Object.defineProperty(row, 'scrollLeft', { get: () => left, set: (to: number) => { left = to } })
  const open = vi.fn()
  button.addEventListener('click', open)
  // The first move stays at the starting point and so drags nothing. The click at the end is sent
  // by hand, as a browser would after pointerup.
  const drag = (...way: number[]) => {
    const tell = (type: string, clientX: number) => button.dispatchEvent(new PointerEvent(type, { clientX, pointerType: 'mouse', pointerId: 1, bubbles: true }))
    tell('pointerdown', way[0]!)
    way.forEach(x => tell('pointermove', x))
    tell('pointerup', way.at(-1)!)
    button.dispatchEvent(new MouseEvent('click', { clientX: way.at(-1), detail: 1, bubbles: true }))
  }
  // A way of 3 px is within the slop of 8, so the click counts.
  drag(300, 297)
  expect(open).toHaveBeenCalledOnce()
  // The row follows the whole way from the start, 300 - 100 = 200, and the click that comes after
  // is dropped.
  drag(300, 200, 100)
  expect(left).toBe(200)
  expect(open).toHaveBeenCalledOnce()
})

it('a wheel moves the row under it, and the page once the row has ended', () => {
  document.body.innerHTML = '<div style="overflow-y: auto"><div style="overflow-x: auto"><button>泉州</button></div></div>'
  const row = document.querySelectorAll('div')[1]!
  Object.defineProperties(row, { scrollWidth: { value: 900 }, clientWidth: { value: 300 } })
  let left = 0
  // Stops at 900 - 300 = 600, as a browser would. Three turns of 400 lead to 400, then 600, then
  // nowhere, and only the last is left to the page.
  Object.defineProperty(row, 'scrollLeft', { get: () => left, set: (to: number) => { left = Math.min(to, 600) } })
  const turn = () => {
    const event = new WheelEvent('wheel', { deltaY: 400, bubbles: true, cancelable: true })
    row.firstElementChild!.dispatchEvent(event)
    return event.defaultPrevented
  }
  expect([turn(), turn(), turn()]).toEqual([true, true, false])
})

it('over a picker it turns the column, one item after the other', () => {
  document.body.innerHTML = '<div class="van-picker-column"><ul><li>9</li><li class="van-picker-column__item--selected">10</li><li>11</li></ul></div>'
  // What was dragged before clicks nothing for a moment.
  window.dispatchEvent(new PointerEvent('pointerdown'))
  const clicked: string[] = []
  document.querySelector('ul')!.addEventListener('click', event => clicked.push((event.target as Element).textContent))
  // An item takes 40: 100 turns at once and leaves no rest, then 15 three times makes 45 and turns
  // again, and -100 turns back. Nothing moves the selected class here, so each turn starts from 10
  // and 11 is clicked twice.
  for (const deltaY of [100, 15, 15, 15, -100])
    document.querySelector('li')!.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true }))
  expect(clicked).toEqual(['11', '11', '9'])
})
