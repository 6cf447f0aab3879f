import type { Component, InjectionKey, Ref, ShallowRef } from 'vue'
import type { PageQuery, RecordName } from './query'
import type { PageEntry } from './table'
import { nextTick, ref, shallowReactive, shallowRef } from 'vue'

export interface ShareCard { title?: string, path?: string, imageUrl?: string }
/** Whether the page's own share button was tapped, or the one in the bar. */
export interface ShareEvent { from: 'button' | 'menu' }
export type ShareHook = (event: ShareEvent) => ShareCard | undefined

interface Hooks {
  show: (wish?: PageQuery) => void
  ready: () => void
  hide: () => void
  unload: () => void
  pullDownRefresh: () => unknown
  reachBottom: () => void
  pageScroll: (event: { scrollTop: number }) => void
  shareAppMessage: ShareHook
}

/** One open page: it stays alive, with everything it holds, until it is closed. */
export interface Page {
  readonly id: number
  /** Its place in the browser's history. */
  depth: number
  readonly route: string
  fullPath: string
  query: PageQuery
  readonly entry: PageEntry
  readonly view: ShallowRef<Component | undefined>
  /** Its code could not be fetched. */
  readonly lost: Ref<boolean>
  readonly title: Ref<string>
  readonly visible: Ref<boolean>
  /** The bar offers to share the page. */
  readonly shareable: Ref<boolean>
  /** The layer of the page's shell in which its popups stand. */
  readonly overlays: Ref<HTMLElement | undefined>
  /** Layers of the open popups that let nothing beneath them be reached. */
  readonly masks: Set<number>
  readonly hooks: { [Name in keyof Hooks]: Set<Hooks[Name]> }
  /** Set by a page that keeps its place when the keyboard comes up; others make room for it. */
  readonly still: Ref<boolean>
  mounted: boolean
  /** It has been seen: its ready hooks have run. */
  ready: boolean
  /** What a tab switch brought for a page whose view isn't there yet. */
  wish?: PageQuery
  /** Names the record that it was opened with. */
  record?: RecordName
  /** Asked before a back leaves the page; true lets it go. */
  mayGo?: () => boolean | Promise<boolean>
  setTitle: (text: string) => void
  scrollTo: (top: number, ms?: number) => void
  /** What a reload or a return opens the page with from now on, in place of the old query. */
  setAddress: (query: PageQuery) => Promise<void>
  /** Back from this page, or on to a tab or the page that takes its place, for what ends it some time after a tap: whoever has left it meanwhile stays where he is. */
  leave: (path?: string, query?: PageQuery) => Promise<boolean>
  /** Lets the page ask before any back, the browser's included; answers how to stop asking. */
  holdBack: (ask: () => boolean | Promise<boolean>) => () => void
}

export const pageKey: InjectionKey<Page> = Symbol('page')

let lastId = 0

export function createPage(entry: PageEntry, fullPath: string, query: PageQuery, depth: number, record?: RecordName): Page {
  const page: Page = {
    id: ++lastId,
    depth,
    record,
    route: `/${entry.path}`,
    fullPath,
    query,
    entry,
    view: shallowRef(),
    lost: ref(false),
    title: ref(entry.title),
    visible: ref(false),
    shareable: ref(false),
    overlays: ref(),
    masks: shallowReactive(new Set<number>()),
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
    ready: false,
    setTitle: (text) => { page.title.value = text },
    scrollTo: () => {},
    setAddress: async () => {},
    leave: async () => false,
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

/** A fault in a page's hook is reported like any other, and never leaves a navigation half done. */
export function run<Name extends keyof Hooks>(page: Page, name: Name, ...event: Parameters<Hooks[Name]>) {
  for (const hook of page.hooks[name] as Set<(...event: Parameters<Hooks[Name]>) => unknown>) {
    try {
      hook(...event)
    }
    catch (fault) {
      queueMicrotask(() => { throw fault })
    }
  }
}

export function show(page: Page, wish?: PageQuery) {
  page.visible.value = true
  if (page.mounted)
    void appear(page, wish)
  else
    page.wish = wish
}

async function appear(page: Page, wish?: PageQuery) {
  run(page, 'show', wish)
  if (page.ready)
    return
  await nextTick()
  page.ready = true
  run(page, 'ready')
}

export function hide(page: Page) {
  if (!page.visible.value)
    return
  page.visible.value = false
  if (page.mounted)
    run(page, 'hide')
}

/** The page's view is there; another page may have covered it meanwhile. */
export function opened(page: Page) {
  page.mounted = true
  if (page.visible.value)
    void appear(page, page.wish)
}
