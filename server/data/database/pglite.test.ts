/*
 * Checks on real folders that the embedded database keeps what it confirmed, and stops where it
 * can't. Failures are staged by spies on `fs`, by moving files away and by copying a folder while
 * it's in use. `process.exit` is replaced where the database gives up, since it would end the test
 * run; the code after it then goes on, so those tests also expect the query to fail.
 */
import type { StatsFs } from 'node:fs'
import fs, { cpSync, mkdirSync, mkdtempSync, renameSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, it, vi } from 'vitest'
import { embed, openDatabase } from '.'

it('has what it confirms on the disk, whatever happens to the machine', async () => {
  const { run, finish, close } = await embed(mkdtempSync(join(tmpdir(), 'lumatra-cut-')))
  await run('create table things (id int)')
  // Until this is through, the folder counts as a first start that was broken off, which
  // openDatabase makes anew.
  await finish()
  const kept = vi.spyOn(fs, 'fdatasyncSync')
  await run('insert into things values (1)')
  expect(kept).toHaveBeenCalled()
  await close()
  kept.mockRestore()
})

it('confirms nothing any more when the system has closed the disk to writers', async () => {
  const { run, finish } = await embed(mkdtempSync(join(tmpdir(), 'lumatra-closed-')))
  await run('create table things (id int)')
  await finish()
  const end = vi.spyOn(process, 'exit').mockReturnValue(undefined as never)
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const sync = vi.spyOn(fs, 'fdatasyncSync').mockImplementation(() => {
    throw Object.assign(new Error('Read-only file system'), { code: 'EROFS' })
  })
  await expect(run('insert into things values (1)')).rejects.toThrow('fsync')
  expect(end).toHaveBeenCalledWith(1)
  for (const mock of [sync, log, end])
    mock.mockRestore()
})

it('a first start that was broken off is made again, and one that is through lasts', async () => {
  const place = { databaseUrl: '', dataFolder: mkdtempSync(join(tmpdir(), 'lumatra-first-')) }
  const database = join(place.dataFolder, 'database')
  const { run } = await embed(database)
  // Neither finished nor closed, as after a crash in the middle of the first start.
  await run('create table half (id int)')
  const { close } = await openDatabase(place, db => db.execute('create table whole (id int)').then(() => {}))
  const copy = mkdtempSync(join(tmpdir(), 'lumatra-copy-'))
  // Copied before closing, so the copy holds what a crash at this moment would leave, not what
  // closing writes.
  cpSync(database, copy, { recursive: true })
  await close()
  const later = await embed(copy)
  const { rows } = await later.db.execute(`select to_regclass('half') as half, to_regclass('whole') as whole`)
  expect(rows).toEqual([{ half: null, whole: 'whole' }])
  await later.close()
})

it('never takes a database that has lost a file for a new one', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'lumatra-torn-'))
  const folder = join(dataFolder, 'database')
  const { run, close } = await embed(folder)
  await run('create table trips (id int)')
  await close()
  renameSync(join(folder, 'PG_VERSION'), join(folder, 'late'))
  await expect(openDatabase({ databaseUrl: '', dataFolder })).rejects.toThrow('can\'t be opened (PG_VERSION is missing)')
  renameSync(join(folder, 'late'), join(folder, 'PG_VERSION'))
  const later = await embed(folder)
  // Fails if the refused opening has put an empty database in the place of this one.
  await later.run('select * from trips')
  await later.close()
})

it('says so when there is no room to start', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'lumatra-full-'))
  mkdirSync(join(dataFolder, 'database'))
  writeFileSync(join(dataFolder, 'database/PG_VERSION'), '')
  const disk = vi.spyOn(fs.promises, 'statfs').mockResolvedValue({ bavail: 0, bsize: 1 } as StatsFs)
  await expect(openDatabase({ databaseUrl: '', dataFolder })).rejects.toThrow(`The disk of ${dataFolder} is full`)
  disk.mockRestore()
})

it('ends this process when the database can\'t write its log', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumatra-log-'))
  const { run } = await embed(folder)
  await run('create table things (id int); insert into things values (1)')
  renameSync(join(folder, 'pg_wal'), join(folder, 'gone'))
  const end = vi.spyOn(process, 'exit').mockReturnValue(undefined as never)
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  // A plain error comes first: there is no column `nothing`. Its severity isn't PANIC, so
  // endOnPanic lets it pass, and must still hear of the panic that follows.
  await expect(run('select nothing')).rejects.toThrow()
  // The log file that is already open can still be written after its folder was moved. Switching
  // asks for a new one, which can't be made where `pg_wal` is missing.
  await run('select pg_switch_wal()')
  await expect(run('insert into things values (2)')).rejects.toThrow('pg_wal')
  expect(end).toHaveBeenCalledWith(1)
  log.mockRestore()
  end.mockRestore()
})
