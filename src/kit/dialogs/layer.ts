import type { App } from 'vue'
import { createApp } from 'vue'
import DialogLayer from './DialogLayer.vue'

let layer: { app: App, host: HTMLElement } | undefined

/** The layer is an app of its own, so that a page's end or fault never takes a dialog with it. */
export function ensureLayer() {
  if (layer?.host.isConnected)
    return
  layer?.app.unmount()
  const host = document.createElement('div')
  host.id = 'dialogs'
  document.body.append(host)
  const app = createApp(DialogLayer)
  app.mount(host)
  layer = { app, host }
}
