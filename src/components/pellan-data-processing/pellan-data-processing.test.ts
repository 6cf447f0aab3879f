// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished } from 'vitest'
import { h, ref } from 'vue'
import { freshServer } from '../../../server/testing'
import ListFrame from './ListFrame.vue'
import PellanDataProcessing from './pellan-data-processing.vue'

interface Loader {
  pageData: any[]
  loadIng: boolean
  getData: (reset?: boolean) => Promise<void> | false
  editFollow: (index: number) => Promise<void>
  like: (index: number) => Promise<void>
  del: (index: number) => Promise<void>
}

let server: TestServer

beforeAll(async () => {
  server = await freshServer()
  for (const name of ['一', '二', '三']) {
    const { data } = await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name, plan_type: '9', show_status: 'all', plan_json: { list: [], map: {} } } })
    await server.as('mei').call('plan/View addView', { plan_id: data! })
  }
})

async function openLog(as?: string, props: object = {}) {
  const loader = ref<Loader>()
  const view = () => h(PellanDataProcessing as any, { ref: loader, routeName: 'plan/View', methodName: 'getLog', ...props }, {
    data: (list: any) => h(ListFrame, { ...list, text: '暂无浏览记录' }, () => list.pageData.map((row: any) => h('p', row.data.name))),
  })
  const page = await mountPage('/pages/index/test', { server, as, view })
  onTestFinished(page.unmount)
  await page.until(() => !loader.value!.loadIng)
  return { page, loader: loader.value!, names: () => [...page.element.querySelectorAll('.content p')].map(row => row.textContent) }
}

it('numbers its rows, adds what the page wants in them, and renumbers when one is taken out', async () => {
  const { page, loader, names } = await openLog('mei', { addGroup: { look: false } })
  expect(loader.pageData.map(({ nowIndex, look }) => [nowIndex, look])).toEqual([[0, false], [1, false], [2, false]])
  const before = names()
  const removing = loader.del(1)
  await page.tap('确定')
  await removing
  await page.until(() => names().length === 2)
  expect(names()).toEqual([before[0], before[2]])
  expect(loader.pageData.map(row => row.nowIndex)).toEqual([0, 1])
})

it('two taps on a like are one', async () => {
  const { loader } = await openLog('mei')
  await Promise.all([loader.like(0), loader.like(0)])
  expect(loader.pageData[0].data).toMatchObject({ is_like: true, like_number: 1 })
  await loader.like(0)
  expect(loader.pageData[0].data).toMatchObject({ is_like: false, like_number: 0 })
})

it('asks before it ends a follow, not before it begins one', async () => {
  const { page, loader } = await openLog('mei')
  const { data: lin } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  loader.pageData[0].userInfo = { id: lin!.id, is_follow: false }
  const followed = () => loader.pageData[0].userInfo.is_follow
  await loader.editFollow(0)
  expect(followed()).toBe(true)
  const ending = loader.editFollow(0)
  await page.tap('取消')
  await ending
  expect(followed()).toBe(true)
})

it('a reader without an account is left on the page, with an empty list', async () => {
  const { page } = await openLog()
  await page.until(() => page.text.includes('暂无浏览记录'))
  expect(page.path).toBe('/pages/index/test')
})
