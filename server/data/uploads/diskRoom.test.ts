/*
 * Starts a server, then lets its disk seem nearly full, and checks that adding a record fails
 * while reading goes on.
 */
import type { StatsFs } from 'node:fs'
import fs from 'node:fs/promises'
import process from 'node:process'
import { expect, it, vi } from 'vitest'
import { freshServer } from '../../testing'

// The room for records is checked for the embedded database alone.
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
  // 10 MB are left, below the 50 MB that roomForRecords keeps back. It calls statfs on this same
  // fs object, so the spy reaches it.
  const disk = vi.spyOn(fs, 'statfs').mockResolvedValue({ bavail: 1e7, bsize: 1 } as StatsFs)
  expect(await ask('plan/material/Group/addData', group)).toEqual([507, 0])
  expect(await ask('plan/material/Group/getList', {})).toEqual([200, 1])
  log.mockRestore()
  disk.mockRestore()
})
