import type { Component, InjectionKey, Ref, ShallowRef } from 'vue'
import type { PageQuery } from './query'
import type { PageEntry } from './table'
import { nextTick, ref, shallowRef } from 'vue'

export interface ShareCard { title?: string, path?: string, imageUrl?: string }

interface Hooks {
  show: (wish?: PageQuery) => void
  ready: () => void
  hide: () => void
  unload: () => void
  pullDownRefresh: () => unknown
  reachBottom: () => void
  pageScroll: (event: { scrollTop: number }) => void
  shareAppMessage: () => ShareCard
}

/** One open page: it stays alive, with everything it holds, until it is closed. */
export interface Page {
  readonly id: number
  /** Its place in the browser's history. */
  depth: number
  readonly route: string
  readonly fullPath: string
  readonly query: PageQuery
  readonly entry: PageEntry
  readonly view: ShallowRef<Component | undefined>
  /** Its code could not be fetched. */
  readonly lost: Ref<boolean>
  readonly title: Ref<string>
  readonly visible: Ref<boolean>
  /** The layer of the page's shell in which its popups stand. */
  readonly overlays: Ref<HTMLElement | undefined>
  readonly hooks: { [Name in keyof Hooks]: Set<Hooks[Name]> }
  /** Set by a page that keeps its place when the keyboard comes up; others make room for it. */
  readonly still: Ref<boolean>
  mounted: boolean
  /** Asked before a back leaves the page; true lets it go. */
  mayGo?: () => boolean | Promise<boolean>
  setTitle: (text: string) => void
  scrollTo: (top: number, ms?: number) => void
  /** Lets the page ask before any back, the browser's included; answers how to stop asking. */
  holdBack: (ask: () => boolean | Promise<boolean>) => () => void
}

export const pageKey: InjectionKey<Page> = Symbol('page')

let lastId = 0

export function createPage(entry: PageEntry, fullPath: string, query: PageQuery, depth: number): Page {
  const page: Page = {
    id: ++lastId,
    depth,
    route: `/${entry.path}`,
    fullPath,
    query,
    entry,
    view: shallowRef(),
    lost: ref(false),
    title: ref(entry.title),
    visible: ref(false),
    overlays: ref(),
    still: ref(false),
    hooks: {
      show: new Set(),
      ready: new Set(),
      hide: new Set(),
      unload: new Set(),
      pullDownRefresh: new Set(),
      reachBottom: new Set(),
      pageScroll: new Set(),
      shareAppMessage: new Set(),
    },
    mounted: false,
    setTitle: (text) => { page.title.value = text },
    scrollTo: () => {},
    holdBack(ask) {
      page.mayGo = ask
      return () => {
        if (page.mayGo === ask)
          page.mayGo = undefined
      }
    },
  }
  return page
}

export function show(page: Page, wish?: PageQuery) {
  page.visible.value = true
  if (page.mounted)
    page.hooks.show.forEach(hook => hook(wish))
}

export function hide(page: Page) {
  if (!page.visible.value)
    return
  page.visible.value = false
  if (page.mounted)
    page.hooks.hide.forEach(hook => hook())
}

/** The page's view stands on screen for the first time. */
export async function opened(page: Page) {
  page.mounted = true
  if (!page.visible.value)
    return
  page.hooks.show.forEach(hook => hook())
  await nextTick()
  page.hooks.ready.forEach(hook => hook())
}
