// @vitest-environment happy-dom
import type { TestServer } from '../../../../../server/testing'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { afterEach, beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { removeMember } from '../../../../../server/data/plans/departures'
import { addMember } from '../../../../../server/data/plans/members'
import { freshServer } from '../../../../../server/testing'
// Loaded before a page waits for it.
import './map.vue'

/**
 * One server and one plan serve all the tests here, so members and positions left by one are met
 * by the next.
 */
let server: TestServer
let id: number

beforeAll(async () => {
  server = await freshServer()
  const [day] = newDays(1)
  // Four of the five spots have a position, which leaves three stretches to ask for. 孤山 to 远方 is
  // almost four degrees of latitude, far too long for a walk.
  const spots = [['断桥', 30.26], ['孤山', 30.25], ['远方', 34], ['不知在哪', ''], ['灵隐寺', 34.01]] as const
  // An empty latitude makes the longitude empty as well, so 不知在哪 lies nowhere on the map.
  day!.componentList = spots.map(([name, latitude]) => newItem({ ...blankValue('location'), name, latitude, longitude: latitude && 120.1, data: { name, city: '杭州市', province: '浙江省' } }))
  id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [day!], map: {} } } })).data!
  // mei becomes the second member beside lin, who made the plan. Asking for her own info is how
  // the test learns her id.
  await addMember(server.db, id, (await server.as('mei').call('user/Info getUserIndexInfoSelf', {})).data!.id)
})

afterEach(() => vi.restoreAllMocks())

/**
 * Opens the plan as the given user and waits for the list of places, since the map tab isn't drawn
 * at once after the tap.
 */
async function openMap(as: string) {
  const page = await mountPage(`/pages/travels/info?id=${id}`, { server, as })
  onTestFinished(page.unmount)
  await page.tap('地图')
  await page.until(() => page.find('.place-list'), 'the map')
  return page
}

it('draws the ways there are, says how many there are not, and asks for none twice', async () => {
  const page = await openMap('lin')
  const asked = vi.spyOn(server.app, 'inject')
  // Counts the requests that reached the server and mention aiFileTime, whatever else the page
  // asks for meanwhile.
  const questions = () => asked.mock.calls.filter(call => JSON.stringify(call).includes('aiFileTime')).length
  await page.tap('连线')
  await page.tap('步行模式')
  await page.until(() => page.dialogs.includes('路线规划完毕，1段没有路线'))
  const ways = () => [...page.element.querySelectorAll('.block')].map(block => block.querySelector('.way')?.textContent?.includes('分') ?? false)
  // The line from 远方 passes a place without a position: its length isn't the distance to the next place.
  expect(ways()).toEqual([true, false, false, false, false])
  // Three stretches between four placed spots, each asked for once, the one without a route
  // included.
  expect(questions()).toBe(3)
  await page.tap('连线模式')
  await page.until(() => ways().every(way => !way))
  await page.tap('步行模式')
  await page.until(() => ways()[0])
  // Walking was chosen a second time and the ways are back, but the count still stands at 3: the
  // answers were kept.
  expect(questions()).toBe(3)
})

it('members see each other while they share where they are; nobody else does', async () => {
  // Answers at once, so the first beat of the sharing can go on to tell the server without waiting
  // for a real device.
  const getCurrentPosition = (found: (place: GeolocationPosition) => void) => found({ coords: { latitude: 30.2, longitude: 120.1 } } as GeolocationPosition)
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  // bo isn't a member, so the tap ends in a message before any position is asked for.
  const stranger = await openMap('bo')
  await stranger.tap('位置共享')
  await stranger.until(() => stranger.dialogs.includes('您不在该计划中'))

  // mei's position is told straight to the server, as if from another phone, so that lin's page
  // has somebody to show.
  await server.as('mei').call('plan/Gps editUserGps', { plan_id: id, latitude: 30.26, longitude: 120.1 })
  const page = await openMap('lin')
  await page.tap('位置共享')
  await page.until(() => page.find('.member-face'), 'the other member')
  // Two positions: the one of mei from above and the one lin's page has just told.
  await expect.poll(async () => (await server.as('mei').call('plan/Gps getUserGpsList', { plan_id: id })).data).toHaveLength(2)
  await page.tap('位置共享')
  // The faces go with the tap itself, because stopping empties the list without waiting for the
  // server. Only the removal of lin's own position travels in the background, which is why the
  // count below is polled until mei's is left.
  await page.until(() => !page.find('.member-face'))
  // Nobody waits until it is forgotten.
  await expect.poll(async () => (await server.as('mei').call('plan/Gps getUserGpsList', { plan_id: id })).data, { timeout: 5000 }).toHaveLength(1)
})

it('nobody seems to share a position that his phone keeps to itself', async () => {
  // A code equal to PERMISSION_DENIED is a refusal, after which sharing stops for good instead of
  // trying again with the next beat.
  const getCurrentPosition = (_: unknown, refused: (why: object) => void) => refused({ code: 1, PERMISSION_DENIED: 1, message: '' })
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  const page = await openMap('lin')
  await page.tap('位置共享')
  await page.until(() => page.dialogs.includes('请允许使用您的位置'))
  await page.until(() => !page.text.includes('正在共享位置'))
})

it('whoever was told that his phone can\'t find itself shares nothing until he taps again', async () => {
  // Code 2 differs from PERMISSION_DENIED: the phone was allowed to look but found nothing. As
  // sharing had not begun yet, this stops it too.
  const getCurrentPosition = vi.fn((_: unknown, failed: (why: object) => void) => failed({ code: 2, PERMISSION_DENIED: 1, message: '' }))
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  const page = await openMap('lin')
  await page.tap('位置共享')
  await page.until(() => page.dialogs.includes('无法获取您的位置'))
  // From here on the phone would find itself. The second tap must start anew; had the timer
  // survived the failure, that tap would switch it off instead.
  getCurrentPosition.mockImplementation(((found: (place: object) => void) => found({ coords: { latitude: 30.2, longitude: 120.1 } })) as never)
  await page.tap('位置共享')
  await page.until(() => page.text.includes('正在共享位置'))
})

it('whoever was taken out of the plan shares nothing any more', async () => {
  const getCurrentPosition = (found: (place: GeolocationPosition) => void) => found({ coords: { latitude: 30.2, longitude: 120.1 } } as GeolocationPosition)
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as never)
  const guest = (await server.as('bo').call('user/Info getUserIndexInfoSelf', {})).data!.id
  await addMember(server.db, id, guest)
  // The page is opened while bo is still a member, and he is taken out only afterwards, so it is
  // the server's refusal that has to end the sharing.
  const page = await openMap('bo')
  await removeMember(server.db, id, guest)
  await page.tap('位置共享')
  await page.until(() => page.dialogs.includes('您不在该计划中'))
  expect(page.text).not.toContain('正在共享位置')
})

// mei reports her editing before lin opens the map, so the mark has to come from what the page
// reads on opening, not from a later change.
it('tells at its first opening who edits the plan', async () => {
  await server.as('mei').call('plan/Edit editData', { plan_id: id })
  const page = await openMap('lin')
  await page.until(() => page.find('[aria-label=正在编辑的成员]'))
})
