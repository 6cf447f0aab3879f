/*
 * Plays a visitor on the home page: browsing the feed, signing in on the way to a like, swiping
 * between the two sides, and opening the app without a network. Whether the feed is found where it
 * was left is measured by the height of one card on the screen, before leaving and after coming
 * back, with 40 pixels of tolerance. Cards are looked up by name through `cardOf`, because their
 * position in the list may change. The tests without a network first visit online what they expect
 * to find later.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { button, drag, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/**
 * `hasText` matches a part of the text, so a name that also occurs in another card would match
 * both.
 */
const cardOf = (phone: Page, name: string) => phone.locator('[data-card]', { hasText: name })
/**
 * Counted from the top of the screen, not of the list, so it changes with scrolling. A card that
 * isn't there has no box, and the line throws.
 */
const heightOf = async (phone: Page, name: string) => (await cardOf(phone, name).boundingBox())!.y

it('a stranger browses, signs in to like a plan, and finds the feed where it was left', async () => {
  const phone = await lumatra.phone()
  // The tips about plans have been read.
  await phone.evaluate(() => localStorage.setItem('firstPlanTips', 'true'))
  await phone.getByText('发现Lumatra').waitFor()
  const cards = phone.locator('[data-card]')
  // Scrolling to the last card makes the feed fetch more. The count is taken after each scroll,
  // and at 25 or more it ends.
  for (let seen = 0; seen < 25; seen = await cards.count())
    await cards.last().scrollIntoViewIfNeeded()
  const card = cards.nth(8)
  const heading = card.getByRole('heading')
  const name = (await heading.textContent())!.trim()
  /** The trial leaves the card where a finger reaches it. */
  async function placeOfCard() {
    // A trial does everything but the tap, scrolling included. The height is measured after that,
    // so the real tap doesn't shift the list any more.
    await heading.tap({ trial: true })
    return heightOf(phone, name)
  }

  let height = await placeOfCard()
  // `height` is read at the time of the call, so after the second measurement the same function
  // compares with the new value.
  const moved = async () => Math.abs(await heightOf(phone, name) - height)
  await heading.tap()
  await phone.waitForURL(/travels\/info\?id=\d+/)
  await phone.goBack()
  await expect.poll(moved).toBeLessThan(40)

  height = await placeOfCard()
  await heading.tap()
  const like = phone.getByRole('button', { name: /^点赞/ })
  // A stranger's tap doesn't like the plan but leads to signing in.
  await like.tap()
  await phone.getByPlaceholder('请输入你的手机号').fill('13912345678')
  await phone.getByRole('button', { name: '发送验证码' }).tap()
  await phone.getByRole('button', { name: '立即注册' }).tap()
  // The code is told on the page. Of a text that ends in 验证码：4821 the last four characters are
  // 4821.
  const told = await phone.getByText(/验证码：\d{4}/).textContent()
  await phone.getByPlaceholder('请输入验证码').fill(told!.slice(-4))
  await phone.getByRole('button', { name: '登录', exact: true }).tap()
  await phone.getByRole('button', { name: '同意并登录' }).tap()
  await phone.waitForURL(/travels\/info\?id=\d+/)
  // The tap before signing in wasn't kept, so the like is given again.
  await like.tap()

  await phone.getByRole('button', { name: '返回' }).tap()
  // The card in the feed must know of the like that was given on the plan's own page.
  await cardOf(phone, name).getByRole('button', { name: /^赞/, pressed: true }).waitFor()
  await expect.poll(moved).toBeLessThan(40)
})

it('a like on a card asks for an account and leads back to that card', async () => {
  const phone = await lumatra.phone()
  await phone.getByText('发现Lumatra').waitFor()
  await phone.getByRole('tab', { name: '生活分享' }).tap()
  // Until the feed has glided in, scrolling to its card would swipe the whole home.
  await phone.locator('[role="tabpanel"][aria-label="生活分享"]:not([inert])').waitFor()
  const name = (await phone.locator('[data-feed="1"] [data-card] h2').nth(7).textContent())!.trim()
  // By its name: the next page of cards changes their order.
  const like = cardOf(phone, name).getByRole('button', { name: /^赞/ })
  // Brings the button into reach first, so that the height measured next still holds when the real
  // tap comes.
  await like.tap({ trial: true })
  const height = await heightOf(phone, name)
  await like.tap()
  await phone.getByRole('button', { name: '使用账号登录' }).tap()
  await phone.getByPlaceholder('请输入你的账号').fill('13800000003')
  await phone.getByPlaceholder('请输入你的密码').fill('246810')
  await phone.getByRole('button', { name: '登录', exact: true }).tap()
  await phone.getByRole('button', { name: '同意并登录' }).tap()
  await cardOf(phone, name).waitFor()
  await expect.poll(async () => Math.abs(await heightOf(phone, name) - height)).toBeLessThan(40)
})

it('a finger moves between both sides, also from within what scrolls', async () => {
  const phone = await lumatra.phone()
  // Only the selected tab matches, so waiting for it is the check itself.
  const side = (name: string) => phone.getByRole('tab', { name, exact: true, selected: true })
  await phone.getByText('发现Lumatra').waitFor()
  await drag(phone, [350, 400], [60, 400])
  await side('朋友圈').waitFor()
  await drag(phone, [60, 400], [350, 400])
  await side('发现').waitFor()
})

it('the app opens without a network, tells so, and goes on when there is one again', async () => {
  const phone = await lumatra.phone('/', 'allow')
  await phone.getByText('发现Lumatra').waitFor()
  // Resolves once a worker is active. Going offline earlier would leave nothing to answer the
  // reload.
  await phone.evaluate(() => navigator.serviceWorker.ready)
  await phone.context().setOffline(true)
  await phone.reload()
  await phone.getByText('您的网络似乎有点问题').waitFor()
  await phone.context().setOffline(false)
  // Nothing is tapped or reloaded: the page has to notice by itself that the network is back.
  await phone.getByText('发现Lumatra').waitFor()
  // With the worker active, the address of a shared plan must still lead to the plan's page.
  await phone.goto(`${lumatra.address}/share/plan.php?id=1`)
  await phone.waitForURL(/travels\/info\?id=1/)
})

// The two losses differ. Offline, requests fail at once; with a route that never answers, calls to
// the api stay open without an error, so only the app's own patience can end them.
it.each<[string, (phone: Page) => Promise<unknown>]>([
  ['there is no network', phone => phone.context().setOffline(true)],
  ['the line is dead and the phone doesn\'t notice', phone => phone.route('**/api/**', () => {})],
])('a traveller opens the app and finds his trip where %s', async (_, lose) => {
  const phone = await lumatra.phoneOf('13800000001', '/pages/index/travels', 'allow')
  const [{ id, name }] = await lumatra.call(phone, 'plan/Plan/getMyList', {})
  // Used before and after the loss, and looked up anew each time; of several pages that hold the
  // name, only the visible one counts.
  const card = phone.getByText(name, { exact: true }).filter({ visible: true })
  await card.waitFor()
  // The plan is opened once while the line works, so that there is a last content to show later.
  await phone.goto(`${lumatra.address}/pages/travels/info?id=${id}`)
  const code = phone.getByText('领取码:').filter({ visible: true })
  await code.waitFor()
  await phone.evaluate(() => navigator.serviceWorker.ready)
  await lose(phone)
  await phone.goto(lumatra.address)
  // Strangers have been led away from the home by then.
  await phone.waitForTimeout(2000)
  await button(phone, '计划').tap()
  await button(phone, '我是老手').tap()
  await card.tap()
  await phone.getByText('网络异常，显示上次的内容').waitFor()
  await code.waitFor()
})
