/*
 * Builds the small app of tests/kit, serves it locally and tries in a real browser what pages
 * expect of it: the page stack, sheets, touch, scrolling, stored files, fields and maps. Build,
 * servers and browser are shared by these tests and started once, in an order where each step
 * needs the address of the one before. A test opens a phone of its own at a path and acts through
 * taps, raw touches or `window.kit`, the app's functions inside the page. Results are mostly
 * polled, because pages slide and lists glide.
 */
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import type { PreviewServer } from 'vite'
import type { Mood } from './standIn'
import { Buffer } from 'node:buffer'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { drag, openBrowser } from './browser'
import { startStandIn } from './standIn'

// What pages rely on, tried in a real browser with the small app in tests/kit.

/** Where the pages' pictures come from. */
const store = createServer((_, answer) => answer.end())
let outDir: string
let server: PreviewServer
let address: string
let browser: Awaited<ReturnType<typeof openBrowser>>

beforeAll(async () => {
  outDir = await mkdtemp(join(tmpdir(), 'kit-'))
  // Build and preview share this object, so the preview serves the very folder that was built.
  // Vite empties a folder outside its root only when told to.
  const app = { configFile: 'vite.config.ts', root: 'tests/kit', publicDir: false, logLevel: 'warn', build: { outDir, emptyOutDir: true, rolldownOptions: { input: 'tests/kit/index.html' } } } as const
  await build(app)
  // Port 0 lets the system choose a free one. The store must be listening before the preview
  // starts, whose proxy needs the number.
  await new Promise<void>(resolve => store.listen(0, 'localhost', resolve))
  const { port } = store.address() as AddressInfo
  // Through the proxy the pictures come from the app's own address. The store answers any path
  // with an empty body, which is enough to see that something was asked for.
  server = await preview({ ...app, preview: { port: 0, host: 'localhost', proxy: { '/store': `http://localhost:${port}` } } })
  // Paths begin with a slash of their own, and `pathOf` cuts by this length.
  address = server.resolvedUrls!.local[0]!.replace(/\/$/, '')
  browser = await openBrowser(address)
})
afterAll(async () => {
  // The browser goes first, so that no open page still holds a connection when the servers close.
  await browser.close()
  await server.close()
  store.close()
  await rm(outDir, { recursive: true, force: true })
})

const pathOf = (phone: Page) => phone.url().slice(address.length)
/**
 * The app's own stack, the page on top last. It is compared with the browser's address, as the two
 * can get out of step.
 */
const open = (phone: Page) => phone.evaluate(() => window.kit.pages().map(page => page.fullPath))
/** The browser's own back; the app may hold it. */
const goBack = (phone: Page) => phone.evaluate(() => history.back())
/**
 * A covered page may have a button of the same name; the last one belongs to the page on top.
 */
const tap = (phone: Page, name: string) => phone.getByRole('button', { name, exact: true }).last().tap()

/** On the page that came last, where another one is still sliding away. */
const see = (phone: Page, text: string) => phone.getByText(text).last().waitFor()

describe('the page stack', () => {
  it('finds a covered page as it was left', async () => {
    const phone = await browser.phone('/list')
    await phone.getByPlaceholder('备注').fill('写了一半')
    await phone.getByRole('button', { name: '第20行' }).scrollIntoViewIfNeeded()
    const offset = () => phone.locator('[data-route="/list"] .page-body').evaluate(area => area.scrollTop)
    const before = await offset()
    // A list that had hardly moved would seem well kept even if it began at the top again.
    expect(before).toBeGreaterThan(300)
    await tap(phone, '第20行')
    await see(phone, '计划{"days":[20]}')
    await goBack(phone)
    // The page counts how often it was shown, so the second showing tells that the way back is
    // done.
    await see(phone, '显示2次')
    // Read once and without polling: the place must be right as soon as the page shows, not glide
    // there later.
    expect([await offset(), await phone.getByPlaceholder('备注').inputValue()]).toEqual([before, '写了一半'])
  })

  it('agrees with back, forward, reload and a link in a new tab', async () => {
    const phone = await browser.phone()
    await tap(phone, '去列表')
    await tap(phone, '第1行')
    await see(phone, '计划{"days":[1]}')
    await phone.reload()
    // The plan isn't part of the address `/edit?id=1`, so it must have been kept beside it to
    // outlast the reload.
    await see(phone, '计划{"days":[1]}')
    await tap(phone, '返回')
    await expect.poll(() => pathOf(phone)).toBe('/list')
    // The browser opens a page that the app had already closed, and it must have its plan again.
    await phone.evaluate(() => history.forward())
    await see(phone, '计划{"days":[1]}')
    expect(await open(phone)).toEqual(['/list', '/edit?id=1'])

    // A relaunch leaves a single page. Back from there asks whether to leave, and after 取消 both
    // the stack and the address must be what they were.
    await phone.evaluate(() => window.kit.relaunch('/list?from=login'))
    await goBack(phone)
    await see(phone, '退出？')
    await tap(phone, '取消')
    expect([await open(phone), pathOf(phone)]).toEqual([['/list?from=login'], '/list?from=login'])

    const other = await browser.phone('/?from=poster')
    await other.getByRole('button', { name: '去列表' }).waitFor()
  })

  it('comes back from a relaunch with the record that the page had', async () => {
    const phone = await browser.phone('/list')
    await tap(phone, '第2行')
    await see(phone, '计划{"days":[2]}')
    await phone.evaluate(() => window.kit.relaunch('/me'))
    // Only the address is given this time; the days come from what the page had under it before.
    await phone.evaluate(() => window.kit.relaunch('/edit?id=2'))
    await see(phone, '计划{"days":[2]}')
  })

  it('lets a page ask before any back, also as the only one', async () => {
    const phone = await browser.phone('/list')
    await tap(phone, '第3行')
    // The browser's back and the page's own button must both ask. 取消 leaves the page and its
    // address in place, so the second round starts from the same state.
    for (const leave of [() => goBack(phone), () => tap(phone, '返回')]) {
      await phone.getByPlaceholder('名称').fill('新')
      await leave()
      await see(phone, '放弃修改？')
      await tap(phone, '取消')
      expect([await open(phone), pathOf(phone)]).toEqual([['/list', '/edit?id=3'], '/edit?id=3'])
    }
    // The name typed in the last round is still there, so this back asks once more.
    await goBack(phone)
    await tap(phone, '确定')
    await expect.poll(() => pathOf(phone)).toBe('/list')

    const only = await browser.phone('/edit')
    await only.getByPlaceholder('名称').fill('新')
    await tap(only, '返回')
    await see(only, '放弃修改？')
    await tap(only, '确定')
    // With no page below it, the way back leads to the home page.
    await expect.poll(() => pathOf(only)).toBe('/home')
  })

  it('goes on after a leave that the browser could not grant', async () => {
    const phone = await (await browser.phone()).context().newPage()
    // Without the blank page that a new window starts with.
    await phone.evaluate(address => location.replace(address), address)
    await tap(phone, '去列表')
    await goBack(phone)
    await see(phone, '去列表')
    // This window has no earlier entry, so after 确定 the browser stays where it is. The app must
    // not go on waiting for a leave that never comes.
    await goBack(phone)
    await tap(phone, '确定')
    await tap(phone, '去列表')
    await expect.poll(() => open(phone)).toEqual(['/home', '/list'])
    await goBack(phone)
    await expect.poll(() => open(phone)).toEqual(['/home'])
  })

  it('hands a tab its wish, on its first opening too', async () => {
    const phone = await browser.phone('/list')
    // The wish is handed over as an object here and as a query further down. The first keeps the
    // number 2, the second arrives as the text "3". 打开1次 both times shows that the tab is opened
    // once and then reused.
    await phone.evaluate(() => window.kit.switchTab('/me', { pane: 2 }))
    await see(phone, '打开1次 {"pane":2}')
    await tap(phone, 'home')
    await phone.evaluate(() => window.kit.switchTab('/me?pane=3'))
    await see(phone, '打开1次 {"pane":"3"}')
  })

  it('refreshes a page that is pulled down', async () => {
    const phone = await browser.phone('/list')
    await see(phone, '刷新0次')
    await drag(phone, [200, 200], [200, 400])
    await see(phone, '刷新1次')
  })
})

it('fetches the picture of a bar that stays while its page scrolls', async () => {
  const phone = await browser.phone('/list')
  // The list of loaded resources names the picture even if it can't be drawn, and here its content
  // is empty.
  await expect.poll(() => phone.evaluate(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('/store/stays.jpg')))).toBe(true)
})

it('back closes sheets one by one, and finds them open on return', async () => {
  const phone = await browser.phone('/sheets')
  await tap(phone, '打开')
  await tap(phone, '再打开')
  // Sooner it would count as the second of a double tap.
  await phone.waitForTimeout(400)
  await tap(phone, '去列表')
  await see(phone, '显示1次')
  await goBack(phone)
  await expect.poll(() => open(phone)).toEqual(['/sheets'])
  const sheets = phone.getByRole('dialog')
  // The count comes first, then one step back: two sheets, one, none. The last step finds no sheet
  // to close and reaches the question about leaving.
  for (const left of [2, 1, 0]) {
    await expect.poll(() => sheets.count()).toBe(left)
    await goBack(phone)
  }
  await see(phone, '退出？')
})

it('a sheet that sinks takes no second tap', async () => {
  const phone = await browser.phone('/sheets')
  await tap(phone, '打开')
  const button = phone.getByRole('button', { name: '送出' })
  await phone.waitForTimeout(400)
  // The place is measured while the sheet is at rest. Both taps go to that point of the screen, as
  // a tap through the locator would wait for the button or follow it.
  const { x, y } = (await button.boundingBox())!
  await phone.touchscreen.tap(x + 20, y + 20)
  await phone.touchscreen.tap(x + 20, y + 20)
  await button.waitFor({ state: 'hidden' })
  await see(phone, '送出1次')
})

it('a page with something to share has a button for it in its bar', async () => {
  const phone = await browser.phone('/sheets?id=7')
  // Replaces the phone's own share function, whose window a test can't read. What it is given is
  // laid down on `document` and fetched from there.
  await phone.evaluate(() => Object.assign(navigator, { share: async (card: ShareData) => Object.assign(document, { shared: card }) }))
  await tap(phone, '分享')
  expect(await phone.evaluate(() => (document as unknown as { shared: ShareData }).shared)).toEqual({ title: '从menu分享', url: `${address}/sheets?id=7` })
  // Sharing must not open a page or change the address.
  expect(await open(phone)).toEqual(['/sheets?id=7'])
})

it('a keyboard reaches what is on top, and finds each thing again as it left it', async () => {
  const phone = await browser.phone('/sheets')
  const focused = () => phone.evaluate(() => document.activeElement?.textContent.trim())
  const press = async (...keys: string[]) => {
    for (const key of keys)
      await phone.keyboard.press(key)
  }
  await tap(phone, '打开')
  await see(phone, '第一层')
  await press('Tab', 'Enter')
  await see(phone, '第二层')
  // Goes round the open sheet with Tab. 打开 and 再打开 both end in the same two characters, so the
  // pattern catches either of the covered buttons.
  for (let stop = 0; stop < 4; stop++) {
    await press('Tab')
    expect(await focused()).not.toMatch(/打开$/)
  }
  await phone.getByRole('button', { name: '去列表' }).focus()
  await press('Enter')
  await see(phone, '第20行')
  expect(await phone.evaluate(() => document.activeElement?.closest('.page')?.getAttribute('data-route'))).toBe('/list')
  await goBack(phone)
  await expect.poll(focused).toBe('去列表')
  // The page that slides away must be gone first, so the focus is no longer in motion when the
  // pictures open.
  await phone.locator('[data-route="/list"]').waitFor({ state: 'detached' })
  await phone.evaluate(() => window.kit.previewImages(['/store/stays.jpg']))
  await expect.poll(focused).not.toBe('去列表')
  await press('Tab', 'Escape')
  await expect.poll(focused).toBe('去列表')
  // Each Escape closes the uppermost sheet and gives the focus back to the button that opened it:
  // 再打开 for the second, 打开 for the first.
  await press('Escape')
  await expect.poll(focused).toBe('再打开')
  await press('Escape')
  await expect.poll(focused).toBe('打开')
  // `void` drops what `loading` gives back, so the call doesn't wait for it. 打开 still has the
  // focus, yet Enter must not open its sheet while the notice is up.
  await phone.evaluate(() => void window.kit.loading('处理中...'))
  await press('Enter')
  await phone.evaluate(() => window.kit.hideLoading())
  await expect.poll(() => phone.getByRole('dialog').count()).toBe(0)
})

it('a finger taps, scrolls, presses long and drags, one at a time', async () => {
  const phone = await browser.phone('/touch')
  const told = () => phone.locator('output').textContent()
  const offset = () => phone.locator('.page-body').evaluate(area => area.scrollTop)
  await phone.touchscreen.tap(200, 400)
  await expect.poll(told).toBe('点')
  // The finger goes up and the page scrolls. The record further down holds no second 点, so this
  // must not count as a tap.
  await drag(phone, [200, 600], [200, 400])
  await expect.poll(offset).toBeGreaterThan(100)
  // A finger that stops a gliding page does nothing else.
  await phone.waitForTimeout(1000)
  const scrolled = await offset()
  await drag(phone, [200, 600], [200, 450], 500)
  // 600 to 450 makes -150. The long press comes before the drag, and the page itself stays where
  // it was.
  await expect.poll(told).toBe('点,长按,拖-150')
  expect(await offset()).toBe(scrolled)
})

it('a row carried to the edge takes the list along, and stays under the finger', async () => {
  const phone = await browser.phone('/sort')
  const row = phone.getByText('地点2', { exact: true })
  const rowTop = async () => (await row.boundingBox())!.y
  const area = phone.locator('.scroll-area .scroll-area')
  const before = await rowTop()
  // Playwright's own touchscreen only taps. Holding and moving in separate steps needs the
  // browser's protocol.
  const finger = await phone.context().newCDPSession(phone)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number, y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  // The finger takes the row 20 pixels below its upper edge, and that distance must last until it
  // lets go.
  await touch('touchStart', { x: 100, y: before + 20 })
  // Long enough for a long press, which picks the row up; moving sooner would scroll the list.
  await phone.waitForTimeout(500)
  await touch('touchMove', { x: 100, y: 400 })
  await touch('touchMove', { x: 100, y: 730 })
  // The finger rests at 730 and sends nothing more, so the list has to go on scrolling by itself.
  await expect.poll(() => area.evaluate(area => area.scrollTop)).toBeGreaterThan(500)
  // 730 less the 20 between the row's edge and the finger. The precision of 0 allows less than
  // half a pixel.
  expect(await rowTop()).toBeCloseTo(710, 0)
  await touch('touchEnd')
  const order = await area.locator('p').allTextContents()
  // Compares the whole text, since 地点2 is also the beginning of names such as 地点20. A row that got
  // lost would give -1 and fail too.
  expect(order.findIndex(text => text.trim() === '地点2')).toBeGreaterThan(14)
  // The list must scroll by finger again after the row has been let go.
  await expect.poll(() => area.getAttribute('class')).not.toContain('locked')
})

it('rows stay under the eye while older ones come in front', async () => {
  const phone = await browser.phone('/rows')
  // Measured from the upper edge of the area that scrolls, so 0 means that the row is right at its
  // top.
  const top = () => phone.locator('#row115').evaluate(row => row.getBoundingClientRect().top - row.closest('.scroll-area')!.getBoundingClientRect().top)
  // Also to where it has been sent before.
  for (const rows of [40, 50]) {
    await tap(phone, '看115')
    await expect.poll(top).toBe(0)
    // 30 pixels further down, so the row stands at -30. With older rows put in front it must still
    // do so, though the offset of the area itself has to grow by their height.
    await phone.locator('.scroll-area .scroll-area').evaluate(area => area.scrollBy(0, 30))
    await tap(phone, '更早')
    await expect.poll(() => phone.locator('.scroll-area .scroll-area p').count()).toBe(rows)
    // Not polled: the row may not jump even for a moment once the new ones are there.
    expect(await top()).toBe(-30)
  }
})

it('swiped lists below a head each keep their place', async () => {
  const phone = await browser.phone('/lists')
  const area = phone.locator('[data-route="/lists"] .page-body')
  const scrollTo = (top: number) => area.evaluate((area, top) => area.scrollTo(0, top), top)
  const offset = () => area.evaluate(area => Math.round(area.scrollTop))
  const chosen = () => phone.getByRole('tab', { selected: true }).textContent()
  await phone.getByText('计划1', { exact: true }).waitFor()
  await scrollTo(900)
  await drag(phone, [330, 500], [60, 500])
  await expect.poll(chosen).toContain('笔记')
  // 笔记 hasn't been opened before and begins at 300, not at the 900 of its neighbour. Later 计划 is
  // found at 900 again and 笔记 at its own 500, by swipe as well as by tab.
  await expect.poll(offset).toBe(300)
  await scrollTo(500)
  await drag(phone, [60, 500], [330, 500])
  await expect.poll(chosen).toContain('计划')
  await expect.poll(offset).toBe(900)
  await phone.getByRole('tab', { name: '笔记' }).tap()
  await expect.poll(offset).toBe(500)
})

it('picked pictures outlast a reload, as long as something speaks of them', async () => {
  const phone = await browser.phone('/list')
  // The wait begins before the picking, and the picking isn't awaited until the files are handed
  // over. In another order the chooser could be missed, or both would wait for each other.
  const asked = phone.waitForEvent('filechooser')
  const picking = phone.evaluate(() => window.kit.pickImages({ count: 2 }))
  // b comes before a, so an order by name would be noticed: pictures must come back as they were
  // picked.
  await (await asked).setFiles(['b', 'a'].map(name => ({ name: `${name}.png`, mimeType: 'image/png', buffer: Buffer.from(name) })))
  const picked = await picking
  // If picking fails, the list is empty and the comparison after the reload fails.
  const paths = picked.ok ? picked.value.map(file => file.path) : []
  const read = () => phone.evaluate(paths => Promise.all(paths.map(async path => (await window.kit.files.read(path))?.text())), paths)
  // They are usable at once, and written meanwhile.
  await phone.waitForTimeout(1000)
  await phone.reload()
  expect(await read()).toEqual(['b', 'a'])
  await phone.evaluate(async ([path]) => {
    // The draft names only the first path, the picture b. `sweep` removes what nothing speaks of,
    // so a is read as undefined afterwards.
    await window.kit.bigStorage.set('draft_a', { images: [path] })
    await window.kit.files.sweep()
  }, paths)
  await phone.reload()
  expect(await read()).toEqual(['b', undefined])
})

it('files and large values are there again after the phone has closed their databases', async () => {
  const phone = await browser.phone('/list')
  const path = await phone.evaluate(() => window.kit.files.keep(new Blob(['picked']), 'png'))
  await phone.evaluate(() => window.kit.bigStorage.set('draft_a', [1]))
  // Nothing but the database has it now.
  await phone.reload()
  // Three questions in a row: the file's content, whether it counts as gone, and the large value.
  const state = () => phone.evaluate(async path => [await (await window.kit.files.read(path))?.text(), await window.kit.files.isGone(path), await window.kit.bigStorage.get('draft_a')], path)
  expect(await state()).toEqual(['picked', false, [1]])

  /** Closes the database at its next uses. */
  const closeAt = (uses: number) => phone.evaluate((uses) => {
    // Replaced on the prototype, so uses of any database of this page count together. The original
    // then runs on a closed database and throws.
    const { transaction } = IDBDatabase.prototype
    let left = uses
    IDBDatabase.prototype.transaction = function (...given) {
      if (left-- > 0)
        this.close()
      return transaction.apply(this, given)
    }
  }, uses)
  // A single closing must not be felt: the database is opened again and the question repeated.
  await closeAt(1)
  expect(await state()).toEqual(['picked', false, [1]])
  await closeAt(6)
  // Six closings outlast the repeats. The answers are empty, but `isGone` stays false, since a
  // database that can't be read doesn't prove that a file was deleted.
  expect(await state()).toEqual([undefined, false, ''])
  // The closings are used up, and what seemed empty is there again: a failed read has deleted
  // nothing.
  expect(await state()).toEqual(['picked', false, [1]])
})

it('large values outlast a reload, and a page opens again under its new address', async () => {
  const phone = await browser.phone('/edit')
  // More characters than browsers usually allow in localStorage.
  const size = 6_000_000
  expect(await phone.evaluate(size => window.kit.bigStorage.set('draft_1', '山'.repeat(size)), size)).toBe(true)
  // The page exchanges its address while open, from `/edit` to `/edit?id=7`. The plan isn't
  // visible there, yet the reload must find it under the new address.
  await phone.evaluate(() => window.kit.topPage.value!.setAddress({ id: 7, plan: { days: [7] } }))
  await phone.reload()
  await see(phone, '计划{"days":[7]}')
  expect(pathOf(phone)).toBe('/edit?id=7')
  // Only the length is fetched, not the six million characters.
  expect(await phone.evaluate(async () => (await window.kit.bigStorage.get('draft_1') as string).length)).toBe(size)
  expect(await phone.evaluate(() => window.kit.bigStorage.keys())).toEqual(['draft_1'])
})

it('a form keeps what its fields are given, in the form that the record wants', async () => {
  const phone = await browser.phone('/fields')
  const form = async () => JSON.parse(await phone.locator('output').textContent() ?? '')
  // Typed key by key, because the field sorts out the input as it comes. The letter and the
  // trailing dot fall away: the record gets the number 12, the field shows 12.
  await phone.getByPlaceholder('预算').pressSequentially('1a2.')
  expect([(await form()).price, await phone.getByPlaceholder('预算').inputValue()]).toEqual([12, '12'])
  await phone.getByPlaceholder('备注').fill('看日出')
  await see(phone, '3/200')
  await tap(phone, '清空')
  await phone.getByText('公开').tap()
  await phone.getByText('分享').tap()
  await phone.getByText('周二').tap()
  await phone.getByText('同意协议').tap()
  await phone.getByLabel('2星').tap()
  await tap(phone, '文字颜色')
  await tap(phone, '深蓝色')
  await tap(phone, '城市 请选择')
  await phone.getByText('浙江').tap()
  await phone.getByText('宁波').tap()
  await phone.waitForTimeout(500)
  await tap(phone, '确定')
  // 90300 seconds are 86400 + 3600 + 300, a day, an hour and five minutes. Choosing 2天 turns only
  // the first wheel, so hour and minutes stay and the sum becomes 176700.
  await tap(phone, '时长 90300秒')
  await phone.getByText('2天').tap()
  await phone.waitForTimeout(500)
  await tap(phone, '确定')
  // Compares the whole record, so types count as well: 0 and not false for 公开, true for 同意协议, and
  // lists for days and city.
  expect(await form()).toEqual({
    name: '',
    price: 12,
    note: '看日出',
    open: 0,
    agreed: true,
    days: ['mon', 'tue'],
    kind: 'share',
    people: 2,
    score: 2,
    colour: 'rgba(0,0,128,1)',
    city: ['浙江', '宁波'],
    start: 0,
    span: 2 * 86400 + 3600 + 300,
  })
})

it('the keyboard leaves the field in view', async () => {
  const phone = await browser.phone('/edit')
  const field = phone.getByPlaceholder('名称')
  await field.tap()
  // No real keyboard rises here. The visible height is overridden on the object and a resize is
  // sent, which is how a page learns of one: with 320 the phone keeps 524 of its 844 pixels.
  const setKeyboard = (height: number) => phone.evaluate((height) => {
    Object.defineProperty(visualViewport, 'height', { configurable: true, value: innerHeight - height })
    visualViewport!.dispatchEvent(new Event('resize'))
  }, height)
  await setKeyboard(320)
  const foot = () => field.evaluate(element => element.getBoundingClientRect().bottom)
  // The lower edge of the field must lie at 524 or above, or the keyboard would cover it.
  await expect.poll(foot).toBeLessThanOrEqual(844 - 320)
  expect(await phone.evaluate(() => window.kit.system.keyboardHeight)).toBe(320)
  await setKeyboard(0)
  expect(await phone.evaluate(() => window.kit.system.keyboardHeight)).toBe(0)
})

it('a map tells fingers from programs, and outlives other pages and sizes', async () => {
  const phone = await browser.phone('/map')
  const told = phone.locator('output')
  await phone.getByText('150号', { exact: true }).tap()
  await expect.poll(() => told.textContent()).toContain('点了150')
  await drag(phone, [200, 400], [200, 700])
  // The map follows the finger down, so its centre moves north, from 30.66 to 30.7 or 30.8 and
  // something. The zoom stays at 12.5, and 手 marks the move as made by hand.
  await expect.poll(() => told.textContent()).toMatch(/手 30\.[78]\d 12\.5/)
  await tap(phone, '回到城市')
  await expect.poll(() => told.textContent()).toContain('程序 30.66 12.5')
  // A second map opens above the first. After going back the first one must still work, which the
  // following steps try.
  await phone.evaluate(() => window.kit.push('/map'))
  await expect.poll(() => open(phone)).toHaveLength(2)
  await goBack(phone)
  await tap(phone, '半屏')
  // Half the height must change neither the centre nor the zoom.
  await expect.poll(() => told.textContent()).toContain('30.66 12.5')
  await tap(phone, '看一点')
  await expect.poll(() => told.textContent()).toContain('程序 30.66 15.0')
})

// The number tells what to expect: 0 for tiles, 1 for the cities drawn in their place.
it.each<[Mood, number]>([['well', 0], ['refusing', 1], ['silent', 1]])('a map whose tiles answer %s shows them, or land and cities', async (mood, cities) => {
  const standIn = await startStandIn()
  standIn.state.mood = mood
  // The mood is set before the page opens, so that the first tile is already asked for under it.
  // The app learns the address of the tiles from its query.
  const phone = await browser.phone(`/map?tiles=${standIn.settings.MAP_TILES}`)
  const tiles = phone.locator('.leaflet-tile-loaded')
  // Waits for whichever of the two is expected. The next line then makes sure that the other one
  // isn't shown as well.
  await expect.poll(() => cities ? phone.getByText('成都', { exact: true }).count() : tiles.count()).toBeGreaterThan(0)
  expect([await phone.locator('.map-city').count() > 0, await tiles.count() > 0]).toEqual([!!cities, !cities])
  standIn.stop()
})
