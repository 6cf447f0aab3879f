import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, it } from 'vitest'
import { lockFolder } from './lockFolder.mjs'

const folder = mkdtempSync(join(tmpdir(), 'lumatra-lock-'))
const lock = join(folder, 'lock')

it('a folder is held until its holder is gone, also when another program has the number by now', () => {
  const unlock = lockFolder(folder)
  const [, start] = readFileSync(lock, 'utf8').split(' ')
  expect(start).toBeTruthy()
  unlock()

  // Whoever started this test runs on.
  writeFileSync(lock, String(process.ppid))
  expect(() => lockFolder(folder)).toThrow('in use')
  for (const gone of [`${process.ppid} ${start}0`, '999999999 5', '']) {
    writeFileSync(lock, gone)
    lockFolder(folder)()
  }
  writeFileSync(lock, '')
  // No folder can be made within a file.
  expect(() => lockFolder(join(lock, 'data'))).toThrow('can\'t write to its folder')
})
