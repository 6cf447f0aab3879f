/*
 * Checks `keptFiles` on real temporary folders: that it drops the oldest files when over its
 * limit, and that it doesn't take an empty file for a kept one.
 */
import { Buffer } from 'node:buffer'
import { mkdtemp, readdir, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { fairLine } from '../fairLine'
import { keptFiles } from './keptFiles'

it('the oldest files make room for new ones', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'lumatra-'))
  const keep = keptFiles(folder, fairLine({ places: 1 }), 100)
  for (const [age, name] of ['oldest', 'old', 'young'].entries()) {
    await keep(name, { who: 1 }, async () => Buffer.alloc(30))
    // The index serves as the file's time, 0, 1 and 2 seconds, so the order doesn't hang on how
    // fast the files were written.
    await utimes(join(folder, name), age, age)
  }
  // Four files of 30 bytes make 120, over the limit of 100; the newest three fit with 90.
  await keep('new', { who: 1 }, async () => Buffer.alloc(30))
  expect((await readdir(folder)).sort()).toEqual(['new', 'old', 'young'])
})

it('what a power cut has emptied is made anew', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'lumatra-'))
  await writeFile(join(folder, 'lake'), '')
  expect(await keptFiles(folder, fairLine({ places: 1 }))('lake', { who: 1 }, async () => Buffer.from('blue'))).toEqual(Buffer.from('blue'))
})
