// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished } from 'vitest'
import { storage, switchTab } from '@/kit'
import { visitCity } from '@/utils/core/fun/city'
import { topUp } from '../../../server/seed/topUp'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for it.
import './map.vue'

let server: TestServer
beforeAll(async () => {
  server = await freshServer()
  await topUp(server.db)
})

/**
 * Gives code and name under both of their spellings. Province and position are the same for
 * whatever city is asked for, so tests should rely on the code and the name alone.
 */
const cityOf = (code: string, name: string) => ({ city_code: code, code, name, city_name: name, province: '福建省', latitude: 24.9, longitude: 118.6 })

/**
 * The page is unmounted when the test ends, even where an expectation has failed, so it can't
 * react to the storage and tab changes of the next test.
 */
async function open(path = '/pages/index/map') {
  const page = await mountPage(path, { server })
  onTestFinished(page.unmount)
  return page
}

it('shows the choice of a city, and the page of the one that is chosen', async () => {
  const page = await open()
  await page.tap('福建省')
  await page.tap('泉州市')
  await page.until(() => page.text.includes('姜母鸭'))
  expect(storage.get('indexCity')).toMatchObject({ city_code: '350500' })
})

it.each([
  ['泉州', '泉州市特色美食'],
  ['全国', '更多城市敬请期待'],
])('goes by the city that another page hands over, %s, before the stored one', async (name, shown) => {
  // Starts on another page, so that the switch below is what makes the tab read the storage.
  const page = await open('/pages/index/notweb')
  storage.set('indexCity', cityOf('350200', '厦门市'))
  // The two keys disagree on purpose: 厦门市 is stored as a full record, while the handed over city
  // is just a name. The tab has to prefer the name and find the rest by itself, and 厦门 may not
  // show.
  storage.set('selectCity', { name })
  await switchTab('/pages/index/map')
  await page.until(() => page.text.includes(shown))
  expect(page.text).not.toContain('厦门')
})

it('has a page for a city of which nothing is known', async () => {
  const page = await open('/pages/index/notweb')
  // Takes the way that other pages take to a city. The page must still give its name and say that
  // there is nothing to recommend, and leave out the section 城市探索.
  await visitCity(cityOf('659002', '阿拉尔市'))
  await page.until(() => page.text.includes('暂无推荐信息'))
  expect(page.text).toContain('阿拉尔市')
  expect(page.text).not.toContain('城市探索')
})
