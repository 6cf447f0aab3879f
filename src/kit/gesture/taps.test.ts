// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { attachGesture } from './attach'
import { guardTaps, isSecondTap } from './taps'

const hit = vi.fn<(name: string) => void>()
/**
 * The tests' own clock for the timeStamp of clicks, which is what guardTaps compares.
 */
let now = 0

beforeAll(guardTaps)
beforeEach(() => {
  // Ten seconds on, the last tap of the test before is too old to make a double tap with the first
  // one here.
  now += 10_000
  hit.mockClear()
  document.body.innerHTML = '<button id="a">删除</button><button id="b">删除</button><i id="c"></i><input id="text"><input id="box" type="checkbox">'
  document.querySelectorAll('body > *').forEach(element => element.addEventListener('click', () => hit(element.id)))
})

/**
 * By default a click comes 100 ms after the last and at the same place, well within 350 ms and 24
 * px. A detail of 0 stands for the keyboard.
 */
function click(id: string, { after = 100, x = 50, detail = 1 } = {}) {
  now += after
  const event = new MouseEvent('click', { clientX: x, clientY: 50, detail, bubbles: true })
  // timeStamp can't be passed to the constructor, so it is laid over the event itself.
  Object.defineProperty(event, 'timeStamp', { value: now })
  document.getElementById(id)!.dispatchEvent(event)
}

// The first tap always hits a, so a lone 'a' means that the second was dropped. At x 90 it is 40
// px away, beyond the reach of 24, and after 400 ms it is too late for a double tap.
it.each<[string, () => void, string]>([
  ['counts twice on the same button', () => click('a'), 'aa'],
  ['is dropped on what has come in its place', () => click('b'), 'a'],
  ['is dropped on the same button with another meaning', () => {
    document.getElementById('a')!.textContent = '全部删除'
    click('a')
  }, 'a'],
  ['counts where only a figure has changed', () => {
    document.getElementById('a')!.textContent = '删除3'
    click('a')
  }, 'aa'],
  ['counts elsewhere', () => click('b', { x: 90 }), 'ab'],
  ['counts later', () => click('b', { after: 400 }), 'ab'],
  ['counts after something was typed', () => {
    document.getElementById('text')!.dispatchEvent(new Event('input', { bubbles: true }))
    click('b')
  }, 'ab'],
  ['is dropped after a box was ticked', () => {
    document.getElementById('box')!.dispatchEvent(new Event('input', { bubbles: true }))
    click('b')
  }, 'a'],
  ['counts in a list whose rows are to move up', () => {
    document.getElementById('b')!.dataset.quickTaps = ''
    click('b')
  }, 'ab'],
  ['counts by keyboard', () => click('b', { detail: 0 }), 'ab'],
])('a second tap %s', (_, second, expected) => {
  // The figure is left out of the comparison, so 删除2 and 删除3 mean the same, while 全部删除 doesn't.
  document.getElementById('a')!.textContent = '删除2'
  click('a')
  second()
  expect(hit.mock.calls.join('')).toBe(expected)
})

it('two clicks of one moment are one tap: a label clicks its field', async () => {
  // The mark of a second tap is taken back by a timer, which may still be pending from the test
  // before.
  await vi.waitFor(() => expect(isSecondTap()).toBe(false))
  const seen: boolean[] = []
  document.getElementById('a')!.addEventListener('click', () => seen.push(isSecondTap()))
  // The second click has the same timeStamp as the first and so belongs to it; the third, 100 ms
  // later, is a second tap.
  for (const after of [100, 0, 100])
    click('a', { after })
  expect(seen).toEqual([false, false, true])
})

it('a finger that pressed long taps nothing that has risen under it', () => {
  vi.useFakeTimers()
  const detach = attachGesture(document.getElementById('c')!, { onLongPress: () => hit('long ') })
  const point = (type: string, id: string) =>
    document.getElementById(id)!.dispatchEvent(new PointerEvent(type, { pointerId: 1, isPrimary: true, button: 0, bubbles: true }))
  point('pointerdown', 'c')
  vi.advanceTimersByTime(400)
  // The finger leaves over another element than it pressed. From here on clicks are dropped,
  // wherever they land.
  point('pointerup', 'b')
  click('b')
  // A new press ends the dropping at once, before its 300 ms are over.
  point('pointerdown', 'a')
  // 150 px away from the click on b, which guardTaps has remembered although it was dropped, so
  // this isn't taken for a double tap.
  click('a', { x: 200 })
  expect(hit.mock.calls.join('')).toBe('long a')
  detach()
  vi.useRealTimers()
})
