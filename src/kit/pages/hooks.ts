import type { Page, ShareHook } from './page'
import type { PageQuery } from './query'
import { inject, onBeforeMount, onBeforeUnmount, onMounted } from 'vue'
import { pageKey } from './page'

/** The page that the calling component stands in. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page)
    throw new Error('Only a component inside a page has a page')
  return page
}

function useHook<Name extends keyof Page['hooks']>(name: Name, hook: Page['hooks'][Name] extends Set<infer Hook> ? Hook : never) {
  const { hooks } = usePage()
  const registered = hooks[name] as Set<typeof hook>
  registered.add(hook)
  onBeforeUnmount(() => { registered.delete(hook) })
}

/** Runs once, before the component is drawn, with what the page was opened with. */
export function onLoad(hook: (query: Record<string, any>) => unknown) {
  const page = usePage()
  onBeforeMount(() => { hook(page.query) })
}

/** Runs on opening and on every return; a tab switch may bring a wish along. */
export function onShow(hook: (wish?: PageQuery) => unknown) {
  const page = usePage()
  const late = page.mounted
  useHook('show', hook)
  if (late)
    onMounted(() => page.visible.value && hook())
}

export function onReady(hook: () => unknown) {
  const late = usePage().ready
  useHook('ready', hook)
  if (late)
    onMounted(hook)
}

export const onHide = (hook: () => unknown) => useHook('hide', hook)
export const onUnload = (hook: () => unknown) => useHook('unload', hook)
/** The spinner stays until the promise that the hook answers has settled. */
export const onPullDownRefresh = (hook: () => unknown) => useHook('pullDownRefresh', hook)
export const onReachBottom = (hook: () => unknown) => useHook('reachBottom', hook)
export const onPageScroll = (hook: (event: { scrollTop: number }) => void) => useHook('pageScroll', hook)

/**
 * Answers what is shared of the page; what the card lacks is the page's own. The bar then has a share
 * button, unless the page has one itself, which calls `sharePage`.
 */
export function onShareAppMessage(hook: ShareHook, { ownButton = false } = {}) {
  useHook('shareAppMessage', hook)
  usePage().shareable.value = !ownButton
}
