// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished, vi } from 'vitest'
import { back, setTransport, storage } from '@/kit'
import { services } from '../../../../server/services'
// Loaded before a page waits for it.
import './index.vue'

const cities = { 杭州: [30.25, 120.16], 绍兴: [30, 120.58], 宁波: [29.87, 121.55] } as const

it('names a leg that wasn\'t found, asks for it again, and keeps the whole way', async () => {
  const page = await mountPage('/pages/tools/onTheWay/index', { as: 'lin' })
  onTestFinished(page.unmount)
  const kept = async () => (await page.server.as('lin').call('Cache getData', { mode: 'passing', page: 1 })).data!.map(row => JSON.parse(decodeURIComponent(row.data_json)))

  await page.tap('搜索')
  await page.until(() => page.dialogs.includes('请选择起点地址'))
  page.find('.add')!.click()
  for (const [title, [lat, lng]] of Object.entries(cities)) {
    await page.until(() => page.find('.none'))
    page.find('.none')!.click()
    await page.until(() => page.path.includes('continuous'))
    storage.set('selectLocation', { title, address: title, location: { lat, lng } } as never)
    await back()
    await page.until(() => page.path.includes('onTheWay') && page.text.includes(title))
  }

  vi.spyOn(services.router, 'route').mockResolvedValueOnce(undefined)
  await page.tap('搜索')
  await page.until(() => page.text.includes('没有查到，重试'))
  await expect.poll(kept).toMatchObject([{ passingList: [{ is_missing: true }, { end: '宁波' }] }])

  await page.tap('没有查到，重试')
  await page.until(() => !page.text.includes('没有查到，重试'))
  await expect.poll(kept).toMatchObject([{ start: '杭州', end: '宁波', passingList: [{ start: '杭州', end: '绍兴' }, { start: '绍兴', end: '宁波' }] }])
  const [way] = await kept()
  expect(way.allDistance).toBe(way.passingList[0].distance + way.passingList[1].distance)

  // Without a line, what was found stays.
  setTransport(async () => undefined)
  await page.tap('搜索')
  await page.until(() => page.dialogs.includes('网络异常'))
  expect(page.text).toContain('绍兴')
  expect(page.text).not.toContain('没有查到')
})
