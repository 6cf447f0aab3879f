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
    const path = waiting.shift()
    if (!path)
      return
    await load(path).catch(() => {})
    whenIdle(next)
  }
  setTimeout(() => whenIdle(next), 5000)
}
