import type { Component } from 'vue'

/** Where the code of each page is. This long list comes after the first screen; the pages that people open first stand in `pages.ts`. */
export const pageFiles = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  '!./pages/**/components/**',
  '!./pages/index/index.vue',
  '!./pages/travels/{info,third}.vue',
])
