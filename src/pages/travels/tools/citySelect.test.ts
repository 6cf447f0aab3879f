// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { push, storage } from '@/kit'

it('hands the picked city back and remembers it once', async () => {
  const page = await mountPage('/pages/index/test')
  for (const _ of [1, 2]) {
    await push('/pages/travels/tools/citySelect?type=index')
    await page.until(() => page.text.includes('热门城市'))
    await page.tap('杭州市')
    await page.until(() => page.path === '/pages/index/test')
    expect(storage.get('selectCity')).toMatchObject({ name: '杭州市', code: '330100' })
  }
  expect(JSON.parse(storage.get('searchCityArr'))).toHaveLength(1)
})

it('searches for plans in a city, by its short name', async () => {
  const page = await mountPage('/pages/travels/tools/citySelect?type=search')
  await page.tap('成都市')
  await page.until(() => page.path.startsWith('/pages/travels/searchList'))
  expect(decodeURIComponent(page.path)).toBe('/pages/travels/searchList?search=成都')
  expect(storage.get('selectCity')).toBe('')
})

it('finds the cities of a province, and the one of a town, that somebody types', async () => {
  const page = await mountPage('/pages/travels/tools/citySelect?type=index')
  const box = page.find<HTMLInputElement>('input')!
  const type = (text: string) => {
    box.value = text
    box.dispatchEvent(new Event('input'))
  }
  type('海南')
  const rows = () => [...page.element.querySelectorAll('.list')][0]!.textContent!
  await page.until(() => rows().includes('海南藏族自治州'))
  expect(rows()).toMatch(/^三亚市\s*海口市/)
  type('平遥')
  await page.tap('平遥在这里')
  await page.until(() => page.path !== '/pages/travels/tools/citySelect?type=index')
  expect(storage.get('selectCity')).toMatchObject({ code: '140700' })
})
