/*
 * Leads one account through its whole life in a phone-sized browser: joining, filling in the
 * profile, changing the number, deleting the account and joining again. The hooks give each test
 * its own server and browser in `lumatra`, which `register` reads for its address. Codes are taken
 * from the message that the page itself shows. The steps build on each other: the number taken
 * midway is the one that is deleted and registered anew at the end.
 */
import type { Page } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { button, pickPhoto, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
// A second try needs numbers that nobody has.
beforeEach(async () => void (lumatra = await startLumatra()))
afterEach(() => lumatra.stop())

/** Has a code sent and types it in. */
async function confirmByCode(phone: Page) {
  // Pages beneath may keep a field with the same placeholder, so only the visible one is filled.
  // The code is the last four characters of the message.
  await button(phone, '发送验证码').tap()
  const told = await phone.getByText(/验证码：\d{4}/).last().textContent()
  await phone.getByPlaceholder('请输入验证码').filter({ visible: true }).fill(told!.slice(-4))
}

async function register(phone: Page, mobile: string) {
  await phone.goto(`${lumatra.address}/pages/login/login`)
  await phone.getByPlaceholder('请输入你的手机号').fill(mobile)
  await button(phone, '发送验证码').tap()
  await button(phone, '立即注册').tap()
  const told = await phone.getByText(/验证码：\d{4}/).textContent()
  await phone.getByPlaceholder('请输入验证码').fill(told!.slice(-4))
  await button(phone, '登录').tap()
  await button(phone, '同意并登录').tap()
  // The tap returns before the app has changed pages, so the path is polled.
  await expect.poll(() => new URL(phone.url()).pathname).toBe('/pages/index/index')
}

it('somebody joins, tells of himself, changes his number and leaves no trace on the phone', async () => {
  const phone = await lumatra.phone()
  await register(phone, '13912340001')

  await phone.goto(`${lumatra.address}/pages/index/user`)
  // The page beneath asks for the same.
  await phone.getByRole('dialog').getByRole('button', { name: '立即完善' }).tap()
  await phone.getByPlaceholder('请填写昵称').fill('新来的旅人')
  await button(phone, '更换头像').tap()
  await pickPhoto(phone)
  // The picture shows under a local blob address before the form is confirmed; confirming earlier
  // could leave it out.
  await phone.locator('form img[src^="blob:"]').waitFor()
  await phone.waitForTimeout(400)
  await button(phone, '确定').tap()
  await phone.getByText('LV1 启程').first().waitFor()

  await phone.goto(`${lumatra.address}/pages/user/info`)
  await phone.getByRole('button', { name: /^个人介绍/ }).tap()
  await phone.getByPlaceholder('请填写介绍~').fill('周末就出门')
  // The phone closes the app before it is stored.
  await phone.reload()
  await phone.getByRole('button', { name: /^个人介绍/ }).tap()
  // The draft may come back a moment after the field appears, so its value is polled rather than
  // read once.
  await expect.poll(() => phone.getByPlaceholder('请填写介绍~').inputValue()).toBe('周末就出门')
  await button(phone, '确定').tap()
  await phone.getByPlaceholder('请填写介绍~').waitFor({ state: 'hidden' })
  await phone.getByRole('button', { name: /^性别/ }).tap()
  await button(phone, '男').tap()
  await phone.getByRole('button', { name: /^性别 ?男/ }).waitFor()
  const birthday = phone.getByRole('button', { name: /^生日/ })
  await birthday.tap()
  const year = phone.getByText('1993年', { exact: true })
  await year.waitFor()
  // On a busy machine a rising wheel seems to stand still.
  await phone.waitForTimeout(400)
  await year.tap()
  await button(phone, '确定').tap()
  // Only the year was chosen, so only the year is checked.
  await birthday.filter({ hasText: '1993-' }).waitFor()
  // Opened again, the wheels stand where they were left.
  await birthday.tap()
  await phone.waitForTimeout(400)
  await button(phone, '确定').tap()
  // The row says 1993 already, so the check below would pass at once. The pause gives a wrongly
  // reset date time to show.
  await phone.waitForTimeout(400)
  await birthday.filter({ hasText: '1993-' }).waitFor()
  await phone.getByRole('button', { name: /^手机号/ }).tap()
  await phone.getByPlaceholder('请输入你的手机号').fill('13912340002')
  await confirmByCode(phone)
  await button(phone, '确认').tap()
  await phone.getByRole('button', { name: /13912340002/ }).waitFor()
  // After a reload nothing can come from the page's memory.
  await phone.reload()
  for (const fact of ['新来的旅人', '周末就出门', '13912340002', '男'])
    await phone.getByText(fact, { exact: true }).first().waitFor()

  // Leaves a trace that the deletion has to clear; the list of keys below looks for it.
  await phone.evaluate(() => localStorage.setItem('searchPlanHistoryArr', '"大理"'))
  await phone.goto(`${lumatra.address}/pages/user/logout`)
  await phone.getByText('其他原因').tap()
  await button(phone, '下一步').tap()
  await confirmByCode(phone)
  await button(phone, '下一步').tap()
  // The consent is given beforehand: this tap takes it back, so the first attempt is refused, and
  // the second tap gives it again.
  await phone.getByText('我已阅读并知晓了').tap()
  await button(phone, '确认注销').tap()
  await phone.getByText('请先阅读注销说明').waitFor()
  await phone.getByText('我已阅读并知晓了').tap()
  await button(phone, '确认注销').tap()
  await expect.poll(() => new URL(phone.url()).pathname).toBe('/pages/login/login')
  // Collects the keys that still hold something, so a failure names what was left behind.
  expect(await phone.evaluate(() => ['token', 'userInfo', 'searchPlanHistoryArr', 'keptFor'].filter(key => localStorage.getItem(key)))).toEqual([])

  // The number belongs to nobody now.
  await register(phone, '13912340002')
  await phone.goto(`${lumatra.address}/pages/user/info`)
  // The default name instead of the one chosen before shows that this is a new account.
  await phone.getByText(/^Lumatra用户-\d+$/).first().waitFor()
})
