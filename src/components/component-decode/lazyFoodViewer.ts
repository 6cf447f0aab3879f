import { defineAsyncComponent } from 'vue'

/** Its pager comes with the first dish that somebody opens. */
export const FoodViewer = defineAsyncComponent(() => import('./FoodViewer.vue'))
