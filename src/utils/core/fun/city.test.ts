// @vitest-environment happy-dom
import type { City } from '@contract/records/city'
import { expect, it } from 'vitest'
import { resolveCity } from './city'
import { startWith } from './testing'

const hangzhou: City = { city_code: '330100', code: '330100', name: '杭州市', city_name: '杭州市', province: '浙江省', latitude: 30.29, longitude: 120.17 }

it('asks the server for its cities once, and again after a failure', async () => {
  await startWith('/pages/travels/info?id=7', { 'task/Map/getCityList': undefined })
  // Without a list, a bare name can't stand in for a record as a stored whole one would. The
  // failed reply also drops the kept promise, so the next lookup asks anew.
  expect(await resolveCity('杭州')).toBeNull()

  const sent = await startWith('/pages/travels/info?id=7', { 'task/Map/getCityList': { code: 1, msg: '', data: [{ initial: 'H', list: [hangzhou] }] } })
  // All four lookups start before the list has come and share its one promise.
  expect(await Promise.all(['杭州', { name: '杭州市' }, '全国', '330100'].map(resolveCity))).toEqual([hangzhou, hangzhou, null, hangzhou])
  expect(sent).toHaveLength(1)
})
