// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { storage } from '@/kit'

const fields = { consignee: '林', phone: '13900000000', area_text: '浙江省-杭州市-西湖区', address: '文三路1号', is_default: true, latitude: 30.27, longitude: 120.13 }

it('says what is missing, and sends nothing then', async () => {
  const page = await mountPage('/pages/user/address/edit', { as: 'lin' })
  onTestFinished(page.unmount)
  await page.tap('保存收货地址')
  expect([...page.element.querySelectorAll('.fault')].map(fault => fault.textContent!.trim())).toEqual(['请填写收货人姓名', '请输入收货人手机号', '请选择地区', '请输入详细地址'])
  expect((await page.server.as('lin').call('address.list', {})).data).toEqual([])
})

it('keeps the position of an address that is changed, and gives the tapped one to the order that asks', async () => {
  const start = await mountPage('/pages/index/test', { as: 'lin' })
  const { data } = await start.server.as('lin').call('address.edit', { ...fields, id: 0 })
  const page = await mountPage(`/pages/user/address/edit?id=${data!.id}`, { server: start.server, as: 'lin' })
  onTestFinished(page.unmount)
  await page.until(() => page.find('textarea'))
  Object.assign(page.find<HTMLTextAreaElement>('textarea')!, { value: '文三路2号' }).dispatchEvent(new Event('input'))
  await page.tap('保存收货地址')
  await page.until(() => page.told.includes('address'))
  expect((await start.server.as('lin').call('address.list', {})).data).toMatchObject([{ address: '文三路2号', latitude: 30.27, is_default: '1', area_name: '西湖区' }])

  const list = await mountPage('/pages/user/address/list?from=order', { server: start.server, as: 'lin' })
  await list.tap('文三路2号')
  expect(storage.get('selectAddress')).toMatchObject({ id: data!.id })
})

it('a city without districts is stored with none', async () => {
  const page = await mountPage('/pages/user/address/edit', { as: 'lin' })
  onTestFinished(page.unmount)
  await page.tap('请选择地区')
  for (const name of ['海南省', '海口市', '秀英区', '琼海市', '确定'])
    await page.tap(name)
  await page.until(() => page.element.textContent!.includes('海南省-琼海市'))
  expect(page.element.textContent).not.toContain('琼海市-')
})

it('takes an address from WeChat with its blanks', async () => {
  const given = encodeURIComponent(JSON.stringify({ userName: '林', telNumber: '13900000000', detailInfo: '2幢%20301室' }))
  const page = await mountPage(`/pages/user/address/edit?addressData=${given}`, { as: 'lin' })
  onTestFinished(page.unmount)
  expect(page.find<HTMLTextAreaElement>('textarea')!.value).toBe('2幢 301室')
})
