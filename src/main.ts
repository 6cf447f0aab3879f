import { createApp } from 'vue'
import { welcomeHands } from '@/kit'
import App from './App.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'

welcomeHands()
// Not before this file has run: what watches a page's requests (its developer tools) would read all of it again, to name the line they came from.
queueMicrotask(() => createApp(App).mount('#app'))
