// @vitest-environment happy-dom
import type { DayStructure, PlanContent, PlanDetail, PlanItemRecord } from '@contract/records/plan'
import type { TestServer } from '../../../server/testing'
import { blankPlan, blankValue, changeValue, newDays, newItem, orderItems } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { eq } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { hearChanges } from '@/composables/useChanges'
import { back, bigStorage, lineReturns, push, storage } from '@/kit'
import { hold } from '@/store/holds'
import { draftsOf } from '@/store/planDrafts'
import { keepWriting } from '@/store/writings'
import { currentEditor } from '../../../server/data/plans/marks'
import { addMember } from '../../../server/data/plans/members'
import { planMarks } from '../../../server/data/schema/plan'
import { attempts } from '../../../server/data/schema/user'
import { freshServer } from '../../../server/testing'

/**
 * One server with one database serves the tests of this file, and plans stay in it from test to
 * test. So a test makes its own plan and works with that id; a test that has to find a plan by its
 * name needs a name that no other test gives.
 */
let server: TestServer

// Vitest takes a function returned by this hook for a teardown, so `void` makes sure that the
// assignment's value isn't handed back.
beforeAll(async () => void (server = await freshServer()))
// Nobody else makes so many plans in a minute.
beforeEach(() => server.db.delete(attempts))

/**
 * Builds the days of a plan with exactly one day: content('一', '二') gives that day two text items
 * in this order, content() an empty day. The map stays empty.
 */
function content(...texts: string[]): PlanContent {
  const [day] = newDays(1)
  day!.componentList = texts.map(value => newItem({ ...blankValue('text'), value }))
  return { list: [day!], map: {} }
}

/**
 * The id -1 asks for a new plan, and the server answers with the id it gave. The `!` takes for
 * granted that the call succeeds; the plan belongs to lin and is called 湖边, which later tests look
 * for on the page.
 */
async function newPlan(...texts: string[]) {
  return (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: content(...texts) } })).data!
}

/**
 * An item that isn't a text is shown by its type, so that it still takes its place in the strings
 * compared below.
 */
const textOf = ({ type, value }: PlanItemRecord) => type === 'text' ? value.value : type
/**
 * Asks the server itself, past the page, and gives one string for each day with its items joined
 * by spaces. Two texts on the first day and nothing on the second read as ['一 二', '']; an empty
 * day is thus an empty string and still counts.
 */
async function storedTexts(plan_id: number) {
  const { data } = await server.as('lin').call('plan/Plan getData', { plan_id }) as { data: { plan_json: PlanContent } }
  return data.plan_json.list.map(day => day.componentList.map(textOf).join(' '))
}

/** What lin's phone keeps of a plan. */
async function draftOf(id: number) {
  // Drafts are kept by owner, so lin's id has to be asked for first. What comes back is the first
  // draft of the list with this plan id, or undefined; where a plan has several drafts, the tests
  // look through the list by key instead.
  const { data } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  return (await draftsOf(data!.id).list()).find(draft => draft.id === id)
}

/**
 * Has to be called while a test runs, as the unmounting is registered with that test. This way the
 * page also goes when an expectation fails halfway.
 */
async function openEditor(path: string, as = 'lin') {
  const page = await mountPage(path, { server, as })
  onTestFinished(page.unmount)
  return page
}

// The same plan is opened three times, and what differs is the address or the state of the trip.
// The plan's dates include today from the start, yet the first opening expects the first day:
// dates alone don't make a trip one that is under way.
it('opens a trip under way on today, and any plan on the day that it showed', async () => {
  const lin = server.as('lin')
  // Midnight of today in seconds, less the 86,400 seconds of a day, is yesterday's midnight. The
  // three days are therefore yesterday, today and tomorrow, and today is the second one, which the
  // last expectation relies on.
  const list = newDays(3, new Date().setHours(0, 0, 0, 0) / 1000 - 86_400)
  const id = (await lin.call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list, map: {} } } })).data!
  // Mounts a fresh page for each path and waits until a day is marked as pressed, since the bar
  // comes only after the plan has been read.
  const day = async (path: string) => {
    const page = await openEditor(path)
    const chosen = () => page.find('.day-bar [aria-pressed=true]')
    await page.until(chosen, 'the day')
    return chosen()!.textContent
  }
  expect(await day(`/pages/travels/third?id=${id}`)).toContain('第1天')
  expect(await day(`/pages/travels/third?id=${id}&day=${list[2]!.temp_id}`)).toContain('第3天')
  // From here on the plan counts as a trip under way, and the same address as in the first
  // expectation leads to the second day.
  await lin.call('plan/Ing edit', { plan_id: id, type: 1 })
  expect(await day(`/pages/travels/third?id=${id}`)).toContain('第2天')
})

it('changes an item, moves it, and saves what was changed', async () => {
  const id = await newPlan('一', '二')
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.find('[aria-label^=下移]'))
  // The first such button belongs to the first card. This click turns 一 二 into 二 一; then 二 is
  // rewritten as 海, and the second click moves 海 down again, which gives the 一 海 expected at the
  // end.
  page.find('[aria-label^=下移]')!.click()
  await page.tap('二')
  await page.until(() => page.find('textarea'))
  // Setting a value from a script fires no event, so the input event is sent by hand; without it
  // the form wouldn't hear of the new text. Object.assign returns the element itself, which allows
  // the call to follow directly.
  Object.assign(page.find<HTMLTextAreaElement>('textarea')!, { value: '海' }).dispatchEvent(new Event('input'))
  await page.tap('收起')
  // Somebody else has closed the plan meanwhile: this save has nothing to say about that.
  await server.as('lin').call('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  // The save comes before the moved card has really changed its place.
  page.find('[aria-label^=下移]')!.click()
  page.find('.save button')!.click()
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一 海'])
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ show_status: 'self' })
})

it('whoever saves a new plan, or changes of a stored one, reads them as they are by then where there is no line', async () => {
  // The spy watches and lets the real storage work on. It is put back when the test ends, because
  // the object is shared by the tests after it.
  const kept = vi.spyOn(bigStorage, 'set')
  onTestFinished(() => kept.mockRestore())
  // Takes the last copy written under this plan's name, since several may be written while the
  // page is open. Before the first one it gives undefined, which the polls below simply wait out.
  const atHand = (id: number) => kept.mock.calls.findLast(([name]) => name === `atHand:plan ${id}`)?.[1] as PlanDetail | undefined
  const page = await openEditor('/pages/index/test')
  await push('/pages/travels/third', { model: { ...blankPlan(), name: '山里', day: 2 } })
  // Nobody has tapped 保存 yet: the editor saves a new plan by itself, and the id in its address
  // shows that the server has answered.
  await page.until(() => /id=\d+/.test(page.path))
  const id = Number(/id=(\d+)/.exec(page.path)![1])
  await expect.poll(() => atHand(id)).toMatchObject({ name: '山里', user_in_plan: true, plan_json: { list: { length: 2 } } })
  await page.tap('加天')
  await page.tap('保存')
  await expect.poll(() => atHand(id)?.plan_json.list).toHaveLength(3)
})

it('what is read without a line is never older days under the name of newer ones', async () => {
  const id = await newPlan('一')
  // What is held back here are the reads whose payload has mini set to 1; saves go through at
  // once. The held reads reach the server only after `answer()`, when both saves are done.
  const { page, answer } = await openSlowly(id, 'third', ({ payload }) => payload?.mini === 1)
  const kept = vi.spyOn(bigStorage, 'set')
  onTestFinished(() => kept.mockRestore())
  // Each round adds a day and saves it, so the plan grows from one day to three while the reads
  // are still waiting.
  for (const _save of [1, 2]) {
    await page.tap('加天')
    await page.tap('保存')
    await page.tap('继续编辑')
  }
  // The expectation wants exactly one copy, with three days. A copy of the state between the saves
  // would show up as a 2 in the list.
  answer()
  const atHand = () => kept.mock.calls.flatMap(([name, plan]) => name === `atHand:plan ${id}` ? [plan as PlanDetail] : [])
  await expect.poll(atHand).not.toEqual([])
  expect(atHand().map(({ plan_json }) => plan_json.list.length)).toEqual([3])
})

// Both runs end in the same question about the name; they differ in what brings it up, the save
// itself or the question put to someone who leaves with unsaved changes.
it.each(['saves', 'leaves'])('asks whoever %s for a better name than the one it gave, and saves with that', async (how) => {
  const id = await newPlan('一')
  await server.as('lin').call('plan/Plan editPlan', { model: { id, name: '三日游' } })
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.text.includes('三日游'))
  await page.tap('加天')
  if (how === 'leaves') {
    // Not awaited, since going back has to wait for an answer to the question, and the answer is
    // the tap that follows.
    void back()
    await page.until(() => page.dialogs.includes('您的计划暂未保存，是否保存？'))
  }
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('是否为你的计划起一个响亮的名字？'))
  await page.tap('起一个')
  await page.until(() => page.find('input[placeholder=输入你的计划名称]'))
  Object.assign(page.find<HTMLInputElement>('input[placeholder=输入你的计划名称]')!, { value: '湖边的风' }).dispatchEvent(new Event('input'))
  await page.tap('确认')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ name: '湖边的风' })
})

/** Another member's phone: his save follows the version that stands there. */
async function changeElsewhere(id: number, change: (days: DayStructure[]) => void) {
  const { data } = await server.as('lin').call('plan/Plan getData', { plan_id: id }) as { data: { plan_json: PlanContent } }
  change(data.plan_json.list)
  await server.as('lin').call('plan/Plan editPlan', { model: { id, plan_json: data.plan_json }, key: 'another phone' })
}
/**
 * Works on the first day of whatever list it is given and makes a new item at each call. To reach
 * a later day, hand it a slice that starts there.
 */
const addText = (value: string) => ([day]: DayStructure[]) => void day!.componentList.push(newItem({ ...blankValue('text'), value }))

it('keeps the days of both who save at the same time, without a question', async () => {
  const id = await newPlan('一')
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.text.includes('加天'))
  await page.tap('加天')
  // The page still builds on the version it has loaded, so its save meets days that have changed
  // since. The friend's text lands in the first day and the added day stays behind it: ['一 二',
  // ''].
  await changeElsewhere(id, addText('二'))
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一 二', ''])
})

it('takes over the name that a friend gives the plan meanwhile, and keeps what was changed here', async () => {
  const id = await newPlan('一')
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.text.includes('湖边'))
  await page.tap('加天')
  await server.as('lin').call('plan/Plan editPlan', { model: { id, name: '山里' } })
  // Nothing is done on the page between the renaming and this line; the new name has to arrive by
  // itself, next to a day that isn't saved yet.
  await expect.poll(() => page.text).toContain('山里')
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一', ''])
})

it('shows what a friend adds as soon as he has saved it, on the day that is looked at, and goes on from there', async () => {
  const id = await newPlan('一')
  await changeElsewhere(id, days => days.push(...newDays(1)))
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  // Looks at the second day before the friend puts a new one in front. What was the second day
  // becomes the third, and the choice has to follow the day and not its number.
  await page.tap('第2天')
  await changeElsewhere(id, (days) => {
    days.unshift(...newDays(1))
    // slice copies the array but not the days in it, so the text is added to the plan's own third
    // day, the one that is being looked at.
    addText('二')(days.slice(2))
  })
  // The page learns of the friend's save in its own time, without a tap, so this waits for up to
  // twelve seconds.
  await vi.waitFor(() => expect(page.text).toContain('二'), 12_000)
  expect(page.find('.day[aria-pressed=true]')!.textContent).toContain('第3天')
  await page.tap('加天')
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  // In order: the friend's empty day, the day with 一, the day looked at with the friend's 二, and
  // the day added here last. Nothing was asked on the way.
  expect(await storedTexts(id)).toEqual(['', '一', '二', ''])
})

// Both start from 一 二 三. One step down here makes 二 一 三, and the friend's reversal makes 三 二 一;
// the two orders can't be joined, so the person has to choose. The second value of each row is the
// order that must be stored then.
it.each([['保留我的', '二 一 三'], ['加载最新', '三 二 一']])('asks about a day that both have put in order: %s', async (choice, kept) => {
  const id = await newPlan('一', '二', '三')
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.find('[aria-label^=下移]'))
  page.find('[aria-label^=下移]')!.click()
  // The added day and the new name aren't in dispute. They have to come through with either
  // choice, hence the empty second day and the name 山里 in the expectations.
  await page.tap('加天')
  await page.tap('湖边')
  await page.until(() => page.find('[placeholder=计划名称]'))
  Object.assign(page.find<HTMLInputElement>('[placeholder=计划名称]')!, { value: '山里' }).dispatchEvent(new Event('input'))
  await page.tap('确定')
  await changeElsewhere(id, days => days[0]!.componentList.reverse())
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('第1天的顺序'))
  await page.tap(choice)
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual([kept, ''])
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ name: '山里' })
})

it.each([['保留我的', '早去'], ['加载最新', '晚去']])('asks about an introduction that both have written: %s', async (choice, kept) => {
  const id = await newPlan('一')
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.text.includes('加天'))
  await page.tap('设置')
  await page.until(() => page.find('textarea[placeholder=简介]'))
  Object.assign(page.find<HTMLTextAreaElement>('textarea[placeholder=简介]')!, { value: '早去' }).dispatchEvent(new Event('input'))
  // Written after the page has its own text in the field and before it saves, so that both sides
  // have changed the same introduction since the page loaded.
  await server.as('lin').call('plan/Plan editPlan', { model: { id, note: '晚去' } })
  await page.tap('保存')
  // The question has to show both wordings, each marked with where it comes from, so that nobody
  // chooses blindly.
  await page.until(() => page.dialogs.includes('计划的简介') && page.dialogs.includes('我写的：早去') && page.dialogs.includes('别处写的：晚去'))
  await page.tap(choice)
  await page.until(() => page.dialogs.includes('保存成功'))
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ note: kept })
})

it('a draft goes on with what was saved since, and another window\'s draft stays', async () => {
  const id = await newPlan('一')
  const { data } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  const drafts = draftsOf(data!.id)
  const { set } = bigStorage
  onTestFinished(vi.spyOn(bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true)).mockRestore)
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.until(() => page.text.includes('加天'))
  await page.tap('加天')
  await expect.poll(() => draftOf(id)).toBeTruthy()
  const left = (await draftOf(id))!
  // The same content under a key of its own, which is held before the draft is written, plays the
  // part of a window that is still open. Neither loading nor saving in this one may touch it, and
  // the last line compares it whole.
  const other = { ...left, key: 'another window' }
  await hold(other.key)
  await drafts.write(other)
  // Comes after the draft was kept, so the draft builds on an older version than the server has.
  // What is loaded from it must therefore be joined with 二 and not put over it.
  await changeElsewhere(id, addText('二'))

  const again = await openEditor(`/pages/travels/third?id=${id}`)
  await again.tap('加载')
  await again.until(() => again.text.includes('第2天'))
  // The app may close before anything else is changed.
  await expect.poll(async () => (await drafts.list()).map(({ key }) => key), { timeout: 1500 }).not.toContain(left.key)
  await again.tap('保存')
  await again.until(() => again.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一 二', ''])
  expect((await drafts.list()).filter(draft => draft.id === id)).toEqual([other])
})

it('whose session has ended finds a new plan as he left it, before he signs in again', async () => {
  const { data } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // The draft has no plan id yet, so its key is what ties it to the editor opened below with the
  // same key.
  await draftsOf(data!.id).write({ id: -1, key: 'begun', head: {}, days: newDays(4), time: 1 })
  const page = await openEditor('/pages/index/test')
  // With the token gone, the id under `keptFor` is what is left on the phone to say whose draft
  // this is.
  storage.set('keptFor', data!.id)
  storage.remove('token')
  // The model handed over knows nothing of four days. A 第4天 on the page can come only from the
  // draft.
  await push('/pages/travels/third', { key: 'begun', model: { ...blankPlan(), name: '一天' } })
  await page.until(() => page.text.includes('第4天'))
})

it('a draft that has arrived without an answer is offered once', async () => {
  const { list: base } = content('一')
  const days = [...base, ...newDays(1)]
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: days, map: {} } } })).data!
  await changeElsewhere(id, addText('二'))
  const { data } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // `sent` says that these days had gone out, and the server does hold them, with the friend's 二
  // added since. Joined with that, the draft has nothing left to save, so loading it has to remove
  // it rather than keep it for another offer.
  await draftsOf(data!.id).write({ id, key: 'left', head: {}, base, days, sent: days, time: 1 })
  const page = await openEditor(`/pages/travels/third?id=${id}`)
  await page.tap('加载')
  await expect.poll(() => draftOf(id)).toBeUndefined()
})

it.each([
  ['third', ['加天']],
  ['sort', ['批量放入', '二', '确认添加']],
])('whoever saves while he leaves %s, and whose session has ended, comes to the login', async (route, change) => {
  const id = await newPlan('一')
  // The second day holds 二, which the arranging page needs: its steps put 二 into the day that is
  // shown. The editor's run needs just the one added day.
  await changeElsewhere(id, days => days.push({ ...newDays(1)[0]!, componentList: content('二').list[0]!.componentList }))
  const page = await openEditor(`/pages/travels/${route}?id=${id}`)
  for (const text of change)
    await page.tap(text)
  // The session ends after the change is made and before the save, so it is the save itself that
  // is turned away.
  storage.set('token', 'ended')
  void back()
  await page.tap('保存')
  await page.until(() => page.path === '/pages/login/login')
})

it('whoever goes back again while it is saved is gone as soon as it is', async () => {
  const page = await openEditor(`/pages/travels/third?id=${await newPlan('一')}`)
  await page.tap('加天')
  // The first step back is answered with 保存; the second one comes while that save is on its way
  // and must not bring up the question anew.
  void back()
  await page.tap('保存')
  void back()
  await page.until(() => page.path === '/pages/index/index')
  expect(page.dialogs).not.toContain('您的计划暂未保存')
})

it('lets nobody edit what couldn\'t be loaded; it is there, with what was left of it and what a friend saves, when the line is back', async () => {
  const id = await newPlan('一')
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // A draft from an earlier visit that changes just the name. It has no days, so what the page
  // shows later is the stored plan under the name 山里.
  await draftsOf(user!.id).write({ id, key: 'left', head: { name: '山里' }, time: 1 })
  let isDown = true
  // Fails the reading of plans while the line is down and passes everything else on to the real
  // server.
  const inject = (request: { url: string }) => {
    if (isDown && request.url.includes('getData'))
      throw new Error('no line')
    return server.app.inject(request)
  }
  // The page gets a server whose `app` is replaced, while the test's own calls use the untouched
  // `server`. The cast is needed because the replacement has nothing but `inject`. Most tests of a
  // bad line below are built in this way.
  const page = await mountPage(`/pages/travels/third?id=${id}`, { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes('重新加载'))
  expect(page.text).not.toContain('加天')
  isDown = false
  // Raised twice, with a turn of the event loop between, so that the page can notice two returns;
  // two steps in one go might reach it as a single change. The draft must still be offered once,
  // which the count of 加载后 checks.
  lineReturns.value++
  await new Promise(resolve => setTimeout(resolve))
  lineReturns.value++
  await page.until(() => page.dialogs.includes('合并'))
  expect(page.dialogs.match(/加载后/g)).toHaveLength(1)
  await page.tap('加载')
  await page.until(() => page.text.includes('山里'))
  // Once the plan is there, the server has to name lin as the one editing it. That comes in the
  // page's own time, hence the long wait.
  await vi.waitFor(async () => expect(await currentEditor(server.db, id)).toMatchObject({ nickname: 'lin' }), 12_000)
})

it('goes on under the id of a new plan whose first save found no line', async () => {
  let isDown = true
  // Throws before the request is passed on, so the server knows nothing of the plan after the
  // first save. The later save has to create it, with the day of the model and the one added
  // since: ['', ''].
  const inject = (request: { url: string }) => {
    if (isDown && request.url.includes('editPlan'))
      throw new Error('no line')
    return server.app.inject(request)
  }
  const page = await mountPage('/pages/index/test', { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await push('/pages/travels/third', { model: { ...blankPlan(), name: '一天', day: 1 } })
  await page.until(() => page.dialogs.includes('网络异常，请稍后再试'))
  isDown = false
  await page.tap('加天')
  await page.tap('保存')
  await page.tap('继续编辑')
  const id = Number(/id=(\d+)/.exec(page.path)![1])
  expect(await storedTexts(id)).toEqual(['', ''])
  // The mark of who is editing has to be set under the new id as well, though the editor was
  // opened without one.
  await expect.poll(() => currentEditor(server.db, id)).toMatchObject({ nickname: 'lin' })
})

it.each([false, true])('keeps what is written in a new plan between two saves that got no answer, loaded anew between them: %s', async (isAnew) => {
  // A busy machine sends the same one again: it has the same turn.
  const saves = new Set<number>()
  // Counts the different turns seen so far. While the count is 1 the save is carried out but its
  // answer is dropped; at 2 it doesn't reach the server at all; from the third turn on all goes
  // well. A repeat of the newest turn leaves the count as it is and so meets the same fate. Asking
  // by getBegun fails throughout, so the page can't learn that way that its plan exists.
  const inject = async (request: { url: string, payload: { turn: number } }) => {
    const save = request.url.includes('editPlan') ? saves.add(request.payload.turn).size : 0
    const reply = save === 2 ? undefined : await server.app.inject(request)
    if (save === 1 || save === 2 || request.url.includes('getBegun'))
      throw new Error('no line')
    return reply
  }
  const slow = { ...server, app: { inject } } as unknown as TestServer
  let page = await mountPage('/pages/index/test', { server: slow, as: 'lin' })
  await push('/pages/travels/third', { model: { ...blankPlan(), name: '一天', day: 1 } })
  await page.until(() => saves.size === 1 && page.dialogs.includes('网络异常，请稍后再试'))
  await page.tap('加天')
  // In the run that loads anew nobody taps 保存: the reopened page has to send the second save by
  // itself, and the wait for two turns below counts on that.
  if (isAnew)
    page = await mountPage(page.path, { server: slow, as: 'lin', again: true })
  else
    await page.tap('保存')
  onTestFinished(page.unmount)
  await page.until(() => saves.size === 2 && page.text.includes('第2天') && !page.text.includes('保存中'))
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  // The first day came with the save that arrived, the second with the last one. Had the plan been
  // created twice, or a day been put in twice, this would look different.
  expect(await storedTexts(Number(/id=(\d+)/.exec(page.path)![1]))).toEqual(['', ''])
})

it.each([
  [false, false],
  [true, false],
  [false, true],
  [true, true],
])('keeps what was written in a new plan when a slow line brings its first save after the second one was lost; loaded anew since: %s, changed elsewhere since: %s', async (isAnew, isChanged) => {
  // Holds the first two saves back as functions. Calling one delivers that save to the server,
  // later and outside the page's sight.
  const saves: (() => Promise<{ data: number }>)[] = []
  const inject = async (request: { url: string }) => {
    // With two saves held back, all that follows goes through, so the third save arrives normally.
    if (saves.length === 2 || !request.url.includes('editPlan'))
      return server.app.inject(request)
    // The request is copied as it is at this moment, so that nothing done to the object afterwards
    // changes what is delivered later.
    const sent = structuredClone(request)
    saves.push(async () => (await server.app.inject(sent)).json())
    throw new Error('no line')
  }
  const slow = { ...server, app: { inject } } as unknown as TestServer
  let page = await mountPage('/pages/index/test', { server: slow, as: 'lin' })
  await push('/pages/travels/third', { model: { ...blankPlan(), name: '一天', day: 1 } })
  await page.until(() => saves.length === 1 && page.dialogs.includes('网络异常，请稍后再试'))
  await page.tap('加天')
  await page.tap('保存')
  await page.until(() => saves.length === 2 && !page.text.includes('保存中'))
  // Now the first save arrives and creates the plan with one day, while the page believes that
  // both were lost. The second one, which had the added day, is never delivered, so that day has
  // to come from what the page or its draft still knows.
  const { data: id } = await saves[0]!()
  if (isChanged)
    await server.as('lin').call('plan/Plan editPlan', { model: { id, price: '100' } })
  if (isAnew) {
    page = await mountPage(page.path, { server: slow, as: 'lin', again: true })
    await page.tap('加载')
  }
  onTestFinished(page.unmount)
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['', ''])
})

/** An editor whose saves, or other calls that are `slow`, wait for `answer`. */
async function openSlowly(id: number, route = 'third', slow = ({ url }: { url: string, payload?: { mini?: 1 } }) => url.includes('editPlan')) {
  // The executor of a promise runs at once, so `answer` is the real release by the time it is
  // returned. The empty function only gives the variable a value before that.
  let answer = () => {}
  const held = new Promise<void>(resolve => answer = resolve)
  // A slow request waits before it is passed on, not after: until `answer()` the server has none
  // of it, and what a friend saves meanwhile is stored first. The promise is released once, so
  // later calls go through without waiting.
  const inject = async (request: Parameters<typeof slow>[0]) => {
    if (slow(request))
      await held
    return server.app.inject(request)
  }
  const page = await mountPage(`/pages/travels/${route}?id=${id}`, { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  return { page, answer }
}

it('a new plan that the server had before goes on with what others have written there, also when the line is lost before it has come', async () => {
  const key = 'begun before'
  // The key ties this plan to the editor opened below with the same key, although that editor has
  // no id for it.
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: content('一') }, key })).data!
  await changeElsewhere(id, addText('二'))
  await server.as('lin').call('plan/Plan editPlan', { model: { id, note: '环湖一圈', show_status: 'self' } })
  let isDead = true
  let reads = 0
  const inject = async (request: { url: string }) => {
    // Counts the reads before they may fail, so that the test can wait for one that was tried in
    // vain. Saves aren't held up: the server can answer them while both ways of reading are cut
    // off.
    reads += Number(request.url.includes('getData'))
    if (isDead && /getBegun|getData/.test(request.url))
      throw new Error('no line')
    return server.app.inject(request)
  }
  const page = await mountPage('/pages/index/test', { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await push('/pages/travels/third', { key, model: { ...blankPlan(), name: '湖边', day: 1 } })
  // The line comes back only after the reading has failed. Earlier, the case of a line lost in
  // between wouldn't arise.
  await expect.poll(() => reads).toBe(1)
  isDead = false
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  // Joined into one string, as what matters is that both texts are there once and in order,
  // however many empty days stand around them.
  expect((await storedTexts(id)).join('')).toBe('一 二')
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ note: '环湖一圈', show_status: 'self' })
})

it('takes along to the plan what was changed while its save was on the way', async () => {
  const id = await newPlan('一')
  const { page, answer } = await openSlowly(id)
  await page.tap('加天')
  await page.tap('保存')
  // This day is added while the first save is still waiting, so that save doesn't hold it. It has
  // to go to the server on the way to the plan, without another tap on 保存, which is why the end is
  // polled.
  await page.tap('加天')
  answer()
  await page.until(() => page.dialogs.includes('保存成功'))
  await page.tap('查看计划')
  await expect.poll(() => storedTexts(id)).toEqual(['一', '', ''])
})

// Each row gives the page, the steps that lead to a save under way, the element that opens the
// dialog, and the friend's word that must survive. The dialog is filled before the save is
// answered, so it holds the old name when 确定 is tapped.
it.each([
  ['a day', 'third', ['加天', '保存'], '[aria-label=修改第1天]', '西湖'],
  ['the plan', 'third', ['加天', '保存'], '.edit-tab .head', '山里'],
  ['the order of the days', 'sort', ['批量放入', '二', '确认添加', '保存计划'], '.days > .soft', '西湖'],
])('who confirms the dialog of %s, opened while he saves, keeps what a friend has changed there', async (_, route, steps, dialog, changed) => {
  const days = [...content('一').list, ...content('二').list]
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: days, map: {} } } })).data!
  const { page, answer } = await openSlowly(id, route)
  for (const text of steps)
    await page.tap(text)
  // The save hasn't reached the server yet, so its answer will bring both friend's names, 西湖 for
  // the first day and 山里 for the plan.
  await changeElsewhere(id, ([day]) => void Object.assign(day!, { name: '西湖' }))
  await server.as('lin').call('plan/Plan editPlan', { model: { id, name: '山里' } })
  page.find(dialog)!.click()
  await page.until(() => page.text.includes('确定'))
  answer()
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(page.text).toContain(changed)
  await page.tap('确定')
  // Nothing was typed in the dialog, so confirming it must not put the old name back over the
  // friend's.
  expect(page.text).toContain(changed)
})

it('keeps what a friend adds after a new name was saved whose answer came later than the plan with that name', async () => {
  const id = await newPlan('一')
  let answer = () => {}
  const held = new Promise<void>(resolve => answer = resolve)
  let isSaved = false
  let reads = 0
  const inject = async (request: { url: string }) => {
    // Unlike in openSlowly, the server carries out the save at once and just its answer waits. The
    // plan can thus be read with the new name before the page knows that its own save succeeded.
    const reply = await server.app.inject(request)
    // Reads count only from the moment the name is stored, so that two of them really show the
    // plan with the new name.
    reads += Number(isSaved && request.url.includes('plan/Plan/getData'))
    if (request.url.includes('editPlan')) {
      isSaved = true
      await held
    }
    return reply
  }
  const page = await mountPage(`/pages/travels/third?id=${id}`, { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await page.tap('设置')
  await page.until(() => page.find('[placeholder=请设置计划名称]'))
  Object.assign(page.find<HTMLInputElement>('[placeholder=请设置计划名称]')!, { value: '山里' }).dispatchEvent(new Event('input'))
  await page.tap('保存')
  // The days come after the head.
  await vi.waitFor(() => expect(reads).toBe(2), 12_000)
  answer()
  await page.tap('继续编辑')
  // Comes after the late answer. If the page took an outdated version for its base, this text
  // would be lost or be added wrongly by the next save.
  await changeElsewhere(id, addText('二'))
  await page.tap('编辑')
  await page.tap('加天')
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一 二', ''])
})

it('doesn\'t ask whoever writes in a sheet while his save comes through', async () => {
  const { page, answer } = await openSlowly(await newPlan('一'))
  await page.tap('加天')
  // Goes to the day where 一 stands, so that its sheet can be opened while the save is still
  // waiting.
  await page.tap('第1天')
  await page.tap('保存')
  await page.tap('一')
  await page.until(() => page.find('textarea'))
  answer()
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(page.dialogs).not.toContain('是否继续编辑')
})

// The two kinds keep their words in different fields, and the third value of a row names the one
// that the friend rewrites. The journey has places and coordinates besides, which are left as they
// are.
it.each([
  ['text', { ...blankValue('text'), value: '一' }, 'value'],
  ['journey', { ...blankValue('traffic'), start: '湖边', end: '山里', startLatitude: 30, endLatitude: 31, note: '一' }, 'note'],
] as const)('who has a %s open while his save brings in what a friend has written there goes on from the friend\'s words', async (_, value, field) => {
  const list = newDays(1).map(day => ({ ...day, componentList: [newItem(value)] }))
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list, map: {} } } })).data!
  const { page, answer } = await openSlowly(id)
  await page.tap('加天')
  await page.tap('第1天')
  // Stored before the held save reaches the server, so the answer to that save brings 带伞 into a
  // sheet that was opened with 一.
  await changeElsewhere(id, ([day]) => Object.assign(day!.componentList[0]!.value, { [field]: '带伞' }))
  await page.tap('保存')
  await page.tap('一')
  await page.until(() => page.find('textarea'))
  answer()
  await page.until(() => page.dialogs.includes('保存成功'))
  // The field is read after the save, and the new words are put behind what stands there: 带伞 and
  // ，早起 give 带伞，早起. If the sheet had kept its old text, 一 would show up in the result.
  const area = page.find<HTMLTextAreaElement>('textarea')!
  Object.assign(area, { value: `${area.value}，早起` }).dispatchEvent(new Event('input'))
  // Closed if the sheet has such a button; a sheet without one is left as it is.
  page.find('.sheet [aria-label=关闭]')?.click()
  await page.tap('保存')
  const written = async () => (await server.as('lin').call('plan/Plan getData', { plan_id: id }) as { data: PlanDetail }).data.plan_json.list[0]!.componentList[0]!.value
  await expect.poll(written).toMatchObject({ [field]: '带伞，早起' })
})

it('who has a text open that a friend has removed, as his save brings in, is told so and writes on in nothing no more', async () => {
  const id = await newPlan('一', '二')
  const { page, answer } = await openSlowly(id)
  await page.tap('加天')
  await page.tap('第1天')
  // Removes 一, the very text whose sheet is opened a few steps later, while the page still shows
  // it.
  await changeElsewhere(id, ([day]) => void day!.componentList.shift())
  await page.tap('保存')
  await page.tap('一')
  await page.until(() => page.find('textarea'))
  answer()
  await page.until(() => page.dialogs.includes('该内容已被其他成员删除'))
  await page.tap('我知道了')
  // The sheet may stay in the document and just be hidden, so its style is looked at and not
  // whether it is there.
  await page.until(() => page.find('textarea')?.closest<HTMLElement>('.sheet')?.style.display === 'none')
  expect(await storedTexts(id)).toEqual(['二', ''])
})

it('saves next what changes while a save is on its way, also when something has gone wrong with that', async () => {
  const id = await newPlan('一')
  const { page, answer } = await openSlowly(id)
  await page.tap('加天')
  await page.tap('保存')
  await page.tap('加天')
  // The error thrown below is wanted and would only fill the output.
  const mute = vi.spyOn(console, 'error').mockReturnValue()
  // A listener that throws makes something go wrong on the phone after the server has stored the
  // days. The page says 保存失败 although the first added day is stored, and the next save must add
  // the second one without doubling the first.
  const deaf = hearChanges(() => { throw new Error('another page') })
  answer()
  await page.until(() => page.dialogs.includes('保存失败'))
  deaf()
  mute.mockRestore()
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await storedTexts(id)).toEqual(['一', '', ''])
})

it.each([
  [false, false],
  [true, false],
  [false, true],
  [true, true],
])('what was taken back after a save without an answer is so at the server, too; a friend has saved meanwhile: %s, the first try to take it back was lost: %s', async (isJoined, isLostAgain) => {
  const id = await newPlan('一')
  await server.as('lin').call('plan/Plan editPlan', { model: { id, note: '慢慢走' } })
  // What happens to a save: it is carried out but its answer is dropped, it never reaches the
  // server, or all goes well. The test changes this as it goes on, and the requests in between
  // look it up anew.
  let fate: 'gets no answer' | 'is lost' | 'arrives' = 'gets no answer'
  const saves = new Set<number>()
  const inject = async (request: { url: string, payload: { turn: number } }) => {
    const isSave = request.url.includes('editPlan')
    if (isSave)
      saves.add(request.payload.turn)
    const reply = isSave && fate === 'is lost' ? undefined : await server.app.inject(request)
    if (isSave && fate !== 'arrives')
      throw new Error('no line')
    return reply
  }
  const page = await mountPage(`/pages/travels/third?id=${id}`, { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await page.tap('设置')
  // Fills in both fields and waits for the given message, so that each round of the test differs
  // just in its words and its outcome.
  async function save(name: string, note: string, answer: string) {
    for (const [field, value] of [['请设置计划名称', name], ['简介', note]])
      Object.assign(page.find<HTMLInputElement>(`[placeholder=${field}]`)!, { value }).dispatchEvent(new Event('input'))
    await page.tap('保存')
    await page.until(() => page.dialogs.includes(answer))
  }
  await page.until(() => page.find('[placeholder=简介]'))
  // The server now has 海邊's simpler form 海边 as the name, and the new note, while the page can't
  // tell whether they arrived.
  await save('海边', '给所有人看', '网络异常，请稍后再试')
  if (isLostAgain) {
    fate = 'is lost'
    await save('湖边', '慢慢走', '网络异常，请稍后再试')
    // The message may still be there from the first save, so the second turn is what shows that
    // another save has really gone out.
    await expect.poll(() => saves.size).toBe(2)
  }
  fate = 'arrives'
  if (isJoined)
    await changeElsewhere(id, addText('二'))
  // The fields are back at what the page first loaded, so compared with that nothing has changed.
  // The save must send them all the same, because the server may hold, and here does hold, the
  // words of the unanswered one.
  await save('湖边', '慢慢走', '保存成功')
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ name: '湖边', note: '慢慢走' })
  expect(await storedTexts(id)).toEqual([isJoined ? '一 二' : '一'])
})

it.each([
  ['it was taken out', false],
  ['the first try to take it out was lost', true],
  ['that was lost, too, and the app was closed', true, true],
])('a day that was added and taken out again stays out when a slow line brings the save between them after %s', async (_, isLostAgain, isAnew = false) => {
  const id = await newPlan('一')
  await changeElsewhere(id, addText('二'))
  // Kept by turn, so that a repeated sending replaces its entry and the order of first sendings
  // stays. The first entry is therefore the save that still has the added day.
  const saves = new Map<number, () => Promise<unknown>>()
  let isDead = true
  const inject = async (request: { url: string, payload: { turn: number } }) => {
    if (!isDead || !request.url.includes('editPlan'))
      return server.app.inject(request)
    const sent = structuredClone(request)
    saves.set(sent.payload.turn, () => server.app.inject(sent))
    throw new Error('no line')
  }
  const slow = { ...server, app: { inject } } as unknown as TestServer
  let page = await mountPage(`/pages/travels/third?id=${id}`, { server: slow, as: 'lin' })
  await page.tap('加天')
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('网络异常，请稍后再试'))
  page.find('[aria-label=修改第2天]')!.click()
  await page.tap('删除该天数')
  await page.tap('确定')
  // Delivers that first save when called, and can be called more than once.
  const [bring] = saves.values()
  // The step down turns 一 二 into 二 一 and gives the second save something to carry besides the
  // missing day. After it is lost too, the first save arrives, so the server has the unwanted day
  // just before the last save.
  if (isLostAgain) {
    page.find('[aria-label^=下移]')!.click()
    await page.tap('保存')
    await page.until(() => saves.size === 2 && !page.text.includes('保存中'))
    if (isAnew) {
      page = await mountPage(page.path, { server: slow, as: 'lin', again: true })
      await page.tap('加载')
      await page.until(() => page.text.includes('加天'))
    }
    await bring!()
  }
  onTestFinished(page.unmount)
  isDead = false
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  // Brought once more, or for the first time, after everything is saved. A save that comes this
  // late must not put the day back, so a single string is expected.
  await bring!()
  expect(await storedTexts(id)).toEqual([isLostAgain ? '二 一' : '一 二'])
})

// The server did open the plan to everybody, but the editor never heard so, and the wish to open
// it is still pending there. Since then somebody has narrowed it again, and that newer choice must
// stand until a person decides otherwise.
it.each([
  ['self', true],
  ['follow', true],
  ['self', false],
] as const)('a plan whose opening got no answer, and that is for %s since, is opened again by its editor only once somebody says so; loaded anew: %s', async (show_status, isAnew) => {
  const id = await newPlan('一')
  const lin = server.as('lin')
  await lin.call('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  let isDead = true
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (isDead && request.url.includes('editPlan'))
      throw new Error('no line')
    return reply
  }
  let page = await mountPage(`/pages/travels/third?id=${id}`, { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  await page.tap('设置')
  await page.until(() => page.find('.settings .box.wide'))
  page.find('.settings .box.wide')!.click()
  await page.tap('所有人可见')
  await page.tap('确定')
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('网络异常，请稍后再试'))
  // Gives the later save something to carry that has nothing to do with who may see the plan.
  await page.tap('加天')
  const read = async () => (await lin.call('plan/Plan getData', { plan_id: id })).data
  expect(await read()).toMatchObject({ show_status: 'all' })
  await lin.call('plan/Plan editPlan', { model: { id, show_status } })
  isDead = false
  if (isAnew) {
    page.unmount()
    page = await mountPage(`/pages/travels/third?id=${id}`, { server, as: 'lin', again: true })
    await page.tap('加载')
    await page.until(() => page.text.includes('第2天'))
  }
  onTestFinished(page.unmount)
  await page.tap('保存')
  // Declines to open the plan. The status set elsewhere stays and the added day is saved
  // nevertheless.
  await page.tap('暂不公开')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect(await read()).toMatchObject({ show_status, plan_json: { list: { length: 2 } } })
})

it('a new plan whose first save was answered too late goes on as the plan that it is, without the day that was removed there since', async () => {
  // While this is true, saves are carried out and their answers dropped, so the plan exists at the
  // server and the page has no id for it.
  let isLate = true
  const inject = async (request: { url: string }) => {
    const reply = await server.app.inject(request)
    if (isLate && request.url.includes('editPlan'))
      throw new Error('no line')
    return reply
  }
  const page = await mountPage('/pages/index/travels', { server: { ...server, app: { inject } } as unknown as TestServer, as: 'lin' })
  onTestFinished(page.unmount)
  await push('/pages/travels/third', { model: { ...blankPlan(), name: '太晚了', day: 2 } })
  await page.until(() => page.dialogs.includes('网络异常，请稍后再试'))
  const { data } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  const drafts = draftsOf(data!.id)
  // The draft has to be written before its key can be read from it below.
  await expect.poll(async () => (await drafts.list()).some(({ head }) => head.name === '太晚了')).toBe(true)
  // The page can't give the id, so it is searched by name; the first hit is taken, which needs a
  // name used by no other plan of lin's.
  const { id } = (await server.as('lin').call('plan/Plan getMyList', { search: '太晚了' })).data![0]!
  isLate = false
  const { key } = (await drafts.list()).find(({ head }) => head.name === '太晚了')!
  // Takes away the second day that the first save had brought, and writes into the one that is
  // left. The draft still has both days.
  await changeElsewhere(id, (days) => {
    days.pop()
    addText('后来的')(days)
  })

  const again = await openEditor(`/pages/travels/third?key=${key}`)
  // Opened by key alone, the editor finds out which plan the draft has become and changes its
  // address to that id.
  await again.until(() => again.path === `/pages/travels/third?id=${id}`)
  await again.tap('加载')
  await again.until(() => again.text.includes('后来的'))
  await again.tap('加天')
  await again.tap('保存')
  await again.until(() => again.dialogs.includes('保存成功'))
  // The second day is the one added just now. If the removed day had come back from the draft,
  // there would be three.
  expect(await storedTexts(id)).toEqual(['后来的', ''])
})

it('an introduction that was taken out of a new plan, after a save without an answer, stays out when the app was closed since', async () => {
  const { list } = content('一')
  const key = 'taken out'
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', note: '早去', plan_json: { list, map: {} } }, key })).data!
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // The state a phone is left in after such a save: `sentNotes` and `unanswered` hold what had
  // gone out, while `head` has the introduction already emptied. Without `sentNotes` nothing in
  // the draft would tell that 早去 may be at the server.
  await draftsOf(user!.id).write({ id: -1, key, head: { name: '湖边', note: '' }, sentNotes: ['早去'], days: list, unanswered: [list], time: 1 })
  // The key has a space in it and so has to be encoded for the address.
  const page = await openEditor(`/pages/travels/third?key=${encodeURIComponent(key)}`)
  await page.tap('加载')
  await page.until(() => page.text.includes('加天'))
  await page.tap('保存')
  await page.until(() => page.dialogs.includes('保存成功'))
  expect((await server.as('lin').call('plan/Plan getData', { plan_id: id })).data).toMatchObject({ note: '' })
})

// Two ways to lose a plan: lin deletes his own, and mei is taken off the list of members. Each has
// a message of its own.
it.each([['lin', '计划已被删除'], ['mei', '您已不是该计划的成员']])('tells %s, who still edits a plan, that he can\'t any more, and asks him to save nothing', async (who, told) => {
  const id = await newPlan('一')
  const lin = server.as('lin')
  const { data: me } = await server.as(who).call('user/Info getUserIndexInfoSelf', {})
  await lin.call('plan/Plan editPlan', { model: { id, show_status: 'self' } })
  await addMember(server.db, id, me!.id)
  const page = await openEditor(`/pages/travels/third?id=${id}`, who)
  await page.tap('加天')
  // Waits until the server has noted one editor for the plan, so that the editing is known there
  // before the plan or the membership goes.
  await expect.poll(() => server.db.$count(planMarks, eq(planMarks.planId, id))).toBe(1)
  await (who === 'lin' ? lin.call('plan/Plan removePlan', { plan_id: id }) : lin.call('plan/Friend removeUser', { plan_id: id, add_user_id: me!.id }))
  await vi.waitFor(() => expect(page.dialogs).toContain(told), 12_000)
  await page.tap('我知道了')
  await page.until(() => !page.path.includes('third'))
})

it('refuses who isn\'t a member', async () => {
  const id = await newPlan('一')
  const page = await openEditor(`/pages/travels/third?id=${id}`, 'stranger')
  await page.until(() => page.dialogs.includes('您没有编辑该计划的权限'))
  // Without the right to edit there must not even be a button for saving.
  expect(page.text).not.toContain('保存')
  await page.tap('我知道了')
  await page.until(() => page.path.includes('/pages/index/index'))
})

it('saves a new plan once and goes on under its id; what isn\'t saved waits on the phone', async () => {
  const model = { ...blankPlan(), name: '两天', day: 2 }
  const page = await openEditor('/pages/index/test')
  await push('/pages/travels/third', { model })
  // The id appears without a tap on 保存, so the new plan with its two empty days is already stored
  // at this point.
  await page.until(() => /id=\d+/.test(page.path))
  const id = Number(/id=(\d+)/.exec(page.path)![1])
  expect(await storedTexts(id)).toEqual(['', ''])
  await page.tap('加天')
  // The third day was added without saving, and it is the draft on the phone that has to hold it.
  await expect.poll(async () => (await draftOf(id))?.days).toHaveLength(3)
})

// The texts 一 and 二 lie on two days, and arranging moves 二 to the first. The last value is what
// that first day must then read in the draft: 一 二, or 海 二 where the closed editor had kept 海 in
// place of 一.
it.each([
  ['while its editor is open below', (id: number) => `/pages/travels/third?id=${id}`, '一 二'],
  ['when a reload has closed its editor, which had kept a change since', () => '/pages/index/test', '海 二'],
])('days that were arranged are kept before anybody goes back, %s', async (_, below, kept) => {
  const days = [...content('一').list, ...content('二').list]
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '两天', plan_json: { list: days, map: {} } } })).data!
  const page = await openEditor(below(id))
  await page.until(() => page.path.includes('test') || page.text.includes('加天'))
  // The key names the editing that these days belong to. A draft under the same key is the one to
  // be carried on.
  await push('/pages/travels/sort', { mode: 'edit', id, key: 'this-editing', dayCurrent: 0, days })
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  const drafts = draftsOf(user!.id)
  if (kept.startsWith('海')) {
    const draft = { id, key: 'this-editing', head: {}, base: days, days: changeValue(days, { item: days[0]!.componentList[0]!.temp_id }, { ...blankValue('text'), value: '海' }), time: 1 }
    await drafts.write(draft)
    // A newer draft of the same plan under another key, with the days unchanged. Neither its later
    // time nor the shared plan id may make it the one that is carried on.
    await drafts.write({ ...draft, key: 'another window', days, time: 2 })
  }
  await page.tap('批量放入')
  await page.tap('二')
  await page.tap('确认添加')
  await page.tap('保存计划')
  await page.until(() => page.dialogs.includes('保存成功是否返回？'))
  await expect.poll(async () => {
    const draft = await draftOf(id)
    // The draft's `days` are the arranged ones, while `base` still reads 一 and 二 on two days, the
    // state that the arranging started from.
    return [draft?.days, draft?.base].map(days => days?.map(day => day.componentList.map(textOf).join(' ')))
  }).toEqual([[kept, ''], ['一', '二']])
})

// The third row opens the first time with the id -1 and the second time with the real one, as
// happens when the answer to the first save comes late. The half-done arranging has to be found
// again under either.
it.each([
  ['from the editor', true],
  ['by itself', false],
  ['from the editor of a new plan, which was answered for too late', true, -1],
])('days that were being arranged when the phone closed the app are so again: opened %s', async (_, isLent, known?: number) => {
  const days = [...content('一').list, ...content('二').list]
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '两天', plan_json: { list: days, map: {} } } })).data!
  const open = async (again?: true) => {
    const page = await mountPage('/pages/index/test', { server, as: 'lin', again })
    onTestFinished(page.unmount)
    // The key differs between the two openings, 'undefined editing' and then 'true editing', so
    // what was left can't be found by the key of the editing. Without days lent by an editor, just
    // the id is handed over.
    await push('/pages/travels/sort', isLent ? { mode: 'edit', id: again ? id : known ?? id, key: `${again} editing`, dayCurrent: 0, days } : { id })
    return page
  }
  let page = await open()
  await page.tap('批量放入')
  await page.tap('二')
  await page.tap('确认添加')
  page = await open(true)
  // Opened by itself, the page offers what was left and waits for 加载; with days from an editor it
  // has to go on without being asked.
  if (!isLent)
    await page.tap('加载')
  await page.until(() => page.find('.items')?.textContent.includes('二'))
})

// What was left half arranged is 二 一 三, made from 一 二 三. The editor now hands over 三 二 一 with 海
// added behind. The second value of a row is the order kept after the choice; 海 is in each of
// them, as it was added and isn't part of the dispute.
it.each([
  ['我写的', '二 一 海 三'],
  ['别处写的', '三 二 一 海'],
  ['', '二 一 三 海'],
])('days that were left half arranged, and put in another order since, go on as their writer wants: "%s"', async (choice, kept) => {
  const { list } = content('一', '二', '三')
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '一天', plan_json: { list, map: {} } } })).data!
  // Takes positions in the original day: arranged(2, 1, 0) gives 三 二 一, arranged(1, 0, 2) gives 二
  // 一 三. The items keep their temp_id, so the orders can be compared item by item.
  const arranged = (...order: number[]) => orderItems(list, list[0]!.temp_id, order.map(at => list[0]!.componentList[at]!.temp_id))
  const days = arranged(2, 1, 0)
  addText('海')(days)
  const page = await openEditor('/pages/index/test')
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  // `from` is the order that the arranging began with and `value` the one it had reached; together
  // they tell what the writer himself had moved. The form's name holds the plan id, which is how
  // the page opened below finds it.
  await keepWriting({ key: 'left', owner: user!.id, form: `days ${id}`, from: { days: list }, value: { days: arranged(1, 0, 2) } })
  await push('/pages/travels/sort', { mode: 'edit', id, key: `editing ${id}`, dayCurrent: 0, days })
  await page.until(() => page.dialogs.includes('我写的'))
  // The empty choice leaves the question by going back instead of answering it, and then the
  // half-done order still goes on, with 海 at its end.
  await (choice ? page.tap(choice) : page.history.back())
  await page.until(() => page.find('.items')?.textContent.startsWith(kept[0]!))
  await page.tap('保存计划')
  await expect.poll(async () => (await draftOf(id))?.days?.map(day => day.componentList.map(textOf).join(' '))).toEqual([kept])
})

it('days of a new plan that were put in order, and given back after a reload, are offered in this order by the plan that it has become', async () => {
  const { list } = content('一', '二', '三')
  const key = 'a new plan\'s editing'
  const id = (await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '一天', plan_json: { list, map: {} } }, key })).data!
  const { data: user } = await server.as('lin').call('user/Info getUserIndexInfoSelf', {})
  const [day] = list
  // Reverses the ids into 三 二 一, with the items themselves unchanged.
  const arranged = orderItems(list, day!.temp_id, day!.componentList.map(({ temp_id }) => temp_id).reverse())
  const page = await openEditor('/pages/index/test')
  // A new plan has no id to be named by, so the form is named after the temp_id of its first day.
  await keepWriting({ key: 'left in order', owner: user!.id, form: `days ${day!.temp_id}`, from: { days: list }, value: { days: arranged } })
  await push('/pages/travels/sort', { mode: 'edit', id: -1, key, dayCurrent: 0, days: list })
  // Nothing was changed elsewhere here, so the order comes back without a question.
  await expect.poll(() => page.find('.items')?.textContent).toMatch(/^三/)
  await page.tap('保存计划')
  await page.until(() => page.dialogs.includes('保存成功是否返回？'))
  // The plan has existed at the server under this key all along. Opened by the key, the editor has
  // to arrive at its id and offer the arranged days there, with 三 before 二.
  const again = await openEditor(`/pages/travels/third?key=${encodeURIComponent(key)}`)
  await again.until(() => again.path === `/pages/travels/third?id=${id}`)
  await again.tap('加载')
  await expect.poll(() => again.find('.items')?.textContent).toMatch(/三.*二/)
})
