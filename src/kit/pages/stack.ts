import type { HistoryEntry, PageHistory } from './history'
import type { Page } from './page'
import type { PageQuery, RecordName } from './query'
import type { PageTable } from './table'
import { computed, nextTick, reactive, shallowReactive, shallowRef } from 'vue'
import { isSecondTap } from '../gesture/taps'
import { createQueue } from '../queue'
import { topCover } from './covers'
import { browserHistory } from './history'
import { createPage, hide, run, show } from './page'
import { joinPath, keepRecord, queryOf, splitPath } from './query'

/** Open pages, top last. Tab pages that aren't at the bottom of the stack wait among `resting`. */
const stack = shallowReactive<Page[]>([])
const resting = shallowReactive<Page[]>([])
const table = shallowRef<PageTable>()
let history: PageHistory

type Motion = 'push' | 'pop' | 'none'

export const host = reactive({
  motion: 'none' as Motion,
  tabBarShown: true,
  tabDots: {} as Record<number, boolean>,
})

/** Every page that is alive, in an order that doesn't change while it lives. */
export const alivePages = computed(() => [...stack, ...resting].sort((a, b) => a.id - b.id))
export const topPage = computed(() => stack.at(-1))
export const pageTable = () => table.value!

const isTab = (route: string) => pageTable().tabs.some(tab => `/${tab.path}` === route)
const top = () => stack.at(-1)!

/** Navigations run one after the other, so that none finds another half done. */
const inTurn = createQueue()

export async function startPages(pages: PageTable, over: PageHistory = browserHistory()) {
  table.value = pages
  history = over
  stack.splice(0)
  resting.splice(0)
  history.listen(moved)
  const { path, entry } = history.current()
  if (entry?.depth)
    return enter(make(entry.path, entry.depth, entry.record), 'none')
  history.replace({ depth: 0, path })
  const page = make(path, 1)
  history.push(entryOf(page))
  await enter(page, 'none')
}

/** The bare address is the home page's. */
const named = (path: string) => path.replace(/^\/?(?=\?|$)/, `/${pageTable().home}`)

const isKnown = (path: string) => pageTable().pages.some(entry => `/${entry.path}` === splitPath(named(path)).route)

function make(path: string, depth: number, record?: RecordName): Page {
  const { pages, notFound } = pageTable()
  const fullPath = named(path)
  const route = splitPath(fullPath).route
  const entry = pages.find(({ path }) => `/${path}` === route) ?? pages.find(({ path }) => path === notFound)!
  const page = createPage(entry, fullPath, queryOf(fullPath, record), depth, record)
  page.setAddress = query => inTurn(() => readdress(page, query))
  page.leave = (path, query) => inTurn(async () => top() === page && (path ? await toTab(path, query) || exchange(path, query) : goBack()))
  return page
}

/** Puts a page on top; its view comes as soon as its code is there. */
async function enter(page: Page, motion: Motion, wish?: PageQuery) {
  if (top())
    hide(top())
  host.motion = motion
  if (!page.view.value)
    void loadView(page)
  stack.push(page)
  show(page, wish)
  await nextTick()
}

/** Lines die without a word: after so many ms the page offers to try again. Its code may still come. */
export async function loadView(page: Page, patience = 10_000) {
  page.lost.value = false
  const coming = pageTable().load(page.entry.path).then((view) => { page.view.value = view })
  const late = new Promise((_, reject) => setTimeout(reject, patience))
  await Promise.race([coming, late]).catch(() => { page.lost.value = true })
}

const recordOf = (query: PageQuery, own?: RecordName) => keepRecord(query, alivePages.value.map(page => page.record), own)

function entryOf({ depth, fullPath, record }: Page): HistoryEntry {
  return { depth, path: fullPath, record }
}

/** The page may have been covered meanwhile: its entry lies further down in the browser's history then. */
async function readdress(page: Page, query: PageQuery) {
  const { fullPath, record } = page
  page.record = recordOf(query, record)
  page.fullPath = joinPath(page.route, query)
  page.query = queryOf(page.fullPath, page.record)
  const isNamed = page.fullPath === fullPath && page.record === record
  if (isNamed || !stack.includes(page))
    return
  const above = top().depth - page.depth
  await history.travel(-above)
  history.replace(entryOf(page))
  await history.travel(above)
}

/** Closes pages for good: their last writes come before anything is shown again. */
async function close(pages: Page[]) {
  for (const page of pages) {
    run(page, 'unload')
    page.visible.value = false
    for (const list of [stack, resting]) {
      if (list.includes(page))
        list.splice(list.indexOf(page), 1)
    }
  }
  await nextTick()
}

/** Tab pages live on when the stack above them goes. */
async function closeAbove(count: number) {
  const leaving = stack.slice(count)
  const tabs = leaving.filter(page => isTab(page.route))
  tabs.forEach((page) => {
    hide(page)
    stack.splice(stack.indexOf(page), 1)
    resting.push(page)
  })
  await close(leaving.filter(page => !tabs.includes(page)).reverse())
}

/** From wherever the browser stands: its user may have gone on while he was asked something. */
const travelTo = (depth: number) => history.travel(depth - (history.current().entry?.depth ?? 0))

/** Goes back to the guard and pushes from there, which cuts closed pages off the browser's forward. */
async function startHistoryAt(page: Page) {
  await travelTo(0)
  history.push(entryOf(page))
}

export function push(path: string, query: PageQuery = {}): Promise<boolean> {
  return inTurn(async () => {
    const page = make(joinPath(path, query), top().depth + 1, recordOf(query))
    if (isTab(page.route))
      return false
    await travelTo(top().depth)
    history.push(entryOf(page))
    await enter(page, 'push')
    return true
  })
}

export const replace = (path: string, query?: PageQuery): Promise<boolean> => inTurn(() => exchange(path, query))

async function exchange(path: string, query: PageQuery = {}): Promise<boolean> {
  const page = make(joinPath(path, query), top().depth, recordOf(query))
  if (isTab(page.route))
    return false
  await travelTo(top().depth)
  history.replace(entryOf(page))
  await closeAbove(stack.length - 1)
  await enter(page, 'none')
  return true
}

const relaunched = new Set<() => void>()
/** For what belongs to no page and must not outlive them, such as a loading sign. */
export const onRelaunch = (hook: () => void) => relaunched.add(hook)

/** The page that stood on top when everything was closed last. */
let left: Pick<Page, 'fullPath' | 'record'> | undefined

/**
 * Closes everything, tab pages included, and opens the page as the only one. Who comes back
 * this way, as after a login, finds the page with the record that it had.
 */
export function relaunch(path: string, query: PageQuery = {}): Promise<boolean> {
  return inTurn(async () => {
    if (!isKnown(path))
      return false
    const fullPath = joinPath(path, query)
    const page = make(fullPath, 1, recordOf(query) ?? (left?.fullPath === fullPath ? left.record : undefined))
    left = { fullPath: top().fullPath, record: top().record }
    relaunched.forEach(hook => hook())
    await startHistoryAt(page)
    await close([...resting, ...stack].reverse())
    await enter(page, 'none')
    return true
  })
}

/** Shows a tab and closes what lay above the tabs; the wish reaches the tab's next show. */
export function switchTab(path: string, wish?: PageQuery): Promise<boolean> {
  return inTurn(() => toTab(path, wish))
}

async function toTab(path: string, wish?: PageQuery): Promise<boolean> {
  const { route, query } = splitPath(path)
  if (!isTab(route))
    return false
  const hint = wish ?? (Object.keys(query).length ? query : undefined)
  if (top().route === route) {
    if (hint)
      show(top(), hint)
    return true
  }
  const page = [...stack, ...resting].find(open => open.route === route) ?? make(route, 1)
  const motion = stack.length > 1 ? 'pop' : 'none'
  if (top().depth > 1) {
    await startHistoryAt(page)
  }
  else {
    await travelTo(1)
    history.replace(entryOf(page))
  }
  await closeAbove(0)
  if (resting.includes(page))
    resting.splice(resting.indexOf(page), 1)
  page.depth = 1
  await enter(page, motion, hint)
  return true
}

/**
 * Back by a count, or to an open page by its route. With nothing to go back to, home opens.
 * A busy phone answers both taps of a double tap before the page has gone: they lead back once.
 */
export const back = (to?: number | string): Promise<boolean> => isSecondTap() ? Promise.resolve(false) : inTurn(() => goBack(to))

async function goBack(to: number | string = 1): Promise<boolean> {
  const { depth } = top()
  if (depth === 1)
    return await mayGo() && toTab(`/${pageTable().home}`)
  const goal = depthOf(to)
  if (!goal || !await mayGo())
    return false
  await travelTo(goal)
  await arrive(history.current().entry!)
  return true
}

/** Leaves for another page: back to it where it lies right below, else it takes this one's place. */
export function backOrReplace(path: string): Promise<boolean> {
  return inTurn(async () => {
    const wanted = splitPath(path)
    const { route, query } = splitPath(stack.at(-2)?.fullPath ?? await pathBelow())
    return route === wanted.route && query.id === wanted.query.id ? goBack() : exchange(path)
  })
}

/** After a reload the browser's history alone knows it. */
async function pathBelow() {
  if (top().depth === 1)
    return ''
  await history.travel(-1)
  const { path } = history.current()
  await history.travel(1)
  return path
}

function depthOf(to: number | string): number | undefined {
  const { depth } = top()
  if (typeof to === 'number')
    return Math.max(depth - to, 1)
  const below = stack.slice(0, -1)
  // After a reload the pages below are in the browser's history alone: the nearest one has to do.
  return below.length ? below.findLast(page => page.route === to || page.fullPath === to)?.depth : depth - 1
}

async function mayGo() {
  return await top().mayGo?.() ?? true
}

async function uncover(target: Page) {
  host.motion = 'pop'
  await closeAbove(stack.indexOf(target) + 1)
  show(target)
}

function moved(entry: HistoryEntry | undefined) {
  const steps = top().depth - (entry?.depth ?? 0)
  const uncoverPages = steps > 0 && topCover()
  if (!uncoverPages)
    return void inTurn(follow)
  // Closing may lead to another page, which starts from where the browser stood.
  void inTurn(() => travelTo(top().depth))
  // At once: a navigation may be waiting for the answer to a question.
  uncoverPages()
}

/** The user's own back or forward: the stack goes where the browser went. */
async function follow() {
  const { depth } = top()
  const { entry } = history.current()
  const goal = entry?.depth ?? 0
  if (goal === depth || (goal < depth && !await isFree(goal, depth)))
    return
  await arrive(entry!)
}

/** Shows the page that the browser stands at; one from before a reload, or closed by a back, opens afresh. */
async function arrive({ depth, path, record }: HistoryEntry) {
  const open = stack.find(page => page.depth === depth)
  if (open)
    return uncover(open)
  const motion = depth > top().depth ? 'push' : 'pop'
  await closeAbove(stack.filter(other => other.depth < depth).length)
  await enter(make(path, depth, record), motion)
}

/** The browser has gone back already: while somebody is asked, and after a refusal, it stands where it was. */
async function isFree(goal: number, depth: number): Promise<boolean> {
  if (goal > 0 && !top().mayGo)
    return true
  await travelTo(depth)
  if (!await mayGo())
    return false
  if (goal > 0) {
    await travelTo(goal)
    return true
  }
  if (await pageTable().mayLeave()) {
    // What was given up with the page is gone with the app, too.
    run(top(), 'unload')
    await travelTo(0)
    await history.leave()
    // Still here: nothing lies before the app in this window.
    await travelTo(depth)
  }
  return false
}

export function pages() {
  return stack.map(({ id, route, fullPath }) => ({ id, route, fullPath }))
}

export function setTabDot(index: number, shown: boolean) { host.tabDots[index] = shown }
export function showTabBar(shown: boolean) { host.tabBarShown = shown }
