// @vitest-environment happy-dom
import { blankValue, newItem } from '@contract/records/plan'
import { connect } from '@tests/mountPage'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { bigStorage, setTransport, storage, topPage } from '@/kit'
import { pageKey } from '@/kit/pages/page'
import { atHand } from '@/utils/core/fun'
import { startWith } from '@/utils/core/fun/testing'
import { freshServer } from '../../../../../server/testing'
import { placeTicks, useTicks } from './useTicks'

/**
 * Every entry starts unticked, so a tick seen in a test comes from the reader and not from the
 * plan.
 */
const list = (...names: string[]) => newItem({ ...blankValue('inventory'), list: names.map(name => ({ name, isOk: false })) })

// Each row has the entries as they are now, the stored ticks and the places expected. In the last,
// neither 0 nor 2 holds 水 any more: the first tick takes 1, the nearest, which leaves 3 for the
// second.
it.each<[string, string, [number, string][], number[]]>([
  ['at its place', '伞 水', [[1, '水']], [1]],
  ['moved on by a new entry', '票 伞 水', [[1, '水'], [0, '伞']], [1, 2]],
  ['of an entry that is gone', '伞', [[0, '水'], [1, '伞'], [7, '票']], [0]],
  ['one of two with the same name', '水 伞 水', [[2, '水']], [2]],
  ['both of them, moved', '票 水 伞 水', [[0, '水'], [2, '水']], [1, 3]],
])('finds the tick %s', (_, names, ticks, places) => {
  const placed = placeTicks(names.split(' ').map(name => ({ name })), ticks.map(([index, name]) => ({ index, name })))
  // The keys come in the order of placing, with ticks that stayed first, so they are sorted. This
  // sort compares as text, which is right for places of one digit.
  expect([...placed.keys()].sort()).toEqual(places)
})

let server: Awaited<ReturnType<typeof freshServer>>
let plan_id: number

/** As a page has them. */
const ticksOnPage = () => createApp({}).provide(pageKey, topPage.value!).runWithContext(() => effectScope().run(() => useTicks(() => plan_id))!)
beforeAll(async () => {
  server = await freshServer()
  plan_id = (await server.as('author').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: [], map: {} } } })).data!
})
// Server and plan are shared by all the tests, so each begins with a working line, the reader
// signed in and his stored ticks emptied.
beforeEach(async () => {
  await startWith('/pages/travels/info', {})
  connect(server)
  storage.set('token', await server.tokenOf('reader'))
  await server.as('reader').call('plan/Cache editInventory', { plan_id, data_json: {} })
})

/**
 * Asks as the reader himself, whoever the app has signed in at that moment.
 */
const stored = async () => (await server.as('reader').call('plan/Cache getInventory', { plan_id })).data!.data_json
const marks = (ticks: ReturnType<typeof useTicks>, item: ReturnType<typeof list>) => ticks.ticked(item).value.list.map(entry => entry.isOk)

it('sends single changes: two phones of one reader keep both their ticks', async () => {
  const item = list('伞', '水')
  const [phone, tablet] = [ticksOnPage(), ticksOnPage()]
  await Promise.all([phone.load(), tablet.load()])
  // Each toggle sends one entry's change, not the whole list, so the tablet can't wipe out a tick
  // it hasn't heard of.
  phone.toggle(item, 0)
  tablet.toggle(item, 1)
  await expect.poll(stored).toEqual({ [item.temp_id]: expect.arrayContaining([{ index: 0, name: '伞' }, { index: 1, name: '水' }]) })
  await phone.load()
  expect(marks(phone, item)).toEqual([true, true])
})

it('a tap wins over a load that began before it, and the last of quick taps stays', async () => {
  const item = list('伞', '水')
  const ticks = ticksOnPage()
  const early = ticks.load()
  ticks.toggle(item, 0)
  ticks.toggle(item, 1)
  ticks.toggle(item, 1)
  // A load drops only taps that were saved before it began, so these still decide whatever it
  // answers. Entry 1 was tapped on and off again and ends unticked.
  await early
  expect(marks(ticks, item)).toEqual([true, false])
  await expect.poll(stored).toEqual({ [item.temp_id]: [{ index: 0, name: '伞' }] })
})

it('a tick set without a line is sent when the line is back', async () => {
  const item = list('伞')
  const ticks = ticksOnPage()
  let asked = 0
  // Counts the request and answers nothing, which the app takes for a lost line.
  setTransport(async () => void asked++)
  ticks.toggle(item, 0)
  await expect.poll(() => asked).toBe(1)
  // The phone has to notice first that no answer came.
  await new Promise(resolve => setTimeout(resolve))
  // The line has to work before the event is sent, because the event lets the waiting send ask
  // again.
  connect(server)
  window.dispatchEvent(new Event('online'))
  await expect.poll(stored).toEqual({ [item.temp_id]: [{ index: 0, name: '伞' }] })
})

it('ticks on the plan\'s page and on that of its checklists wait side by side for a line', async () => {
  const item = list('伞', '水')
  const [plan, lists] = [ticksOnPage(), ticksOnPage()]
  await Promise.all([plan.load(), lists.load()])
  const waiting = async () => {
    // The name also holds the reader's id, so it is found by its ending. Once nothing waits,
    // keep() removes it instead of storing an empty list, and the answer is undefined.
    const name = (await bigStorage.keys()).find(name => name.endsWith(`:ticks ${plan_id}`)) as `form:${number}:ticks ${number}` | undefined
    return name && [...await bigStorage.get(name)].map(({ name }: { name: string }) => name)
  }
  setTransport(async () => undefined)
  lists.toggle(item, 0)
  plan.toggle(item, 1)
  // keep() puts what the other page has stored before its own taps, so 伞, tapped first, stays
  // first.
  await expect.poll(waiting).toEqual(['伞', '水'])
  connect(server)
  window.dispatchEvent(new Event('online'))
  await expect.poll(waiting).toBeUndefined()
  expect((await stored())[item.temp_id]).toHaveLength(2)
})

it('what was tapped on the page of all checklists shows on the plan\'s page without a line, too', async () => {
  const item = list('伞', '水', '票')
  const plan = ticksOnPage()
  await plan.load()
  setTransport(async () => undefined)
  plan.toggle(item, 0)
  await expect.poll(async () => (await bigStorage.keys()).some(name => name.endsWith(`:ticks ${plan_id}`))).toBe(true)
  // A page takes up the waiting taps when it is made, without a load.
  const lists = ticksOnPage()
  await expect.poll(() => marks(lists, item)).toEqual([true, false, false])
  lists.toggle(item, 0)
  lists.toggle(item, 1)
  // Even without a line, load() first takes up kept taps with a higher number than those this page
  // knows: 伞 is off by now and 水 on.
  await plan.load()
  await expect.poll(() => marks(plan, item)).toEqual([false, true, false])
  plan.toggle(item, 2)
  connect(server)
  window.dispatchEvent(new Event('online'))
  await expect.poll(stored).toEqual({ [item.temp_id]: [{ index: 1, name: '水' }, { index: 2, name: '票' }] })
})

it('the last word on an entry that was tapped on both pages without a line stays', async () => {
  const item = list('伞')
  const [plan, lists] = [ticksOnPage(), ticksOnPage()]
  await Promise.all([plan.load(), lists.load()])
  setTransport(async () => undefined)
  // On, off, on: the page of checklists ends with the entry ticked, and the tap on the plan's page
  // below takes it away as the last word.
  for (const _ of [1, 2, 3])
    lists.toggle(item, 0)
  await expect.poll(async () => (await bigStorage.keys()).some(name => name.endsWith(`:ticks ${plan_id}`))).toBe(true)
  await plan.load()
  await expect.poll(() => marks(plan, item)).toEqual([true])
  plan.toggle(item, 0)
  connect(server)
  window.dispatchEvent(new Event('online'))
  // He looks at the map and back meanwhile.
  for (let i = 0; i < 5; i++) {
    await new Promise(resolve => setTimeout(resolve, 3))
    // Each load reads the kept taps again while the sends are under way. An older tap must not be
    // taken up as new by that.
    void plan.load()
  }
  await expect.poll(async () => (await bigStorage.keys()).some(name => name.endsWith(`:ticks ${plan_id}`))).toBe(false)
  // An empty store doesn't prove that no older tap is still on its way, so a late one gets time to
  // arrive.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect((await stored())[item.temp_id] ?? []).toEqual([])
})

it.each(['nobody', 'guest'])('a tick whose reader has signed out before the line was back waits for him: then %s was signed in', async (next) => {
  const item = list('伞')
  const token = await server.tokenOf('reader')
  const ticks = ticksOnPage()
  await ticks.load()
  let asked = 0
  setTransport(async () => void asked++)
  ticks.toggle(item, 0)
  await expect.poll(() => asked).toBe(1)
  await new Promise(resolve => setTimeout(resolve))
  // With keptFor left in place, ownName would still name the earlier reader, and the waiting send
  // would go out under the guest's token. Without it, the name differs from the writer's and the
  // send gives up with 401.
  storage.remove('keptFor')
  storage.set('token', next === 'guest' ? await server.tokenOf(next) : '')
  storage.remove('userInfo')
  connect(server)
  window.dispatchEvent(new Event('online'))
  await new Promise(resolve => setTimeout(resolve, 100))
  expect((await server.as('guest').call('plan/Cache getInventory', { plan_id })).data!.data_json).toEqual({})
  storage.remove('keptFor')
  storage.remove('userInfo')
  storage.set('token', token)
  // The first page has given up its send, but the tap is still kept under the reader's name. A new
  // page takes it up and sends it.
  ticksOnPage()
  await expect.poll(stored).toEqual({ [item.temp_id]: [{ index: 0, name: '伞' }] })
})

it('what was ticked without a session doesn\'t come back once its reader has taken it away', async () => {
  const item = list('伞')
  const token = await server.tokenOf('reader')
  const ticks = ticksOnPage()
  await ticks.load()
  storage.set('token', '')
  ticks.toggle(item, 0)
  storage.set('token', token)
  ticks.toggle(item, 0)
  // The record expected at the end is also the one at the start, so there is nothing to poll for.
  // The waits give a wrong tick time to show up, here from the sends and below from what a new
  // page takes up.
  await new Promise(resolve => setTimeout(resolve, 100))
  ticksOnPage()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(await stored()).toEqual({})
})

it('what was tapped last without a line outlasts the app, also when the phone\'s clock was set back since', async () => {
  const item = list('伞')
  const tick = { index: 0, name: '伞' }
  const { id } = (await server.as('reader').call('user/Info getUserIndexInfoSelf', {})).data!
  const kept = `form:${id}:ticks ${plan_id}` as const
  // The kept tap is numbered eight hours ahead of the clock. Taking it up raises latest to that
  // number, so the next tap gets one more; numbered by the clock alone, it would lose to the kept
  // one in keep().
  await bigStorage.set(kept, [{ ...tick, tick, temp_id: item.temp_id, isOk: true, at: Date.now() + 8 * 3600_000 }])
  setTransport(async () => undefined)
  // Set before the page is made, since ownName reads it right then and so needn't ask ownId.
  storage.set('keptFor', id)
  const ticks = ticksOnPage()
  await expect.poll(() => marks(ticks, item)).toEqual([true])
  ticks.toggle(item, 0)
  await expect.poll(() => bigStorage.get(kept)).toMatchObject([{ isOk: false }])
})

it('what was ticked before is ticked where there is no line, too', async () => {
  const { set } = bigStorage
  // The real set, taken out before the spy replaces it, still does the writing, but the answer is
  // true whatever it told.
  const phone = vi.spyOn(bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true))
  const item = list('伞', '水')
  const ticks = ticksOnPage()
  await ticks.load()
  ticks.toggle(item, 0)
  // The server's record is kept by the load that follows the send, so the line may go only after
  // this.
  await expect.poll(() => atHand.find(`ticks ${plan_id}`)).toBeTruthy()
  setTransport(async () => undefined)
  const later = ticksOnPage()
  await later.load()
  expect(marks(later, item)).toEqual([true, false])
  phone.mockRestore()
})

it('takes the tick of a moved entry away where it was stored', async () => {
  const item = list('伞')
  const ticks = ticksOnPage()
  ticks.toggle(item, 0)
  await expect.poll(stored).not.toEqual({})
  await ticks.load()
  item.value.list.unshift({ name: '票', isOk: false })
  // The stored tick still says index 0, where 票 stands now, so it is placed at 1, the nearest 伞.
  expect(marks(ticks, item)).toEqual([false, true])
  // Sends the tick as it was stored, with index 0 and not 1, so that the server can find it.
  ticks.toggle(item, 1)
  await expect.poll(stored).toEqual({})
})

it('stays on the phone of a reader without an account', async () => {
  storage.remove('token')
  const item = list('伞')
  const ticks = ticksOnPage()
  await ticks.load()
  ticks.toggle(item, 0)
  // The tap shows at once from the page's own taps, while its send waits for a session.
  expect(marks(ticks, item)).toEqual([true])
  expect(await stored()).toEqual({})
})
