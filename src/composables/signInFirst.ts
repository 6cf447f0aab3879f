import { onLoad, onShow, storage, usePage } from '@/kit'
import { api } from '@/utils/core/fun'

/**
 * For pages on which somebody writes: what is typed before a login would be lost on the way there. Until he is back,
 * they have nothing to show.
 */
export function signInFirst(load: (query: Record<string, any>) => unknown = () => {}) {
  const page = usePage()
  let isLoaded = false
  function open() {
    if (isLoaded || !storage.get('token'))
      return
    isLoaded = true
    load(page.query)
  }
  onLoad(open)
  onShow(() => {
    open()
    if (!isLoaded)
      api.loginSysGo()
  })
}
