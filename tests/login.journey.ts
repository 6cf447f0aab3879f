import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/** The login page as a page leaves it that needs a signed-in user. */
async function askedBy(path: string) {
  const phone = await lumatra.phone('/pages/login/login')
  await phone.evaluate(path => sessionStorage.setItem('pageInfo', JSON.stringify(path)), path)
  return phone
}

const signIn = (phone: Page) => phone.getByRole('button', { name: '登录', exact: true }).tap()
const pathOf = (phone: Page) => phone.url().slice(lumatra.address.length)

it('a new user registers by number and code and returns to the page that asked', async () => {
  const phone = await askedBy('/pages/public/richtext?id=2')
  await phone.getByPlaceholder('请输入你的手机号').fill('13912345678')
  await phone.getByRole('button', { name: '发送验证码' }).tap()
  await phone.getByRole('button', { name: '立即注册' }).tap()
  const told = await phone.getByText(/验证码：\d{4}/).textContent()
  await phone.getByPlaceholder('请输入验证码').fill(told!.slice(-4))
  await signIn(phone)
  await phone.getByRole('button', { name: '同意并登录' }).tap()
  await expect.poll(() => pathOf(phone)).toBe('/pages/public/richtext?id=2')
  await phone.getByText('服务协议').waitFor()
})

it('a ready account signs in by password, after a wrong one was refused', async () => {
  const phone = await askedBy('')
  await phone.getByRole('button', { name: '使用账号登录' }).tap()
  await phone.getByPlaceholder('请输入你的账号').fill('13800000001')
  await phone.getByText('我已阅读并同意').tap()
  for (const password of ['000000', '246810']) {
    await phone.getByPlaceholder('请输入你的密码').fill(password)
    await signIn(phone)
    if (password === '000000')
      await phone.getByRole('button', { name: '我知道了' }).tap()
  }
  await expect.poll(() => pathOf(phone)).toBe('/pages/index/index')
})

it('whose session ends in a picker above a form finds both after the login', async () => {
  const phone = await lumatra.phoneOf('13800000001', '/pages/tools/timerShaft/send?plan_id=5')
  await phone.locator('textarea').fill('早晨的平江路很安静。')
  await phone.getByText('位置', { exact: true }).tap()
  const search = phone.getByPlaceholder('搜索地点').filter({ visible: true })
  await search.waitFor()
  await lumatra.call(phone, 'user/Login/logout', {})
  await search.fill('拙政园')
  await phone.getByRole('button', { name: '使用账号登录' }).tap()
  await phone.getByPlaceholder('请输入你的账号').fill('13800000001')
  await phone.getByPlaceholder('请输入你的密码').fill('246810')
  await phone.getByText('我已阅读并同意').tap()
  await signIn(phone)
  await phone.getByText('苏州市').filter({ visible: true }).first().waitFor()
  expect(await search.inputValue()).toBe('拙政园')
  await phone.goBack()
  await phone.getByText('记录一下').filter({ visible: true }).waitFor()
  expect(await phone.locator('textarea').inputValue()).toBe('早晨的平江路很安静。')
})
