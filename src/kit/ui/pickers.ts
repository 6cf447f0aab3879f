import { defineAsyncComponent } from 'vue'

// Their wheels are heavy, so they come after the page that has them.
export const DateSheet = defineAsyncComponent(() => import('./DateSheet.vue'))
export const PickerSheet = defineAsyncComponent(() => import('./PickerSheet.vue'))
