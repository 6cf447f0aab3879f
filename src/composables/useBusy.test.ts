// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { guardTaps } from '@/kit/gesture/taps'
import { useBusy } from './useBusy'

// Clicks one button at 0, 200 and 900 ms of event time and counts the sends: 1, still 1, then 2.
it('a double tap sends once, however quick the answer; a later tap sends again', async () => {
  guardTaps()
  const send = vi.fn(async () => {})
  const [run] = useBusy(send)
  document.body.innerHTML = '<button>赞</button>'
  const button = document.querySelector('button')!
  button.addEventListener('click', () => run())
  for (const [time, sent] of [[0, 1], [200, 1], [900, 2]] as const) {
    const event = new MouseEvent('click', { detail: 1, bubbles: true })
    Object.defineProperty(event, 'timeStamp', { value: time })
    button.dispatchEvent(event)
    // Lets the run end, so `busy` is false again and only the double-tap check can stop the click
    // at 200.
    await new Promise(resolve => setTimeout(resolve))
    expect(send).toHaveBeenCalledTimes(sent)
  }
})
