// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { whenNear } from './whenNear'

/** The browser's watchers, each with what it looks after. */
const watchers: { tell: (entries: object[]) => void, margin: string }[] = []
vi.stubGlobal('IntersectionObserver', class {
  constructor(tell: (entries: object[]) => void, { rootMargin }: { rootMargin: string }) {
    watchers.push({ tell, margin: rootMargin })
  }

  observe() {}
  unobserve() {}
})

it('fetches far things while one rests, but none that was hidden meanwhile: that one comes when it shows again', async () => {
  const [seen, hidden] = [vi.fn(), vi.fn()]
  const elements = [seen, hidden].map((tell) => {
    const element = document.createElement('p')
    whenNear(element, undefined, tell)
    return element
  })
  const widths = [100, 0]
  elements.forEach((element, at) => Object.defineProperty(element, 'clientWidth', { get: () => widths[at] }))
  const far = watchers.find(({ margin }) => margin.startsWith('1500%'))!
  const show = () => far.tell(elements.map(target => ({ target, isIntersecting: true })))
  show()
  await expect.poll(() => seen).toHaveBeenCalledOnce()
  await new Promise(done => setTimeout(done, 100))
  expect(hidden).not.toHaveBeenCalled()
  widths[1] = 100
  show()
  await expect.poll(() => hidden).toHaveBeenCalledOnce()
  expect(seen).toHaveBeenCalledOnce()
})
