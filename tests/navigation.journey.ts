import { afterAll, beforeAll, expect, it } from 'vitest'
import { startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

it('keeps the browser\'s back, forward and reload in step with the open pages', async () => {
  const phone = await lumatra.phone()
  const path = () => new URL(phone.url()).pathname + new URL(phone.url()).search
  await phone.getByRole('button', { name: '我的' }).tap()
  await expect.poll(path).toBe('/pages/index/user')

  await phone.goto(`${lumatra.address}/pages/public/richtext?id=2`)
  await phone.reload()
  await phone.getByRole('button', { name: '返回' }).tap()
  await expect.poll(path).toBe('/pages/index/index')

  await phone.goBack({ timeout: 1000 }).catch(() => {})
  await phone.getByText('您确定要退出应用吗？').waitFor()
  await phone.getByRole('button', { name: '取消' }).tap()
  expect(path()).toBe('/pages/index/index')
})
