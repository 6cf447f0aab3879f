/*
 * Sends requests to the whole server, mostly through `inject` without a port, and checks what
 * comes back: which addresses lead to a call, how faulty or oversized bodies are refused, how much
 * one sender may ask for, and who counts as sitting at the machine itself. The tests share one
 * database, so what a test renames, mocks or stores stays for the next unless it is put back.
 * Where other settings or another database are needed, a second server is built from the parts of
 * the first.
 */
import type { AddressInfo } from 'node:net'
import { Buffer } from 'node:buffer'
import { once } from 'node:events'
import { connect } from 'node:net'
import { blankValue, newDays, newItem } from '@contract/records/plan'
// @vitest-environment happy-dom
import { beforeAll, expect, it, vi } from 'vitest'
import { handlers } from '../calls'
import { connect as openPool } from '../data/database'
import { smsCodes } from '../data/schema/user'
import { settings } from '../settings'
import { freshServer } from '../testing'
import { networkOf } from './origin'
import { buildServer } from './server'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => void (server = await freshServer()))

/**
 * Takes the body as text, so that a test can send broken JSON too. `inject` sets the content type
 * by itself for objects only, hence the header.
 */
const post = (url: string, payload?: string, headers = {}) => server.app.inject({ method: 'POST', url, payload, headers: { 'content-type': 'application/json', ...headers } })

it.each([
  ['/api/web/Info/getVersion', 1],
  ['/api/web.info/getversion', 1],
  ['/shop/common.init', 1],
  ['/api/web/Info/nothing', 0],
  ['/api/../settings', 0],
])('%s answers %d', async (url, code) => {
  // An address that leads to no call still answers in JSON, with code 0.
  expect((await post(url, '{}')).json()).toMatchObject({ code })
})

it('where phones reach the server, who sits there gives them its address, and no stand-in for an account is offered', async () => {
  const nearby = { ...settings, host: '10.0.0.5', port: 3000, isOpen: true, local: false }
  // `own` goes over `nearby`, so each line below changes only the settings it is about.
  const config = async (headers = {}, own = {}) => (await buildServer({ ...server, settings: { ...nearby, ...own } }).inject({ method: 'POST', url: '/shop/common.init', headers, payload: {} })).json().data
  expect(await config()).toMatchObject({ site: 'http://10.0.0.5:3000', accounts: [] })
  // Whoever already uses the address that others use needs no other one.
  expect(await config({ host: '10.0.0.5:3000' })).not.toHaveProperty('site')
  expect(await config({}, { trustedProxy: '127.0.0.1' })).not.toHaveProperty('site')
  expect(await config({}, { trustedProxy: '127.0.0.1', site: 'https://travel.example' })).toMatchObject({ site: 'https://travel.example' })
  expect((await post('/shop/common.init', '{}')).json().data).toMatchObject({ accounts: ['wechat', 'apple'] })
})

it('what a column can\'t hold is the sender\'s fault, and a failure tells the log nothing that was sent', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const login = (account: string) => post('/api/user/Login/accountLogin', JSON.stringify({ account, password: '246810' }))
  // PostgreSQL keeps no zero byte in a text. Its error is of class 22, which `faults` turns into
  // 400.
  expect((await login('138\0')).statusCode).toBe(400)
  // 3000 characters of 3 bytes each make 9000 bytes, more than an index entry of PostgreSQL can
  // hold. They all differ, because a repeated one would be compressed until it fits.
  const word = Array.from({ length: 3000 }, (_, i) => String.fromCharCode(0x4E00 + i * 7)).join('')
  expect((await post('/api/plan/Friend/addPlan', JSON.stringify({ id: word }), { token: await server.tokenOf('lin') })).statusCode).toBe(400)
  // A missing table matches none of the `faults`, so this becomes a 500 with `isPassing`. The name
  // has to be put back afterwards, since later logins use the same database.
  await server.db.execute('alter table attempts rename to elsewhere')
  const failed = await login('13800138000')
  expect([failed.statusCode, failed.json().isPassing]).toEqual([500, true])
  await server.db.execute('alter table elsewhere rename to attempts')
  expect(log.mock.calls.join()).toContain('"attempts" does not exist')
  expect(log.mock.calls.join()).not.toContain('13800138000')
  log.mockRestore()
})

it('a database that starts anew is a lost line for phones: what waits there goes out later', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Opens a pool to a port where no database is expected to answer, so each query fails for want
  // of a connection.
  const { db, close } = openPool('postgres://127.0.0.1:1/nowhere')
  const app = buildServer({ ...server, db, settings: { ...settings, dataFolder: '.cache/test-data' } })
  for (const [url, payload] of [['plan/material/Group/addData', { name: '海边', key: 'without-a-line' }], ['friend/Follow/myFollow', {}]] as const)
    expect((await app.inject({ method: 'POST', url: `/api/${url}`, headers: { token: 'mine' }, payload })).statusCode).toBe(502)
  await close()
  log.mockRestore()
})

// The large body passes the limit of 256 KB by the few characters around its filling. The endless
// lists take only about 200 KB, so it is their depth that is refused and not their size. A wrong
// field is an answer of the call itself, hence status 200 with code 0.
it.each([
  ['broken JSON', '{"id":', 400, '请求格式错误'],
  ['a wrong field', '{"id":"one"}', 200, '找不到相关内容，请检查后重试', 'id'],
  ['a large body', JSON.stringify({ id: 1, more: 'x'.repeat(256 * 1024) }), 413, '内容过大'],
  ['endless lists', `{"id":${'['.repeat(100_000)}${']'.repeat(100_000)}}`, 400, '请求格式错误'],
])('%s is answered clearly', async (_, payload, status, msg, field?: string) => {
  const reply = await post('/shop/common.richText', payload)
  expect(reply.statusCode).toBe(status)
  // `toEqual` takes an undefined `field` for a missing one, so rows that name no field match as
  // well.
  expect(reply.json()).toEqual({ code: 0, msg, field })
})

it('long bodies are read for users alone, and no plan has items without end', async () => {
  const save = async (items: number, headers: object) => {
    const [day] = newDays(1)
    day!.componentList = Array.from({ length: items }, () => newItem(blankValue('text')))
    return (await post('/api/plan/Plan/editPlan', JSON.stringify({ model: { id: -1, name: '长', plan_json: { list: [day!], map: {} } } }), headers)).json()
  }
  const headers = { token: await server.tokenOf('lin') }
  // Without a known token the answer is 401, whatever the plan holds. With one, 2000 items still
  // pass and one more doesn't.
  expect(await save(2000, {})).toEqual({ code: 401, msg: '请先登录' })
  expect(await save(2000, { token: 'x' })).toEqual({ code: 401, msg: '请先登录' })
  expect(await save(2000, headers)).toMatchObject({ code: 1 })
  expect(await save(2001, headers)).toEqual({ code: 0, msg: expect.stringContaining('最多2000项') })
})

it('nobody fills the disk with what he writes, however small its parts', async () => {
  // Stays just under 256 KB, so no single request is refused for its size.
  const payload = JSON.stringify({ more: 'x'.repeat(250_000) })
  const write = async (who: string) => (await post('/api/notify/Log/seeMsg', payload, { token: await server.tokenOf(who) })).json()
  for (let i = 0; i < 200; i++)
    expect(await write('wu')).toMatchObject({ code: 1 })
  // The 200 writes before came to 50 MB. Each try of the poll writes another 250 KB, without a
  // pause, until the user has reached his limit; that lin can still write shows that it is counted
  // per user.
  await expect.poll(() => write('wu'), { interval: 0 }).toMatchObject({ code: 0, msg: '发布得太快了，请稍后再试' })
  expect(await write('lin')).toMatchObject({ code: 1 })
})

it('whoever asks for many things at once waits for them, and nobody else', async () => {
  let end = () => {}
  // The promise is made once and shared, so `end` is set before the first request and answers all
  // calls together.
  const slow = vi.spyOn(handlers, 'web/Info getVersion').mockReturnValue(new Promise(resolve => end = () => resolve({ code: 0, msg: '' })))
  const ask = (remoteAddress: string) => server.app.inject({ method: 'POST', url: '/api/web/Info/getVersion', remoteAddress, payload: {} })
  const answers = [...Array.from({ length: 100 }, () => ask('10.0.0.7')), ask('10.0.0.8')]
  await expect.poll(() => slow.mock.calls.map(([{ address }]) => address)).toContain('10.0.0.8')
  // Of the 100 requests from the first address most still wait outside the handler, though the
  // second address, which asked last, has got in.
  expect(slow.mock.calls.length).toBeLessThan(20)
  end()
  await Promise.all(answers)
  // 100 and 1: those that had to wait were kept and not dropped.
  expect(slow).toHaveBeenCalledTimes(101)
  slow.mockRestore()
})

it('what somebody sends is done, also when he hangs up at once', async () => {
  const app = buildServer({ ...server, settings: { ...settings, dataFolder: '.cache/test-data' } })
  await app.listen({ port: 0, host: '127.0.0.1' })
  const body = '{"name":"海边"}'
  // Only a real connection can be cut off, which `inject` has no way to do.
  const line = connect((app.server.address() as AddressInfo).port, '127.0.0.1')
  await once(line, 'connect')
  // Head and body go out in one write, before the reset. The length counts bytes: this body has 13
  // characters but 17 bytes, as each Chinese one takes 3.
  line.write(`POST /api/plan/material/Group/addData HTTP/1.1\r\nhost: localhost\r\ntoken: ${await server.tokenOf('lin')}\r\ncontent-type: application/json\r\ncontent-length: ${Buffer.byteLength(body)}\r\n\r\n${body}`)
  line.resetAndDestroy()
  // Nobody is left to hear the answer, so the stored group is looked up through the shared server,
  // which uses the same database.
  await expect.poll(async () => (await server.as('lin').call('plan/material/Group getList', {})).data).toMatchObject([{ name: '海边' }])
  await app.close()
})

it('a note may be as long as the page lets people type', async () => {
  // At 3 bytes a character the note takes 300,000 bytes, more than the `bodyLimit` of 262,144 that
  // holds unless a route sets its own.
  expect(await server.as('lin').call('ai/Journey textToAiAuto', { content: '海'.repeat(100_000) })).toMatchObject({ code: 1 })
})

it('a plan may be as large as it gets', async () => {
  const [day] = newDays(1)
  // One text of about 3 MB, far over `LONG`, so size is tried here with a single item and not with
  // many.
  day!.componentList = [newItem({ ...blankValue('text'), value: '海'.repeat(1_000_000) })]
  const reply = await server.as('lin').call('plan/Plan editPlan', { model: { id: -1, name: '长', plan_json: { list: [day!], map: {} } } })
  expect(reply).toMatchObject({ code: 1 })
})

// Each second entry is spread into the request, so it can replace headers or the remote address.
// The port in the second row doesn't matter, since names are compared without it.
it.each<[string, object, boolean]>([
  ['this machine', {}, true],
  ['a page of this machine', { headers: { origin: 'http://localhost:5173', host: 'localhost:5173' } }, true],
  ['a proxy', { headers: { 'x-forwarded-for': '203.0.113.7' } }, false],
  ['a proxy that names itself', { headers: { forwarded: 'for=203.0.113.7' } }, false],
  ['another name', { headers: { host: 'travel.example' } }, false],
  ['a page of another name', { headers: { origin: 'https://travel.example' } }, false],
  ['another machine', { remoteAddress: '192.168.1.9' }, false],
])('a code is told to whoever comes from %s: %s', async (_, origin, isTold) => {
  // Every row asks for the same number, so the codes of earlier rows are removed first.
  await server.db.delete(smsCodes)
  const reply = await server.app.inject({ method: 'POST', url: '/api/user/Login/sendLoginCode', payload: { mobile: '13800138000' }, ...origin })
  expect(/\d{4}/.test(reply.json().msg)).toBe(isTold)
})

// Older addresses count whole, also when written inside a newer one. Of the newer ones the first
// four groups count, once `::` is filled up to eight: `2001:db8::1` gets five zeros in the middle,
// which leaves `2001:db8:0:0`.
it.each([
  ['203.0.113.7', '203.0.113.7'],
  ['::ffff:203.0.113.7', '203.0.113.7'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2'],
  ['2001:db8::1', '2001:db8:0:0'],
  ['::1', '0:0:0:0'],
])('%s counts as %s', (address, network) => expect(networkOf(address)).toBe(network))
