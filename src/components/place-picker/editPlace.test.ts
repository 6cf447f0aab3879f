// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { storage } from '@/kit'
import { freshServer } from '../../../server/testing'
import { fromSpot, placeOf, valueOf } from './usePlaceCollection'

it('takes what was changed of a place once it is confirmed, and never an empty name; until then it waits there, also when the phone closes the app', async () => {
  const server = await freshServer()
  const path = '/pages/component/continuous?selectMode=multiple'
  let page = await mountPage(path, { server, as: 'lin' })
  onTestFinished(() => page.unmount())
  const type = async (place: string, value: string) => {
    await page.until(() => page.find(place))
    Object.assign(page.find<HTMLInputElement>(place)!, { value }).dispatchEvent(new Event('input'))
  }
  const chips = () => [...page.element.querySelectorAll('.collection .open')].map(chip => chip.textContent!.trim())
  const open = () => page.find('.collection .open')!.click()

  await type('[placeholder=搜索地点]', '雷峰塔')
  await page.until(() => page.find('.list [aria-label^=选择]'))
  page.find('.list [aria-label^=选择]')!.click()
  await page.until(() => chips().length)
  const [name] = chips()

  open()
  await type('[aria-label=地点名称]', '')
  await page.tap('确认修改')
  await page.until(() => page.dialogs.includes('请填写地点名称'))
  const closing = [...page.element.querySelectorAll<HTMLElement>('[aria-label=关闭]')]
  closing.find(({ parentElement }) => parentElement!.textContent!.includes('编辑地点'))!.click()
  await page.tap('离开')
  expect(chips()).toEqual([name])

  open()
  await page.until(() => page.find<HTMLInputElement>('[aria-label=地点名称]')?.value === name)
  await type('[aria-label=地点名称]', '塔下')
  expect(chips()).toEqual([name])
  page = await mountPage(path, { server, as: 'lin', again: true })
  await page.until(() => page.find<HTMLInputElement>('[aria-label=地点名称]')?.value === '塔下')
  expect(chips()).toEqual([name])
  await page.tap('确认修改')
  await page.until(() => chips()[0] === '塔下')
})

it('a renamed place is still known by its own name, however often it is changed', () => {
  const lake = { ...fromSpot({ title: '西湖', city: '杭州市' }), title: '我们的湖' }
  const changed = { ...lake, ...placeOf({ ...valueOf(lake), name: '湖边见', note: '带伞' }) }
  expect(valueOf(changed)).toMatchObject({ name: '湖边见', note: '带伞', data: { name: '西湖', city: '杭州市' } })
})

it('a station that is named exactly is what stands in the middle of the map', async () => {
  const page = await mountPage('/pages/component/continuous?selectMode=multiple', { server: await freshServer(), as: 'lin' })
  onTestFinished(page.unmount)
  await page.until(() => page.find('[placeholder=搜索地点]'))
  Object.assign(page.find<HTMLInputElement>('[placeholder=搜索地点]')!, { value: '广州站' }).dispatchEvent(new Event('input'))
  await page.until(() => page.find('.list [aria-label^=选择]'))
  await page.until(() => page.find('.here')?.textContent?.includes('广州站'))
  await page.tap('创建地点')
  await page.until(() => page.find('.collection .open')?.textContent?.trim() === '广州站')
})

it.each([
  ['外婆的老房子', '在白银市会宁县附近创建？', { title: '外婆的老房子', city: '白银市', address: expect.stringContaining('附近') }],
  ['漓江青年旅舍 桂林市象山区上海路12号', '', { title: '漓江青年旅舍', city: '桂林市', address: '上海路12号' }],
  ['杭州市西湖区 北山街88号2楼，湖边画室 18号', '', { title: '湖边画室 18号', city: '杭州市', address: '北山街88号2楼' }],
])('a point of the map takes what no search has found, its name apart from its address: %s', async (told, question, place) => {
  const page = await mountPage(`/pages/component/continuous?selectMode=single&search=${told}`, { server: await freshServer(), as: 'lin' })
  onTestFinished(page.unmount)
  // Nobody knows yet where it is.
  await page.tap('创建地点')
  await page.until(() => page.text.includes('请先搜索地点'))
  await page.tap('创建地点')
  if (question) {
    await page.until(() => page.dialogs.includes(question))
    await page.tap('创建')
  }
  await page.until(() => storage.get('selectLocation'))
  expect(storage.get('selectLocation')).toMatchObject(place)
})
