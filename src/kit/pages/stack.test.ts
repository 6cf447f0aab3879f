// @vitest-environment happy-dom
import type { PageTable } from './table'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick } from 'vue'
import { backOrReplace, coverPages, memoryHistory, onHide, onLoad, onReady, onShow, onUnload, PageHost, pages, push, relaunch, replace, startPages, switchTab, usePage } from '.'
import { guardTaps } from '../gesture/taps'
import { system } from '../system'
import { back, topPage } from './stack'

let events: string[]
let browser: ReturnType<typeof memoryHistory>
const mayLeave = vi.fn(async () => false)
const mayGo = vi.fn(async () => true)

/**
 * All pages share this view, so the path in front of each logged event tells whose it is.
 */
const view = defineComponent({
  setup() {
    const page = usePage()
    const log = (event: string) => events.push(`${page.entry.path} ${event}`)
    onLoad(query => log(`load ${query.id ?? ''}`.trim()))
    onShow(wish => log(wish ? `show ${JSON.stringify(wish)}` : 'show'))
    onReady(() => log('ready'))
    onHide(() => log('hide'))
    onUnload(() => log('unload'))
    // Only `edit` holds back; the others have no `mayGo` and let a back within the app pass
    // unasked.
    if (page.entry.path === 'edit')
      page.holdBack(mayGo)
    return () => h('p', page.entry.path)
  },
})

const table: PageTable = {
  pages: ['home', 'me', 'list', 'info', 'edit', 'lost'].map(path => ({ path, title: path })),
  tabs: ['home', 'me'].map(path => ({ path, text: path, icon: '', selectedIcon: '' })),
  home: 'home',
  notFound: 'lost',
  // Even a view that is at hand comes through a promise, so a test flushes promises before it
  // expects load, show or ready of a new page.
  load: async () => view,
  mayLeave,
}

/**
 * Lists the stack alone: a tab page that rests is alive but doesn't appear here.
 */
const open = () => pages().map(page => page.fullPath)
/**
 * Empties the log as it reads it, so the next look finds only what happened since.
 */
const took = () => events.splice(0)

async function start(path = '/') {
  browser = memoryHistory(path)
  await startPages(table, browser)
  await flushPromises()
}

// The pages start before the host is mounted: home is already visible then, and its show waits
// until its view is there. Vitest runs the returned function after each test.
beforeEach(async () => {
  events = []
  vi.clearAllMocks()
  await start()
  const app = createApp(PageHost)
  app.mount(document.body)
  await flushPromises()
  return () => app.unmount()
})

describe('the page stack', () => {
  it('runs load, show, ready on opening, and show alone on return, after the last writes of the closing page', async () => {
    expect(took()).toEqual(['home load', 'home show', 'home ready'])
    await push('/info?id=7')
    await flushPromises()
    expect(took()).toEqual(['home hide', 'info load 7', 'info show', 'info ready'])
    await back()
    // Closing runs unload and clears `visible` itself, so there is no hide of info. Home is
    // `ready` already and only shows again, after the unload.
    expect(took()).toEqual(['info unload', 'home show'])
  })

  it('goes back once for a double tap that a busy phone answers late', async () => {
    guardTaps()
    await push('/list')
    await push('/info')
    const arrow = document.body.appendChild(document.createElement('button'))
    const taps: Promise<boolean>[] = []
    arrow.addEventListener('click', () => taps.push(back()))
    // The clicks are dispatched right after one another, so each gets its time by hand, 200 ms
    // apart.
    for (const timeStamp of [1000, 1200])
      arrow.dispatchEvent(Object.defineProperty(new MouseEvent('click', { detail: 1 }), 'timeStamp', { value: timeStamp }))
    // The second call answers false without joining the queue. Had it waited its turn, it would
    // have closed list too.
    expect(await Promise.all(taps)).toEqual([true, false])
    expect(open()).toEqual(['/home', '/list'])
    arrow.remove()
  })

  it('shows the page on top anew to whoever comes back to the app after long', async () => {
    await push('/info')
    await flushPromises()
    took()
    const now = vi.spyOn(Date, 'now')
    const hidden = vi.spyOn(document, 'hidden', 'get')
    // Away from 0 to 50,000 ms brings nothing; away from 100,000 to 200,000 ms shows the top page
    // again.
    for (const [time, isHidden] of [[0, true], [50_000, false], [100_000, true], [200_000, false]] as const) {
      now.mockReturnValue(time)
      hidden.mockReturnValue(isHidden)
      document.dispatchEvent(new Event('visibilitychange'))
      expect(took()).toEqual(time === 200_000 ? ['info show'] : [])
    }
    vi.restoreAllMocks()
  })

  it('goes back by count and by route, and home from the only page', async () => {
    await push('/list')
    await push('/info', { id: 1 })
    await push('/info', { id: 2 })
    // No open page has this route, so there is no goal and the browser isn't moved.
    expect(await back('/edit')).toBe(false)
    await back(2)
    // Home, list and the two infos have depths 1 to 4, so going back 2 from 4 leads to list at 2.
    expect(open()).toEqual(['/home', '/list'])
    await push('/info')
    await back('/home')
    expect(open()).toEqual(['/home'])
    await relaunch('/list')
    // List stands alone at depth 1 here, where a back turns into a switch to the home tab.
    await back()
    expect(open()).toEqual(['/home'])
  })

  it('keeps tabs alive across switches and hands them a wish', async () => {
    await flushPromises()
    await switchTab('/me', { pane: 2 })
    await flushPromises()
    took()
    await switchTab('/home')
    await switchTab('/me', { pane: 3 })
    // Neither load nor ready comes again: a tab that is left moves to the resting pages with its
    // view, and is taken from there.
    expect(took()).toEqual(['me hide', 'home show', 'home hide', 'me show {"pane":3}'])
    expect(await switchTab('/list')).toBe(false)
    expect(await push('/me')).toBe(false)
  })

  it('unloads what replace and relaunch close, and cuts it off the browser history', async () => {
    await push('/list')
    await push('/info')
    await flushPromises()
    took()
    await replace('/edit')
    // The replaced page is unloaded before the new one enters, so its last writes are there for
    // edit to read.
    expect(took()[0]).toBe('info unload')
    await relaunch('/me')
    await flushPromises()
    // Pages close from the top down, and the home tab goes as well, which a tab switch would have
    // kept.
    expect(took().filter(event => event.endsWith('unload'))).toEqual(['edit unload', 'list unload', 'home unload'])
    expect(open()).toEqual(['/me'])
    // Relaunch travels to the guard at depth 0 and pushes from there, which drops the entries of
    // list and edit.
    expect(browser.entries.map(entry => entry.depth)).toEqual([0, 1])
    // An unknown path is refused before anything closes, whereas push opens the `notFound` page
    // for it.
    expect(await relaunch('/nowhere')).toBe(false)
  })

  it('follows the browser: back closes, forward opens afresh', async () => {
    await push('/list')
    await push('/info?id=3')
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/home', '/list'])
    // The back closed info but left its entry in the browser, so the page is made anew from the
    // path stored there.
    browser.forward()
    await flushPromises()
    expect(open()).toEqual(['/home', '/list', '/info?id=3'])
  })

  it('closes what covers the pages before any page', async () => {
    await push('/list')
    const close = vi.fn()
    const uncovered = coverPages(close)
    browser.back()
    await flushPromises()
    expect(close).toHaveBeenCalledOnce()
    // The browser had already gone to home at depth 1; the queued travel brings it back to list at
    // 2, and no page closes.
    expect([open(), browser.current().path]).toEqual([['/home', '/list'], '/list'])
    uncovered()
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/home'])
  })

  it('lets the closing of a cover lead to another page', async () => {
    await push('/list')
    const uncovered = coverPages(() => {
      uncovered()
      // This queues behind the travel that returns the browser to list, so the switch starts from
      // where the stack stands.
      void switchTab('/me')
    })
    browser.back()
    await flushPromises()
    expect([open(), browser.current().path]).toEqual([['/me'], '/me'])
  })

  it('takes a back for a no while a question holds another back', async () => {
    const uncovered = vi.fn()
    mayLeave.mockImplementationOnce(() => new Promise<boolean>((resolve) => {
      const gone = coverPages(() => {
        gone()
        uncovered()
        resolve(false)
      })
    }))
    browser.back()
    await flushPromises()
    // The question holds the queue until it is answered, so the cover has to be closed at once and
    // not in turn. Only then can the travel back to home, queued just before, run.
    browser.back()
    await flushPromises()
    expect(uncovered).toHaveBeenCalledOnce()
    expect([open(), browser.current().path]).toEqual([['/home'], '/home'])
  })

  it('opens a page that came late, while a back asked whether to leave, above the one that it was opened from', async () => {
    mayLeave.mockImplementationOnce(() => new Promise<boolean>((resolve) => {
      const gone = coverPages(() => {
        gone()
        resolve(false)
      })
    }))
    browser.back()
    await flushPromises()
    // Waits behind the open question, and runs once the next back has answered it with no.
    void push('/list')
    browser.back()
    await flushPromises()
    // The second back left the browser on the guard at 0. Push first travels to home at 1; from
    // the guard it would have cut off home's entry.
    expect([open(), browser.current().path]).toEqual([['/home', '/list'], '/list'])
    browser.back()
    await flushPromises()
    expect([open(), browser.current().path]).toEqual([['/home'], '/home'])
  })

  it('asks before the app is left, and stays when refused', async () => {
    browser.back()
    await flushPromises()
    expect(mayLeave).toHaveBeenCalledOnce()
    expect(open()).toEqual(['/home'])
    expect(events).not.toContain('home unload')
    expect(await push('/list')).toBe(true)
  })

  // The forward puts the browser at list, depth 2, while home is asked at depth 1. With yes,
  // leaving fails here and ends with a travel to depth 1, so home stays. With no, the queued
  // `follow` finds the browser at 2 and opens list.
  it.each([[true, '/home'], [false, '/list']])('stands where the browser does after a forward while the question stood: %s', async (answer, path) => {
    await push('/list')
    browser.back()
    await flushPromises()
    let reply = (_: boolean) => {}
    mayLeave.mockImplementationOnce(() => new Promise<boolean>((resolve) => { reply = resolve }))
    browser.back()
    await flushPromises()
    browser.forward()
    reply(answer)
    await flushPromises()
    expect([open().at(-1), browser.current().path]).toEqual([path, path])
  })

  it('gives up with the app what was given up with its page', async () => {
    mayLeave.mockResolvedValueOnce(true)
    browser.back()
    await flushPromises()
    // The unload runs before the app is left; in memory nothing ends, so home stays on the stack
    // although it was unloaded.
    expect(events).toContain('home unload')
  })

  it('lets a page hold back every way back', async () => {
    await push('/edit')
    await flushPromises()
    mayGo.mockResolvedValue(false)
    expect(await back()).toBe(false)
    // The browser has gone to home already, so it is sent back to edit before the page is asked,
    // and stays there after the no.
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/home', '/edit'])
    // Clearing the mocks forgets calls but keeps answers, so this yes also serves the later tests
    // that leave edit.
    mayGo.mockResolvedValue(true)
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/home'])
  })

  it('ends a page from itself only while it is the one that is seen', async () => {
    await push('/list')
    await push('/edit')
    const page = topPage.value!
    await back()
    // Whether the page is on top is checked when its turn comes. It is closed by now, so neither a
    // back nor a new page follows.
    expect(await page.leave()).toBe(false)
    expect(await page.leave('/edit')).toBe(false)
    expect(open()).toEqual(['/home', '/list'])
    expect(await topPage.value!.leave('/edit')).toBe(true)
    expect(open()).toEqual(['/home', '/edit'])
    expect(await topPage.value!.leave()).toBe(true)
    expect(open()).toEqual(['/home'])
    await push('/list')
    // A tab path is tried as a switch first; only another path takes the place of the page.
    expect(await topPage.value!.leave('/me')).toBe(true)
    expect(open()).toEqual(['/me'])
  })

  it('opens again after a reload, with the record it was given and the pages below', async () => {
    const plan = { name: '成都', days: [{ list: [1] }] }
    await push('/list')
    await push('/edit', { model: plan })
    const { query } = topPage.value!
    expect(query.model).toEqual(plan)
    // The plan is no plain value, so it goes through session storage as JSON and comes back as a
    // copy.
    expect(query.model).not.toBe(plan)
    expect(JSON.parse(decodeURIComponent(query.query as string))).toEqual({ model: plan })
    // Starting again over the same browser stands for a reload: the stack is emptied, and only the
    // entry where the browser stands is opened.
    await startPages(table, browser)
    expect(open()).toEqual(['/edit'])
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/list'])
  })

  it('opens again under the address that a page has taken, also while it was covered', async () => {
    await push('/edit', { model: { name: '成都' } })
    const page = topPage.value!
    await page.setAddress({ id: 7 })
    expect(open()).toEqual(['/home', '/edit?id=7'])
    await push('/info')
    // Edit lies one below info now, so the browser goes back one, replaces the entry and goes
    // forward one again.
    await page.setAddress({ id: 8 })
    expect(browser.current().path).toBe('/info')
    await startPages(table, browser)
    browser.back()
    await flushPromises()
    expect(open()).toEqual(['/edit?id=8'])
    // The query is read back from the address, which turns the number 8 into text.
    expect(topPage.value!.query).toEqual({ id: '8' })
  })

  it('keeps the records of open pages, however many others came since', async () => {
    await push('/edit', { model: { name: '成都' } })
    // Each list is kept as a record, and 30 are more than the 10 unused ones that are spared. The
    // record of edit survives because its page is alive.
    for (let other = 0; other < 30; other++) {
      await push('/info', { other: [other] })
      await back()
    }
    await startPages(table, browser)
    expect(topPage.value!.query.model).toEqual({ name: '成都' })
  })

  it('keeps the records of the pages below after a reload, however often a page takes a new one', async () => {
    await push('/list', { model: { name: '成都' } })
    await push('/info')
    await startPages(table, browser)
    // After the reload nothing alive names the record of list, so it counts as unused. It stays
    // because info takes one new record and then writes over it, where 30 new ones would have
    // pushed it out.
    for (let typed = 0; typed < 30; typed++)
      await topPage.value!.setAddress({ entered: [typed] })
    await startPages(table, browser)
    expect(topPage.value!.query).toEqual({ entered: [29] })
    browser.back()
    await flushPromises()
    expect(topPage.value!.query.model).toEqual({ name: '成都' })
  })

  it.each([
    ['goes back to a page that lies right below', '/info?id=7', ['/home', '/info?id=7']],
    ['puts a page that lies elsewhere in the place of the top one', '/info?id=8', ['/home', '/info?id=7', '/info?id=8']],
  ])('%s, also after a reload', async (_, wanted, paths) => {
    // After a reload the stack holds only the top page, so the path below is looked up by going
    // back one in the browser and returning.
    for (const reloads of [false, true]) {
      await start()
      await push('/info?id=7')
      await push('/list')
      if (reloads)
        await startPages(table, browser)
      await backOrReplace(wanted)
      expect(open().at(-1)).toBe(wanted)
      // The guard is skipped, and what lies past the top is cut: after going back, list is still
      // there as the browser's forward.
      expect(browser.entries.slice(1, topPage.value!.depth + 1).map(({ path }) => path === '/' ? '/home' : path)).toEqual(paths)
    }
  })

  it('makes room for the keyboard, unless a page keeps still', async () => {
    const page = topPage.value!
    const room = () => document.querySelector<HTMLElement>('.page-body')!.style.marginBottom
    system.keyboardHeight = 300
    await nextTick()
    expect(room()).toBe('300px')
    page.still.value = true
    await nextTick()
    expect(room()).toBe('')
    // The height is shared by all tests, so it is put back.
    system.keyboardHeight = 0
  })

  it('shows the page for unknown paths', async () => {
    await push('/nowhere?id=1')
    // A path without a page of its own still opens, with the `notFound` entry in its place.
    expect(topPage.value!.entry.path).toBe('lost')
  })
})
