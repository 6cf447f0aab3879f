import { createApp } from 'vue'
import { letMouseTouch } from '@/kit'
import App from './App.vue'
import '@/styles/tokens.css'
import '@/styles/base.css'

letMouseTouch()
createApp(App).mount('#app')
