import { createApp } from 'vue'
import { guardTaps, letMouseTouch } from '@/kit'
import App from './App.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'

guardTaps()
letMouseTouch()
createApp(App).mount('#app')
