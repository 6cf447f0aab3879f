import { spawnSync } from 'node:child_process'
import { accessSync, constants, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import process from 'node:process'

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
    const { stdout } = spawnSync('ps', ['-o', 'lstart=', '-p', String(pid)], { encoding: 'utf8' })
    return stdout?.trim().replaceAll(/\s+/g, '-') ?? ''
  }
}

/** @param {number} pid */
function isRunning(pid) {
  try {
    return process.kill(pid, 0)
  }
  catch (error) {
    return error.code === 'EPERM'
  }
}

/** @param {string} file */
function hold(file) {
  const own = `${process.pid} ${startOf(process.pid)}`
  try {
    writeFileSync(file, own, { flag: 'wx' })
  }
  catch (error) {
    if (error.code !== 'EEXIST')
      throw error
    const [pid, start = ''] = readFileSync(file, 'utf8').split(' ')
    const holder = Number(pid)
    // After a crash, another program may have the number by now.
    const isHeld = holder && holder !== process.pid && isRunning(holder) && (!start || start === startOf(holder))
    if (isHeld)
      throw new Error(`${dirname(file)} is in use by process ${holder}. Stop it first, or set DATA_DIR to another folder.`)
    writeFileSync(file, own)
  }
}

/**
 * Makes the server's folder, and writes to it.
 * @param {string} folder
 * @param {() => void} write
 */
function openFolder(folder, write) {
  try {
    mkdirSync(folder, { recursive: true })
    write()
  }
  catch (error) {
    throw error.code ? new Error(`The server can't write to its folder ${folder} (${error.message}). Let it, or set DATA_DIR to another folder.`) : error
  }
}

/**
 * The embedded database breaks when two processes write to its folder: one holds it at a time. Answers how to let it go.
 * @param {string} folder
 */
export function lockFolder(folder) {
  const file = join(folder, 'lock')
  openFolder(folder, () => hold(file))
  return () => rmSync(file, { force: true })
}

/**
 * For servers that share a folder, since their database is elsewhere.
 * @param {string} folder
 */
export function tryFolder(folder) {
  openFolder(folder, () => accessSync(folder, constants.W_OK))
}
