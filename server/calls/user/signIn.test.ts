import { generateKeyPairSync, sign } from 'node:crypto'
import { eq, sql } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import { hashPassword } from '../../data/access/passwords'
import { smsCodes, users } from '../../data/schema/user'
import { readIdentityToken } from '../../services/identity'
import { freshServer } from '../../testing'

const mobile = '13800000009'
let server: Awaited<ReturnType<typeof freshServer>>
beforeEach(async () => void (server = await freshServer()))

function withToken(token: string) {
  return {
    me: async () => (await server.app.inject({ method: 'POST', url: '/api/user/Info/getUserIndexInfoSelf', headers: { token } })).json(),
    logout: () => server.app.inject({ method: 'POST', url: '/api/user/Login/logout', payload: { token } }),
  }
}

async function askCode() {
  const { msg } = await server.call('user/Login sendLoginCode', { mobile })
  return /\d{4}/.exec(msg ?? '')?.[0] ?? ''
}

it('a new number joins with its code, once, and leaves again', async () => {
  expect(await server.call('user/Login checkMobile', { mobile })).toMatchObject({ code: 1, data: false })
  const code = await askCode()
  expect(await server.call('user/Login sendLoginCode', { mobile })).toMatchObject({ code: 0 })

  const { data } = await server.call('user/Login smsLogin', { mobile, code })
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })
  expect(await server.call('user/Login checkMobile', { mobile })).toMatchObject({ data: true })

  const session = withToken(data!.token)
  const me = await session.me()
  expect(me.data).toMatchObject({ nickname: `Lumatra用户-${me.data.id}`, mobile, level_info: { exp: 0 } })
  await session.logout()
  expect(await session.me()).toMatchObject({ code: 401 })
})

it('a code lasts five tries and five minutes', async () => {
  const code = await askCode()
  const wrong = code === '0000' ? '1111' : '0000'
  for (let i = 0; i < 5; i++)
    expect(await server.call('user/Login smsLogin', { mobile, code: wrong })).toMatchObject({ code: 0 })
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })

  await server.db.update(smsCodes).set({ tries: 0, sentAt: sql`now() - interval '6 minutes'` })
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })
})

it('a password opens its own account, and guessing it ends soon', async () => {
  await server.db.insert(users).values([{ mobile, nickname: 'lin', passwordHash: await hashPassword('246810') }, { mobile: '13800000008', nickname: 'mei' }])
  const login = (account: string, password: string) => server.call('user/Login accountLogin', { account, password })
  expect(await login(mobile, '246810')).toMatchObject({ code: 1 })
  expect(await login('13800000008', '')).toMatchObject({ code: 0, msg: '账号或密码错误' })
  for (let i = 0; i < 9; i++)
    expect(await login(mobile, '1')).toMatchObject({ msg: '账号或密码错误' })
  expect(await login(mobile, '246810')).toMatchObject({ code: 0, msg: '尝试次数过多，请稍后再试' })
})

it('accounts of other providers need their proof', async () => {
  const person = `local-${'a'.repeat(32)}`
  expect(await server.call('user/Login wxAppOauth', { code: person })).toMatchObject({ code: 1 })
  expect(await server.call('user/Login wxAppOauth', { code: 'anything' })).toMatchObject({ code: 0 })
  expect(await server.call('user/Login appLogin', { openId: '000123.abc' })).toMatchObject({ code: 0 })

  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  const keys = [{ ...publicKey.export({ format: 'jwk' }), kid: 'k' }]
  const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
  const token = (claims: object, alg = 'RS256') => {
    const text = `${part({ alg, kid: 'k' })}.${part({ iss: 'https://appleid.apple.com', aud: 'app', exp: 2000, sub: 'someone', ...claims })}`
    return `${text}.${sign('RSA-SHA256', Buffer.from(text), privateKey).toString('base64url')}`
  }
  const good = token({})
  const read = (token: string) => readIdentityToken(token, keys, 'app', 1_000_000)
  expect(read(good)).toBe('someone')
  expect([token({ aud: 'other' }), token({ exp: 900 }), token({}, 'none'), `${good.slice(0, -8)}AAAAAAAA`, 'x'].map(read)).toEqual(Array.from({ length: 5 }))
})

it('a number is bound by its code and belongs to one account', async () => {
  const lin = server.as('lin')
  const code = /\d{4}/.exec((await lin.call('user/Login changeMobileCode', { mobile })).msg ?? '')![0]
  expect(await lin.call('user/Login bindMobile', { mobile, code })).toMatchObject({ code: 1 })
  expect(await server.as('mei').call('user/Login changeMobileCode', { mobile })).toMatchObject({ code: 0 })
})

it('a closed account is gone everywhere', async () => {
  const lin = server.as('lin')
  const { data } = await lin.call('user/Info getUserIndexInfoSelf', {})
  await server.db.update(users).set({ closedAt: new Date(), mobile }).where(eq(users.id, data!.id))
  expect(await lin.call('user/Info getUserIndexInfoSelf', {})).toMatchObject({ code: 401 })
  expect(await server.call('user/Info getUserIndexInfo', { get_id: data!.id })).toMatchObject({ code: 1, data: 0 })
  expect(await server.call('user/Login smsLogin', { mobile, code: await askCode() })).toMatchObject({ code: 0, msg: '该账号已注销' })
})
