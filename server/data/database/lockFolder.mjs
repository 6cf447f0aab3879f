import { spawnSync } from 'node:child_process'
import { accessSync, constants, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, readlinkSync, renameSync, rmdirSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { hostname } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { Worker } from 'node:worker_threads'

// The holder of a folder has a file in its folder `holder`, named by who he is. Others can't put their folder in the place
// of one that isn't empty, and whoever clears away a file by its name never hits the next one's.

/** In seconds: who hasn't touched his file for so long is gone, where nobody can ask the system for him. */
const PATIENCE = 10

/**
 * When a process was started, in whatever words the system has for it; empty when nobody can tell.
 * @param {number} pid
 */
function startOf(pid) {
  try {
    // After the name, which may hold anything, the 20th word counts from the start of the machine.
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1).split(' ')[19]
  }
  catch {
    // It would tell the time of whoever asks, in his language.
    const env = { ...process.env, TZ: 'UTC', LC_ALL: 'C' }
    const { stdout } = spawnSync('ps', ['-o', 'lstart=', '-p', String(pid)], { encoding: 'utf8', env })
    return stdout?.trim().replaceAll(/\s+/g, '-') ?? ''
  }
}

/** Where numbers of processes mean the same: in one container, until the machine starts anew; on one machine where nobody can tell more. */
function ownSpace() {
  try {
    return `${readFileSync('/proc/sys/kernel/random/boot_id', 'utf8').trim()}-${readlinkSync('/proc/self/ns/pid').replaceAll(/\D/g, '')}`
  }
  catch {
    return hostname().replaceAll(/\W|_/g, '')
  }
}

/** @param {number} pid */
function isRunning(pid) {
  try {
    return pid > 0 && process.kill(pid, 0)
  }
  catch (error) {
    return error.code === 'EPERM'
  }
}

/**
 * Whether somebody is still there: after a crash, another program may have his number by now.
 * @param {string} pid
 * @param {string} [start]
 */
const isThere = (pid, start) => isRunning(Number(pid)) && (!start || ['', start].includes(startOf(Number(pid))))

/** In seconds: earlier versions touch nothing for others to see, but tidy their database every five minutes. */
const EARLIER_PATIENCE = 330

/** @param {string} file */
const touchedAt = file => statSync(file, { throwIfNoEntry: false })?.mtimeMs

/**
 * @param {string} file
 * @param {number} patience
 */
async function isTouched(file, patience) {
  const before = touchedAt(file)
  for (let i = 0; i < patience * 4 && touchedAt(file) === before; i++)
    await new Promise(resolve => setTimeout(resolve, 250))
  return ![before, undefined].includes(touchedAt(file))
}

/**
 * Takes somebody's file away, and the folder with it, unless the next one is there already.
 * @param {string} holder
 * @param {string} name
 */
function leave(holder, name) {
  rmSync(join(holder, name), { force: true })
  try {
    rmdirSync(holder)
  }
  catch {}
}

/** @param {string} holder */
function namesIn(holder) {
  try {
    return readdirSync(holder)
  }
  catch {
    return []
  }
}

/**
 * Clears away who has crashed.
 * @param {string} folder
 * @param {string} holder
 */
async function makeRoom(folder, holder) {
  const refuse = (who) => {
    throw new Error(`${folder} is in use by ${who}. Stop it first, or set DATA_DIR to another folder.`)
  }
  const lookFor = async (file, patience) => {
    for (let left = patience; left > 0; left -= 60) {
      console.warn(`Looking for ${Math.ceil(left)} s whether another machine or container still uses ${folder}…`)
      if (await isTouched(file, Math.min(60, left)))
        refuse('a server on another machine or in another container')
    }
  }
  // Earlier versions hold a folder by a file with their number in it.
  const earlier = join(folder, 'lock')
  if (existsSync(earlier)) {
    const [pid, start] = readFileSync(earlier, 'utf8').split(' ')
    if (isThere(pid, start))
      refuse(`process ${pid}`)
    const database = join(folder, 'database/global/pg_control')
    // Its clock may have been ahead.
    const left = Math.min(EARLIER_PATIENCE, EARLIER_PATIENCE - (Date.now() - (touchedAt(database) ?? 0)) / 1000)
    if (left > 0)
      await lookFor(database, left)
    rmSync(earlier, { force: true })
  }
  for (const name of namesIn(holder)) {
    const [pid, start, space] = name.split('_')
    if (space === ownSpace()) {
      if (isThere(pid, start))
        refuse(`process ${pid}`)
    }
    else {
      await lookFor(join(holder, name), PATIENCE)
    }
    leave(holder, name)
  }
}

/**
 * @param {string} folder
 * @param {string} holder
 * @param {string} name
 */
function enter(folder, holder, name) {
  const own = mkdtempSync(`${holder}-`)
  writeFileSync(join(own, name), '')
  try {
    renameSync(own, holder)
  }
  catch {
    rmSync(own, { recursive: true })
    throw new Error(`${folder} was taken by another server in this moment. Stop it first, or set DATA_DIR to another folder.`)
  }
}

/**
 * Makes the server's folder, and tries whether it can write there, and to what it has within.
 * @param {string} folder
 * @param {string[]} more
 */
export function tryFolder(folder, ...more) {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    // Where another user has started it before, some of it can still be his.
    for (const path of ['', 'store', 'sizes', 'long', 'desk.key', ...more].map(name => join(folder, name)).filter(path => existsSync(path)))
      accessSync(path, constants.W_OK)
  }
  catch (error) {
    throw new Error(`The server can't write to its folder ${folder} (${error.message}). Let it, or set DATA_DIR to another folder.`)
  }
}

/**
 * The embedded database breaks when two processes write to its folder: one holds it at a time. Answers how to let it go.
 * @param {string} folder
 */
export async function lockFolder(folder) {
  tryFolder(folder, 'database')
  const holder = join(folder, 'holder')
  const name = [process.pid, startOf(process.pid), ownSpace()].join('_')
  await makeRoom(folder, holder)
  enter(folder, holder, name)
  // In a thread of its own: the database can keep this one busy for long.
  const touching = new Worker(new URL('./touch.mjs', import.meta.url), { workerData: join(holder, name), execArgv: [] })
  touching.unref()
  // Whoever was frozen for so long that another took him for gone must not write on.
  touching.on('error', ({ message }) => {
    console.error(`${folder} was taken over by another server (${message}). This one ends.`)
    process.exit(1)
  })
  return async () => {
    await touching.terminate()
    leave(holder, name)
  }
}
