/*
 * Walks one running Lumatra through whole roads in a phone's browser: following a shared link,
 * liking, scrolling by finger, unlocking with a password, passing a plan on and reordering a day.
 * The server starts before the first test and stops after the last, so the tests share what it has
 * stored. A test gets its path from `linkTo`, opens it with `lumatra.phone`, and clears the tips
 * before it touches the plan. Signing in comes at the point where the app asks for it, and state
 * that arrives late is polled for.
 */
import type { Locator, Page } from 'playwright-core'
import { readFile } from 'node:fs/promises'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { drag, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/**
 * Cuts by length alone, so it holds just for pages under `lumatra.address`; the query stays in the
 * result.
 */
const pathOf = (phone: Page) => phone.url().slice(lumatra.address.length)

/**
 * Begins at the screen that offers the ways to sign in. It returns right after the last tap, so
 * the caller has to wait for whatever comes next.
 */
async function signIn(phone: Page) {
  await phone.getByRole('button', { name: '使用账号登录' }).tap()
  await phone.getByPlaceholder('请输入你的账号').fill('13800000002')
  await phone.getByPlaceholder('请输入你的密码').fill('246810')
  await phone.getByText('我已阅读并同意').tap()
  // Without `exact` the name matches as a substring, and 使用账号登录 contains it too.
  await phone.getByRole('button', { name: '登录', exact: true }).tap()
}

/** The first plan that a phone opens comes with tips. */
async function swipeTipsAway(phone: Page) {
  const tips = phone.getByRole('dialog', { name: '使用提示' })
  await tips.locator('img').last().scrollIntoViewIfNeeded()
  await tips.getByRole('button', { name: '我知道了' }).tap()
}

/** A finger on a page that still glides stops it and taps nothing. */
async function untilStill(phone: Page, thing: Locator) {
  const place = async () => (await thing.boundingBox())?.y
  // Two readings 150 ms apart must agree: 412 and then 398 leads to another round, 398 twice ends
  // the wait. A thing without a box reads as undefined both times and counts as still, so pass one
  // that is on show.
  await expect.poll(async () => {
    const before = await place()
    await phone.waitForTimeout(150)
    return await place() === before
  }).toBe(true)
}

/** What a friend gets who is sent the seeded plan of this name. */
async function linkTo(name: string) {
  const body = JSON.stringify({ page: 1, search: name })
  const reply = await fetch(`${lumatra.address}/api/plan/plan/searchPlan`, { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  // Takes the first hit of the search. If the name finds nothing, `plan` is undefined and the test
  // ends here with a TypeError.
  const { data: [plan] } = await reply.json() as { data: { id: number }[] }
  return `/share/plan.php?id=${plan!.id}`
}

it('a friend opens a shared link, signs in to like the plan, and the like is still there after a reload', async () => {
  const phone = await lumatra.phone(await linkTo('敦煌，在沙子上等天亮'))
  await swipeTipsAway(phone)
  const path = pathOf(phone)
  const like = phone.getByRole('button', { name: '点赞' })
  // The token is kept as JSON, hence the inner quotes. With this one in place the tap on the like
  // has to lead to the sign-in, and from there back to `path`.
  await phone.evaluate(() => localStorage.setItem('token', '"expired"'))
  await like.tap()
  await phone.getByRole('button', { name: '使用账号登录' }).waitFor()
  await signIn(phone)
  await expect.poll(() => pathOf(phone)).toBe(path)

  // No fixed start is assumed: the state found first is the measure, so the test holds whether the
  // plan is liked already or not.
  const liked = () => like.getAttribute('aria-pressed')
  const before = await liked()
  await like.tap()
  await expect.poll(liked).not.toBe(before)
  const after = await like.textContent()
  await phone.reload()
  await expect.poll(liked).not.toBe(before)
  expect(await like.textContent()).toBe(after)
})

it('a plan grows under the finger to its last day, and is paged through from the first', async () => {
  const phone = await lumatra.phone(await linkTo('成都：四天吃十六顿'))
  await swipeTipsAway(phone)
  const days = phone.getByRole('navigation', { name: '天数' }).getByRole('button')
  const lastDay = phone.getByRole('heading', { name: (await days.last().locator('span').textContent())! })
  // Each round drags 500 px upwards and then looks for the last heading. Infinity keeps the poll
  // going while there is none, so the readings may run Infinity, Infinity, 640, and the last one
  // ends it. The rounds include the drags, hence more time than the configured 10 seconds.
  await expect.poll(async () => {
    await drag(phone, [190, 700], [190, 200])
    return await lastDay.isVisible() ? (await lastDay.boundingBox())!.y : Infinity
  }, { timeout: 20_000 }).toBeLessThan(700)
  // The buttons come back with the first turn.
  await drag(phone, [190, 300], [190, 360])
  await untilStill(phone, lastDay)
  await phone.getByRole('button', { name: '进入第一天' }).tap()
  // It stands in the place of the button before it, where a double tap counts once.
  await phone.waitForTimeout(400)
  await phone.getByRole('button', { name: '下一天' }).tap()
  // Entering the first day and going one further presses the third button, so the strip has one
  // button ahead of the first day.
  await expect.poll(() => days.nth(2).getAttribute('aria-pressed')).toBe('true')
  const strip = await days.first().boundingBox()
  expect(strip!.y).toBeLessThan(100)
})

it('a plan opens by its password', async () => {
  const phone = await lumatra.phone(await linkTo('陶艺小队的景德镇周末'))
  await phone.getByPlaceholder('密码', { exact: true }).fill('2580')
  await phone.getByRole('button', { name: '确认' }).tap()
  await signIn(phone)
  // Nobody has to type it twice.
  await expect.poll(() => phone.getByPlaceholder('密码', { exact: true }).inputValue()).toBe('2580')
  await phone.getByRole('button', { name: '确认' }).tap()
  await swipeTipsAway(phone)
  await phone.getByText('先看再动手').first().waitFor()
})

it('a plan is passed on as a photo of its poster and as a link', async () => {
  const phone = await lumatra.phone(await linkTo('敦煌，在沙子上等天亮'))
  // Needed before the page reads the clipboard further down, which a browser otherwise refuses or
  // asks about.
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await swipeTipsAway(phone)
  const path = pathOf(phone)
  await phone.getByRole('button', { name: '分享', exact: true }).tap()
  await phone.getByRole('button', { name: '生成海报' }).tap()
  await phone.getByAltText('海报').waitFor()
  // The wait is set up before the tap and awaited after it; set up later, it could miss the
  // download.
  const saved = phone.waitForEvent('download')
  await phone.getByRole('button', { name: '保存到相册' }).tap()
  const photo = await readFile(await (await saved).path())
  // A PNG starts with the byte 0x89 and then these three letters, so bytes 1 to 3 are read.
  expect(photo.toString('latin1', 1, 4)).toBe('PNG')
  await phone.getByRole('button', { name: '我知道了' }).tap()
  await phone.getByRole('button', { name: '关闭' }).last().tap()

  await phone.getByRole('button', { name: '复制链接' }).tap()
  await phone.getByText('复制成功').waitFor()
  // Opens what was really copied, so the link is tested as the receiver would use it.
  await phone.goto(await phone.evaluate(() => navigator.clipboard.readText()))
  expect(pathOf(phone)).toBe(path)
})

it('a day is put into another order on the map, on foot from place to place, and the plan keeps it', async () => {
  const phone = await lumatra.phone(await linkTo('西湖边的三个早晨'))
  await swipeTipsAway(phone)
  await phone.getByRole('button', { name: '点赞' }).tap()
  await signIn(phone)
  await phone.getByRole('button', { name: '编辑计划' }).first().tap()
  await phone.getByRole('navigation', { name: '编辑计划' }).getByRole('button', { name: '地图' }).tap()
  await phone.getByRole('button', { name: '连线' }).tap()
  await phone.getByRole('radio', { name: '步行模式' }).tap()
  await phone.getByText('路线规划完毕').waitFor()
  // Neither `count` nor `allTextContents` waits for anything, which is why the finished route is
  // awaited first.
  expect(await phone.getByText('下一站').count()).toBeGreaterThan(1)

  const rows = phone.locator('.sort-row strong')
  const [first, second, third] = await rows.allTextContents()
  const middle = async (row: number) => {
    const { x, y, width, height } = (await rows.nth(row).boundingBox())!
    return [x + width / 2, y + height / 2] as [number, number]
  }
  // The third row goes to the place of the first and pushes the others down: A, B, C becomes C, A,
  // B. Both middles are measured before the finger goes down.
  await drag(phone, await middle(2), await middle(0), 500)
  await expect.poll(async () => (await rows.allTextContents()).slice(0, 3)).toEqual([third, first, second])
  await phone.getByRole('button', { name: '保存', exact: true }).tap()
  await phone.getByRole('button', { name: '查看计划' }).tap()
  await phone.getByRole('navigation', { name: '计划导航' }).getByRole('button', { name: '地图' }).tap()
  // Reads the order from the list of the viewing page, not from the editor's rows, so it shows
  // what was saved.
  await expect.poll(async () => (await phone.locator('.place-row strong').allTextContents())[0]).toBe(third)
})
