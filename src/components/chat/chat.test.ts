// @vitest-environment happy-dom
import type { WebSocket as ServerSocket } from 'ws'
import type { TestServer } from '../../../server/testing'
import { newDays } from '@contract/records/plan'
import { mountPage } from '@tests/mountPage'
import { eq } from 'drizzle-orm'
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { back, files, pages, push, storage, switchTab } from '@/kit'
import { sendWaiting } from '@/store'
import { api, enterAccount, project, uploads } from '@/utils/core/fun'
import { newKey } from '@/utils/core/fun/newKey'
import { endSession } from '@/utils/core/fun/session'
import { closeSession, openSession } from '../../../server/data/access/tokens'
import { writeMessage } from '../../../server/data/chat/write'
import { addMember } from '../../../server/data/plans/members'
import { messages } from '../../../server/data/schema/chat'
import { freshServer } from '../../../server/testing'
import { photo } from '../../../server/testing/photo'
import { unsentIn } from './unsent'

let server: TestServer
/**
 * Filled by `beforeAll`, so only the body of a test may read them: titles and `it.each` tables are
 * built earlier and would still see 0.
 */
const ids = { 林: 0, 梅: 0 }
/** No line reaches the server. */
let isCut = false

/** The browser's socket, over the real chat server in this process. */
class Line {
  /**
   * The stub replaces the whole global, so whoever compares with `WebSocket.OPEN` reads this
   * constant. It has to equal the 1 that `open` puts into `readyState`.
   */
  static OPEN = 1
  readyState = 0
  onopen?: (event: Event) => void
  onclose?: (event: Event) => void
  onmessage?: (event: Event) => void
  private socket?: ServerSocket

  constructor() {
    void this.open()
  }

  /**
   * Runs up to its first await inside the constructor, before its creator can have set a handler.
   * The cut branch therefore ends the line through a timer: calling `end` directly would lose the
   * close event. `isCut` is looked at once per line, so changing it later neither breaks a line
   * that is open nor revives one that failed.
   */
  async open() {
    if (isCut)
      return setTimeout(() => this.end())
    const socket = this.socket = await server.app.injectWS('/wss')
    socket.on('message', data => this.onmessage?.(new MessageEvent('message', { data: String(data) })))
    socket.on('close', () => this.end())
    this.readyState = 1
    this.onopen?.(new Event('open'))
  }

  end() {
    this.readyState = 3
    this.onclose?.(new Event('close'))
  }

  /**
   * Throws as long as there is no socket, so a caller has to wait for `onopen`.
   */
  send = (text: string) => this.socket!.send(text)
  /**
   * Doesn't call `end` itself: the socket's own close event does, just as when the server hangs
   * up. On a cut line there is no socket, and the timer in `open` reports the end.
   */
  close = () => this.socket?.terminate()
}

// One server and one database serve all tests here, and messages pile up in them. The first test
// can expect an empty log only because it runs first; later ones compare the last entries, look
// for a text of their own, or count from a number taken before.
beforeAll(async () => {
  server = await freshServer()
  await server.app.ready()
  for (const who of ['林', '梅'] as const)
    ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
})
// A test may end with the line still cut, so it is mended here for the next one.
beforeEach(() => {
  isCut = false
  vi.stubGlobal('WebSocket', Line)
})

async function open(path: string) {
  const page = await mountPage(path, { server, as: '林' })
  onTestFinished(page.unmount)
  return writeOn(page)
}

/**
 * Apart from `open` because some tests mount another page first and push the conversation later.
 * It then waits for the field of whatever page is in front.
 */
async function writeOn(page: Awaited<ReturnType<typeof mountPage>>) {
  // Looked up at each call, since pushing and going back replace the element. A test that needs
  // the field of a covered page has to hold on to it beforehand.
  const field = () => page.find<HTMLTextAreaElement>('textarea')!
  await page.until(field)
  async function type(text: string) {
    field().value = text
    field().dispatchEvent(new Event('input'))
    // `say` clicks the button without a check, so it must be there before `type` returns.
    await page.until(() => page.find('[aria-label=发送]'))
  }
  return {
    page,
    field,
    type,
    async say(text: string) {
      await type(text)
      page.find('[aria-label=发送]')!.click()
    },
    bubbles: () => [...page.element.querySelectorAll('.bubble')].map(bubble => bubble.textContent?.trim()),
  }
}

/**
 * Read through 梅's account, so it tells what the server has, not what 林's page shows. A message
 * without a `value` comes out as `false` and still counts, which keeps lengths and positions
 * right.
 */
const stored = async () => (await server.as('梅').call('chat/Log getFriendLog', { msg_user_id: ids.林 })).data!.map(({ msg_json }) => 'value' in msg_json && msg_json.value)

it('keeps what is said without a line, and brings it once and in order when there is one', async () => {
  isCut = true
  // Neither the other's record nor one's own.
  const inject = server.app.inject.bind(server.app) as (asked: { url: string }) => unknown
  // `isCut` alone stops only sockets; requests go through `inject` and have to fail separately.
  // The name is matched as a part of the address, so `getUserIndexInfoSelf` fails too, while the
  // log that `stored` asks for still gets through. The original is bound before the spy is set, or
  // the mock would call itself.
  const line = vi.spyOn(server.app, 'inject').mockImplementation(((asked: { url: string }) =>
    isCut && asked.url.includes('getUserIndexInfo') ? Promise.reject(new Error('no line')) : inject(asked)) as never)
  // The server outlives the test, and a spy left on it would stay in the way of the next ones.
  onTestFinished(() => line.mockRestore())
  const { page, say, bubbles, field } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('连接中'))
  await say('一')
  await say('二')
  expect(field().value).toBe('')
  expect(bubbles()).toEqual(['一', '二'])
  expect(await stored()).toEqual([])

  // Has to come before the event: a line that is opened in answer to it reads `isCut` at once.
  isCut = false
  window.dispatchEvent(new Event('online'))
  await page.until(() => !page.find('[aria-label=发送中]') && page.text.includes('梅'))
  expect(await stored()).toEqual(['一', '二'])
  // Still two bubbles and not four: `take` removes a message from the outbox by its key when it
  // comes back from the server, so it isn't shown both as waiting and as arrived.
  expect(bubbles()).toEqual(['一', '二'])

  await server.as('梅').call('chat/Msg addMsgToUser', { to_user_id: ids.林, msg_type: 'msg', msg_json: { type: 'text', value: '三' } })
  await page.until(() => bubbles().includes('三'))
  // `lastSeen` becomes the id of 三, and its watcher tells the server without waiting for the
  // answer, so the count has to be polled.
  await expect.poll(async () => (await server.as('林').call('chat/Log/getNewLogTap getNewLogTap', {})).data).toEqual({ notSeeMsg: 0 })
})

it('sends a picture that a short break has stopped, though the socket outlived it, and what was said after it', async () => {
  const inject = server.app.inject.bind(server.app) as (asked: { url: string }) => unknown
  let isBroken = true
  // Only requests for stored files fail. The socket stays up, so no new connection can be what
  // starts the upload again: the online event has to do it.
  const line = vi.spyOn(server.app, 'inject').mockImplementation(((asked: { url: string }) =>
    isBroken && asked.url.includes('/store/') ? Promise.reject(new Error('no line')) : inject(asked)) as never)
  onTestFinished(() => line.mockRestore())
  const picture = await files.keep(new Blob([new Uint8Array(await photo())], { type: 'image/png' }), 'png')
  const page = await mountPage('/pages/public/404', { server, as: '林' })
  onTestFinished(page.unmount)
  // Put straight into the outbox, before the conversation is opened. There is no `value` yet, as
  // there is none until the file has been uploaded, and the callback ignores its argument, so this
  // picture is all that waits.
  unsentIn({ kind: 'user', id: ids.梅 }, ids.林).changeMessages(() => [{ key: newKey(), type: 'image', file: picture }])
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => uploads.of(picture)?.failure)
  const { say } = await writeOn(page)
  await page.until(() => page.text.includes('追踪') && !page.text.includes('连接中'))
  await say('就是这里')
  isBroken = false
  window.dispatchEvent(new Event('online'))
  // The words were said while the picture was stuck, yet they must arrive after it. A text that
  // overtook the picture would turn the two entries round.
  await expect.poll(async () => (await stored()).slice(-2)).toEqual([expect.stringMatching(/^\/store\/.*\.png$/), '就是这里'])
})

it('holds nothing up for a picture that the phone has cleared away', async () => {
  const page = await mountPage('/pages/public/404', { server, as: '林' })
  onTestFinished(page.unmount)
  // No such file exists, so trying again can't help. Unlike the picture in the test before, which
  // is only delayed and keeps its place, this one must let later words pass.
  unsentIn({ kind: 'user', id: ids.梅 }, ids.林).changeMessages(() => [{ key: newKey(), type: 'image', file: 'local://gone.jpg' }])
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  const { say } = await writeOn(page)
  await say('照片没了')
  await expect.poll(stored).toContain('照片没了')
  expect(page.find('[aria-label=未发送]')).toBeTruthy()
})

it('sends what was said without a line from wherever its writer is by then, and the list of conversations has it meanwhile', async () => {
  isCut = true
  const { page, say, bubbles } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('连接中'))
  await say('我先走了')
  // Waits for the outbox as well as for the bubble, because what is carried on after the page has
  // gone is read from there.
  await page.until(() => bubbles().includes('我先走了') && unsentIn({ kind: 'user', id: ids.梅 }, ids.林).messages().length)
  // When the conversation's scope is disposed, `useOwnSending` strikes it off the open ones and
  // calls `sendUnsent`, which gives it a delivery that belongs to no page.
  await switchTab('/pages/index/message')
  await page.until(() => page.text.includes('待发送') && page.text.includes('我先走了'))
  isCut = false
  window.dispatchEvent(new Event('online'))
  await expect.poll(stored).toContain('我先走了')
  await page.until(() => !page.text.includes('待发送'))
  expect(unsentIn({ kind: 'user', id: ids.梅 }, ids.林).messages()).toEqual([])
})

it('brings what was said without a line on two open pages of one conversation', async () => {
  isCut = true
  const path = `/pages/public/chat/info?id=${ids.梅}`
  const { page, say, bubbles } = await open(path)
  await page.until(() => page.text.includes('连接中'))
  await push(path)
  await page.until(() => page.find('textarea'))
  await say('上面')
  await page.until(() => bubbles().includes('上面'))
  // The courier's `open` list has the conversation's name twice by now. Closing the upper page
  // takes out one, so the name is still listed and `sendUnsent` leaves 上面 to the page below
  // instead of starting a second delivery.
  await back()
  // Until the upper page is gone there are two fields, and `field` might find the wrong one.
  await page.until(() => document.querySelectorAll('textarea').length === 1)
  await say('下面')
  isCut = false
  window.dispatchEvent(new Event('online'))
  await expect.poll(async () => (await stored()).slice(-2)).toEqual(['上面', '下面'])
})

it('has the same words in the field on two open pages of one conversation', async () => {
  const path = `/pages/public/chat/info?id=${ids.梅}`
  const { page, field, type } = await open(path)
  await page.until(() => !page.text.includes('连接中'))
  await type('明天')
  await push(path)
  await page.until(() => field()?.value === '明天')
  await type('明天八点')
  await back()
  await page.until(() => document.querySelectorAll('textarea').length === 1)
  expect(field().value).toBe('明天八点')
})

it('keeps the word that a keyboard ends when another page covers the conversation', async () => {
  const { page, type, field } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('追踪'))
  await type('我在')
  // Kept before the push, since `field()` would look on the new page. The late input event has to
  // reach the element that is covered.
  const covered = field()
  await push('/pages/public/404')
  covered.value = '我在门口'
  covered.dispatchEvent(new Event('input'))
  await back()
  await page.until(field)
  expect(field().value).toBe('我在门口')
})

it('sends nothing for whoever has signed in in another window meanwhile', async () => {
  isCut = true
  const { page, say, field, bubbles } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('连接中'))
  await say('只有林说')
  await page.until(() => bubbles().includes('只有林说'))
  const { data: other } = await server.as('云').call('user/Info getUserIndexInfoSelf', {})
  enterAccount(await server.tokenOf('云'), other!.id)
  isCut = false
  await push('/pages/public/404')
  await back()
  await page.until(field)
  // That nothing is sent can't be waited for, so a wrong sending gets some time to happen before
  // the log is read.
  await new Promise(resolve => setTimeout(resolve, 300))
  await say('谁说的')
  // A message sent with the new token would turn up in 云's log with 梅. The log has to be empty
  // beforehand, so this test and the next must run before the one in which 云 writes to 梅.
  expect((await server.as('云').call('chat/Log getFriendLog', { msg_user_id: ids.梅 })).data).toEqual([])
})

it('says nothing in a conversation that is opened after another window has signed in as somebody else', async () => {
  const page = await mountPage('/pages/public/404', { server })
  onTestFinished(page.unmount)
  enterAccount(await openSession(server.db, ids.林), ids.林)
  const { data: other } = await server.as('云').call('user/Info getUserIndexInfoSelf', {})
  // Written straight to the storage, past `enterAccount`, as if by another window. `start` then
  // finds the session taken over and sets `closed`, which makes `say` in `useChat` return false,
  // and the words stay in the field.
  storage.set('token', await server.tokenOf('云'))
  storage.set('keptFor', other!.id)
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  const { say, field } = await writeOn(page)
  await page.until(() => page.text.includes('当前登录的是其他账号'))
  await say('谁说的')
  expect(field().value).toBe('谁说的')
  expect((await server.as('云').call('chat/Log getFriendLog', { msg_user_id: ids.梅 })).data).toEqual([])
})

it('shows nothing of what somebody else says who has signed in in another window', async () => {
  const page = await mountPage('/pages/public/404', { server })
  onTestFinished(page.unmount)
  const token = await openSession(server.db, ids.林)
  enterAccount(token, ids.林)
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  const { bubbles } = await writeOn(page)
  // Needs messages that earlier tests have left between the two: on a fresh server this
  // conversation is empty and there would be no bubble to wait for.
  await page.until(() => page.text.includes('追踪') && bubbles().length)
  const { data: other } = await server.as('云').call('user/Info getUserIndexInfoSelf', {})
  storage.set('token', await server.tokenOf('云'))
  storage.set('keptFor', other!.id)
  // This would reach 林's page if it asked for newer messages with the token now in the storage.
  // `catchUp` therefore calls `isOthers` before each question and not just once at its start.
  await server.as('云').call('chat/Msg addMsgToUser', { to_user_id: ids.梅, msg_type: 'msg', msg_json: { type: 'text', value: '别告诉林' } })
  // He has signed out there: his line ends with the next word, and the phone asks for what it may have missed.
  await closeSession(server.db, token)
  await server.as('梅').call('chat/Msg addMsgToUser', { to_user_id: ids.林, msg_type: 'msg', msg_json: { type: 'text', value: '在吗' } })
  window.dispatchEvent(new Event('online'))
  await page.until(() => /请先登录|当前登录/.test(page.text))
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(bubbles()).not.toContain('别告诉林')
})

it('brings a picture that was left behind, too', async () => {
  const page = await mountPage('/pages/public/404', { server, as: '林' })
  onTestFinished(page.unmount)
  const unsent = unsentIn({ kind: 'user', id: ids.梅 }, ids.林)
  const file = await files.keep(new Blob([new Uint8Array(await photo())], { type: 'image/png' }), 'png')
  unsent.changeMessages(() => [{ key: newKey(), type: 'image', file }])
  // The address that the picture will get isn't known beforehand, so its arrival is told by the
  // count.
  const before = (await stored()).length
  await sendWaiting()
  await expect.poll(async () => (await stored()).length).toBe(before + 1)
  await expect.poll(unsent.messages).toEqual([])
})

it('takes no words for somebody who is gone, and none that are blank', async () => {
  const { page, say, field, bubbles } = await open('/pages/public/chat/info?id=999999')
  await page.until(() => page.text.includes('用户不存在'))
  await say('在吗')
  // The refusal has set `closed`, so `say` puts nothing into the outbox: the words stay in the
  // field and no bubble appears.
  await page.until(() => page.dialogs.includes('用户不存在'))
  expect([field().value, bubbles()]).toEqual(['在吗', []])
  // Goes past `type`, which would wait for the send button, and tries the Enter key instead.
  field().value = ' '
  field().dispatchEvent(new Event('input'))
  field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await page.until(() => page.dialogs.includes('请输入内容'))
})

it('gives back the words that the server refuses', async () => {
  const { page, say, field, type } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('追踪'))
  await server.as('梅').call('friend/Black addData', { to_user_id: ids.林 })
  await say('在吗')
  await type('明天见')
  // What was typed since keeps its place, and the refused words follow on a line of their own
  // instead of overwriting it.
  await page.until(() => field().value === '明天见\n在吗')
  expect(page.dialogs).toContain('对方暂时无法接收消息')
  // He may be on a page above by then, and back in no time.
  await say('到哪了')
  await push('/pages/public/404')
  // `refuse` takes the message out of the outbox, so an empty one tells that the refusal has come
  // in while another page was on top.
  await page.until(() => !unsentIn({ kind: 'user', id: ids.梅 }, ids.林).messages().length)
  await back()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(field().value).toBe('到哪了')
  // Lifted again because later tests send from 林 to 梅 on the same server.
  await server.as('梅').call('friend/Black removeData', { to_user_id: ids.林 })
})

it('keeps unsaid words for the conversation and the account that they were meant for', async () => {
  const { page, type } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('追踪'))
  await type('晚点说')
  page.unmount()
  // The name under which a text is kept has account, kind and id in it. With 林 as 1 and 梅 as 2 the
  // three are `1-user-2`, `1-plan-2` and `2-user-2`, and only the first was written to, although
  // all end in the same id.
  const textOf = (kind: 'user' | 'plan', account: number) => unsentIn({ kind, id: ids.梅 }, account).text()
  expect([textOf('user', ids.林), textOf('plan', ids.林), textOf('user', ids.梅)]).toEqual(['晚点说', '', ''])
})

it('counts above a plan\'s chat what is spent while one reads', async () => {
  const { data: plan_id } = await server.as('林').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(1), map: {} } } })
  const spend = (price: number) => server.as('林').call('plan/bill/Log editData', { model: { id: -1, plan_id: plan_id!, price, pay_time: 1_790_000_000, group_icon: 'vuesax-linear-bed', group_name: '住宿' } })
  const page = await mountPage(`/pages/travels/info?id=${plan_id}`, { server, as: '林' })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes('湖边'))
  await page.tap('消息')
  // The sum grows over the rounds: 40 is shown as 40.0, then 40 + 2.5 as 42.5. The second expense
  // shows that the figure keeps following and wasn't merely loaded once.
  for (const [price, sum] of [[40, '40.0'], [2.5, '42.5']] as const) {
    await page.until(() => page.text.includes('累计花费') && !page.text.includes('连接中'))
    await spend(price)
    await page.until(() => page.text.includes(`累计花费：${sum}`))
  }
})

it('has a member of a trip hear of what was said while he was on another tab', async () => {
  const { data: plan_id } = await server.as('梅').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(1), map: {} } } })
  await addMember(server.db, plan_id!, ids.林)
  const page = await mountPage(`/pages/travels/info?id=${plan_id}`, { server, as: '林' })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes('湖边'))
  const say = (value: string) => writeMessage(server.db, ids.梅, { planId: plan_id! }, { type: 'text', value })
  const isNew = async () => (await server.as('林').call('plan/Plan getData', { plan_id: plan_id! })).data as { has_new_msg: boolean }
  await page.tap('消息')
  await page.until(() => page.find('.plan-chat textarea') && !page.text.includes('连接中'))
  await say('八点出发')
  await page.until(() => page.text.includes('八点出发'))
  await expect.poll(isNew).toMatchObject({ has_new_msg: false })
  // With another tab in front `isSeen` is false and `lastSeen` undefined, so the next message is
  // received and shown but not reported as seen. Coming back turns `lastSeen` into an id again,
  // and its watcher reports it.
  await page.tap('计划')
  await say('改成七点')
  await page.until(() => page.text.includes('改成七点'))
  expect(await isNew()).toMatchObject({ has_new_msg: true })
  await page.tap('消息')
  await expect.poll(isNew).toMatchObject({ has_new_msg: false })
})

it('lets a member talk again who was taken out of the plan and brought back', async () => {
  const { data: plan_id } = await server.as('梅').call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(1), map: {} } } })
  await addMember(server.db, plan_id!, ids.林)
  const page = await mountPage(`/pages/travels/info?id=${plan_id}`, { server, as: '林' })
  onTestFinished(page.unmount)
  await page.until(() => page.text.includes('湖边'))
  await page.tap('消息')
  await page.until(() => page.find('.plan-chat textarea') && !page.text.includes('连接中'))
  await server.as('梅').call('plan/Friend removeUser', { plan_id: plan_id!, add_user_id: ids.林 })
  await writeMessage(server.db, ids.梅, { planId: plan_id! }, { type: 'text', value: '我们先走' })
  await page.until(() => page.text.includes('连接中'))
  window.dispatchEvent(new Event('online'))
  await page.until(() => page.text.includes('没有权限'))
  await addMember(server.db, plan_id!, ids.林)
  // Leaving the tab and returning flips `isSeen`. Its watcher connects again because `closed` is
  // still set; the server's welcome clears that and starts `catchUp`, which brings what was said
  // in the meantime.
  await page.tap('计划')
  await page.tap('消息')
  await page.until(() => page.find('.plan-chat textarea') && page.text.includes('我们先走'))
})

it('lets old messages go once their reader is at the end again, and finds them anew', async () => {
  const said = (value: string) => server.as('石').call('chat/Msg addMsgToUser', { to_user_id: ids.林, msg_type: 'msg', msg_json: { type: 'text', value } })
  // Sent the ordinary way so that the server creates the chat. Its row then lends `chatId` and
  // `userId` to the 450 that are inserted directly.
  await said('开头')
  const [first] = await server.db.select().from(messages).where(eq(messages.value, '开头'))
  const { chatId, userId } = first!
  await server.db.insert(messages).values(Array.from({ length: 450 }, (_, i) => ({ chatId, userId, type: 'text', value: `第${i}句` })))
  const { page, bubbles } = await open(`/pages/public/chat/info?id=${userId}`)
  await page.until(() => bubbles().includes('第449句'))
  // Scrolls again at each check, so older messages keep being asked for, one portion after
  // another, until there are enough.
  const read = (isEnough: () => boolean) => page.until(() => {
    page.find('.talk')!.dispatchEvent(new Event('scroll'))
    return isEnough()
  })
  // `forgetOld` leaves a list of up to 2 × 200 = 400 alone, so there must be more than that before
  // anything can go.
  await read(() => bubbles().length > 400)
  const { loginPost } = api
  const areGone = () => bubbles().includes('新的') && bubbles().length < 300
  // The next ones are still on their way then.
  vi.spyOn(api, 'loginPost').mockImplementationOnce((async (...call: Parameters<typeof loginPost>) => {
    await said('新的')
    await page.until(areGone)
    return loginPost(...call)
  }) as typeof loginPost)
  await read(areGone)
  await read(() => bubbles().includes('开头'))
  // 开头, the 450 sentences and 新的 make 452. The same number in the set shows that none came twice,
  // so with the right length none is missing either.
  expect([bubbles().length, new Set(bubbles()).size]).toEqual([452, 452])
})

it('leaves a reader where he reads when something new comes, and tells him of it', async () => {
  const say = (value: string) => server.as('竹').call('chat/Msg addMsgToUser', { to_user_id: ids.林, msg_type: 'msg', msg_json: { type: 'text', value } })
  const { id } = (await server.as('竹').call('user/Info getUserIndexInfoSelf', {})).data!
  await say('早')
  const { page, bubbles } = await open(`/pages/public/chat/info?id=${id}`)
  await page.until(() => bubbles().includes('早') && !page.text.includes('连接中'))
  const talk = page.find('.talk')!
  // happy-dom does no layout, so the heights are given by hand. At 700 there are 2000 - 500 - 700
  // = 800 left below, which makes him a reader who is not at the end.
  Object.defineProperties(talk, { scrollHeight: { value: 2000 }, clientHeight: { value: 500 } })
  talk.scrollTop = 700
  talk.dispatchEvent(new Event('scroll'))
  await say('晚')
  await page.until(() => bubbles().includes('晚') && page.text.includes('新消息'))
  expect(talk.scrollTop).toBe(700)
  await page.tap('新消息')
  await page.until(() => talk.scrollTop > 700 && !page.text.includes('新消息'))
})

it('leads a writer whose session has ended to the login, above the conversation that he goes on with', async () => {
  const { page, field, say } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.text.includes('追踪'))
  await server.as('林').call('user/Login logout', {})
  await say('还在吗')
  await page.until(() => page.path.includes('/login'))
  // The login lies on top of the conversation and hasn't replaced it, so `back` leads to the page
  // with its outbox.
  expect(pages()).toHaveLength(2)
  enterAccount(await openSession(server.db, ids.林), ids.林)
  await back()
  await page.until(field)
  await say('我到了')
  // 还在吗 was said under the ended session and waited in the outbox. It goes out under the new one,
  // ahead of what was said later.
  await expect.poll(async () => (await stored()).slice(-2)).toEqual(['还在吗', '我到了'])
})

it.each([
  ['it turns out in the conversation', (token: string) => closeSession(server.db, token)],
  ['it was known before', endSession],
])('lets somebody talk who signs in above a conversation that he has opened with an ended session: %s', async (_, end) => {
  const page = await mountPage('/pages/public/404', { server })
  onTestFinished(page.unmount)
  const token = await openSession(server.db, ids.林)
  enterAccount(token, ids.林)
  await project.getUserInfo()
  // In the first case only the server knows that the session is over, and the page learns it by
  // asking; in the second the phone knows it before the conversation opens.
  await end(token)
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  await page.until(() => page.path.includes('/login'))
  enterAccount(await openSession(server.db, ids.林), ids.林)
  await back()
  const { say } = await writeOn(page)
  await page.until(() => page.text.includes('追踪'))
  await say('又来了')
  await page.until(() => page.text.includes('又来了') && !page.find('[aria-label=发送中]'))
  expect((await stored()).at(-1)).toBe('又来了')
})

it.each([
  ['a record of his own at hand', () => {}],
  ['a session', endSession],
])('keeps what somebody says and begins to say without a line and without %s', async (_, lack) => {
  const page = await mountPage('/pages/public/404', { server })
  onTestFinished(page.unmount)
  enterAccount(await openSession(server.db, ids.林), ids.林)
  // The account must be found without the record or the session, or `start` would open neither the
  // text nor the outbox and there would be nowhere to keep his words.
  lack()
  isCut = true
  const line = vi.spyOn(server.app, 'inject').mockImplementation((() => Promise.reject(new Error('no line'))) as never)
  onTestFinished(() => line.mockRestore())
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  const { say, type } = await writeOn(page)
  await say('山上没有信号')
  await type('等我')
  await back()
  const left = unsentIn({ kind: 'user', id: ids.梅 }, ids.林)
  expect(left.messages().map(({ value }) => value)).toEqual(['山上没有信号'])
  expect(left.text()).toBe('等我')
  // Emptied so that it doesn't go out during a later test.
  left.changeMessages(() => [])
})

it('opens no line for a page that was left before its reader was known', async () => {
  const page = await mountPage('/pages/public/404', { server })
  onTestFinished(page.unmount)
  enterAccount(await openSession(server.db, ids.林), ids.林)
  // Works because `open` is a method on the prototype, which the constructor calls; `send` and
  // `close` are fields of each line and couldn't be watched like this.
  const lines = vi.spyOn(Line.prototype, 'open')
  const inject = server.app.inject.bind(server.app) as (asked: { url: string }) => unknown
  const answers: (() => void)[] = []
  // Holds back the answer about the reader until the page has been left, so that it comes to a
  // page that no longer exists.
  const slow = vi.spyOn(server.app, 'inject').mockImplementation(((asked: { url: string }) =>
    asked.url.includes('IndexInfoSelf') ? new Promise<void>(resolve => answers.push(resolve)).then(() => inject(asked)) : inject(asked)) as never)
  onTestFinished(() => slow.mockRestore())
  await push(`/pages/public/chat/info?id=${ids.梅}`)
  await vi.waitFor(() => expect(answers).not.toEqual([]))
  await back()
  answers.forEach(answer => answer())
  await vi.waitFor(() => expect(storage.get('userInfo')).toBeTruthy())
  // The record is stored by now; a line that was wrongly opened because of it gets a moment to
  // show.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(lines).not.toHaveBeenCalled()
})

it('sends the word that a keyboard still composes, and takes the key that ends it for no wish to send', async () => {
  const { page, field, type, bubbles } = await open(`/pages/public/chat/info?id=${ids.梅}`)
  field().focus()
  field().dispatchEvent(new CompositionEvent('compositionstart'))
  await type('ok')
  // Browsers report key code 229 for a key that the input method handles itself. This Enter only
  // ends the word, while a click on the button sends at once, even in the middle of composing.
  field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 229 }))
  expect(field().value).toBe('ok')
  page.find('[aria-label=发送]')!.click()
  await page.until(() => bubbles().includes('ok'))
  expect(field().value).toBe('')
})
