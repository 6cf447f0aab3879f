import { onScopeDispose } from 'vue'
import { run } from './page'
import { topPage } from './stack'

/** Whoever was gone for longer, in ms, finds things as they are by then. */
const LONG = 60_000

/** Phones keep an app open for days: its page shows anew when somebody comes back to it, as it does after another page. */
export function showAfterAbsence() {
  let leftAt = Infinity
  function look() {
    if (document.hidden)
      return void (leftAt = Date.now())
    const page = topPage.value
    if (page?.mounted && Date.now() - leftAt > LONG)
      run(page, 'show')
    leftAt = Infinity
  }
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => document.removeEventListener('visibilitychange', look))
}
