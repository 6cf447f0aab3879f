import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { pickPhoto, startLumatra } from './browser'

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

const openSignedIn = (path: string) => lumatra.phoneOf('13800000001', path)
const tap = (phone: Page, name: string | RegExp) => phone.getByRole('button', { name, exact: true }).locator('visible=true').last().tap()

/** The page has come, and the one below has gone. */
async function arrive(phone: Page, path: string) {
  await expect.poll(() => phone.url()).toContain(path)
  await phone.waitForTimeout(400)
}

it('somebody without an account finds a dish of a city, the house that sells it and where it is', async () => {
  const phone = await lumatra.phone('/pages/index/map')
  await tap(phone, '福建省')
  await tap(phone, '泉州市')
  await tap(phone, '查看更多美食')
  await arrive(phone, 'city/food')
  await tap(phone, /^姜母鸭/)
  await expect.poll(() => phone.getByText('水门国仔面线糊').locator('visible=true').count()).toBe(0)
  await tap(phone, '忠记盐烧姜母鸭')
  await phone.getByText('泉州市/鲤城区/崇福路91号').waitFor()
})

it('dishes and houses of a city become rows of a food list', async () => {
  const phone = await openSignedIn('/pages/component/delicacy')
  await tap(phone, '批量选择美食参考')
  await tap(phone, '福建省')
  await tap(phone, '泉州市')
  await phone.getByRole('button', { name: '放入美食' }).first().tap()
  await tap(phone, '继续添加')
  await tap(phone, '地图')
  await arrive(phone, 'foodMap')
  await phone.getByRole('button', { name: '放入店铺' }).locator('visible=true').first().tap()
  await tap(phone, '结束添加')
  await expect.poll(() => phone.getByLabel('美食名称').evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))).toEqual(['面线糊', '水门国仔面线糊'])
})

it('a visit with a photo stands on the place\'s page and among the own places', async () => {
  const phone = await openSignedIn('/pages/travels/location/info?id=1')
  await tap(phone, /^打卡/)
  await phone.getByPlaceholder('说点什么吧').fill('红墙下面真安静')
  await tap(phone, '选择图片')
  await pickPhoto(phone)
  await phone.getByRole('dialog').locator('img').first().waitFor()
  await tap(phone, '提交评论')
  await phone.getByText('已打卡').waitFor()
  await phone.getByText('红墙下面真安静').waitFor()
  await phone.goto(`${lumatra.address}/pages/travels/location/user?choose=2`)
  await phone.getByText('红墙下面真安静').waitFor()
  await phone.getByRole('button', { name: '查看图片' }).first().waitFor()
})

it('an introduction is written with a picture, looked at and shown to everybody', async () => {
  const phone = await openSignedIn('/pages/travels/location/info?id=2')
  await tap(phone, '提交介绍')
  await phone.getByRole('textbox', { name: '地点介绍' }).fill('看升旗要早起，100%值得')
  const chooser = phone.waitForEvent('filechooser')
  await tap(phone, '图片')
  await (await chooser).setFiles('public/icons/icon-192.png')
  await phone.locator('.words img').waitFor()
  await tap(phone, '预览')
  await tap(phone, '提交')
  await arrive(phone, 'location/info')
  const reader = await lumatra.phone('/pages/travels/location/info?id=2')
  await reader.getByText('看升旗要早起，100%值得').waitFor()
  await expect.poll(() => reader.locator('.rich-text img').evaluate(image => (image as HTMLImageElement).naturalWidth)).toBeGreaterThan(0)
})

it('a house that is handed in stands among those of its city, once', async () => {
  const phone = await openSignedIn('/pages/travels/store/storePost?code=350500')
  await tap(phone, '立即提交')
  await phone.getByText('请输入姓名').last().waitFor()
  await phone.getByPlaceholder('请输入姓名').fill('王山')
  await tap(phone, /店铺类型/)
  await tap(phone, /^确[定认]$/)
  await phone.getByPlaceholder('请输入店铺名').fill('阿山面线糊')
  await phone.getByPlaceholder('请输入店铺介绍').fill('早上六点开门')
  await phone.getByPlaceholder('请输入联系电话').fill('0595-1234567')
  await phone.getByPlaceholder('请输入营业时间').fill('06:00-13:00')
  await tap(phone, /特产选择|请选择特产/)
  await phone.getByText('面线糊', { exact: true }).filter({ visible: true }).last().tap()
  await tap(phone, '确定')
  await phone.getByRole('dialog').waitFor({ state: 'hidden' })
  await phone.getByText('周日').tap()
  await phone.getByText('周一').tap()
  // The page scrolls on: a tap on the same spot would count as the second of a double tap.
  await phone.waitForTimeout(400)
  await tap(phone, '选择图片')
  await pickPhoto(phone)
  await tap(phone, /店铺地址/)
  await phone.getByPlaceholder('搜索地点').fill('泉州开元寺')
  await tap(phone, '选择泉州开元寺')
  await expect.poll(() => phone.getByPlaceholder('请输入店铺详细地址').inputValue()).not.toBe('')
  await tap(phone, '立即提交')
  await expect.poll(() => phone.url()).not.toContain('storePost')
  await phone.goto(`${lumatra.address}/pages/city/food?city_code=350500`)
  await phone.getByPlaceholder('搜索店铺').fill('阿山')
  await phone.keyboard.press('Enter')
  await expect.poll(() => phone.getByText('阿山面线糊').count()).toBe(1)
  await tap(phone, '阿山面线糊')
  for (const text of ['早上六点开门', '营业时间：06:00-13:00', '周一、周日、', '店铺电话：0595-1234567', '面线糊', /泉州市\/鲤城区\/西街/])
    await phone.getByText(text, { exact: true }).filter({ visible: true }).last().waitFor()
})
