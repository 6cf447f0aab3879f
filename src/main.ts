import { createApp } from 'vue'
import { welcomeHands } from '@/kit'
import App from './App.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'

welcomeHands()
createApp(App).mount('#app')
