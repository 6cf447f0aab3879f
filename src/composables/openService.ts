import { push } from '@/kit'
import { store } from '@/store'

/** Opens the article that tells how to reach the people behind the app. */
export const openService = () => push('/pages/public/webview', { webviewPath: store.state.vendel.config.service_article ?? '' })
