/*
 * Checks the city pages, stores, booklets and help texts through the server's calls, on a database
 * filled with the seed data. All tests share one server, so what one stores or counts is there for
 * those after it. Most calls go through `data`, which fails the test at once if a call is refused;
 * refusals that are expected are checked on the raw reply instead.
 */
import type { TestServer } from '../testing'
import { beforeAll, expect, it } from 'vitest'
import { commands } from '../desk/commands'
import { books } from '../seed/books'
import { topUp } from '../seed/topUp'
import { openCities, resolveCity } from '../services/gazetteer/cities'
import { freshServer } from '../testing'

const quanzhou = '350500'
let server: TestServer

/**
 * Unwraps a successful reply. The server's message is given to `expect` as well, so a failure
 * shows why the call was refused and not just that 0 isn't 1.
 */
async function data<Data>(reply: Promise<{ code: number, msg?: string, data?: Data }>): Promise<Data> {
  const { code, msg, data } = await reply
  expect(code, msg).toBe(1)
  return data!
}

beforeAll(async () => {
  server = await freshServer()
  // The expectations below on dishes, shops, booklets and help need the seed data, so this must be
  // done before the first test.
  await topUp(server.db)
})

it('has a page for every city, and icons for what is there alone', async () => {
  expect(await data(server.call('city/Config cityConfig', { code: quanzhou }))).toMatchObject({ id: 350500, city_name: '泉州市', province_name: '福建省' })
  expect(await data(server.call('city/Config cityConfig', { code: '350900' }))).toMatchObject({ city_name: '宁德市', page_top_image: expect.stringContaining('/pictures/') })
  expect(await server.call('city/Config cityConfig', { code: '全国' })).toMatchObject({ code: 0 })
  const icons = async (code: string) => (await data(server.call('city/Config getTopIcon', { code }))).map(icon => icon.name)
  expect(await icons(quanzhou)).toContain('城市锦囊')
  // The three icons left for this city are the ones that don't depend on known places, food or
  // stores.
  expect(await icons('659002')).toEqual(['我的足迹', '使用教程', '包车出行'])
})

it('lets people choose among the cities of which something is known, and knows the others by name', async () => {
  const names = async (group?: 'plan') => (await data(server.call('task/Map getCityList', { group }))).flatMap(({ list }) => list.map(({ name }) => name))
  expect(await names('plan')).not.toContain('阿拉尔市')
  // The choice for plans has exactly as many cities as are open; without the group, the list also
  // holds cities known by name alone.
  expect((await names('plan')).length).toBe(openCities.length)
  expect(await names()).toContain('阿拉尔市')
})

it('tells food from what people take home', async () => {
  const names = async (fields: { group?: string, search?: string, page?: number }) => (await data(server.call('city/Specialty getList', { city_code: quanzhou, ...fields }))).map(({ name }) => name)
  const [food, snacks, all] = [await names({ group: 'food' }), await names({ group: 'snacks' }), await names({ search: '' })]
  expect(food).toContain('姜母鸭')
  expect(snacks).not.toContain('姜母鸭')
  // An empty search without a group looks through everything. The sum holds only if each specialty
  // is in one of the two groups and in no third.
  expect(all.length).toBe(food.length + snacks.length)
  // With neither group nor search the call falls back to food.
  expect(await names({})).toEqual(food)
  // Page 9 would begin at entry 160, past the end of the list, and has to be empty rather than
  // refused.
  expect(await names({ page: 9, search: '' })).toEqual([])
})

it('finds the shops that sell any of the dishes, by name and by kind', async () => {
  const dishes = await data(server.call('city/Specialty getList', { city_code: quanzhou, group: 'food' }))
  const { id, name } = dishes.find(dish => dish.name === '姜母鸭')!
  const selling = await data(server.call('city/Store getStoreList', { city_code: quanzhou, specialty_ids: [id] }))
  expect(selling.length).toBeGreaterThan(0)
  // Every shop found must list the dish asked for, and have as many further pictures as dishes.
  for (const store of selling)
    expect([store.specialty_list.map(dish => dish.name), store.more_images.length]).toEqual([expect.arrayContaining([name]), store.specialty_list.length])
  // A shop read by itself has to equal its row in the list, field by field.
  expect(await data(server.call('store/Common getStoreInfo', { id: selling[0]!.id }))).toEqual(selling[0])
  expect(await server.call('store/Common getStoreInfo', { id: 99_999 })).toMatchObject({ code: 0 })

  // A row that isn't a store puts `false` into the set, so the exact comparisons below also prove
  // that no activities are mixed into these modes.
  const types = async (mode: 'zhusu' | 'bendi' | 'meishi') => new Set((await data(server.call('city/Hot getHotData', { mode, city_code: quanzhou }))).map(row => row.view_type === 'store' && row.group_info.name))
  expect([await types('zhusu'), await types('bendi')]).toEqual([new Set(['酒店']), new Set(['游客中心'])])
  expect(await types('meishi')).not.toContain('酒店')
})

it('takes in a store once, from somebody signed in, and keeps his name to itself', async () => {
  // The empty `id` marks a new shop. The search below looks for "阿山", which is in the shop's name,
  // while "王山" is the name of the person and must not show up.
  const model = { id: '' as const, group_id: 2, name: '阿山面线糊', image: '/store/shop.jpg', note: '早上六点开门', more_images: '' as const, rich_text_json: '' as const, realname: '王山', phone: '', province_name: '福建省', city_name: '泉州市', area_name: '鲤城区', address: '西街1号', latitude: 24.9, longitude: 118.58, openhours: '', openweeks: ['1' as const, '7' as const], specialty_ids: [] }
  expect(await server.call('store/Submit sendData', { model })).toMatchObject({ code: 401 })
  const me = server.as('阿山')
  const id = await data(me.call('store/Submit sendData', { model }))
  // Sending the same form twice gives the first id again, so a repeated tap doesn't make a second
  // shop.
  expect(await data(me.call('store/Submit sendData', { model }))).toBe(id)
  // A picture from another site is refused, although the rest of the form is unchanged.
  expect(await me.call('store/Submit sendData', { model: { ...model, image: 'https://elsewhere.example/a.jpg' } })).toMatchObject({ code: 0 })
  const found = await data(server.call('city/Store getStoreList', { city_code: quanzhou, search: '阿山' }))
  // The weekdays go in as a list and come back as text joined by commas. A shop that was handed in
  // is listed before it has been verified.
  expect(found).toMatchObject([{ id, openweeks: '1,7', is_audit: 0 }])
  expect(JSON.stringify(found)).not.toContain('王山')

  // Runs the desk's command on the same database. The settings are empty, so the command has to
  // manage without them here.
  const desk = (...words: string[]) => commands.stores.run({ db: server.db, settings: {} as never }, ...words)
  // The desk does see the person's name, which the public list above leaves out.
  expect(await desk()).toContain(`${id}  阿山面线糊  王山`)
  await desk('verify', String(id))
  expect(await data(server.call('store/Common getStoreInfo', { id }))).toMatchObject({ is_audit: 1 })
  expect(await desk()).toBe('No shops are waiting.')
  // The mark is for what was looked into.
  expect(await data(me.call('store/Submit sendData', { model: { ...model, phone: '13900000009' } }))).toBe(id)
  // Changing the phone keeps the shop's id but takes the mark away, which puts the shop back on
  // the desk's waiting list.
  expect(await data(server.call('store/Common getStoreInfo', { id }))).toMatchObject({ phone: '13900000009', is_audit: 0 })
  expect(await desk()).toContain('13900000009')

  // A later start keeps what users handed in, and what they liked.
  await data(me.call('city/Tag addTag', { code: quanzhou, name: '风很大' }))
  const [tag] = await data(server.call('city/Tag getCityTag', { code: quanzhou }))
  // The likes are sent together, to show that only one counts even when they overlap.
  const likes = await Promise.all([1, 2, 3].map(() => me.call('city/Tag tagLike', { id: tag!.id })))
  // Replies may come in either order of success, so the codes are sorted: two refusals and one
  // success.
  expect(likes.map(({ code }) => code).sort()).toEqual([0, 0, 1])
  await topUp(server.db)
  // `tag` was read before the likes, so its count is replaced by the expected 1; the rest must be
  // as it was before the second `topUp`.
  expect(await data(server.call('city/Tag getCityTag', { code: quanzhou }))).toContainEqual({ ...tag, like_number: 1 })
  expect(await data(server.call('store/Common getStoreInfo', { id }))).toMatchObject({ name: model.name })
  // A blank is trimmed to nothing and refused.
  expect(await me.call('city/Tag addTag', { code: quanzhou, name: ' ' })).toMatchObject({ code: 0 })
})

it('has booklets of cities, whose chapters lead to each other', async () => {
  for (const { code } of books.filter(({ code }) => resolveCity(code)))
    expect(await data(server.call('map/Book getCityInfo', { code })), code).toMatchObject({ book_count: 4, views: 1 })
  const chapters = await data(server.call('map/Book getCityBookList', { code: quanzhou }))
  const read = (id: number) => data(server.call('map/Book getBookInfo', { id }))
  // An id of 0 stands for no neighbour: the first chapter has none before it, and the last of the
  // four none after it.
  expect(await read(chapters[0]!.id)).toMatchObject({ name: chapters[0]!.name, city_code: quanzhou, upId: 0, nextId: chapters[1]!.id })
  expect(await read(chapters[3]!.id)).toMatchObject({ nextId: 0 })
})

it('has the help that the editor links to, and keeps it apart from booklets', async () => {
  expect(await data(server.call('help/Index getInfo', { id: 36 }))).toMatchObject({ group: 'plan_edit', name: '添加内容的几种方式' })
  const [chapter] = await data(server.call('map/Book getCityBookList', { code: quanzhou }))
  // The id exists, but belongs to a booklet's chapter, so the help call must not find it.
  expect(await server.call('help/Index getInfo', { id: chapter!.id })).toMatchObject({ code: 0 })
  expect((await data(server.call('help/Index getList', { group: 'system' }))).length).toBeGreaterThan(3)
})

it('puts a city\'s sights into groups with pages of their own', async () => {
  const [card] = await data(server.call('city/Config getHotGroup', { city_code: quanzhou }))
  // The group's id is taken from the query of the card's path, so the link that users follow is
  // tested too.
  const group_id = new URLSearchParams(card!.path.split('?')[1]).get('group_id')!
  expect(await data(server.call('map.location.Group getInfo', { group_id }))).toMatchObject({ name: '泉州必看' })
})
