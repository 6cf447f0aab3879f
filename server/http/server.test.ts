// @vitest-environment happy-dom
import { beforeAll, expect, it, vi } from 'vitest'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => void (server = await freshServer()))

const post = (url: string, payload?: string, headers = {}) => server.app.inject({ method: 'POST', url, payload, headers: { 'content-type': 'application/json', ...headers } })

it.each([
  ['/api/web/Info/getVersion', 1],
  ['/api/web.info/getversion', 1],
  ['/shop/common.init', 1],
  ['/api/web/Info/nothing', 0],
  ['/api/../settings', 0],
])('%s answers %d', async (url, code) => {
  expect((await post(url, '{}')).json()).toMatchObject({ code })
})

it('what a column can\'t hold is the sender\'s fault, and a failure tells the log nothing that was sent', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const login = (account: string) => post('/api/user/Login/accountLogin', JSON.stringify({ account, password: '246810' }))
  expect((await login('138\0')).statusCode).toBe(400)
  await server.db.execute('alter table attempts rename to elsewhere')
  expect((await login('13800138000')).statusCode).toBe(500)
  await server.db.execute('alter table elsewhere rename to attempts')
  expect(log.mock.calls.join()).toContain('"attempts" does not exist')
  expect(log.mock.calls.join()).not.toContain('13800138000')
  log.mockRestore()
})

it.each([
  ['broken JSON', '{"id":', 400, '请求格式错误'],
  ['a wrong field', '{"id":"one"}', 200, '参数错误：id'],
  ['a body over 10 MB', JSON.stringify({ id: 1, more: 'x'.repeat(10 * 1024 * 1024) }), 413, '内容过大'],
])('%s is answered clearly', async (_, payload, status, msg) => {
  const reply = await post('/shop/common.richText', payload)
  expect(reply.statusCode).toBe(status)
  expect(reply.json()).toEqual({ code: 0, msg })
})
