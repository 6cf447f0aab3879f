// @vitest-environment happy-dom
import { connect, mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { push, setTransport } from '@/kit'
import { freshServer } from '../../../server/testing'

// Opens the long picture of a plan under failing and forbidden requests, and checks which way out
// the page offers. Both tests start on a neutral page and push the picture's page on top, so that
// staying and being led back can be told apart by the path.
it('a picture that didn\'t come is asked for again; a lost line closes nothing', async () => {
  const server = await freshServer()
  const plan_id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'all' } })).data!
  const page = await mountPage('/pages/index/test', { server })
  const path = `/pages/travels/longimg?plan_id=${plan_id}`

  // No answer at all, unlike the status 500 further down, which is an answer that failed.
  setTransport(async () => undefined)
  await push(path)
  await page.until(() => page.text.includes('网络异常'))
  connect(server)
  // Set after connect, which would otherwise replace it. Only the picture fails; other requests
  // succeed, so the page gets as far as asking for it.
  setTransport(async ({ url }) => url.includes('getPlanLongImg') ? { status: 500, body: new Blob(['{}']) } : { status: 200, body: { code: 1, msg: '', data: {} } })
  await page.tap('重新加载')
  await page.until(() => page.text.includes('长图生成失败'))
  expect(page.text).not.toContain('保存到相册')
  connect(server)
  await page.tap('重新生成')
  await page.until(() => page.text.includes('保存到相册'))
  expect(page.path).toBe(path)
})

it('who may not read the plan is told so and led back', async () => {
  const server = await freshServer()
  // With 'self' the plan is closed to mo, who asks for it below.
  const plan_id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'self' } })).data!
  const page = await mountPage('/pages/index/test', { server, as: 'mo' })
  await push(`/pages/travels/longimg?plan_id=${plan_id}`)
  await page.until(() => page.dialogs.includes('权限不足'))
  await page.tap('我知道了')
  await page.until(() => page.path === '/pages/index/test')
})
