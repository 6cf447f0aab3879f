import type { NoticeIcon } from './state'
import { onRelaunch } from '../pages/stack'
import { ensureLayer } from './layer'
import { nextId, shown } from './state'

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** A short word to the user; a new one takes the place of the last. */
export function toast(text: string, icon: NoticeIcon = 'none', time = 1500) {
  ensureLayer()
  clearTimeout(toastTimer)
  shown.toast = { text, icon }
  toastTimer = setTimeout(() => shown.toast = undefined, time)
}

/** Shows that something takes time. With a mask nothing can be touched meanwhile. Call the answer to end it. */
export function loading(text = '加载中...', { mask = true } = {}): () => void {
  ensureLayer()
  const id = nextId()
  shown.loadings.push({ id, text, mask })
  return () => {
    shown.loadings = shown.loadings.filter(other => other.id !== id)
  }
}

/** Ends every loading, whoever began it. */
export function hideLoading() {
  shown.loadings = []
}

onRelaunch(hideLoading)
