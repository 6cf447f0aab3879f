// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankFood } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, onTestFinished } from 'vitest'
import { h } from 'vue'
import FoodPage from '@/components/component-decode/FoodPage.vue'
import { topUp } from '../../../server/seed/topUp'
import { dishes } from '../../../server/services/gazetteer/tables'
import { freshServer } from '../../../server/testing'
// Loaded before a page waits for it.
import './food.vue'

let server: TestServer
beforeAll(async () => {
  server = await freshServer()
  await topUp(server.db)
})

it('begins with the stores of the dish that a plan leads to, and shows all of them when it is told to', async () => {
  const duck = dishes.find(dish => dish.name === '姜母鸭' && dish.city_code === '350500')!
  const page = await mountPage(`/pages/city/food?city_code=350500&&foodId=${duck.id}`, { server })
  onTestFinished(page.unmount)
  const stores = () => [...page.element.querySelectorAll('.store h3')].map(name => name.textContent?.trim())
  await page.until(() => stores().length)
  expect(stores()).toContain('忠记盐烧姜母鸭')
  expect(stores()).not.toContain('水门国仔面线糊')
  await page.until(() => page.find('[aria-pressed=true].face'))
  expect(page.find('[aria-pressed=true].face')!.textContent).toContain('姜母鸭')

  await page.tap('全部店铺')
  await page.until(() => stores().includes('水门国仔面线糊'))
  expect(page.find('[aria-pressed=true].face')).toBeFalsy()
})

it('tells what a dish is where no shop is known that sells it', async () => {
  const dates = dishes.find(dish => dish.name === '沾化冬枣')!
  const page = await mountPage(`/pages/city/food?city_code=${dates.city_code}&foodId=${dates.id}`, { server })
  onTestFinished(page.unmount)
  await page.until(() => page.element.textContent?.includes(dates.note))
})

it.each([
  ['面线糊', '系统存在推荐商户点击查看'],
  ['沾化冬枣', '点击查看这道美食的介绍'],
])('a plan that has %s leads there by saying what there is', async (name, words) => {
  const dish = dishes.find(dish => dish.name === name)!
  const page = await mountPage('/pages/index/test', { server, view: () => h(FoodPage, { food: { ...blankFood(), name, foodInfo: { id: dish.id, cityCode: dish.city_code } } }) })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes(words))
})
