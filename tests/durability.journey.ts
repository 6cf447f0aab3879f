/*
 * Kills a real server in the midst of requests, starts it again on the same folder and compares
 * what it kept with what its clients were told. The folder, the port and the running process are
 * shared by both tests. The second test starts no server at first but uses the one that the first
 * left running, so their order matters.
 */
import type { ChildProcess } from 'node:child_process'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { afterAll, expect, it } from 'vitest'

const folder = mkdtempSync(join(tmpdir(), 'lumatra-'))
/**
 * Lies between 40000 and 59999 and differs with the process: id 123456 gives 43456.
 */
const port = 40_000 + process.pid % 20_000
let server: ChildProcess

async function start() {
  const env = { ...process.env, HOST: 'localhost', PORT: String(port), DATA_DIR: folder, DATABASE_URL: '' }
  server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  // The first output counts as the sign that the server is ready, which is why its stdout is
  // piped.
  await once(server.stdout!, 'data')
}

async function kill() {
  // Listens before the signal goes out, so the exit can't be missed. SIGKILL leaves the server no
  // chance to finish its writes.
  const gone = once(server, 'exit')
  server.kill('SIGKILL')
  await gone
}

async function post(path: string, fields: object, token = '') {
  const reply = await fetch(`http://localhost:${port}/api/${path}`, { method: 'POST', headers: { 'content-type': 'application/json', token }, body: JSON.stringify(fields) })
  return reply.json() as Promise<{ code: number, data: any }>
}

afterAll(async () => {
  await kill()
  rmSync(folder, { recursive: true, force: true })
})

it('a server killed in the middle of writes has kept everything that it confirmed', async () => {
  await start()
  const { data: { token } } = await post('user/Login/accountLogin', { account: '13800000001', password: '246810' })

  const confirmed: number[] = []
  // The loops have no end of their own: each stops when a request fails because the server is
  // gone. An id is noted only after its answer has arrived.
  const writers = Array.from({ length: 4 }, async () => {
    for (;;) {
      const { code, data } = await post('plan/Plan/editPlan', { model: { id: -1, name: '湖边三天', plan_json: { list: [], map: {} } } }, token)
      if (code === 1)
        confirmed.push(data)
    }
  })
  setTimeout(kill, 1000)
  await Promise.allSettled(writers)
  // Without a fair number of confirmed plans the check after the restart would prove little.
  expect(confirmed.length).toBeGreaterThan(10)

  await start()
  for (const plan_id of confirmed)
    expect(await post('plan/Plan/getData', { plan_id }, token)).toMatchObject({ code: 1, data: { id: plan_id, name: '湖边三天' } })
}, 120_000)

it('a server killed while orders are paid has taken the money of those that are paid, and of no others', async () => {
  const { data: { token } } = await post('user/Login/accountLogin', { account: '13800000002', password: '246810' })
  const money = async () => (await post('user/Info/getUserIndexInfoSelf', {}, token)).data.money as number
  const before = await money()

  // A walk through 杭州 for ¥1, delivered at once.
  const goodsList = [{ goods_id: 3301002, sku_price_id: 1330100, goods_num: 1 }]
  let confirmed = 0
  // Several buyers may pass the threshold; `??=` lets only the first start the kill, and the
  // restart waits for it.
  let ending: Promise<void> | undefined
  const buyers = Array.from({ length: 4 }, async () => {
    for (;;) {
      const { data: order } = await post('order/submit', { goodsList, total_fee: '1.00' }, token)
      confirmed += Number((await post('pay/start', { order_id: order.id, pay_type: 'wallet' }, token)).data?.paid === true)
      if (confirmed > 3)
        ending ??= kill()
    }
  })
  await Promise.allSettled(buyers)
  await ending

  await start()
  let paid = 0
  // Turns pages until one comes back empty; `rows` starts at 1 just to enter the loop.
  for (let page = 1, rows = 1; rows; page++) {
    const { data } = await post('order/list', { type: 'all', page }, token) as { data: { pay_type: string }[] }
    rows = data.length
    paid += data.filter(order => order.pay_type === 'wallet').length
  }
  // A payment may have been stored while its answer was lost in the kill, so more may be paid than
  // confirmed.
  expect(paid).toBeGreaterThanOrEqual(confirmed)
  // Each order costs 1.00, so the count of paid orders is also the sum: five paid orders must
  // leave exactly 5.00 less.
  expect(await money()).toBeCloseTo(before - paid, 2)
}, 120_000)
