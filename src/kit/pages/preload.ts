import type { Page } from './page'
import { whenResting } from '../ui/whenResting'
import { pageTable } from './stack'

let begun = false

/** Once the first page has had time to fill, the app's other files are fetched, for good if the browser can. */
export function preloadAfter(page: Page) {
  const { worker, preload, pages, load } = pageTable()
  if (begun)
    return
  if (worker && 'serviceWorker' in navigator) {
    begun = true
    setTimeout(() => whenResting(() => navigator.serviceWorker.register(worker).catch(() => {})), 4000)
    return
  }
  if (!preload?.after.includes(page.entry.path))
    return
  begun = true
  const waiting = pages.map(entry => entry.path).filter(path => preload.packages.some(root => path.startsWith(`${root}/`)))
  const next = async () => {
    if (!waiting.length)
      return
    try {
      await load(waiting[0]!)
      waiting.shift()
      whenResting(next)
    }
    catch {
      // Nothing comes without a network.
      window.addEventListener('online', next, { once: true })
    }
  }
  setTimeout(() => whenResting(next), 5000)
}
