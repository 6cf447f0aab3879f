/*
 * Goes through what people do with places, the map, the square, materials and messages, by calls
 * to a fresh server for each test. Calls made as a nickname are signed in, those on the server
 * itself are a stranger's. Replies that must succeed pass through one helper, which checks their
 * code and hands out the data. Some states are written straight into the tables.
 */
import type { PlaceDetail } from '@contract/records/place'
import type { TestServer } from '../testing'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { places } from '../data/schema/place'
import { posts } from '../data/schema/post'
import { follows, users } from '../data/schema/user'
import { rememberFile } from '../data/uploads/files'
import { bringPlaces } from '../seed/bringPlaces'
import { services } from '../services'
import { freshServer } from '../testing'

let server: TestServer
beforeEach(async () => {
  server = await freshServer()
})

/**
 * Fails at the call that was refused, instead of later at a field that is missing.
 */
async function data<Data>(reply: Promise<{ code: number, data?: Data }>): Promise<Data> {
  const { code, data } = await reply
  expect(code).toBe(1)
  return data!
}

/**
 * The token is thrown away: it is asked for so that the user is in the table when the id is read.
 */
async function idOf(nickname: string): Promise<number> {
  await server.tokenOf(nickname)
  const [user] = await server.db.select({ id: users.id }).from(users).where(eq(users.nickname, nickname))
  return user!.id
}

describe('places', () => {
  const lake = { province_name: '浙江省', city_name: '杭州市', name: '西湖', longitude: 120.1487, latitude: 30.2428 }
  // Sends the lake with some of its fields replaced, so each case shows only what differs.
  const check = (spot: Partial<typeof lake>) => data(server.as('阿山').call('map.Location checkLocation', { ...lake, ...spot }))

  // Runs after the outer hook, which has made the server, so each test here starts with the known
  // places in its table.
  beforeEach(() => bringPlaces(server.db))

  it('are known by name, by another spelling of the city and by where they stand', async () => {
    const id = await check({})
    const found = await data(server.as('阿山').call('map/Location getInfo', { id }))
    expect(found).toMatchObject({ id, name: '西湖', city_name: '杭州市', is_collect: 0 })
    // The point is far off and the city is written shorter: name and city are enough.
    expect(await check({ city_name: '杭州', latitude: 0, longitude: 0 })).toBe(id)
    // Now the name is a stranger's and only the point fits, which is enough as well.
    expect(await check({ name: '外婆家门口的湖', latitude: found.latitude, longitude: found.longitude })).toBe(id)
    // 0 means that no such place is known. The lake's rough point alone doesn't turn another name
    // into the lake.
    expect(await check({ name: '湖边的小铺' })).toBe(0)
    // A great lake is the same from all its shores, and each town has its own park.
    expect(await check({ latitude: found.latitude + 0.1 })).toBe(id)
    expect(await check({ name: '人民公园', province_name: '四川省', city_name: '成都市', latitude: 30.99, longitude: 103.62 })).toBe(0)
  })

  it('are found by the same words on their own list as on the map', async () => {
    const first = async (search: string) => (await data(server.call('map/Location searchLocation', { search })))[0]?.name
    // The words carry a district, a word for travel guides or a short form of the name, and the
    // place must still come first.
    expect([await first('东城区故宫'), await first('鼓浪屿攻略'), await first('虹桥机场')]).toEqual(['故宫博物院', '鼓浪屿', '上海虹桥国际机场'])
  })

  it('are added once, and found from then on', async () => {
    const shop = { ...lake, name: '湖边的小铺', image: '/pictures/scene/shop.svg', group_name: '美食' }
    const me = server.as('阿山')
    // Both requests run at once, and neither can count on finding the other's place. They must
    // still end with one id.
    const [{ id, ...added }, twin] = await Promise.all([1, 2].map(() => data(me.call('map.Location locationToId', shop)))) as [PlaceDetail, PlaceDetail]
    expect(twin.id).toBe(id)
    // The district wasn't sent; the server has to add it.
    expect(added).toMatchObject({ name: '湖边的小铺', images: shop.image, province_name: '浙江省', area_name: '西湖区' })
    expect((await data(me.call('map.Location locationToId', shop))).id).toBe(id)
    // The map stands in the middle of a town for all that nobody finds there.
    expect(await check({ name: '另一家小铺' })).toBe(0)
    expect((await data(server.call('map/Location searchLocation', { search: '小铺', city_name: '杭州' }))).map(place => place.id)).toEqual([id])
    const { data: onMap } = await data(server.call('task/Map getMapList', { region: '浙江省,杭州市', keyword: '小铺' }))
    expect(onMap).toMatchObject([{ id, title: '湖边的小铺', city: '杭州市', location: { lat: lake.latitude } }])
    // Searching is open to strangers, adding isn't.
    expect(await server.call('map.Location locationToId', { ...shop, name: '另一家' })).toMatchObject({ code: 401 })
    const elsewhere = { ...shop, name: '山上的小铺', latitude: 30.3, image: 'https://elsewhere.example/shop.jpg' }
    // A picture from another host isn't kept; the place gets the default one.
    expect((await data(me.call('map.Location locationToId', elsewhere))).images).toBe('/pictures/default/place')
  })

  it('show everybody a photo of whoever adds them, and none that he has seen in a friend\'s trip', async () => {
    // Two stored photos, one for each user, whose keys differ only in their digits.
    const photos = ['阿山', '阿水'].map((of, i) => ({ of, key: `202701/${String(i).repeat(24)}.jpg` }))
    for (const { of, key } of photos)
      await rememberFile(server.db, await idOf(of), key)
    // The same user adds both places, once with his own photo and once with the other's, which he
    // may know but doesn't own.
    const shown = await Promise.all(photos.map(({ key }, i) => data(server.as('阿山').call('map.Location locationToId', { ...lake, name: `外婆家${i}`, image: `/store/${key}` }))))
    expect(shown.map(({ images }) => images)).toEqual([`/store/${photos[0]!.key}`, '/pictures/default/place'])
  })

  it('leave the known ones in sight, however many somebody adds', async () => {
    const me = server.as('阿山')
    // Twenty names that hold both the temple and the city, at latitudes from 30.30 to 30.49,
    // compete with the known places for the same words.
    for (let i = 0; i < 20; i++)
      await data(me.call('map.Location locationToId', { ...lake, name: `灵隐寺杭州停车场${i}`, image: '', latitude: 30.3 + i / 100 }))
    const first = async (keyword: string) => (await data(server.call('task/Map getMapList', { region: '全国', keyword }))).data[0]!.title
    expect([await first('灵隐寺'), await first('灵隐'), await first('杭州')]).toEqual(['灵隐寺', '灵隐寺', '西湖'])

    // What nobody finds is added in the middle of its town.
    const towns = async () => (await data(server.call('task/Map getMapList', { region: '全国', keyword: '苏州' }))).data.filter(({ title }) => title === '苏州市')
    // The town as the map shows it before anything is added on its point.
    const [town] = await towns()
    await data(me.call('map.Location locationToId', { province_name: '江苏省', city_name: '苏州市', name: '苏州老王面馆', image: '', latitude: town!.location.lat, longitude: town!.location.lng }))
    // The noodle shop has neither replaced nor doubled the town, nor changed its entry.
    expect(await towns()).toEqual([town])
  })

  it('without a name of their own stand behind what they lie near, and are no sights', async () => {
    // The name only says that it is near the pagoda, so a search for the pagoda finds both, and
    // the real one must come first.
    const beside = { ...lake, name: '雷峰塔附近', image: '', latitude: 30.2345, longitude: 120.151 }
    const { id } = await data(server.as('阿山').call('map.Location locationToId', beside))
    const { data: found } = await data(server.call('task/Map getMapList', { region: '浙江省,杭州市', keyword: '雷峰塔' }))
    expect(found.map(({ title }) => title)).toEqual(['雷峰塔', '雷峰塔附近'])
    // Asks from some 200 metres away, where the added place would be among the nearest if it
    // counted as a sight.
    const sights = await data(server.call('map/Location getNearbyGpsLocation', { ...lake, latitude: 30.2346, getNumber: 5 }))
    expect(sights.map(place => place.id)).not.toContain(id)
  })

  it('are collected and counted for their user alone', async () => {
    const id = await check({})
    const me = server.as('阿山')
    expect(await data(me.call('map.location.Collect editData', { id, mode: 1 }))).toBe(1)
    expect(await data(me.call('map.location.Collect getInfo', {}))).toMatchObject({ collectCount: 1, scaleNum: 0 })
    expect(await data(server.as('阿水').call('map.location.Collect getInfo', {}))).toMatchObject({ collectCount: 0 })
    // A place that doesn't exist can't be collected, so no entry is left that points nowhere.
    expect(await me.call('map.location.Collect editData', { id: 999_999, mode: 1 })).toMatchObject({ code: 0 })
  })

  it('count a visit once, however often it is sent', async () => {
    const me = server.as('阿山')
    const model = { location_id: await check({}), score: 5, tag_list: [], content: '', images: [], sign_time: 1_790_000_000 }
    // Three sends at once with one key, as when a phone repeats a request: all must get the same
    // id.
    const sent = await Promise.all([1, 2, 3].map(() => data(me.call('map.location.comment.Info addComment', { model, key: 'this-visit' }))))
    expect(new Set(sent).size).toBe(1)
    // One day later, 86,400 seconds, and without the key: this is a new visit, which makes two,
    // not four.
    await data(me.call('map.location.comment.Info addComment', { model: { ...model, sign_time: 1_790_086_400 } }))
    expect(await data(me.call('map.location.Collect getInfo', {}))).toMatchObject({ commentCount: 2 })
  })

  it('stored with a broken point leave the lists around a point whole', async () => {
    const around = { latitude: lake.latitude, longitude: lake.longitude }
    const near = await data(server.call('map/Location getNearbyGpsLocation', around))
    // The column takes both values, but no distance can be reckoned from them. One such row must
    // not empty or reorder the list for everybody.
    await server.db.insert(places).values([{ name: '天外', latitude: 1e200, longitude: 120 }, { name: '无处', latitude: Number.NaN, longitude: 120 }])
    expect(await data(server.call('map/Location getNearbyGpsLocation', around))).toEqual(near)
    // The same impossible latitude is refused when it comes from a caller.
    expect(await server.call('map/Location getNearbyGpsLocation', { ...around, latitude: 1e200 })).toMatchObject({ code: 0 })
  })

  it('tell where the reader has been, entry by entry', async () => {
    const entries = [{ type: 'name' as const, name: '西湖', city_name: '杭州', current: 0, index: 2, linkIndex: -1 }]
    // A stranger gets an answer, too: each entry comes back as it was sent, marked as not visited.
    expect(await data(server.call('map.location.Collect userIsCommentList', { location_list: entries }))).toEqual([{ ...entries[0], is_comment: false }])
  })

  it('count as visited abroad, too, where no city is on record', async () => {
    const me = server.as('远客')
    const abroad = { province_name: '', city_name: '', name: '浅草寺' }
    const { id } = await data(me.call('map.Location locationToId', { ...abroad, latitude: 35.7148, longitude: 139.7967, image: '' }))
    await data(me.call('map.location.comment.Info addComment', { model: { location_id: id, score: 5, tag_list: [], content: '', images: [], sign_time: 1_790_000_000 } }))
    // The entry carries no id, so the visit must be found by name, with province and city empty on
    // both sides.
    expect(await data(me.call('map.location.Collect userIsCommentList', { location_list: [{ type: 'name', ...abroad }] }))).toMatchObject([{ is_comment: true }])
    // With no city on record the place's own name takes its spot in the list, and no province is
    // counted.
    expect(await data(me.call('map/Life getLifeInfo', {}))).toEqual({ provinceList: [], cityList: [{ city_name: '浅草寺', latitude: 35.7148, longitude: 139.7967 }] })
  })
})

describe('the map', () => {
  it('searches with words that were encoded twice, and answers nothing for none', async () => {
    const search = async (keyword: string, region = '全国') => (await data(server.call('task/Map getMapList', { region, keyword }))).data
    // The keyword is encoded here by hand, on top of what the request does, and must still be read
    // as the lake.
    expect((await search(encodeURIComponent('西湖')))[0]).toMatchObject({ title: '西湖', city: '杭州市' })
    // The region decides between lakes of the same name in different cities.
    expect((await search('西湖', '福建省,福州市'))[0]).toMatchObject({ city: '福州市' })
    // A lone percent sign is no valid encoding, and decoding it would throw; the search must find
    // nothing instead of failing.
    expect((await search('100%'))).toEqual([])
    expect((await search(''))).toEqual([])
  })

  it('reckons a way with its line, or says that there is none', async () => {
    // Points are written as latitude, then longitude.
    const way = { from: '30.2428,120.1487', to: '30.2936,120.2126' }
    const { polyline, ...times } = await data(server.call('task/Map aiFileTime', { ...way, group: 'driving', showPolyline: 1 }))
    // The line is one flat list of numbers, so its first two are the start.
    expect(polyline!.slice(0, 2)).toEqual([30.2428, 120.1487])
    // Without the flag the times are the same and the line is left out.
    expect(await data(server.call('task/Map aiFileTime', { ...way, group: 'driving' }))).toEqual(times)
    // Another city is too far to walk, which is refused rather than answered with an absurd time.
    expect(await server.call('task/Map aiFileTime', { ...way, to: '31.2,121.4', group: 'walking' })).toMatchObject({ code: 0 })
    const tokyo = '35.68,139.77'
    expect(await server.call('task/Map aiFileTime', { ...way, to: tokyo, group: 'driving' })).toMatchObject({ code: 0 })
    // A way within Japan is reckoned, so the refusal before it is about the sea between the
    // points, not about being abroad.
    expect(await server.call('task/Map aiFileTime', { from: tokyo, to: '43.06,141.35', group: 'driving' })).toMatchObject({ code: 1 })
  })

  it('names the cities on the way, also where the line has few points', async () => {
    const [from, to] = [{ latitude: 31.23, longitude: 121.47 }, { latitude: 32.06, longitude: 118.8 }]
    // Only the next call gets this route, whose line has nothing but its two ends. The three
    // cities between them can't come from points of the line and must be found along it.
    vi.spyOn(services.router, 'route').mockResolvedValueOnce({ minutes: 180, metres: 300_000, price: 0, isEstimate: false, line: [from, to] })
    const { cities } = await data(server.call('plan/Area pathPlanning', { from: '31.23,121.47', to: '32.06,118.8', group: 'driving' }))
    expect(cities.map(city => city.name)).toEqual(['上海市', '苏州市', '无锡市', '常州市', '南京市'])
  })

  it('names the city of a mountain that lies far from it', async () => {
    const { cities } = await data(server.call('plan/Area pathPlanning', { from: '30.2428,120.1487', to: '30.1337,118.1693', group: 'driving' }))
    expect(cities.map(city => city.name)).toEqual(['杭州市', '黄山市'])
  })

  it('names points, and the weather there', async () => {
    const { data: address } = await data(server.call('tools/Map decodeGps', { lat: 30.2428, lng: 120.1487 }))
    // The names found for the point are used as they are, so both calls must spell province and
    // city alike.
    const weather = await data(server.call('tools/Weather getAddressWeather', { province_name: address!.province, city_name: address!.city }))
    expect(weather.cityInfo).toEqual({ province_name: '浙江省', city_name: '杭州市' })
    // The call itself succeeds; the code 0 inside its data says that nothing is known of this
    // point.
    expect(await data(server.call('tools/Map decodeGps', { lat: 48.85, lng: 2.35 }))).toEqual({ code: 0 })
  })
})

describe('the square', () => {
  // Writes the post straight into the table and also returns its author's id, which a follow
  // needs.
  async function post(author: string, title: string) {
    const userId = await idOf(author)
    const [row] = await server.db.insert(posts).values({ userId, title, type: 'image' }).returning()
    return { id: row!.id, author: userId }
  }

  it('counts a like once, takes it back, and tells the new state', async () => {
    const { id } = await post('阿山', '日出')
    const reader = server.as('阿水')
    const like = (type: 0 | 1) => data(reader.call('square/Like like', { pid: id, group: 'square', type }))
    const card = async () => (await data(reader.call('square/Topic getRecommend', {})))[0]
    // The second like changes nothing and reports the state again, so a repeated request can't
    // undo the first.
    expect([await like(1), await like(1)]).toEqual([1, 1])
    expect(await card()).toMatchObject({ like_number: 1, is_like: 1 })
    expect((await data(reader.call('square/Like getLog', {})))[0]?.data).toMatchObject({ id })
    expect(await data(server.as('阿山').call('notify/Log getNotMsg', {}))).toBe(1)
    expect([await like(0), await like(0)]).toEqual([0, 0])
    expect(await card()).toMatchObject({ like_number: 0, is_like: 0 })
    // Taking the like back also takes away the notice that its author hadn't read.
    expect(await data(server.as('阿山').call('notify/Log getNotMsg', {}))).toBe(0)
    // The fresh server holds a single post, so the next id belongs to none.
    expect(await reader.call('square/Like like', { pid: id + 1, group: 'square', type: 1 })).toMatchObject({ code: 0 })
    expect(await server.call('square/Like like', { pid: id, group: 'square', type: 1 })).toMatchObject({ code: 401 })
  })

  it('shows friends what is new until they have looked', async () => {
    const { author } = await post('阿山', '日落')
    const reader = server.as('阿水')
    expect(await data(reader.call('square/Topic getMyFriendList', {}))).toEqual([])
    // Following in one direction is enough for the post to appear.
    await server.db.insert(follows).values({ userId: await idOf('阿水'), toUserId: author })
    expect(await data(reader.call('square/Friend getNoSee', {}))).toBe(1)
    expect(await data(reader.call('square/Topic getMyFriendList', {}))).toMatchObject([{ title: '日落', comment_list: [] }])
    await reader.call('square/Friend seeTime', {})
    // The post is still in the list of friends; only its being new has ended.
    expect(await data(reader.call('square/Friend getNoSee', {}))).toBe(0)
  })

  it('keeps a gone post in the list of likes as an empty entry, and ends lists with an empty page', async () => {
    const { id } = await post('阿山', '晚霞')
    const reader = server.as('阿水')
    await reader.call('square/Like like', { pid: id, group: 'square', type: 1 })
    // Without a condition this deletes all posts. The like stays behind, and its entry is shown
    // empty instead of breaking the list.
    await server.db.delete(posts)
    expect(await data(reader.call('square/Like getLog', {}))).toEqual([{}])
    expect(await data(reader.call('square/Topic getRecommend', { page: 2 }))).toEqual([])
  })
})

it('keeps materials in groups of one\'s own', async () => {
  const [me, other] = [server.as('阿山'), server.as('阿水')]
  const item = { type: 'text' as const, value: { type: 'text' as const, value: '带伞', align: 'left' as const, background: '', color: '' } }
  const keep = (who: typeof me, group_id: number) => who.call('plan/material/Oneself addData', { components_type: 'text', components_json: item, group_id })
  const group = await data(me.call('plan/material/Group addData', { name: ' 雨天 ' }))
  // The name was sent with spaces around it and is stored without them.
  expect(await data(me.call('plan/material/Group getList', {}))).toEqual([{ id: group, name: '雨天' }])
  expect((await keep(me, group)).code).toBe(1)
  // Group 0 belongs to nobody and is open to everyone, while the next line shows that another
  // user's group isn't.
  expect((await keep(me, 0)).code).toBe(1)
  expect((await keep(other, group)).code).toBe(0)
  expect((await me.call('plan/material/Group addData', { name: ' ' })).code).toBe(0)
})

it('brings messages to their reader, unless one has blocked the other', async () => {
  const [writer, reader] = [await idOf('阿山'), await idOf('阿水')]
  const write = (value: string) => server.as('阿山').call('chat/Msg addMsgToUser', { to_user_id: reader, msg_type: 'msg', msg_json: { type: 'text', value } })
  const waiting = async () => (await data(server.as('阿水').call('chat/Log/getNewLogTap getNewLogTap', {}))).notSeeMsg
  expect((await write('明天几点出发？')).code).toBe(1)
  expect((await write(' ')).code).toBe(0)
  // One of the two messages was blank and refused, so only one waits.
  expect(await waiting()).toBe(1)
  await server.as('阿水').call('friend/Black addData', { to_user_id: writer })
  expect((await write('在吗？')).code).toBe(0)
  // Blocking stops new messages and also takes the earlier, unread one out of the count.
  expect(await waiting()).toBe(0)
})

// Every object inherits something called constructor, so a plain look-up by name would find it;
// such a code must open no page. The last one lacks its number.
it.each([['plan-7', 'pages/travels/info?id=7'], ['constructor-7', undefined], ['plan', undefined]])('opens the page behind the code %s', async (scene, page) => {
  expect((await server.call('Wxcode sceneToPath', { scene })).data).toBe(page)
})
