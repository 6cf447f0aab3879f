// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { connect, mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, vi } from 'vitest'
import { whereFound } from '@/components/search/whereFound'
import { back, storage } from '@/kit'
import { places } from '../../../server/data/schema/place'
import { posts } from '../../../server/data/schema/post'
import { users } from '../../../server/data/schema/user'
import { freshServer } from '../../../server/testing'

/**
 * Drives the search from the typed term through the remembered history to the tabs of results, and
 * checks which tab a term opens. All tests read the same seeded server, and its order of creation
 * matters, because some look for a plan or a user by the number 1. The address carries term and
 * tab, so many checks read the path as well as the text.
 */
let server: TestServer

beforeAll(async () => {
  server = await freshServer()
  const [author] = await server.db.insert(users).values({ nickname: '杭州小林' }).returning()
  await server.db.insert(posts).values({ userId: author!.id, type: 'image', title: '杭州的雪', images: ['/pictures/scene/1.svg'] })
  await server.db.insert(places).values({ name: '断桥', province: '浙江省', city: '杭州市', district: '西湖区', latitude: 30.26, longitude: 120.15 })
  await server.db.insert(places).values({ name: '西双版纳植物园', province: '云南省', city: '西双版纳傣族自治州', district: '勐腊县', latitude: 21.93, longitude: 101.26 })
  for (const name of ['杭州三天', '省下50%', 'a&b #1'])
    await server.as('杭州小林').call('plan/Plan editPlan', { model: { id: -1, name, show_status: 'all' } })
})

// The signs %, & and # have a meaning in an address, and a bare % can't be decoded, so a term
// encoded or decoded once too often or too seldom would get lost. The term 1 finds the plan
// created first by its number.
it.each(['省下50%', 'a&b #1', '1'])('"%s" finds its plan and is remembered as it was typed', async (term) => {
  const page = await mountPage('/pages/travels/search', { server })
  const names = { '省下50%': '省下50%', 'a&b #1': 'a&b #1', '1': '杭州三天' }
  const box = page.find<HTMLInputElement>('input')!
  box.value = term
  // Setting the value from code fires no event, so the page would not notice the term without
  // this.
  box.dispatchEvent(new Event('input'))
  await page.tap('搜索')
  await page.until(() => page.path.startsWith('/pages/travels/searchList') && page.text.includes(names[term as keyof typeof names]))
  expect(page.find<HTMLInputElement>('input')!.value).toBe(term)
  expect(JSON.parse(storage.get('searchPlanHistoryArr'))).toEqual([term])
  await back()
  await page.until(() => page.text.includes('历史记录'))
  expect(page.find<HTMLInputElement>('input')!.value).toBe('')
})

it('remembers the ten latest terms, and each stays where it is', async () => {
  const page = await mountPage('/pages/travels/search', { server })
  await page.until(() => page.text.includes('热门搜索'))
  const hot = [...page.element.querySelectorAll('.tile strong')].map(name => name.textContent!)
  // Eleven different terms push out the first one, and the sixth is then searched again. Newest
  // first, the history must hold hot[10] down to hot[1], with hot[5] still in its place. This
  // needs at least eleven tiles.
  for (const name of [...hot.slice(0, 11), hot[5]!]) {
    [...page.element.querySelectorAll<HTMLElement>('.tile')].find(tile => tile.textContent!.includes(name))!.click()
    await page.until(() => page.path.includes('searchList'))
    await back()
    await page.until(() => page.find('.tile'))
  }
  expect(JSON.parse(storage.get('searchPlanHistoryArr'))).toEqual(hot.slice(1, 11).toReversed())
  page.find('[aria-label="清除历史记录"]')!.click()
  await page.tap('清除')
  await page.until(() => !page.text.includes('历史记录'))
  expect(storage.get('searchPlanHistoryArr')).toBe('')
})

it('plans are found by what people write behind a city\'s name', async () => {
  // No plan bears this whole term; 杭州三天 shares only the city's name with it.
  const page = await mountPage(`/pages/travels/searchList?search=${encodeURIComponent('杭州两天攻略')}`, { server })
  await page.until(() => page.text.includes('杭州三天') && page.text.includes('前往在这城'))
})

it('one search finds cities, plans, posts, people and places; a stranger too', async () => {
  // Encoded twice on purpose: one decoding still leaves percent signs, and the page has to get to
  // 杭州 all the same.
  const page = await mountPage(`/pages/travels/searchList?search=${encodeURIComponent(encodeURIComponent('杭州'))}`, { server })
  for (const [tab, found] of [['计划', '前往在这城'], ['计划', '杭州三天'], ['动态', '杭州的雪'], ['用户', 'Lumatra号:1'], ['地点', '浙江省-杭州市-西湖区']] as const) {
    await page.tap(tab)
    await page.until(() => page.text.includes(found), found)
  }
  await page.tap('用户')
  await page.tap('追踪')
  await page.until(() => page.path === '/pages/login/login')
})

it('whoever searches for a place meets it at once, and finds no plans when he asks for them', async () => {
  const page = await mountPage(`/pages/travels/searchList?search=${encodeURIComponent('断桥')}&mode=0`, { server })
  // Mode 0 asks for the plans, yet the tab of the places is chosen, since the term is the name of
  // one.
  await page.until(() => page.find('[role=tab][aria-selected=true]')!.textContent!.includes('地点') && page.text.includes('浙江省-杭州市-西湖区'))
  await page.tap('计划')
  await page.until(() => page.text.includes('暂无搜索内容'))
})

it('whoever types on before a place is found goes on typing, and finds what he asks for then', async () => {
  let find = () => {}
  // A gate for the search of users: its requests wait until find is called, which lets the test
  // type while an answer is still out.
  const isFound = new Promise<void>((resolve) => { find = resolve })
  // Bound before the spy replaces it, so that requests let through reach the real server.
  const inject = server.app.inject.bind(server.app) as (asked: { url: string }) => unknown
  const line = vi.spyOn(server.app, 'inject').mockImplementation((async (asked: { url: string }) => {
    if (asked.url.endsWith('searchUser'))
      await isFound
    return inject(asked)
  }) as never)
  const page = await mountPage(`/pages/travels/searchList?search=${encodeURIComponent('断桥')}&mode=0`, { server })
  const type = (value: string) => Object.assign(page.find<HTMLInputElement>('input')!, { value }).dispatchEvent(new Event('input'))
  // The plans have answered with nothing, while the held request keeps the page from moving to the
  // places.
  await page.until(() => page.text.includes('暂无搜索内容'))
  type('杭')
  find()
  // By then the page has its answer, too.
  expect(await whereFound('断桥')).toBe('地点')
  type('杭州')
  page.find('form')!.dispatchEvent(new Event('submit'))
  await page.until(() => page.text.includes('杭州三天'))
  // Mode 0 shows that the late answer for 断桥 did not change the tab.
  expect(page.path).toBe(`/pages/travels/searchList?search=${encodeURIComponent('杭州')}&mode=0`)
  line.mockRestore()
})

it('a prefecture that goes by its short name stands with the plans, and not behind its places', async () => {
  // No page is mounted here to make the connection.
  connect(server)
  // A seeded place begins with this name too, but so does its city, and the city takes precedence.
  expect(await whereFound('西双版纳')).toBeUndefined()
})

it('a reload shows what was searched last', async () => {
  const page = await mountPage('/pages/travels/searchList?search=1', { server })
  Object.assign(page.find<HTMLInputElement>('input')!, { value: '断桥' }).dispatchEvent(new Event('input'))
  await page.tap('地点')
  // The typed term reaches the address by the change of tab alone, without a submit.
  await page.until(() => page.path === `/pages/travels/searchList?search=${encodeURIComponent('断桥')}&mode=3`)
})

// An unknown or empty mode falls back to the plans. With an empty term the page shows neither
// results nor the notice that there are none.
it.each([['2', '用户'], ['7', '计划'], ['', '计划']])('mode "%s" opens the tab %s', async (mode, tab) => {
  const page = await mountPage(`/pages/travels/searchList?search=&mode=${mode}`, { server })
  expect(page.find('[role=tab][aria-selected=true]')!.textContent).toContain(tab)
  expect(page.text).not.toMatch(/暂无|Lumatra号/)
})
