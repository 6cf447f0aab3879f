// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished } from 'vitest'
import { h, ref } from 'vue'
import { setTransport } from '@/kit'
import { freshServer } from '../../../server/testing'
import PellanWaterfallFlow1 from './pellan-waterfall-flow-1.vue'

const host = '/pages/index/test'
let server: TestServer

beforeAll(async () => {
  server = await freshServer()
  for (const name of ['断桥看雪', '西溪摇橹'])
    await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name, plan_type: '9', show_status: 'all', plan_json: { list: [], map: {} } } })
})

async function openFeed(props: object, as?: string) {
  const feed = ref<InstanceType<typeof PellanWaterfallFlow1>>()
  const heard: unknown[] = []
  const view = () => h(PellanWaterfallFlow1, {
    ref: feed,
    routeName: 'plan/Common',
    methodName: 'getPlanHot',
    type: 'plan',
    emptyText: '暂无发现内容',
    onNoContent: (hasContent: boolean) => heard.push(hasContent),
    ...props,
  })
  const page = await mountPage(host, { server, as, view })
  onTestFinished(page.unmount)
  return { page, heard, feed: () => feed.value!, cards: () => [...page.element.querySelectorAll('article')] }
}

/** Answers the page's calls from now on. */
const answer = (reply: unknown) => setTransport(async () => reply === undefined ? undefined : { status: 200, body: reply })

it('a like shows what the server answered, and other lists hear of it', async () => {
  const { page } = await openFeed({}, 'mei')
  await page.until(() => page.find('.likes'))
  const heart = page.find('.likes')!
  expect(heart.textContent).toBe('赞')
  heart.click()
  heart.click()
  await page.until(() => heart.textContent === '1')
  expect(heart.getAttribute('aria-pressed')).toBe('true')
  expect(page.told).toContain('likePlan')
  heart.click()
  await page.until(() => heart.textContent === '赞')
  expect(page.path).toBe(host)
})

it('a reader without an account sees the feed; a like leads to the login and leaves the heart alone', async () => {
  const { page, cards } = await openFeed({})
  await page.until(() => cards().length === 2)
  page.find('.likes')!.click()
  await page.until(() => page.path === '/pages/login/login')
  expect(page.told).toEqual([])
})

it('starts over without a trace of the old cards, also when its page empties it', async () => {
  const { page, feed, cards } = await openFeed({})
  await page.until(() => cards().length === 2)
  feed().getData(true)
  feed().getData(true)
  expect(page.element.querySelectorAll('article')).toHaveLength(2)
  await page.until(() => !feed().loadIng)
  expect(cards()).toHaveLength(2)

  Object.assign(feed(), { pageData: [], page: 1 })
  await feed().getData()
  await page.until(() => cards().length === 2)
  await feed().getData()
  expect([feed().loadComplete, feed().getData()]).toEqual([true, false])
  await page.until(() => page.text.includes('没有更多了'))
})

it('tells an empty feed from a lost connection, which can be tried again and is when the line is back', async () => {
  const { page, heard, feed, cards } = await openFeed({ search: '没有这样的计划' })
  await page.until(() => page.text.includes('暂无发现内容'))
  expect(heard).toEqual([false])

  answer(undefined)
  await feed().getData(true)
  await page.until(() => page.text.includes('网络异常'))
  answer({ code: 1, msg: '', data: [{ id: 1, name: '回来了', like_number: 0 }] })
  await page.tap('重新加载')
  await page.until(() => cards().length === 1)
  expect(heard).toEqual([false, true])

  answer(undefined)
  await feed().getData(true)
  await page.until(() => page.text.includes('网络异常'))
  answer({ code: 1, msg: '', data: [{ id: 1, name: '回来了', like_number: 0 }] })
  window.dispatchEvent(new Event('online'))
  await page.until(() => cards().length === 1)
})

it('shows what is left of a liked post that is gone', async () => {
  const post = { id: 3, type: 'image', title: '雪后', images: ['/a.jpg'], like_number: 2, userInfo: { nickname: '林' } }
  const { page, feed, cards } = await openFeed({ type: 'prefix', prefix: 'data', autoGet: false })
  answer({ code: 1, msg: '', data: [{ data: post }, { data: {} }, {}] })
  await feed().loadData()
  await page.until(() => cards().length === 3)
  expect(cards().map(card => card.textContent).sort()).toEqual(['已失效 作者已删除内容', '已失效 作者已删除内容', '雪后林2'].map(text => expect.stringMatching(text.replace(' ', '\\s*'))))
  await page.tap('雪后')
  await page.until(() => page.path === '/pages/square/info?id=3')
})
