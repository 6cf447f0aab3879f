// @vitest-environment happy-dom
import { connect, mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { setTransport, switchTab } from '@/kit'

it('says that the line is lost, until an answer comes', async () => {
  const page = await mountPage('/pages/index/user', { as: 'lin' })
  setTransport(async () => undefined)
  await switchTab('/pages/index/message')
  await page.until(() => page.text.includes('网络异常'))
  connect(page.server)
  await page.tap('重新加载')
  await page.until(() => !page.text.includes('网络异常'))
  expect(page.text).toContain('互动消息')
})
