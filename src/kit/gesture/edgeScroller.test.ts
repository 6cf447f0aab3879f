// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { edgeScroller } from './edgeScroller'

it('scrolls to where the area ended before a row was lifted, though the row hangs out below', async () => {
  const area = document.createElement('div')
  area.style.overflowY = 'auto'
  document.body.append(area)
  const row = area.appendChild(document.createElement('p'))
  let length = 340
  // The area is 300 px high and 340 px long, so start keeps 40 as its end.
  Object.defineProperties(area, { clientHeight: { value: 300 }, scrollHeight: { get: () => length } })
  // Each scroll step makes the area 50 px longer, as the hanging row would; the end kept by start
  // doesn't grow with it.
  const scroller = edgeScroller(() => { length += 50 })
  scroller.start(row)
  scroller.near(300)
  await expect.poll(() => area.scrollTop).toBe(40)
  await new Promise(done => setTimeout(done, 100))
  expect(area.scrollTop).toBe(40)
  scroller.stop()
})
