/*
 * Fills the room for long bodies from a real port, where requests can hang open, and sees whether
 * further saves still pass. `begin` announces 10 MB and never sends them, `save` sends a little
 * over 5 MB whole and gives back the status. The tests share one server and one count of room, so
 * `hangUp` has to run after each of them.
 */
import type { ClientRequest } from 'node:http'
import { once } from 'node:events'
import { request } from 'node:http'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { handlers } from '../calls'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
let address: string
beforeAll(async () => {
  server = await freshServer()
  address = await server.app.listen({ port: 0, host: '127.0.0.1' })
})

const MB = 1024 * 1024
const sending = new Set<ClientRequest>()
const hangUp = () => sending.forEach(one => one.destroy())
afterEach(hangUp)

/** Says how much is to come, and sends none of it. */
async function begin(who: string) {
  const token = await server.tokenOf(who)
  // Listens before anything is sent, or the event could pass unheard.
  const heard = once(server.app.server, 'request')
  const one = request(`${address}/api/plan/Plan/editPlan`, { method: 'POST', agent: false, headers: { token, 'content-type': 'application/json', 'content-length': 10 * MB } })
  // Destroying a request that has no answer raises an error, which would end the run if nobody
  // listened.
  sending.add(one.on('error', () => {}))
  // Node keeps the headers back until a body is written, and here none ever is.
  one.flushHeaders()
  const [, answer] = await heard
  return answer
}

async function save(who: string) {
  const payload = { model: { id: -1, name: '长', note: '' }, more: 'x'.repeat(5 * MB) }
  return (await server.app.inject({ method: 'POST', url: '/api/plan/Plan/editPlan', headers: { token: await server.tokenOf(who) }, payload })).statusCode
}

it('one user has room for his largest plan alone, until he hangs up', async () => {
  await begin('lin')
  // 10 MB held and 5 more pass his 12. Polled, since `begin` returns before his token is looked up
  // and the room taken.
  await expect.poll(() => save('lin')).toBe(503)
  expect(await save('wu')).toBe(200)
  hangUp()
  await expect.poll(() => save('lin')).toBe(200)
})

it('all together have room for so many', async () => {
  // 15 times 10 MB fill the common 150 exactly, while wu himself holds nothing.
  for (let i = 0; i < 15; i++)
    await begin(`user ${i}`)
  await expect.poll(() => save('wu')).toBe(503)
})

it('whoever hangs up while his token is looked up leaves no room taken', async () => {
  await server.tokenOf('lin')
  await server.db.transaction(async (tx) => {
    await tx.execute('lock table tokens')
    const answer = await begin('lin')
    hangUp()
    // The lock must outlast the hanging up, so that the lookup ends only when the answer is
    // already destroyed.
    await once(answer, 'close')
  })
  await expect.poll(() => save('lin')).toBe(200)
})

it('whoever waits for much else has his long plans saved meanwhile, and holds up nobody', async () => {
  let end = () => {}
  const slow = vi.spyOn(handlers, 'web/Info getVersion').mockReturnValue(new Promise(resolve => end = () => resolve({ code: 0, msg: '' })))
  const headers = { token: await server.tokenOf('lin') }
  const answers = Array.from({ length: 8 }, () => server.app.inject({ method: 'POST', url: '/api/web/Info/getVersion', headers, payload: {} }))
  await expect.poll(() => slow.mock.calls.length).toBe(8)
  // A save that is stuck gives 'waits' after 4 seconds instead of hanging the test.
  expect(await Promise.race([save('lin'), new Promise(resolve => setTimeout(resolve, 4000, 'waits'))])).toBe(200)
  end()
  await Promise.all(answers)
  slow.mockRestore()
})
