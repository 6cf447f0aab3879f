import type { Page } from './page'
import { pageTable } from './stack'

let begun = false
const whenIdle = window.requestIdleCallback ?? ((work: () => void) => setTimeout(work, 200))

/** Once the first tabs have had time to fill, the other packages' pages are fetched, one at a time in idle moments. */
export function preloadAfter(page: Page) {
  const { preload, pages, load } = pageTable()
  if (begun || !preload?.after.includes(page.entry.path))
    return
  begun = true
  const waiting = pages.map(entry => entry.path).filter(path => preload.packages.some(root => path.startsWith(`${root}/`)))
  const next = async () => {
    if (!waiting.length)
      return
    try {
      await load(waiting[0]!)
      waiting.shift()
      whenIdle(next)
    }
    catch {
      // Nothing comes without a network.
      window.addEventListener('online', next, { once: true })
    }
  }
  setTimeout(() => whenIdle(next), 5000)
}
