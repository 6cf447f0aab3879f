/*
 * Posts to a server whose free disk space is made up: adding a group works with plenty of it and
 * is refused with 507 when it is short, while the list of groups can still be read.
 */
import process from 'node:process'
import { expect, it, vi } from 'vitest'
import { freshServer } from '../testing'

/**
 * `vi.mock` is lifted above the imports, so what it reads must be hoisted too.
 */
const disk = vi.hoisted(() => ({ free: 1e9 }))
// With blocks of one byte, `free` is the room in bytes. It is read at each call, so the test can
// change it while the server runs.
vi.mock('node:fs/promises', async original => ({ ...await original<object>(), statfs: async () => ({ bavail: disk.free, bsize: 1 }) }))

it.skipIf(process.env.DATABASE_URL)('a full disk takes nothing new, says so, and is read as before', async () => {
  const { app, tokenOf } = await freshServer()
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const headers = { token: await tokenOf('lin') }
  async function ask(path: string, payload: object) {
    const reply = await app.inject({ method: 'POST', url: `/api/${path}`, headers, payload })
    return [reply.statusCode, reply.json().code]
  }
  const group = { name: '小吃' }
  expect(await ask('plan/material/Group/addData', group)).toEqual([200, 1])
  disk.free = 1e7
  expect(await ask('plan/material/Group/addData', group)).toEqual([507, 0])
  expect(await ask('plan/material/Group/getList', {})).toEqual([200, 1])
  log.mockRestore()
})
