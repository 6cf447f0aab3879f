/*
 * Drives feedback, reports and the desk through one fresh server that the three tests share. They
 * depend on their order: each of the first two hides what was reported, so the next finds no
 * report waiting and can take the first one listed as its own. People act by name through `as`,
 * while the desk's commands run straight on the same database and go over HTTP only in the last
 * test.
 */
import type { TestServer } from '../testing'
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { networkInterfaces, tmpdir } from 'node:os'
import { join } from 'node:path'
import { blankPost } from '@contract/records/post'
import { beforeAll, expect, it } from 'vitest'
import { commands } from '../desk/commands'
import { freshServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await freshServer()))

const as = (who: string) => server.as(who)
/**
 * The settings are an empty object behind a cast, so a command run this way would find any setting
 * undefined.
 */
const desk = (name: keyof typeof commands, ...words: string[]) => commands[name].run({ db: server.db, settings: {} as never }, ...words)

it('what somebody suggests is liked once, answered, and accepted at the desk', async () => {
  const model = { group: '功能建议', content: '想要夜间模式', images: [], wechat: '', phone: '', qq: '' }
  // The same content under the same key stands for a request sent again: it must give the first id
  // back instead of storing a second record.
  const { data: id } = await as('lin').call('feedback/Log addData', { model, key: 'one-of-them' })
  expect((await as('lin').call('feedback/Log addData', { model, key: 'one-of-them' })).data).toBe(id)
  // The second like must change nothing, which like_number: 1 proves further down.
  for (const _ of [1, 2])
    await as('hao').call('feedback/Like like', { pid: id!, group: 'feedback', type: 1 })

  // Without a pid the comment is about the feedback itself; with one it answers that comment. The
  // group follows from this, so callers can't mix the two up.
  const say = (who: string, pid: number | '', content: string) => as(who).call('feedback/Comment addComment', { model: { feedback_id: id!, pid, group: pid ? 'comment' : 'feedback', content, images: [] } })
  const first = await say('hao', '', '同意')
  const second = await say('lin', first.data!, '谢谢')
  await say('hao', second.data!, '不客气')
  // The newest comes first, and each row carries the words it answers. The oldest comment is about
  // the feedback itself and so has none to carry.
  expect((await as('lin').call('feedback/Comment getList', { feedback_id: id! })).data?.map(row => [row.content, row.linkComment.content])).toEqual([['不客气', '谢谢'], ['谢谢', '同意'], ['同意', '']])

  // A block hides somebody's words in answers to them, too.
  const lin = { to_user_id: (await as('lin').call('user/Info getUserIndexInfoSelf', {})).data!.id }
  // With lin blocked, hao loses the row lin wrote, and his own answer to it stays but no longer
  // quotes her.
  await as('hao').call('friend/Black addData', lin)
  expect((await as('hao').call('feedback/Comment getList', { feedback_id: id! })).data?.map(row => [row.content, row.linkComment.content])).toEqual([['不客气', ''], ['同意', '']])
  await as('hao').call('friend/Black removeData', lin)

  // Asking for his own information gives the troll's id. A block by the feedback's author is
  // enough to keep him from commenting on it.
  await as('lin').call('friend/Black addData', { to_user_id: (await as('troll').call('user/Info getUserIndexInfoSelf', {})).data!.id })
  expect((await say('troll', '', '哼')).code).toBe(0)

  expect(await desk('feedback', 'work', String(id), '下个版本见')).toContain('done')
  expect((await as('lin').call('notify/Log getList', { group: ['other'] })).data).toMatchObject([{ title: '您的反馈正在实现', note: '下个版本见', path: `/pages/feedback/info?id=${id}` }])
  // The count of 3 also shows that the troll's refused comment wasn't stored.
  expect((await as('hao').call('feedback/Log getAllList', { type: 'yes' })).data).toMatchObject([{ id, status: 'ing', like_number: 1, is_like: true, comment_count: 3 }])

  // Of the three comments only lin's 谢谢 answers one by hao, so it is the one notice he gets. It
  // has to vanish once the feedback is hidden.
  const answers = async () => (await as('hao').call('notify/Log getList', { group: ['comment_feedback_comment'] })).data!.map(({ note }) => note)
  expect(await answers()).toEqual(['谢谢'])
  await as('mo').call('feedback/Report addData', { model: { pid: id!, group: 'feedback', report_text: '其他', note: '', images: [] } })
  // A listed report starts with the word that `hide` takes, so the part before the first space is
  // enough to name it.
  await desk('reports', 'hide', (await desk('reports'))!.split(' ')[0]!)
  expect(await answers()).toEqual([])
})

it('a reported post is taken from everybody but its author', async () => {
  const { data: id } = await as('lin').call('square/Publish addData', { model: { ...blankPost('image'), title: '湖', images: ['/pictures/place/1.svg'] } })
  const say = (who: string) => as(who).call('square/Comment addData', { model: { square_id: id!, pid: id!, group: 'square', content: '哪里', images: [], link_user: [] } })
  await say('hao')
  // The note opens with the terminal's sequence for clearing the screen, then has 100 characters
  // before its last words. The desk must drop the escape character and still show the end of a
  // long note.
  const report = { pid: id!, group: 'square' as const, report_text: '其他', note: `\u001B[2J${'湖边'.repeat(50)}往北走`, images: [] }
  for (const _ of [1, 2])
    await as('hao').call('square/Report addData', { model: report })
  const listed = await desk('reports')
  // One line for two identical reports: sending a report again doesn't list it twice.
  expect(listed?.split('\n')).toEqual([expect.stringMatching(`/pages/square/info\\?id=${id} .*往北走`)])
  expect(listed, 'nothing that steers a terminal').not.toContain('\u001B')
  await desk('reports', 'hide', listed!.split(' ')[0]!)

  const sees = async (who: string) => (await as(who).call('square/Publish getInfo', { id: id! })).code
  expect([await sees('lin'), await sees('hao')]).toEqual([1, 0])
  // Hiding the post closes its comments as well: hao can't add another, and mo doesn't get the one
  // that was there before.
  expect([(await say('hao')).code, (await as('mo').call('square/Comment getSquareComment', { square_id: id! })).data]).toEqual([0, []])
  expect((await as('hao').call('square/Topic getRecommend', {})).data).toEqual([])
  expect(await desk('reports')).toBe('No reports are waiting.')
})

it('the desk opens with the key of this machine alone', async () => {
  const { buildServer } = await import('../http/server')
  const { settings } = await import('../settings')
  // The process id in the name keeps test runs at the same time out of each other's folder.
  const dataFolder = join(tmpdir(), `desk-${process.pid}`)
  const app = buildServer({ db: server.db, listen: (() => {}) as never, settings: { ...settings, dataFolder } })
  const ask = (key: unknown, headers = {}) => app.inject({ method: 'POST', url: '/desk', headers: { host: 'localhost', ...headers }, payload: { key, words: ['reports'] } })
  mkdirSync(dataFolder)
  writeFileSync(join(dataFolder, 'desk.key'), '')
  expect((await ask('')).statusCode).toBe(404)
  // Read only after the first request, because what the file holds from then on is the key that
  // opens the desk.
  const key = readFileSync(join(dataFolder, 'desk.key'), 'utf8')
  expect((await ask(key)).json()).toEqual({ text: 'No reports are waiting.' })
  // The right key isn't enough: a forwarding header means that the request was passed on from
  // elsewhere, and the desk answers as if it weren't there.
  expect((await ask(key, { 'x-forwarded-for': '8.8.8.8' })).statusCode).toBe(404)
  // A server that listens in one network alone isn't found at localhost.
  const [own] = Object.values(networkInterfaces()).flat().filter(one => one?.family === 'IPv4' && !one.internal)
  // `inject` opens no socket, so this part goes over a real connection. Port 0 lets the system
  // choose a free one, and `listen` returns the address to ask.
  const address = await app.listen({ host: own?.address ?? '127.0.0.1', port: 0 })
  const reply = await fetch(`${address}/desk`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify({ key, words: ['reports'] }) })
  expect(await reply.json()).toEqual({ text: 'No reports are waiting.' })
  await app.close()
  rmSync(dataFolder, { recursive: true })
})
