/*
 * Runs the seeding of places against a database in use and checks what becomes of the places that
 * users have added. Both tests share one server, made once before them, so the second finds the
 * database as the first left it. Seeding is made due again by overwriting the stored marks,
 * because isNews answers false while the digest of the rows is still the one on record.
 */
import type { TestServer } from '../testing'
import { eq, gt } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { brought } from '../data/schema/brought'
import { places } from '../data/schema/place'
import { sights } from '../services/gazetteer/tables'
import { freshServer } from '../testing'
import { topUp } from './topUp'

let server: TestServer
const town = { name: '平遥古城', province_name: '山西省', city_name: '晋中市', latitude: 37.2065, longitude: 112.1865, image: '' }
/**
 * The tea stall stands about 390 metres north of the town, 37.21 against 37.2065 degrees, but
 * bears another name: nearness alone must not turn a place into a sight.
 */
const own = [
  { ...town, name: '阿婆的茶摊', latitude: 37.21 },
  // Other sights are called the same: a street by the mall in it, a park in another town.
  { ...town, name: '恒隆广场', province_name: '山东省', city_name: '济南市', latitude: 36.6656, longitude: 117.0185 },
  { ...town, name: '北湖公园', province_name: '内蒙古自治区', city_name: '呼伦贝尔市', latitude: 49.21, longitude: 119.75 },
]

/**
 * Unwraps a reply and fails the test at once unless its code is 1, so the steps that only prepare
 * data are checked too.
 */
async function data<Data>(reply: Promise<{ code: number, data?: Data }>): Promise<Data> {
  const { code, data } = await reply
  expect(code).toBe(1)
  return data!
}

beforeAll(async () => {
  server = await freshServer()
})

it('sights that come to a database in use take over the places that users had added, with all that leads to them', async () => {
  const me = server.as('阿山')
  // As it was before the whole country was on record.
  await topUp(server.db)
  // Takes away the sights numbered beyond the bound that bringPlaces sets. A sight still in the
  // table counts as present there and would not be matched with a user's place.
  await server.db.delete(places).where(gt(places.id, 1_000_000_000))
  // Every row is overwritten, so the next run treats all tables as changed; otherwise it would
  // return before adopting anything.
  await server.db.update(brought).set({ mark: '' })
  const add = async (place: typeof town) => (await data(me.call('map.Location locationToId', place))).id
  // The suffix 景区 is cut off before names are compared, so this one matches 平遥古城. Promise.all
  // keeps the order of its input, which lets `kept[i]` belong to `own[i]` further down.
  const [id, kept] = [await add({ ...town, name: '平遥古城景区' }), await Promise.all(own.map(add))]
  const photo = '/store/202701/0123456789abcdef01234567.jpg'
  const pictured = await add({ ...town, name: '双林寺', latitude: 37.1675, longitude: 112.1265, image: photo })
  await data(me.call('map.location.Collect editData', { id, mode: 1 }))
  await data(me.call('map.location.comment.Info addComment', { model: { location_id: id, score: 5, tag_list: [], content: '晚上好看', images: [] } }))

  await topUp(server.db)
  // The two places that match sights are taken over rather than doubled, so only the three in
  // `own` come on top.
  expect(await server.db.$count(places)).toBe(sights.length + own.length)
  const place = await data(me.call('map/Location getInfo', { id }))
  // The collecting and the score were stored under the old id, so finding them here shows that the
  // place kept its number.
  expect(place).toMatchObject({ name: '平遥古城', is_collect: 1, score: 5, is_hot: 1, images: expect.stringContaining('/pictures/place/') })
  const [group] = await data(server.call('city/Config getHotGroup', { city_code: '140700' }))
  const shown = await data(server.call('map.location.Group getList', { group_id: group!.path.split('=')[1]! }))
  expect(shown.map(place => place.id)).toContain(id)
  expect(await data(me.call('map.Location checkLocation', town))).toBe(id)
  // His photo stays his.
  const temple = () => data(me.call('map/Location getInfo', { id: pictured }))
  expect(await temple()).toMatchObject({ images: photo, is_own: true })
  // The call answers false and the place remains: it is no longer his, and the sight's picture
  // takes the place of his photo.
  expect(await data(me.call('map.Location removeData', { id: pictured }))).toBe(false)
  expect(await temple()).toMatchObject({ name: '双林寺', images: expect.stringContaining('/pictures/place/'), is_own: false })
  for (const [i, { name, latitude }] of own.entries())
    expect(await data(me.call('map/Location getInfo', { id: kept[i]! }))).toMatchObject({ name, latitude, is_hot: 0 })
})

it('a start leaves alone what has not changed, and mends what has', async () => {
  // Only the place is changed and not its mark, so the first run below has no reason to touch it.
  const [lake] = await server.db.update(places).set({ note: 'old' }).where(eq(places.name, '西湖')).returning()
  const note = async () => (await server.db.select().from(places).where(eq(places.id, lake!.id)))[0]!.note
  await topUp(server.db)
  expect(await note()).toBe('old')
  await server.db.update(brought).set({ mark: '' })
  await topUp(server.db)
  // Looked up by `sight` and not by the place's id, as the two differ for an adopted place.
  expect(await note()).toBe(sights.find(({ id }) => id === lake!.sight)!.note)
})
