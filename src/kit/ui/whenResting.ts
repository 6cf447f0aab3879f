/** Who hasn't scrolled for so long, in ms, is reading. */
const PAUSE = 200

/** Between two frames, where the browser can tell. */
const whenIdle = (run: () => void) => 'requestIdleCallback' in window ? requestIdleCallback(run, { timeout: 120 }) : setTimeout(run, 30)

let scrolledAt = -Infinity
addEventListener('scroll', () => { scrolledAt = performance.now() }, { capture: true, passive: true })

/** Runs between two frames while the reader reads, so that no frame comes late for it; sooner, when it `hurries` meanwhile. */
export function whenResting(run: () => void, hurries = () => false) {
  whenIdle(function look() {
    if (hurries() || performance.now() - scrolledAt > PAUSE)
      run()
    else
      setTimeout(whenIdle, PAUSE / 4, look)
  })
}
