import { reactive } from 'vue'

/** On a wide screen the app stands in a frame of this width. */
const widestFrame = 480
/** What the browser's own bars may take from the view without a keyboard being open. */
const smallestKeyboard = 120
/** How far the phone's font size is followed: beyond, a page holds too little to be read. */
const [smallestText, largestText] = [0.9, 1.6]
/** On a narrower frame, or one that is zoomed in, texts stop shrinking. */
const narrowestForTexts = 390

export const system = reactive({
  windowHeight: 0,
  frameWidth: 0,
  statusBar: 0,
  bottomInset: 0,
  /** Status bar and navigation bar together. */
  barHeight: 0,
  keyboardHeight: 0,
  /** How many px an rpx has where texts stand: it grows with the phone's font size. */
  textRpx: 0,
  platform: platformOf(navigator),
})

export function platformOf({ userAgent, maxTouchPoints }: Pick<Navigator, 'userAgent' | 'maxTouchPoints'>): 'ios' | 'android' | 'web' {
  // An iPad calls itself a Macintosh, which has no touch screen.
  if (/iPhone|iPad|iPod/.test(userAgent) || (userAgent.includes('Macintosh') && maxTouchPoints > 1))
    return 'ios'
  return userAgent.includes('Android') ? 'android' : 'web'
}

/** The heights of notch and home line are known to style sheets only. */
function readInsets() {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;visibility:hidden;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
  document.documentElement.append(probe)
  const { paddingTop, paddingBottom } = getComputedStyle(probe)
  probe.remove()
  return { top: Number.parseFloat(paddingTop) || 0, bottom: Number.parseFloat(paddingBottom) || 0 }
}

/** What people chose for their phone's texts, where 1 is how it came from the shop. */
function readTextScale() {
  const probe = document.createElement('div')
  // An iPhone tells it by this font alone, which has 17 px there; other browsers by the size that a page begins with.
  const tellsByFont = system.platform === 'ios' && CSS.supports('font', '-apple-system-body')
  probe.style.font = tellsByFont ? '-apple-system-body' : 'medium serif'
  document.documentElement.append(probe)
  const size = Number.parseFloat(getComputedStyle(probe).fontSize)
  probe.remove()
  return Math.min(Math.max(size / (tellsByFont ? 17 : 16) || 1, smallestText), largestText)
}

function measure() {
  const root = document.documentElement
  const insets = readInsets()
  system.windowHeight = root.clientHeight || window.innerHeight
  system.frameWidth = Math.min(root.clientWidth || window.innerWidth, widestFrame)
  system.statusBar = insets.top
  system.bottomInset = insets.bottom
  system.barHeight = insets.top + (system.platform === 'ios' ? 44 : 48)

  system.textRpx = Math.max(system.frameWidth, narrowestForTexts) / 750 * readTextScale()

  const sizes = {
    '--rpx': system.frameWidth / 750,
    '--text-rpx': system.textRpx,
    '--frame-width': system.frameWidth,
    '--status-bar': system.statusBar,
    '--bottom-inset': system.bottomInset,
    '--bar-height': system.barHeight,
  }
  for (const [name, size] of Object.entries(sizes))
    root.style.setProperty(name, `${size}px`)
}

function measureKeyboard() {
  const view = window.visualViewport
  const covered = view ? Math.round(system.windowHeight - view.height * view.scale) : 0
  system.keyboardHeight = covered >= smallestKeyboard ? covered : 0
}

/** iPhones enlarge the page for every field with a text below 16 px, and leave it so. Fingers still zoom. */
if (system.platform === 'ios') {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (viewport)
    viewport.content += ', maximum-scale=1'
}

measure()
window.addEventListener('resize', () => {
  measure()
  measureKeyboard()
})
// Who comes back from the phone's settings may have chosen another font size there.
document.addEventListener('visibilitychange', () => document.hidden || measure())
window.visualViewport?.addEventListener('resize', measureKeyboard)
