// @vitest-environment happy-dom
import { DEFAULT_PLACE_IMAGE } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeEach, expect, it, vi } from 'vitest'
import { h, ref } from 'vue'
import { places } from '../../../server/data/schema/place'
import { services } from '../../../server/services'
import PlaceCheck from './create-address-selectio-type-pop.vue'

const lake = { province_name: '浙江省', city_name: '杭州市', name: '湘湖', longitude: '120.21', latitude: '30.14', image: DEFAULT_PLACE_IMAGE }
const found = vi.fn()
// The mock is shared by the tests of this file: without clearing, the last one would still see the
// calls of the first.
beforeEach(() => found.mockClear())

async function open(as?: string) {
  const check = ref<InstanceType<typeof PlaceCheck>>()
  const page = await mountPage('/pages/index/test', { as, view: () => h('p', h(PlaceCheck, { ref: check, onBackData: found })) })
  // The place isn't a prop: it is set through the ref, which is filled once the page is mounted,
  // and has to be there before the check starts.
  check.value!.addressData = lake
  return { page, check: check.value! }
}

it('adds a place that nobody knew, once, and knows it from then on', async () => {
  const { page, check } = await open('小林')
  // Stands in for the picture search with an answer of nothing found, and counts how often it is
  // asked.
  const lookup = vi.spyOn(services.pictures, 'find').mockResolvedValue(undefined)
  // Neither call is awaited, so the second comes while the first is still under way. Both together
  // may ask for one picture, store one row and report once.
  void check.verificationLocation()
  void check.verificationLocation()
  await page.until(() => page.text.includes('“湘湖”地点是什么类型呢？'))
  await page.tap('景点')
  await page.until(() => found.mock.calls.length)
  expect(lookup).toHaveBeenCalledOnce()
  const [place, ...others] = await page.server.db.select().from(places)
  expect(others).toEqual([])
  // No picture was found for it: it has the one that all such places have.
  expect(place).toMatchObject({ name: '湘湖', label: '景点', image: DEFAULT_PLACE_IMAGE })

  // The place is known now, so this ends without anybody choosing a type. It brings the second
  // report, with the same id.
  await check.verificationLocation()
  expect(found.mock.calls).toEqual([[place!.id], [place!.id]])
})

it('says why a place could not be looked up', async () => {
  const { page, check } = await open('小林')
  // 东经 can't be read as a number, so the lookup has to fail.
  check.addressData = { ...lake, longitude: '东经' }
  void check.verificationLocation()
  await page.until(() => page.dialogs.includes('我知道了'))
  expect(found).not.toHaveBeenCalled()
})
