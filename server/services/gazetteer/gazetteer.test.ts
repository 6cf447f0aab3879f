/*
 * Runs the gazetteer and the services built on it against the seed tables themselves, with nothing
 * mocked. Most cases go from a name or a point through search, geocoder, routes, weather or
 * pictures and compare what comes back. The expected first results hang on the rows and their
 * `hot` values as much as on the scoring, so a change in either can move them. The tests share
 * only constants and can run in any order.
 */
import { distance } from '@contract/records/point'
import { describe, expect, it } from 'vitest'
import { sceneOfPlace } from '../../pictures/kinds'
import { localGeocoder } from '../geocoder'
import { packLine } from '../geometry'
import { localPictures } from '../pictureLookup'
import { reckonRoute } from '../routes'
import { localWeather } from '../weather'
import { cities, cityOf, openCities, resolveCity, shortName } from './cities'
import { citiesMeant } from './meant'
import { searchSpots, spotOf } from './search'
import { districts, sights, stations } from './tables'

const hangzhou = resolveCity('杭州')!

describe('cities', () => {
  it('that stand side by side show different sights', () => {
    // The picture's address ends in the sight's id; the slash before it keeps 12 from matching
    // 112.
    const scenes = openCities.map(({ page_top_image }) => sceneOfPlace(sights.find(({ id }) => page_top_image.endsWith(`/${id}.svg`))!))
    // The window of four must agree with NEIGHBOURS: place 6 is compared with places 2 to 5. A
    // city whose sights all show scenes from that window falls back to its best known one and
    // fails here.
    for (let place = 1; place < scenes.length; place++)
      expect(scenes.slice(Math.max(0, place - 4), place)).not.toContain(scenes[place])
  })

  // A code wins over the name beside it. 海南 alone is the province and must not turn into 海南藏族自治州,
  // which answers to 海南州.
  it.each([
    ['杭州', '杭州市'],
    ['杭州市', '杭州市'],
    ['330100', '杭州市'],
    [330100, '杭州市'],
    [{ name: '杭州' }, '杭州市'],
    [{ city_code: '330100', name: 'whatever' }, '杭州市'],
    ['延边', '延边朝鲜族自治州'],
    ['海南州', '海南藏族自治州'],
    ['吉林', '吉林市'],
    ['香港', '香港特别行政区'],
    ['海南', undefined],
    ['全国', undefined],
    ['不限', undefined],
    ['', undefined],
    [null, undefined],
  ])('%j is %s', (value, name) => {
    expect(resolveCity(value)?.name).toBe(name)
  })
})

describe('cities that a text means', () => {
  // Additions come off from the end, one a round: 泰山两日游攻略 loses 攻略, then 两日游, and leaves 泰山.
  it.each([
    ['平遥', '晋中市'],
    ['九寨沟', '阿坝藏族羌族自治州'],
    ['阳朔', '桂林市'],
    ['香格里拉', '迪庆藏族自治州'],
    ['顺德', '佛山市'],
    ['桂林攻略', '桂林市'],
    ['桂林三天', '桂林市'],
    ['长沙美食', '长沙市'],
    ['泰山两日游攻略', '泰安市'],
    ['太仓', '苏州市'],
    ['恩施州', '恩施土家族苗族自治州'],
    ['吉林', '吉林市'],
    ['攻略', undefined],
    ['', undefined],
  ])('%s: %s', (text, name) => {
    expect(citiesMeant(text)[0]?.name).toBe(name)
  })
})

describe('places', () => {
  // The title has to match too, so no sight may be hidden by another one at its own point.
  it('decode back to their own city, district and address', async () => {
    for (const sight of sights) {
      const { title, province, city, district, address } = spotOf(sight)
      expect(await localGeocoder.addressOf(sight)).toMatchObject({ title, province, city, district, address })
    }
  })

  // The middle column is the city searched in, and it outweighs an exact name: 西湖 in 杭州 gets 1500
  // and its `hot`, while 福州西湖公园 gets at least 600 and 2000 more for 福州.
  it.each([
    ['西湖', undefined, '西湖'],
    ['杭州西湖', undefined, '西湖'],
    ['西湖', '福州', '福州西湖公园'],
    ['人民公园', '乌鲁木齐', '人民公园'],
    ['xian', undefined, '西安市'],
    ['兵马俑', undefined, '秦始皇帝陵博物院（兵马俑）'],
    ['广州站', undefined, '广州站'],
    ['广州火车站', '广州', '广州站'],
    ['火车站', '杭州', '杭州东站'],
    ['杭州 高铁站', undefined, '杭州东站'],
    ['火车南站', '成都', '成都南站'],
    ['朝阳站', undefined, '朝阳站'],
    ['昆山南', undefined, '昆山南站'],
    ['广州', undefined, '广州塔'],
    ['敦煌', undefined, '莫高窟'],
    ['北京', undefined, '故宫博物院'],
    ['桔子洲', undefined, '橘子洲'],
    ['象鼻子山', undefined, '象鼻山'],
    ['湖南省博物馆', undefined, '湖南博物院'],
    ['太平街', '长沙', '太平老街'],
    ['兴平古镇', undefined, '兴坪古镇'],
    ['鼓浪屿攻略', undefined, '鼓浪屿'],
    ['長沙橘子洲', undefined, '橘子洲'],
    ['利川腾龙洞', undefined, '腾龙洞'],
    ['甘肃扎尕那', undefined, '扎尕那'],
    ['湖北恩施州腾龙洞', undefined, '腾龙洞'],
    ['东城区故宫', undefined, '故宫博物院'],
    ['岳飞', '杭州', '岳王庙'],
    ['屏山大峡谷', undefined, '屏山峡谷'],
    ['萧山机场', undefined, '杭州萧山国际机场'],
    ['大兴机场', undefined, '北京大兴国际机场'],
  ])('%s in %s finds %s first', (text, city, title) => {
    // For a bare city name its sights score 800 and three times their `hot`: one with 84 reaches
    // 1052 and passes the city itself at 1050.
    expect(searchSpots({ text, city: resolveCity(city) })[0]?.title).toBe(title)
  })

  it('are found behind every way to say where they lie', () => {
    const some = sights.filter(({ id }) => id % 20 === 0)
    const said = some.flatMap((sight) => {
      const city = cityOf(sight.city_code)
      // The last form can use up all three names that MOST_BEFORE allows before a place.
      return [shortName(city), city.name, sight.district, city.province + city.name + sight.district].map(where => ({ sight, text: where + sight.name }))
    })
    // Comparing the failed texts with an empty list shows all of them at once.
    expect(said.filter(({ sight, text }) => !searchSpots({ text, size: 3 }).some(({ id }) => id === sight.id)).map(({ text }) => text)).toEqual([])
  })

  it('come as many as are asked for, and not at all without words', () => {
    // More than the default size of 20, so the size asked for has to be passed on.
    const found = searchSpots({ text: '博物馆', size: 30 }).map(spot => spot.id)
    expect(new Set(found).size).toBe(30)
    expect(searchSpots({ text: ' ' })).toEqual([])
  })
})

describe('stations', () => {
  const all = [...sights.filter(({ label }) => label === '车站'), ...stations]

  // Search makes a station's id from its name, so a name that came twice would give two spots one
  // id.
  it('stand once, each in its city', () => {
    expect(new Set(all.map(({ name }) => name)).size).toBe(all.length)
    for (const { name, city_code, district, ...point } of stations) {
      expect(distance(point, cities.find(({ code }) => code === city_code)!), name).toBeLessThan(400_000)
      const own = districts.filter(one => one.city_code === city_code).map(one => one.name)
      // A city without districts on record is compared with the station's own district, which
      // passes.
      expect(own.length ? own : [district], name).toContain(district)
    }
  })

  it.each(['北京站', '广州站', '昆山南站', '阳澄湖站'])('%s is known where it stands', async (name) => {
    const { latitude, longitude, district } = stations.find(station => station.name === name)!
    expect(await localGeocoder.addressOf({ latitude, longitude })).toMatchObject({ title: name, district })
  })
})

describe('points away from every place', () => {
  it.each([
    ['in a desert', { latitude: 39.5, longitude: 83.5 }, '新疆维吾尔自治区'],
    ['in a town without places', { latitude: 45.75, longitude: 130.95 }, '黑龙江省'],
    ['abroad', { latitude: 48.85, longitude: 2.35 }, undefined],
  ])('%s', async (_, point, province) => {
    expect((await localGeocoder.addressOf(point))?.province).toBe(province)
  })
})

describe('ways', () => {
  const [lake, station, faraway] = ['西湖', '杭州东站', '外滩'].map(name => sights.find(sight => sight.name === name)!) as [typeof sights[0], typeof sights[0], typeof sights[0]]

  it('repeat, and are as long one way as the other', () => {
    const there = reckonRoute(lake, station, 'driving')!
    expect(reckonRoute(lake, station, 'driving')).toEqual(there)
    expect(Math.abs(reckonRoute(station, lake, 'driving')!.metres - there.metres)).toBeLessThan(2)
    expect(there.metres).toBeGreaterThan(distance(lake, station))
  })

  // `constructor` is inherited by plain objects, so a kind must not be looked up in a way that
  // finds it.
  it.each([
    ['walking', lake, station, true],
    ['walking', lake, faraway, false],
    ['driving', lake, faraway, true],
    ['hovering', lake, station, false],
    ['constructor', lake, station, false],
  ])('%s', (kind, from, to, possible) => {
    expect(Boolean(reckonRoute(from, to, kind))).toBe(possible)
  })

  it('are packed into one point and its steps', () => {
    // The first point stays in degrees, the steps are whole millionths: from 104 to 103.998 is
    // -2000.
    expect(packLine([{ latitude: 30.5, longitude: 104 }, { latitude: 30.501, longitude: 103.998 }, { latitude: 30.501001, longitude: 103.998 }])).toEqual([30.5, 104, 1000, -2000, 1, 0])
  })
})

describe('weather', () => {
  it('is the same for everybody, goes on from day to day, and fits the season', async () => {
    // Four o'clock in UTC is noon in China, so both clocks show the same date.
    const monday = new Date('2026-01-12T04:00:00Z')
    const tuesday = new Date('2026-01-13T04:00:00Z')
    const first = await localWeather.forecast(hangzhou, monday)
    expect(await localWeather.forecast(hangzhou, monday)).toEqual(first)
    // A forecast begins with yesterday, so Tuesday's first day is Monday's second.
    expect((await localWeather.forecast(hangzhou, tuesday)).days[0]).toEqual(first.days[1])
    expect(first.days[1]!.time).toBe('1月12日')

    const high = async (name: string, at: string) => (await localWeather.forecast(resolveCity(name)!, new Date(at))).days[1]!.max_degree
    expect(await high('哈尔滨', '2026-01-12')).toBeLessThan(-5)
    expect(await high('三亚', '2026-01-12')).toBeGreaterThan(18)
    for (const town of ['甘孜', '阿坝', '迪庆'])
      expect(await high(town, '2026-07-20')).toBeLessThan(await high('成都', '2026-07-20') - 5)
    expect(await high('拉萨', '2026-07-20')).toBeLessThan(await high('南京', '2026-07-20'))
  })

  it('is known for every city', async () => {
    // Yesterday, today and six days to come.
    for (const city of cities)
      expect((await localWeather.forecast(city)).days).toHaveLength(8)
  })
})

it('finds pictures for places, dishes and the names of plans', async () => {
  const find = async (name: string, city?: string) => (await localPictures.find({ name, city }))?.url
  const lake = sights.find(sight => sight.name === '西湖')!
  expect(await find('西湖', '杭州市')).toContain(`/place/${lake.id}`)
  expect(await find('片儿川')).toContain('/food/')
  // Only a part of this name is a city, and a picture of a place there has to do.
  expect(await find('周末去杭州')).toContain('/place/')
  expect(await find('zzz')).toBeUndefined()
})
