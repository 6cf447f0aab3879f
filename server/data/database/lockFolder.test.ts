/*
 * Leaves traces of other holders in temporary folders and checks whether lockFolder refuses to
 * enter or clears them away. A trace is a file in `holder` whose name joins number, start and
 * space by `_`, or, for an earlier version, words in `lock`. Real names come from locking a folder
 * and are then altered in one part. Where waiting would take long, fake timers run the polling of
 * isTouched ahead.
 */
import { execFile } from 'node:child_process'
import fs, { mkdirSync, mkdtempSync, readdirSync, utimesSync, writeFileSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import os, { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import process from 'node:process'
import { promisify } from 'node:util'
import { afterEach, expect, it, vi } from 'vitest'
import { lockFolder } from './lockFolder.mjs'

const newFolder = () => mkdtempSync(join(tmpdir(), 'lumatra-lock-'))

/** A folder that somebody holds, or has held until he crashed. */
function heldBy(name: string) {
  const folder = newFolder()
  mkdirSync(join(folder, 'holder'))
  const file = join(folder, 'holder', name)
  writeFileSync(file, '')
  return { folder, file }
}

/** How this process names itself. */
async function ownName() {
  const folder = newFolder()
  const unlock = await lockFolder(folder)
  const [name] = readdirSync(join(folder, 'holder'))
  await unlock()
  return name!
}

afterEach(() => void vi.useRealTimers())

it('a folder is held until its holder is gone, also when another program has the number by now', async () => {
  const name = await ownName()
  const { folder } = heldBy(name)
  await expect(lockFolder(folder)).rejects.toThrow(`in use by process ${process.pid}`)
  // `4242_777_…` becomes `4242_1777_…`, a running number with another start, or `999999999_777_…`,
  // a number that isn't running. Both keep the space of this machine, so isThere decides without a
  // wait of ten seconds.
  for (const gone of [name.replace('_', '_1'), name.replace(/^\d+/, '999999999')])
    await (await lockFolder(heldBy(gone).folder))()
  // So do servers of earlier versions.
  const [pid, start] = name.split('_')
  for (const [words, isHeld] of [[`${pid} ${start}`, true], [`${pid} 1${start}`, false], ['', false]] as const) {
    const folder = newFolder()
    writeFileSync(join(folder, 'lock'), words)
    expect(await lockFolder(folder).then(unlock => unlock(), () => 'held')).toBe(isHeld ? 'held' : undefined)
  }
  // No folder can be made within a file.
  await expect(lockFolder(join(heldBy('1').file, 'data'))).rejects.toThrow('can\'t write to its folder')
})

it('where a program alone tells of processes, a folder is held whatever the time zone of whoever asks it, and against other machines', async () => {
  const { readFileSync } = fs
  const { hostname } = os
  // With no /proc to read, startOf falls back to `ps` and ownSpace to the name of the machine.
  // lockFolder.mjs imports these functions by name, so it sees the replaced ones only after
  // syncBuiltinESMExports.
  fs.readFileSync = ((path: string, ...more: []) => readFileSync(path.replace('/proc/', '/no/'), ...more)) as typeof readFileSync
  syncBuiltinESMExports()
  const folder = newFolder()
  vi.stubEnv('TZ', 'Asia/Shanghai')
  const unlock = await lockFolder(folder)
  vi.stubEnv('TZ', 'America/New_York')
  await expect(lockFolder(folder)).rejects.toThrow(`in use by process ${process.pid}`)
  // Now the space in the holder's name is a foreign one, so his number isn't asked for; the
  // refusal comes from seeing his file touched, in real time.
  os.hostname = () => 'other'
  syncBuiltinESMExports()
  await expect(lockFolder(folder)).rejects.toThrow('on another machine')
  await unlock()
  vi.unstubAllEnvs()
  Object.assign(os, { hostname })
  fs.readFileSync = readFileSync
  syncBuiltinESMExports()
})

it('whoever holds it in another container shows that he is there', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const { folder, file } = heldBy('1_5_elsewhere')
  const refused = expect(lockFolder(folder)).rejects.toThrow('in another container')
  await vi.advanceTimersByTimeAsync(3000)
  // A time long past will do: isTouched looks for a change, not for a later time, so clocks
  // needn't agree. Its next look comes within 250 ms.
  utimesSync(file, 1, 1)
  await vi.advanceTimersByTimeAsync(300)
  await refused

  const locked = lockFolder(folder)
  await vi.advanceTimersByTimeAsync(10_000)
  await (await locked)()
  expect(readdirSync(folder)).toEqual([])
})

it('a server of an earlier version in another container is seen by what it writes every five minutes', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const folder = newFolder()
  const database = join(folder, 'database/global/pg_control')
  mkdirSync(dirname(database), { recursive: true })
  writeFileSync(database, '')
  writeFileSync(join(folder, 'lock'), '999999999 5')
  const refused = expect(lockFolder(folder)).rejects.toThrow('in another container')
  await vi.advanceTimersByTimeAsync(290_000)
  // Its clock may be ahead.
  const tomorrow = new Date(Date.now() + 86_400_000)
  utimesSync(database, tomorrow, tomorrow)
  await vi.advanceTimersByTimeAsync(300)
  await refused

  const locked = lockFolder(folder)
  // The file's time lies a day ahead, so 330 − (−86,400) would make more than a day of waiting;
  // the cap in makeRoom keeps it at 330 s.
  await vi.advanceTimersByTimeAsync(330_000)
  await (await locked)()
  expect(readdirSync(folder)).toEqual(['database'])
})

it('of those who find a crashed one\'s folder in the same moment, one gets it', async () => {
  const { folder } = heldBy((await ownName()).replace('_', '_1'))
  // The processes spin until the same moment. The winner stays for a second, since his lock would
  // count as a crashed one's as soon as he ended, and a slower process could rightly take it.
  const program = `import { lockFolder } from '${join(import.meta.dirname, 'lockFolder.mjs')}'
    while (Date.now() < ${Date.now() + 1000});
    lockFolder('${folder}').then(() => setTimeout(() => console.log('held'), 1000), () => {})`
  const run = () => promisify(execFile)(process.execPath, ['--input-type=module', '-e', program])
  const said = await Promise.all([1, 2, 3, 4].map(run))
  expect(said.filter(({ stdout }) => stdout)).toHaveLength(1)
})
