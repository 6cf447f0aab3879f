// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { freshServer } from '../../../server/testing'

it('whoever wants to write signs in first', async () => {
  const server = await freshServer()
  const { data: id } = await server.as('lin').call('feedback/Log addData', { model: { group: '其他', content: '字太小', images: [], wechat: '', phone: '', qq: '' } })
  const open = async (path: string) => {
    const page = await mountPage(path, { server })
    onTestFinished(page.unmount)
    return page
  }
  const report = await open(`/pages/feedback/report?pid=${id}&group=feedback`)
  await report.until(() => report.path === '/pages/login/login')
  const feedback = await open(`/pages/feedback/info?id=${id}`)
  await feedback.until(() => feedback.text.includes('字太小'))
  expect(feedback.path).toContain('/pages/feedback/info')
  await feedback.tap('说说你的想法')
  await feedback.until(() => feedback.path === '/pages/login/login')
})
