// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import { services } from '../../../server/services'
import PlanWeather from './plan-weather.vue'
import { weatherBackground, weatherPicture } from './weather'

// 强雷阵雨 contains the word for thunder but is listed under rain, so a match on part of the name
// would fail here. 雾 is in no list and gets the default picture.
it.each([
  ['晴', 'sun', true],
  ['多云', 'cloud', true],
  ['雷阵雨', 'thunder', false],
  ['强雷阵雨', 'rain', false],
  ['雾', 'default', false],
])('%s looks like %s', (weather, picture, warm) => {
  expect(weatherPicture(weather)).toContain(`/${picture}.svg`)
  expect(weatherBackground(weather).includes('#fff7eb')).toBe(warm)
})

it('shows the last city asked for, to readers without an account too', async () => {
  // Taken before the spy is set, since the replacement calls it and would otherwise call itself.
  const { forecast } = services.weather
  // The promise's executor runs at once and puts the real `resolve` here.
  let answerSlowly = () => {}
  const slow = new Promise<void>((resolve) => { answerSlowly = resolve })
  vi.spyOn(services.weather, 'forecast').mockImplementation(async (city) => {
    if (city.name === '杭州市')
      await slow
    return forecast(city)
  })
  const item = reactive({ province: '浙江省', city: '杭州市' })
  const page = await mountPage('/pages/index/test', { view: () => h('p', h(PlanWeather, { item, isNew: true })) })
  // The city changes while the first answer is still held back, so the answers arrive in the
  // opposite order of the questions.
  item.city = '宁波市'
  await page.until(() => page.text.includes('宁波市'))
  answerSlowly()
  // That something does not appear can't be waited for, so the late answer gets 50 ms to do its
  // harm.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(page.text).not.toContain('杭州市')
})
