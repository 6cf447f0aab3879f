/*
 * Tries each way to sign in, the binding of a number and the life of a session, on a fresh server
 * for each test. Time and counters are moved by writing to the tables, so that no test has to
 * wait. Where a limit depends on who asks, the requests are injected with an address of their own.
 */
import type { AddressInfo } from 'node:net'
import { generateKeyPairSync, sign } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { eq, sql } from 'drizzle-orm'
import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { hashPassword } from '../../data/access/passwords'
import { openSession } from '../../data/access/tokens'
import { attempts, smsCodes, tokens, users } from '../../data/schema/user'
import { buildServer } from '../../http/server'
import { readIdentityToken } from '../../services/identity'
import { settings } from '../../settings'
import { freshServer } from '../../testing'

const mobile = '13800000009'
let server: Awaited<ReturnType<typeof freshServer>>
beforeEach(async () => void (server = await freshServer()))

/**
 * Sends plain requests with one token, so that it can be tried again after its session has ended.
 * The token travels in the header for reading and in the body for leaving; the server takes both.
 */
function withToken(token: string) {
  return {
    me: async () => (await server.app.inject({ method: 'POST', url: '/api/user/Info/getUserIndexInfoSelf', headers: { token } })).json(),
    logout: () => server.app.inject({ method: 'POST', url: '/api/user/Login/logout', payload: { token } }),
  }
}

/**
 * Here the code comes back in the message, as no text is sent. A refusal has no four digits in it
 * and gives an empty string.
 */
async function askCode() {
  const { msg } = await server.call('user/Login sendLoginCode', { mobile })
  return /\d{4}/.exec(msg ?? '')?.[0] ?? ''
}

it('a new number joins with its code, once, and leaves again', async () => {
  expect(await server.call('user/Login checkMobile', { mobile })).toMatchObject({ code: 1, data: false })
  const code = await askCode()
  // The first code is still fresh, so a second one is refused.
  expect(await server.call('user/Login sendLoginCode', { mobile })).toMatchObject({ code: 0 })

  // A double tap sends it twice.
  const [first, again] = await Promise.all([1, 2].map(() => server.call('user/Login smsLogin', { mobile, code })))
  // The second tap must not fail on a code that the first has just used. Moving that use back by 6
  // seconds then shows that this grace is short.
  expect(again).toMatchObject({ code: 1 })
  await server.db.update(smsCodes).set({ usedAt: sql`now() - interval '6 seconds'` })
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })
  expect(await server.call('user/Login checkMobile', { mobile })).toMatchObject({ data: true })

  const session = withToken(first!.data!.token)
  const me = await session.me()
  // He has bound his number already.
  expect(me.data).toMatchObject({ nickname: `Lumatra用户-${me.data.id}`, mobile, level_info: { exp: 30 } })
  await session.logout()
  expect(await session.me()).toMatchObject({ code: 401 })
})

it('a code lasts five tries and five minutes', async () => {
  const code = await askCode()
  // Makes sure that the wrong code isn't the right one by chance.
  const wrong = code === '0000' ? '1111' : '0000'
  for (let i = 0; i < 5; i++)
    expect(await server.call('user/Login smsLogin', { mobile, code: wrong })).toMatchObject({ code: 0 })
  // The sixth try fails even with the right code, as five wrong ones have spent it.
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })

  // The tries are set back to none, so that only the age of the code can be the reason for the
  // refusal.
  await server.db.update(smsCodes).set({ tries: 0, sentAt: sql`now() - interval '6 minutes'` })
  expect(await server.call('user/Login smsLogin', { mobile, code })).toMatchObject({ code: 0 })
})

it('what was asked and tried while the server\'s clock was ahead holds up nobody once it is right', async () => {
  const old = await askCode()
  const ahead = sql`now() + interval '8 hours'`
  await server.db.update(smsCodes).set({ sentAt: ahead })
  // Every counter is now far above its limit, with a start that lies ahead. If such a span counted
  // as running, the next calls would be told that they come too often.
  await server.db.update(attempts).set({ since: ahead, count: 1000 })
  expect(await server.call('user/Login smsLogin', { mobile, code: old })).toMatchObject({ code: 0, msg: '验证码错误或已过期' })
  // A new code must be given although the stored one seems to have been sent later than now.
  expect(await server.call('user/Login smsLogin', { mobile, code: await askCode() })).toMatchObject({ code: 1 })
})

/** Asks from an address of the asker's own. */
async function from(remoteAddress: string, action: string, payload: object) {
  const reply = await server.app.inject({ method: 'POST', url: `/api/user/Login/${action}`, payload, remoteAddress })
  return reply.json()
}

it('a password opens its own account; a stranger who guesses is stopped soon, and its owner isn\'t', async () => {
  await server.db.insert(users).values([{ mobile, nickname: 'lin', passwordHash: await hashPassword('975310') }, { mobile: '13800000008', nickname: 'mei' }])
  const login = (address: string, account: string, password: string) => from(address, 'accountLogin', { account, password })
  // This account has no password, so none opens it, and the refusal has the same words as for a
  // wrong one.
  expect(await login('10.0.0.1', '13800000008', '')).toMatchObject({ code: 0, msg: '账号或密码错误' })
  for (let i = 0; i < 10; i++) {
    expect(await login('10.0.0.1', mobile, '975310')).toMatchObject({ code: 1 })
    expect(await login('10.0.0.2', mobile, '1')).toMatchObject({ msg: '账号或密码错误' })
  }
  // The stranger's eleventh try within ten minutes is stopped, even with the right password.
  expect(await login('10.0.0.2', mobile, '975310')).toMatchObject({ code: 0, msg: '尝试次数过多，请稍后再试' })
  // This is the eleventh try for the owner, too, at a limit of ten: tries that succeed must not
  // use it up.
  expect(await login('10.0.0.1', mobile, '975310')).toMatchObject({ code: 1 })
})

it('whoever guesses the codes of one number is stopped soon, and nobody beside him', async () => {
  const mistype = (number: string) => from('10.0.0.2', 'smsLogin', { mobile: number, code: '1234' })
  // One wrong code for each of forty numbers stays below both limits, 10 for a number and 300 for
  // the address.
  for (let i = 0; i < 40; i++)
    expect(await mistype(String(13900000000 + i))).toMatchObject({ msg: '验证码错误或已过期' })
  for (let i = 0; i < 10; i++)
    expect(await mistype('13900000099')).toMatchObject({ msg: '验证码错误或已过期' })
  // The eleventh wrong code for the same number is stopped, while the next line gets in from the
  // same address with another number.
  expect(await mistype('13900000099')).toMatchObject({ msg: '尝试次数过多，请稍后再试' })
  expect(await from('10.0.0.2', 'smsLogin', { mobile, code: await askCode() })).toMatchObject({ code: 1 })
})

it('whoever has codes sent to somebody else\'s number leaves him some, and the one that he has', async () => {
  // Plays the SMS service and answers everything with an empty success. Port 0 lets the system
  // choose a free one.
  const provider = createServer((_, answer) => answer.end()).listen(0, 'localhost')
  onTestFinished(() => void provider.close())
  await once(provider, 'listening')
  const { port } = provider.address() as AddressInfo
  // Local settings skip the daily limits and send nothing, so a second server runs on the same
  // data with local off.
  const open = buildServer({ ...server, settings: { ...settings, local: false, smsUrl: `http://localhost:${port}/` } })
  const ask = async (remoteAddress: string) => {
    // Without this the wait between two codes would refuse the request and give its tries back,
    // and the daily limits would never be reached.
    await server.db.update(smsCodes).set({ sentAt: sql`now() - interval '1 minute'` })
    return (await open.inject({ method: 'POST', url: '/api/user/Login/sendLoginCode', payload: { mobile }, remoteAddress })).json().code
  }
  // Six of the twelve are sent. The others stop at the limit for number and address, before they
  // count for the number as a whole, so 6 of its 10 are used and 4 are left for the owner.
  for (let i = 0; i < 12; i++)
    await ask('10.0.0.2')
  expect(await ask('10.0.0.1')).toBe(1)
  expect(await ask('10.0.0.2')).toBe(0)
  // The one row shows that the refused requests didn't drop the last code.
  expect(await server.db.$count(smsCodes)).toBe(1)
})

it('codes aren\'t guessed by trying one on many numbers', async () => {
  // Stands for 300 tries already made today. The key must be spelled as in codeLimits, or this row
  // limits nothing.
  await server.db.insert(attempts).values({ key: 'codes from 10.0.0.2', count: 300 })
  const code = await askCode()
  expect(await from('10.0.0.2', 'smsLogin', { mobile, code })).toMatchObject({ msg: '尝试次数过多，请稍后再试' })
  expect(await from('10.0.0.1', 'smsLogin', { mobile, code })).toMatchObject({ code: 1 })
})

it('a session lasts while it is used', async () => {
  const session = withToken(await server.tokenOf('lin'))
  // Moves the last use of all tokens back by some days.
  const rest = (days: number) => server.db.update(tokens).set({ usedAt: sql`now() - make_interval(days => ${days})` })
  await rest(80)
  expect(await session.me()).toMatchObject({ code: 1 })
  // Using the session after 80 days has set its last use to now; without that, the next visit
  // would count from the old date.
  expect((await server.db.select().from(tokens))[0]!.usedAt.getTime()).toBeGreaterThan(Date.now() - 60_000)
  await rest(91)
  expect(await session.me()).toMatchObject({ code: 401 })
})

it('accounts of other providers need their proof', async () => {
  const person = `local-${'a'.repeat(32)}`
  expect(await server.call('user/Login wxAppOauth', { code: person })).toMatchObject({ code: 1 })
  expect(await server.call('user/Login wxAppOauth', { code: 'anything' })).toMatchObject({ code: 0 })
  expect(await server.call('user/Login appLogin', { openId: '000123.abc' })).toMatchObject({ code: 0 })

  // A key pair of the test's own, so that it can sign tokens itself. The public half goes into the
  // list of keys under the id that each token names.
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  const keys = [{ ...publicKey.export({ format: 'jwk' }), kid: 'k' }]
  const part = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
  const token = (claims: object, alg = 'RS256') => {
    const text = `${part({ alg, kid: 'k' })}.${part({ iss: 'https://appleid.apple.com', aud: 'app', exp: 2000, sub: 'someone', ...claims })}`
    return `${text}.${sign('RSA-SHA256', Buffer.from(text), privateKey).toString('base64url')}`
  }
  const good = token({})
  // The clock reads 1,000,000 milliseconds, which is 1000 seconds: a token that ends at 2000 is
  // good, one that ends at 900 is over.
  const read = (token: string) => readIdentityToken(token, keys, 'app', 1_000_000)
  expect(read(good)).toBe('someone')
  // Another audience, a past end, no algorithm, a broken signature and a text that is no token:
  // each gives undefined, and the expected array is five of those.
  expect([token({ aud: 'other' }), token({ exp: 900 }), token({}, 'none'), `${good.slice(0, -8)}AAAAAAAA`, 'x'].map(read)).toEqual(Array.from({ length: 5 }))
})

it('a number is bound by its code, belongs to one account, and ends the sessions elsewhere', async () => {
  const lin = server.as('lin')
  const code = /\d{4}/.exec((await lin.call('user/Login changeMobileCode', { mobile })).msg ?? '')![0]
  const { data: me } = await lin.call('user/Info getUserIndexInfoSelf', {})
  // A second session of the same user, as on another phone.
  const elsewhere = withToken(await openSession(server.db, me!.id))
  expect(await lin.call('user/Login bindMobile', { mobile, code })).toMatchObject({ code: 1 })
  // Binding ends the other session and leaves the one that asked for it.
  expect([await elsewhere.me(), await lin.call('user/Info getUserIndexInfoSelf', {})]).toMatchObject([{ code: 401 }, { code: 1 }])
  expect(await server.as('mei').call('user/Login changeMobileCode', { mobile })).toMatchObject({ code: 0 })
})

it('a closed account is gone everywhere', async () => {
  const lin = server.as('lin')
  const { data } = await lin.call('user/Info getUserIndexInfoSelf', {})
  // The closed account gets the number, so that the last step can try to sign in with it.
  await server.db.update(users).set({ closedAt: new Date(), mobile }).where(eq(users.id, data!.id))
  expect(await lin.call('user/Info getUserIndexInfoSelf', {})).toMatchObject({ code: 401 })
  // For others the call succeeds with 0 in place of a record.
  expect(await server.call('user/Info getUserIndexInfo', { get_id: data!.id })).toMatchObject({ code: 1, data: 0 })
  // The number still belongs to the closed account, so even a right code neither opens it nor
  // starts a new one.
  expect(await server.call('user/Login smsLogin', { mobile, code: await askCode() })).toMatchObject({ code: 0, msg: '该账号已注销' })
})
