// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished } from 'vitest'
import { back, storage } from '@/kit'
import { places, regionWishes } from '../../../server/data/schema/place'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for it.
import './periphery.vue'
import './tools/periphery.vue'

/**
 * Checks how places near a point or in a city are listed, added to a plan and, where there are
 * none, wished for. The tests share one server and its three places, while the editor tests create
 * a plan of their own each time, so additions don't leak from one to the next. Pages are opened
 * through a helper that unmounts them when the test ends.
 */
let server: TestServer

const spot = (name: string, latitude: number, city = '杭州市') => ({ name, province: '浙江省', city, district: '西湖区', latitude, longitude: 120.1, image: '/pictures/place/1.svg' })

beforeAll(async () => {
  server = await freshServer()
  // Deliberately not in order of distance: seen from latitude 30.2 on the same longitude, the
  // second is nearest and the first farthest, so a list in stored order would fail.
  await server.db.insert(places).values([spot('远山', 30.9), spot('湖心亭', 30.21), spot('花园', 30.24)])
})

async function open(path: string) {
  const page = await mountPage(path, { server, as: 'lin' })
  onTestFinished(page.unmount)
  return page
}

const names = (page: Awaited<ReturnType<typeof open>>) => [...page.element.querySelectorAll('.row .name')].map(name => name.textContent)

async function openEditor() {
  const [day] = newDays(1)
  day!.componentList = [newItem({ ...blankValue('location'), name: '断桥', latitude: 30.2, longitude: 120.1 })]
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '周末', plan_json: { list: [day!], map: {} } } })).data!
  return open(`/pages/travels/third?id=${id}`)
}

it('places around one of the plan\'s own land in its day, in the order in which they were added', async () => {
  const page = await openEditor()
  await page.tap('更多')
  await page.tap('附近景点')
  await page.until(() => names(page).length)
  expect(names(page)).toEqual(['湖心亭', '花园', '远山'])
  // 湖心亭 lies 0.01 degrees of latitude from 断桥, and a degree is about 111 km, which gives 1.11 km.
  expect(page.text).toContain('1.11km')
  const add = (nth: number) => [...page.element.querySelectorAll<HTMLElement>('.row .soft')][nth]!.click()
  // The second row goes in before the first, so the day must end with 花园 ahead of 湖心亭, the reverse
  // of their distance.
  add(1)
  await page.tap('继续添加')
  add(0)
  await page.tap('结束添加')
  await page.tap('地图')
  // The s flag lets the dots run across line breaks in the page's text.
  await page.until(() => /加天.*断桥.*花园.*湖心亭/s.test(page.text))
})

it('a place is also added from around the city', async () => {
  const page = await openEditor()
  await page.tap('添加地点')
  await page.tap('城市周边')
  await page.until(() => page.find('[aria-label=添加湖心亭]'))
  page.find('[aria-label=添加湖心亭]')!.click()
  await page.until(() => /加天.*断桥.*湖心亭/s.test(page.text))
})

it('a city opens on its places; one without any can be wished for, and counts once', async () => {
  const page = await open(`/pages/travels/periphery?model=${encodeURIComponent(JSON.stringify({ id: 1, province_name: '浙江省', city_name: '杭州市' }))}`)
  await page.until(() => names(page).length === 3)
  expect(page.text).toContain('当前按浙江省-杭州市搜索')
  await page.tap('选择')
  await page.tap('选择城市')
  await page.until(() => page.path.includes('citySelect'))
  // Stands in for a tap in the city list: the choice is handed over through storage and read once
  // the page is returned to. No seeded place lies in this city.
  storage.set('selectCity', { name: '拉萨市' })
  await back()
  await page.until(() => page.text.includes('该地区暂未开放，敬请期待~'))
  expect(page.find('.map-marker')).toBeNull()
  for (let times = 0; times < 2; times++) {
    await page.tap('催一下')
    await page.tap('确定')
  }
  // An array has to match in length too, so the second wish must not have added a row.
  expect(await server.db.select().from(regionWishes)).toMatchObject([{ city: '拉萨市' }])
})
