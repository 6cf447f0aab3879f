// @vitest-environment happy-dom
import { connect, mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { push, setTransport } from '@/kit'
import { freshServer } from '../../../server/testing'

// The two pages differ: the report leads to the login by itself, while the feedback can be read by
// anybody and asks for it when one wants to answer.
it('whoever wants to write signs in first', async () => {
  const server = await freshServer()
  const { data: id } = await server.as('lin').call('feedback/Log addData', { model: { group: '其他', content: '字太小', images: [], wechat: '', phone: '', qq: '' } })
  // Mounted without a user, so nobody is signed in. Each page registers its own unmounting, which
  // also happens when a check fails.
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

// Begins an answer to mei, moves to the feedback itself and back again. The words must survive
// both moves and be gone once they are sent.
it('keeps what was begun as an answer when one taps beside it', async () => {
  const server = await freshServer()
  const { data: feedback_id } = await server.as('lin').call('feedback/Log addData', { model: { group: '其他', content: '字太小', images: [], wechat: '', phone: '', qq: '' } })
  await server.as('mei').call('feedback/Comment addComment', { model: { feedback_id: feedback_id!, pid: '', group: 'feedback', content: '我也觉得', images: [] } })
  const page = await mountPage(`/pages/feedback/info?id=${feedback_id}`, { server, as: 'lin' })
  onTestFinished(page.unmount)
  // The placeholder names whom the answer is for, so waiting for it makes sure that the field has
  // changed over before its words are read.
  const field = (placeholder: string) => page.until(() => page.find<HTMLTextAreaElement>(`textarea[placeholder="${placeholder}"]`))
  const words = () => page.find<HTMLTextAreaElement>('textarea')!.value
  await page.tap('回复')
  await field('回复@mei')
  page.find<HTMLTextAreaElement>('textarea')!.value = '从哪一版开始'
  page.find('textarea')!.dispatchEvent(new Event('input'))
  await page.tap('说说你的想法')
  await field('说说你的想法')
  expect(words()).toBe('从哪一版开始')
  await page.tap('回复')
  await field('回复@mei')
  expect(words()).toBe('从哪一版开始')
  page.find('[aria-label=发送]')!.click()
  // mei's comment and the new answer make two. The wait is on the server's count, so the field is
  // checked after the sending.
  await page.until(async () => (await server.as('mei').call('feedback/Comment getList', { feedback_id: feedback_id!, page: 1 })).data!.length === 2)
  await page.tap('说说你的想法')
  await field('说说你的想法')
  expect(words()).toBe('')
})

it('offers its choices as soon as a lost line is back', async () => {
  const server = await freshServer()
  const page = await mountPage('/pages/feedback/index', { server, as: 'lin' })
  onTestFinished(page.unmount)
  // A transport that answers undefined stands for a lost line. It is set after the first page was
  // mounted, so that the form is what opens without one.
  setTransport(async () => undefined)
  await push('/pages/feedback/add')
  await page.until(() => page.text.includes('反馈类型'))
  // The line has to work before the online event is sent, or a request made on that event would be
  // lost as well.
  connect(server)
  window.dispatchEvent(new Event('online'))
  await page.until(() => page.text.includes('功能建议'))
})

it('whoever empties a feedback that got no answer begins another one, of whatever type it was', async () => {
  const server = await freshServer()
  const open = (again: boolean) => mountPage('/pages/feedback/add', { server, as: 'lin', again })
  let page = await open(false)
  // Reads the variable when the test ends, and so unmounts the page that was mounted last.
  onTestFinished(() => page.unmount())
  async function write(content: string) {
    const field = page.find<HTMLTextAreaElement>('textarea')!
    field.value = content
    field.dispatchEvent(new Event('input'))
    // The counter shows that the page has taken in the words: 字太小 gives 3/1000.
    await page.until(() => page.text.includes(`${content.length}/1000`))
  }
  await page.tap('使用问题')
  await write('字太小')
  page = await open(true)
  await page.until(() => page.find('[aria-checked=true]')?.textContent?.trim() === '使用问题' && page.text.includes('3/1000'))
  // The server stores the feedback, but the page never gets the answer and has to report a network
  // error.
  setTransport(async ({ url, headers, body }) => {
    await server.app.inject({ method: 'POST', url, headers, payload: body as object })
    return undefined
  })
  await page.tap('提交')
  await page.until(() => page.dialogs.includes('网络异常'))
  connect(server)
  // Emptying the field is what separates the two: the words written next must become a new
  // feedback and not a correction of the one already stored.
  await write('')
  await write('地图很好')
  await page.tap('提交')
  await page.until(() => page.path.includes('feedback/info'))
  // Two records, the newer first: the one without an answer was kept as it was, and the other was
  // added.
  expect((await server.as('lin').call('feedback/Log getMyList', { page: 1 })).data).toMatchObject([{ content: '地图很好' }, { content: '字太小', group: '使用问题' }])
})
