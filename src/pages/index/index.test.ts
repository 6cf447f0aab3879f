// @vitest-environment happy-dom
import type { TestServer } from '../../../server/testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { blankPost } from '@contract/records/post'
import { mountPage } from '@tests/mountPage'
import { mount } from '@vue/test-utils'
import { beforeAll, expect, it, vi } from 'vitest'
import { back, outcome, plugPush, push, storage } from '@/kit'
import { postDraftsOf } from '@/store/postDrafts'
import { startWith } from '@/utils/core/fun/testing'
import { posts } from '../../../server/data/schema/post'
import { follows, users } from '../../../server/data/schema/user'
import { freshServer } from '../../../server/testing'
import OwnCards from './components/home/OwnCards.vue'
import { registerPhone } from './components/home/registerPhone'

const home = '/pages/index/index'
let server: TestServer

// The server is made once and shared by the tests below, so what one of them writes is still there
// for the next. Both plans hold a single day with a single location, and differ in their name and
// in the city of that location, which is what the feeds can tell them apart by.
beforeAll(async () => {
  server = await freshServer()
  for (const [name, city] of [['断桥看雪', '杭州市'], ['巷子里的茶', '成都市']] as const) {
    const [day] = newDays(1)
    day!.componentList = [newItem({ ...blankValue('location'), name: '茶馆', data: { city } })]
    const reply = await server.as('lin').call('plan/Plan editPlan', {
      model: { id: -1, name, plan_type: '9', show_status: 'all', plan_json: { list: [day!], map: {} } },
    })
    expect(reply.code).toBe(1)
  }
})

it('a picked city narrows the plan feed until 全国 is picked, and is remembered as a full record', async () => {
  const page = await mountPage(home, { server })
  // Compares both names with the wanted ones, so a plan that should be gone counts as much as one
  // that should be there: shows('断桥看雪') waits until the first stands in the text and the second
  // doesn't.
  const shows = (...names: string[]) => page.until(() =>
    ['断桥看雪', '巷子里的茶'].every(name => page.text.includes(name) === names.includes(name)), `only ${names}`)
  await shows('断桥看雪', '巷子里的茶')

  // 杭州市 has to come before 全国: the second round proves that a narrowed feed widens again, which it
  // couldn't if nothing had been narrowed yet.
  for (const [chosen, label, remembered, names] of [
    [{ name: '杭州市' }, '杭州市', { code: '330100', latitude: expect.any(Number) }, ['断桥看雪']],
    [{ name: '全国' }, '全国', { name: '全国' }, ['断桥看雪', '巷子里的茶']],
  ] as const) {
    // The choice is stored while another page lies on top, as a city picker would leave it, so the
    // home page has to take it up when it is shown again.
    await push('/pages/public/richtext?id=2')
    storage.set('selectCity', chosen)
    await back()
    await shows(...names)
    expect(page.text).toContain(label)
    await page.until(() => storage.get('indexCity'))
    // The choice was handed over as a bare name, but for a city the stored record must have its
    // code and latitude too. 全国 has neither to offer, so its name is enough.
    expect(storage.get('indexCity')).toMatchObject(remembered)
    // The handover is used up once it is read. Were it left standing, a later return to the page
    // would apply the old choice again.
    expect(storage.get('selectCity')).toBe('')
  }
})

it('what is near is found by the phone\'s position, which is asked for when somebody looks there', async () => {
  // Answers at once with a point in Hangzhou, so the plan in 杭州市 is near and the one in 成都市 is far
  // away.
  const getCurrentPosition = vi.fn((found: (answer: unknown) => void) => found({ coords: { latitude: 30.25, longitude: 120.15 } }))
  // The property is read through a getter, so the getter is what gets replaced.
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  const page = await mountPage(home, { server })
  await page.until(() => page.text.includes('断桥看雪'))
  // The feed is already filled here, which shows that opening the page alone doesn't ask for the
  // position.
  expect(getCurrentPosition).not.toHaveBeenCalled()
  await page.tap('附近玩法')
  await page.until(() => page.find('[data-feed="2"]')?.textContent?.includes('断桥看雪'))
  expect(page.find('[data-feed="2"]')!.textContent).not.toContain('巷子里的茶')
  expect(getCurrentPosition).toHaveBeenCalledOnce()
})

it('a hot city reaches the city tab with its code', async () => {
  const page = await mountPage(home, { server })
  await page.until(() => page.find('.city'))
  page.find('.city')!.click()
  await page.until(() => page.path === '/pages/index/map')
  expect(storage.get('indexCity')).toMatchObject({ name: '北京市', code: '110100' })
})

it('the first banner opens a plan', async () => {
  const page = await mountPage(home, { server })
  await page.until(() => page.find('.banners button'))
  page.find('.banners button')!.click()
  await page.until(() => page.path.startsWith('/pages/travels/info?') && page.text.includes('茶馆'))
})

// The two sessions are no token at all and a token that the server doesn't accept. Neither may
// send the visitor away from the home page by itself.
it.each(['', 'ended'])('a stranger browses in peace; only the tap on the avatar leads to the login (session "%s")', async (token) => {
  const page = await mountPage(home, { server })
  await page.until(() => page.text.includes('断桥看雪'))
  // Set after the first feed has arrived, so it is the return to the page that meets the ended
  // session.
  storage.set('token', token)
  await push('/pages/public/richtext?id=2')
  await back()
  await page.until(() => storage.get('token') === '')
  // A redirect that comes late would be missed if the path were read at once, so it gets 600 ms in
  // which to show itself.
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(page.path).toBe(home)
  page.find('[aria-label="登录"]')!.click()
  await page.until(() => page.path === '/pages/login/login')
})

// Each row gives the answer to the question about the old draft, the page that it leads to, and
// whether the draft is still there afterwards. The draft is a video while the tap is on 发图片: going
// on therefore opens the video page, and declining opens the image page and drops the video.
it.each([
  ['继续编辑', '/pages/square/public/videoSend', true],
  ['取消编辑', '/pages/square/public/imageSend', false],
])('a new post finds an old draft: %s', async (answer, path, kept) => {
  const page = await mountPage(home, { server, as: 'lin' })
  expect(page.text).not.toContain('您有一条未发布的内容')
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // Drafts are kept by user, so the id has to be that of the account with which the page was
  // mounted.
  const drafts = postDraftsOf(user!.id)
  drafts.write({ ...blankPost('video'), title: '湖', key: 'of-this-post' })
  page.find('[aria-label="发布"]')!.click()
  await page.tap('发图片')
  await page.tap(answer)
  await page.until(() => page.path === path)
  expect(Boolean(drafts.list('video')[0])).toBe(kept)
  await back()
  // The reminder must agree with the store: it appears when the draft was kept, and stays away
  // when it was given up.
  await page.until(() => page.text.includes('您有一条未发布的内容') === kept)
})

it('who gives up the post that he is reminded of keeps another one, begun in another window', async () => {
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  const drafts = postDraftsOf(user!.id)
  // Titles of the video drafts, then of the image drafts, as one string such as "山,海", so that a
  // single comparison covers which are left and in what order.
  const left = () => (['video', 'image'] as const).flatMap(kind => drafts.list(kind)).map(({ title }) => title).join()
  // Drafts that an earlier test may have left would change the string that left() gives.
  for (const kind of ['video', 'image'] as const)
    drafts.list(kind).forEach(({ key }) => drafts.remove(kind, key))
  for (const title of ['湖', '山', '海'])
    drafts.write({ ...blankPost('image'), title, key: title })
  // The drafts were written before this mount and have to outlive it.
  const page = await mountPage(home, { server, as: 'lin', again: true })
  await page.until(() => page.find('[aria-label="不再保留"]'))
  page.find('[aria-label="不再保留"]')!.click()
  // One draft goes at a time. The reminder's button removes 湖, the one it spoke of; declining at
  // the new post removes 山; and 海 is what is left to go on with.
  await page.until(() => left() === '山,海', left())
  page.find('[aria-label="发布"]')!.click()
  await page.tap('发图片')
  await page.tap('取消编辑')
  await page.until(() => left() === '海', left())
  await page.tap('继续编辑')
  await page.until(() => page.find<HTMLInputElement>('[aria-label="标题"]')?.value === '海')
})

it('places seen that aren\'t known, as without a line, are no 0', () => {
  // Without figures the card has to show dashes, since a 0 would claim that no place was seen.
  expect(mount(OwnCards, { props: { statistics: {} } }).text()).toContain('-/-')
})

it('friends\' new posts are counted until their side has been looked at', async () => {
  const { db } = server
  // Both accounts need their row before the users are read, because idOf looks names up in that
  // one list.
  await server.tokenOf('lin')
  await server.tokenOf('mo')
  const people = await db.select().from(users)
  const idOf = (name: string) => people.find(({ nickname }) => nickname === name)!.id
  // The follow goes from mo to lin, so lin's post is news for mo.
  await db.insert(follows).values({ userId: idOf('mo'), toUserId: idOf('lin') })
  await db.insert(posts).values({ userId: idOf('lin'), title: '湖边', type: 'image', images: ['/pictures/place/1.svg'] })
  const page = await mountPage(home, { server, as: 'mo' })
  await page.until(() => page.find('[aria-label="1条未看"]'))
  await page.tap('朋友圈')
  await page.until(() => page.text.includes('湖边'))
  expect(page.find('[aria-label="1条未看"]')).toBeNull()
  // The badge can vanish on the page before the server has noted the visit, so the server's own
  // count is polled until it is 0.
  await expect.poll(async () => (await server.as('mo').call('square/Friend getNoSee', {})).data).toBe(0)
})

it('the server hears of the phone until it has said yes', async () => {
  plugPush({ clientId: async () => outcome.done('c1') })
  // Each pair is the server's answer and the number of requests that two registrations make: after
  // code 0 the second one asks again, so 2; after code 1 the phone is known and the second one
  // stays silent, so 1.
  for (const [code, times] of [[0, 2], [1, 1]] as const) {
    const sent = await startWith('/', { 'user/Common/upUserCid': { code } })
    await registerPhone()
    await registerPhone()
    expect(sent).toHaveLength(times)
    expect(sent[0]!.body).toMatchObject({ cid: 'c1', group: expect.stringMatching(/^型号:.* 系统:/) })
  }
})
