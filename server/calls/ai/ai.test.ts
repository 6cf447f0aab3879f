/*
 * Tests the planner's calls from outside, through a real server and database, first with the
 * bundled planner and then with a small HTTP server that plays the language model. A wish or a
 * note only gives back the id of a task, so most tests start one, wait with ended until it has
 * left status 0, and then parse the plan from its request field. All share one server and mostly
 * one user, lin, so tasks and notes of earlier tests are still there in later ones.
 */
import type { PlanProposal } from '@contract/records/proposal'
import type { AddressInfo } from 'node:net'
import type { TestServer } from '../../testing'
import { mkdirSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import { dirname, join } from 'node:path'
import { sql } from 'drizzle-orm'
import { beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest'
import { addTask } from '../../data/plans/tasks'
import { buildServer } from '../../http/server'
import { settings } from '../../settings'
import { freshServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await freshServer()))

const lin = () => server.as('lin')
/**
 * Asking is no mere look: the handler resumes the user's tasks before it reads this one.
 */
const infoOf = async (id: number) => (await lin().call('ai/Journey getLogInfo', { id })).data!

/** The task once it has come to its end. */
async function ended(id: number) {
  // 0 means running; both 1 for done and -2 for failed end the wait, so a failure shows up in the
  // test's own expectations.
  await expect.poll(async () => (await infoOf(id)).status).not.toBe(0)
  return infoOf(id)
}

it('a wish becomes a task, and the task a trip', async () => {
  const { data: id } = await lin().call('ai/Journey aiPlan', { content: '厦门三天，两个人，喜欢海边和小吃' })
  const { status, group, request, userInfo } = await ended(id!)
  expect([status, group, userInfo.nickname]).toEqual([1, '行程规划', 'lin'])
  const { name, journey } = JSON.parse(request) as PlanProposal
  expect(journey).toHaveLength(3)
  expect((await lin().call('ai/Journey getLogList', { page: 1 })).data).toMatchObject([{ id, status: 1, name, timeStr: '刚刚' }])
})

it('a task that fails says why', async () => {
  const { data: id } = await lin().call('ai/Journey aiPlan', { content: '去屯昌玩三天' })
  expect(await ended(id!)).toMatchObject({ status: -2, request: '', reason: expect.stringContaining('屯昌还没有收录') })
})

it('long notes are read to their last day', async () => {
  // Each day is about 100 characters long, so some 1,200 stand before the only place that is
  // looked for.
  const days = Array.from({ length: 12 }, (_, i) => `第${i + 1}天 ${'在路上走走停停。'.repeat(12)}`)
  const { data: id } = await lin().call('ai/Journey textToAiAuto', { content: [...days, '第13天 西湖'].join('\n') })
  const { journey } = JSON.parse((await ended(id!)).request) as PlanProposal
  expect(journey.at(-1)).toMatchObject([{ type: 'location', name: '西湖' }])
})

it('a pasted table with its days side by side may have an empty corner', async () => {
  // The leading tab is the empty corner. Without it the dates would move one column to the left
  // and no longer stand above their places.
  const { data: id } = await lin().call('ai/Journey textToAiAuto', { content: '\t2027/5/1\t2027/5/2\n上午\t故宫\t颐和园\n下午\t天坛\t圆明园\n' })
  const { journey } = JSON.parse((await ended(id!)).request) as PlanProposal
  // Read by columns, not by rows: each day gets its morning and its afternoon. Items other than
  // places become false and are filtered out.
  expect(journey.map(day => day.map(item => item.type === 'location' && item.name).filter(Boolean))).toEqual([['故宫博物院', '天坛公园'], ['颐和园', '圆明园遗址公园']])
})

it('tasks are their owner\'s alone', async () => {
  const { data: id } = await lin().call('ai/Journey aiPlan', { content: '泉州一天' })
  await lin().call('tools/Xiaohongshu textToMap', { str: '西湖', name: '杭州' })
  // Somebody else's id has to be a real one, or the refusals below would prove nothing.
  const note = (await lin().call('tools/Xiaohongshu getMyList', { page: 1 })).data![0]!
  const mei = server.as('mei')
  expect(await mei.call('ai/Journey getLogInfo', { id: id! })).toMatchObject({ code: 0 })
  expect(await mei.call('tools/Xiaohongshu getInfo', { id: note.id })).toMatchObject({ code: 0 })
  expect(await mei.call('tools/Xiaohongshu removeData', { id: note.id })).toMatchObject({ code: 0 })
  expect((await mei.call('ai/Journey getLogList', {})).data).toEqual([])
  // Without a session the call fails with 401, not with an empty list.
  expect(await server.call('ai/Journey getLogList', {})).toMatchObject({ code: 401 })
})

it('what another process left undone is taken up by whoever is asked for it', async () => {
  const { data: me } = await lin().call('user/Info getUserIndexInfoSelf', {})
  // Writes the task to the database without starting it, as a process that ended too early would
  // leave it.
  const { id } = await addTask(server.db, { userId: me!.id, kind: 'wish', content: '苏州两天' })
  expect((await infoOf(id)).status).toBe(0)
  // Moves the last sign of work a minute back, so the task counts as abandoned. The next
  // getLogInfo, sent by ended, then takes it up.
  await server.db.execute(sql`update planner_tasks set worked_at = now() - interval '1 minute' where id = ${id}`)
  expect(await ended(id)).toMatchObject({ status: 1, name: expect.stringContaining('苏州') })
})

describe('places for a plan', () => {
  // Takes the first of the list, so a test has to look at its own note before another one is
  // added.
  const listed = async () => (await lin().call('tools/Xiaohongshu getMyList', { page: 1 })).data![0]!

  it('are found in a text within a second', async () => {
    await lin().call('tools/Xiaohongshu textToMap', { str: '上午九点灵隐寺，门票免费；下午2点断桥，人均30元\n晚上河坊街', name: '杭州一天' })
    await expect.poll(listed).toMatchObject({ title: '杭州一天', group: 'text', status: 1 })
    const { map_json } = (await lin().call('tools/Xiaohongshu getInfo', { id: (await listed()).id })).data!
    // The names are those of the gazetteer, and old_name keeps what was written where the two
    // differ. Two in the afternoon becomes 14 * 3600 = 50400 seconds after midnight.
    expect(map_json).toMatchObject([
      { title: '灵隐寺', city: '杭州市', district: '西湖区' },
      { title: '断桥残雪', old_name: '断桥', price: 30, startTime: 14 * 3600, location: { lat: expect.any(Number) } },
      { title: '清河坊历史街区', old_name: '河坊街' },
    ])
    expect(await lin().call('tools/Xiaohongshu removeData', { id: (await listed()).id })).toMatchObject({ code: 1, msg: '移除成功' })
  })

  it('a link that leads nowhere public is refused, one that can\'t be read says so', async () => {
    // An address of the machine itself is refused at once, so no note comes of it.
    expect(await lin().call('tools/Xiaohongshu xiaohongshu', { str: 'http://127.0.0.1/' })).toMatchObject({ code: 0 })
    // The link stands in the middle of a text, with a Chinese comma right behind it. Names under
    // .invalid never resolve, so the note is made but ends with status 3.
    await lin().call('tools/Xiaohongshu xiaohongshu', { str: '看这篇 http://nowhere.invalid/1，很好看' })
    await expect.poll(listed).toMatchObject({ group: 'xiaohongshu', status: 3, title: expect.stringContaining('读不到') })
  })
})

it('reads pictures of the own store alone', async () => {
  const key = '202601/0123456789abcdef01234567.png'
  // The picture is put straight into the folder of the test store, without an upload.
  const path = join('.cache/test-data/store', key)
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, await readFile('server/planner/reader/note.png'))
  const read = (url: string) => lin().call('ai/Journey getImgText', { url })
  // The lines come as a JSON array within a string; joined, it doesn't matter where one of them
  // breaks.
  expect(JSON.parse((await read(`/store/${key}`)).data!).join('')).toContain('鼓浪屿')
  // A picture that isn't there, a path that leads out of the store, another address and a plain
  // file path all get the same answer.
  for (const url of ['/store/202601/000000000000000000000000.png', '/store/../database/x.png', 'http://127.0.0.1/x.png', '/etc/passwd'])
    expect(await read(url)).toMatchObject({ code: 0, msg: '这张图片读不了，换一张试试' })
})

describe('with a language model', () => {
  /** A model that gives these answers, one after the other; the last one stays. */
  async function withModel(...answers: string[]) {
    // Fills up as requests come in, so a test can check afterwards what the model was sent and how
    // often.
    const asked: { url?: string, key?: string, body: { model: string, messages: { content: string }[] } }[] = []
    const model = createServer(async (request, reply) => {
      let body = ''
      for await (const part of request)
        body += part
      asked.push({ url: request.url, key: request.headers.authorization, body: JSON.parse(body) })
      // With answers a and b the first request gets a and all later ones get b, since the last is
      // never shifted out.
      reply.setHeader('content-type', 'application/json').end(JSON.stringify({ choices: [{ message: { content: answers.length > 1 ? answers.shift() : answers[0] } }] }))
    })
    // Port 0 lets the system choose a free one, which is known only once the server listens; hence
    // the wait before address().
    await new Promise<void>(resolve => model.listen(0, 'localhost', resolve))
    onTestFinished(() => void model.close())
    const aiUrl = `http://localhost:${(model.address() as AddressInfo).port}/v1`
    // A second server on the same database, whose settings alone differ. The task is started
    // through it but read through the first one, which finds it there.
    const app = buildServer({ ...server, settings: { ...settings, aiUrl, aiKey: 'secret', aiModel: 'small' } })
    const token = await server.tokenOf('lin')
    async function ask(content: string) {
      const reply = await app.inject({ method: 'POST', url: '/api/ai/Journey/aiPlan', headers: { token }, payload: { content } })
      return ended(reply.json().data)
    }
    const plan = async (content: string) => JSON.parse((await ask(content)).request) as PlanProposal
    return { asked, ask, plan }
  }

  it('its places are looked up, and those that nobody knows stay as texts', async () => {
    const answer = { name: '杭州一日', note: '慢慢走', days: [[
      { type: 'place', name: '灵隐寺', city: '杭州', time: '09:00-11:00', note: '早点去' },
      { type: 'place', name: '阿婆的面馆', city: '杭州', note: '没有招牌' },
      { type: 'food', list: [{ name: '东坡肉', price: '28' }] },
    ]] }
    // The JSON is wrapped in a greeting and a code fence, so it has to be found within the text.
    const { asked, plan } = await withModel(`好的：\n\`\`\`json\n${JSON.stringify(answer)}\n\`\`\``)
    // The unknown noodle shop becomes a text of its name and note, the time goes in front of the
    // note, and the price '28' becomes a number.
    expect(await plan('杭州一天')).toMatchObject({ name: '杭州一日', journey: [[
      { type: 'location', name: '灵隐寺', latitude: expect.any(Number), note: '09:00-11:00\n早点去' },
      { type: 'text', note: '阿婆的面馆\n没有招牌' },
      { type: 'food', list: [{ name: '东坡肉', price: 28, image: expect.stringContaining('/food/') }] },
    ]] })
    expect(asked).toMatchObject([{ url: '/v1/chat/completions', key: 'Bearer secret', body: { model: 'small' } }])
    // The user's wish is the last message, word for word.
    expect(asked[0]!.body.messages.at(-1)!.content).toBe('杭州一天')
  })

  it('a refusal of the model is the user\'s answer', async () => {
    const { asked, ask } = await withModel('{"refuse":"火星还去不了，换个近一点的地方吧"}')
    expect(await ask('去火星玩三天')).toMatchObject({ status: -2, reason: '火星还去不了，换个近一点的地方吧' })
    // One request only: a refusal is taken as it is, and the model isn't asked again.
    expect(asked).toHaveLength(1)
  })

  it('an answer to another question counts for nothing', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const elsewhere = { name: '北京一日', days: [[{ type: 'place', name: '故宫', city: '北京' }]] }
    const { plan } = await withModel(JSON.stringify(elsewhere))
    // The model offers one day in Beijing, so here the city is wrong and the plan's name can't be
    // the model's 北京一日.
    expect((await plan('杭州一天')).name).toContain('杭州1日')
    // Here the city is right, but two days were wished for and the answer has one.
    expect((await plan('北京两天')).name).toContain('北京2日')
    // City and length both fit, so the same answer counts this time.
    expect((await plan('北京一天')).journey).toMatchObject([[{ type: 'location', name: '故宫博物院' }]])
  })

  it('an answer of another shape counts for nothing: the bundled planner answers', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // One answer is JSON with an unknown type of item, the other no JSON at all.
    const { plan } = await withModel('{"days":[[{"type":"rocket"}]]}', '抱歉，我不会')
    expect((await plan('杭州一天')).name).toContain('杭州1日')
    expect((await plan('杭州一天')).name).toContain('杭州1日')
  })
})
