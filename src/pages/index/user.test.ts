// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { mountPage } from '@tests/mountPage'
import { eq } from 'drizzle-orm'
import { beforeAll, expect, it } from 'vitest'
import { diaryPosts } from '../../../server/data/schema/diary'
import { checkIns, places } from '../../../server/data/schema/place'
import { users } from '../../../server/data/schema/user'
import { freshServer } from '../../../server/testing'

let server: TestServer
let id: number
beforeAll(async () => {
  server = await freshServer()
  // The name check, the visit and the diary entry below all hang on this id, so it has to belong
  // to the account that open() uses.
  id = (await server.as('mei').call('user/Info getUserIndexInfoSelf', {})).data!.id
})
const open = () => mountPage('/pages/index/user', { server, as: 'mei' })

it('a level waits for a name of one\'s own', async () => {
  // A name that ends in the user's own id is the one given by default and doesn't count as chosen.
  await server.db.update(users).set({ nickname: `Lumatra用户-${id}` }).where(eq(users.id, id))
  const page = await open()
  await page.until(() => page.text.includes('设置昵称后激活'))
  await page.until(() => page.text.includes('请您完善个人资料'))
  // The same pattern with another number counts as a name of one's own: for user 7, the ending 7
  // keeps the level waiting and 8 activates it. A check for the pattern alone would get this
  // wrong.
  await server.db.update(users).set({ nickname: `Lumatra用户-${id + 1}` }).where(eq(users.id, id))
  // The name was changed directly in the database, so a new mount is needed to read it.
  const again = await open()
  await again.until(() => again.text.includes('LV1 启程'))
  expect(again.text).not.toContain('请您完善个人资料')
})

it('a visit that is deleted leaves the list, once it was asked for', async () => {
  // The row is returned because the visit needs the place's id.
  const [place] = await server.db.insert(places).values({ name: '断桥', latitude: 30, longitude: 120 }).returning()
  await server.db.insert(checkIns).values({ userId: id, placeId: place!.id, score: 5 })
  const page = await open()
  await page.tap('打卡')
  await page.until(() => page.find('[aria-label="删除断桥的打卡"]'))
  page.find('[aria-label="删除断桥的打卡"]')!.click()
  await page.tap('确定')
  await page.until(() => page.text.includes('你没有在任何地区打过卡~'))
  // The empty list could be the page's own doing, so the table is counted as well.
  expect(await server.db.$count(checkIns)).toBe(0)
})

it('one\'s diary stands there at once, and the messages\' red dot is that of now', async () => {
  const mei = server.as('mei')
  const { data: planId } = await mei.call('plan/Plan editPlan', { model: { id: -1, name: '湖边' } })
  await server.db.insert(diaryPosts).values({ planId: planId!, userId: id, title: '断桥的雪' })
  // A new follower is what gives mei a message. It comes before the page opens, so the dot must
  // reflect the state at that moment.
  await server.as('lin').call('friend/Follow editFollow', { to_user_id: id, type: 1 })
  const page = await open()
  await page.until(() => page.text.includes('断桥的雪'))
  // The dot is looked for in the whole document, not just in the page's text.
  await page.until(() => document.querySelector('[aria-label=有新消息]'))
})
