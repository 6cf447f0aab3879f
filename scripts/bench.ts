import type { Worker } from 'node:cluster'
import cluster from 'node:cluster'
import { mkdtempSync, rmSync } from 'node:fs'
import { Agent, request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Pool } from 'pg'
import { settings } from '../server/settings'
import { heavyPlan } from './bench/plan'

// Reads and saves of a heavy plan by 16 clients at once, on the embedded database and,
// with DATABASE_URL set, on that server (in a database of its own, which is dropped afterwards).

cluster.setupPrimary({ exec: fileURLToPath(new URL('./bench/server.ts', import.meta.url)), execArgv: ['--import', 'tsx'] })

const CLIENTS = 16
const SECONDS = 5
const DATABASE = 'lumatra_bench'

interface Ready { port: number, token: string }
/** The server's memory in bytes and the processor time it has used, in ms. */
interface Load { memory: number, processor: number }

function message<Data>(server: Worker): Promise<Data> {
  return new Promise((resolve, reject) => {
    server.once('message', resolve)
    server.once('exit', code => reject(new Error(`The server ended with ${code}`)))
  })
}

async function loadOf(servers: Worker[]): Promise<Load> {
  const loads = await Promise.all(servers.map((server) => {
    server.send('load')
    return message<Load>(server)
  }))
  return loads.reduce((all, { memory, processor }) => ({ memory: all.memory + memory, processor: all.processor + processor }))
}

const toBody = (fields: object) => Buffer.from(JSON.stringify(fields))

function client({ port, token }: Ready) {
  const agent = new Agent({ keepAlive: true, maxSockets: 1 })
  return (path: string, body: Buffer) => new Promise<string>((resolve, reject) => {
    const headers = { token, 'content-type': 'application/json', 'content-length': body.length }
    const call = request({ port, path: `/api/${path}`, method: 'POST', agent, headers }, (reply) => {
      const chunks: Buffer[] = []
      reply.on('data', chunk => chunks.push(chunk)).on('end', () => {
        const head = chunks[0]?.subarray(0, 200).toString() ?? ''
        return head.startsWith('{"code":1') ? resolve(head) : reject(new Error(head))
      })
    })
    call.on('error', reject).end(body)
  })
}

/** Lets every client repeat its call for some seconds and tells rate and latencies. */
async function measure(servers: Worker[], calls: (() => Promise<unknown>)[], seconds = SECONDS) {
  const times: number[] = []
  const { processor } = await loadOf(servers)
  const start = performance.now()
  const end = start + seconds * 1000
  await Promise.all(calls.map(async (call) => {
    while (performance.now() < end) {
      const before = performance.now()
      await call()
      times.push(performance.now() - before)
    }
  }))
  const passed = performance.now() - start
  const used = (await loadOf(servers)).processor - processor
  times.sort((a, b) => a - b)
  const at = (share: number) => `${times[Math.floor(times.length * share)]?.toFixed(1)} ms`
  return { 'a second': Math.round(times.length / passed * 1000), 'half within': at(0.5), '95 % within': at(0.95), '99 % within': at(0.99), 'processor each': `${(used / times.length).toFixed(2)} ms` }
}

async function bench(databaseUrl = '') {
  const folder = mkdtempSync(join(tmpdir(), 'lumatra-bench-'))
  const count = databaseUrl ? settings.processes : 1
  const servers = Array.from({ length: count }, () => cluster.fork({ DATABASE_URL: databaseUrl, DATA_DIR: folder }))
  try {
    const [ready] = await Promise.all(servers.map(server => message<Ready>(server)))
    const clients = await Promise.all(Array.from({ length: CLIENTS }, async (_, n) => {
      const post = client(ready!)
      const plan = heavyPlan(n)
      const created = JSON.parse(await post('plan/Plan/editPlan', toBody({ model: plan })))
      const read = toBody({ plan_id: created.data })
      const save = toBody({ model: { ...plan, id: created.data } })
      return { read: () => post('plan/Plan/getData', read), save: () => post('plan/Plan/editPlan', save) }
    }))
    const reads = clients.map(({ read }) => read)
    const saves = clients.map(({ save }) => save)
    await measure(servers, [...reads, ...saves], 1)
    const rows = { reads: await measure(servers, reads), saves: await measure(servers, saves) }
    const { memory } = await loadOf(servers)
    console.log(`\n${databaseUrl ? `PostgreSQL server, ${count} processes` : 'Embedded database'}, ${CLIENTS} clients, a plan has ${Math.round(Buffer.byteLength(JSON.stringify(heavyPlan(0))) / 1000)} KB, ${Math.round(memory / 2 ** 20)} MB`)
    console.table(rows)
  }
  finally {
    for (const server of servers) {
      server.removeAllListeners('exit')
      server.process.kill()
    }
    rmSync(folder, { recursive: true, force: true })
  }
}

async function benchServer(url: string) {
  const admin = new Pool({ connectionString: url, max: 1 })
  await admin.query(`drop database if exists ${DATABASE} with (force)`)
  await admin.query(`create database ${DATABASE}`)
  try {
    const own = new URL(url)
    own.pathname = DATABASE
    await bench(own.href)
  }
  finally {
    await admin.query(`drop database ${DATABASE} with (force)`)
    await admin.end()
  }
}

await bench()
if (process.env.DATABASE_URL)
  await benchServer(process.env.DATABASE_URL)
