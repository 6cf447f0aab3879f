import type { Mood } from '@tests/standIn'
import { distance } from '@contract/records/point'
import { startStandIn } from '@tests/standIn'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { servicesFor } from '..'
import { resolveCity } from '../gazetteer/cities'
import { sights } from '../gazetteer/tables'
import { regionOf } from './region'

let standIn: Awaited<ReturnType<typeof startStandIn>>
beforeEach(async () => void (standIn = await startStandIn()))
afterEach(() => {
  standIn.stop()
  vi.restoreAllMocks()
})

/**
 * A gap of 0 lets route requests follow each other without a pause; only the test of the queue
 * sets another.
 */
function services(routesGap = 0) {
  return servicesFor({
    placesUrl: standIn.address,
    routesUrl: standIn.settings.ROUTES_URL,
    routesGap,
    weatherUrl: standIn.address,
    picturesUrl: standIn.settings.PICTURES_URL,
  })
}

const hangzhou = resolveCity('杭州')!
const lake = sights.find(({ name }) => name === '西湖')!
const station = sights.find(({ name }) => name === '杭州东站')!

describe('regions', () => {
  // The ranks don't keep to one level: 金华市 comes as county and 义乌市 as city, yet the first must end
  // as city and the second as district. 敦化市 comes without its prefecture, which is why that row
  // brings a point of its own. An empty string stands for no region at all.
  it.each([
    [{ countrycode: 'CN', state: '浙江省', city: '杭州市', district: '西湖区' }, '浙江省 杭州市 西湖区'],
    [{ countrycode: 'CN', state: '浙江省', county: '金华市', city: '义乌市' }, '浙江省 金华市 义乌市'],
    [{ countrycode: 'CN', state: '北京市', city: '东城区', district: '景山街道' }, '北京市 北京市 东城区'],
    [{ countrycode: 'CN', state: '西藏自治区 / བོད་རང་སྐྱོང་ལྗོངས།', city: '拉萨市 / ལྷ་ས་གྲོང་ཁྱེར།', county: '城关区' }, '西藏自治区 拉萨市 城关区'],
    [{ countrycode: 'CN', state: '海南省', city: '琼海市' }, '海南省 琼海市'],
    [{ countrycode: 'CN', state: '吉林省', city: '敦化市' }, '吉林省 延边朝鲜族自治州 敦化市', { latitude: 43.4, longitude: 128.2 }],
    [{ countrycode: 'CN', state: '香港 Hong Kong', district: '油尖旺區 Yau Tsim Mong District' }, '香港特别行政区 香港特别行政区 油尖旺區'],
    [{ countrycode: 'TW', city: '臺北市', district: '中正區' }, '台湾省 台北市 中正區'],
    [{ countrycode: 'JP', state: '東京都', city: '台東区' }, ''],
    [{}, ''],
  ])('%j', (ranks, expected, point = { latitude: 30, longitude: 120 }) => {
    const { province, city, district } = regionOf(ranks, point) ?? {}
    expect([province, city, district].filter(Boolean).join(' ')).toBe(expected)
  })
})

describe('places', () => {
  it('are ours and the service\'s, each once and where the service has measured it', async () => {
    const found = await services().places.search({ text: '西湖', city: hangzhou })
    const own = found.filter(({ title }) => title === '西湖')
    expect(own).toMatchObject([{ id: lake.id, city: '杭州市', district: lake.district }])
    // The very same object, so the place on record also stands first in the list.
    expect(found[0]).toBe(own[0])
    const { lat, lng } = own[0]!.location
    // The record and the service put the lake at different points; more than 300 metres between
    // them shows that the service's point was taken over.
    expect(distance(lake, { latitude: lat, longitude: lng })).toBeGreaterThan(300)
    expect(found.find(({ title }) => title === '西湖面馆')).toMatchObject({ province: '浙江省', city: '杭州市', label: '美食' })
  })

  it('of a city that has none on record are there to see, without its beds', async () => {
    const spots = await services().places.sights(resolveCity('屯昌')!)
    expect(spots).toHaveLength(6)
    expect(spots).toContainEqual(expect.objectContaining({ title: '屯昌县博物馆', label: '博物馆', province: '海南省' }))
  })

  // A place found by name must give the same title, city and district when its point is looked up
  // again, so both directions have to read regions alike.
  it('decode back to themselves', async () => {
    const { places, geocoder } = services()
    const [shop] = await places.search({ text: '灵隐寺面馆' })
    const { lat, lng } = shop!.location
    expect(await geocoder.addressOf({ latitude: lat, longitude: lng })).toMatchObject({ title: '灵隐寺面馆', city: shop!.city, district: shop!.district })
  })
})

describe('ways', () => {
  it('are measured on foot, by bicycle and by car; others are reckoned, and none is none', async () => {
    const { router } = services()
    const [walk, drive, metro] = await Promise.all(['walking', 'driving', 'subway'].map(kind => router.route(lake, station, kind)))
    expect(walk!.line).toHaveLength(3)
    expect(distance(walk!.line[0]!, lake)).toBeLessThan(5)
    expect(walk!.metres).toBe(drive!.metres)
    expect(walk!.minutes).toBeGreaterThan(drive!.minutes)
    expect(metro!.steps).toHaveLength(1)
    expect(await router.route(lake, sights.find(({ name }) => name === '外滩')!, 'walking')).toBeUndefined()
    // Both walks were asked for, so the missing way to 外滩 comes after a request and not instead of
    // one.
    expect(standIn.state.asked.filter(url => url.includes('foot'))).toHaveLength(2)
  })

  it('that all are asked for at once go out one by one, equal ones once; who would wait too long gets an estimate, and the real one later', async () => {
    const { router } = services(900)
    const ends = sights.filter(({ city_code }) => city_code === lake.city_code).slice(0, 8)
    // Nine ways with eight different ends, since the first end is asked for twice. Only ways with
    // three points are counted as measured, so estimates drop out.
    const measured = async () => (await Promise.all([...ends, ends[0]!].map(end => router.route(station, end, 'driving')))).filter(way => way!.line.length === 3).length
    const start = Date.now()
    const first = await measured()
    // With 900 ms between requests the eighth would leave after about 6.3 seconds, past the 5
    // seconds allowed below, so some of the ways have to be estimates.
    expect(first).toBeGreaterThanOrEqual(4)
    expect(first).toBeLessThan(8)
    expect(Date.now() - start).toBeLessThan(5000)
    await expect.poll(() => standIn.state.asked).toHaveLength(8)
    // Now all nine are measured, the repeated one included, and the count of requests stays at
    // eight: the answers that came late were kept.
    expect(await measured()).toBe(9)
    expect(standIn.state.asked).toHaveLength(8)
  })
})

it('weather comes in the app\'s own words, rounded', async () => {
  const { now, days } = await services().weather.forecast(hangzhou)
  expect(now).toEqual({ weather: '多云', degree: 21 })
  expect(days.map(day => day.day_weather)).toEqual(['晴', '中雨', '雷阵雨', '雾', '阴', '小雪', '阵雨', '晴'])
  expect(days[1]).toMatchObject({ time: expect.stringMatching(/^\d+月\d+日$/), min_degree: 11, max_degree: 22 })
})

it('today\'s weather is today\'s when it was asked for before midnight', async () => {
  const { weather } = services()
  const ningbo = resolveCity('宁波')!
  // Only Date is faked; real timers must go on, or the requests and their time limits would hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-12-31T23:50:00+08:00') })
  await weather.forecast(ningbo)
  vi.setSystemTime(new Date('2028-01-01T00:10:00+08:00'))
  const { days } = await weather.forecast(ningbo)
  vi.useRealTimers()
  // Today stands at index 1. In the test above 中雨 has that place and 雷阵雨 the next, so after
  // midnight the forecast must have moved on by one day.
  expect(days[1]).toMatchObject({ time: '1月1日', day_weather: '雷阵雨' })
})

describe('a service that', () => {
  // A silent service costs the full 4 seconds of the request limit, hence 4500; the other moods
  // fail at once.
  it.each<[Mood, number]>([['wrong', 500], ['refusing', 500], ['silent', 4500]])('is %s leaves the answer to the bundled facts, and is left alone for a minute', async (mood, patience) => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    standIn.state.mood = mood
    const { places, geocoder, router, weather } = services()
    const start = Date.now()
    // All four are asked together so that their waits overlap; one after another, silent services
    // would take far longer than `patience` allows.
    const ask = () => Promise.all([
      places.search({ text: '西湖', city: hangzhou }),
      geocoder.addressOf(lake),
      router.route(lake, station, 'driving'),
      weather.forecast(hangzhou),
    ])
    const answers = await ask()
    expect(Date.now() - start).toBeLessThan(patience)
    expect(answers).toMatchObject([{ 0: { title: '西湖' } }, { title: '西湖' }, { price: 0 }, { days: { length: 8 } }])

    const asked = standIn.state.asked.length
    standIn.state.mood = 'well'
    await ask()
    expect(standIn.state.asked).toHaveLength(asked)
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 })
    expect((await weather.forecast(hangzhou)).now).toEqual({ weather: '多云', degree: 21 })
    vi.useRealTimers()
  })
})
