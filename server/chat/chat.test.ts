/*
 * Plays the chat through a running test server: users write over web sockets or plain calls, and
 * the tests compare the frames their open pages get with the logs and unread counts the calls
 * answer. The server is made once for all tests, while user ids are looked up before each test and
 * sockets are ended after it. Messages arrive in their own time, so a check on frames has to wait
 * for them.
 */
import type { Sending, ServerFrame } from '@contract/records/chat'
import type { WebSocket } from 'ws'
import type { TestServer } from '../testing'
import { eq } from 'drizzle-orm'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { tellPlanChat } from '../data/chat/write'
import { leavePlan } from '../data/plans/departures'
import { addMember } from '../data/plans/members'
import { createPlan } from '../data/plans/plans'
import { bills } from '../data/schema/bill'
import { plans } from '../data/schema/plan'
import { freshServer } from '../testing'

let server: TestServer
/**
 * Filled before each test, so read these inside a test: a table given to it.each is built earlier
 * and would still see 0.
 */
const ids: Record<'林' | '梅' | '郝', number> = { 林: 0, 梅: 0, 郝: 0 }
type Who = keyof typeof ids
type To = { to_user_id: number } | { plan_id: number, form_type: 'plan' }

beforeAll(async () => {
  server = await freshServer()
  await server.app.ready()
})

beforeEach(async () => {
  for (const who of Object.keys(ids) as Who[])
    ids[who] = (await server.as(who).call('user/Info getUserIndexInfoSelf', {})).data!.id
})

const sockets: WebSocket[] = []
// Taking everything out of the shared list ends each socket once and leaves the next test an empty
// list.
afterEach(() => sockets.splice(0).forEach(socket => socket.terminate()))

/**
 * Repeats a check until it stops throwing, and fails with its last error after ten seconds.
 */
const until = (check: () => void) => vi.waitFor(check, 10_000)

/** An open page of a conversation, as a phone has it. */
async function open(who: Who, to: To) {
  const socket = await server.app.injectWS('/wss')
  const token = await server.tokenOf(who)
  const frames: ServerFrame[] = []
  sockets.push(socket)
  // Listens before the first frame is written, so that no answer is missed.
  socket.on('message', frame => frames.push(JSON.parse(String(frame))))
  // The server parses each frame twice, so it is written as JSON twice. It also asks each frame
  // who holds its token and where it goes, so both come along every time.
  const write = (frame: object) => socket.send(JSON.stringify(JSON.stringify({ token, ...to, ...frame })))
  write({ type: 'msg_link', msg_json: { type: '', value: '' } })
  // The first answer is code 2 once the page is in the room, or code 0 if it was refused. Speaking
  // before that could leave this page out.
  await until(() => expect(frames.length).toBeGreaterThan(0))
  return {
    frames,
    socket,
    say: (value: Sending | string, key?: string) => write({ type: 'msg', msg_json: typeof value === 'string' ? { type: 'text', value } : value, key }),
    // Worked out anew from the frames at each read, so taking it out of the page keeps only a
    // snapshot. A message without a value, such as a bill, gives its type instead.
    get heard() {
      return frames.flatMap(frame => frame.code === 1 ? 'value' in frame.data ? frame.data.value : frame.data.type : [])
    },
    get refused() {
      return frames.flatMap(frame => frame.code === 0 ? frame.data : [])
    },
  }
}

it('brings what two users say to both of them, once and in order, and to nobody else', async () => {
  const [lin, mei, other] = [await open('林', { to_user_id: ids.梅 }), await open('梅', { to_user_id: ids.林 }), await open('郝', { to_user_id: ids.林 })]
  const words = Array.from({ length: 12 }, (_, i) => `第${i}句`)
  words.forEach((word, i) => lin.say(word, `message-${i}`))
  // The same key again must not make a second message.
  lin.say(words[3]!, 'message-3')
  mei.say('好')
  // Twelve sentences and one answer make 13 different words. The set lets a word be heard twice;
  // the log below shows that it was written once.
  await until(() => [lin, mei].forEach(({ heard }) => expect(new Set(heard).size).toBe(13)))

  const { data: log } = await server.as('梅').call('chat/Log getFriendLog', { msg_user_id: ids.林 })
  // The answer came over another socket, so its place among the twelve isn't fixed and it is left
  // out.
  expect(log!.map(({ msg_json }) => 'value' in msg_json && msg_json.value).filter(word => word !== '好')).toEqual(words)
  expect(mei.heard.filter((word, i, all) => word !== '好' && all.indexOf(word) === i)).toEqual(words)
  expect(other.heard).toEqual([])

  const last = lin.frames.findLast(frame => frame.code === 1 && frame.data.user_id === ids.林)
  expect(last).toMatchObject({ data: { key: expect.stringMatching(/^message/), userInfo: { nickname: '林' } } })
  // The key goes back to the writer alone, whose phone knows the message by it.
  expect(mei.frames.some(frame => frame.code === 1 && frame.data.user_id === ids.林 && frame.data.key)).toBe(false)
  // The tenth of 13 messages. Asking from it gives the three after it, or the nine before it,
  // newest first; the message itself is in neither.
  const since = log![9]!.msg_json.id
  expect((await server.as('林').call('chat/Log getFriendLog', { msg_user_id: ids.梅, log_msg_id: since })).data).toEqual((await server.as('林').call('chat/Log getFriendLog', { msg_user_id: ids.梅 })).data!.slice(10))
  expect((await server.as('林').call('chat/Log getOldLog', { msg_user_id: ids.梅, log_msg_id: since })).data!.map(({ msg_json }) => msg_json.id)).toEqual(log!.slice(0, 9).map(({ msg_json }) => msg_json.id).reverse())
})

it('counts what waits until it was seen', async () => {
  const say = (who: Who, to: Who, value: string) => server.as(who).call('chat/Msg addMsgToUser', { to_user_id: ids[to], msg_type: 'msg', msg_json: { type: 'text', value } })
  const list = async () => (await server.as('郝').call('chat/Log getLogList', { page: 1 })).data!.map(({ to_user_info, end_msg, notSeeMsg }) => [to_user_info.nickname, end_msg, notSeeMsg])
  const first = (await say('林', '郝', '到了吗')).data!
  await say('林', '郝', '我在门口')
  await say('梅', '郝', '早')
  await say('郝', '梅', '早啊')
  // Answering doesn't count as having seen: 梅's one message still waits after 早啊.
  expect(await list()).toEqual([['梅', '早啊', 1], ['林', '我在门口', 2]])
  await server.as('郝').call('chat/Log seeLog', { msg_user_id: ids.林, log_msg_id: first })
  // One of 林's two messages is seen, which leaves one of his and one of 梅's.
  expect((await server.as('郝').call('chat/Log/getNewLogTap getNewLogTap', {})).data).toEqual({ notSeeMsg: 2 })

  // What came since he looked at his list stays.
  await server.as('郝').call('chat/Log removeLog', { msg_user_id: ids.林, log_msg_id: first })
  expect(await list()).toEqual([['梅', '早啊', 1], ['林', '我在门口', 1]])
  await server.as('郝').call('chat/Log removeLog', { msg_user_id: ids.林 })
  expect(await list()).toEqual([['梅', '早啊', 1]])
  // Another phone of his still shows how it stood before.
  await server.as('郝').call('chat/Log removeLog', { msg_user_id: ids.林, log_msg_id: first })
  // An earlier mark doesn't take back a later removal.
  expect(await list()).toEqual([['梅', '早啊', 1]])
  await say('林', '郝', '还在吗')
  // A new message brings the conversation back, counting 1 and not what was removed with it.
  expect(await list()).toEqual([['林', '还在吗', 1], ['梅', '早啊', 1]])
  expect((await server.as('林').call('chat/Log getLogList', {})).data!.find(({ msg_user_id }) => msg_user_id === ids.郝)).toMatchObject({ notSeeMsg: 0 })
})

it.each<[string, object]>([
  ['a line that the server alone writes', { type: 'transfer', value: '' }],
  ['a picture of elsewhere', { type: 'image', value: 'https://elsewhere.example/1.jpg' }],
  ['too long a text', { type: 'text', value: '长'.repeat(991) }],
])('refuses %s, and names it', async (_, message) => {
  const lin = await open('林', { to_user_id: ids.梅 })
  lin.say(message as Sending, 'my-message')
  await until(() => expect(lin.refused).toMatchObject([{ key: 'my-message' }]))
  // Two letters 495 times make 990, the longest text allowed; the table's 991 is one too many. It
  // also shows that the socket still works after a refusal.
  lin.say('没事'.repeat(495), 'next-message')
  await until(() => expect(lin.heard).toEqual(['没事'.repeat(495)]))
})

it('hears members alone in a plan\'s chat, whoever has blocked whom, until they leave', async () => {
  const planId = await createPlan(server.db, ids.林, { name: '湖边' })
  await addMember(server.db, planId, ids.梅)
  // A block stops messages between two users, but a plan's chat asks only for membership.
  await server.as('林').call('friend/Black addData', { to_user_id: ids.梅 })
  const to = { plan_id: planId, form_type: 'plan' } as const
  const [lin, mei, hao] = [await open('林', to), await open('梅', to), await open('郝', to)]
  expect(hao.refused).toEqual([{ msg: expect.stringContaining('不是计划成员') }])
  // Membership is asked again for each message, so this one never joins the three that 梅 hears.
  hao.say('我也去')
  lin.say({ type: 'plan', value: { id: planId } })
  mei.say('好')
  await server.db.transaction(async (tx) => {
    const [bill] = await tx.insert(bills).values({ planId, userId: ids.林, payerId: ids.林, icon: 'cup', category: '美食', price: 30, paidAt: new Date() }).returning()
    await tellPlanChat(tx, ids.林, planId, 'bill', bill!.id)
  })
  await until(() => expect(mei.heard).toHaveLength(3))
  // Two sockets and a direct write have no fixed order among them, so only the contents are
  // compared.
  expect(mei.heard).toEqual(expect.arrayContaining([expect.objectContaining({ name: '湖边' }), '好', 'bill']))
  const read = async () => (await server.as('梅').call('chat/Log getPlanLog', { plan_id: planId })).data!.map(({ msg_json }) => msg_json.type).sort()
  expect(await read()).toEqual(['bill', 'plan', 'text'])
  await server.db.delete(bills)
  // The message about a bill leaves the log together with the bill.
  expect(await read()).toEqual(['plan', 'text'])

  await leavePlan(server.db, planId, ids.梅)
  lin.say('她走了')
  await until(() => expect(lin.heard).toContain('她走了'))
  expect(mei.heard).toHaveLength(3)
  // Leaving the plan doesn't close the page by itself. The next message does, when the server
  // finds that this token may no longer read there.
  await until(() => expect(mei.socket.readyState).toBe(mei.socket.CLOSED))

  lin.say({ type: 'plan', value: { id: planId + 1 } })
  // No plan has this id, so the message arrives with null as its value.
  await until(() => expect(lin.heard.at(-1)).toBeNull())
  await server.db.delete(plans).where(eq(plans.id, planId))
})

it('answers heartbeats, and opens to no page of elsewhere', async () => {
  const lin = await open('林', { to_user_id: ids.梅 })
  // Sent as it stands, because the server compares the raw text before it parses anything.
  lin.socket.send('"heartbeat"')
  await until(() => expect(lin.frames.at(-1)).toEqual({ code: 3 }))
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {})
  for (let i = 0; i < 2; i++)
    await expect(server.app.injectWS('/wss', { headers: { origin: 'https://elsewhere.example', host: 'localhost:3000' } })).rejects.toThrow('403')
  // Two refused attempts leave a single warning.
  expect(log.mock.calls.flat()).toEqual([expect.stringMatching(/elsewhere.*localhost:3000.*Host/)])
  log.mockRestore()
})
