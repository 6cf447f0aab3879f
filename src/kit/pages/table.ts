import type { Component } from 'vue'

/** How a page looks to the kit before any of its code is loaded. */
export interface PageEntry {
  /** Without the leading slash, as its file lies below `src`. */
  path: string
  title: string
  /** The kit draws its bar with the title; other pages draw their own. */
  bar?: boolean
  /** Pulling the page down refreshes it. */
  refresh?: boolean
  /** The page as a whole doesn't scroll; its own scroll areas do. */
  fixed?: boolean
}

interface TabEntry {
  path: string
  text: string
  icon: string
  selectedIcon: string
}

export interface PageTable {
  pages: PageEntry[]
  tabs: TabEntry[]
  home: string
  notFound: string
  /** The page's component; undefined when nobody has built it yet. */
  load: (path: string) => Promise<Component>
  /** Asked when a back finds no page left. */
  mayLeave: () => Promise<boolean>
  /** The worker that keeps the app's files on the phone. */
  worker?: string
  /** What to load in the background once a page has been shown, where the browser has no workers. */
  preload?: { after: string[], packages: string[] }
}
