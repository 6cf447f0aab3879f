import { defineAsyncComponent } from 'vue'

export { default as AppIcon } from './AppIcon.vue'
export { default as Avatar } from './Avatar.vue'
export { default as EmptyState } from './EmptyState.vue'
export { default as EndLine } from './EndLine.vue'
export { default as LostState } from './LostState.vue'
export { default as NavBar } from './NavBar.vue'
export { default as Picture } from './Picture.vue'
export { default as ScrollArea } from './ScrollArea.vue'
export { scrollerKey } from './scroller'
export { default as SearchField } from './SearchField.vue'
export { default as Sheet } from './Sheet.vue'
export { showChild } from './showChild'
export { default as Skeleton } from './Skeleton.vue'
export { default as Spinner } from './Spinner.vue'
export { default as Swipe } from './Swipe.vue'
export { default as TabbedLists } from './TabbedLists.vue'
export { default as TabStrip } from './TabStrip.vue'
export { useNear } from './useNear'

/** Its wheels are heavy, so it comes with the first page that has one. */
export const DateSheet = defineAsyncComponent(() => import('./DateSheet.vue'))
