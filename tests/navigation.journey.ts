import { afterAll, beforeAll, expect, it } from 'vitest'
import { startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

it('shows its five tabs, finds home from anywhere, and asks before it is left', async () => {
  const phone = await lumatra.phone('/pages/nowhere')
  const path = () => phone.url().slice(lumatra.address.length)
  await phone.getByRole('button', { name: '去首页逛逛' }).tap()
  const tabs = phone.getByRole('navigation', { name: '主导航' }).getByRole('button')
  expect(await tabs.allInnerTexts()).toEqual(['首页', '计划', '在这城', '消息', '我的'])
  await tabs.nth(2).tap()
  await expect.poll(path).toBe('/pages/index/map')

  await phone.evaluate(() => history.back())
  await phone.getByText('您确定要退出应用吗？').waitFor()
  await phone.getByRole('button', { name: '取消' }).tap()
  expect(path()).toBe('/pages/index/map')
})

it('says so when the server can\'t be reached, and goes on afterwards', async () => {
  const phone = await lumatra.phone('/pages/login/login')
  await phone.getByPlaceholder('请输入你的手机号').fill('13800000001')
  await phone.context().setOffline(true)
  await phone.getByRole('button', { name: '发送验证码' }).tap()
  await phone.getByText('网络异常，请稍后再试').waitFor()
  await phone.getByRole('button', { name: '我知道了' }).tap()
  await phone.context().setOffline(false)
  await phone.getByRole('button', { name: '发送验证码' }).tap()
  await phone.getByText(/验证码：\d{4}/).waitFor()
})
