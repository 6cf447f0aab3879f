/*
 * Sets up a PostgreSQL server in a temporary folder, runs the given command against it, then stops
 * the server, removes the folder and exits with the command's status. Where PostgreSQL isn't
 * installed, it warns and exits with 0, so that callers go on.
 */
import { execFileSync, spawnSync } from 'node:child_process'
import { chownSync, existsSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'

// node scripts/postgres.mjs <command…> runs a command with DATABASE_URL set to a PostgreSQL server of its own.

const installed = '/usr/lib/postgresql'
/**
 * Compared as numbers, since as text 9 would come after 16.
 */
const newest = existsSync(installed) && readdirSync(installed).sort((a, b) => Number(a) - Number(b)).at(-1)
if (!newest) {
  console.warn('PostgreSQL isn\'t installed (apt-get install postgresql): skipped.')
  process.exit(0)
}

/** The server refuses to run as root: there it gets the user that its package made. */
const isRoot = process.getuid() === 0
const id = option => Number(execFileSync('id', [option, 'postgres'], { encoding: 'utf8' }))
const user = isRoot ? { uid: id('-u'), gid: id('-g') } : {}
const run = (program, ...args) => execFileSync(join(installed, newest, 'bin', program), args, { ...user, cwd: tmpdir(), stdio: ['ignore', 'ignore', 'inherit'] })

const folder = mkdtempSync(join(tmpdir(), 'lumatra-postgres-'))
// mkdtemp opens the folder to its owner alone, and initdb runs as the other user.
if (isRoot)
  chownSync(folder, user.uid, user.gid)
const data = join(folder, 'data')
/**
 * Between 20000 and 39999, by process id: 45123 gives 25123.
 */
const port = 20_000 + process.pid % 20_000

let status = 1
try {
  run('initdb', '-D', data, '-U', 'lumatra', '-A', 'trust', '-E', 'UTF8', '--no-sync')
  run('pg_ctl', '-D', data, '-w', '-l', join(folder, 'log'), '-o', `-p ${port} -h 127.0.0.1 -k ${folder} -F`, 'start')
  const [command, ...args] = process.argv.slice(2)
  const env = { ...process.env, DATABASE_URL: `postgres://lumatra@127.0.0.1:${port}/postgres` }
  // The status is null when a signal ended the command or it couldn't be started; that counts as
  // 1.
  status = spawnSync(command, args, { stdio: 'inherit', env }).status ?? 1
}
finally {
  // Without this file there is no server to stop, and a failing stop would skip the removal below.
  if (existsSync(join(data, 'postmaster.pid')))
    run('pg_ctl', '-D', data, '-m', 'immediate', 'stop')
  rmSync(folder, { recursive: true, force: true })
}
process.exit(status)
