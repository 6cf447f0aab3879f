/*
 * Starts the benchmark's servers as cluster workers and has the helpers that call and time them.
 * `withServers` forks them on one database and one temporary folder, waits until all are ready,
 * and runs the work. A worker's first message is its `Ready`, each later one the answer to a
 * `load`.
 */
import type { Worker } from 'node:cluster'
import cluster from 'node:cluster'
import { mkdtempSync, rmSync } from 'node:fs'
import { Agent, request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

cluster.setupPrimary({ exec: fileURLToPath(new URL('./server.ts', import.meta.url)), execArgv: ['--import', 'tsx'] })

interface Phone { id: number, token: string }
interface Ready extends Phone {
  port: number
  /** Somebody to talk with. */
  other: Phone
}
/** The servers' memory in bytes and the processor time they have used, in ms. */
interface Load { memory: number, processor: number }

export interface Servers extends Ready {
  load: () => Promise<Load>
}

function message<Data>(server: Worker): Promise<Data> {
  return new Promise((resolve, reject) => {
    // Messages carry no mark of what they answer, so only one wait per worker may be open at a
    // time: two loads at once would both take the first answer.
    server.once('message', resolve)
    server.once('exit', code => reject(new Error(`The server ended with ${code}`)))
  })
}

/** Runs something with servers of our own, which end with it. */
export async function withServers(databaseUrl: string, count: number, work: (servers: Servers) => Promise<void>): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'lumatra-bench-'))
  const workers = Array.from({ length: count }, () => cluster.fork({ DATABASE_URL: databaseUrl, DATA_DIR: folder }))
  async function load() {
    const loads = await Promise.all(workers.map((worker) => {
      worker.send('load')
      return message<Load>(worker)
    }))
    return loads.reduce((all, { memory, processor }) => ({ memory: all.memory + memory, processor: all.processor + processor }))
  }
  try {
    // Workers of a cluster that listen on port 0 all get the same port, so the first one's answer
    // stands for all.
    const [ready] = await Promise.all(workers.map(worker => message<Ready>(worker)))
    await work({ ...ready!, load })
  }
  finally {
    for (const worker of workers) {
      // Else the kill below would call the rejecting listeners that `message` has left behind.
      worker.removeAllListeners('exit')
      worker.process.kill()
    }
    rmSync(folder, { recursive: true, force: true })
  }
}

export const toBody = (fields: object) => Buffer.from(JSON.stringify(fields))

/** One phone with one connection; its calls fail unless the answer has code 1. */
export function client({ port, token }: Pick<Ready, 'port' | 'token'>) {
  // A cluster shares out connections, not requests, so a client stays with one worker while its
  // connection lives.
  const agent = new Agent({ keepAlive: true, maxSockets: 1 })
  return (path: string, body: Buffer) => new Promise<string>((resolve, reject) => {
    const headers = { token, 'content-type': 'application/json', 'content-length': body.length }
    const call = request({ port, path: `/api/${path}`, method: 'POST', agent, headers }, (reply) => {
      const chunks: Buffer[] = []
      reply.on('data', chunk => chunks.push(chunk)).on('end', () => {
        // Only the start of the first chunk is decoded: a large plan costs the client no parsing,
        // and a caller gets at most 200 bytes.
        const head = chunks[0]?.subarray(0, 200).toString() ?? ''
        return head.startsWith('{"code":1') ? resolve(head) : reject(new Error(head))
      })
    })
    call.on('error', reject).end(body)
  })
}

/** Within how many ms the given share of the calls was answered. */
export function within(times: number[], share: number): string {
  // The index is rounded down: of 200 times, 0.95 takes number 190 counted from 0. With no times
  // it gives "undefined ms".
  return `${times.toSorted((a, b) => a - b)[Math.floor(times.length * share)]?.toFixed(1)} ms`
}
