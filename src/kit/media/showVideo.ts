/*
 * Mounts the video viewer as an app of its own; its close event and the user's back share one way
 * out.
 */
import { createApp } from 'vue'
import { coverPages } from '../pages/covers'
import VideoViewer from './VideoViewer.vue'

export function showVideo(url: string) {
  const host = document.createElement('div')
  document.body.append(host)
  const uncoverPages = coverPages(close)
  const app = createApp(VideoViewer, { url, onClose: close })
  function close() {
    uncoverPages()
    app.unmount()
    host.remove()
  }
  app.mount(host)
}
