/*
 * Runs the real program as a child with two workers, kills one and expects a replacement, working
 * pictures and an orderly end. It needs a database from the environment and is skipped without
 * one.
 */
import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, it } from 'vitest'
import { ownDatabase } from './testing/ownDatabase'

const databaseUrl = process.env.DATABASE_URL
/**
 * Between 20,000 and 39,999, so runs side by side seldom meet: process 45,678 takes port 25,678.
 */
const port = 20_000 + process.pid % 20_000

it.runIf(databaseUrl)('goes on when one of its processes breaks, and ends whole', async () => {
  const env = { ...process.env, DATABASE_URL: await ownDatabase(databaseUrl!, 'lumatra_processes'), HOST: 'localhost', DATA_DIR: mkdtempSync(join(tmpdir(), 'lumatra-processes-')), PORT: String(port), PROCESSES: '2' }
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  // Lists direct children only, by their command line; the number in front is the process id.
  const children = (file: string) => execFileSync('ps', ['-ww', '-o', 'pid=,args=', '--ppid', String(server.pid)], { encoding: 'utf8' })
    .split('\n')
    .filter(line => line.includes(file))
    .map(line => Number.parseInt(line))
  const workers = () => children('server/main.ts')
  const reach = (path: string, init?: RequestInit) => fetch(`http://localhost:${port}/api/${path}`, init)
  const answers = async () => (await reach('web/Info/getVersion', { method: 'POST' })).status === 200

  try {
    await once(server.stdout, 'data')
    const [first] = workers()
    process.kill(first!, 'SIGKILL')
    // The count alone could still include the killed worker, so its id must be gone too.
    await expect.poll(() => workers().length === 2 && !workers().includes(first!)).toBe(true)
    await expect.poll(answers).toBe(true)
    // Each process may be asked, and two beside them draw for all.
    const drawn = await Promise.all([1, 2, 3].map(id => reach(`poster/getPlanLongImg?planId=${id}`)))
    expect(drawn.map(({ status }) => status)).toEqual([200, 200, 200])
    // The drawing processes belong to the main process, so they are its children and not the
    // workers'.
    expect(children('artist.ts')).toHaveLength(2)
  }
  finally {
    server.kill()
  }
  // Code 0 without a signal means that the program handled SIGTERM itself instead of being cut off
  // by it.
  expect(await once(server, 'exit')).toEqual([0, null])
})
