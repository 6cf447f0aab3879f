// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { effectScope, h, reactive } from 'vue'
import PellanWaterfallFlow1 from '@/components/pellan-waterfall-flow-1/pellan-waterfall-flow-1.vue'
import { freshServer } from '../../server/testing'
import { followMarks, tellMark } from './useMarks'
import { useRecord } from './useRecord'

it('a card liked in one feed is liked in the next', async () => {
  const server = await freshServer()
  await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '断桥看雪', plan_type: '9', show_status: 'all', plan_json: { list: [], map: {} } } })
  const feed = () => h(PellanWaterfallFlow1, { routeName: 'plan/Common', methodName: 'getPlanHot', type: 'plan' })
  const page = await mountPage('/pages/index/test', { server, as: 'mei', view: () => h('div', [feed(), feed()]) })
  onTestFinished(page.unmount)
  const hearts = () => [...page.element.querySelectorAll<HTMLElement>('.likes')]
  await page.until(() => hearts().length === 2)
  hearts()[0]!.click()
  await page.until(() => hearts()[0]!.textContent === '1')
  expect(hearts().map(heart => [heart.getAttribute('aria-pressed'), heart.textContent])).toEqual([['true', '1'], ['true', '1']])
  hearts()[1]!.click()
  await page.until(() => hearts()[0]!.textContent === '赞')
})

it('a mark reaches the records of its kind, wherever a row keeps them, and moves only the counters that did not know', () => {
  const liked = { is_like: 1, like_number: 5 }
  const open = { is_like: 0, like_number: 4 }
  const rows = reactive([
    { plan_id: 7, data: { id: 7, plan_type: '9', ...open } },
    { id: 7, plan_type: '9', ...liked },
    { id: 7, video_image: '', ...open, userInfo: { id: 7, nickname: '林', is_follow: false } },
    { id: 8, plan_type: '9', ...open },
  ])
  const scope = effectScope()
  scope.run(() => followMarks(() => rows))
  tellMark('likePlan', 7, true)
  tellMark('follow', 7, true)
  expect(rows).toMatchObject([{ data: { is_like: true, like_number: 5 } }, liked, { ...open, userInfo: { is_follow: true } }, open])
  scope.stop()
  tellMark('likePlan', 8, true)
  expect(rows[3]).toMatchObject(open)
})

it('the one record of a page shows what was marked on another', async () => {
  const scope = effectScope()
  const { record, reload } = scope.run(() => useRecord(async () => ({ code: 1, msg: '', data: { id: 7, nickname: '林', is_follow: false } })))!
  await reload()
  tellMark('follow', 7, true)
  expect(record.value).toMatchObject({ is_follow: true })
  scope.stop()
})
