// @vitest-environment happy-dom
import type { PlanContent } from '@contract/records/plan'
import type { TestServer } from '../../../../server/testing'
import { blankTravelRecord } from '@contract/records/journey'
import { blankLeg, blankPlan, blankValue, newDays, newItem } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { beforeAll, expect, it, vi } from 'vitest'
import { push } from '@/kit'
import { createEditor } from '@/pages/travels/components/third/editor'
import { useItemFlow } from '@/pages/travels/components/third/useItemFlow'
import { api } from '@/utils/core/fun'
import { freshServer } from '../../../../server/testing'
import { putIntoPlan } from '../components/putIntoPlan'

let server: TestServer
// The braces are spared, and void keeps the server from becoming the hook's result.
beforeAll(async () => void (server = await freshServer()))
const lin = () => server.as('lin')

/**
 * Makes a new plan of lin's with the given number of empty days; 0 gives a plan whose list has no
 * day at all.
 */
async function planOf(days: number) {
  const { data: id } = await lin().call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(days), map: {} } } })
  return id!
}
/**
 * Asks the server directly and not through api, so the spies below don't see it. The result is
 * undefined when the plan is refused or has no day.
 */
async function firstDayOf(id: number) {
  const reply = await lin().call('plan/Plan getData', { plan_id: id })
  return reply.code === 1 ? reply.data?.plan_json.list[0]?.componentList : undefined
}

it('a booking comes to the top of a plan, and what somebody else has saved meanwhile stays', async () => {
  const id = await planOf(1)
  await mountPage('/pages/journey/traffic/list', { server, as: 'lin' })
  const { loginPost } = api
  let saves = 0
  const spy = vi.spyOn(api, 'loginPost').mockImplementation((async (...call: Parameters<typeof loginPost>) => {
    // Just before the first save goes out, somebody else's save slips in, so the version that
    // putIntoPlan has read is outdated. The counter lets this happen once; the second try goes
    // through.
    if (call[1] === 'editPlan' && !saves++) {
      const [day] = newDays(1)
      day!.componentList = [newItem({ ...blankValue('text'), text: '先去喝茶' })]
      // Sent through the server's own client, since a save by api would run into the spy again.
      await lin().call('plan/Plan editPlan', { model: { id, plan_json: { list: [day!], map: {} } } })
    }
    return loginPost(...call)
  }) as typeof loginPost)
  expect(await putIntoPlan(id, newItem(blankValue('traffic')))).toMatchObject({ code: 1 })
  spy.mockRestore()
  // The booking stands before the text, so it was put on top of the newer content and has not
  // replaced it.
  expect((await firstDayOf(id))?.map(({ type }) => type)).toEqual(['traffic', 'text'])
})

it('stands there once when its first try arrived without an answer, and a friend has saved since', async () => {
  const id = await planOf(1)
  const { loginPost } = api
  let saves = 0
  const spy = vi.spyOn(api, 'loginPost').mockImplementation((async (...call: Parameters<typeof loginPost>) => {
    // The save is carried out first and its answer is replaced afterwards. To putIntoPlan the
    // first try looks refused with code 6, though the item is already in the plan; on the next
    // round it must recognise the item by its temp_id and not add it twice.
    const reply = await loginPost(...call)
    return call[1] === 'editPlan' && !saves++ ? { code: 6, msg: '' } : reply
  }) as typeof loginPost)
  expect(await putIntoPlan(id, newItem(blankValue('traffic')))).toMatchObject({ code: 1 })
  spy.mockRestore()
  expect(await firstDayOf(id)).toHaveLength(1)
})

// The last column is the number of items on each of the three days.
it.each([
  ['on the day of its date', '2026-05-02 08:30', [0, 1, 0]],
  ['on the first day where no day has its date', '2026-06-02 08:30', [1, 0, 0]],
])('a train stands %s', async (_, leaves, lengths) => {
  // Seconds for a clock time in UTC+8, with the offset written out so that the result doesn't
  // depend on the time zone of the machine.
  const at = (text: string) => Date.parse(`${text.replace(' ', 'T')}+08:00`) / 1000
  // The days are May 1, 2 and 3. A departure on May 2 matches the second day, hence 0, 1, 0. June
  // 2 matches none, so the search gives -1, which is raised to 0, the first day.
  const { data: id } = await lin().call('plan/Plan editPlan', { model: { id: -1, name: '五月', plan_json: { list: newDays(3, at('2026-05-01 00:00')), map: {} } } })
  await mountPage('/pages/journey/traffic/list', { server, as: 'lin' })
  await putIntoPlan(id!, newItem({ ...blankValue('traffic'), list: [{ ...blankLeg(), startTime: at(leaves) }] }))
  const { data } = await lin().call('plan/Plan getData', { plan_id: id! }) as { data: { plan_json: PlanContent } }
  expect(data.plan_json.list.map(({ componentList }) => componentList.length)).toEqual(lengths)
})

// There is no day to put the item on, so putIntoPlan starts from a new one; without that step
// there would be nothing to hold the item.
it('a plan without days gets one', async () => {
  const id = await planOf(0)
  await mountPage('/pages/journey/traffic/list', { server, as: 'lin' })
  await putIntoPlan(id, newItem(blankValue('traffic')))
  expect(await firstDayOf(id)).toHaveLength(1)
})

it('a record that is gone can\'t be saved over', async () => {
  // No record with this id was made on this server, so the page must say that it is gone and offer
  // no button to save.
  const page = await mountPage('/pages/journey/traffic/edit?id=4711', { server, as: 'lin' })
  await page.until(() => page.text.includes('该行程已被删除'))
  expect(page.text).not.toContain('确认修改')
})

it('a picked booking is handed over', async () => {
  // The two times are 3600 seconds apart, which is the 1时0分 expected below.
  const ends = { start_name: '厦门北站', start_latitude: 24.6, start_longitude: 118, start_time: 1_800_000_000, end_name: '泉州站', end_latitude: 24.9, end_longitude: 118.5, end_time: 1_800_003_600 }
  await lin().call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...ends } })
  const page = await mountPage('/pages/journey/traffic/list?isSelect=1', { server, as: 'lin' })
  await page.until(() => page.text.includes('泉州站'))
  await page.tap('放入组件')
  // The booking is handed over through the phone's storage, where it lies as JSON under
  // selectFrom.
  expect(JSON.parse(localStorage.selectFrom)).toMatchObject({ end_name: '泉州站', ingTime: '1时0分' })
})

// The columns are who may see the plan, the answer to the question, the owner's note, and the
// number of pictures that arrive. A plan for oneself raises no question. In one for all, the
// choice decides, and 都不放 keeps the note back together with the picture.
it.each([
  ['self', undefined, '取票码 E12', 1],
  ['all', '一起放入', '', 1],
  ['all', '不放票根图', '', 0],
  ['all', '都不放', '取票码 E12', 0],
] as const)('the photo of a ticket, and what its owner noted, in a plan for %s, after %s', async (show_status, answer, note, length) => {
  const mei = server.as('mei')
  const ends = { start_latitude: 24.6, start_longitude: 118, start_time: 1_800_000_000, end_latitude: 24.9, end_longitude: 118.5, end_time: 1_800_003_600 }
  await mei.call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...ends, note, images: ['/static/images/logo.svg'] } })
  // The rows share one account, whose list also holds the plans of the rows before, so the name
  // must differ for the tap to hit the right one.
  const name = `${show_status}${answer}`
  const { data: plan_id } = await mei.call('plan/Plan editPlan', { model: { id: -1, name, show_status, plan_json: { list: newDays(1), map: {} } } })
  const page = await mountPage('/pages/journey/traffic/list', { server, as: 'mei' })
  await page.tap('放入计划')
  await page.tap(name)
  // In the first row there is no answer to give, and waiting for a question would never end well.
  if (answer)
    await page.tap(answer)
  await page.until(() => page.dialogs.includes('放入成功'))
  const { data } = await mei.call('plan/Plan getData', { plan_id: plan_id! }) as { data: { plan_json: PlanContent } }
  // The last column serves twice: with 1 the note must have come along, with 0 it must be empty.
  expect(data.plan_json.list[0]!.componentList).toMatchObject([{ value: { note: length ? note : '', images: { length } } }])
})

it('a plan that was opened to others since its list was read is asked about as an open one', async () => {
  const bo = server.as('bo')
  const ends = { start_latitude: 24.6, start_longitude: 118, start_time: 1_800_000_000, end_latitude: 24.9, end_longitude: 118.5, end_time: 1_800_003_600 }
  await bo.call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...ends, images: ['/static/images/logo.svg'] } })
  const { data: id } = await bo.call('plan/Plan editPlan', { model: { id: -1, name: '私密', show_status: 'self', plan_json: { list: newDays(1), map: {} } } })
  const page = await mountPage('/pages/journey/traffic/list', { server, as: 'bo' })
  await page.tap('放入计划')
  await page.until(() => page.text.includes('私密'))
  // The page has read its list while the plan was private. Opening it now means that the question
  // has to go by the plan's state at the time of the tap, not by the list.
  await bo.call('plan/Plan editPlan', { model: { id: id!, show_status: 'all' } })
  await page.tap('私密')
  await page.tap('不放票根图')
  await page.until(() => page.dialogs.includes('放入成功'))
  const { data } = await bo.call('plan/Plan getData', { plan_id: id! }) as { data: { plan_json: PlanContent } }
  expect(data.plan_json.list[0]!.componentList).toMatchObject([{ value: { images: [] } }])
})

it.each([['self', 1], ['all', 0]] as const)('whoever takes a booking into the plan for %s that he is writing is asked about the photo where others read it', async (show_status, pictures) => {
  // Each row has an account of its own, so the booking to be picked is the sole one in the list.
  const an = server.as(`an ${show_status}`)
  const ends = { start_latitude: 24.6, start_longitude: 118, start_time: 1_800_000_000, end_latitude: 24.9, end_longitude: 118.5, end_time: 1_800_003_600 }
  await an.call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...ends, images: ['/static/images/logo.svg'] } })
  const page = await mountPage('/pages/index/test', { server, as: `an ${show_status}` })
  // The editor runs without its own page here. It is given a plan with the visibility under test,
  // because that decides whether the photo is asked about.
  const editor = createEditor()
  editor.open({ ...blankPlan(), id: 1, show_status, plan_json: { list: newDays(1), map: {} } })
  const { toAdd, takeResults } = useItemFlow(editor)
  // The request ties the item page to the place in the editor for which the result is meant.
  await push('/pages/component/traffic', { request: toAdd() })
  await page.tap('从订单导入')
  await page.tap('放入组件')
  if (!pictures)
    await page.tap('不放票根图')
  // 1,800,000,000 seconds is 2027-01-15 16:00 in UTC+8. Seeing it on the item page shows that the
  // booking has arrived there, and confirming before that would hand back an empty item.
  await page.until(() => page.path.includes('component/traffic') && page.text.includes('2027-01-15 16:00'))
  await page.tap('确认')
  await page.until(() => page.path.includes('index/test'))
  // Called by hand, since the test page underneath doesn't fetch the results itself.
  takeResults()
  expect(editor.days.value[0]!.componentList).toMatchObject([{ value: { images: { length: pictures } } }])
})

it('a stored flight becomes a train by being saved as one', async () => {
  const ends = { start_name: '厦门北站', start_latitude: 24.6, start_longitude: 118, start_time: 1_800_000_000, end_name: '泉州站', end_latitude: 24.9, end_longitude: 118.5, end_time: 1_800_003_600 }
  const { data: id } = await lin().call('journey/Traffic editData', { model: { ...blankTravelRecord(), ...ends } })
  const page = await mountPage(`/pages/journey/traffic/edit?id=${id}`, { server, as: 'lin' })
  // Changes nothing but the kind, so the saved record differs from the stored one by that choice.
  await page.tap('铁路')
  await page.tap('确认修改')
  await page.until(() => page.dialogs.includes('修改成功'))
  // Read back from the server, because the success message alone wouldn't show which kind was
  // stored.
  expect(await lin().call('journey/Traffic getInfo', { id: id! })).toMatchObject({ data: { group: 'railway' } })
})

it('what was typed is there again when the phone has closed the app', async () => {
  const open = (again?: boolean) => mountPage('/pages/journey/traffic/edit', { server, as: 'lin', again })
  // The field may not be there yet although the type says so, hence the wait after the first mount
  // and the ?. after the second.
  const seatIn = ({ find }: Awaited<ReturnType<typeof open>>) => find<HTMLInputElement>('[aria-label="座位"]')!
  const page = await open()
  await page.until(() => seatIn(page))
  Object.assign(seatIn(page), { value: '39D' }).dispatchEvent(new Event('input'))
  await page.until(() => seatIn(page).value === '39D')
  // The last event that a page gets when it is closed. What was typed has to be in storage after
  // it, as nothing was saved to the server.
  dispatchEvent(new Event('pagehide'))
  // Mounted with the storage kept, as after a restart, and the seat must come back without being
  // typed again.
  const again = await open(true)
  await again.until(() => seatIn(again)?.value === '39D')
})
