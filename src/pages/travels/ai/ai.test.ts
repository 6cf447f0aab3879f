// @vitest-environment happy-dom
import type { TestServer } from '../../../../server/testing'
import { connect, mountPage } from '@tests/mountPage'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { push, setTransport, storage } from '@/kit'
import { addTask, endTask } from '../../../../server/data/plans/tasks'
import { freshServer } from '../../../../server/testing'

let server: TestServer
let page: Awaited<ReturnType<typeof mountPage>>
beforeEach(async () => void (server = await freshServer()))
afterEach(() => page.unmount())

async function open(path: string, as?: string) {
  page = await mountPage(path, { as, server })
}

/** From the guidance page, as a user who has just typed his wish. */
async function ask(content: string, as?: string) {
  await open('/pages/travels/createGuidance', as)
  storage.set('aiContent', content)
  await push('/pages/travels/ai/foundPlan')
}

const plans = async () => (await server.as('lin').call('plan/Plan getMyList', { page: 1 })).data!

/** The server, whose answers about saved plans get lost. */
function deaf() {
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (request.url.includes('editPlan'))
      throw new Error('no line')
    return reply
  }
  return { ...server, app: { inject } } as unknown as TestServer
}

describe('the planner', () => {
  it('answers a wish, and its answer becomes one plan, however often it is created', async () => {
    await ask('泉州两天', 'lin')
    await page.until(() => page.text.includes('第2天'))
    expect(page.path).toMatch(/foundPlan\?id=\d+$/)
    expect(storage.get('aiContent')).toBe('')

    for (const _ of [1, 2]) {
      await page.tap('创建为计划')
      await page.tap('确认')
      await page.until(() => page.dialogs.includes('是否编辑计划'))
      // The phone's back leaves the question open.
      page.history.back()
      await page.until(() => !page.dialogs.includes('是否编辑计划'))
    }
    expect(await plans()).toMatchObject([{ name: expect.stringContaining('泉州2日'), day: 2, get_group: 'ai' }])
    expect(page.told).toContain('plan')
  })

  it('whose plan was created without an answer, and changed elsewhere since, comes to it by creating it again', async () => {
    await ask('泉州一天', 'lin')
    await page.until(() => page.text.includes('第1天'))
    const create = async () => {
      await page.tap('创建为计划')
      await page.tap('确认')
    }
    connect(deaf())
    await create()
    await page.tap('我知道了')
    connect(server)
    const { id } = (await plans())[0]!
    await server.as('lin').call('plan/Plan editPlan', { model: { id, name: '看海', show_status: 'self' } })
    await create()
    await page.tap('查看计划')
    await page.until(() => page.path.endsWith(`id=${id}`))
    expect(await plans()).toMatchObject([{ name: '看海', show_status: 'self' }])
  })

  it('says why there is no plan, and gives the words back to be changed', async () => {
    await ask('屯昌三天', 'lin')
    await page.until(() => page.text.includes('屯昌还没有收录地点'))
    expect(page.text).not.toContain('创建为计划')
    await page.tap('返回修改')
    await page.until(() => page.path.startsWith('/pages/travels/createGuidance') && [...document.querySelectorAll('textarea')].some(area => area.value === '屯昌三天'))
  })

  it('keeps the wish of somebody who has to sign in first', async () => {
    await ask('泉州两天')
    await page.until(() => page.path.startsWith('/pages/login/login'))
    expect(storage.get('aiContent')).toBe('泉州两天')
  })

  it('a request that was lost can be sent again', async () => {
    await open('/pages/travels/createGuidance', 'lin')
    storage.set('aiContent', '泉州一天')
    setTransport(() => Promise.reject(new Error('no connection')))
    await push('/pages/travels/ai/foundPlan')
    await page.until(() => page.text.includes('再试一次'))
    connect(server)
    await page.tap('再试一次')
    await page.until(() => page.text.includes('第1天'))
  })

  it('whoever goes back from a request that was lost finds his words where he wrote them, also when the phone closes the app there', async () => {
    const path = '/pages/travels/createGuidance?wish=1'
    await open(path, 'lin')
    const areas = () => [...document.querySelectorAll('textarea')]
    const isThere = () => areas().some(area => area.value === '泉州一天')
    await page.tap('自由模式')
    await page.until(() => areas().length)
    Object.assign(areas()[0]!, { value: '泉州一天' }).dispatchEvent(new Event('input'))
    setTransport(() => Promise.reject(new Error('no connection')))
    await page.tap('Ai规划')
    await page.until(() => page.text.includes('再试一次'))
    page.history.back()
    await page.until(() => page.path.includes('createGuidance') && !storage.get('aiReturned'))
    page.unmount()
    page = await mountPage(path, { as: 'lin', server, again: true })
    await page.until(isThere, 'the words')
  })

  it('a connection that breaks while the planner works ends nothing', async () => {
    await open('/pages/travels/createGuidance', 'lin')
    const { data: id } = await server.as('lin').call('ai/Journey aiPlan', { content: '泉州一天' })
    setTransport(() => {
      connect(server)
      return Promise.reject(new Error('no connection'))
    })
    await push(`/pages/travels/ai/foundPlan?id=${id}`)
    await page.until(() => page.text.includes('第1天'))
  })
})

describe('former requests', () => {
  it('open what came of them; failed ones say why and lead nowhere', async () => {
    for (const content of ['泉州一天', '屯昌三天'])
      await server.as('lin').call('ai/Journey aiPlan', { content })
    await expect.poll(async () => (await server.as('lin').call('ai/Journey getLogList', {})).data!.map(({ status }) => status)).toEqual([-2, 1])
    await open('/pages/travels/ai/aiRecords', 'lin')
    await page.until(() => page.text.includes('任务失败'))
    expect(page.text).toContain('屯昌还没有收录地点')
    await page.tap('屯昌三天')
    expect(page.path).toBe('/pages/travels/ai/aiRecords')
    await page.tap('泉州一天')
    await page.until(() => page.text.includes('创建为计划'))
  })

  it('places that an older reader found become one plan in their order, also when its answer is lost', async () => {
    const { data: me } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
    const { id } = await addTask(server.db, { userId: me!.id, kind: 'list', content: '苏州' })
    const journey = ['平江路', '阿婆的面馆', '虎丘', '拙政园'].map(name => ({ name, note: '', image: '' }))
    await endTask(server.db, id, { status: 'done', result: JSON.stringify({ name: '苏州', note: '', journey }) })
    await open(`/pages/travels/ai/foundJourney?id=${id}`, 'lin')
    await page.tap('创建计划（已选0）')
    await page.tap('我知道了')
    for (const name of ['平江路', '阿婆的面馆', '虎丘'])
      await page.tap(name)
    connect(deaf())
    await page.tap('创建计划（已选3）')
    await page.tap('确认')
    await page.until(() => page.dialogs.includes('网络异常，请稍后再试'))
    await page.tap('我知道了')
    connect(server)
    await page.tap('创建计划（已选3）')
    await page.tap('确认')
    await page.until(() => page.path.startsWith('/pages/travels/third?id='))
    const made = await plans()
    expect(made).toHaveLength(1)
    const plan = await server.as('lin').call('plan/Plan getData', { plan_id: made[0]!.id })
    expect(plan).toHaveProperty('data.plan_json.list.0.componentList', [
      expect.objectContaining({ type: 'location', value: expect.objectContaining({ name: '平江路', latitude: expect.any(Number) }) }),
      expect.objectContaining({ type: 'text', value: expect.objectContaining({ value: '阿婆的面馆' }) }),
      expect.objectContaining({ type: 'location', value: expect.objectContaining({ name: '虎丘', data: expect.objectContaining({ city: '苏州市' }) }) }),
    ])
  })
})
